/*
 * Sets up scenes of the game and saves a screenshot of each, in the form of tests so that the
 * helpers of BigRoom can be used. Each test but the first goes to a room, and most then place
 * people and things relative to others found by name and turn the camera. Take comes last: it
 * draws, saves the file and lets go of whatever is held. Positions are in the units of the world,
 * so the camera may move after things are placed.
 */
#include "content/first-world/VelmoraMGWaterItem.h"
#include "engine/drawing/Sprite.h"
#include "engine/objects/Copy.h"
#include "framework/characters/CharacterController.h"
#include "framework/characters/CharacterFace.h"
#include "framework/characters/VelmoraManager.h"
#include "framework/world/EnvironmentManager.h"
#include "tests/assets/BigRoom.h"

namespace {

constexpr Vector2Int Size{800, 450};

// The pictures on the project's first page. A child's hand arranges each by the names of things, so rooms may
// be furnished anew.
class Pictures : public BigRoom {
protected:
    Pictures() : BigRoom("menu") {
        Drawing::SetScreenSize(Size);
        Play(20);  // the day's sticker comes, which would lie over them
    }
    // The size outlives the fixture, so the usual one is put back for the tests that follow.
    ~Pictures() override { Drawing::SetScreenSize({1366, 768}); }

    static Vector2 At(const std::string& thing, Vector2 beside = {}) {
        return PositionOf(Find(thing)) + beside;
    }
    // Somebody who is elsewhere at first.
    static void Bring(const std::string& who, Vector2 to) {
        // The copy hangs below "Back" and gets the plain name, by which Put and At can find it
        // afterwards.
        auto* person = Assets::Load<GameObject>("people/" + who + ".json");
        GameObject& guest = Copy(*person, &Find("Back").GetTransform());
        guest.SetName(who);
        guest.GetTransform().SetPosition(to);
        ManagerRunner::Find<VelmoraManager>()->EquipTail(guest.GetComponent<CharacterController>());
    }

    // What the finger holds stays where it is.
    static void LookAt(Vector2 middle) {
        // The touch is kept in points of the screen, so its place in the world is taken before the
        // camera moves and turned into a new point afterwards. Otherwise a view shifted by three
        // units would drag the held thing three units along. Only the first finger is followed.
        const std::vector<Touch> touches = Input::GetTouches();
        const Vector2 hand =
            touches.empty() ? Vector2() : Vector2(Camera::GetMain()->ScreenToWorld(touches[0].position));
        See(middle);
        if (!touches.empty()) Input::Move(0, OnScreen(hand));
        Play(0.1f);
    }
    static bool IsSomebodyBlinking() {
        return std::ranges::any_of(FindComponents<CharacterFace>(Scene::GetOpen()), [](CharacterFace* face) {
            return face->visualData.eyes->sprite->GetName() == "eyes-closed";
        });
    }
    static void Take(const std::string& name) {
        Drawing::Open({.place = Drawing::Place::Memory, .width = Size.x, .height = Size.y});
        // At least one frame is played, then as many as it takes until all pictures are there and
        // all eyes open. The steps are short, so that the scene hardly changes meanwhile.
        do Play(1 / 60.f);
        while (!Drawing::HasAllPictures() || IsSomebodyBlinking());
        // The path is relative, so this has to run from the project's root.
        Drawing::Screenshot("docs/pictures/" + name + ".png");
        Drawing::Close();
        // Let go only now, since what is held belongs in the picture.
        Input::CancelAll();
    }
};

}  // namespace

TEST_F(Pictures, House) { Take("menu"); }

TEST_F(Pictures, Playroom) {
    GoTo("playroom");
    // All seven stand around the toy box, from 4.8 units left of it to 5 right. The first five are
    // brought in, while the boy and the girl are already in the room.
    const float middle = At("toy-box").x;
    Bring("dad", {middle - 4.8f, 1.4f});
    Bring("mum", {middle - 2.8f, 1.4f});
    Bring("teen-boy", {middle - 0.7f, 1.3f});
    Bring("teen-girl", {middle + 1.3f, 1.3f});
    Bring("baby", {middle + 2.3f, 0.8f});
    Put("boy", {middle + 3.3f, 2.5f});
    Put("girl", {middle + 5, 2.5f});
    LookAt({middle, 0});
    Take("family");
}

TEST_F(Pictures, Kitchen) {
    GoTo("kitchen");
    Hold("cupcake", At("Muzzle"));
    Play(0.8f);
    // The cupcake stays at the muzzle while the view moves to the fridge.
    LookAt(At("fridge", {-1, 0}));
    Take("kitchen");
}

TEST_F(Pictures, Garden) {
    GoTo("garden");
    // The pots are 2.15 apart, at -2.15, 0 and 2.15 from the table's middle. The hand goes 0.3
    // further right, to -1.85, 0.3 and 2.45, and the can is later held over the last of these.
    float pot = -2.15f;
    for (const std::string kind : {"strawberry", "lemon", "grapes"}) {
        // Remembered before the bag is lifted, so that it can be put back where it lay.
        const Vector2 place = MiddleOf("seeds-" + kind);
        Hold("seeds-" + kind, At("potting-table", {pot + 0.3f, 2.3f}));
        Play(1.8f);
        LetGo();
        Put("seeds-" + kind, place);
        pot += 2.15f;
    }
    Play(8);
    Hold("watering-can", At("potting-table", {2.45f, 2.3f}));
    LookAt(At("potting-table"));
    Play(1);
    Take("ripe-fruit");
}

TEST_F(Pictures, Bathroom) {
    GoTo("bathroom");
    Hold("shampoo", At("Dog", {1, 1}));
    LookAt(At("Dog"));
    Play(2);
    for (const float side : {4.f, 1.f}) {  // and once more, for the bottle tips only at first
        Input::Move(0, OnScreen(At("Dog", {side, 1})));
        Play(0.5f);
    }
    Take("dog-in-foam");
}

TEST_F(Pictures, Bedroom) {
    GoTo("bedroom");
    Put("mum", At("Stool", {0, 1.2f}));
    LookAt(At("Stool"));
    Take("dressing-table");
}

TEST_F(Pictures, Night) {
    GoTo("garden");
    ManagerRunner::Find<EnvironmentManager>()->SetToNighttime();
    Play(3);
    LookAt(At("bench"));
    Take("night");
}

TEST_F(Pictures, Beach) {
    GoTo("beach");
    Put("grandpa", At("bucket", {-1.5f, 2}));
    LookAt(At("spade"));
    Take("beach");
}

TEST_F(Pictures, Reef) {
    GoTo("reef");
    Put("aunt", At("octopus", {-4.4f, 1}));
    // Waits until the bubble has risen to the height of the octopus, but for 100 steps of 0.1 at
    // most, so that a bubble that never gets there can't hold up the run.
    for (int wait = 0; wait < 100 && At("Bubble").y < At("octopus").y; ++wait) Play(0.1f);
    Hold("pearl", At("Bubble"));
    // The bubble moves, so its place is asked again just before the pearl is let go.
    Input::Move(0, OnScreen(At("Bubble")));
    LetGo(1);
    LookAt(At("octopus"));
    Take("reef");
}

TEST_F(Pictures, Fishing) {
    GoTo("ShipExterior");
    Put("sailor", At("Seat", {0, 0.9f}));
    Play(3.5f);
    auto swimmers = Find("Water").GetComponentsInChildren<VelmoraMGWaterItem>();
    const auto isTrash = [](const VelmoraMGWaterItem* item) { return item->scoreValue <= 0; };
    // Partition puts the items without a positive score first and returns the rest, so this points
    // at the first fish within swimmers. At least two fish are needed for the taps below.
    const auto fish = std::ranges::partition(swimmers, isTrash).begin();
    for (int i = 0; VelmoraMGWaterItem * item : swimmers) {
        item->StopSwimming();
        // Columns are 1.1 apart from -5 on, and the height goes through three rows, as i * 2 % 3
        // gives 0, 2, 1 and then 0 again. Item 1 is at -3.9 and -0.9, item 2 at -2.8 and -0.4.
        item->GetTransform().SetLocalPosition({i * 1.1f - 5, 0.1f - i * 2 % 3 * 0.5f});
        ++i;
    }
    Hand::Tap(PositionOf(fish[0]->GetGameObject()), 6);  // into the bucket
    Hand::Tap(PositionOf(fish[1]->GetGameObject()), 1.2f);
    Take("fishing");
}

TEST_F(Pictures, Camp) {
    GoTo("W2_CampsiteRoom");
    Put("pine-cone", At("Cradle", {0.7f, 0.9f}));
    Hold("horn", At("target-log", {0.3f, 2.9f}));
    LookAt(At("target-log", {-3, 0}));
    Play(1);
    Take("camp");
}

TEST_F(Pictures, Glade) {
    GoTo("W2_Garden");
    LookAt(At("caterpillar", {-1, 0}));
    Take("glade");
}

TEST_F(Pictures, TreeHouse) {
    GoTo("W2_Bedroom");
    // The girl isn't in this room, so she must be brought before Put can set her on the stool.
    Bring("girl", At("stool", {1, -0.5f}));
    Put("girl", At("stool", {0, 1.5f}));
    Tap(At("Fairy Chest"));
    Play(6);
    LookAt(At("snail"));
    Take("tree-house");
}

TEST_F(Pictures, WitchHut) {
    GoTo("W2_WitchHut");
    Put("star-recipes", At("Stand", {0, 1.2f}));
    for (const char* ingredient : {"spring-water", "magic-leaves", "toadstool"})
        Put(ingredient, At("Brew", {0, 0.6f}));
    LookAt(At("Brew"));
    Take("cauldron");
}

TEST_F(Pictures, PirateShip) {
    GoTo("W2_PirateShip");
    LookAt(At("captain"));
    Take("pirate-ship");
}

TEST_F(Pictures, SkullIsland) {
    GoTo("W2_SkullIsland");
    for (const auto& [row, odd] : {std::pair{"Jelly Totems", "Third Totem"}, {"Gem Totems", "First Totem"}})
        Tap(PositionOf(Find(row).GetTransform().Find(odd)->GetGameObject()));
    LookAt(At("Gem Totems"));
    Take("skull-island");
}
