/*
 * Describes the settings' fields and puts them into force after loading: the version goes to
 * Application, the names and collisions to Layers.
 */
#include "engine/assets/ProjectSettings.h"

#include "engine/device/Application.h"
#include "engine/physics/Layers.h"

void LayerSettings::Describe(Description<LayerSettings>& type) {
    type.SceneOnly("number", &LayerSettings::number)
        .SceneOnly("name", &LayerSettings::name)
        .SceneOnly("ignores", &LayerSettings::ignores);
}

void ProjectSettings::Describe(Description<ProjectSettings>& type) {
    type.Extends<DataAsset>()
        .SceneOnly("scenes", &ProjectSettings::scenes)
        .SceneOnly("version", &ProjectSettings::version)
        .SceneOnly("layers", &ProjectSettings::layers);
}

void ProjectSettings::OnAfterDeserialize() {
    Application::SetVersion(version);
    for (const LayerSettings& layer : layers) Layers::SetName(layer.number, layer.name);
    // A second pass, because ignores mentions layers by name, and such a name may belong to a
    // layer further down the list.
    for (const LayerSettings& layer : layers)
        for (const Text& other : layer.ignores) Layers::SetCollide(layer.number, Layers::Get(other), false);
}
