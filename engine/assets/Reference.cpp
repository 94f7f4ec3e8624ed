/*
 * Splits a written reference into its parts and picks the object or component that fits the wanted
 * type.
 */
#include "engine/assets/Reference.h"

#include <charconv>

#include "engine/objects/Component.h"
#include "engine/types/Types.h"

// The parts are views into the given text, which must outlive them. "Table/Lamp#Light[1]" gives
// "Table/Lamp", "Light" and 1; without a bracket index stays 0.
Reference::Reference(std::string_view text) : object(text.substr(0, text.find('#'))) {
    if (object.size() == text.size()) return;
    component = text.substr(object.size() + 1);
    std::size_t bracket = component.find('[');
    if (bracket == component.npos) return;
    std::from_chars(component.data() + bracket + 1, component.data() + component.size(), index);
    component = component.substr(0, bracket);
}

Object& Reference::In(Object& found, const Type& wanted) const {
    // Without a component name the object itself comes first, and its component of the wanted type
    // second.
    if (component.empty() && found.GetType().Offers(wanted)) return found;
    const Type* type = component.empty() ? &wanted : Types::Find(component);
    auto* gameObject = As<GameObject>(&found);
    Component* part = gameObject && type ? gameObject->GetComponent(*type, index) : nullptr;
    if (part && part->GetType().Offers(wanted)) return *part;
    std::string missing(wanted.name.Simple());
    if (!component.empty()) missing = std::string(component) + " that is a " + missing;
    throw std::invalid_argument(found.Describe() + " has no " + missing);
}
