#pragma once
#include "engine/physics/Collider2D.h"

// Names for the colliders of an object.
class MultiColliderData : public Component {
public:
    struct Module {
        static constexpr TypeName Stored{"Extensions", "Framework.Extensions.MultiColliderData+Module"};
        static void Describe(Description<Module>& type);

        Text name = None;
        Ref<Collider2D> collider;
    };

    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.MultiColliderData"};
    static void Describe(Description<MultiColliderData>& type);

    Text GetNameByCollider(Collider2D* collider) const;
    Collider2D* GetColliderByName(const Text& name,
                                  bool strict) const;  // or a part of it, in any case

    Array<Module> colliders;
};
