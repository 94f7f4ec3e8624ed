#include <gmock/gmock.h>

#include <iostream>
#include <set>

#include "content/second-world/VelmoraSecondSecretPath.h"
#include "engine/device/Machine.h"
#include "engine/physics/Rigidbody2D.h"
#include "engine/ui/Graphic.h"
#include "framework/characters/CharacterController.h"
#include "framework/core/InputManager.h"
#include "framework/items/DraggableTwins.h"
#include "framework/menus/MenuManager.h"
#include "framework/utility/ComponentExtensions.h"
#include "framework/world/EnvironmentManager.h"
#include "framework/world/FakeLight2D.h"
#include "services/web/Http.h"
#include "tests/assets/BusyHouse.h"

namespace {

// They come in like players, on a device with a network where nobody offers any services.
class TenFingers : public BusyHouse {
protected:
    TenFingers() {
        offersGifts = true;
        entrance = "loader";
        Machine::SetNetworkReachable(true);
        Machine::SetBrowser([](const std::string& link) { ADD_FAILURE() << "Nothing leads to " << link; });
        Start();
    }
    ~TenFingers() override {
        EXPECT_EQ(Http::CountSent(), sentBefore);
        EXPECT_EQ(ManagerRunner::Find<SaveManager>()->GetSharingDirectory(), saves / "data/PlayWorlds");
        Machine::SetTime({});
        Machine::SetNetworkReachable({});
        Machine::SetBrowser({});
    }

    void GoTo(const std::string& where) {
        RealHouse::GoTo(where);
        Play(3, Frame);  // what was sent there comes to rest
        LookAround();
    }

    // What lies behind the camp's bush, behind drawn curtains, or in the oven, can be reached, too.
    static void UncoverAll() {
        const auto tap = [](Clickable& cover) {
            cover.PointerDown({}, 0, 0);
            cover.PointerUp({}, 0, 0, false);
            Play(1, Frame);
        };
        for (const Scene* scene : Scene::GetOpen()) {
            for (const auto* bush : FindComponents<VelmoraSecondSecretPath>(scene))
                if (!bush->fadingOut) tap(*bush->GetComponent<Clickable>());
            for (Clickable* cover : FindComponents<Clickable>(scene, false)) {
                const Transform* shut = cover->GetTransform().Find("Closed");
                if (cover->GetName() == "Drawn" || (shut && shut->GetGameObject().IsActive())) tap(*cover);
            }
        }
    }

    // Made during play, to be used up or only to be seen: an egg of the hen, the twin of a boot.
    static bool IsSpare(const Draggable& toy) {
        const auto* twin = toy.GetComponent<DraggableTwins>();
        const bool isNewPhoto = toy.GetName() == "picture-frame(Clone)";
        return toy.destroyForever || toy.GetHideFlags() == DoNotSave || (twin && twin->original) ||
               isNewPhoto;
    }

    static bool IsHidden(const Draggable& toy) {
        return !toy.GetGameObject().IsActiveInHierarchy() || toy.GetTransform().GetLossyScale().x == 0 ||
               IsPutAway(toy);
    }

    // By a prop: a fish in its barrel, or what is behind a sliding door.
    static bool IsPutAway(const Draggable& toy) {
        return !toy.draggableCollider->IsEnabled() || PositionOf(toy.GetGameObject()).y < -50;
    }

    // In the nest, above what is seen from the lawn.
    bool IsUpInTheTree(const Draggable& toy) const {
        return WhereAmI() == "garden" && toy.GetTransform().IsChildOf(Find("nest").GetTransform());
    }

    static bool IsInMenu(CharacterController& person) {
        const auto& known = ManagerRunner::Find<MenuManager>()->menuCharacter->GetLoadedCharacters();
        return std::ranges::count(known, Ref(&person)) > 0;
    }

    static std::string Where(const std::vector<Ref<Draggable>>& toys) {
        std::ostringstream text;
        for (const Draggable* toy : toys) {
            const Vector2 at(toy->GetTransform().GetPosition());
            text << toy->GetName() << " at " << at.x << ", " << at.y << "; ";
        }
        return text.str();
    }

    // Once it was carried off, the witch or the island has a new one.
    static bool GrowsBack(std::string_view toy) {
        constexpr std::array Kinds{"pickaxe",      "star-recipes", "moon-recipes", "monster",
                                   "spring-water", "magic-leaves", "toadstool",    "jelly-eyes",
                                   "rubber-hand",  "vampire-juice"};
        return std::ranges::any_of(Kinds, [&](const char* kind) { return toy.starts_with(kind); });
    }

    std::multiset<std::string> ToysOfAllRooms() {
        for (Room* each : rooms->Rooms) GoTo(each->GetName());  // what was used up goes home
        std::multiset<std::string> names;
        for (Room* each : rooms->Rooms) {
            GoTo(each->GetName());
            for (Draggable* toy : FindComponents<Draggable>(room->GetSaveScene(), true))
                if (const std::string name = toy->GetName();
                    !IsSpare(*toy) && !(GrowsBack(name) && names.contains(name)))
                    names.insert(name);
        }
        return names;
    }

    // On which it lies or is piled up, and with which it is taken.
    static const Draggable* GetCarrier(const Draggable& toy) {
        const GameObject* holder = toy.GetGameObject().GetParent();
        return holder ? holder->GetComponentInParent<Draggable>(true) : nullptr;
    }

    // As on a shelf, on the head of another toy, or on one that is smaller there.
    static bool IsSmallerThere(const Draggable& toy) {
        using Effect = DraggableSocketHandler::EffectModule;
        const auto* handler = toy.GetComponent<DraggableSocketHandler>();
        const Socket* place = handler ? handler->GetCurrentSocket() : nullptr;
        const auto* fit = place ? handler->HasTag(place->tags) : nullptr;
        const Draggable* carrier = GetCarrier(toy);
        return (place && place->IsFor("CHARACTER_HAT")) ||
               (fit && fit->GetEffectValue(Effect::Type::Scale)) || (carrier && IsSmallerThere(*carrier));
    }

    void ExpectNothingFromElsewhere() const {
        const auto* environment = ManagerRunner::Find<EnvironmentManager>();
        EXPECT_TRUE(WhereAmI() == "garden" || WhereAmI() == "menu" ||
                    (!environment->IsRaining() && !environment->IsSnowing()))
            << WhereAmI();
        EXPECT_TRUE(WhereAmI() == "playroom" || !Camera::GetMain()->GetComponent<FakeLight2D>()->IsEnabled());
    }

    void PlayForAMinute() {
        if (Random::Value() < 0.3f) Machine::SetTime(Machine::GetTime() + std::chrono::days(1));
        Finger::lovesMenus = Random::Value() < 0.3f;
        TouchEverything(60);
        Engine::Pause();  // with toys in hand
        Engine::Resume();
        LiftFingers();
        Play(8, Frame);  // what broke is gone by then
        LookAround();
        const auto grows = [](Draggable* toy) {  // back only now
            return !toy->IsRespawning() && !IsSmallerThere(*toy) && toy->GetTransform().GetLocalScale().x < 1;
        };
        for (int wait = 0; wait < 50 && std::ranges::any_of(toys, grows); ++wait) {
            Play(0.6f, Frame);
            LookAround();
        }
        UncoverAll();
    }

    // Where everything in the room lies.
    std::multiset<std::string> Describe() const {
        std::multiset<std::string> lines;
        for (const Ref<Draggable>& toy : toys) {
            if (IsSpare(*toy)) continue;
            const GameObject* holder = toy->GetGameObject().GetParent();
            if (auto* person = holder ? holder->GetComponentInParent<CharacterBase>(true) : nullptr) {
                lines.insert(toy->GetName() + " of " + person->GetName());  // who rises and sinks
                continue;
            }
            if (holder && !holder->IsActiveInHierarchy()) {  // a fairy flies about with hers
                lines.insert(toy->GetName() + " hidden in " + holder->GetName());
                continue;
            }
            const bool hasPlace = toy->GetComponent<SocketHandlerBase>()->InSocket();  // which may sway
            const Vector2 position =
                hasPlace ? toy->GetTransform().GetLocalPosition() : toy->GetTransform().GetPosition();
            lines.insert(toy->GetName() + " at " + std::to_string(std::lround(position.x * 10)) + ", " +
                         std::to_string(std::lround(position.y * 10)) +
                         (hasPlace ? " in " + holder->GetName() : ""));
        }
        return lines;
    }

    void ExpectInOrder(Draggable& toy) {
        SCOPED_TRACE(toy.GetName());
        auto* person = toy.GetComponent<CharacterController>();
        if (IsHidden(toy)) {  // a press, the next page, a look below or the menu brings it out
            EXPECT_TRUE(toy.GetGameObject().GetComponentInParent<Socket>(true) ||
                        (person && IsInMenu(*person)));
            return;
        }
        EXPECT_TRUE(toy.draggableRigidbody2D->IsSimulated());
        EXPECT_FALSE(toy.IsInHand());
        EXPECT_FALSE(toy.IsFalling());
        EXPECT_TRUE(IsSpare(toy) || toy.originalParent.HasIdentifier());
        const GameObject* holder = toy.GetGameObject().GetParent();
        if (!holder ||
            !holder->GetComponentInParent<CharacterBase>()) {  // what somebody wears has its size and place
            const Rect reach =
                Rect::Between({room->LeftLimit, room->LowerLimit}, {room->RightLimit, room->UpperLimit});
            EXPECT_TRUE(IsSpare(toy) || IsUpInTheTree(toy) || GetCarrier(toy) ||  // a tower may be higher
                        reach.Contains(toy.draggableCollider->GetBounds().Center()));
            EXPECT_TRUE(IsSmallerThere(toy) || std::abs(toy.GetTransform().GetLossyScale().x - 1) < 1e-3f);
        }
        const Ref<SocketHandlerBase> handler = toy.GetComponent<SocketHandlerBase>();
        for (const Socket* socket : sockets)
            EXPECT_EQ(std::ranges::count(socket->elements, handler), handler->GetCurrentSocket() == socket);
    }

    // Where a finger gets the toy, with the camera over it; none while others cover it.
    std::optional<Vector2> FindGrip(Draggable& toy) {
        const Rect look = toy.draggableCollider->GetBounds();
        auto* input = ManagerRunner::Find<InputManager>();
        rooms->FreeMoveCamera(0, IsUpInTheTree(toy) ? look.Center().y : usualHeight);
        rooms->MoveCamera(look.Center().x, false, false);
        Engine::Step(Frame);  // the menus follow
        const auto isThere = [&](Vector2 point) {
            return !Graphic::FindAt(OnScreen(point)) && input->GetObjectAtPosition(point) == &toy;
        };
        constexpr Vector2 Aside{0.03f, 0.03f};  // at an edge, the neighbour may get the finger
        for (int i = 0; i < 100; ++i) {
            Vector2 point = look.Min() + look.Size() * Vector2{i % 10 + 0.5f, i / 10 + 0.5f} / 10;
            if (Camera::GetMain()->GetView().Contains(point) && isThere(point) && isThere(point + Aside) &&
                isThere(point - Aside))
                return point;
        }
        return {};
    }

    static bool CanBeCarried(Draggable& toy, Vector2 grip) {
        const Vector2 way{0, grip.y > 4 ? -0.5f : 0.5f};
        Input::Down(0, OnScreen(grip));
        Engine::Step(Frame);
        Vector2 after, before;
        for (int step = 1; step <= 3; ++step) {  // the first lifts it, and perhaps turns it upright
            Input::Move(0, OnScreen(grip + way * static_cast<float>(step)));
            Engine::Step(Frame);
            before = std::exchange(after, PositionOf(toy.GetGameObject()));
        }
        Input::Up(0);
        Engine::Step(Frame);
        return (after - before - way).Length() < 0.01f;
    }

    const int sentBefore = Http::CountSent();
    float usualHeight = 0;  // of the camera
};

}  // namespace

// Another game with --gtest_random_seed.
// For longer than the half hour, set PLAY_MINUTES.
TEST_F(TenFingers, PlayOnAndNothingIsLost) {
    const char* wanted = std::getenv("PLAY_MINUTES");
    const int minutes = wanted ? std::atoi(wanted) : 30;
    const int seed = std::max(GTEST_FLAG_GET(random_seed), 1);
    std::cout << "Ten fingers play, seed " << seed << std::endl;
    Random::Seed(seed);

    const std::multiset<std::string> all = ToysOfAllRooms();
    for (int minute = 1; minute <= minutes; ++minute) {
        SCOPED_TRACE("in minute " + std::to_string(minute));
        PlayForAMinute();
        ExpectNothingFromElsewhere();
        for (Draggable* toy : toys)
            if (!toy->IsRespawning()) ExpectInOrder(*toy);
        EXPECT_LT(std::ranges::count_if(toys, [](Draggable* toy) { return IsSpare(*toy); }), 50);
        ASSERT_FALSE(HasFailure());
        if (minute == minutes / 2) {  // killed without a warning
            Start();
            ASSERT_EQ(ToysOfAllRooms(), all);
        }
    }
    const auto isSomethingAway = [this] {
        return std::ranges::any_of(FindComponents<Draggable>(rooms->GetCurrentRoom()->GetSaveScene(), true),
                                   [](const Draggable* toy) { return toy->IsRespawning(); });
    };
    for (int time = 0; time < 3 && (time == 0 || isSomethingAway()); ++time)
        Play(45, Frame);  // what was eaten, or left over, is back by then
    LookAround();
    const std::string place = WhereAmI();
    const auto before = Describe();
    Engine::Pause();  // the last that the app hears before it is killed
    Start();
    GoTo(place);
    ASSERT_THAT(Describe(), testing::ContainerEq(before));
    ASSERT_EQ(ToysOfAllRooms(), all);

    ManagerRunner::Find<DailyGiftManager>()->enableDailyGifts = false;  // the panel would lie over the toys
    for (Room* each : rooms->Rooms) {
        GoTo(each->GetName());
        usualHeight = Camera::GetMain()->GetTransform().GetPosition().y;
        UncoverAll();
        for (const Scene* scene : Scene::GetOpen())  // or who is let go in a door would end the search
            for (const auto* door : FindComponents<RoomNavigator>(scene))
                door->GetGameObject().SetActive(false);
        ManagerRunner::Find<MenuManager>()->menuCharacter->CloseInstant(true);  // the next touch would do so
        Play(45, Frame);
        LookAround();
        std::erase_if(toys, [](Draggable* toy) {  // buttons take garments off
            return !toy || IsHidden(*toy) || IsSpare(*toy) || !toy->draggableCollider->IsEnabled();
        });
        while (!toys.empty()) {  // the frontmost first, out of the way of the others
            std::optional<Vector2> grip;
            auto next =
                std::ranges::find_if(toys, [&](Draggable* toy) { return bool(grip = FindGrip(*toy)); });
            ASSERT_NE(next, toys.end()) << "Out of reach in " << each->GetName() << ": " << Where(toys);
            EXPECT_TRUE(CanBeCarried(**next, *grip)) << (*next)->GetName();
            DestroyNow(&(*next)->GetGameObject());
            std::erase(toys, nullptr);  // with what it held
            std::erase_if(toys,
                          [](const Draggable* toy) { return toy->IsRespawning(); });  // leftovers go home
            const auto isFalling = [](const Draggable* toy) { return toy->IsFalling(); };
            for (int frame = 0; frame < 120 && std::ranges::any_of(toys, isFalling); ++frame)
                Engine::Step(Frame);  // what lay on it
        }
    }
}
