#pragma once
#include "engine/drawing/TextMesh.h"
#include "engine/math/RectOffset.h"
#include "engine/objects/RectTransform.h"

// Puts the children of a panel's object in a row, a column or a grid, as their siblings' order tells. Each
// keeps its size, unless a layout element on it says another. All layouts are renewed before each frame is
// drawn.
class Layout : public Component {
public:
    static constexpr TypeName Stored{"Engine", "Engine.Layout"};
    static void Describe(Description<Layout>& type);
    void OnEnabled() override;
    void OnDisabled() override;

    void Arrange();
    static void ArrangeAll();  // at once: who reads positions in mid-frame may want it

    int columns = 0;  // 1 makes a column, 0 a row
    RectOffset padding;
    Vector2 spacing;
    TextAnchor childAlignment =
        TextAnchor::UpperLeft;                   // of all within the rectangle, and of each in its cell
    bool fitsWidth = false, fitsHeight = false;  // the rectangle itself grows and shrinks with them
};

// What a layout heeds of a child.
class LayoutElement : public Component {
public:
    static constexpr TypeName Stored{"Engine", "Engine.LayoutElement"};
    static void Describe(Description<LayoutElement>& type);

    float preferredWidth = -1, preferredHeight = -1;  // below 0: its own
};
