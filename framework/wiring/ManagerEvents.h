/*
 * Holds three lists of modules, each pairing a condition with the events to raise when it is met.
 * The private handlers have the parameters that the managers' events hand over, and differ in
 * which of the numbered events they name. The Relay overload for that kind of module does the
 * choosing and raising. OnFirstFrame connects the two sides, and needs the lists filled by then.
 */
#pragma once
#include "framework/events/FrameworkEvent.h"
#include "framework/rooms/Room.h"

// What happens in the whole game, offered to designers of one object.
class ManagerEvents : public Component {
public:
    // me matters to OnMe and NotOnMe. Anywhere raises its events without looking at what was
    // touched.
    struct InputModule {
        enum class Type { Anywhere, OnMe, NotOnMe };
        static constexpr TypeName Stored{"Extensions", "Framework.Extensions.ManagerEvents+InputModule"};
        static void Describe(Description<InputModule>& type);

        Type type = Type::Anywhere;
        Ref<Transform> me;
        FrameworkEventVector2 events1, events2;  // a finger comes down, and is lifted
    };
    // events2 is raised as well when the room is dropped instead of saved.
    struct RoomModule {
        static constexpr TypeName Stored{"Extensions", "Framework.Extensions.ManagerEvents+RoomModule"};
        static void Describe(Description<RoomModule>& type);

        Ref<Room> room;
        FrameworkEvent<> events1, events2;  // it was loaded, and is about to be saved
    };
    // Which events are used depends on the type: Reset uses all three, Character the first two.
    struct MenuModule {
        enum class Type { Main, Reset, Character };
        static constexpr TypeName Stored{"Extensions", "Framework.Extensions.ManagerEvents+MenuModule"};
        static void Describe(Description<MenuModule>& type);

        Type type = Type::Main;
        int characterMenuIndex = 0;  // the kind of character; below 0: all
        // The reset control is pressed, let go, and was held long enough. The characters' menu opens and
        // closes.
        FrameworkEvent<> events1, events2, events3;
    };

    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.ManagerEvents"};
    static void Describe(Description<ManagerEvents>& type);
    void OnFirstFrame() override;

    Array<InputModule> inputModules;
    Array<RoomModule> roomModules;
    Array<MenuModule> menuModules;

private:
    // The two further numbers of the input event aren't passed on: a module gets the position.
    void PointerDown(Vector2 at, int, int) { Relay(&InputModule::events1, at); }
    void PointerUp(Vector2 at, int, int) { Relay(&InputModule::events2, at); }
    void Relay(FrameworkEventVector2 InputModule::*event, Vector2 at);
    void RoomLoaded(Room* room) { Relay(&RoomModule::events1, room); }
    void RoomBeforeSave(Room* room) { Relay(&RoomModule::events2, room); }
    void Relay(FrameworkEvent<> RoomModule::*event, Room* room);
    // The 0 just fills the place of the index, which Relay disregards for Reset.
    void ResetBegin() { Relay(&MenuModule::events1, MenuModule::Type::Reset, 0); }
    void ResetInterrupt() { Relay(&MenuModule::events2, MenuModule::Type::Reset, 0); }
    void ResetEnd() { Relay(&MenuModule::events3, MenuModule::Type::Reset, 0); }
    void CharacterMenuOpen(int index) { Relay(&MenuModule::events1, MenuModule::Type::Character, index); }
    void CharacterMenuClose(int index) { Relay(&MenuModule::events2, MenuModule::Type::Character, index); }
    void Relay(FrameworkEvent<> MenuModule::*event, MenuModule::Type type, int index);
};

// Names and numbers repeat the enum in its order, so both must change together.
template <>
inline constexpr auto EnumerationOf<ManagerEvents::InputModule::Type> =
    Enumeration({"Extensions", "Framework.Extensions.ManagerEvents+InputModule+Type"},
                {{"Anywhere", 0}, {"OnMe", 1}, {"NotOnMe", 2}});
template <>
inline constexpr auto EnumerationOf<ManagerEvents::MenuModule::Type> =
    Enumeration({"Extensions", "Framework.Extensions.ManagerEvents+MenuModule+Type"},
                {{"Main", 0}, {"Reset", 1}, {"Character", 2}});
