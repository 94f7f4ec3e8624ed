#pragma once
#include "engine/Log.h"
#include "engine/objects/Component.h"
#include "engine/objects/Scene.h"

// Lets an object outlive its scene, with all that it hangs on.
inline void Survive(GameObject& object) {
    GameObject* top = &object;
    while (top->GetParent()) top = top->GetParent();
    Scene::Lasting().Take(*top);
}

// A service: one component of its kind, which everybody finds, from the loader's scene until the app ends.
template <class T>
class BaseManager : public Component {
public:
    void OnCreated() override {
        Survive(GetGameObject());
        if (!Instance) Instance = static_cast<T*>(this);
    }

    virtual void Initialize() {
        const std::string name(GetType().name.Simple());
        IsInitialized = false;
        Tag = "### " + name + ": ";
        Log::Info("### Initializing: " + name);
    }

    static inline Ref<T> Instance;
    bool IsInitialized = false;
    std::string Tag;  // what its lines in the log begin with
};
