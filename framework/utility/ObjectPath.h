#pragma once
#include "engine/types/Description.h"

// An asset by its path, for those who don't want it loaded along with them.
struct ObjectPath {
    static constexpr TypeName Stored{"FrameworkUtility", "Framework.Utility.ObjectPath"};
    static void Describe(Description<ObjectPath>& type) { type.Saved("_objectPath", &ObjectPath::Path); }
    static void FromShort(WrittenValue& value);

    bool IsAssigned() const { return !Path.empty(); }

    Text Path;
};
