#pragma once
#include <optional>
#include <span>

#include "engine/drawing/Device.h"
#include "engine/math/Affine.h"

struct Vertex {
    Vector2 position;
    Color32 color;
    Vector2 uv;  // a share of the texture, from its lower left corner
};

// Where x and y of the flat world end up in a picture.
struct Flat {
    Vector2 x, y, origin;
    Vector2 operator*(Vector2 point) const { return x * point.x + y * point.y + origin; }
};

// One side of a line through a picture. Values are 0 on the line and rise with the distance from it.
struct HalfPlane {
    Vector2 slope;
    float start = 0;
    float At(Vector2 point) const { return slope.Dot(point) + start; }
};

// Gathers triangles for the device and hands them over in few calls: one for each run of one SDL texture.
class Brush {
public:
    static constexpr std::uint16_t Quad[] = {0, 1, 2, 0, 2, 3};

    Brush(const Affine& toPicture, float height) : toPicture(toPicture), height(height) {}
    ~Brush() {
        End();
        Flush();
    }
    Brush(const Brush&) = delete;

    Flat ToPicture(const Affine& matrix) const;
    float GetHeight() const { return height; }  // of the picture, in pixels

    // The vertices are to be filled in, before anything else is added. Three indices make a triangle.
    std::span<Vertex> Add(Texture2D* texture, std::size_t count, std::span<const std::uint16_t> triangles);

    // Of what is added from now on, only the part on this side of a line is drawn; all of it without one.
    void CutAt(std::optional<HalfPlane> newEdge);

private:
    void CutTriangles();
    void Begin(Texture2D* texture);
    void End();
    void TurnDiagonals();
    void Flush();

    Affine toPicture;
    float height;
    Texture2D* current = nullptr;
    std::optional<HalfPlane> edge;
    std::size_t firstUncut = 0;                   // index
    OnDevice place;                               // of the current texture
    std::size_t firstVertex = 0, firstIndex = 0;  // that it was given
    // Their memory serves frame after frame; there is one brush at a time.
    static inline std::vector<Vertex> vertices;
    static inline std::vector<int> indices;
};
