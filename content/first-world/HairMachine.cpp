/*
 * Runs a chair that swaps the sitter's hair for the one shown in a catalogue. Each change in the
 * chair stops the work, picks the catalogue by the sitter's age, stores a hair that is new and
 * visible, and sends the changer to the face or back to its rest. A tap on the OK control starts
 * Work, which waits for the animation and then copies the shown hair onto the head.
 * babyScrollableIsOn selects both the list and the catalogue for the other methods, so ServeSitter
 * has to run before Learn and ChangeHair.
 */
#include "content/first-world/HairMachine.h"

#include "content/WhileItRuns.h"
#include "engine/drawing/SortingGroup.h"
#include "engine/drawing/Sprite.h"
#include "engine/objects/Copy.h"
#include "framework/characters/CharacterFace.h"
#include "framework/core/Holding.h"

constexpr int InFront = -2, Behind = -7;  // of the screen
constexpr float ChangerDuration = 0.5f, AboveFace = 0.08f;
constexpr int PlaceOnHead = 2;

void HairMachine::HairItem::Describe(Description<HairItem>& type) {
    type.Saved("characterHair", &HairItem::characterHair).Saved("hairLocalPos", &HairItem::hairLocalPos);
}

void HairMachine::Describe(Description<HairMachine>& type) {
    using Self = HairMachine;
    type.Extends<Component>()
        .Saved("hairChanger", &Self::hairChanger)
        .Saved("sittingSocket", &Self::sittingSocket)
        .Saved("okClickable", &Self::okClickable)
        .Saved("adultScrollable", &Self::adultScrollable)
        .Saved("babyScrollable", &Self::babyScrollable)
        .Saved("idleAnimator", &Self::idleAnimator)
        .Saved("workingAnimator", &Self::workingAnimator)
        .Saved("adultHead", &Self::adultHead)
        .Saved("babyHead", &Self::babyHead)
        .Saved("logo", &Self::logo)
        .Saved("hairs", &Self::hairs)
        .Saved("babyHairs", &Self::babyHairs)
        .Saved("colliders", &Self::colliders)
        .Saved("babyScrollableIsOn", &Self::babyScrollableIsOn)
        .Saved("hairChangerYPos", &Self::hairChangerYPos);
}

void HairMachine::OnCreated() {
    // Zero means that no height is stored yet. A stored height is kept, so a changer that was
    // saved while lowered doesn't take that low place for its rest.
    if (hairChangerYPos == 0 && hairChanger) hairChangerYPos = hairChanger->GetPosition().y;
}

void HairMachine::Begin() {
    if (sittingSocket) {
        sittingSocket->onReceivedHandlerBase += {this, &HairMachine::Chair_OnChanged};
        sittingSocket->onRemovedHandlerBase += {this, &HairMachine::Chair_OnChanged};
    }
    if (okClickable) okClickable->onPointerTap += {this, &HairMachine::OkClickable_OnPointerTap};
    if (workingAnimator) workingAnimator->OnAnimationEnd += {this, &HairMachine::WorkingAnimator_OnEnd};
}

// Reaches at once the state that Chair_OnChanged reaches with a tween. The old tween is killed
// before the position is set, or it would go on moving the changer away from it.
void HairMachine::Rest() {
    Idle();
    ServeSitter();
    changerMove.Kill();
    if (!hairChanger) return;
    Vector3 place = hairChanger->GetPosition();
    place.y = GetChangerGoal();
    hairChanger->SetPosition(place);
}

// Whatever it did.
void HairMachine::Idle() {
    // Work must not outlive a change in the chair, or it would go on to change the hair of whoever
    // sits there next.
    working.Stop();
    if (workingAnimator) {
        workingAnimator->Pause();
        workingAnimator->ResetAnimation(true);
    }
    if (idleAnimator) idleAnimator->Execute();
}

// Who sits there

CharacterController* HairMachine::GetSitter() const {
    const auto sitting = ListIn<CharacterController>(sittingSocket);
    return sitting.empty() ? nullptr : sitting.front().Get();
}

// Serves arrivals and departures alike, because it ignores its arguments and asks who sits there
// now. Idle comes before ServeSitter, so that the colliders which Work holds switched off get
// their final state from ServeSitter.
void HairMachine::Chair_OnChanged(Socket*, SocketHandlerBase*) {
    Idle();
    ServeSitter();
    if (CharacterController* sitter = GetSitter()) Learn(*sitter);
    changerMove.Kill();
    if (hairChanger) changerMove = TweenPositionY(*hairChanger, GetChangerGoal(), ChangerDuration);
}

// Both catalogues stay active; only their sorting order decides which one is in front of the
// screen.
static void Show(const Scrollable* catalogue, bool inFront) {
    if (auto* group = catalogue ? catalogue->GetComponent<SortingGroup>() : nullptr)
        group->sortingOrder = inFront ? InFront : Behind;
}

void HairMachine::ServeSitter() {
    const CharacterController* sitter = GetSitter();
    // False for an empty chair too, so GetHairs and GetCatalogue then fall back to the adult ones.
    babyScrollableIsOn = sitter && sitter->GetAge() == CharacterAge::Baby;
    Show(adultScrollable, sitter && !babyScrollableIsOn);
    Show(babyScrollable, babyScrollableIsOn);
    if (logo) logo->SetActive(!sitter);
    for (CircleCollider2D* control : colliders)
        if (control) control->SetEnabled(sitter);
}

// With a face at height 1.5 the goal is 1.58. Without a sitter or a face socket it is the height
// at rest.
float HairMachine::GetChangerGoal() const {
    const CharacterController* sitter = GetSitter();
    const Socket* face = sitter ? sitter->socketData.face.Get() : nullptr;
    return face ? face->GetTransform().GetPosition().y + AboveFace : hairChangerYPos;
}

// What it knows

static CharacterHair* HairOf(const CharacterController& person) {
    return person.GetGameObject().GetComponentInChildren<CharacterHair>(true);
}

// Under a wig or a cap nobody sees it.
void HairMachine::Learn(CharacterController& sitter) {
    // A hair passed over here because of a cover gets its chance in Work, which takes the covers
    // off and calls this again.
    CharacterHair* hair = HairOf(sitter);
    for (const Socket* cover : {sitter.socketData.hat.Get(), sitter.socketData.wig.Get()})
        if (cover && cover->Count() > 0) return;
    if (hair && IsNewHair(*hair)) AddNewHairToList(*hair);
}

// A grey bun is not a violet one: everybody can have their own back.
bool HairMachine::IsNewHair(const CharacterHair& characterHair) {
    auto isKnown = [&](const HairItem& item) {
        return characterHair.front && item.characterHair && item.characterHair->front &&
               item.characterHair->front->sprite == characterHair.front->sprite &&
               item.characterHair->color == characterHair.color;
    };
    return std::ranges::none_of(GetHairs(), isKnown);
}

void HairMachine::AddNewHairToList(CharacterHair& characterHair) {
    GameObject* display = babyScrollableIsOn ? babyHead : adultHead;
    Scrollable* catalogue = GetCatalogue();
    if (!display || !catalogue) return;
    // The page is a copy of the display head with the copied hair as its child. GetShownHair
    // depends on this nesting to get from a page back to its item.
    GameObject& head = Copy(*display, &catalogue->GetTransform());
    CharacterHair& copy = Copy(characterHair, &head.GetTransform());
    if (copy.facialHair) DestroyNow(&copy.facialHair->GetGameObject());  // it stays with whom it grows on
    // The offset is taken from the copy under the display head, and ChangeHair uses it again on
    // the sitter's head.
    GetHairs().push_back({&copy, Vector2(copy.GetTransform().GetLocalPosition())});
    for (Scrollable* each : {adultScrollable.Get(), babyScrollable.Get()})
        if (each) each->Init();
}

// The work

void HairMachine::OkClickable_OnPointerTap(const UpInputData&) {
    // A second tap during the work is ignored and doesn't start it anew.
    if (GetSitter() && !working.IsRunning()) working = StartRoutine(*this, Work());
}

static void TakeOffCovers(const CharacterController& sitter) {
    for (Socket* cover : {sitter.socketData.hat.Get(), sitter.socketData.wig.Get()})
        if (cover) cover->TryToRemoveAll(true, true);
}

Routine HairMachine::Work() {
    const SwitchedOff locked(colliders);
    if (CharacterController* sitter = GetSitter()) {
        TakeOffCovers(*sitter);
        // The sitter's present hair is learnt before it is replaced, so that it can be chosen
        // again later.
        Learn(*sitter);
    }
    if (idleAnimator) idleAnimator->Pause();
    // Without an animator there is nothing to wait for, so the flag starts out true. Otherwise it
    // is cleared before Execute, so that it can't wipe out an end that has already been reported,
    // and WorkingAnimator_OnEnd sets it.
    hasWorked = !workingAnimator;
    if (workingAnimator) workingAnimator->Execute();
    co_await Until([this] { return hasWorked; });
    // The sitter is looked up again, since a pointer from before the wait might no longer hold.
    if (CharacterController* sitter = GetSitter()) ChangeHair(*sitter);
    if (idleAnimator) idleAnimator->Execute();
}

const HairMachine::HairItem* HairMachine::GetShownHair() {
    const Scrollable* catalogue = GetCatalogue();
    const int shown = catalogue ? catalogue->current : -1;
    // Without a catalogue shown is -1, and the first test keeps the second from using the null
    // pointer. With three modules 0 to 2 pass, and 3 gives null.
    if (shown < 0 || shown >= static_cast<int>(catalogue->modules.size())) return nullptr;
    const Transform* page = catalogue->modules[shown].item;
    for (const HairItem& item : GetHairs())
        if (page && item.characterHair && item.characterHair->GetTransform().IsChildOf(*page)) return &item;
    return nullptr;
}

// What earlier versions have learnt may still bring its own, and give back whose it was.
static void KeepBeard(CharacterHair& hair, const CharacterHair& old) {
    // A beard that came with the new hair stays. Otherwise the old one is moved over, which has to
    // happen before ChangeHair destroys the old hair that it hangs on.
    if (hair.facialHair || !old.facialHair) return;
    old.facialHair->GetTransform().SetParent(&hair.GetTransform(), false);
    hair.facialHair = old.facialHair;
    hair.Tint(hair.color, 0);
}

void HairMachine::ChangeHair(CharacterController& sitter) {
    CharacterHair* old = HairOf(sitter);
    const HairItem* shown = GetShownHair();
    // Without an old hair there is no parent to hang the new one on, and without a shown one
    // nothing to copy; the sitter then stays as they are.
    if (!old || !shown) return;
    TakeOffCovers(sitter);  // also what was put on meanwhile
    // The old hair is destroyed only after the new one hangs beside it, the face points to the new
    // one and the beard has moved. Destroying it sooner would leave the face with a dead reference
    // and take the beard along.
    CharacterHair& hair = Copy(*shown->characterHair, old->GetTransform().GetParent());
    if (auto* face = sitter.GetGameObject().GetComponentInChildren<CharacterFace>(true))
        face->visualData.hair = &hair;
    KeepBeard(hair, *old);
    DestroyNow(&old->GetGameObject());
    hair.SetName("Hair");
    hair.GetTransform().SetLocalPosition(Vector3(shown->hairLocalPos));
    // Set after the old hair is gone, so that it no longer counts among the siblings.
    hair.GetTransform().SetSiblingIndex(PlaceOnHead);
}
