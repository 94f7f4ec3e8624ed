#pragma once
#include "engine/drawing/SortingLayers.h"
#include "engine/objects/Component.h"

// Draws its object and all below it as one: nothing else comes between them.
class DrawnAsOne : public Component, public Sorted {
public:
    static void Describe(Description<DrawnAsOne>& type) { type.Extends<Component>(); }
    ~DrawnAsOne() override;
    void OnEnabled() override;
    void OnDisabled() override;
};

class SortingGroup final : public DrawnAsOne {
public:
    static void Describe(Description<SortingGroup>& type);
};
