#pragma once
#include "engine/objects/Component.h"

// Stands for another object, or any other value, that is only known when it is asked for.
class DynamicEventParameter : public Component {
public:
    static constexpr TypeName Stored{"FrameworkUtility", "Framework.Utility.DynamicEventParameter"};
    static void Describe(Description<DynamicEventParameter>& type) { type.Extends<Component>(); }

    virtual Value GetObject() = 0;
    virtual const Type* GetObjectType() = 0;  // of what GetObject gives; none when that can't be told
};
