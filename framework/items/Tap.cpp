#include "framework/items/Tap.h"

#include "engine/Log.h"
#include "engine/drawing/SortingGroup.h"

void Tap::Prepare(Component& owner) {
    home = &owner;
    if (particleSystem) {
        particleSystem->ChangeColor(color);
        // Saved while a vessel was there, it lies in that one, but still at its place in the room.
        place = owner.GetTransform().InverseTransformPoint(particleSystem->GetTransform().GetPosition());
    }
    FindVessel();
}

void Tap::Open() {
    isOn = true;
    FindVessel();  // another one may have room by now
    PlaySound();
    if (particleSystem) particleSystem->Play();
    BeginPouring();
    OnBeginPouring();
}

void Tap::Close() {
    isOn = false;
    if (soundAC) soundAC->Stop();
    if (particleSystem) particleSystem->Stop();
    EndPouring();
    OnEndPouring();
}

void Tap::PlaySound() {
    const bool isFilling = withCupPouringSound && socket && socket->Count() > 0;
    const Component& at = socket ? *socket : *home;
    auto* player = SoundManager::Own(soundAC, withoutCupPouringSound, at, {.locked = true, .loop = true});
    if (player) player->Play(isFilling ? withCupPouringSound : withoutCupPouringSound);
}

// The vessel

void Tap::VesselChanged() {
    FindVessel();
    if (isOn) PlaySound();
}

// The last one stands in front. Once it is full, one behind it may have room.
void Tap::FindVessel() {
    vessel = nullptr;
    if (!socket) return;
    for (SocketHandlerBase* element : socket->elements) {
        auto* liquid = element ? element->GetGameObject().GetComponentInChildren<LiquidItem>() : nullptr;
        if (liquid && (!vessel || liquid->GetPercent() < 1 || vessel->GetPercent() == 1)) vessel = liquid;
    }
    if (!particleSystem) return;
    // Inside it, the stream falls behind the surface of what is there.
    Transform* surface = vessel ? vessel->levels.target.Get() : nullptr;
    if (auto* drawn = surface ? surface->GetComponent<SpriteRenderer>() : nullptr) {
        MoveStream(*vessel, drawn->sortingOrder - 1);
    } else if (particleSystem->GetTransform().GetParent() != &home->GetTransform()) {
        const SortingGroup* front = socket->zone ? socket->zone->sortingGroup.Get() : nullptr;
        MoveStream(*home, front ? front->sortingOrder + 1 : 0);
        particleSystem->GetTransform().SetLocalPosition(place);
    }
}

void Tap::MoveStream(Component& into, int sortingOrder) {
    auto* group = particleSystem->GetComponent<SortingGroup>();
    if (!group) return Log::Error("Please put a SortingGroup on you psEntity", particleSystem);
    particleSystem->GetTransform().SetParent(&into.GetTransform());
    group->sortingOrder = sortingOrder;
}

Routine Tap::Fill(Ref<LiquidItem> vessel, float speed, Color color, std::function<void()> then) {
    while (vessel && vessel->ChangeAmount(speed, color, false) != 0) co_await NextFrame();
    if (vessel && then) then();
}
