#pragma once
#include "engine/drawing/SpriteRenderer.h"

// Makes a draggable as large as its picture, whatever that is drawn like: it stands on the picture's lower
// edge, with an outline and a shadow of the same width.
class FitToPicture : public Component {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.FitToPicture"};
    static void Describe(Description<FitToPicture>& type);
    void OnCreated() override;

    Ref<SpriteRenderer> picture, shadow;
};
