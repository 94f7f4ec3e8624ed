/*
 * Runs a game of bringing the thing whose shadow falls. DropRandomItem picks randItem and starts
 * DropAnimation, which repeats the fall as long as the thing is wanted and then asks for another
 * pick. The right thing in the transporter leads to Accept, which stops the shadow and starts
 * RainbowLineUp; that turns the next piece and starts the next pick. A wrong thing moves from
 * tempSocket to caveSocket, where a later pick may still find it. The accepted count outlasts
 * Rest, and the look of the rainbow is made from it.
 */
#include "content/second-world/VelmoraTwoPeterPanShadow.h"

#include <algorithm>

#include "content/Sockets.h"
#include "engine/Log.h"
#include "engine/drawing/Sprite.h"
#include "engine/math/Random.h"
#include "engine/physics/Rigidbody2D.h"
#include "engine/time/Blend.h"
#include "framework/utility/ComponentExtensions.h"
#include "framework/wiring/DataHolders.h"

using Self = VelmoraTwoPeterPanShadow;

// In seconds. One round of the shadow takes 2.3 to fall and 3 to lie there, 5.3 together.
constexpr float PickDelay = 10, DropDuration = 2.3f, DropInterval = 3, TurnDuration = 2;
// DropWay is a distance, but InPlace holds the Euler angles of an unfolded piece.
constexpr Vector3 DropWay{0, -2.3f, 0}, InPlace{0, 6.5f, 0};

void Self::DroppedItem::Describe(Description<DroppedItem>& type) {
    type.SceneOnly("blackItem", &DroppedItem::blackItem)
        .SceneOnly("itemWasAccepted", &DroppedItem::itemWasAccepted)
        .SceneOnly("itemKey", &DroppedItem::itemKey);
}

void Self::Describe(Description<Self>& type) {
    type.Extends<Component, WithoutSavedForm>()
        .SceneOnly("caveSocket", &Self::caveSocket)
        .SceneOnly("tempSocket", &Self::tempSocket)
        .SceneOnly("maxItems", &Self::maxItems)
        .SceneOnly("acceptedItems", &Self::acceptedItems)
        .SceneOnly("transporter", &Self::transporter)
        .SceneOnly("rainbow", &Self::rainbow)
        .SceneOnly("allItems", &Self::allItems)
        .SceneOnly("itemShadow", &Self::itemShadow)
        .SceneOnly("rainbowFinished", &Self::rainbowFinished)
        .Designers("ResetRainbow", &Self::ResetRainbow);
}

void Self::Begin() {
    // The count that Rest stored goes before the one from the scene.
    if (auto* memory = GetComponent<DataHolderInt>()) acceptedItems = memory->GetValue(0);
    GenerateItems();
    // Runs parallel to rainbow, so a missing piece takes a place here, too. Rest and RainbowLineUp
    // use the same index for both lists.
    for (const SpriteRenderer* piece : rainbow)
        foldedRainbow.push_back(piece ? piece->GetTransform().GetLocalRotation() : Quaternion());
    if (itemShadow) {
        itemShadow->color = {0, 0, 0, 1};
        // Every fall starts from where the scene put the shadow, and HideShadow takes it back
        // there.
        shadowPosition = itemShadow->GetTransform().GetPosition();
    }
    if (transporter && !transporter->modules.empty())
        transporter->modules[0].onEnter += {this, &Self::Transpoter_Module_OnEnter};
    tempSocket->onReceivedHandlerBase += {this, &Self::TempSocket_onReceivedHandlerBase};
    tempSocket->onRemovedHandlerBase += {this, &Self::TempSocket_onRemovedHandlerBase};
}

// Whoever comes back begins a new game, below the same rainbow.
void Self::Rest() {
    auto* memory = GetComponent<DataHolderInt>();
    if (!memory) memory = &GetGameObject().AddComponent<DataHolderInt>();
    // Only the number is kept. The pieces are folded below, and GoOn unfolds as many as the number
    // says.
    memory->values = {acceptedItems};
    HideShadow();
    for (std::size_t i = 0; i < rainbow.size(); ++i)
        if (rainbow[i]) rainbow[i]->GetTransform().SetLocalRotation(foldedRainbow[i]);
}

void Self::GoOn() {
    // With 3 accepted items, pieces 0 to 2 are put in place without a turn. From a full count on,
    // all of them are.
    for (std::size_t i = 0; i < rainbow.size(); ++i)
        if (rainbow[i] && static_cast<int>(i) < acceptedItems)
            rainbow[i]->GetTransform().SetLocalRotation(Quaternion::Euler(InPlace));
    // A thing that is in the socket already gets the same treatment as one that arrives, so its
    // body becomes dynamic and can fall.
    if (SocketHandlerBase* falling = ContentOf(tempSocket))
        TempSocket_onReceivedHandlerBase(tempSocket, falling);
    // A pick from before goes on. At first randItem is null, which IsWanted refuses, so a new pick
    // follows after PickDelay.
    if (IsWanted(randItem)) {
        shadowDropping.Start(*this, DropAnimation(DropInterval));
    } else {
        randomItemDrop.Start(*this, DropRandomItem(PickDelay));
    }
}

void Self::GenerateItems() {
    generatedItems.clear();
    // These point into allItems, as generatedItems and randItem do, so that list must not change
    // its size while a game runs.
    std::vector<DroppedItem*> availableItems;
    for (DroppedItem& item : allItems) {
        // Has to come before IsWanted, which refuses accepted items; otherwise nothing from the
        // last game could be asked for again.
        item.itemWasAccepted = false;
        if (IsWanted(&item)) availableItems.push_back(&item);
    }
    // The game is shorter than maxItems when fewer things are available.
    while (static_cast<int>(generatedItems.size()) < maxItems && !availableItems.empty())
        generatedItems.push_back(Random::Draw(availableItems));
}

// Nobody can bring what has left the room, is put away with somebody, or is still in its belly.
bool Self::IsWanted(const DroppedItem* item) const {
    // Null counts as not wanted, so callers can pass randItem before the first pick.
    if (!item || item->itemWasAccepted) return false;
    const auto* thing = FindNamed<Draggable>(GetGameObject().GetScene(), item->itemKey);
    return thing && thing->GetGameObject().IsActiveInHierarchy();
}

bool Self::CheckIfFull() const {
    // Full means that nothing is left to ask for, be it accepted or out of reach. An empty list is
    // full as well.
    return std::ranges::none_of(generatedItems, [this](auto* item) { return IsWanted(item); });
}

Self::DroppedItem* Self::GetDroppedItemByName(const std::string& name) const {
    const auto found = std::ranges::find(generatedItems, name, &DroppedItem::itemKey);
    return found == generatedItems.end() ? nullptr : *found;
}

// The shadow

Routine Self::DropRandomItem(float delay) {
    std::vector<DroppedItem*> wanted;
    // Only the first wait uses the given delay. After a delay of 0 that finds nothing, the next
    // look comes 10 seconds later.
    for (; wanted.empty(); delay = PickDelay) {
        co_await Seconds(delay);
        if (CheckIfFull()) GenerateItems();  // again!
        std::ranges::copy_if(generatedItems, std::back_inserter(wanted),
                             [this](auto* item) { return IsWanted(item); });
    }
    randItem = Random::Pick(wanted);
    if (itemShadow) itemShadow->sprite = randItem->blackItem;
    shadowDropping.Start(*this, DropAnimation(0));
    // The fall runs beside this wait, so a thing that lies in the cave already is taken only when
    // its shadow has come down.
    co_await Seconds(DropDuration);
    SocketHandlerBase* lying = ContentOf(caveSocket);  // from an earlier try
    // Asked again, as the thing may have been carried off during the wait.
    if (lying && IsWanted(randItem) && GetDroppedItemByName(lying->GetName()) == randItem)
        Accept(lying->GetComponent<Draggable>());
}

// It lies where it fell until it falls anew. Once its thing is carried off, another one is wanted.
Routine Self::DropAnimation(float delay) {
    co_await Seconds(delay);
    // Checked once a round, so a shadow in mid-fall still ends its way. Halfway, at 0.5, it is
    // 1.15 below its start.
    while (itemShadow && IsWanted(randItem)) {
        itemShadow->SetEnabled(true);
        for (TimedBlend way(DropDuration); way.Step(); co_await NextFrame())
            itemShadow->GetTransform().SetPosition(shadowPosition + DropWay * way);
        co_await Seconds(DropInterval);
    }
    HideShadow();
    // Without a shadow the loop above never runs, and a new pick here would replace a thing that
    // is still wanted.
    if (itemShadow) randomItemDrop.Start(*this, DropRandomItem(PickDelay));
}

void Self::HideShadow() {
    if (!itemShadow) return;
    itemShadow->SetEnabled(false);
    itemShadow->GetTransform().SetPosition(shadowPosition);
}

// Somebody brings a thing

void Self::TempSocket_onReceivedHandlerBase(Socket*, SocketHandlerBase* item) {
    // A dynamic body obeys gravity, so the thing drops from the socket.
    if (auto* draggable = item->GetComponent<Draggable>())
        draggable->draggableRigidbody2D->SetBodyType(BodyType::Dynamic);
    shadowDropping.Stop();
    if (itemShadow) itemShadow->SetEnabled(false);
}

// It was the wrong thing, or a finger caught it.
void Self::TempSocket_onRemovedHandlerBase(Socket*, SocketHandlerBase*) {
    // An accepted thing is no longer wanted, so its removal starts no shadow; RainbowLineUp sees
    // to the next one.
    if (IsWanted(randItem) && !shadowDropping.IsRunning())
        shadowDropping.Start(*this, DropAnimation(DropInterval));
}

void Self::Transpoter_Module_OnEnter(GameObject* object) {
    auto* draggable = object->GetComponent<Draggable>();
    auto* handler = object->GetComponent<SocketHandlerBase>();
    const Socket* holder = handler ? handler->GetCurrentSocket() : nullptr;
    if (!randItem) Log::Info("randitem is null");
    // Loose things may enter, and so may those in the two sockets of this game.
    if (holder && holder != tempSocket && holder != caveSocket) return;  // somebody carries it past
    if (IsWanted(randItem) && GetDroppedItemByName(object->GetName()) == randItem) return Accept(draggable);
    // The wrong thing stays in the cave, where DropRandomItem looks after each later pick.
    if (draggable && holder && holder == tempSocket) HandOver(handler, caveSocket);
}

// A whole rainbow stays, too: its pieces only turn once more.
void Self::Accept(Draggable* item) {
    // Both callers have checked randItem with IsWanted, so it isn't null. The mark must be set
    // before DestroyMe: if that empties tempSocket, the handler there must not start the shadow
    // again.
    randItem->itemWasAccepted = true;
    shadowDropping.Stop();
    HideShadow();
    // Uses the count from before the increase: with maxItems 7, the first thing turns piece 0, the
    // seventh piece 6, and the eighth piece 0 again.
    StartRoutine(*this, RainbowLineUp(acceptedItems++ % maxItems));
    if (item) item->DestroyMe(false, false, true);
}

Routine Self::RainbowLineUp(int index) {
    if (index < static_cast<int>(rainbow.size()) && rainbow[index]) {
        // The piece may vanish during the two seconds, so the loop tests the reference in every
        // frame.
        const Ref<Transform> piece = &rainbow[index]->GetTransform();
        const Vector3 folded = foldedRainbow[index].EulerAngles();
        for (TimedBlend way(TurnDuration); way.Step() && piece; co_await NextFrame())
            piece->SetLocalRotation(Quaternion::Euler(Slerp(folded, InPlace, way)));
    }
    // A missing piece only leaves out the turn; the finish and the next pick still come.
    const bool isWhole = index == maxItems - 1;
    if (isWhole) rainbowFinished();
    // Who is in mid-game sees at once that it goes on.
    randomItemDrop.Start(*this, DropRandomItem(isWhole ? PickDelay : 0));
}

void Self::ResetRainbow() {
    // Changes the look alone: acceptedItems and the folded angles stay as they are.
    for (SpriteRenderer* piece : rainbow)
        if (piece) piece->GetTransform().SetLocalRotation({});
}
