#include "content/toys/PictureFrames.h"

#include <array>

#include "engine/drawing/Camera.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/Scene.h"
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
// put aside, hangs, or somebody holds, is for keeps. Empty ones come first, also from the end of the bench.
Draggable* PictureFrames::FindNearest(GameObject& empty) const {
    const Camera* eye = Camera::GetMain();
    Draggable* nearest = nullptr;
    const Vector2 spot = Vector2(GetTransform().GetPosition()) + Need<SimpleSpawner>().offset;
    float least = ReachOfEmpty + Reach;
    for (Draggable* thing : FindComponents<Draggable>(Scene::GetOpen(), false)) {
        if (GetSocketOf(*thing)) continue;
        const Vector2 place = thing->GetTransform().GetPosition(), way = place - spot;
        const bool isEmpty = GetPhoto(thing->GetGameObject()) == GetPhoto(empty);
        const bool isNear = isEmpty ? way.Length() < ReachOfEmpty : std::abs(way.x) < Reach;
        const bool isInSight = eye && eye->GetView().Contains(place);
        const float distance = isEmpty ? way.Length() : ReachOfEmpty + std::abs(way.x);
        if (!isInSight || !isNear || distance >= least || !thing->GetName().starts_with(empty.GetName()))
            continue;
        nearest = thing;
        least = distance;
    }
    return nearest;
}
