/*
 * Declares an asset that keeps a hierarchy as a flat array of modules, and a component that refers
 * to such an asset. Modules name their parent in text and don't point to it, so the array itself
 * has no nesting.
 */
#pragma once
#include "engine/assets/DataAsset.h"
#include "engine/objects/Component.h"

// A hierarchy of objects, described in texts. Only stored.
class StructureData : public DataAsset {
public:
    // One component of a module, kept as two texts: its type and its json.
    struct ComponentModule {
        static constexpr TypeName Stored{"Extensions", "Framework.Extensions.StructureData+ComponentModule"};
        static void Describe(Description<ComponentModule>& type);
        Text type = None, json = None;
    };
    struct Module {
        static constexpr TypeName Stored{"Extensions", "Framework.Extensions.StructureData+Module"};
        static void Describe(Description<Module>& type);
        Text name = None, parent = None;
        int sibling = 0;
        Vector3 position;
        // All zeros is not the identity rotation, which has a w of 1, so a module that was not
        // filled in holds no real rotation.
        Quaternion rotation{0, 0, 0, 0};
        Vector3 scale;
        bool active = false;
        int layer = 0;
        Text tag = None;
        Array<ComponentModule> comps = None;
    };

    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.StructureData"};
    static void Describe(Description<StructureData>& type);

    bool includeRoot = false;
    Array<Module> modules = None;
};

class StructureBase : public Component {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.StructureBase"};
    static void Describe(Description<StructureBase>& type);

    int version = 0;
    Ref<StructureData> data;
};
