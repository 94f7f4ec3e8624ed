#include "content/toys/PictureFrames.h"

#include <array>

#include "engine/drawing/Camera.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/Scene.h"
#include "engine/time/Time.h"
#include "framework/core/DraggableSocketHandler.h"
#include "framework/core/FingerSearch.h"
#include "framework/core/Holding.h"
#include "framework/core/PlacementCollider.h"
#include "framework/items/SimpleSpawner.h"
#include "framework/utility/Bounds.h"
#include "framework/utility/ComponentExtensions.h"
#include "serializer/WithoutSavedForm.h"

constexpr float Reach = 0.8f;  // to both sides of where photos appear: what a child puts aside is for keeps
constexpr float ReachOfEmpty = 3;
constexpr float Foreground = 0.5f;
constexpr float AnotherTry = 15;  // seconds after a photo that didn't please
constexpr size_t MostPhotos = 8;

void PictureFrames::Describe(Description<PictureFrames>& type) {
    type.Extends<DynamicEventParameter, WithoutSavedForm>();
}

// Also half of it, by a large family that came to be in the photo.
static bool IsHidden(const Draggable& frame) {
    const Rect look = frame.draggableCollider->GetBounds();
    return std::ranges::any_of(std::array{-1, 0, 1}, [&](int side) {
        return IsCovered(frame, look.Center() + Vector2{side * look.width / 4, 0});
    });
}

// On the bench behind it.
static bool HidesWhoSits(const Draggable& frame) {
    const Transform* bench = frame.GetTransform().GetParent();
    if (!bench) return false;
    const auto isBehind = [&](const Ref<Draggable>& sitter) {
        return GetSharedArea(sitter->draggableCollider->GetBounds(), frame.draggableCollider->GetBounds()) >
               0;
    };
    return std::ranges::any_of(bench->GetChildren(), [&](const Transform* part) {
        const auto* seat = part->GetComponent<Socket>();
        return seat && seat->IsSeat() && std::ranges::any_of(ListIn<Draggable>(seat), isBehind);
    });
}

Value PictureFrames::GetObject() {
    auto& supply = Need<SimpleSpawner>();
    Draggable* frame = FindNearest(*supply.item);
    lastPhoto = Time::Now();
    const bool isNew = !frame;
    if (isNew) {
        supply.SpawnItem();
        frame = supply.GetLastSpawned()->GetComponent<Draggable>();
    }
    if (IsHidden(*frame) || HidesWhoSits(*frame)) {
        frame->Rest();
        frame->GetTransform().SetPosition({frame->GetTransform().GetPosition().x, Foreground});
        frame->Arrive({}, Reach / 2);
    }
    // Where it falls, it is at home, as the first one is: a bin keeps it for a while.
    if (isNew) frame->SetOriginalParent(frame->GetGameObject().GetComponentInParent<PlacementCollider>());
    return Value(static_cast<Object*>(frame));
}

static const Sprite* GetPhoto(GameObject& frame) {
    const auto* picture = frame.GetComponentInChildren<SpriteRenderer>(true);
    return picture ? picture->sprite.Get() : nullptr;
}

// Copies have the name, too, and more. Nobody looks for a photo where they don't see it appear, and what was
// put aside, hangs, or somebody holds, is for keeps. So is a photo of before, until the garden is full of
// them. Empty ones come first, also from the end of the bench.
Draggable* PictureFrames::FindNearest(GameObject& empty) const {
    const Camera* eye = Camera::GetMain();
    const Vector2 spot = Vector2(GetTransform().GetPosition()) + Need<SimpleSpawner>().offset;
    std::vector<Draggable*> frames;
    for (Draggable* thing : FindComponents<Draggable>(Scene::GetOpen(), false))
        if (thing->GetName().starts_with(empty.GetName()) && !GetSocketOf(*thing) && eye &&
            eye->GetView().Contains(thing->GetTransform().GetPosition()))
            frames.push_back(thing);
    const bool isForKeeps = Time::Since(lastPhoto) > AnotherTry && frames.size() < MostPhotos;
    Draggable* nearest = nullptr;
    float least = ReachOfEmpty + Reach;
    for (Draggable* frame : frames) {
        const Vector2 way = Vector2(frame->GetTransform().GetPosition()) - spot;
        const bool isEmpty = GetPhoto(frame->GetGameObject()) == GetPhoto(empty);
        const bool isFree = isEmpty ? way.Length() < ReachOfEmpty : !isForKeeps && std::abs(way.x) < Reach;
        const float distance = isEmpty ? way.Length() : ReachOfEmpty + std::abs(way.x);
        if (!isFree || distance >= least) continue;
        nearest = frame;
        least = distance;
    }
    return nearest;
}
