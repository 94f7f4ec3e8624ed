#include "engine/drawing/Brush.h"

Flat Brush::ToPicture(const Affine& matrix) const {
    return {toPicture.Axis(matrix.x), toPicture.Axis(matrix.y), toPicture * matrix.translation};
}

std::span<Vertex> Brush::Add(Texture2D* texture, std::size_t count,
                             std::span<const std::uint16_t> triangles) {
    if (texture != current) Begin(texture);
    int first = static_cast<int>(vertices.size());
    for (int index : triangles) indices.push_back(first + index);
    vertices.resize(first + count);
    return std::span(vertices).subspan(first);
}

void Brush::CutAt(std::optional<HalfPlane> newEdge) {
    CutTriangles();
    edge = newEdge;
    firstUncut = indices.size();
}

// A rectangle is cut as a whole: one that stands upright stays one, with no crack along its diagonal. What
// remains has one corner more at most.
void Brush::CutTriangles() {
    if (!edge) return;
    const std::vector<int> whole(indices.begin() + static_cast<std::ptrdiff_t>(firstUncut), indices.end());
    indices.resize(firstUncut);
    for (std::size_t i = 0; i < whole.size();) {
        std::vector<int> corners(&whole[i], &whole[i] + 3), kept;
        i += 3;
        if (i < whole.size() && whole[i] == corners[0] && whole[i + 1] == corners[2]) {
            corners.push_back(whole[i + 2]);
            i += 3;
        }
        for (std::size_t side = 0; side < corners.size(); ++side) {
            const int corner = corners[side], next = corners[(side + 1) % corners.size()];
            const Vertex from = vertices[corner], to = vertices[next];
            const float here = edge->At(from.position), there = edge->At(to.position);
            if (here >= 0) kept.push_back(corner);
            if ((here >= 0) == (there >= 0)) continue;
            const float share = here / (here - there);
            kept.push_back(static_cast<int>(vertices.size()));
            vertices.push_back(
                {Lerp(from.position, to.position, share), from.color, Lerp(from.uv, to.uv, share)});
        }
        for (std::size_t last = 2; last < kept.size(); ++last)
            indices.insert(indices.end(), {kept[0], kept[last - 1], kept[last]});
    }
    firstUncut = indices.size();
}

void Brush::Begin(Texture2D* texture) {
    End();
    const OnDevice next = texture ? Device::Upload(*texture) : OnDevice();
    if (next.texture != place.texture) Flush();
    current = texture;
    place = next;
    firstVertex = vertices.size();
    firstIndex = indices.size();
}

void Brush::End() {
    CutTriangles();
    if (current && !place.texture) {  // it can't be shown now
        vertices.resize(firstVertex);
        indices.resize(firstIndex);
        firstUncut = firstIndex;
    }
    for (Vertex& vertex : std::span(vertices).subspan(firstVertex))
        vertex.uv = place.part.Min() + vertex.uv * place.part.Size();
}

constexpr float Upright = 0.001f;  // pixels: what was cut is hardly ever exact

// Without a graphics device, SDL draws upright rectangles well and large triangles badly. It knows a
// rectangle by the diagonal that falls from left to right. One whose picture lies on its side must not pass
// for such: SDL would set it upright. And it cuts the fractions off places and sizes, so neighbours meet only
// at whole pixels.
void Brush::TurnDiagonals() {
    SDL_RendererInfo info{};
    SDL_GetRendererInfo(Device::Get(), &info);
    const bool hasDevice = !(info.flags & SDL_RENDERER_SOFTWARE);
    for (std::size_t i = 0; i + 6 <= indices.size(); i += 3) {
        int* corner = &indices[i];
        if (corner[3] != corner[0] || corner[4] != corner[2]) continue;
        Vector2 diagonal = vertices[corner[2]].position - vertices[corner[0]].position;
        const Vector2 side = vertices[corner[1]].position - vertices[corner[0]].position,
                      part = vertices[corner[1]].uv - vertices[corner[0]].uv;
        if (!hasDevice && std::min(std::abs(side.x), std::abs(side.y)) < Upright)
            for (const int vertex : {corner[0], corner[1], corner[2], corner[5]}) {
                Vector2& place = vertices[vertex].position;
                place = {std::round(place.x), std::round(place.y)};
            }
        const bool liesOnSide =
            (std::abs(side.x) > std::abs(side.y)) != (std::abs(part.x) > std::abs(part.y));
        if ((diagonal.x * diagonal.y < 0) != liesOnSide) {
            const int a = corner[0], b = corner[1], c = corner[2], d = corner[5];
            std::ranges::copy(std::array{b, c, d, b, d, a}, corner);
        }
        i += 3;
    }
}

void Brush::Flush() {
    // Far beyond any picture SDL's own arithmetic breaks down, and a damaged save can place things anywhere.
    static constexpr float Farthest = 30'000;
    auto within = [](float at) { return std::max(-Farthest, std::min(Farthest, at)); };  // no number: also
    for (Vertex& vertex : vertices) vertex.position = {within(vertex.position.x), within(vertex.position.y)};
    TurnDiagonals();
    if (!vertices.empty())
        SDL_RenderGeometryRaw(Device::Get(), place.texture, &vertices[0].position.x, sizeof(Vertex),
                              reinterpret_cast<SDL_Color*>(&vertices[0].color), sizeof(Vertex),
                              &vertices[0].uv.x, sizeof(Vertex), static_cast<int>(vertices.size()),
                              indices.data(), static_cast<int>(indices.size()), sizeof(int));
    vertices.clear();
    indices.clear();
    firstUncut = 0;
}
