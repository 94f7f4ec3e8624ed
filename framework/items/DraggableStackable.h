#pragma once
#include "framework/core/Draggable.h"

// Things of a kind that can be piled up. The top one can be lifted off; a lower one takes along what lies on
// it.
class DraggableStackable : public Component {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.DraggableStackable"};
    static void Describe(Description<DraggableStackable>& type);
    void OnCreated() override;
    void OnFirstFrame() override;

    DraggableStackable* GetItemInStack() const;
    std::vector<DraggableStackable*> GetStackbales() const;  // all that lie on it
    bool HasItemInStack() const { return GetItemInStack(); }

    void BuildStack();  // that the scene prepares
    void AddToStack(DraggableStackable& parent);
    bool ShouldGoIntoStack(const DraggableStackable& top) const;
    void TintSprite(Color color);
    void ResetTint();

    Ref<class KeyTag> KeyTag;  // the kind
    bool canStack = true, canStackOnTopOfThis = true;
    int stackLimit = -1;  // none; 0: never on a stack
    Ref<AudioClip> stackingSound;
    float stackHeightOffset = 0.3f, stackCollidersOffset = 0.1f;
    Color stackTopColor{0, 1, 0, 1};            // of what would take it
    Ref<GameObject> stack;                      // holds what lies on it
    List<Ref<DraggableStackable>> editorStack;  // the lowest first

private:
    void Draggable_OnZoneDrag(const ZoneEventData& stay, const DraggableEventData&);
    void Draggable_OnZoneExit(const ZoneEventData& stay, const DraggableEventData&);
    void Draggable_OnZoneDrop(const ZoneEventData& stay, const DraggableEventData&);
    void Draggable_DroppedInAir();
    void Draggable_PlacedOnGround(PlacementCollider*) { Draggable_DroppedInAir(); }  // behind it, as it seems
    bool ShouldBeReceivedBySocket(Socket*, const ZoneEventData*, const DraggableEventData* drag);
    void Handler_ReceivingBySocket(Socket* place);
    // Lifted: a mere tap changes nothing.
    void Draggable_OnPointerMoved(const DragInputData&) { LeaveStack(); }
    void Draggable_OnDestroyed(Draggable*) { LeaveStack(); }
    void DraggableStackableParent_OnDestroyed(Draggable* parent);
    void DraggableStackable_OnRespawned(Draggable*);
    void Join(DraggableStackable& parent);  // without a sound
    void LeaveStack();
    void ToggleChildrenSockets(bool enable);
    void ListenToParent(bool listens);

    Ref<Draggable> draggable;
    Ref<DraggableStackable> stackableParent;  // what it lies on
    bool inStack = false;                     // also when that one was left in another room
    Vector2 originalColliderOffset;
    int stackSize = 1;
    bool firstStart = true;
    std::vector<Ref<DraggableStackable>> tintedStackable;
    std::optional<Color> originalSpriteColor;  // while it is tinted
};
