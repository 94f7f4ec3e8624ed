/*
 * Draws a text as textured quads, aligned within its rectangle. Paint has the text written into a
 * picture at a multiple of its shown size, then divides the measures by the same factor to get
 * back to panel units. The picture is kept in a mutable member, since Paint is const.
 */
#include "engine/ui/TextBox.h"

#include "engine/drawing/Brush.h"

// Multiplies the font size and the line width alike, so lines break as they would at the shown
// size: size 32 in a width of 100 is written as 64 in 200.
constexpr int Detail = 2;  // written that much larger than it is shown: fine screens show it

void TextBox::Describe(Description<TextBox>& type) {
    type.Extends<Graphic>()
        .SceneOnly("text", &TextBox::text)
        .SceneOnly("font", &TextBox::font)
        .SceneOnly("fontSize", &TextBox::fontSize)
        .SceneOnly("lineSpacing", &TextBox::lineSpacing)
        .SceneOnly("fontStyle", &TextBox::fontStyle)
        .SceneOnly("alignment", &TextBox::alignment);
}

void TextBox::Paint(Brush& brush) const {
    const Rect rect = GetRect();
    // Three anchors to a row: value 5 is column 2, row 1, so right and halfway up. The column is
    // also passed on as a TextAlignment, whose values must be numbered the same way.
    const int column = static_cast<int>(alignment) % 3, row = static_cast<int>(alignment) / 3;
    picture.Write({.text = text,
                   .font = font,
                   .size = fontSize * Detail,
                   .style = fontStyle,
                   .alignment = static_cast<TextAlignment>(column),
                   .lineSpacing = lineSpacing,
                   .isRich = false,
                   .width = static_cast<int>(rect.width) * Detail});
    const Vector2 size = picture.GetSize() / Detail, free = rect.Size() - size;
    // Divided as floats, since 1 / 2 in integers would lose the middle. Row 0 is the top and
    // heights grow upwards, hence the 1 minus: with {60, 40} free, column 1 and row 0 shift the
    // text by {30, 40}.
    const Vector2 corner = rect.Min() + free * Vector2{column / 2.f, 1 - row / 2.f};
    for (const TextPicture::Piece& piece : picture.GetPieces()) {
        std::array<Vertex, 4> corners;
        // The same corner serves twice: divided by Detail it is a place on the panel, divided by
        // the picture's size it is a share of the texture from 0 to 1.
        for (int i = 0; i < 4; ++i)
            corners[i] = {corner + piece.area.Corner(i) / Detail, color,
                          piece.area.Corner(i) / picture.GetSize()};
        Fill(brush, picture.GetTexture(), corners);
    }
}
