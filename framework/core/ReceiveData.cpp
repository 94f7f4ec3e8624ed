/*
 * Works out where a thing comes to rest in a socket, one axis at a time. GetSnappingOffset
 * measures the thing and the receiving collider, then the mode of each axis picks a formula, and
 * snapOffset is added at the end. The results are offsets of the pivot from snapTransform, so
 * returning `way` leaves that axis as it is.
 */
#include "framework/core/ReceiveData.h"

#include "engine/physics/CircleCollider2D.h"
#include "engine/sound/AudioClip.h"
#include "framework/core/Draggable.h"

void ReceiveData::Describe(Description<ReceiveData>& type) {
    type.Saved("snapTransform", &ReceiveData::snapTransform)
        .Saved("snapAxisX", &ReceiveData::snapAxisX)
        .Saved("snapAxisY", &ReceiveData::snapAxisY)
        .Saved("snapAxisOptionX", &ReceiveData::snapAxisOptionX)
        .Saved("snapAxisOptionY", &ReceiveData::snapAxisOptionY)
        .Saved("percentX", &ReceiveData::percentX)
        .Saved("percentY", &ReceiveData::percentY)
        .Saved("snapOffset", &ReceiveData::snapOffset)
        .Saved("snapDuration", &ReceiveData::snapDuration)
        .Saved("snapRotation", &ReceiveData::snapRotation)
        .Saved("easeCurve", &ReceiveData::easeCurve)
        .Saved("receiveSound", &ReceiveData::receiveSound)
        .Saved("receiveVolume", &ReceiveData::receiveVolume);
}

ReceiveData ReceiveData::Duplicate() const {
    ReceiveData copy = *this;
    copy.receiveSound = nullptr;
    copy.receiveVolume = 1;
    return copy;
}

Vector2 ReceiveData::GetSnappingOffset(const Draggable& thing, const Collider2D* receiving) const {
    using enum SnapAxisMode;
    const Rect body = thing.GetBodyBounds();
    const Vector2 position = thing.GetTransform().GetPosition();
    // snapTransform must be set by now; Socket::OnCreated puts the socket's own transform there
    // when it is empty.
    const Vector2 way = position - Vector2(snapTransform->GetPosition());
    const Vector2 pivot = position - body.Center(), half = body.Size() / 2;
    const Collider2D* support = thing.supportCollider;
    // From the base of the support up to the pivot: a support 2 tall whose centre is 0.5 above the
    // pivot gives 1 - 0.5 = 0.5.
    const Vector2 baseToPivot = support ? support->GetBounds().Size() / 2 - support->GetOffset() : Vector2{};
    const Vector2 room = receiving ? receiving->GetBounds().Size() / 2 : Vector2{};
    const Vector2 middle = receiving ? receiving->GetOffset() : Vector2{};
    const bool isRound = dynamic_cast<const CircleCollider2D*>(receiving);

    const auto along = [&](float Vector2::*axis, SnapAxisMode mode, float percent, bool staysInside) {
        if (!receiving && NeedsCollider(mode)) return way.*axis;
        const float margin = room.*axis - half.*axis, inner = pivot.*axis + middle.*axis;
        const float free = std::max(margin, 0.f);  // what is too wide comes into the middle
        // For room 3 and half 1 the margin is 2. Percent 0 gives -2, which is subtracted below and
        // puts the middle of the thing 2 to the right of the snap point or above it; percent 1
        // puts it as far the other way.
        float aligned = Lerp(-margin, margin, percent);
        switch (mode) {
            case PivotToSocket:
                return 0.f;
            case BaseToSocket:
                return baseToPivot.*axis;
            case AlignToSocket:
                return pivot.*axis - Lerp(-half.*axis, half.*axis, percent);
            case AlignToCollider:
                // Matters only for a thing larger than the collider. Room 1, half 3 and percent 0
                // give -2 instead of 2, so it covers -1 to 5 rather than -5 to 1.
                if (staysInside && percent < 0.5f) aligned = std::min(aligned, margin);
                if (staysInside && percent > 0.5f) aligned = std::max(aligned, -margin);
                return pivot.*axis - aligned;
            case InsideCollider:
                // Half the width serves as the radius. Inside it the pivot stays; outside, the
                // thing comes back along the same direction as far as its size leaves room.
                if (isRound && way.Length() < room.x) return way.*axis;
                if (isRound) return pivot.*axis + way.Normalized().*axis * free;
                return std::clamp(way.*axis, inner - free, inner + free);
            default:
                return way.*axis;
        }
    };
    Vector2 offset{along(&Vector2::x, snapAxisX, percentX, snapAxisOptionX),
                   along(&Vector2::y, snapAxisY, percentY, snapAxisOptionY)};
    if (snapAxisX != None) offset.x += snapOffset.x;
    if (snapAxisY != None) offset.y += snapOffset.y;
    return offset;
}
