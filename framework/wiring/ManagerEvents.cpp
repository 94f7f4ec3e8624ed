/*
 * Passes on what the input, menu and room managers report to the events that designers set up on
 * one object. The first frame subscribes handlers for those kinds of which there are modules, and
 * a handler hands its report to a Relay overload. These take a pointer to a member, so that one
 * loop serves several events: it picks the modules that fit and raises the chosen event on them.
 * While the component is disabled, reports are dropped, though the subscriptions remain.
 */
#include "framework/wiring/ManagerEvents.h"

#include "engine/Log.h"
#include "engine/physics/Physics2D.h"
#include "framework/core/InputManager.h"
#include "framework/core/ManagerRunner.h"
#include "framework/menus/MenuCharacter.h"
#include "framework/menus/MenuManager.h"
#include "framework/menus/MenuReset.h"
#include "framework/rooms/RoomManager.h"

// A ray this short meets hardly more than what lies at the touched point itself.
constexpr float TouchDepth = 0.01f;

void ManagerEvents::Describe(Description<ManagerEvents>& type) {
    type.Extends<Component>()
        .Saved("inputModules", &ManagerEvents::inputModules)
        .Saved("roomModules", &ManagerEvents::roomModules)
        .Saved("menuModules", &ManagerEvents::menuModules);
}

void ManagerEvents::InputModule::Describe(Description<InputModule>& type) {
    type.Saved("type", &InputModule::type)
        .Saved("me", &InputModule::me)
        .Saved("events1", &InputModule::events1)
        .Saved("events2", &InputModule::events2);
}

void ManagerEvents::RoomModule::Describe(Description<RoomModule>& type) {
    type.Saved("room", &RoomModule::room)
        .Saved("events1", &RoomModule::events1)
        .Saved("events2", &RoomModule::events2);
}

void ManagerEvents::MenuModule::Describe(Description<MenuModule>& type) {
    type.Saved("type", &MenuModule::type)
        .Saved("characterMenuIndex", &MenuModule::characterMenuIndex)
        .Saved("events1", &MenuModule::events1)
        .Saved("events2", &MenuModule::events2)
        .Saved("events3", &MenuModule::events3);
}

void ManagerEvents::OnFirstFrame() {
    ManagerRunner* runner = ManagerRunner::FindManagerRunner();
    // Without a runner nothing is subscribed, and the modules stay silent.
    if (!runner) return Log::Error("Manager Runner not found!", this);
    if (auto* input = runner->GetManager<InputManager>(); input && !inputModules.empty()) {
        input->pointerBeforeDown += {this, &ManagerEvents::PointerDown};
        input->pointerUp += {this, &ManagerEvents::PointerUp};
    }
    if (const auto* menus = runner->GetManager<MenuManager>()) {
        // Menu modules share one list, so their type decides which menu is worth listening to.
        auto hasModules = [this](MenuModule::Type type) {
            return std::ranges::count(menuModules, type, &MenuModule::type) > 0;
        };
        if (MenuReset* reset = menus->menuReset; reset && hasModules(MenuModule::Type::Reset)) {
            reset->OnResetBegin += {this, &ManagerEvents::ResetBegin};
            reset->OnRestInterrupt += {this, &ManagerEvents::ResetInterrupt};
            reset->OnResetEnd += {this, &ManagerEvents::ResetEnd};
        }
        if (MenuCharacter* characters = menus->menuCharacter;
            characters && hasModules(MenuModule::Type::Character)) {
            characters->OnOpened += {this, &ManagerEvents::CharacterMenuOpen};
            characters->OnClosed += {this, &ManagerEvents::CharacterMenuClose};
        }
    }
    // The lists are looked at once, here: a first room module added later would hear nothing.
    if (auto* rooms = runner->GetManager<RoomManager>(); rooms && !roomModules.empty()) {
        rooms->OnRoomLoaded += {this, &ManagerEvents::RoomLoaded};
        rooms->OnRoomBeforeSave += {this, &ManagerEvents::RoomBeforeSave};
        rooms->OnRoomDropped += {this, &ManagerEvents::RoomBeforeSave};  // weather must end all the same
    }
}

void ManagerEvents::Relay(FrameworkEventVector2 InputModule::*event, Vector2 at) {
    if (!enabled) return;
    // Empty means not yet looked for, a null pointer inside means that nothing was touched. So a
    // miss isn't looked for again either.
    std::optional<const Transform*> hit;  // looked for once, when somebody wants to know
    for (const InputModule& module : inputModules) {
        if (module.type != InputModule::Type::Anywhere) {
            if (!hit) {
                const auto touched = Physics2D::Raycast(at, {0, -1}, {}, TouchDepth);
                hit = touched.empty() ? nullptr : &touched[0].collider->GetTransform();
            }
            // Both sides must agree: when me is touched, OnMe is raised (true, true) and NotOnMe
            // is skipped (true, false). When something else is touched, it is the other way round.
            if ((*hit == module.me.Get()) != (module.type == InputModule::Type::OnMe)) continue;
        }
        (module.*event)(at);
    }
}

void ManagerEvents::Relay(FrameworkEvent<> RoomModule::*event, Room* room) {
    if (!enabled) return;
    for (const RoomModule& module : roomModules)
        if (module.room == room) (module.*event)();
}

void ManagerEvents::Relay(FrameworkEvent<> MenuModule::*event, MenuModule::Type type, int index) {
    if (!enabled) return;
    // For index 2, character modules with 2 or -1 are raised, one with 0 isn't. For Reset the
    // index is disregarded.
    for (const MenuModule& module : menuModules)
        if (module.type == type && (type == MenuModule::Type::Reset || module.characterMenuIndex < 0 ||
                                    module.characterMenuIndex == index))
            (module.*event)();
}
