/*
 * Turns changes of active flags into hook calls, and runs the hooks of each frame. Refresh of an
 * object compares its flag with what it should be, Switch flips it for the branch, and Wake calls
 * OnCreated on all components before any OnEnabled. What is on then waits among the newcomers
 * until FirstFrames starts it and enters it in the lists behind Update and LateUpdate. While hooks
 * are held, objects due to wake are only noted, and WakeHeld handles them together. Hooks may
 * destroy anything, hence the Refs that are tested before use.
 */
#include "engine/objects/Lifecycle.h"

#include <unordered_set>
#include <utility>

#include "engine/Log.h"
#include "engine/objects/Scene.h"
#include "engine/objects/Transform.h"
#include "engine/time/Routine.h"

namespace {

// Components of equal order count as equal, so the stable sorts below leave them in the order in
// which they came.
bool ComesFirst(const Component* a, const Component* b) {
    return a->GetType().Details().creationOrder < b->GetType().Details().creationOrder;
}

// Counts the HooksHeld that live, as they may be nested.
int held = 0;
std::vector<Ref<GameObject>> heldObjects;
std::vector<Ref<Component>> newcomers;  // on, but still before their first frame

template <class... Arguments>
void CallAll(std::uint32_t kind, void (Component::*hook)(Arguments...), Arguments... arguments) {
    // The list of open scenes is copied, as a hook may open or close one.
    for (Scene* scene : std::vector(Scene::GetOpen()))
        for (GameObject* root : scene->GetRoots())
            for (const Ref<Component> component : root->GetComponentsInChildren<Component>())
                if (component && component->Has(kind))
                    Guarded(component, [&] { (component->*hook)(arguments...); });
}

}  // namespace

// The components that want one of the hooks of every frame. Each knows its slot, so leaving costs nothing.
class Lifecycle::Callers {
public:
    Callers(std::uint32_t hook, int Component::*slot) : hook(hook), slot(slot) {}

    void Add(Component& component) {
        // Adding twice does no harm: a slot of 0 or more means that it is in the list already.
        if (!component.Has(hook) || component.*slot >= 0) return;
        component.*slot = static_cast<int>(list.size());
        // Gaps at the end are skipped to find the last real entry. After orders 0 and 5, another 5
        // keeps the list sorted, while a 3 makes Tidy sort it.
        auto last = std::ranges::find_if(list.rbegin(), list.rend(), std::identity());
        isSorted = isSorted && (last == list.rend() || !ComesFirst(&component, *last));
        list.push_back(&component);
    }
    void Remove(Component& component) {
        if (component.*slot < 0) return;
        // Only emptied, not erased: the slots of the others stay right, and a Call that is under
        // way keeps its place.
        list[component.*slot] = nullptr;
        component.*slot = -1;
        hasGaps = true;
    }
    void Call(void (Component::*method)()) {
        Tidy();
        std::size_t count = list.size();  // those who come meanwhile wait for the next frame
        // By index, since a hook may add to the list and so move its memory.
        for (std::size_t i = 0; i < count; ++i)
            if (Component* component = list[i]) Guarded(component, [&] { (component->*method)(); });
    }

private:
    void Tidy() {
        if (!hasGaps && isSorted) return;
        // The gaps must go before sorting, as ComesFirst reads every entry.
        std::erase(list, nullptr);
        if (!isSorted) std::ranges::stable_sort(list, ComesFirst);
        // From [A, gap, C] comes [A, C], so the slot of C falls from 2 to 1.
        for (std::size_t i = 0; i < list.size(); ++i) list[i]->*slot = static_cast<int>(i);
        hasGaps = false;
        isSorted = true;
    }

    std::uint32_t hook;
    int Component::*slot;
    std::vector<Component*> list;
    bool hasGaps = false, isSorted = true;
};

Lifecycle::Callers Lifecycle::updating{Hooks::Update, &Component::updateSlot};
Lifecycle::Callers Lifecycle::lateUpdating{Hooks::LateUpdate, &Component::lateUpdateSlot};

void Lifecycle::Added(Component& component) {
    if (component.Has(Hooks::Trigger)) ++triggerListeners;
    GameObject& object = component.GetGameObject();
    if (!object.activeInHierarchy) return;
    if (held) {
        // Several components added in a row to one object note it just once.
        if (heldObjects.empty() || heldObjects.back() != &object) heldObjects.push_back(&object);
    } else {
        // Wake goes through the whole object, but passes over components that are created and on
        // already.
        Wake({&object});
    }
}

void Lifecycle::Refresh(GameObject& top) {
    if (!ShouldChange(top)) return;
    // Only waking is put off; switching off takes effect at once, even while hooks are held.
    if (held && !top.activeInHierarchy) {
        heldObjects.push_back(&top);
        return;
    }
    std::vector<GameObject*> changed = Switch(top);
    if (top.activeInHierarchy) return Wake(changed);
    std::vector<Ref<Component>> components;
    for (GameObject* object : changed)
        components.insert(components.end(), object->components.begin(), object->components.end());
    for (const Ref<Component>& component : components)
        if (component) Refresh(*component);
    Routines::EndOrphans();
}

bool Lifecycle::ShouldChange(const GameObject& top) {
    const GameObject* parent = top.GetParent();
    // A root depends on its scene being open, all others on their parent.
    bool isOn = top.active && (parent ? parent->activeInHierarchy : top.scene->isOpen);
    return isOn != top.activeInHierarchy;
}

// The flags of all below it change before any hook is called: none sees a hierarchy that is half on.
std::vector<GameObject*> Lifecycle::Switch(GameObject& top) {
    bool isOn = !top.activeInHierarchy;
    std::vector<GameObject*> changed;
    auto visit = [&](auto& visit, GameObject& object) -> void {
        // A child that is off itself stays off with all below it. The top is exempt, because
        // SetActive(false) has cleared its own flag before this runs.
        if (&object != &top && !object.active) return;
        object.activeInHierarchy = isOn;
        object.deactivations += !isOn;
        changed.push_back(&object);
        for (Transform* child : object.transform->GetChildren()) visit(visit, child->GetGameObject());
    };
    visit(visit, top);
    return changed;
}

void Lifecycle::Refresh(Component& component) {
    // Nothing is enabled before its OnCreated was called.
    bool isOn = component.isCreated && component.IsActiveAndEnabled();
    if (isOn == component.isOn) return;
    // Set before the hook, so that a Refresh from within it sees the new state and doesn't call
    // the hook again.
    component.isOn = isOn;
    if (!isOn) {
        updating.Remove(component);
        lateUpdating.Remove(component);
        Guarded(&component, [&] { component.OnDisabled(); });
        return;
    }
    Guarded(&component, [&] { component.OnEnabled(); });
    // OnEnabled may have switched it off again.
    if (!component.isOn) return;
    // Its first frame comes once in its life; when enabled again later, it goes straight back to
    // the lists.
    if (component.isStarted) {
        updating.Add(component);
        lateUpdating.Add(component);
    } else {
        newcomers.push_back(&component);
    }
}

void Lifecycle::ChildrenChanged(Transform* parent) {
    if (!parent) return;
    const std::vector<Component*>& components = parent->GetGameObject().components;
    // Spares the copy below where no component listens.
    if (std::ranges::none_of(components, [](auto* c) { return c->Has(Hooks::ChildrenChanged); })) return;
    for (const Ref<Component> component : std::vector(components))
        if (component && component->Has(Hooks::ChildrenChanged) && component->isOn)
            Guarded(component, [&] { component->OnChildrenChanged(); });
}

void Lifecycle::Wake(const std::vector<GameObject*>& objects) {
    std::vector<Component*> ordered;
    for (GameObject* object : objects)
        if (object->activeInHierarchy)
            ordered.insert(ordered.end(), object->components.begin(), object->components.end());
    if (!std::ranges::is_sorted(ordered, ComesFirst)) std::ranges::stable_sort(ordered, ComesFirst);
    std::vector<Ref<Component>> components(ordered.begin(), ordered.end());  // a hook may destroy others
    for (const Ref<Component>& component : components) {
        // Tested for each one anew, as an earlier OnCreated may have switched its object off. It
        // is then created when the object next wakes.
        if (!component || component->isCreated || !component->gameObject->activeInHierarchy) continue;
        component->isCreated = true;
        Guarded(component, [&] { component->OnCreated(); });
    }
    for (const Ref<Component>& component : components)
        if (component) Refresh(*component);
}

void Lifecycle::WakeHeld() {
    // The list is emptied before any hook runs, so that hooks can hold and note objects anew.
    std::vector<Ref<GameObject>> waiting = std::exchange(heldObjects, {});
    // Asked again, since flags may have changed since it was noted. Switch also reaches children
    // made below a held object, which were never noted themselves.
    for (GameObject* object : waiting)
        if (object && ShouldChange(*object)) Switch(*object);
    // Parents before children, whatever the order in which they were made.
    std::vector<GameObject*> ordered;
    std::unordered_set<GameObject*> tops;
    for (GameObject* top : waiting) {
        if (!top) continue;
        while (GameObject* parent = top->GetParent()) top = parent;
        // Each root is collected once, however many objects below it waited. What was awake before
        // is collected too, and Wake passes over it.
        if (tops.insert(top).second) top->Collect(ordered, false);
    }
    Wake(ordered);
}

void Lifecycle::FirstFrames() {
    for (std::size_t i = 0; i < newcomers.size(); ++i) {  // a first frame may bring more newcomers
        // A copy, because the hook may make the list grow and move.
        Ref<Component> component = newcomers[i];
        // Switched off and on before its first frame, a component stands here twice; isStarted
        // stops the second.
        if (!component || !component->isOn || component->isStarted) continue;
        component->isStarted = true;
        Guarded(component, [&] { component->OnFirstFrame(); });
        if (!component || !component->isOn) continue;
        updating.Add(*component);
        lateUpdating.Add(*component);
    }
    newcomers.clear();
}

void Lifecycle::Update() { updating.Call(&Component::OnUpdate); }
void Lifecycle::LateUpdate() { lateUpdating.Call(&Component::OnLateUpdate); }
void Lifecycle::Pause() { CallAll(Hooks::Pause, &Component::OnApplicationPaused); }
void Lifecycle::Resume() { CallAll(Hooks::Pause, &Component::OnApplicationResumed); }
void Lifecycle::Focus(bool hasFocus) { CallAll(Hooks::Focus, &Component::OnApplicationFocus, hasFocus); }

HooksHeld::HooksHeld() { ++held; }
HooksHeld::~HooksHeld() {
    // Only the end of the outermost one wakes what waited.
    if (--held == 0) Lifecycle::WakeHeld();
}
