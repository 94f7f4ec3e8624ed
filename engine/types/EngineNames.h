/*
 * Forward-declares the engine's classes and gives each a NameOf, so that code can name a type
 * without including its header. One list drives this: it hands its entries to whatever TYPE means
 * where the list is used, and TYPE is undefined again right after. Two structs follow by hand.
 */
#pragma once
#include "engine/types/TypeName.h"

// The engine's own types as saves and scene files know them. Files depend on these names: never change one.
// clang-format off
#define FOR_EACH_ENGINE_TYPE(TYPE)                                                                          \
    TYPE(Object) TYPE(GameObject) TYPE(Component) TYPE(Transform) TYPE(RectTransform) TYPE(Scene)           \
    TYPE(DataAsset) TYPE(AnimationCurve) TYPE(RectOffset)                                                   \
    TYPE(Rigidbody2D) TYPE(PhysicsMaterial2D) TYPE(Effector2D) TYPE(AreaEffector2D) TYPE(SurfaceEffector2D) \
    TYPE(Collider2D) TYPE(BoxCollider2D) TYPE(CircleCollider2D) TYPE(CapsuleCollider2D)                     \
    TYPE(EdgeCollider2D) TYPE(PolygonCollider2D) TYPE(Joint2D) TYPE(AnchoredJoint2D)                        \
    TYPE(DistanceJoint2D) TYPE(HingeJoint2D) TYPE(TargetJoint2D)                                            \
    TYPE(Texture) TYPE(Texture2D) TYPE(RenderTexture) TYPE(Sprite) TYPE(Shader) TYPE(Material) TYPE(Font)   \
    TYPE(Camera) TYPE(Renderer) TYPE(SpriteRenderer) TYPE(SpriteMask) TYPE(MeshRenderer)                    \
    TYPE(LineRenderer) TYPE(TextMesh) TYPE(SortingGroup)                                                    \
    TYPE(AudioClip) TYPE(AudioSource) TYPE(AudioMixerGroup)                                                 \
    TYPE(Animator) TYPE(RuntimeAnimatorController) TYPE(TextAsset)
// clang-format on

#define TYPE(name) \
    class name;    \
    template <>    \
    inline constexpr TypeName NameOf<name>{"Engine", "Engine." #name};
// TYPE(Sprite) becomes a declaration of class Sprite and a NameOf<Sprite> with "Engine.Sprite".
// The stored name is spelled from the C++ name, so renaming an entry would change it too.
FOR_EACH_ENGINE_TYPE(TYPE)
#undef TYPE

struct Keyframe;
struct LayerMask;
// Keyframe and LayerMask cannot join the list: TYPE declares a class and passes no third argument.
template <>
inline constexpr TypeName NameOf<Keyframe>{"Engine", "Engine.Keyframe", true};
template <>
inline constexpr TypeName NameOf<LayerMask>{"Engine", "Engine.LayerMask", true};
