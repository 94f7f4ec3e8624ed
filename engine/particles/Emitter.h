#pragma once
#include <array>

#include "engine/types/Description.h"

// Triangles around an object's own place.
struct Mesh {
    std::vector<Vector2> vertices;
    std::vector<std::uint16_t> triangles;
};

enum class EmitterShape : std::int32_t { Sphere = 0, Cone = 1, Donut = 2, Mesh = 6 };  // saved
enum class MeshEmission : std::int32_t { Vertex, Edge, Triangle };                     // saved

template <>
inline constexpr auto EnumerationOf<EmitterShape> =
    Enumeration({"Engine", "Engine.EmitterShape"}, {{"Sphere", 0}, {"Cone", 1}, {"Donut", 2}, {"Mesh", 6}});
template <>
inline constexpr auto EnumerationOf<MeshEmission> =
    Enumeration({"Engine", "Engine.MeshEmission"}, {{"Vertex", 0}, {"Edge", 1}, {"Triangle", 2}});

// Where particles begin and which way they fly, as seen in a flat world.
struct Emitter {
    static constexpr TypeName Stored{"Engine", "Engine.Emitter"};
    static void Describe(Description<Emitter>& type);

    struct Start {
        Vector2 position, direction;
    };
    Start Pick() const;  // another one each time

    EmitterShape shape = EmitterShape::Sphere;  // a cone opens upwards
    float radius = 1;
    float radiusThickness = 1;  // the share that is filled, from the rim inwards
    float donutRadius = 0.2f;   // of the ring itself
    float arc = 360;            // of a sphere or donut, from the right and to the left round
    float angle = 25;           // of a cone, to either side

    void SetMesh(const Mesh& newMesh);
    MeshEmission meshEmission = MeshEmission::Triangle;

private:
    std::array<Vector2, 3> GetTriangle(std::size_t index) const;
    Vector2 PickFromMesh() const;

    Mesh mesh;
    std::vector<float> areas;  // of the triangles, each with all before it
};
