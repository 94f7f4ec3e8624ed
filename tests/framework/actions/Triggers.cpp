/*
 * Checks which events of a Draggable set off the actions attached to it. A Marker notes "e" when
 * it is executed and "r" when it is reverted, and the fixture puts one Marker per trigger type on
 * the same toy, so a single gesture shows what each type makes of it. Notes() joins and clears the
 * records in the order the markers were added, with "-" for a silent one.
 */
#include "framework/actions/DraggableActionBase.h"
#include "tests/framework/Playroom.h"

namespace {

struct Marker : DraggableActionBase {
    static constexpr TypeName Stored{"Tests", "Tests.Marker"};
    static void Describe(Description<Marker>& type) { type.Extends<DraggableActionBase>(); }
    void Execute() override { DraggableActionBase::Execute(), notes += "e"; }
    void Revert() override { DraggableActionBase::Revert(), notes += "r"; }
    std::string notes;
};

}  // namespace

class Triggers : public Playroom {
protected:
    using enum DraggableActionBase::TriggerType;

    Triggers() {
        // The order matters: the tests compare the notes by place and take the zone's marker as
        // markers[3].
        for (auto type : {PointerDownUp, TapToggle, SimpleTap, ZoneEnterExit, SocketEnterExit,
                          SocketSnapUnsnap, SocketReceiveRemove})
            Add(type);
    }
    static Draggable& MakeWithPicture(SocketTag* tag) {
        HooksHeld held;
        Draggable& toy = MakeToy({0, 1.5f}, tag);
        GameObject::Make("picture", toy.GetTransform());
        return toy;
    }
    Marker& Add(DraggableActionBase::TriggerType type) {
        auto& marker = toy.GetGameObject().AddComponent<Marker>();
        marker.triggerType = type;
        markers.push_back(&marker);
        return marker;
    }
    std::string Notes() const {
        std::string all;
        for (Marker* marker : markers)
            all +=
                (all.empty() ? "" : " ") + (marker->notes.empty() ? "-" : std::exchange(marker->notes, ""));
        return all;
    }

    SocketTag* plate = SocketTagValues::GetSocketTag("KITCHEN_PLATE");
    SocketTag* hook = SocketTagValues::GetSocketTag("KITCHEN_HANGS");
    // Must stay below plate, which its initializer reads.
    Draggable& toy = MakeWithPicture(plate);
    std::vector<Marker*> markers;
};

// In the order of the trigger types. Who lets go over a socket leaves its area just before it takes the toy.
TEST_F(Triggers, AreWhatHappensToTheToy) {
    EXPECT_EQ(markers[0]->GetTarget()->GetName(), "picture");
    MakeSocket({4, 4}, plate);
    Play(0.5f);
    for (std::string toggled : {"e", "r"}) {
        Press({0, 1.5f}), Release();
        // A tap is a press and release for the first type and an "e" for SimpleTap, while
        // TapToggle alternates between "e" and "r". The zone and socket types hear nothing.
        EXPECT_EQ(Notes(), "er " + toggled + " e - - - -");
        Play(0.5f);
    }
    Carry({0, 1.5f}, {4.2f, 4.2f});
    Play(0.5f);
    // A carry is no tap, so the second and third stay silent. The last has only its "e", as the
    // toy is still in the socket; the "r" comes when it is pulled out.
    EXPECT_EQ(Notes(), "er - - er er er e");
    Carry({4, 4}, {-3, 3});
    EXPECT_EQ(Notes(), "er - - er er r r");
    for (Marker* marker : markers) EXPECT_FALSE(marker->isOn);
}

TEST_F(Triggers, CanBeChoosyAboutSockets) {
    Marker &choosy = Add(SocketReceiveRemove), &barred = Add(SocketReceiveRemove);
    choosy.triggeringSocketTags = {hook};
    barred.rawConditions = RawConditions::Block{{{{"target name is bowl"}}}};
    MakeSocket({4, 4}, plate);
    Play(0.5f);
    Carry({0, 1.5f}, {4.2f, 4.2f});
    Play(0.5f);
    EXPECT_EQ(choosy.notes + barred.notes, "");
    // Tags and conditions are looked at when the event comes, so both now hear the removal,
    // although neither heard the toy being received.
    choosy.triggeringSocketTags = {hook, plate};
    barred.rawConditions = RawConditions::Block{{{{"target name is socket"}}}};
    Carry({4, 4}, {-3, 3});
    EXPECT_EQ(choosy.notes + barred.notes, "rr");
}

// One that is off hears nothing of the way, so it asks the toy.
TEST_F(Triggers, InAZoneLastAsLongAsTheToyIsThere) {
    Marker& marker = *markers[3];
    GameObject& zone = MakeBox("zone", {4, 1.5f}, {2, 2}, true);
    zone.AddComponent<SortingGroup>();
    zone.AddComponent<Zone>();
    Play(0.5f);
    Press({0, 1.5f});
    Drag({0, 1.5f}, {4, 1.5f});
    marker.SetEnabled(false);
    Drag({4, 1.5f}, {-3, 1.5f});
    Release();
    marker.Revert();
    marker.SetEnabled(true);
    Carry({-3, 1.5f}, {-5, 1.5f});
    // The "e" is from the way in and the "r" from the call by hand. Being enabled again outside
    // the zone adds nothing.
    EXPECT_EQ(marker.notes, "er");
    Press({-5, 1.5f});
    Drag({-5, 1.5f}, {4, 1.5f});  // and there the scene ends
}
