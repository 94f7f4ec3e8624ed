#include "engine/ui/Graphic.h"

void Graphic::Describe(Description<Graphic>& type) {
    type.Extends<Component>()
        .SceneOnly("color", &Graphic::color)
        .SceneOnly("raycastTarget", &Graphic::raycastTarget);
}
