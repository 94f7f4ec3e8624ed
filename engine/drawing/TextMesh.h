/*
 * Declares a text component that keeps its settings and a picture made from them. The picture is
 * brought up to date when bounds are asked for or the text is drawn, so settings may be changed
 * freely in between.
 */
#pragma once
#include "engine/drawing/TextPicture.h"
#include "engine/objects/Component.h"

class Brush;

// The order matters: GetLocalBounds divides the value by 3 for the row and takes the remainder for
// the column.
enum class TextAnchor : std::int32_t {
    UpperLeft,
    UpperCenter,
    UpperRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    LowerLeft,
    LowerCenter,
    LowerRight
};
template <>
inline constexpr auto EnumerationOf<TextAnchor> = Enumeration({"Engine", "Engine.TextAnchor"},
                                                              {{"UpperLeft", 0},
                                                               {"UpperCenter", 1},
                                                               {"UpperRight", 2},
                                                               {"MiddleLeft", 3},
                                                               {"MiddleCenter", 4},
                                                               {"MiddleRight", 5},
                                                               {"LowerLeft", 6},
                                                               {"LowerCenter", 7},
                                                               {"LowerRight", 8}});

// A text in the world. The mesh renderer on its object draws it.
class TextMesh : public Component {
public:
    static void Describe(Description<TextMesh>& type);

    // In the object's own units, before its transform. An empty text has no size.
    Rect GetLocalBounds() const;
    void Draw(Brush& brush, Color tint) const;

    Text text;
    float offsetZ = 0;
    float characterSize = 1;  // ten pixels of the font make so many units
    float lineSpacing = 1, tabSize = 4;
    TextAnchor anchor = TextAnchor::UpperLeft;
    TextAlignment alignment = TextAlignment::Left;
    // In pixels; 0 or less takes the usual size.
    int fontSize = 0;
    FontStyle fontStyle = FontStyle::Normal;
    bool richText = true;
    Ref<Font> font;
    Color color = Color::White();

private:
    // Mutable, since the const methods above rewrite it when a setting has changed.
    mutable TextPicture picture;
};
