#pragma once
#include "engine/drawing/SortingLayers.h"
#include "engine/objects/Component.h"

// Draws its object and all below it as one: nothing else comes between them.
class SortingGroup : public Component, public Sorted {
public:
    static void Describe(Description<SortingGroup>& type);
    ~SortingGroup() override;
    void OnEnabled() override;
    void OnDisabled() override;
};
