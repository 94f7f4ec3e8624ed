/*
 * Holds a capsule's size and the axis it lies along; a setter that changes either has the shape
 * traced anew.
 */
#pragma once
#include "engine/physics/Collider2D.h"

/* The table below pairs these names with their numbers, so the order here must keep matching it. */
enum class CapsuleDirection : std::int32_t { Vertical, Horizontal };
template <>
inline constexpr auto EnumerationOf<CapsuleDirection> = Enumeration({"Engine", "Engine.CapsuleDirection"},
                                                                    {{"Vertical", 0}, {"Horizontal", 1}});

class CapsuleCollider2D : public Collider2D {
public:
    static void Describe(Description<CapsuleCollider2D>& type);

    Vector2 GetSize() const { return size; }
    void SetSize(Vector2 newSize) { Set(size, newSize); }
    void SetDirection(CapsuleDirection newDirection) { Set(direction, newDirection); }

protected:
    void Trace(const Affine& matrix, std::vector<Convex>& pieces) const override;

private:
    Vector2 size{0.5f, 1};
    CapsuleDirection direction = CapsuleDirection::Vertical;
};
