/*
 * Finds the parts of a figure, poses and colours them, and reacts to what its sockets receive.
 * Init works from the sockets to the limb renderers and garment anchors and collects stateTargets,
 * so it has to run before a pose or colour can take hold. Body and hands are posed separately on
 * the same stateTargets, and the name lists below keep them apart. OnFirstFrame then connects the
 * sockets, and each change of pose is told through an event.
 */
#include "framework/characters/CharacterBase.h"

#include "engine/Log.h"
#include "engine/drawing/SortingGroup.h"
#include "framework/characters/Outfit.h"
#include "framework/core/Holding.h"
#include "framework/utility/Names.h"

using Names = CharacterData::Names;

// PoseHand is limited to one of these two lists, and ChangeBodyState leaves both out.
static const Names RightHand{"Arm Right", "Arm Right Upper", "Arm Right Lower", "Hand Right Socket",
                             "Glove Right Socket"};
static const Names LeftHand{"Arm Left", "Arm Left Upper", "Arm Left Lower", "Hand Left Socket",
                            "Glove Left Socket"};
// Built from the two lists above when the program starts, so it has to stay below them, and
// ColliderParts below it.
static const Names BothHands = [] {
    Names both = RightHand;
    both.insert(both.end(), LeftHand.begin(), LeftHand.end());
    return both;
}();
static const Names PositionParts{"Head", "Neck Socket"};
static const Names ColliderParts = [] {
    Names parts = BothHands;
    for (const char* name :
         {"Torso Socket", "Leg Right Upper", "Leg Right Lower", "Leg Left Upper", "Leg Left Lower",
          "Leg Right", "Leg Left", "Shoe Right Socket", "Shoe Left Socket"})
        parts.push_back(name);
    return parts;
}();

void CharacterBase::SocketData::Describe(Description<SocketData>& type) {
    type.Saved("outfit", &SocketData::outfit)
        .Saved("neck", &SocketData::neck)
        .Saved("hat", &SocketData::hat)
        .Saved("wig", &SocketData::wig)
        .Saved("mouth", &SocketData::mouth)
        .Saved("face", &SocketData::face)
        .Saved("handRight", &SocketData::handRight)
        .Saved("handLeft", &SocketData::handLeft)
        .Saved("shoeRight", &SocketData::shoeRight)
        .Saved("shoeLeft", &SocketData::shoeLeft)
        .Saved("gloveRight", &SocketData::gloveRight)
        .Saved("gloveLeft", &SocketData::gloveLeft);
}

void CharacterBase::OutfitData::Describe(Description<OutfitData>& type) {
    type.Saved("torso", &OutfitData::torso)
        .Saved("armRight", &OutfitData::armRight)
        .Saved("armLeft", &OutfitData::armLeft)
        .Saved("legRight", &OutfitData::legRight)
        .Saved("legLeft", &OutfitData::legLeft);
}

// The renderers and stateTargets aren't stored, so Init has to find them again for a loaded
// figure.
void CharacterBase::Describe(Description<CharacterBase>& type) {
    using Self = CharacterBase;
    type.Extends<Component>()
        .Saved("syncTargets", &Self::syncTargets)
        .Saved("inited", &Self::inited)
        .Saved("characterData", &Self::characterData)
        .Saved("state", &Self::state)
        .Saved("handRightFull", &Self::handRightFull)
        .Saved("handLeftFull", &Self::handLeftFull)
        .Saved("skinColor", &Self::skinColor)
        .Saved("handsTargets", &Self::handsTargets)
        .Saved("outfitData", &Self::outfitData)
        .Saved("socketData", &Self::socketData)
        .Designers("ChangeBodyState", &Self::ChangeBodyState)
        .Designers("ChangeRightHandState", &Self::ChangeRightHandState)
        .Designers("ChangeLeftHandState", &Self::ChangeLeftHandState)
        .Designers("SetSkinColor", &Self::SetSkinColor)
        .Designers("ResetSkinColor", &Self::ResetSkinColor)
        .Designers("RemoveOutfitShirt", &Self::RemoveOutfitShirt)
        .Designers("RemoveOutfitJacket", &Self::RemoveOutfitJacket)
        .Designers("RemoveOutfitPants", &Self::RemoveOutfitPants)
        .Designers("RemoveOutfitBaby", &Self::RemoveOutfitBaby)
        .Designers("RemoveOutfitAll", &Self::RemoveOutfitAll)
        .Raises("onBodyStateChanged", &Self::onBodyStateChanged)
        .Raises("onHandsStateChanged", &Self::onHandsStateChanged);
}

// Keeps the order given and drops empty places, so callers can use each pointer unchecked.
static std::vector<Socket*> Present(std::initializer_list<Socket*> sockets) {
    std::vector<Socket*> present = sockets;
    std::erase(present, nullptr);
    return present;
}

std::vector<Socket*> CharacterBase::SocketData::GetAllSockets() const {
    return Present({outfit, neck, hat, wig, mouth, face, handRight, handLeft, shoeRight, shoeLeft, gloveRight,
                    gloveLeft});
}

std::vector<Socket*> CharacterBase::SocketData::GetSocketsForSubscription() const {
    // Outfit and hands are left out because OnFirstFrame gives them handlers of their own; the
    // gloves get none here.
    return Present({neck, hat, wig, mouth, face, shoeRight, shoeLeft});
}

std::vector<Socket*> CharacterBase::SocketData::GetHands() const { return Present({handRight, handLeft}); }

Transform* CharacterBase::OutfitData::GetByIndex(int index) const {
    Transform* const all[] = {torso, armRight, armLeft, legRight, legLeft};
    // 0 is the torso and 4 the left leg; an index outside that gives null.
    return index >= 0 && index < 5 ? all[index] : nullptr;
}

// Its parts

SpriteRenderer* FindRenderer(const Component* root, std::string_view name) {
    // Inactive children are searched too. A name need just contain the text, so "head" also finds
    // "Forehead", and the first one met wins.
    if (root)
        for (auto* renderer : root->GetGameObject().GetComponentsInChildren<SpriteRenderer>(true))
            if (ContainsIgnoringCase(renderer->GetName(), name)) return renderer;
    return nullptr;
}

// Body renderers are the parents of these sockets, and carry the place for garments.
static void FindLimb(const Socket* socket, Ref<SpriteRenderer>& renderer, Ref<Transform>& anchor) {
    // Without a socket, or a renderer on its parent, both references stay as they were.
    if (!socket) return Log::Warning("Empty startTransform provided!");
    const GameObject* limb = socket->GetGameObject().GetParent();
    auto* found = limb ? limb->GetComponent<SpriteRenderer>() : nullptr;
    if (!found) return Log::Warning("Renderer not found on " + socket->GetName() + "!");
    renderer = found;
    // The first match wins; where there is none, an anchor set before stays.
    for (Transform* child : limb->GetTransform().GetChildren())
        if (ContainsIgnoringCase(child->GetName(), "outfit")) {
            anchor = child;
            return;
        }
}

void CharacterBase::Init(bool force) {
    // Comes before the early return, so each call collects the parts for the poses anew, forced or
    // not.
    stateTargets = CharacterData::LoadStateTargets(GetTransform(), PositionParts, ColliderParts,
                                                   socketData.GetAllSockets());
    syncTargets = {Text("Head"), Text("Neck Socket"), Text("Torso Socket")};
    if (inited && !force) return;
    // inited is stored, so this is true just the first time in a figure's life, even though
    // OnCreated forces the search again after a load.
    const bool isNew = !std::exchange(inited, true);
    if (auto* found = FindRenderer(this, "head")) head = found;
    FindLimb(socketData.outfit, torso, outfitData.torso);
    FindLimb(socketData.handRight, armRight, outfitData.armRight);
    FindLimb(socketData.handLeft, armLeft, outfitData.armLeft);
    FindLimb(socketData.shoeRight, legRight, outfitData.legRight);
    FindLimb(socketData.shoeLeft, legLeft, outfitData.legLeft);
    if (isNew) ResetSkinColor();  // a saved one may wear make-up
}

// Its sockets

void CharacterBase::OnFirstFrame() {
    auto listen = [this](Socket* socket, auto received, auto removed) {
        // Sockets are optional, and those named directly below haven't been through Present.
        if (!socket) return;
        socket->onReceivedHandlerBase.Toggle({this, received}, true);
        socket->onRemovedHandlerBase.Toggle({this, removed}, true);
    };
    // The hand and outfit handlers are virtual, so these pointers reach the override of a derived
    // class.
    listen(socketData.handRight, &CharacterBase::SocketReceived_HandRight,
           &CharacterBase::SocketRemoved_HandRight);
    listen(socketData.handLeft, &CharacterBase::SocketReceived_HandLeft,
           &CharacterBase::SocketRemoved_HandLeft);
    listen(socketData.outfit, &CharacterBase::Socket_OutfitChange, &CharacterBase::Socket_OutfitChange);
    for (Socket* socket : socketData.GetSocketsForSubscription()) {
        listen(socket, &CharacterBase::SocketReceived, &CharacterBase::SocketRemoved);
        // What already lies in a socket isn't received again, so the handler is called by hand to
        // switch its sorting group off.
        for (SocketHandlerBase* worn : ListIn<SocketHandlerBase>(socket))  // since a save
            SocketReceived(socket, worn);
    }
    for (SpriteRenderer* part : GetSkin())
        if (part && characterData) part->sharedMaterial = characterData->skin;
}

// What is worn is drawn among the parts of the body.
void CharacterBase::SocketReceived(Socket*, SocketHandlerBase* item) {
    // A sorting group draws its renderers as one block; with it off they are sorted one by one and
    // can lie between the limbs.
    if (auto* group = item->GetComponent<SortingGroup>()) group->SetEnabled(false);
}
void CharacterBase::SocketRemoved(Socket*, SocketHandlerBase* item) {
    // Once taken off, the item is drawn as one block again. It may be null here.
    if (auto* group = item ? item->GetComponent<SortingGroup>() : nullptr) group->SetEnabled(true);
}

// Its poses

void CharacterBase::ChangeBodyState(CharacterState newState) {
    state = newState;
    if (characterData) {
        // The hands are left out because their pose depends on whether they are full: sitting down
        // leaves an empty hand as it was.
        characterData->LoadWithBlacklist(stateTargets, newState, BothHands);
        characterData->LoadSprites(nullptr, legRight, newState);
        characterData->LoadSprites(nullptr, legLeft, newState);
    }
    // Raised last, so listeners find the new state and pose. It is raised even if the state is the
    // same as before or there is no data to pose with.
    onBodyStateChanged(this, state);
}

void CharacterBase::ChangeRightHandState(bool full) {
    // Without data no pose is loaded, yet the flag is kept and the event is raised, with the state
    // of both hands.
    PoseHand(RightHand, armRight, full);
    handRightFull = full;
    onHandsStateChanged(this, handRightFull, handLeftFull);
}

void CharacterBase::ChangeLeftHandState(bool full) {
    PoseHand(LeftHand, armLeft, full);
    handLeftFull = full;
    onHandsStateChanged(this, handRightFull, handLeftFull);
}

// An empty hand lies as on who stands, a full one as on who sits.
void CharacterBase::PoseHand(const Names& parts, SpriteRenderer* arm, bool full) {
    if (!characterData) return;
    const CharacterState pose = full ? CharacterState::Sitting : CharacterState::Standing;
    characterData->LoadWithWhitelist(stateTargets, pose, parts);
    // Arm sprites are loaded apart from the listed parts; the null stands in the place of a leg.
    characterData->LoadSprites(arm, nullptr, pose);
}

// Its looks

std::array<SpriteRenderer*, 6> CharacterBase::GetSkin() const {
    // Entries are null for parts that Init didn't find.
    return {legLeft, legRight, armLeft, armRight, torso, head};
}

void CharacterBase::SetSkinColor(Color color, bool save) {
    // Without save the colour is painted but skinColor stays, so ResetSkinColor can bring the old
    // one back.
    if (save) skinColor = color;
    for (SpriteRenderer* part : GetSkin()) {
        if (!part) return;
        part->color = color;
    }
}

void CharacterBase::RemoveOutfit(bool isShirt, bool isJacket, bool isPants, bool isBaby) {
    // A garment comes off if it is one of the kinds asked for, so with isPants alone a shirt stays
    // on.
    for (const Ref<Outfit>& worn : ListIn<Outfit>(socketData.outfit))
        if (worn && worn->IsOneOf(isShirt, isJacket, isPants, isBaby))
            socketData.outfit->TryToRemove(worn->Need<SocketHandlerBase>(), true);
}
