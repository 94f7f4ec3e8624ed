/*
 * Checks the three ways of asking about a character: text rules, a filter with switches, and a
 * limiter that decides what a socket takes. The fixture builds a toy with a character component
 * and fresh data, and the tests then ask about it directly, without dragging anything. Things that
 * are no character, such as the floor or a plain toy, serve as the counterexamples.
 */
#include "framework/characters/CharacterController.h"
#include "framework/characters/CharacterMannequin.h"
#include "framework/wiring/ConditionModule.h"
#include "framework/wiring/RawConditions.h"
#include "framework/wiring/SocketLimiter.h"
#include "tests/framework/Playroom.h"

namespace {

class Questions : public Playroom {
protected:
    template <class Kind>
    static Kind& MakeCharacter(CharacterAge age, CharacterGender gender) {
        HooksHeld held;
        Draggable& toy = MakeToy({0, 1.5f}, New<SocketTag>());
        auto& character = toy.GetGameObject().AddComponent<Kind>();
        character.characterData = New<CharacterData>();
        character.characterData->age = age;
        character.characterData->gender = gender;
        return character;
    }
    // Puts "target" in front of the rule, so the question is about the object passed as the second
    // argument. Check also needs a place for a result, which is not used here.
    static bool Holds(const std::string& rule, const Component& about) {
        Transform* result = nullptr;
        return RawConditions::Check(nullptr, &about.GetGameObject(), "target " + rule, result);
    }
};

}  // namespace

TEST_F(Questions, RulesAskAboutCharacters) {
    auto& girl = MakeCharacter<CharacterController>(CharacterAge::Child, CharacterGender::Female);
    auto& mannequin = MakeCharacter<CharacterMannequin>(CharacterAge::Adult, CharacterGender::Male);
    girl.state = CharacterState::Sitting;
    // A rule about a part of a character is answered for the character above it, so the hand must
    // agree with the girl.
    const auto& hand = GameObject::Make("hand", girl.GetTransform()).GetTransform();

    // For the postures the last word says yes or no: "char_standing is is_not" holds because she
    // sits.
    for (const char* rule :
         {"is_character is true", "char_gender is 1", "char_gender is_not 1", "char_age is 2",
          "char_sitting is is", "char_standing is is_not", "char_sleeping is is_not"}) {
        EXPECT_TRUE(Holds(rule, girl)) << rule;
        EXPECT_TRUE(Holds(rule, hand)) << rule;
    }
    for (const char* rule :
         {"is_mannequin is true", "char_gender is 0", "char_age is 3", "char_sleeping is is"})
        EXPECT_FALSE(Holds(rule, girl)) << rule;
    EXPECT_TRUE(Holds("is_mannequin is true", mannequin));
    EXPECT_FALSE(Holds("char_standing is is", *floor));
}

TEST_F(Questions, FiltersTellCharactersApart) {
    auto& baby = MakeCharacter<CharacterController>(CharacterAge::Baby, CharacterGender::Female);
    ConditionModule filter;
    // With no switch set, anything that exists passes, but null does not.
    EXPECT_TRUE(filter.Check(floor));
    EXPECT_FALSE(filter.Check(nullptr));
    // A check that is switched on with an empty list lets nobody through.
    filter.character.checkAge = true;
    EXPECT_FALSE(filter.Check(&baby)) << "no age is listed";
    filter.character.age = {CharacterAge::Child, CharacterAge::Baby};
    EXPECT_TRUE(filter.Check(&baby));
    EXPECT_FALSE(filter.Check(floor));
    // One field switches the check on, the other is the wanted state, so the baby passes once its
    // left hand is full.
    filter.character.checkLeftHand = filter.character.leftHandFUll = true;
    EXPECT_FALSE(filter.Check(&baby));
    baby.handLeftFull = true;
    EXPECT_TRUE(filter.Check(&baby));
    filter.checkTags = true;
    EXPECT_FALSE(filter.Check(&baby)) << "it has no socket";
}

TEST_F(Questions, ACotTakesOnlyBabies) {
    auto& baby = MakeCharacter<CharacterController>(CharacterAge::Baby, CharacterGender::Female);
    auto& man = MakeCharacter<CharacterController>(CharacterAge::Adult, CharacterGender::Male);
    Socket& cot = MakeSocket({8, 3}, New<SocketTag>());
    auto& limiter = cot.GetGameObject().AddComponent<SocketLimiter>();
    limiter.limitingType = SocketLimiter::LimitingType::ByCharacterAge;
    limiter.filteringType = SocketLimiter::FilteringType::Include;
    limiter.ageList = {CharacterAge::Baby};
    // Asks the socket's listeners the way a delivery would, with the limiter among them, so no toy
    // has to be moved.
    auto isWanted = [&](const Component& who) {
        return cot.shouldReceiveSocketHandler.AllTrue(who.GetComponent<SocketHandlerBase>(), nullptr,
                                                      nullptr);
    };
    EXPECT_TRUE(isWanted(baby));
    EXPECT_FALSE(isWanted(man));
    // Including by age also shuts out whatever has no age at all.
    EXPECT_FALSE(isWanted(MakeToy({4, 1.5f}, New<SocketTag>())));
}
