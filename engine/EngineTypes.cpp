#include "engine/Engine.h"
#include "engine/assets/DataAsset.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/SortingGroup.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/math/AnimationCurve.h"
#include "engine/math/LayerMask.h"
#include "engine/objects/Scene.h"
#include "engine/objects/Transform.h"
#include "engine/types/Types.h"

// clang-format off
void Engine::RegisterTypes() {
    Types::Register<
        GameObject,
        Transform,
        Scene,
        DataAsset,
        Texture2D,
        RenderTexture,
        Sprite,
        Shader,
        Material,
        SpriteRenderer,
        SortingGroup,
        Camera,
        AnimationCurve,
        LayerMask
        >();
}
