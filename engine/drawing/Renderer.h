#pragma once
#include "engine/drawing/SortingLayers.h"
#include "engine/objects/Component.h"

class Brush;

// What makes an object visible.
class Renderer : public Component, public Sorted {
public:
    static void Describe(Description<Renderer>& type);
    ~Renderer() override;
    void OnEnabled() override;
    void OnDisabled() override;

    virtual Rect GetBounds() const = 0;  // what it covers in the world
    virtual void Draw(Brush& brush) const = 0;
    virtual float GetDepth() const;  // larger is farther away

protected:
    Rect ToWorld(Rect local) const;  // all that it covers once it is turned
};
