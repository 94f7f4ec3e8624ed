#pragma once
#include "engine/objects/RectTransform.h"
#include "engine/ui/Pointers.h"

// A window onto something larger, its content, which the finger pushes. What lies outside is cut off.
// Drags that begin on a part of the content come here by themselves, unless that part wants them; then it may
// pass them on.
class ScrollView : public Component, public IPointerDrag {
public:
    static constexpr TypeName Stored{"Engine", "Engine.ScrollView"};
    static void Describe(Description<ScrollView>& type);
    void OnLateUpdate() override;
    void OnDisabled() override;
    void OnDragBegan(const Pointer& pointer) override;
    void OnDragged(const Pointer& pointer) override;
    void OnDragEnded(const Pointer& pointer) override;

    RectTransform& GetPlace() const { return static_cast<RectTransform&>(GetTransform()); }

    Ref<RectTransform> content;
    bool horizontal = true, vertical = true;
    float decelerationRate = 0.135f;  // the share of its speed that is left after a second

private:
    static constexpr int NoFinger = -1;

    Vector2 ToLocal(const Pointer& pointer) const;
    void Push(Vector2 way);

    int finger = NoFinger;
    Vector2 last, pushed, velocity;
};
