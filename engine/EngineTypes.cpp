/*
 * Hands the engine's own classes to the type registry in a single call. It has no state and makes
 * no objects. The long list of headers is there because each class in the call has to be known at
 * this point, and this way Engine.cpp, which has the rest of the class, can do without most of
 * them. Classes of the framework and of the content, such as Scales, don't belong here.
 */
#include "engine/Engine.h"
#include "engine/animation/Animator.h"
#include "engine/assets/ProjectSettings.h"
#include "engine/assets/TextAsset.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/LineRenderer.h"
#include "engine/drawing/MeshRenderer.h"
#include "engine/drawing/SortingGroup.h"
#include "engine/drawing/SpriteMask.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextMesh.h"
#include "engine/math/AnimationCurve.h"
#include "engine/math/LayerMask.h"
#include "engine/math/RectOffset.h"
#include "engine/objects/RectTransform.h"
#include "engine/objects/Scene.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/physics/BoxCollider2D.h"
#include "engine/physics/CapsuleCollider2D.h"
#include "engine/physics/CircleCollider2D.h"
#include "engine/physics/EdgeCollider2D.h"
#include "engine/physics/Effectors2D.h"
#include "engine/physics/HingeJoint2D.h"
#include "engine/physics/PolygonCollider2D.h"
#include "engine/sound/AudioSource.h"
#include "engine/types/Types.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/TextBox.h"

// clang-format off
void Engine::RegisterTypes() {
    // The names are template arguments, so the whole list is fixed when the program is built, and
    // a name that isn't declared stops the build. A new engine type needs its name here and its
    // header above, unless another header brings it in, as happens with Rigidbody2D. The last name
    // has no comma, since a template argument list may not end with one.
    Types::Register<
        GameObject,
        Transform,
        RectTransform,
        Scene,
        DataAsset,
        ProjectSettings,
        TextAsset,
        Texture2D,
        RenderTexture,
        Sprite,
        Shader,
        Material,
        SpriteRenderer,
        SpriteMask,
        LineRenderer,
        MeshRenderer,
        TextMesh,
        Font,
        SortingGroup,
        ParticleSystem,
        Camera,
        AnimationCurve,
        LayerMask,
        RectOffset,
        PhysicsMaterial2D,
        Rigidbody2D,
        BoxCollider2D,
        CircleCollider2D,
        CapsuleCollider2D,
        EdgeCollider2D,
        PolygonCollider2D,
        HingeJoint2D,
        DistanceJoint2D,
        TargetJoint2D,
        AreaEffector2D,
        SurfaceEffector2D,
        AudioClip,
        AudioMixerGroup,
        AudioSource,
        RuntimeAnimatorController,
        Animator,
        Canvas,
        Image,
        TextBox,
        Button,
        ClickWhenPulled,
        Layout,
        LayoutElement,
        ScrollView
        >();
}
