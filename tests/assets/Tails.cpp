/*
 * Checks in the real house that people wear fish tails in place of legs, and that the tails
 * survive pauses, restarts, moves between rooms and an exchange. Most tests go to the playroom,
 * change something and then call one of two opposite checks on the people in the open scenes: one
 * for tails, one for legs. The tail check also returns who wears what, so that two moments can be
 * compared. Tests that change the manager's settings do so right after a start and before a room
 * is entered.
 */
#include <fstream>

#include "engine/drawing/Sprite.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/Copy.h"
#include "engine/physics/Rigidbody2D.h"
#include "framework/characters/CharacterController.h"
#include "framework/characters/VelmoraManager.h"
#include "framework/core/ContextMenu.h"
#include "framework/menus/MenuCharacter.h"
#include "tests/assets/RealHouse.h"

namespace {

class Tails : public RealHouse {
protected:
    static std::vector<CharacterController*> GetPeople() {
        std::vector<CharacterController*> people;
        for (const Scene* scene : Scene::GetOpen())
            for (CharacterController* person : FindComponents<CharacterController>(scene))
                people.push_back(person);
        return people;
    }
    static void PutAway(std::string_view name) {
        auto& menu = *Find("Character Menu").GetComponent<MenuCharacter>();
        menu.PutAway(*Find(name).GetComponent<CharacterController>());
    }
    // By the names of their wearers. Nobody has two, and nobody has legs as well.
    static std::map<std::string, std::string> GetWorn() {
        // The expectations run while the map is filled, so some tests call this for the checks
        // alone and drop the result.
        std::map<std::string, std::string> worn;
        for (CharacterController* person : GetPeople()) {
            // Inactive tails are counted too: a sleeper's tail is switched off, and a hidden
            // second one would otherwise go unnoticed.
            const auto tails = person->GetGameObject().GetComponentsInChildren<CharacterFishTail>(true);
            EXPECT_EQ(tails.size(), 1) << person->GetName();
            EXPECT_FALSE(person->legLeft->GetGameObject().IsActive()) << person->GetName();
            EXPECT_LT(person->GetComponent<Rigidbody2D>()->GetGravityScale(), 1) << person->GetName();
            for (const CharacterFishTail* tail : tails) worn[person->GetName()] = tail->GetName();
        }
        return worn;
    }
    static void ExpectLegs() {
        // Without this, the loop below would pass with nobody there to look at.
        EXPECT_FALSE(GetPeople().empty());
        for (CharacterController* person : GetPeople()) {
            SCOPED_TRACE(person->GetName());
            EXPECT_FALSE(person->GetGameObject().GetComponentInChildren<CharacterFishTail>(true));
            if (!person->legRight) continue;  // who was never out of the menu hasn't found them yet
            EXPECT_TRUE(person->legRight->GetGameObject().IsActive());
            EXPECT_TRUE(person->legLeft->GetGameObject().IsActive());
            EXPECT_GE(person->GetComponent<Rigidbody2D>()->GetGravityScale(), 1);
            EXPECT_EQ(person->GetComponent<Rigidbody2D>()->GetLinearDrag(), 0);
            const auto* ring = person->GetGameObject().GetComponentInChildren<ContextMenu>(true);
            EXPECT_EQ(ring->modules[9].disabledTintUsage, ContextMenu::Module::TintUsage::Default);
        }
    }
    static CharacterController& GetGirl() { return *Find("girl").GetComponent<CharacterController>(); }
    // After a kill, in a game that knows of tails what the change leaves of it.
    void StartWith(const std::function<void(VelmoraManager&)>& change) {
        // The room is noted before the restart. The change goes to the manager found after it, and
        // before the room is entered, so that people arrive under the changed rules.
        const std::string room = WhereAmI();
        Engine::Pause();
        Start();
        change(*ManagerRunner::Find<VelmoraManager>());
        GoTo(room);
    }
};

}  // namespace

TEST_F(Tails, EverybodyWearsOneAndKeepsIt) {
    GoTo("playroom");
    const auto worn = GetWorn();
    EXPECT_FALSE(worn.empty());
    Engine::Pause();
    // The first comparison goes through pause and resume with the game still running, the second
    // through a new start from what was saved.
    Engine::Resume();
    Play(0.5f);
    EXPECT_EQ(GetWorn(), worn) << "after a pause";
    StartAnew();
    EXPECT_EQ(GetWorn(), worn) << "after a kill";
}

TEST_F(Tails, DontPileUpOnWhoStaysInTheMenu) {
    GoTo("playroom");
    PutAway("girl");
    // Each move is another chance to put a tail on somebody who is kept in the menu; the count of
    // exactly one in GetWorn would show a second.
    for (const char* room : {"kitchen", "playroom", "kitchen", "playroom"}) {
        GoTo(room);
        EXPECT_TRUE(GetWorn().contains("girl")) << room;
    }
    // Switched on directly and played for a single frame, she must still have one tail and no left
    // leg showing.
    Find("girl").SetActive(true);
    Play(1 / 60.f);
    GetWorn();
}

TEST_F(Tails, AreNotInWhatIsSaved) {
    GoTo("playroom");
    // With no data to make tails from, any tail that shows up, or any leg still hidden, would have
    // come out of the save.
    StartWith([](VelmoraManager& tails) { tails.velmoraManagerData = nullptr; });
    ExpectLegs();
}

TEST_F(Tails, CanBeSwitchedOff) {
    GoTo("playroom");
    const auto worn = GetWorn();
    // The switch is set in this run of the game only. After the next start people wear tails
    // again, and the same ones, so their choice must have outlasted a game without them.
    StartWith([](VelmoraManager& tails) { tails.enableFishTails = false; });
    ExpectLegs();
    StartAnew();
    EXPECT_EQ(GetWorn(), worn) << "back in the water";
}

TEST_F(Tails, FollowTheirWearer) {
    GoTo("playroom");
    CharacterController& girl = GetGirl();
    const auto& tail = *girl.GetGameObject().GetComponentInChildren<CharacterFishTail>(true);
    const auto& body = *girl.GetTransform().GetChildren().front();
    // Two seconds let the change of state settle, then the height is sampled once a second. Equal
    // bounds, as for sitting and sleeping, demand exactly that height.
    const auto expect = [&](CharacterState state, const Sprite* picture, float lowest, float highest) {
        girl.ChangeBodyState(state);
        Play(2);
        for (int second = 0; second < 13; ++second) {  // a whole cycle
            Play(1);
            EXPECT_GE(body.GetLocalPosition().y, lowest);
            EXPECT_LE(body.GetLocalPosition().y, highest);
        }
        EXPECT_EQ(tail.mainRenderer->sprite, picture);
        EXPECT_EQ(tail.GetGameObject().IsActive(), state != CharacterState::Sleeping);
    };
    // The body floats between one and three hover heights above the base: a base of 1 and a hover
    // height of 0.1 would allow 1.1 to 1.3, with 0.01 to spare on either side.
    const float least = tail.baseOffset + tail.hoverHeight, most = tail.baseOffset + 3 * tail.hoverHeight;
    expect(CharacterState::Sitting, tail.mainSpriteOne, 0, 0);
    expect(CharacterState::Sleeping, tail.mainSpriteZero, 0, 0);
    expect(CharacterState::Standing, tail.mainSpriteZero, least - 0.01f, most + 0.01f);
}

TEST_F(Tails, AreExchanged) {
    GoTo("playroom");
    auto& tails = *ManagerRunner::Find<VelmoraManager>();
    // An exchange has to overwrite the girl's entry, so the number of recorded wearers stays the
    // same.
    const auto recorded = tails.usedFishTails.keys.size();
    // The repeated 2 puts on the tail she already wears, which must neither stack up nor be
    // recorded twice; 5 then replaces it.
    for (const int index : {2, 2, 5}) {
        tails.EquipTail(&GetGirl(), index);
        Play(0.1f);
        const CharacterFishTail* wanted = tails.velmoraManagerData->normalFishTails[index];
        EXPECT_EQ(GetWorn().at("girl"), wanted->GetName());
        EXPECT_EQ(tails.usedFishTails.keys.size(), recorded);
    }
}

TEST_F(Tails, HideTrousersAndWhatTakesThemOff) {
    GoTo("playroom");
    LookAt(0);
    auto& uncle = *Find("uncle").GetComponent<CharacterController>();
    uncle.ComeOut(*rooms->GetCurrentRoom()->GetSaveScene(), {3.4f, 1.5f});  // beside the toy box
    Play(1);
    uncle.RemoveOutfitShirt();
    Play(1);
    for (const auto* part : uncle.GetGameObject().GetComponentsInChildren<SpriteRenderer>())
        if (part->sprite) {
            EXPECT_FALSE(part->sprite->GetName().starts_with("trouser"));
            EXPECT_NE(part->sprite->GetName(), "underwear-pelvis");
        }
    // The same entry of the ring that ExpectLegs wants back in its default tint once tails are
    // gone.
    EXPECT_FALSE(uncle.GetContextMenu()->modules[9].enabled || uncle.GetContextMenu()->modules[9].active);

    Scene::SetActive(*rooms->GetCurrentRoom()->GetSaveScene());
    GameObject& trousers = Bring("clothes/trousers-red.json", {5.5f, 0.5f});
    Play(1);
    // Trousers dropped right on the torso must be refused and stay out of any socket.
    Hold(trousers, uncle.torso->GetTransform().GetPosition());
    LetGo();
    EXPECT_FALSE(trousers.GetComponent<SocketHandlerBase>()->InSocket()) << "they would vanish";
}

TEST_F(Tails, DamagedListIsSetAside) {
    errorsExpected = true;
    const std::string list = ManagerRunner::Find<SaveManager>()->GetGamePath() + "UsedTails";
    ASSERT_TRUE(std::filesystem::exists(list + ".json"));
    // Valid JSON whose lists don't match: two keys but one value. Parsing alone would not reveal
    // the damage.
    std::ofstream(list + ".json") << R"({"m_keys": ["girl", "boy"], "m_values": ["coral"]})";
    Start();
    EXPECT_TRUE(std::filesystem::exists(list + ".json.damaged"));
    GoTo("playroom");
    // With the old list set aside, everybody must still get exactly one tail.
    GetWorn();
}
