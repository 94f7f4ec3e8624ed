#pragma once
#include "framework/events/FrameworkEventListener.h"
#include "framework/rooms/StaticReference.h"
#include "framework/utility/SerializableType.h"
#include "framework/wiring/ModuleHierarchyExplorer.h"

// A component of the target, of what the way through the hierarchy leads to, or of the game's managers.
class DynamicGetComponent : public DynamicEventParameter {
public:
    enum class GetComponentInType { Self, Parent, Children, Runner };

    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.DynamicGetComponent"};
    static void Describe(Description<DynamicGetComponent>& type);
    void OnFirstFrame() override;
    Value GetObject() override;
    const Type* GetObjectType() override { return serializableType; }
    void SetTarget(Transform* newTarget) { target = newTarget; }
    bool ShouldShow(const Type& type) const;  // whether it can find such things

    Ref<Transform> target;  // its own, when nothing else is said
    Array<ModuleHierarchyExplorer> hierarchyExplorers;
    GetComponentInType getComponentIn = GetComponentInType::Self;
    SerializableType serializableType;
};

// What another method returns.
class DynamicGetObject : public DynamicEventParameter {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.DynamicGetObject"};
    static void Describe(Description<DynamicGetObject>& type);
    Value GetObject() override;
    const Type* GetObjectType() override;

    FrameworkEventListener objectProvider;
};

// An object of any scene, known by the key of its static reference.
struct CrossSceneReference : Keyed {
    static constexpr TypeName Stored{"FrameworkUtility", "CrossSceneReference"};
    static void Describe(Description<CrossSceneReference>& type);
    CrossSceneReference() { serializedGuid = {}; }
    GameObject* Find() const;
};

class DynamicGetReference : public DynamicEventParameter {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.DynamicGetReference"};
    static void Describe(Description<DynamicGetReference>& type);
    Value GetObject() override;
    const Type* GetObjectType() override { return serializableType; }

    CrossSceneReference crossSceneReference;
    SerializableType serializableType;
};

template <>
inline constexpr auto EnumerationOf<DynamicGetComponent::GetComponentInType> =
    Enumeration({"Extensions", "Framework.Extensions.DynamicGetComponent+GetComponentInType"},
                {{"Self", 0}, {"Parent", 1}, {"Children", 2}, {"Runner", 3}});
