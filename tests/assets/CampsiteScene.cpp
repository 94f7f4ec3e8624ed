/*
 * Plays through a campsite room with simulated touches and checks what the child would see:
 * fireflies around a carried horn, a sling that knocks tins off a log, an airship deck, a campfire
 * and a bush that hides a path. The fixture's helpers are gestures that also check their own
 * outcome, so a test can chain them as steps. A sling test usually stands the tins up, loads the
 * cradle, shoots, then counts what still stands. The helpers work on the open scene and look
 * things up by name on each call, so they hold no state that a change of room could make stale.
 */
#include "content/second-world/VelmoraSecondHorn.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/Copy.h"
#include "framework/wiring/DataHolders.h"
#include "tests/assets/BigRoom.h"

namespace {

class CampsiteScene : public BigRoom {
protected:
    CampsiteScene() : BigRoom("W2_CampsiteRoom") {}

    // Counts only swarms that are playing and start in exactly this colour. One that glows in
    // another colour counts as dark, so callers must pass the colour the horn has now.
    static int GlowingSwarms(Color color) {
        const auto& swarms = FindComponent<VelmoraSecondHorn>(Scene::GetOpen())->fireflies;
        return static_cast<int>(std::ranges::count_if(swarms, [&](ParticleSystemEntity* swarm) {
            return swarm->IsPlaying() && swarm->GetParticleSystem().startColor.from == color;
        }));
    }
    static void CarryHorn() {
        // Read on each call because a tap on the horn can change its colour between two carries.
        const Color color = Find("horn").GetComponent<DataHolderColor>()->values[0];
        EXPECT_EQ(GlowingSwarms(color), 0);
        Hold("horn", {1, 5});
        EXPECT_EQ(GlowingSwarms(color), 6);
        LetGo();
        EXPECT_EQ(GlowingSwarms(color), 0);
    }

    static Vector2 Knob() { return PositionOf(Find("Knob")); }
    // Does nothing to a thing that already lies in the cradle, so it may be repeated after an
    // interruption. The thing is let go 0.7 right of and 0.9 above the cradle's own position.
    static void Load(const std::string& cone = "pine-cone") {
        if (HolderOf(cone) != "Cradle") Put(cone, PositionOf(Find("Cradle")) + Vector2{0.7f, 0.9f});
        EXPECT_EQ(HolderOf(cone), "Cradle");
    }
    // The grip shifts the start and the end of the drag alike, so the pull stays the same wherever
    // the sling is taken hold of. The knob is measured after the view has moved and must be back
    // within 0.01 of that place in the end.
    static void Shoot(Vector2 pull, Vector2 grip = {}) {
        See({0, 0});
        const Vector2 knob = Knob();
        RealHouse::Hold(knob + grip, knob + grip + pull);
        LetGo(3);
        EXPECT_NEAR((Knob() - knob).Length(), 0, 0.01f);
    }
    // Adds up booleans, giving 0 to 3. A tin counts in whatever socket it sits, not only on the
    // log, so one that lies in the cradle would count as standing too.
    static int StandingTins() {
        int standing = 0;
        for (const char* tin : {"tin", "tin-blue", "tin-green"})
            standing += Find(tin).GetComponent<SocketHandlerBase>()->InSocket();
        return standing;
    }
    // Moves only tins that are in no socket, so it can follow a shot that left some of them
    // standing. Each place is looked up below the log itself, and the tin is let go 0.6 above it.
    static void PutUpTins() {
        for (const auto& [tin, place] :
             {std::pair{"tin", "Left"}, {"tin-blue", "Middle"}, {"tin-green", "Right"}})
            if (!Find(tin).GetComponent<SocketHandlerBase>()->InSocket())
                Put(tin, PositionOf(Find("target-log").GetTransform().Find(place)->GetGameObject()) +
                             Vector2{0, 0.6f});
        EXPECT_EQ(StandingTins(), 3);
    }

    void ExpectPath(bool isOpen) const {
        // Compared without tolerance: the room's limit has to be taken straight from the x of one
        // of the two markers. The bush's look is checked as well, so limit and picture can't drift
        // apart.
        EXPECT_EQ(rooms->GetCurrentRoom()->RightLimit,
                  PositionOf(Find(isOpen ? "Path Limit" : "Bush Limit")).x);
        EXPECT_EQ(IsPathOpen(), isOpen);
    }
    // Only a bush that has faded out completely counts as open; halfway through a fade this is
    // still false.
    static bool IsPathOpen() { return Find("Secret Bush").GetComponent<SpriteRenderer>()->color.a == 0; }
    // Works as a toggle. The tap goes one unit below the bush's position, since a tap on the
    // position itself does nothing once the path is open.
    static void TapBush() {
        Tap(PositionOf(Find("Secret Bush")) - Vector2{0, 1});
    }  // what is always seen of it
};

}  // namespace

TEST_F(CampsiteScene, FirefliesGlowWhileTheHornIsCarried) {
    OnEachVisit([] {
        CarryHorn();
        // Comes last, so that the next visit begins with a horn of a different colour and the
        // swarms have to follow it.
        Tap(MiddleOf("horn"));  // another colour
    });
}

TEST_F(CampsiteScene, TheHornComesBackThroughTheTentAndStillWakesThem) {
    // The two rounds belong together: the first tent leads from the campsite to the playroom, the
    // second from there back again. Swapping them would look for a tent in the wrong room.
    for (const auto& [tent, beyond] :
         {std::pair{Vector2{-17.4f, 3.4f}, "playroom"}, {{22.5f, 3.2f}, "W2_CampsiteRoom"}}) {
        Hold("horn", tent);
        Play(3);
        LetGo();
        // Stops the test here, because the next round's tent position means nothing in another
        // room.
        ASSERT_EQ(WhereAmI(), beyond);
        EXPECT_TRUE(Camera::GetMain()->GetView().Contains(MiddleOf("horn")));
    }
    CarryHorn();
}

TEST_F(CampsiteScene, TheHornWakesThoseOfTheGladeFromTheArrivalOn) {
    Hold("horn", {18.4f, 4});
    Play(3);
    ASSERT_EQ(WhereAmI(), "W2_Garden");
    // The horn has been in hand since before the journey. It is moved on without being let go, and
    // the swarms are counted while it is still carried.
    Drag(MiddleOf("horn"), MiddleOf("horn") + Vector2{2, 1});
    EXPECT_EQ(GlowingSwarms(Find("horn").GetComponent<DataHolderColor>()->values[0]), 6);
    LetGo();
}

TEST_F(CampsiteScene, WhoeverGetsTheHornAtTheMouthBlowsItAtEachTap) {
    GameObject& mum = Bring("people/mum.json", {0, 1});
    Play(1);
    Put("horn", mum.GetComponent<CharacterController>()->socketData.mouth->GetTransform().GetPosition());
    EXPECT_EQ(HolderOf("horn"), "Mouth Socket");
    // The second round shows that the first blow left the horn ready to be blown again.
    for (int blow = 0; blow < 2; ++blow) {
        Tap(MiddleOf("horn") + Vector2{0, -0.2f});
        // Asked for after the tap, so that it is the colour of this very blow even if the tap
        // changed it.
        const Color color = Find("horn").GetComponent<DataHolderColor>()->values[0];
        EXPECT_EQ(GlowingSwarms(color), 6);
        Play(2);
        EXPECT_EQ(GlowingSwarms(color), 0);
    }
}

TEST_F(CampsiteScene, TheSlingShootsTinsOffTheLog) {
    // Two places to take hold, used with the same pull: the knob itself, and a point 0.7 to the
    // right of it and 0.7 above.
    const Vector2 byTheKnob, byTheCone{0.7f, 0.7f};
    OnEachVisit([&] {
        for (const Vector2 grip : {byTheKnob, byTheCone}) {
            // Needed in each round, as the shot before has knocked at least one tin down and the
            // count would be below 3 from the start.
            PutUpTins();
            Load();
            Shoot({-1.8f, -0.8f}, grip);
            EXPECT_LT(StandingTins(), 3);
            EXPECT_NE(HolderOf("pine-cone"), "Cradle");
        }
    });
}

TEST_F(CampsiteScene, TheSlingShootsWhateverIsPutIntoIt) {
    GameObject& monster =
        Copy(*Assets::Load<GameObject>("things/monster-fluff.json"), &Find("floor").GetTransform());
    monster.GetTransform().SetPosition({0, 1});
    Play(1);
    // Spelled out as strings because the list needs one type for all its elements, and the
    // monster's name is asked of the copy rather than written here.
    for (const std::string& toy : {std::string("apple"), std::string("pine-cone"), monster.GetName()}) {
        PutUpTins();
        Load(toy);
        Shoot({-1.8f, -0.8f});
        EXPECT_LT(StandingTins(), 3) << toy;
        EXPECT_NE(HolderOf(toy), "Cradle");
    }
}

TEST_F(CampsiteScene, TheSlingsForkTakesThingsAlsoWhileItsPostIsBeyondTheEdge) {
    const Vector2 cradle = PositionOf(Find("Cradle"));
    Put("pine-cone", cradle + Vector2{3, -2});
    // With the middle of the view half its width plus 0.1 to the right of the cradle, the cradle
    // lies 0.1 beyond the left edge. The hand lets go at 0.8 to the right of it, which is still
    // 0.7 inside.
    See(cradle + Vector2{Camera::GetMain()->GetView().width / 2 + 0.1f, 0});
    Hand::Hold(MiddleOf("pine-cone"), cradle + Vector2{0.8f, 0.9f});
    LetGo();
    EXPECT_EQ(HolderOf("pine-cone"), "Cradle");
}

TEST_F(CampsiteScene, ATapOnTheSlingShoots) {
    Load();
    Tap(Knob());
    Play(3);
    EXPECT_LT(StandingTins(), 3);
}

TEST_F(CampsiteScene, WhatIsKnockedOutOfTheSlingIsLikeAllOtherThings) {
    Load("tin");
    Find("tin").GetComponent<DraggableSocketHandler>()->DiscardFromCurrentSocket();  // as by a pine cone
    Play(2);
    // Taken after two seconds of falling, so that only a movement caused by the empty shot would
    // show up in the comparison.
    const Vector2 place = MiddleOf("tin");
    Shoot({-1.8f, -0.8f});
    EXPECT_LT((MiddleOf("tin") - place).Length(), 0.01f);
    Hold("tin", {0, 3});
    EXPECT_TRUE(Find("tin").GetComponent<Draggable>()->IsInHand());
}

TEST_F(CampsiteScene, AnEmptySlingTwangs) {
    const Transform& fork = *Find("Cradle").GetTransform().Find("Fork");
    Tap(Knob(), 0.1f);
    // The remainder brings an angle into the range from -180 to 180, so 350 counts as a swing of
    // 10 degrees to the other side. Without it, a fork resting at 359.95 would fail the last check
    // instead of being 0.05 off.
    EXPECT_GT(std::abs(std::remainder(fork.GetLocalAngle(), 360.f)), 3);
    Play(1);
    EXPECT_NEAR(std::remainder(fork.GetLocalAngle(), 360.f), 0, 0.1f);
}

TEST_F(CampsiteScene, ATowerOfTinsFallsWhenItsLowestIsHit) {
    // Both are let go above the same lowest tin, one after the other. The second finds that place
    // taken and has to land on the first.
    for (const auto& [tin, height] : {std::pair{"tin-blue", 1.3f}, {"tin-green", 1.1f}})
        Put(tin, MiddleOf("tin") + Vector2{0, height});
    EXPECT_EQ(HolderOf("tin-blue"), "Top");
    EXPECT_EQ(HolderOf("tin-green"), "Top") << "on the other one";
    // A holder called "Top" doesn't tell whose top it is, so the x position shows that this one
    // stands on the lowest tin.
    EXPECT_NEAR(PositionOf(Find("tin-blue")).x, PositionOf(Find("tin")).x, 0.01f);
    Load();
    Shoot({-1.8f, -0.7f});
    for (const char* tin : {"tin", "tin-blue"}) EXPECT_EQ(HolderOf(tin), "Middle") << tin;
}

TEST_F(CampsiteScene, BigToysStandBeforeTheTins) {
    GameObject& teddy = Copy(*Assets::Load<GameObject>("things/teddy.json"), &Find("floor").GetTransform());
    teddy.GetTransform().SetPosition({0, 1});
    Play(1);
    Put(teddy.GetName(), PositionOf(Find("target-log")) + Vector2{0, 1});
    // The parent is the socket that took the teddy, and the socket's parent is the log. The teddy
    // gets a place there without pushing any of the three tins out.
    EXPECT_EQ(teddy.GetTransform().GetParent()->GetParent()->GetName(), "target-log");
    EXPECT_EQ(StandingTins(), 3);
}

TEST_F(CampsiteScene, AMonsterThatIsShotAtHops) {
    // Clears the left place on the log, which has to be free for the monster.
    Put("tin", {3, 0.5f});
    Socket& place = *Find("target-log").GetTransform().Find("Left")->GetComponent<Socket>();
    GameObject& monster = Copy(*Assets::Load<GameObject>("things/monster-fluff.json"), &place.GetTransform());
    ASSERT_TRUE(place.TryToReceive(&monster));
    Load();
    See({0, 0});
    RealHouse::Hold(Knob(), Knob() + Vector2{-1.8f, -0.8f});
    // Lifts the finger directly instead of calling Shoot, whose wait would let the hop pass before
    // anything is measured.
    Input::Up(0);
    // Samples 60 steps of 0.05 s, three seconds in all, and keeps the greatest height. It reads
    // the local height of the look, so a monster that is merely moved or set down elsewhere
    // doesn't count as hopping.
    const auto highest = [&] {
        float height = 0;
        for (int i = 0; i < 60; ++i) {
            Play(0.05f);
            height = std::max(height, monster.GetTransform().Find("Look")->GetLocalPosition().y);
        }
        return height;
    };
    EXPECT_GT(highest(), 0.3f);
    Put(monster.GetName(), PositionOf(Find("pine-cone")) + Vector2{0.3f, 0.8f});
    EXPECT_LT(highest(), 0.1f) << "beside one that lies there";
}

TEST_F(CampsiteScene, TheAirshipTakesNothingFromTheGrassBelow) {
    const Vector2 deck = PositionOf(Find("Deck"));
    // Shows first that the deck does take a tin, otherwise the refusal 1.25 below it would prove
    // nothing.
    Put("tin", deck);
    EXPECT_EQ(HolderOf("tin"), "Deck");
    Put("tin", deck - Vector2{0, 1.25f});
    EXPECT_NE(HolderOf("tin"), "Deck");
}

TEST_F(CampsiteScene, ATinStaysAboardBetweenPineCones) {
    std::vector<Draggable*> cargo = FindComponents<Draggable>(Find("Deck").GetScene(), false);
    std::erase_if(cargo, [](const Draggable* thing) { return thing->GetName() != "pine-cone"; });
    // Needs at least three pine cones in the scene. With fewer, resize would fill up with null
    // pointers, and the loop below would follow them.
    cargo.resize(3);
    cargo.push_back(Find("tin").GetComponent<Draggable>());
    for (Draggable* thing : cargo) {
        // Each thing leaves the socket it may be in before the deck is offered it. The tin comes
        // last, when the cones are already aboard.
        thing->GetComponent<SocketHandlerBase>()->DiscardFromCurrentSocket();
        Find("Deck").GetComponent<Socket>()->TryToReceive(&thing->GetGameObject());
        Play(0.5f);
    }
    ComeBack();
    Play(1);
    EXPECT_EQ(HolderOf("tin"), "Deck");
}

TEST_F(CampsiteScene, FourLookOutAboveTheToysInTheAirship) {
    const Vector2 deck = PositionOf(Find("Deck"));
    for (const char* toy : {"tin", "tin-blue"}) Put(toy, deck);
    std::vector<float> seats;
    for (const std::string who : {"dad", "girl", "mum", "boy"}) {
        Bring("people/" + who + ".json", {8, 0.6f});
        Play(1);
        Put(who, deck + Vector2{0, 0.6f});
        EXPECT_EQ(HolderOf(who), "Deck");
    }
    // Read only after all four are aboard, since a later passenger may make the earlier ones move
    // up.
    for (const char* who : {"dad", "girl", "mum", "boy"}) seats.push_back(PositionOf(Find(who)).x);
    // Who sits where doesn't matter. Once sorted, it is enough to compare neighbours to know that
    // no two are closer than 0.7.
    std::ranges::sort(seats);
    for (std::size_t i = 1; i < seats.size(); ++i) EXPECT_GT(seats[i] - seats[i - 1], 0.7f);
}

TEST_F(CampsiteScene, TheCampfireRoastsFood) {
    const auto& look = *Find("apple").GetTransform().Find("Look/Picture")->GetComponent<SpriteRenderer>();
    for (const char* time : {"in a cold one", "in a burning one"}) {
        SCOPED_TRACE(time);
        // Read anew in each round, so the second roast has to brown the apple further than the
        // first one left it.
        const float raw = look.color.b;
        Put("apple", PositionOf(Find("Embers")) + Vector2{0, 0.5f});
        EXPECT_EQ(HolderOf("apple"), "Embers");
        Play(1);
        EXPECT_LT(look.color.b, raw);
        Put("apple", {-8, 1});
    }
}

TEST_F(CampsiteScene, TwoRoastSideBySide) {
    const Vector2 fire = PositionOf(Find("Embers")) + Vector2{0, 0.5f};
    // Browning takes away blue, so anything below 1 counts. This relies on the food's picture
    // starting with full blue.
    const auto browned = [](const std::string& food) {
        return Find(food).GetTransform().Find("Look/Picture")->GetComponent<SpriteRenderer>()->color.b < 1;
    };
    GameObject& cheese =
        Copy(*Assets::Load<GameObject>("things/cheese.json"), &Find("Middle").GetTransform());
    cheese.SetName("cheese");
    cheese.GetTransform().SetPosition({-8, 1});
    // Both are dropped on the same point, so the distance checked below can only come from the
    // fire giving them separate places.
    for (const char* food : {"cheese", "apple"}) Put(food, fire);
    Play(2);
    EXPECT_GT(std::abs(PositionOf(Find("cheese")).x - PositionOf(Find("apple")).x), 0.7f);
    Put("cheese", {-8, 1});
    Play(1);
    EXPECT_TRUE(browned("apple"));
    EXPECT_EQ(HolderOf("apple"), "Embers");
}

TEST_F(CampsiteScene, APanStandsOnTheCampfireAndFriesWhatIsLaidOnIt) {
    GameObject& pan = Copy(*Assets::Load<GameObject>("things/pan.json"), &Find("Middle").GetTransform());
    pan.SetName("frying pan");
    pan.GetTransform().SetPosition({-6, 1});
    Play(1);
    Put("frying pan", PositionOf(Find("campfire")) + Vector2{0, 0.3f});
    EXPECT_EQ(HolderOf("frying pan"), "Pan");
    const auto& look = *Find("apple").GetTransform().Find("Look/Picture")->GetComponent<SpriteRenderer>();
    const float raw = look.color.b;
    // Let go on the inside of the pan, not over the embers, so browning here shows that heat
    // reaches food through the pan.
    Put("apple", pan.GetTransform().Find("Look/Inside")->GetPosition());
    EXPECT_EQ(HolderOf("apple"), "Inside");
    Play(1);
    EXPECT_LT(look.color.b, raw);
}

TEST_F(CampsiteScene, AnEggIsEatenOnceItWasInTheFire) {
    Transform& floor = Find("Middle").GetTransform();
    // Only the name is kept, because the egg is destroyed in the end and a reference would then
    // point to nothing.
    const std::string egg = Copy(*Assets::Load<GameObject>("things/egg.json"), &floor).GetName();
    GameObject& teddy = Copy(*Assets::Load<GameObject>("things/teddy.json"), &floor);
    Find(egg).GetTransform().SetPosition({-8, 1});
    Find(egg).GetComponent<Draggable>()->destroyForever = true;  // nobody gets it back
    Find(egg).GetComponent<Draggable>()->originalParent = {};
    teddy.GetTransform().SetPosition({-6, 1});
    Play(1);
    const Vector2 mouth = teddy.GetTransform().Find("Look/Mouth")->GetPosition();
    // The raw egg must be tried first; after the fire there is no way back to an uncooked one.
    Put(egg, mouth);
    EXPECT_TRUE(IsThere(egg)) << "raw";
    Put(egg, PositionOf(Find("Embers")) + Vector2{0, 0.5f});
    EXPECT_EQ(HolderOf(egg), "Embers");
    Hold(egg, mouth);
    Play(1);
    EXPECT_THROW(Find(egg), std::invalid_argument);
}

TEST_F(CampsiteScene, TheBushHidesThePathToTheWitch) {
    // Remembered before the first tap, because opening and shutting the path overwrites the room's
    // limit.
    const float authored = rooms->GetCurrentRoom()->RightLimit;
    OnEachVisit([&] {
        ExpectPath(false);
        TapBush();
        ExpectPath(true);
        EXPECT_GT(Camera::GetMain()->GetView().Max().x, PositionOf(Find("Witch's House")).x);
        Tap(PositionOf(Find("Secret Bush")));
        ExpectPath(true);  // only firs are there
        TapBush();
        ExpectPath(false);
        // Leaves the path open on purpose: the next visit starts by expecting it shut, so leaving
        // the room has to shut it.
        TapBush();
    });
    // Held on to, since the current room is another one after the door, and the limit of this one
    // must then be back to its first value.
    const Ref<Room> camp = rooms->GetCurrentRoom();
    GoTo("W2_WitchHut");
    EXPECT_EQ(camp->RightLimit, authored);
    rooms->GoToRoom(camp);
    Play(1.5f);
    ExpectPath(true);  // whoever comes out of her house stands before it
    EXPECT_TRUE(Camera::GetMain()->GetView().Contains(PositionOf(Find("Witch's House"))));
}

TEST_F(CampsiteScene, TheBushDoesNotShutInWhomTheChildSees) {
    TapBush();
    // The order matters. At 27 the lantern is in sight, so the tap leaves the path open, and that
    // open path is what the second tap shuts with the lantern at 32.
    for (const auto& [x, isSeen] : {std::pair{27.f, true}, {32.f, false}}) {
        Put("camp-lantern", {x, 1});
        TapBush();
        ExpectPath(isSeen);
    }
}

TEST_F(CampsiteScene, WhoIsHeldAtTheBushGetsThrough) {
    const Vector2 bush = PositionOf(Find("Secret Bush"));
    See(bush);
    Hold("camp-lantern", bush);
    // Holding something there doesn't open the path at once; it takes up to a second of waiting.
    ExpectPath(false);
    Play(1);
    ExpectPath(true);
    LetGo();
}

TEST_F(CampsiteScene, WhatLiesOnThePathStaysThere) {
    TapBush();
    Put("camp-lantern", {28, 1});
    TapBush();
    StartAnew();
    EXPECT_NEAR(PositionOf(Find("camp-lantern")).x, 28, 0.5f);
    ExpectPath(true);  // or nobody would find it
}

TEST_F(CampsiteScene, WhatIsLeftInMidPlayIsPlayedAgain) {
    // Each action may be cut off and then run again from whatever state that left, so none may
    // assume a fresh room. The sling helpers skip what is already in place, and the bush is shut
    // first if it was left open.
    InterruptAndRepeat({{"horn", CarryHorn},
                        {"sling",
                         [] {
                             PutUpTins();
                             Load();
                             Shoot({-1.8f, -0.8f});
                             EXPECT_LT(StandingTins(), 3);
                         }},
                        {"bush", [this] {
                             if (IsPathOpen()) TapBush();  // after a pause
                             ExpectPath(false);
                             TapBush();
                             ExpectPath(true);
                             TapBush();
                             ExpectPath(false);
                         }}});
}

TEST_F(CampsiteScene, WhatIsLetGoOverABackpackIsNotLostBehindItsWearer) {
    const Vector2 bench = PositionOf(Find("log-bench"));
    const auto& places =
        Bring("people/teen-girl.json", {bench.x, 1.3f}).Need<CharacterController>().socketData;
    // Fills both hands and the neck, so the cheese let go there finds none of these sockets free.
    for (const auto& [place, thing] : {std::pair{places.handLeft.Get(), "bunny"},
                                       {places.handRight.Get(), "teddy"},
                                       {places.neck.Get(), "bag"}})
        ASSERT_TRUE(place->TryToReceive(&Bring("things/" + std::string(thing) + ".json", {-2, 1})));
    Bring("things/cheese.json", {-4, 0.6f});
    Play(1);
    Put("cheese", PositionOf(places.neck->GetGameObject()));
    EXPECT_LT(PositionOf(Find("cheese")).y, bench.y);
}

TEST_F(CampsiteScene, NobodyArrivesInTheFire) {
    const Vector2 tent{-14.9f, 2};  // where one comes out of it
    LookAt(tent.x);
    // Two grown-ups stand at x -14.9 and -13, so the spot where the boy comes out is already
    // crowded.
    for (const float aside : {0.f, 1.9f}) RealHouse::Bring("people/dad.json", {tent.x + aside, 0.6f});
    Play(1);
    Draggable& boy = *RealHouse::Bring("people/boy.json", tent).GetComponent<Draggable>();
    boy.Arrive();
    Play(1);
    const Rect fire = Find("campfire").GetComponent<Collider2D>()->GetBounds();
    const Rect body = boy.draggableCollider->GetBounds();
    // The boy must be wholly to the left or to the right of the fire, with up to 0.2 of overlap
    // allowed at either edge.
    EXPECT_TRUE(body.Max().x < fire.x + 0.2f || body.x > fire.Max().x - 0.2f);
}
