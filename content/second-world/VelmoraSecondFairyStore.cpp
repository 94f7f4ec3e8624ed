/*
 * Flies a fairy along a random road and keeps the loose draggables of the room in the air
 * meanwhile. FlyAround starts the flight or breaks it off; FlyAnimation goes through the road leg
 * by leg, draws the trail and lifts what has come to lie on a floor since. The routine's end, a
 * second FlyAround and Rest all finish through EndFlight, which hides her and drops the items.
 * floatingItemList pairs an item with its routine, so that it isn't lifted twice and can be let
 * go.
 */
#include "content/second-world/VelmoraSecondFairyStore.h"

#include "content/WhileItRuns.h"
#include "engine/drawing/LineRenderer.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/math/Random.h"
#include "engine/physics/EdgeCollider2D.h"
#include "engine/physics/Layers.h"
#include "engine/time/Blend.h"
#include "framework/characters/CharacterController.h"
#include "framework/core/Holding.h"
#include "framework/core/Socket.h"
#include "framework/utility/ComponentExtensions.h"
#include "serializer/WithoutSavedForm.h"

constexpr std::string_view InsideName = "FairyChestInside_FindThis";  // what holds toys is saved with them
constexpr int PlacesOnTheRoad = 10;
constexpr float LegDuration = 0.4f;  // however long the leg is
constexpr std::size_t TrailLegs = 2;
constexpr Vector2 ShakeDuration{0.4f, 0.6f}, ShakeDurationOfPeople{2.4f, 2.8f}, RiseDuration{2.1f, 3.1f};
constexpr float ShakeHeight = 0.03f, FloatingHeight = 1.2f, TopHeight = 1.55f;

void VelmoraSecondFairyStore::Describe(Description<VelmoraSecondFairyStore>& type) {
    type.Extends<Component, WithoutSavedForm>()
        .SceneOnly("minMaxX", &VelmoraSecondFairyStore::minMaxX)
        .SceneOnly("minMaxY", &VelmoraSecondFairyStore::minMaxY)
        .SceneOnly("chest", &VelmoraSecondFairyStore::chest)
        .SceneOnly("fairy", &VelmoraSecondFairyStore::fairy)
        .SceneOnly("magicEndPouf", &VelmoraSecondFairyStore::magicEndPouf)
        .Designers("FlyAround", &VelmoraSecondFairyStore::FlyAround);
}

void VelmoraSecondFairyStore::Rest() {
    // Without this test a rest with no flight under way would still play the pouf and reset the
    // chest.
    if (fairy->GetGameObject().IsActive()) EndFlight();
}

// The fairy

void VelmoraSecondFairyStore::FlyAround() {
    // Her object being active is the sign that a flight is on. The routines stop before EndFlight,
    // or the flight would go on moving her after she was sent home.
    if (fairy->GetGameObject().IsActive()) {
        StopRoutines(*this);
        return EndFlight();
    }
    fairy->GetGameObject().SetActive(true);
    auto& wings = fairy->Need<ActionGameObjectAnimator>();
    wings.ResetAnimation(true);
    wings.Execute();
    ShowInside(true);
    // Must be made while she is still at home, since EndFlight sends her to the front of this
    // road.
    road = MakeRandomRoad(fairy->GetPosition(), minMaxX, minMaxY, PlacesOnTheRoad);
    // At the start even falling items are caught in mid-air. The calls during the flight leave
    // them until they have landed.
    StartFloatingItems(true);
    StartRoutine(*this, FlyAnimation());
}

Routine VelmoraSecondFairyStore::FlyAnimation() {
    for (std::size_t i = 0; i < road.size(); ++i) {
        const Vector2 from = fairy->GetPosition(), to = road[i];
        // Mirrored when she flies to the right: from x = 1 to x = 3 the scale is -1.
        fairy->SetLocalScale({from.x < to.x ? -1.f : 1.f, 1, 1});
        StartFloatingItems(false);
        for (TimedBlend leg(LegDuration); leg.Step(); co_await NextFrame()) {
            fairy->SetPosition(Lerp(from, to, leg));
            DrawTrail(i, leg);
        }
    }
    EndFlight();
}

// Her way of the last moments glows behind her, and its end follows as fast as she flies.
void VelmoraSecondFairyStore::DrawTrail(std::size_t leg, float share) const {
    // Stops at the first place of the road, as the unsigned index would wrap below zero. On leg 1,
    // going back one, two or three places gives road[0].
    const auto passed = [&](std::size_t legsAgo) { return road[leg - std::min(leg, legsAgo)]; };
    Array<Vector3>& trail = fairy->Need<LineRenderer>().positions;
    trail = {fairy->GetPosition()};
    for (std::size_t i = 1; i <= TrailLegs; ++i) trail.push_back(passed(i));
    // On leg 5 the trail runs from her through road[4] and road[3], and its end slides from
    // road[2] to road[3] while she flies the leg.
    trail.push_back(Lerp(passed(TrailLegs + 1), passed(TrailLegs), share));
}

void VelmoraSecondFairyStore::EndFlight() {
    fairy->Need<LineRenderer>().positions.clear();
    // The road is empty if no flight has set one yet; then she stays where she is.
    if (!road.empty()) fairy->SetPosition(road.front());  // home, also from half way
    fairy->GetGameObject().SetActive(false);
    chest->ResetAnimation(true);
    ShowInside(false);
    magicEndPouf->Play();
    ClearFloatingItems();
}

void VelmoraSecondFairyStore::ShowInside(bool isOpen) {
    if (auto* inside = FindNamed<Socket>(Scene::GetOpen(), InsideName))
        inside->GetGameObject().SetActive(isOpen);
}

// What floats

// Neither in a hand nor in something else, and not used up.
static bool LiesFree(const Draggable& item) {
    // The search begins at the parent, so that the item doesn't find itself. A draggable further
    // up means that it is part of something else.
    const GameObject* parent = item.GetGameObject().GetParent();
    return item.IsInPlay() && !item.IsInHand() && !GetSocketOf(item) &&
           !(parent && parent->GetComponentInParent<Draggable>());
}

static std::vector<EdgeCollider2D*> GetAllEdgeColliders() {
    std::vector<EdgeCollider2D*> floors;
    for (auto* edge : FindComponents<EdgeCollider2D>(Scene::GetOpen(), false)) {
        const int layer = edge->GetGameObject().layer;
        if (layer == Layers::Find("L_FLOOR") || layer == Layers::Find("L_FLOOR_CHARACTER"))
            floors.push_back(edge);
    }
    return floors;
}

// Who comes later, or is put down again, follows once they stand.
void VelmoraSecondFairyStore::StartFloatingItems(bool alsoFalling) {
    // An item counts as lying on a floor when it is below the floor's object in the hierarchy,
    // wherever it is drawn.
    for (const EdgeCollider2D* floor : GetAllEdgeColliders())
        for (auto* item : floor->GetGameObject().GetComponentsInChildren<Draggable>()) {
            if (!LiesFree(*item) || (item->IsFalling() && !alsoFalling)) continue;
            auto known =
                std::ranges::find(floatingItemList, Ref(item), &DraggableWithCoroutines::floatingDraggable);
            // An item whose routine has ended, because it was dragged off, keeps its entry and
            // gets a new routine there. One whose routine still runs is left alone, or two would
            // set its position.
            if (known == floatingItemList.end()) {
                known = floatingItemList.insert(known, {{}, item});
            } else if (known->floatingCoroutine.IsRunning()) {
                continue;
            }
            item->Rest();  // it may still roll or fall
            known->floatingCoroutine = StartRoutine(*this, FloatingAnimation(item));
        }
}

// It shakes, rises and then bobs up there. What was only touched hangs in the air.
Routine VelmoraSecondFairyStore::FloatingAnimation(Ref<Draggable> item) {
    struct Move {
        float height, seconds;
    };
    const auto draw = [](Vector2 range) { return Random::Range(range.x, range.y); };
    // The shaking is four moves long, hence the quarter: a drawn 0.6 seconds makes 0.15 for a
    // move, up or down.
    const float shake =
        draw(item->GetComponent<CharacterController>() ? ShakeDurationOfPeople : ShakeDuration) / 4;
    const float rise = draw(RiseDuration), bob = draw(RiseDuration);
    const Move moves[] = {{ShakeHeight, shake},   {0, shake},       {ShakeHeight, shake}, {0, shake},
                          {FloatingHeight, rise}, {TopHeight, bob}, {FloatingHeight, bob}};
    constexpr std::size_t FirstBob = 5;
    const Transform* shadow = item->GetTransform().Find("Shadow");  // only what stands has one
    const SwitchedOff unseen{shadow ? shadow->GetComponent<SpriteRenderer>() : nullptr};

    // Taken once, and the heights below are measured from it, so the bobbing can't drift however
    // long it lasts.
    const Vector3 ground = item->GetTransform().GetPosition();
    // Moves 0 to 4 run once: the shaking and the rise to 1.2. After that 5 and 6 alternate, up to
    // 1.55 and back to 1.2, until the item is taken, goes away or the routine is stopped.
    for (std::size_t i = 0; item; i = i + 1 < std::size(moves) ? i + 1 : FirstBob) {
        const Vector3 from = item->GetTransform().GetPosition();
        const Vector3 to = ground + Vector3{0, moves[i].height, 0};
        for (TimedBlend way(moves[i].seconds); way.Step(); co_await NextFrame()) {
            // Asked anew after each frame, as the item may have gone meanwhile. During the wait
            // for a drag the routine still counts as running, which keeps StartFloatingItems from
            // lifting the item again. isTouched is remembered because the hand may be empty when
            // the wait ends.
            const bool isTouched = item && item->IsInHand();
            if (isTouched) co_await Until([item] { return !item || item->WasDragged(); });
            if (isTouched || !item) co_return;
            item->GetTransform().SetPosition(Lerp(from, to, way));
        }
    }
}

void VelmoraSecondFairyStore::ClearFloatingItems() {
    // The list is emptied before anything drops. A routine stops before its item falls, or it
    // would go on setting the position; what is in a hand or a socket by now isn't dropped.
    for (DraggableWithCoroutines& floating : std::exchange(floatingItemList, {})) {
        floating.floatingCoroutine.Stop();
        Draggable* item = floating.floatingDraggable;
        if (item && LiesFree(*item)) item->BeginFall();
    }
}
