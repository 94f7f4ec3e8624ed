/*
 * Holds the one table of types in the program and fills it recursively: a type brings along its
 * element, its base and the types that its fields and method parameters mention. Each named type
 * is checked and numbered once, on entry. Contradictions throw std::logic_error, while Find
 * answers nullptr for what it doesn't know.
 */
#include "engine/types/Types.h"

#include <map>
#include <stdexcept>
#include <unordered_map>

#include "engine/objects/Object.h"

namespace {

// Holds bare pointers and views of names, so types and their names must live as long as the
// program.
struct Registry {
    std::vector<const Type*> types;
    std::unordered_map<std::int64_t, const Type*> byId;
    std::map<std::string_view, const Type*> byName;  // none where several share a simple name
};

// Created at the first call, so types can be registered during start in any order of files.
Registry& TheRegistry() {
    static Registry registry;
    return registry;
}

[[noreturn]] void Refuse(const Type& type, const std::string& why) {
    throw std::logic_error("Type " + std::string(type.name.full) + ": " + why);
}

void Check(const Type& type) {
    // Only the root, known by its name, may lack a base.
    if (type.kind == Kind::Object && !type.Base() && type.name.full != NameOf<Object>.full)
        Refuse(type, "its description names no base");
    // Ids are gathered over the whole chain of bases, since an object holds the fields of them
    // all.
    std::map<std::int32_t, std::string_view> ids;
    for (const Type* owner = &type; owner; owner = owner->Base())
        for (const Field& field : owner->Details().fields)
            if (auto [other, isNew] = ids.emplace(field.id, field.name);
                !isNew && field.keep != Keep::SceneOnly)
                Refuse(type, "fields " + std::string(field.name) + " and " + std::string(other->second) +
                                 " have one id");
}

}  // namespace

void Types::Add(const Type& type) {
    Registry& registry = TheRegistry();
    // Comes before the test for a name, because a composite has none: List<X> registers X and
    // nothing for the list.
    if (type.element) Add(*type.element);
    if (type.name.full.empty()) return;
    // Entering the type before the recursion below ends cycles: a record that mentions itself is
    // found as known and returns at once.
    auto [known, isNew] = registry.byId.emplace(type.name.Id(), &type);
    if (!isNew) {
        if (known->second != &type)
            Refuse(type, "has the identifier of " + std::string(known->second->name.full));
        return;
    }
    registry.types.push_back(&type);
    // Numbers start at 1, as the type is already in the list.
    type.number = static_cast<std::uint32_t>(registry.types.size());
    Check(type);
    registry.byName.emplace(type.name.full, &type);
    // "Engine.Button" is found as "Button" too. A second type with that simple name turns the
    // entry into nullptr, and it stays so for a third, so Find never picks one of several.
    if (type.name.Simple() != type.name.full)
        if (auto [other, first] = registry.byName.emplace(type.name.Simple(), &type); !first)
            other->second = nullptr;
    // What its fields and methods mention is known along with it: records and enumerations above all.
    if (type.Base()) Add(*type.Base());
    for (const Field& field : type.Details().fields) Add(*field.type);
    for (const Method& method : type.Details().methods)
        for (const Type* parameter : method.parameters) Add(*parameter);
}

const Type* Types::Find(std::int64_t id) {
    auto found = TheRegistry().byId.find(id);
    return found == TheRegistry().byId.end() ? nullptr : found->second;
}

const Type* Types::Find(std::string_view name) {
    auto found = TheRegistry().byName.find(name);
    return found == TheRegistry().byName.end() ? nullptr : found->second;
}

// A copy, so types added later don't disturb whoever walks through it.
std::vector<const Type*> Types::All() { return TheRegistry().types; }
