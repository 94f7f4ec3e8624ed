/*
 * Finds objects at run time to serve as parameters of events. One getter looks for a component by
 * its saved type, around a target or among the managers; another calls a method and passes on its
 * result; a third goes by the key of a static reference. Where the type, place or object is
 * missing, the answer is an empty Value.
 */
#include "framework/wiring/DynamicGetters.h"

#include "engine/Log.h"
#include "framework/core/ManagerRunner.h"

namespace {

// Scenes can wire getters in a circle. One that is asked again for the answer it is looking for has none.
template <class Ask>
auto AskOnce(DynamicGetObject& getter, Ask ask) -> decltype(ask()) {
    // Each lambda is a type of its own and so gets its own list. Asking a getter for its type
    // while it looks for its object is therefore no circle.
    static std::vector<const DynamicGetObject*> asked;  // a list for each question
    // If A asks B and B asks A again, the second call to A ends here with an empty answer, and B
    // and the first A finish with that.
    if (std::ranges::count(asked, &getter)) {
        Log::Warning(getter.GetName() + " gets its object from itself", &getter);
        return {};
    }
    asked.push_back(&getter);
    // Inner calls have taken their entries off by then, so the last entry is this getter.
    struct End {
        ~End() { asked.pop_back(); }
    } end;  // also when the call fails
    return ask();
}

}  // namespace

void DynamicGetComponent::Describe(Description<DynamicGetComponent>& type) {
    type.Extends<DynamicEventParameter>()
        .Saved("target", &DynamicGetComponent::target)
        .Saved("hierarchyExplorers", &DynamicGetComponent::hierarchyExplorers)
        .Saved("getComponentIn", &DynamicGetComponent::getComponentIn)
        .Saved("serializableType", &DynamicGetComponent::serializableType)
        .Designers("SetTarget", &DynamicGetComponent::SetTarget);
}

void DynamicGetComponent::OnFirstFrame() {
    if (!target) target = &GetTransform();
}

Value DynamicGetComponent::GetObject() {
    const Type* type = serializableType;
    if (!type) return {};
    // Managers are looked up by type alone; target and the explorers play no part.
    if (getComponentIn == GetComponentInType::Runner) {
        ManagerRunner* runner = ManagerRunner::FindManagerRunner();
        return runner ? Value(static_cast<Object*>(runner->GetManager(type))) : Value();
    }
    Transform* place = ModuleHierarchyExplorer::GetTransform(hierarchyExplorers, target);
    if (!place) return {};
    if (getComponentIn == GetComponentInType::Children) {
        for (GameObject* object : place->GetGameObject().GetHierarchy(false))
            if (Component* found = object->GetComponent(*type)) return Value(static_cast<Object*>(found));
        return {};
    }
    // The place itself is looked at first. Self ends after this one pass, while Parent climbs
    // until something is found or the top is passed.
    do {
        if (Component* found = place->GetGameObject().GetComponent(*type))
            return Value(static_cast<Object*>(found));
        place = place->GetParent();
    } while (place && getComponentIn == GetComponentInType::Parent);
    return {};
}

bool DynamicGetComponent::ShouldShow(const Type& type) const {
    // Has to agree with GetObject, which asks the runner for managers and objects for components.
    return type.Is(getComponentIn == GetComponentInType::Runner ? TypeOf<ManagerBase>()
                                                                : TypeOf<Component>());
}

void DynamicGetObject::Describe(Description<DynamicGetObject>& type) {
    type.Extends<DynamicEventParameter>().Saved("objectProvider", &DynamicGetObject::objectProvider);
}

Value DynamicGetObject::GetObject() {
    return AskOnce(*this, [this] { return objectProvider.Invoke(); });
}
const Type* DynamicGetObject::GetObjectType() {
    return AskOnce(*this, [this] { return objectProvider.GetReturnType(); });
}

void CrossSceneReference::Describe(Description<CrossSceneReference>& type) {
    type.Saved("serializedGuid", &CrossSceneReference::serializedGuid);
}

GameObject* CrossSceneReference::Find() const {
    const StaticReference* reference = guid == Guid{} ? nullptr : StaticReference::Find(guid);
    return reference ? &reference->GetGameObject() : nullptr;
}

void DynamicGetReference::Describe(Description<DynamicGetReference>& type) {
    type.Extends<DynamicEventParameter>()
        .Saved({"crossSceneReference", 0x5e33149a}, &DynamicGetReference::crossSceneReference)
        .Saved("serializableType", &DynamicGetReference::serializableType);
}

Value DynamicGetReference::GetObject() {
    const GameObject* object = crossSceneReference.Find();
    const Type* type = serializableType;
    // Both the object and the type may be unknown, so both are tested before the component is
    // asked for.
    return object && type ? Value(static_cast<Object*>(object->GetComponent(*type))) : Value();
}
