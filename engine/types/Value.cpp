/*
 * Finds the type of a value's content, following an object's reference at the moment of asking,
 * and throws std::invalid_argument where an object is wanted but something else is held.
 */
#include "engine/types/Value.h"

#include <stdexcept>

#include "engine/objects/Object.h"

const Type* Value::GetType() const {
    if (auto* reference = std::any_cast<Ref<Object>>(&content)) {
        Object* object = *reference;
        return object ? &object->GetType() : nullptr;
    }
    return type;
}

// None becomes a null reference, not an error.
Ref<Object> Value::ToObject() const {
    if (!content.has_value()) return nullptr;
    if (auto* reference = std::any_cast<Ref<Object>>(&content)) return *reference;
    Misfit(TypeOf<Object>());
}

void Value::Misfit(const Type& wanted) const {
    const Type* own = GetType();
    throw std::invalid_argument((own ? std::string(own->name.full) : "Nothing") + " given where " +
                                std::string(wanted.name.full) + " is wanted");
}
