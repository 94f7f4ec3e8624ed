#pragma once
#include "engine/objects/Scene.h"

// A scene that is opened when it is needed. Files mention it by its name.
class RuntimeSceneReference {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.RuntimeSceneReference"};
    static void Describe(Description<RuntimeSceneReference>& type) {
        type.Saved("_sceneName", &RuntimeSceneReference::sceneName)
            .Saved("_scenePath", &RuntimeSceneReference::scenePath);
    }
    static void FromShort(WrittenValue& value);

    const std::string& GetSceneName() const { return sceneName; }
    const std::string& GetScenePath() const { return scenePath; }
    bool IsAssigned() const { return !sceneName.empty(); }
    Scene* Find() const;  // none when it isn't open

private:
    Text sceneName, scenePath;
};
