#pragma once
#include "engine/assets/DataAsset.h"

struct LayerSettings {
    static constexpr TypeName Stored{"Engine", "Engine.LayerSettings"};
    static void Describe(Description<LayerSettings>& type);

    int number = 0;  // saves keep it
    Text name;
    Array<Text> ignores;  // layers that it never collides with
};

// What holds for the whole project. It is in force as soon as assets/settings.json is loaded.
class ProjectSettings : public DataAsset {
public:
    static constexpr TypeName Stored{"Engine", "Engine.ProjectSettings"};
    static void Describe(Description<ProjectSettings>& type);
    void OnAfterDeserialize();

    Array<Text> scenes;  // the first one starts
    Text version = "0.0.0";  // of the app
    Array<LayerSettings> layers;
};
