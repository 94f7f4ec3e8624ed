/*
 * Checks that a worn item hides those objects beside its socket that match both a name and a
 * component type, for as long as at least one wearer is left. The test raises the socket events
 * itself, so nothing has to be dragged.
 */
#include "engine/drawing/SpriteRenderer.h"
#include "framework/characters/HidingGroupMember.h"
#include "framework/core/DraggableSocketHandler.h"
#include "tests/Game.h"

using HidingGroups = Game;

// Two helmets hide the hair's picture, but neither its place nor the ears. It is seen again without the
// second one.
TEST_F(HidingGroups, HideWhatHasTheNameAndTheType) {
    GameObject& head = GameObject::Make("head");
    auto make = [&](const char* name) -> GameObject& { return GameObject::Make(name, head.GetTransform()); };
    GameObject &hair = make("Front Hair"), &place = make("Hair Place"), &ears = make("Ears");
    hair.AddComponent<SpriteRenderer>();
    ears.AddComponent<SpriteRenderer>();
    auto& socket = make("socket").AddComponent<Socket>();
    std::vector<GameObject*> helmets;
    for (int i = 0; i < 2; ++i) {
        GameObject& helmet = *helmets.emplace_back(&GameObject::Make("helmet"));
        helmet.AddComponent<DraggableSocketHandler>();
        // "hair" also finds "Front Hair", so case and the rest of the name don't matter.
        HidingGroupMember::Apply(helmet, HidingGroupMember::SelectParent::CurrentParent, {"hair"})
            .hideTypes = {SerializableType(&TypeOf<SpriteRenderer>())};
        helmet.GetComponent<SocketHandlerBase>()->onReceivedBySocket(&socket);
    }
    EXPECT_FALSE(hair.IsActive());
    EXPECT_TRUE(place.IsActive() && ears.IsActive());
    helmets[0]->GetComponent<SocketHandlerBase>()->onRemovedFromSocket(&socket);
    EXPECT_FALSE(hair.IsActive());
    // The first helmet left through its event; one that is destroyed must give up its hold as
    // well.
    DestroyNow(helmets[1]);
    EXPECT_TRUE(hair.IsActive());
}
