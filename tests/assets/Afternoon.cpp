/*
 * Plays through the rooms of the house with touches and checks after each step that a restart
 * brings everything back. The helpers move the camera to a place before they touch it, since
 * touches are given on the screen. Look puts the people of the current room into a text, and the
 * test compares this text before the step, after it and after StartAnew.
 */
#include <sstream>

#include "engine/drawing/Sprite.h"
#include "engine/drawing/SpriteRenderer.h"
#include "framework/characters/CharacterController.h"
#include "framework/characters/CharacterFace.h"
#include "framework/core/ContextMenu.h"
#include "framework/rooms/RoomNavigator.h"
#include "tests/assets/RealHouse.h"

namespace {

class Afternoon : public RealHouse {
protected:
    // The camera goes along, as it does with a finger at the edge.
    static void Bring(Vector2 from, Vector2 to) {
        // The start must be in view before OnScreen turns it into a touch.
        LookAt(from.x);
        Play(0.1f);
        Input::Down(0, OnScreen(from));
        Play(0.1f);
        Input::Move(0, OnScreen(from + Vector2{0, 0.5f}));
        Play(0.1f);
        LookAt(to.x);
        // The goal's place on the screen is worked out anew each time, because the camera may
        // still be moving. Ten moves of 0.05 seconds make half a second.
        for (int step = 0; step < 10; ++step) Input::Move(0, OnScreen(to)), Play(0.05f);
        LetGo();
    }
    static CharacterController& Who(const std::string& name) {
        return *Find(name).GetComponent<CharacterController>();
    }
    static Vector2 HeadOf(const std::string& name) { return Who(name).head->GetTransform().GetPosition(); }
    // By the head, so that the rest hangs there.
    static void Put(const std::string& name, Vector2 to) { Bring(HeadOf(name), to); }
    static void Give(const std::string& thing, const Socket& place) {
        // Aims the middle of the thing's collider at the middle of the zone's collider, wherever
        // their own positions lie.
        Bring(Find(thing).GetComponent<Draggable>()->draggableCollider->GetBounds().Center(),
              place.zone->zoneCollider->GetBounds().Center());
    }
    static void TapOn(const std::string& name) {
        LookAt(PositionOf(Find(name)).x);
        Play(0.1f);  // the menus follow the camera
        Tap(PositionOf(Find(name)));
    }
    static void Feel(const std::string& name, int feeling) {
        LookAt(HeadOf(name).x);
        Tap(HeadOf(name));
        // The menu's places are read only now, after the tap on the head has had its second to
        // take effect. `feeling` is the index of the module in that menu.
        Tap(Who(name).GetContextMenu()->modules[feeling].interactionBase->GetTransform().GetPosition());
    }
    void Enter(const std::string& room) {
        // Takes the first door to that room in any open scene. The return leaves both loops, so
        // the failure below is reached only when there is none. FAIL ends just this method, and
        // the step that called it goes on.
        for (const Scene* scene : Scene::GetOpen())
            for (const RoomNavigator* door : FindComponents<RoomNavigator>(scene))
                if (door->goToRoom->GetName() == room) {
                    LookAt(PositionOf(door->GetGameObject()).x);
                    Tap(PositionOf(door->GetGameObject()));
                    return Play(1.5f);
                }
        FAIL() << "no door leads to the " << room;
    }
    static void OpenPeople(const char* kind) {
        // The corner is touched only while the menu is closed, so this also works when an earlier
        // step left it open.
        if (!Find("Main Menu").GetComponent<ContextMenu>()->isOpen) Tap(PositionOf(Find("Corner")));
        Tap(PositionOf(Find(kind)));
        Play(1);
    }

    // What can be told of everybody in the room.
    std::string Look() const {
        std::ostringstream look;
        // One line for each character, in the order in which they are found. Each needs a
        // CharacterFace with front hair below it, since both are used without a check. The hair is
        // told by its green part in hundredths, so 0.5 becomes 50, and a tiny rounding difference
        // after loading seldom matters.
        for (const auto* who : FindComponents<CharacterController>(rooms->GetCurrentRoom()->GetSaveScene())) {
            const auto* face = who->GetGameObject().GetComponentInChildren<CharacterFace>(true);
            const auto* seat = who->GetComponent<SocketHandlerBase>()->GetCurrentSocket();
            look << who->GetName() << (who->GetGameObject().IsActive() ? "" : " is away") << ", state "
                 << static_cast<int>(who->state) << ", feels " << static_cast<int>(face->currentEmotion.type)
                 << ", hair " << std::lround(face->visualData.hair->front->color.g * 100) << ", on "
                 << (seat ? seat->GetName() : "the floor") << ", has";
            for (const Socket* place : who->socketData.GetAllSockets())
                for (const SocketHandlerBase* thing : place->elements)
                    if (thing) look << " " << thing->GetName();
            look << "\n";
        }
        return look.str();
    }
};

}  // namespace

// By touches alone. After each step the app is killed, and all is as it was.
TEST_F(Afternoon, EverybodyStaysAsTheChildLeftThem) {
    // The steps build on each other and can't be reordered freely: the girl who is put away here
    // comes back for dinner later, and mum is in the bedroom because an earlier step went there.
    const std::pair<std::string, std::function<void()>> steps[] = {
        {"the girl laughs", [&] { Feel("girl", 0); }},
        {"the boy gets a ball", [&] { Give("small-ball", *Who("boy").socketData.handRight); }},
        {"the girl is put away",
         [&] {
             LookAt(HeadOf("girl").x);
             Play(0.1f);
             OpenPeople("Girls");
             // Drags her from the room onto the panel that OpenPeople has just opened.
             Hold(Find("girl"), PositionOf(Find("Background")));
             LetGo();
         }},
        {"mum wears a jacket",
         [&] { Enter("bedroom"), Give("jacket-green", *Who("mum").socketData.outfit); }},
        {"the baby sleeps",
         [&] {
             Put("baby", {-2.8f, 3});
         }},
        {"mum sleeps",
         [&] {
             Put("mum", {-7, 3.4f});
         }},
        {"mum has coloured hair",
         [&] {
             Put("mum", {9.3f, 5.2f}), TapOn("Pot Hair");
         }},
        {"dad sits",
         [&] {
             // Enter takes one door at a time, so the way from the bedroom to the kitchen leads
             // through the playroom.
             Enter("playroom"), Enter("kitchen"), Put("dad", {7.9f, 4.8f});
         }},
        {"dad wonders", [&] { Feel("dad", 3); }},
        {"the girl comes for dinner",
         [&] {
             LookAt(9);
             Play(0.1f);
             OpenPeople("Girls");
             // The picture's place is known only once the panel is open, so it is read after
             // OpenPeople. Then she is pulled three units up, out of the panel.
             const Vector2 picture = PositionOf(Find("Element: girl"));
             Hold(picture, picture + Vector2{0, 3});
             LetGo();
         }},
        {"a girl rests on the bench",
         [&] {
             Enter("playroom"), Enter("garden"), Put("teen-girl", {4.1f, 5});
         }},
    };
    GoTo("playroom");
    std::string before = Look();
    for (const auto& [name, step] : steps) {
        SCOPED_TRACE(name);
        step();
        const std::string after = Look();
        // A step whose touches missed would leave everything as it was, and the comparison after
        // the restart would then prove nothing.
        EXPECT_NE(after, before);
        StartAnew();
        // Look tells only of the current room, so this also fails when the app comes back in a
        // room with other people.
        EXPECT_EQ(Look(), after);
        before = after;
    }
}
