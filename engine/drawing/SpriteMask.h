#pragma once
#include "engine/drawing/Outline.h"
#include "engine/drawing/SortingLayers.h"
#include "engine/drawing/Sprite.h"
#include "engine/objects/Component.h"

class Brush;
class Renderer;
struct Vertex;

// Shows, or hides, what lies under its sprite, for sprites that heed masks. Within a sorting group it works
// on that group alone.
class SpriteMask : public Component {
public:
    static void Describe(Description<SpriteMask>& type);
    void OnEnabled() override;
    void OnDisabled() override;

    // All that work on a renderer, as they lie in the picture.
    static std::vector<Outline> GetOutlines(const Renderer& renderer, const Brush& brush);

    Ref<Sprite> sprite;
    float alphaCutoff = 0.2f;
    bool isCustomRangeActive = false;  // works on what is sorted from back to front, both included
    int frontSortingLayerID = SortingLayers::GetID("Default"), frontSortingOrder = 0;
    int backSortingLayerID = SortingLayers::GetID("Default"), backSortingOrder = 0;

private:
    bool WorksOn(const Renderer& renderer) const;
    const std::vector<Outline>& GetOwnOutlines() const;

    mutable std::vector<Outline> traced;
    mutable Ref<Sprite> tracedSprite;
    mutable float tracedCutoff = 0;
};

// Adds the part of a four-cornered picture that lies inside the masks, or outside.
void AddMasked(Brush& brush, Texture2D* texture, std::span<const Vertex, 4> corners,
               const std::vector<Outline>& masks, bool inside);
