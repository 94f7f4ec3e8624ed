/*
 * Runs a puzzle in which every totem has to take the colour of the item in the mouth. SpawnItem
 * puts an item out, locks it and reads its colour. A tap moves one totem to its next colour, and
 * CheckColors then decides whether the item is freed or stays locked. Presses on the mask over a
 * locked item start a hint, which ends by time, by a tap on a totem or by Rest. When the item is
 * taken, the next one is put out.
 */
#include "content/second-world/VelmoraSecodTotemsv2.h"

#include <algorithm>

#include "content/Sockets.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/physics/BoxCollider2D.h"
#include "engine/time/Calls.h"
#include "framework/core/Draggable.h"
#include "framework/wiring/DataHolders.h"

using Self = VelmoraSecodTotemsv2;

constexpr Vector2 FlameLifetime{0.9f, 1.3f}, HintLifetime{1.7f, 2.1f};
constexpr float HintDuration = 3.5f;  // the flames of the old colour go out first

void Self::ColorWithEnum::Describe(Description<ColorWithEnum>& type) {
    type.SceneOnly("colorValue", &ColorWithEnum::colorValue)
        .SceneOnly("colorEnum", &ColorWithEnum::colorEnum);
}

void Self::Totem::Describe(Description<Totem>& type) {
    type.SceneOnly("totemClickable", &Totem::totemClickable)
        .SceneOnly("colorEnum", &Totem::colorEnum)
        .SceneOnly("index", &Totem::index);
}

void Self::Describe(Description<Self>& type) {
    DescribeMouth(type)
        .SceneOnly("colorList", &Self::colorList)
        .SceneOnly("totemList", &Self::totemList)
        .SceneOnly("maskClick", &Self::maskClick)
        .SceneOnly("spawnedDraggableColor", &Self::spawnedDraggableColor);
}

void Self::Begin() {
    GivingMouth::Begin();
    // Without colours no handler is added and nothing is given out. The clamp below relies on
    // this, as its upper bound would be -1.
    if (colorList.empty()) return;
    for (Totem& totem : totemList) {
        if (!totem.totemClickable) continue;
        totem.totemClickable->onPointerTap += {this, &Self::TotemClickable_onPointerTap};
        // An index from the scene may lie outside the list: with five colours, 7 becomes 4 and -1
        // becomes 0.
        totem.index = std::clamp(totem.index, 0, static_cast<int>(colorList.size()) - 1);
        Show(totem);
    }
    if (maskClick) maskClick->onPointerDown += {this, &Self::MaskClick_onPointerDown};  // pulls count, too
    if (spawningPoint)
        spawningPoint->onRemovedHandlerBase += {this, &Self::SpawningPoint_onRemovedHandlerBase};
    if (spawner) spawner->onReceivedHandlerBase += {this, &Self::Spawner_onReceivedHandlerBase};
    // An item that already lies there is kept, and only its colour is read.
    if (const Draggable* item = GetItem()) {
        spawnedDraggableColor = GetEnumColor(*item);
    } else {
        SpawnItem();
    }
}

void Self::Rest() {
    // Completed, not killed, so the item doesn't rest in the middle of a shake.
    shaking.Complete();
    EndHint();
}

// What it gives out

bool Self::SpawnItem() {
    SocketHandlerBase* next = GiveOut();
    auto* item = next ? next->GetComponent<Draggable>() : nullptr;
    if (!item) return false;
    Lock(*item, true);
    spawnedDraggableColor = GetEnumColor(*item);
    return true;
}

// While it is fast, pulls ask for a hint.
void Self::Lock(Draggable& item, bool isFast) const {
    item.draggableCollider->SetEnabled(!isFast);
    // The mask's collider is on just when the item's is off, so a press reaches either the item or
    // the hint.
    if (auto* mask = maskClick ? maskClick->GetComponent<BoxCollider2D>() : nullptr) mask->SetEnabled(isFast);
}

Draggable* Self::GetItem() const { return ContentOf<Draggable>(spawningPoint); }

Self::Colors Self::GetEnumColor(const Draggable& draggable) {
    auto* holder = draggable.GetComponent<DataHolderString>();
    const Text word = holder ? holder->GetValue() : Text();
    // The word has to equal a name in the enumeration's table: "red" gives the value 2. A missing
    // holder or an unknown word ends up as yellow.
    for (const EnumMember& color : EnumerationOf<Colors>.members)
        if (word == color.name) return static_cast<Colors>(color.value);
    return Colors::yellow;
}

// A finger that was on it already takes it also when it is locked by then.
void Self::SpawningPoint_onRemovedHandlerBase(Socket*, SocketHandlerBase* taken) {
    // Killed, not completed, since the item now belongs to whoever took it and must not be moved
    // back.
    shaking.Kill();
    if (auto* item = taken ? taken->GetComponent<Draggable>() : nullptr)
        item->draggableCollider->SetEnabled(true);
    if (!SpawnItem() && mouth) mouth->Revert();
}

// What was fed back is given anew.
void Self::Spawner_onReceivedHandlerBase(Socket*, SocketHandlerBase*) {
    // If an item still lies there, nothing is given out; its removal calls SpawnItem later.
    if (!GetItem()) SpawnItem();
}

// Somebody plays

void Self::Show(Totem& totem) {
    totem.colorEnum = colorList[totem.index].colorEnum;
    Glow(totem.totemClickable, colorList[totem.index].colorValue);
}

void Self::TotemClickable_onPointerTap(const UpInputData& tap) {
    auto totem =
        std::ranges::find(totemList, Ref(dynamic_cast<Clickable*>(tap.target.Get())), &Totem::totemClickable);
    if (totem == totemList.end()) return;
    // After the last colour comes the first: with five colours, index 4 goes to (4 + 1) % 5 = 0.
    totem->index = (totem->index + 1) % static_cast<int>(colorList.size());
    // This does more than stop a hint: it calls Show for each totem, which sets colorEnum from the
    // new index. CheckColors below would otherwise compare the old colour.
    EndHint();

    Draggable* item = GetItem();
    // With no item there is nothing to match. Beg is told whether all totems agree, as no two
    // neighbours differ: indexes 2, 2, 2 give true, and 2, 2, 3 give false.
    if (!item)
        return Beg(std::ranges::adjacent_find(totemList, std::not_equal_to(), &Totem::index) ==
                   totemList.end());
    const bool isRight = CheckColors();
    // Set on each tap, so an item that was free is locked again when a totem is turned away from
    // its colour.
    Lock(*item, !isRight);
    isRight ? Hop(*item) : Shake(*item, 0.05f);
}

void Self::Shake(Draggable& item, float strength) {
    // The earlier movement is brought to its end first, so that the new one starts from the
    // resting place and offsets don't add up.
    shaking.Complete();
    shaking = ShakePosition(item.GetTransform(), strength, 0.3f, 10, 20);
}

void Self::Hop(Draggable& item) {
    shaking.Complete();
    Transform& place = item.GetTransform();
    // The jump's target is the place where the item already is, so it lands where it began.
    shaking = JumpLocally(place, place.GetLocalPosition(), 0.3f, 2, 0.7f);
}

bool Self::CheckColors() const {
    return std::ranges::all_of(
        totemList, [this](const Totem& totem) { return totem.colorEnum == spawnedDraggableColor; });
}

// The item is stuck, and for a moment the flames of the wrong totems rise higher, in its colour.

static void SetLifetime(const Clickable* totem, Vector2 lifetime) {
    if (!totem) return;
    for (auto* flames : totem->GetGameObject().GetComponentsInChildren<ParticleSystem>())
        flames->startLifetime = lifetime;
}

void Self::MaskClick_onPointerDown(const DownInputData&) {
    if (Draggable* item = GetItem()) Shake(*item, 0.15f);
    const auto wanted = std::ranges::find(colorList, spawnedDraggableColor, &ColorWithEnum::colorEnum);
    for (const Totem& totem : totemList) {
        if (totem.colorEnum == spawnedDraggableColor) continue;
        SetLifetime(totem.totemClickable, HintLifetime);
        // Only the glow changes. colorEnum and index keep the totem's real colour, from which
        // EndHint restores it.
        if (wanted != colorList.end()) Glow(totem.totemClickable, wanted->colorValue);
    }
    // Another press during a hint starts the 3.5 seconds anew.
    CancelCalls(this, &Self::EndHint);
    CallLater(this, &Self::EndHint, HintDuration);
}

void Self::EndHint() {
    // Also reached by a tap or Rest, when the timed call is still waiting and would later cut a
    // newer hint short.
    CancelCalls(this, &Self::EndHint);
    for (Totem& totem : totemList) {
        SetLifetime(totem.totemClickable, FlameLifetime);
        if (!colorList.empty()) Show(totem);
    }
}
