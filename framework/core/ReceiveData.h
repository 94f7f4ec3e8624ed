#pragma once
#include "engine/math/AnimationCurve.h"
#include "engine/objects/Transform.h"

class AudioClip;
class Collider2D;
class Draggable;

// How things snap into a socket. Every receive works on a copy, which listeners may change.
struct ReceiveData {
    static constexpr TypeName Stored{"Core", "Framework.Core.Sockets.Socket+ReceiveData"};
    static void Describe(Description<ReceiveData>& type);

    enum class SnapAxisMode {
        None = 0,
        PivotToSocket = 10,
        BaseToSocket = 20,
        AlignToSocket = 30,
        AlignToCollider = 40,
        InsideCollider = 50
    };

    ReceiveData Duplicate() const;  // all but the sound; the volume is a share of the socket's own

    // Where the pivot belongs, seen from the point that the socket snaps to.
    Vector2 GetSnappingOffset(const Draggable& thing, const Collider2D* receiving) const;
    static bool NeedsCollider(SnapAxisMode mode) {
        return mode == SnapAxisMode::AlignToCollider || mode == SnapAxisMode::InsideCollider;
    }

    Ref<Transform> snapTransform;
    SnapAxisMode snapAxisX = SnapAxisMode::None, snapAxisY = SnapAxisMode::None;
    bool snapAxisOptionX = false, snapAxisOptionY = false;  // stay inside the collider that is aligned to
    float percentX = 0, percentY = 0;
    Vector2 snapOffset;
    float snapDuration = 0.1f;
    bool snapRotation = false;
    AnimationCurve easeCurve = AnimationCurve::EaseInOut(0, 0, 1, 1);
    Ref<AudioClip> receiveSound;
    float receiveVolume = 1;
};

template <>
inline constexpr auto EnumerationOf<ReceiveData::SnapAxisMode> =
    Enumeration({"Core", "Framework.Core.Sockets.Socket+ReceiveData+SnapAxisMode"}, {{"None", 0},
                                                                                     {"PivotToSocket", 10},
                                                                                     {"BaseToSocket", 20},
                                                                                     {"AlignToSocket", 30},
                                                                                     {"AlignToCollider", 40},
                                                                                     {"InsideCollider", 50}});
