#pragma once
#include "engine/math/Rect.h"
#include "engine/objects/Transform.h"

// The place of a thing on a panel: a rectangle tied to its parent's. Its corners keep their distance from the
// anchors, which are shares of the parent's width and height. Adding one to an object takes the place of its
// plain transform.
class RectTransform : public Transform {
public:
    static void Describe(Description<RectTransform>& type);
    void OnAfterDeserialize();
    void SetLocalPosition(Vector3 position) override;

    Rect GetRect() const { return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y}; }  // from the pivot
    void SetSize(Vector2 newSize) { SetSizeDelta(sizeDelta + newSize - size); }  // whatever the anchors

    // All are views of the one rectangle: what is set last holds.
    Vector2 GetAnchorMin() const { return anchorMin; }
    Vector2 GetAnchorMax() const { return anchorMax; }
    Vector2 GetPivot() const { return pivot; }
    Vector2 GetSizeDelta() const { return sizeDelta; }                // beyond the space between the anchors
    Vector2 GetAnchoredPosition() const { return anchoredPosition; }  // of the pivot
    Vector2 GetOffsetMin() const { return anchoredPosition - sizeDelta * pivot; }  // of its lower left corner
    Vector2 GetOffsetMax() const { return GetOffsetMin() + sizeDelta; }
    void SetAnchorMin(Vector2 anchor) { Set(anchorMin, anchor); }
    void SetAnchorMax(Vector2 anchor) { Set(anchorMax, anchor); }
    void SetPivot(Vector2 newPivot) { Set(pivot, newPivot); }
    void SetSizeDelta(Vector2 delta) { Set(sizeDelta, delta); }
    void SetAnchoredPosition(Vector2 position) { Set(anchoredPosition, position); }
    void SetOffsetMin(Vector2 offset);
    void SetOffsetMax(Vector2 offset);

protected:
    void Lay() override;

private:
    void Set(Vector2& field, Vector2 value) {
        if (field == value) return;
        field = value;
        Lay();
    }
    Vector2 GetAnchorPoint() const;

    Vector2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f}, pivot{0.5f, 0.5f};
    Vector2 sizeDelta{100, 100}, anchoredPosition;
    Vector2 size = sizeDelta;
};
