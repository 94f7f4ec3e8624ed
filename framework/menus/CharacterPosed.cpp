/*
 * Borrows a live character for a picture and hands it back. The constructor records its place,
 * parent, order, state and switches, then takes it out of play and stands it up alone at a distant
 * point. OpenEyes may swap the eye sprite, and the destructor puts the recorded values back, so
 * the object must live until the picture is taken.
 */
#include "framework/menus/CharacterPosed.h"

#include "engine/drawing/SortingGroup.h"
#include "engine/physics/Rigidbody2D.h"
#include "framework/characters/CharacterFace.h"
#include "framework/characters/Limbs.h"
#include "framework/core/ContextMenu.h"
#include "framework/items/LiquidItem.h"

constexpr Vector3 Studio{0, -999, 0};

CharacterPosed::CharacterPosed(CharacterController& who) : character(&who) {
    GameObject& object = who.GetGameObject();
    Transform& transform = who.GetTransform();
    position = transform.GetLocalPosition();
    scale = transform.GetLocalScale();
    parent = transform.GetParent();
    siblingIndex = transform.GetSiblingIndex();
    isActive = object.IsActive();
    state = who.state;
    sortingGroup = who.GetComponent<SortingGroup>();
    if (sortingGroup) sortingOrder = sortingGroup->sortingOrder;

    // Out of play: it neither falls nor lands.
    if (auto* draggable = who.GetComponent<Draggable>()) {
        isDraggable = draggable->IsEnabled();
        draggable->SetEnabled(false);
    }
    const auto* body = who.GetComponent<Rigidbody2D>();
    // Read before SetWithinReach changes it. A character without a body counts as out of reach,
    // also when it is put back.
    isWithinReach = body && body->IsSimulated();
    SetWithinReach(who, false);
    transform.SetParent(nullptr);
    transform.SetPosition(Studio);
    // Without a parent this is also its size in the world, whatever scale the room gave it.
    transform.SetLocalScale({1, 1, 1});
    object.SetActive(true);
    if (state != CharacterState::Standing) who.ChangeBodyState(CharacterState::Standing);
    who.SetHandsToDefault();
    for (auto* menu : object.GetComponentsInChildren<ContextMenu>(true)) menu->Close(0, true, true);
    for (auto* liquid : object.GetComponentsInChildren<LiquidItem>()) liquid->OnUpdate();
    for (auto* swinging : object.GetComponentsInChildren<Limbs>()) {
        // The switch is noted before it is turned off, so limbs that were already disabled stay so
        // afterwards.
        limbs.emplace_back(swinging, swinging->IsEnabled());
        swinging->SetToDefaults(true);
        swinging->SetEnabled(false);  // the way to the studio is no movement
    }
    face = object.GetComponentInChildren<CharacterFace>();
}

void CharacterPosed::OpenEyes() {
    SpriteRenderer* renderer = face ? face->visualData.eyes.Get() : nullptr;
    // Only closed eyes are replaced and remembered. Otherwise eyes stays empty and the destructor
    // leaves the sprite alone.
    if (!renderer || renderer->sprite != face->visualData.eyesClose) return;
    eyes = renderer->sprite;
    renderer->sprite = face->visualData.eyesOpen;
}

CharacterPosed::~CharacterPosed() {
    if (!character) return;
    Transform& transform = character->GetTransform();
    character->GetGameObject().SetActive(isActive);
    transform.SetParent(parent);
    // The index counts among the parent's children and the local position is measured from the
    // parent, so both wait for SetParent.
    transform.SetSiblingIndex(siblingIndex);
    transform.SetLocalPosition(position);
    transform.SetLocalScale(scale);
    if (sortingGroup) sortingGroup->sortingOrder = sortingOrder;  // its surface saw it come from far below
    for (const auto& [swinging, isEnabled] : limbs) {
        if (!swinging) continue;
        swinging->SetFromCapture();
        swinging->SetEnabled(isEnabled);
    }
    if (state != CharacterState::Standing) character->ChangeBodyState(state);
    if (eyes && face && face->visualData.eyes) face->visualData.eyes->sprite = eyes;
    SetWithinReach(*character, isWithinReach);
    if (auto* draggable = character->GetComponent<Draggable>()) draggable->SetEnabled(isDraggable);
}
