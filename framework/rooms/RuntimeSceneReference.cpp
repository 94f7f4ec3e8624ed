/*
 * Expands a bare scene name into name and path, and finds the scene by that path among the open
 * ones.
 */
#include "framework/rooms/RuntimeSceneReference.h"

#include <algorithm>

#include "engine/assets/WrittenValue.h"

// "kitchen"
void RuntimeSceneReference::FromShort(WrittenValue& value) {
    // "kitchen" gets the path "scenes/kitchen.json"; other kinds stay as they are.
    if (value.Is(WrittenValue::Kind::Text))
        value = WrittenValue::Record(
            {{"_sceneName", value}, {"_scenePath", WrittenValue("scenes/" + value.text + ".json")}});
}

Scene* RuntimeSceneReference::Find() const {
    if (scenePath.empty()) throw std::logic_error("Scene was not assigned!!");
    auto found = std::ranges::find(Scene::GetOpen(), scenePath, &Scene::GetPath);
    return found == Scene::GetOpen().end() ? nullptr : *found;
}
