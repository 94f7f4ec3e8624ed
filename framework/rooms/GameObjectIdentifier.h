#pragma once
#include "engine/objects/Component.h"

// A mark on an object, and no more.
class GameObjectIdentifier : public Component {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.GameObjectIdentifier"};
    static void Describe(Description<GameObjectIdentifier>& type) { type.Extends<Component>(); }
};
