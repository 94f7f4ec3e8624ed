/*
 * Counts guests in a trigger area and checks that each departure is reported, whether a guest
 * moves away or is destroyed. Enter adds one and Leave takes one, so the count returns to 0 only
 * when they balance.
 */
#include "engine/physics/BoxCollider2D.h"
#include "framework/wiring/TriggerEvents.h"
#include "tests/Game.h"

namespace {

struct Guests : Component {
    static void Describe(Description<Guests>& type) { type.Extends<Component>(); }
    void Enter(GameObject*) { ++count; }
    void Leave(GameObject*) { --count; }
    int count = 0;
};

}  // namespace

class Areas : public Game {};

TEST_F(Areas, HearOfAllWhoLeaveHoweverTheyDo) {
    auto& area = GameObject::Make("area").AddComponent<TriggerEvents>();
    auto& guests = area.GetGameObject().AddComponent<Guests>();
    area.triggerType = TriggerEvents::TriggerType::Raycast2D;
    // -1 has all bits set, so the mask covers every layer.
    area.raycastMask = LayerMask{-1};
    area.modules.emplace_back();
    area.modules[0].onEnter += {&guests, &Guests::Enter};
    area.modules[0].onExit += {&guests, &Guests::Leave};
    GameObject* all[3];
    // The guests stay where they are made, at the area's own place.
    for (GameObject*& guest : all) (guest = &GameObject::Make("guest"))->AddComponent<BoxCollider2D>();
    Play(0.3f);
    EXPECT_EQ(guests.count, 3);
    all[0]->GetTransform().SetPosition({9, 0});
    DestroyNow(all[1]);
    DestroyNow(all[2]);
    Play(0.3f);
    EXPECT_EQ(guests.count, 0);
}
