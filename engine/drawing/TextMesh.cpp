/*
 * Places a written text in the world and draws it piece by piece. GetLocalBounds has the picture
 * written and works out its place from the anchor; Draw starts from these bounds and maps each
 * piece of the texture into them.
 */
#include "engine/drawing/TextMesh.h"

#include "engine/drawing/Brush.h"
#include "engine/objects/Transform.h"

void TextMesh::Describe(Description<TextMesh>& type) {
    type.Extends<Component>()
        .Saved({"text", 1}, &TextMesh::text)
        .Saved({"offsetZ", 2}, &TextMesh::offsetZ)
        .Saved({"characterSize", 3}, &TextMesh::characterSize)
        .Saved({"lineSpacing", 4}, &TextMesh::lineSpacing)
        .Saved({"anchor", 5}, &TextMesh::anchor)
        .Saved({"alignment", 6}, &TextMesh::alignment)
        .Saved({"tabSize", 7}, &TextMesh::tabSize)
        .Saved({"fontSize", 8}, &TextMesh::fontSize)
        .Saved({"fontStyle", 9}, &TextMesh::fontStyle)
        .Saved({"richText", 10}, &TextMesh::richText)
        .Saved({"font", 11}, &TextMesh::font)
        .Saved({"color", 12}, &TextMesh::color);
}

Rect TextMesh::GetLocalBounds() const {
    picture.Write({text, font, fontSize, fontStyle, alignment, lineSpacing, tabSize, richText});
    Vector2 size = picture.GetSize() * (characterSize / 10);
    // The anchors run in rows of three from the top. LowerCenter is 7, so column 1 and row 2: the
    // text starts half its width to the left and at height 0. UpperLeft hangs a full height below.
    int column = static_cast<int>(anchor) % 3, row = static_cast<int>(anchor) / 3;
    return {-size.x * column / 2, size.y * (row - 2) / 2, size.x, size.y};
}

void TextMesh::Draw(Brush& brush, Color tint) const {
    // Must come first, since it also brings the picture up to date.
    Rect bounds = GetLocalBounds();
    Flat place = brush.ToPicture(GetTransform().GetMatrix());
    for (const TextPicture::Piece& piece : picture.GetPieces()) {
        // A colour from a tag replaces the text's own, but still fades with its alpha.
        Color shade = piece.color ? *piece.color * Color{1, 1, 1, color.a} : color;
        Vertex* vertex = brush.Add(picture.GetTexture(), 4, Brush::Quad).data();
        Vector2 low = piece.area.Min() / picture.GetSize(), high = piece.area.Max() / picture.GetSize();
        for (Vector2 uv : {low, {high.x, low.y}, high, {low.x, high.y}})
            *vertex++ = {place * (bounds.Min() + uv * bounds.Size()), shade * tint, uv};
    }
}
