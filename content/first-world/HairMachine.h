#pragma once
#include "content/Prop.h"
#include "engine/physics/CircleCollider2D.h"
#include "framework/actions/ActionBaseAnimator.h"
#include "framework/characters/CharacterController.h"
#include "framework/characters/CharacterHair.h"
#include "framework/core/Clickable.h"
#include "framework/items/Scrollable.h"

// Gives whoever sits in its chair the hair that is shown. It has a catalogue for babies and one for all
// others, and learns each hair that it hasn't seen yet.
class HairMachine : public Prop {
public:
    struct HairItem {
        static constexpr TypeName Stored{"_Velmora 1", "Framework.Extensions.HairMachine+HairItem"};
        static void Describe(Description<HairItem>& type);

        Ref<CharacterHair> characterHair;  // in the catalogue
        Vector2 hairLocalPos;              // on a head
    };

    static constexpr TypeName Stored{"_Velmora 1", "Framework.Extensions.HairMachine"};
    static void Describe(Description<HairMachine>& type);
    void OnCreated() override;

    Ref<Transform> hairChanger;  // comes down to the face
    Ref<Socket> sittingSocket;
    Ref<Clickable> okClickable;
    Ref<Scrollable> adultScrollable, babyScrollable;
    Ref<ActionBaseAnimator> idleAnimator, workingAnimator;
    Ref<GameObject> adultHead, babyHead;  // show a hair in the catalogue
    Ref<GameObject> logo;                 // while the chair is empty
    List<HairItem> hairs, babyHairs;
    Array<Ref<CircleCollider2D>> colliders;  // of the controls
    bool babyScrollableIsOn = false;
    float hairChangerYPos = 0;  // where it rests

protected:
    void Begin() override;
    void Rest() override;

private:
    void Chair_OnChanged(Socket*, SocketHandlerBase*);
    void OkClickable_OnPointerTap(const UpInputData&);
    void WorkingAnimator_OnEnd(ActionBaseAnimator*, int, int) { hasWorked = true; }
    CharacterController* GetSitter() const;
    void ServeSitter();
    float GetChangerGoal() const;
    void Idle();
    Routine Work();

    List<HairItem>& GetHairs() { return babyScrollableIsOn ? babyHairs : hairs; }
    Scrollable* GetCatalogue() const { return babyScrollableIsOn ? babyScrollable : adultScrollable; }
    void Learn(CharacterController& sitter);
    bool IsNewHair(const CharacterHair& characterHair);
    void AddNewHairToList(CharacterHair& characterHair);
    const HairItem* GetShownHair();
    void ChangeHair(CharacterController& sitter);

    Tween changerMove;
    RoutineHandle working;
    bool hasWorked = false;
};
