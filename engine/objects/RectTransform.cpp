/*
 * Keeps two views of a rectangle in step: the described anchors, pivot and offsets, and the local
 * position and size that follow from them. Lay works out the second from the first, downwards
 * through the children.
 */
#include "engine/objects/RectTransform.h"

void RectTransform::Describe(Description<RectTransform>& type) {
    type.Extends<Transform>()
        .SceneOnly("anchorMin", &RectTransform::anchorMin)
        .SceneOnly("anchorMax", &RectTransform::anchorMax)
        .SceneOnly("pivot", &RectTransform::pivot)
        .SceneOnly("sizeDelta", &RectTransform::sizeDelta)
        .SceneOnly("anchoredPosition", &RectTransform::anchoredPosition);
}

void RectTransform::OnAfterDeserialize() {
    Lay();
    Transform::OnAfterDeserialize();
}

void RectTransform::SetLocalPosition(Vector3 position) {
    // Chosen so that Lay arrives at this same position.
    anchoredPosition = Vector2(position) - GetAnchorPoint();
    Transform::SetLocalPosition(position);
}

// Moving one corner leaves the other where it is.
void RectTransform::SetOffsetMin(Vector2 offset) {
    Vector2 growth = GetOffsetMin() - offset;
    // With pivot 0.5 and growth 10, the pivot moves by -5 and the size grows by 10, so the far
    // corner stays.
    anchoredPosition -= growth * (Vector2{1, 1} - pivot);
    SetSizeDelta(sizeDelta + growth);
}
void RectTransform::SetOffsetMax(Vector2 offset) {
    Vector2 growth = offset - GetOffsetMax();
    anchoredPosition += growth * pivot;
    SetSizeDelta(sizeDelta + growth);
}

// The point that the pivot is measured from, as the parent sees it.
Vector2 RectTransform::GetAnchorPoint() const {
    auto* frame = As<RectTransform>(GetParent());
    if (!frame) return {};
    Rect rect = frame->GetRect();
    return rect.Min() + (anchorMin + (anchorMax - anchorMin) * pivot) * rect.Size();
}

void RectTransform::Lay() {
    auto* frame = As<RectTransform>(GetParent());
    // Anchors 0 and 1 with a sizeDelta of -20 in a frame of 100 give 80.
    size = sizeDelta + (frame ? (anchorMax - anchorMin) * frame->size : Vector2{});
    // The base version, as the own one would change anchoredPosition.
    Transform::SetLocalPosition({GetAnchorPoint() + anchoredPosition, GetLocalPosition().z});
    for (Transform* child : GetChildren()) child->Lay();
}
