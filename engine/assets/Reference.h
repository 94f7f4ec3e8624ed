#pragma once
#include <string_view>

#include "engine/objects/Object.h"

// How files mention objects: "Table/Lamp", "Table/Lamp#Light" for a component on it, "#Light[1]" for the
// second one beside the component that says so. An asset's path may stand in place of the names.
struct Reference {
    explicit Reference(std::string_view text);

    // The component that is meant, or the object itself where that fits. Throws when nothing does.
    Object& In(Object& found, const Type& wanted) const;

    std::string_view object, component;
    int index = 0;
};
