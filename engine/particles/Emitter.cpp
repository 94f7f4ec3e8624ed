/*
 * Picks a random place and direction for a new particle, from a disc, a cone, a ring or a mesh. A
 * mesh needs SetMesh first: it stores running sums of the triangles' areas, and PickFromMesh
 * searches them so that larger triangles are picked more often.
 */
#include "engine/particles/Emitter.h"

#include <algorithm>
#include <cmath>

#include "engine/math/Random.h"

namespace {

Vector2 Towards(float degrees) { return {std::cos(degrees / Degrees), std::sin(degrees / Degrees)}; }

// Evenly over a disc: there is more room farther out.
float PickRadius(float radius, float thickness) {
    const float inner = 1 - std::clamp(thickness, 0.f, 1.f);
    // With a full disc of radius 2, a draw of 0.25 gives 1: a quarter of the picks fall in the
    // inner quarter of the area.
    return radius * std::sqrt(Random::Range(inner * inner, 1.f));
}

}  // namespace

void Emitter::Describe(Description<Emitter>& type) {
    type.SceneOnly("shape", &Emitter::shape)
        .SceneOnly("radius", &Emitter::radius)
        .SceneOnly("radiusThickness", &Emitter::radiusThickness)
        .SceneOnly("donutRadius", &Emitter::donutRadius)
        .SceneOnly("arc", &Emitter::arc)
        .SceneOnly("angle", &Emitter::angle)
        .SceneOnly("meshEmission", &Emitter::meshEmission);
}

Emitter::Start Emitter::Pick() const {
    if (shape == EmitterShape::Cone) {
        const float side = Random::Range(-1.f, 1.f);
        // At the right end, side 1 and an angle of 25 give 65 degrees, leaning outwards; the
        // middle flies straight up.
        return {{side * radius, 0}, Towards(90 - side * angle)};
    }
    if (shape == EmitterShape::Mesh) return {PickFromMesh(), Towards(Random::Range(0.f, 360.f))};
    const Vector2 outwards = Towards(Random::Range(0.f, arc));
    if (shape != EmitterShape::Donut) return {outwards * PickRadius(radius, radiusThickness), outwards};
    const Vector2 fromRing = Towards(Random::Range(0.f, 360.f));
    return {outwards * radius + fromRing * PickRadius(donutRadius, radiusThickness), fromRing};
}

void Emitter::SetMesh(const Mesh& newMesh) {
    mesh = newMesh;
    areas.clear();
    float sum = 0;
    for (std::size_t i = 0; i + 2 < mesh.triangles.size(); i += 3) {
        const auto [a, b, c] = GetTriangle(i / 3);
        // Twice the area, which serves as well since only shares count. Sums of 1 and 4 send a
        // draw of 2.5 to the second triangle.
        areas.push_back(sum += std::abs((b - a).Cross(c - a)));
    }
}

std::array<Vector2, 3> Emitter::GetTriangle(std::size_t index) const {
    auto corner = [&](int i) { return mesh.vertices.at(mesh.triangles[index * 3 + i]); };
    return {corner(0), corner(1), corner(2)};
}

Vector2 Emitter::PickFromMesh() const {
    if (meshEmission == MeshEmission::Vertex || areas.empty()) return Random::Pick(mesh.vertices);
    const auto found = std::ranges::lower_bound(areas, Random::Range(0.f, areas.back()));
    std::array<Vector2, 3> corners = GetTriangle(found - areas.begin());
    std::ranges::rotate(corners, corners.begin() + Random::Range(0, 3));
    const Vector2 onEdge = Lerp(corners[0], corners[1], Random::Value());
    // The root makes up for the room that grows away from corner 2.
    return meshEmission == MeshEmission::Edge ? onEdge : Lerp(corners[2], onEdge, std::sqrt(Random::Value()));
}
