/*
 * Keeps a list of looks and shows those that match the draggable's present situation. Each event
 * of the hand, a socket or the ground is translated into a situation and passed to RefreshModules,
 * which goes through the looks in order, switches their targets on or off and falls back to a
 * default if none applies. The look shown last is remembered, so its events and sound don't repeat
 * while it stays. The socket it hovers over is remembered too, so that leaving a neighbouring one
 * changes nothing.
 */
#include "framework/items/DraggableContextualObject.h"

#include "engine/sound/AudioClip.h"
#include "framework/core/Holding.h"
#include "framework/sound/SoundManager.h"

using Self = DraggableContextualObject;

void Self::Describe(Description<Self>& type) {
    type.Extends<DraggableEventSubscriber>().Saved("modules", &Self::modules);
}

void Self::Module::Describe(Description<Module>& type) {
    type.Saved("type", &Module::type)
        .Saved("target", &Module::target)
        .Saved("socketTags", &Module::socketTags)
        .Saved("conditions", &Module::conditions)
        .Saved("draggableCollider", &Module::draggableCollider)
        .Saved("audio", &Module::audio)
        .Saved("events", &Module::events);
}

// What was saved hears nothing of how it came where it is, and all that a look had disabled is on again.
void Self::OnFirstFrame() {
    using enum Module::Type;
    // An event may have come before the first frame and chosen a look, which then stands.
    if (currentModule) return;
    if (Socket* place = GetSocketOf(*this)) return RefreshModules(InSocket, place);
    const auto liesThere = [](const Module& module) { return module.type == OnFloor && module.IsShown(); };
    // Lying on the floor can't be asked for, so it is read from the saved state: if a floor look
    // was still showing, it lies there.
    RefreshModules(std::ranges::any_of(modules, liesThere) ? OnFloor : Default, nullptr);
}

// Its situation

void Self::OnPointerDrag(const DragInputData&) {
    // Dragging is reported again and again, but only the first report after a release changes the
    // look. Otherwise the look over a socket would be replaced at once.
    if (!std::exchange(isDragged, true)) RefreshModules(Module::Type::InHand, nullptr);
}

// Taken out of play in the hand, it lands nowhere, and comes back as it looks at rest.
void Self::OnPointerUp(const UpInputData&) {
    isDragged = false;
    if (GetOwner() && !GetOwner()->IsInPlay()) RefreshModules(Module::Type::Default, nullptr);
}

// Places lie close together: only one that it has a look for changes it.
void Self::OnSocketEnter(Socket* socket, const ZoneEventData&, const DraggableEventData&) {
    const auto isForIt = [&](const Module& look) { return look.Applies(Module::Type::OverSocket, socket); };
    if (std::ranges::none_of(modules, isForIt)) return;
    over = socket;
    RefreshModules(Module::Type::OverSocket, socket);
}

void Self::OnSocketStay(Socket* socket, const ZoneEventData& stay, const DraggableEventData& drag) {
    // When two sockets overlap and the current one is left, the other sends no new enter. Its next
    // stay takes over here.
    if (!over) OnSocketEnter(socket, stay, drag);
}

// Once it is let go, where it ends up decides: it may be about to hang there.
void Self::OnSocketExit(Socket* socket, const ZoneEventData&, const DraggableEventData&) {
    if (over != socket) return;
    over = nullptr;
    // After a release the look over the socket is kept until the next event says where the thing
    // went.
    if (GetOwner() && GetOwner()->IsInHand()) RefreshModules(Module::Type::InHand, nullptr);
}

void Self::OnSocketRemove(Socket*) {
    const bool isHeld = GetOwner() && GetOwner()->IsInHand();
    RefreshModules(isHeld ? Module::Type::InHand : Module::Type::InAir, nullptr);
}

// Its looks

void Self::RefreshModules(Module::Type currentType, Socket* socket) {
    const Component* claimed = nullptr;  // a look that shares it with the one before has no say
    bool isFound = false;
    for (Module& module : modules) {
        const auto own =
            std::ranges::find_if(module.target, [&](Component* part) { return part != claimed; });
        // Two looks for the hand may both have only part A as target. The first shows A and claims
        // it; the second is then passed over, so it can neither act nor switch A off. A look
        // without targets is passed over as well, but can still serve as the default.
        if (own == module.target.end() || !module.Refresh(GetOwner(), currentType, socket)) continue;
        claimed = *own;
        isFound = true;
        Show(module);
    }
    Module* other = isFound ? nullptr : GetDefault();
    if (!other) return;
    other->Refresh(GetOwner(), true);
    Show(*other);
}

Self::Module* Self::GetDefault() {
    const auto find = [this](Module::Type type) {
        const auto found = std::ranges::find(modules, type, &Module::type);
        return found == modules.end() ? nullptr : &*found;
    };
    // In the hand, the look for it goes before the default one. With neither there is no fallback,
    // and what the loop switched off stays off.
    Module* inHand = GetOwner() && GetOwner()->IsInHand() ? find(Module::Type::InHand) : nullptr;
    return inHand ? inHand : find(Module::Type::Default);
}

void Self::Show(Module& module) {
    if (currentModule == &module) return;
    // Set before the events run, so a refresh that they cause already finds this look as the
    // current one.
    currentModule = &module;
    module.ActActive(std::exchange(firstAct, false), *this);
}

bool Self::Module::Applies(Type currentType, Socket* socket) const {
    // Without a socket the tags aren't asked, so a look with tags can still apply in the hand or
    // on the floor.
    return type == currentType && (!socket || socketTags.empty() || socket->HasTag(socketTags));
}

bool Self::Module::Refresh(Draggable* draggable, Type currentType, Socket* socket) {
    const bool applies = Applies(currentType, socket);
    Refresh(draggable, applies);
    return applies;
}

void Self::Module::Refresh(Draggable* draggable, bool active) {
    for (Component* part : target) {
        if (auto* transform = As<Transform>(part)) {
            transform->GetGameObject().SetActive(active);
        } else if (part) {
            part->SetEnabled(active);
        }
    }
    // A look that ends leaves its collider in place; it stays until another look brings its own.
    if (active && draggable && draggableCollider) draggable->SetCollider(draggableCollider);
}

bool Self::Module::IsShown() const {
    // A missing part counts as not shown, while a look with no targets at all counts as shown.
    return std::ranges::all_of(target, [](Component* part) {
        const auto* transform = As<Transform>(part);
        return transform ? transform->GetGameObject().IsActive() : part && part->IsEnabled();
    });
}

void Self::Module::ActActive(bool firstTime, const Component& at) const {
    events();
    // The first look is merely how the thing starts out, so it makes no sound, though its events
    // do run.
    if (!firstTime) SoundManager::PlayHere(audio, at);
}
