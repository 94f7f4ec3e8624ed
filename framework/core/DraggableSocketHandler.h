/*
 * Ties socket tags to lists of effects and declares the handler that works with these entries.
 * Sockets reach it through the overrides of SocketHandlerBase, pointer input through Pressed,
 * Held, Dragged and Released, and the goal with its knowsGoal flag is state that outlasts a single
 * call. Snapping is left to a DraggableSnap member. The table at the end gives the effect types
 * their names and numbers.
 */
#pragma once
#include "framework/core/Draggable.h"
#include "framework/core/DraggableSnap.h"
#include "framework/core/Socket.h"

// Decides by the tags of a socket whether and how its draggable goes in, shows where it would land, and puts
// it there.
class DraggableSocketHandler : public SocketHandlerBase {
public:
    // One thing that is different in sockets with a certain tag.
    struct EffectModule {
        // The values are implicit, counted from Offset at 0, and the table below the class spells
        // out the same numbers, so both have to change together.
        enum class Type {
            Offset,
            Rotation,
            Scale,
            ReceiveDuration,
            SnapOverride,
            InstantSnap,
            DetectionRadius,
            DetectionOffset,
            ColliderSize,
            ColliderOffset,
            SupportOffset,
            IgnoreDetection
        };
        // The plus sign sets a nested type apart from the class around it, as .NET writes such
        // names.
        static constexpr TypeName Stored{"Core",
                                         "Framework.Core.Sockets.DraggableSocketHandler+EffectModule"};
        static void Describe(Description<EffectModule>& type);

        // Shared by all types of effect, so what the two numbers mean depends on the type beside
        // it.
        Vector2 value;
        Type type = Type::Offset;
        Ref<Transform> transform{};
    };

    struct TagData {
        static constexpr TypeName Stored{"Core", "Framework.Core.Sockets.DraggableSocketHandler+TagData"};
        static void Describe(Description<TagData>& type);
        // An empty result differs from a value of (0, 0), so a caller can tell a missing effect
        // from one that is set to zero.
        std::optional<Vector2> GetEffectValue(EffectModule::Type type) const;

        Ref<SocketTag> tag;
        Array<EffectModule> effects = None;
        bool hoverOnly = false;
        bool enabled = true;
    };

    static constexpr TypeName Stored{"Core", "Framework.Core.Sockets.DraggableSocketHandler"};
    static void Describe(Description<DraggableSocketHandler>& type);
    void OnCreated() override;
    void OnFirstFrame() override;

    // Both events are pointers here, while the hover calls below take references: the question can
    // also be put when nothing is being dragged.
    bool ShouldBeReceivedBySocket(Socket& socket, const ZoneEventData* stay,
                                  const DraggableEventData* drag) override;
    bool OnlyHoverAndDontReceive(Socket& socket) override;
    void OnOverSocketEnter(Socket& socket, const ZoneEventData& stay,
                           const DraggableEventData& drag) override;
    void OnOverSocketStay(Socket& socket, const ZoneEventData& stay, const DraggableEventData& drag) override;
    void OnOverSocketExit(Socket& socket, const ZoneEventData& stay, const DraggableEventData& drag) override;
    void ReceivedBySocket(Socket& socket, const ZoneEventData* stay, const ReceiveData& data) override;
    void RemovingFromSocket(Socket& socket) override;
    void RemovedFromSocket(Socket& socket, bool setNullParent) override;
    void DropInFront(Zone* zone) override;
    bool DiscardFromCurrentSocket() override;

    // The overloads give back the entry instead of a bool, so a caller can read its effects
    // without a second search. Test the pointer before use.
    const TagData* HasTag(const SocketTag* tag, bool includeDisabled) const;
    const TagData* HasTag(std::string_view name, bool exactComparison) const;
    const TagData* HasTag(const Array<Ref<SocketTag>>& any) const;
    void SetActiveTagData(SocketTag* tag, bool active);

    const Socket* GetGoal() const { return goal; }  // of all that it hovers over

    // Where the pivot belongs, seen from the point that the socket snaps to.
    Vector2 GetSnappingOffset(const ReceiveData& data, Collider2D* receiving, Socket* socket) const;

    Event<Transform*> onSnappedToSocket, onUnsnappedFromSocket;
    // Empty until somebody sets it, so it has to be tested before it is called.
    std::optional<Callback<Vector2(Socket*, Vector2)>> overrideSnappingOffset;
    // If a socket bears two listed tags, the order decides, so an entry for a special case belongs
    // before the general one.
    Array<TagData> tagData;  // the first that fits a socket counts

private:
    const TagData* TagDataFor(const Socket& socket) const;
    static Vector3 GetScaleOfHolder(const Socket& socket);
    bool FitsRestrictions(const Socket& socket, const std::vector<Collider2D*>& eligible,
                          const DraggableEventData* drag) const;
    // Without a stay there is nothing to hand to ShowPreview, which takes the event by reference.
    void SetGoal(Socket* socket, const ZoneEventData* stay = nullptr);
    void ShowPreview(Socket& socket, const ZoneEventData& stay);
    // The stay may be null, as in ReceivedBySocket, but the effects may not: an entry for the
    // socket has to be found first.
    Vector2 GetPlaceIn(Socket& socket, const ZoneEventData* stay, const ReceiveData& data,
                       const TagData& effects) const;  // seen from there
    void ReceivedBySocketEnd(Socket& socket, const ReceiveData& data);
    void ResizeColliders(const TagData& data, bool active);

    void CompletePreview() { snapper.CompleteReturn(); }

    void Pressed(const DownInputData&);
    // Marks the goal as out of date but leaves it in place, so GetGoal still returns the former
    // socket until another is set.
    void Held(const HoldInputData&) { knowsGoal = false; }
    void Dragged(const DragInputData&);
    void Released(const UpInputData&);
    bool LetRoomSlide() { return !washed; }
    // The arguments don't count: being in a socket is enough to rule out a placement.
    bool ShouldTryToDoPlacement(Vector2, int, bool) { return !InSocket(); }

    Ref<Draggable> draggable;
    bool allowSnapPreview = true;
    Ref<Socket> goal;        // that would get it now
    Ref<Socket> washed;      // or dried: of whoever is below the shower
    bool knowsGoal = false;  // in this frame
    DraggableSnap snapper;
    Array<SnapModule> snapModules;
    bool snapDisabled = false;  // from the arrival until it left the zone
    FrameworkEvent<> snappedToSocket, unsnappedFromSocket;
    // There is one set of originals for the whole handler, not one for each entry in tagData, so
    // it has room to remember the colliders from before just one change.
    Vector2 originalDraggableColliderSize, originalDraggableColliderOffset, originalSupportColliderOffset;
    bool originalColliderChanged = false, originalColliderIsCircle = false;

    Ref<Socket> pressedIn;  // until it leaves
    Vector3 seatPosition, seatScale;
    float seatAngle = 0;
};

// The specialization stands outside the class because the template has to be specialized at
// namespace scope. A type put into the middle of the enum shifts those after it: one added behind
// Scale would make ReceiveDuration 4, while this table still says 3. Adding at the end, with 12,
// leaves the existing numbers alone.
template <>
inline constexpr auto EnumerationOf<DraggableSocketHandler::EffectModule::Type> = Enumeration(
    {"Core", "Framework.Core.Sockets.DraggableSocketHandler+EffectModule+Type"}, {{"Offset", 0},
                                                                                  {"Rotation", 1},
                                                                                  {"Scale", 2},
                                                                                  {"ReceiveDuration", 3},
                                                                                  {"SnapOverride", 4},
                                                                                  {"InstantSnap", 5},
                                                                                  {"DetectionRadius", 6},
                                                                                  {"DetectionOffset", 7},
                                                                                  {"ColliderSize", 8},
                                                                                  {"ColliderOffset", 9},
                                                                                  {"SupportOffset", 10},
                                                                                  {"IgnoreDetection", 11}});
