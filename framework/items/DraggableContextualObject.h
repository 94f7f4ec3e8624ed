#pragma once
#include "framework/core/DraggableEventSubscriber.h"
#include "framework/wiring/RawConditions.h"

// Shows a draggable differently at rest, in the hand, over and in sockets, on the floor and in the air. A
// toothbrush foams only at a mouth.
class DraggableContextualObject : public DraggableEventSubscriber {
public:
    // One look.
    struct Module {
        enum class Type { Default, InHand, OverSocket, InSocket, OnFloor, InAir };
        static constexpr TypeName Stored{"Extensions",
                                         "Framework.Extensions.DraggableContextualObject+Module"};
        static void Describe(Description<Module>& type);

        bool Applies(Type currentType, Socket* socket) const;
        bool Refresh(Draggable* draggable, Type currentType, Socket* socket);  // whether it applies
        void Refresh(Draggable* draggable, bool active);
        bool IsShown() const;
        void ActActive(bool firstTime, const Component& at) const;

        Type type = Type::Default;
        Array<Ref<Component>> target = None;      // shown or enabled; a transform stands for its object
        Array<Ref<SocketTag>> socketTags = None;  // none: any socket will do
        RawConditions::Block conditions;          // only stored
        Ref<Collider2D> draggableCollider;        // that the draggable has meanwhile
        Ref<AudioClip> audio;
        FrameworkEvent<> events;
    };

    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.DraggableContextualObject"};
    static void Describe(Description<DraggableContextualObject>& type);
    void OnFirstFrame() override;

    void RefreshModules(Module::Type currentType, Socket* socket);
    Module* GetDefault();

    Array<Module> modules;  // the last one that applies is the current one

protected:
    void OnPointerDrag(const DragInputData&) override;
    void OnPointerUp(const UpInputData&) override;
    void OnDroppedInAir() override { RefreshModules(Module::Type::InAir, nullptr); }
    void OnSocketEnter(Socket* socket, const ZoneEventData&, const DraggableEventData&) override;
    void OnSocketStay(Socket* socket, const ZoneEventData& stay, const DraggableEventData& drag) override;
    void OnSocketExit(Socket* socket, const ZoneEventData&, const DraggableEventData&) override;
    void OnSocketReceiving(Socket* socket) override { RefreshModules(Module::Type::InSocket, socket); }
    void OnSocketRemove(Socket*) override;
    void OnGroundPlaced(PlacementCollider*) override { RefreshModules(Module::Type::OnFloor, nullptr); }
    void OnGroundDropped(const Collision2D&) override { RefreshModules(Module::Type::OnFloor, nullptr); }

private:
    void Show(Module& module);

    Module* currentModule = nullptr;
    Ref<Socket> over;  // whose look it has
    bool isDragged = false, firstAct = true;
};

template <>
inline constexpr auto EnumerationOf<DraggableContextualObject::Module::Type> = Enumeration(
    {"Extensions", "Framework.Extensions.DraggableContextualObject+Module+Type"},
    {{"Default", 0}, {"InHand", 1}, {"OverSocket", 2}, {"InSocket", 3}, {"OnFloor", 4}, {"InAir", 5}});
