/*
 * Holds the settings of a filter for components, together with the component it was last asked
 * about. A check has a switch and the values it accepts, and the values count for nothing while
 * the switch is off.
 */
#pragma once
#include "framework/characters/CharacterKinds.h"
#include "framework/core/SocketTag.h"

class CharacterBase;

// A filter by the tags of a socket, and by what kind of character it is.
struct ConditionModule {
    struct CheckCharacterModule {
        static constexpr TypeName Stored{"Extensions",
                                         "Framework.Conditions.ConditionModule+CheckCharacterModule"};
        static void Describe(Description<CheckCharacterModule>& type);
        bool Check(const CharacterBase* characterBase) const;
        // Has to name each switch: one left out here would be skipped whenever it is the only one
        // on.
        bool HasChecks() const {
            return checkAge || checkGender || checkBodyState || checkRightHand || checkLeftHand;
        }

        bool checkAge = false;
        Array<CharacterAge> age = None;
        bool checkGender = false;
        Array<CharacterGender> gender = None;
        bool checkBodyState = false;
        Array<CharacterState> bodyState = None;
        bool checkRightHand = false, rightHandFUll = false;
        bool checkLeftHand = false, leftHandFUll = false;
    };

    static constexpr TypeName Stored{"Extensions", "Framework.Conditions.ConditionModule"};
    static void Describe(Description<ConditionModule>& type);
    bool Check(Component* about);
    // Needs a target that is not null, so call Check first. The same holds for CheckCharacter.
    bool CheckSocketTags() const;
    bool CheckCharacter() const;

    bool checkTags = false;
    Array<Ref<SocketTag>> socketTags = None;
    CheckCharacterModule character;  // without any check, everything passes
    Ref<Component> target;           // the last one checked
};
