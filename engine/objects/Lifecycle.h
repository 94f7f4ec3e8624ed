#pragma once
#include "engine/objects/Component.h"

// Calls the hooks of components, each at its place in the frame and in the object's life.
class Lifecycle {
public:
    static void FirstFrames();
    static void Update();
    static void LateUpdate();
    static void Pause();
    static void Resume();
    static void Focus(bool hasFocus);

    // Rises when a component comes that wants to hear of triggers. Only for those does physics look for them.
    static inline int triggerListeners = 0;

private:
    friend class Component;
    friend class GameObject;
    friend class Scene;
    friend class Transform;
    friend class HooksHeld;

    static void Added(Component& component);
    static void Refresh(GameObject& top);  // after it, or something above it, was switched on or off
    static bool ShouldChange(const GameObject& top);
    static std::vector<GameObject*> Switch(GameObject& top);
    static void Refresh(Component& component);
    static void ChildrenChanged(Transform* parent);
    static void Wake(const std::vector<GameObject*>& objects);
    static void WakeHeld();

    class Callers;
    static Callers updating, lateUpdating;
};

// While one lives, no object wakes. What is loaded is filled first, and then wakes as a whole:
// parents before children.
class HooksHeld {
public:
    HooksHeld();
    ~HooksHeld();
    HooksHeld(const HooksHeld&) = delete;
};
