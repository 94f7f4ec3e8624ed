#pragma once
#include "engine/math/Rect.h"
#include "engine/objects/Object.h"

class Texture2D;

// A picture as it stands in the world: a part of a texture, its size and the point it hangs on.
class Sprite final : public Object {
public:
    static void Describe(Description<Sprite>& type);
    void OnAfterDeserialize();

    // The pivot is a share of the rectangle, from its lower left corner. The border is what stays unstretched
    // when the sprite is drawn sliced: left, bottom, right, top, in texels.
    static Sprite* Make(Texture2D& texture);  // all of it, hanging on its middle
    static Sprite* Make(Texture2D& texture, Rect rectangle, Vector2 pivot = {0.5f, 0.5f},
                        float pixelsPerUnit = 100, Vector4 border = {});

    Texture2D* GetTexture() const;
    Rect GetRectangle() const { return rectangle; }                // in texels
    Vector2 GetPivot() const { return pivot * rectangle.Size(); }  // in texels from the rectangle's corner
    float GetPixelsPerUnit() const { return pixelsPerUnit; }
    Vector4 GetBorder() const { return border; }

    // The mesh: the whole rectangle, unless an outline (in texels from the rectangle's corner) was set.
    // Vertices are in world units around the pivot.
    const std::vector<Vector2>& GetVertices() const { return vertices; }
    const std::vector<Vector2>& GetUVs() const { return uvs; }  // the same, as shares of the texture
    const std::vector<std::uint16_t>& GetTriangles() const { return triangles; }
    Rect GetBounds() const { return bounds; }
    Vector2 ToUV(Vector2 texel) const;  // from the rectangle's corner
    void SetOutline(std::vector<Vector2> texels, std::vector<std::uint16_t> triangles);

private:
    Ref<Texture2D> texture;
    Rect rectangle;
    Vector2 pivot{0.5f, 0.5f};
    float pixelsPerUnit = 100;
    Vector4 border;

    std::vector<Vector2> vertices, uvs;
    std::vector<std::uint16_t> triangles;
    Rect bounds;
};
