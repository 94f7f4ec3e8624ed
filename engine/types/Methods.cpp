/*
 * Finds the method or event that a name means on a type, walking from the type up through its
 * bases. Callable gathers the candidates for both method searches; FindMethod then picks by
 * argument types and remembers the answer, while GetMethod picks by the number of parameters. The
 * results point into the types' descriptions, so those lists must not grow afterwards.
 */
#include "engine/types/Methods.h"

#include <algorithm>
#include <stdexcept>
#include <unordered_map>

#include "engine/types/Description.h"

namespace {

struct Found {
    std::string name;
    std::vector<const Type*> arguments;
    const Method* method;
};

// Whether a method that wants the one type takes a value of the other.
bool Accepts(const Type& parameter, const Type& given) {
    // A Value parameter takes anything. Otherwise an Int may stand for a Float but not for a Byte,
    // and an object for its base or interface.
    return &parameter == &TypeOf<Value>() || Widens(given.kind, parameter.kind) || given.Offers(parameter);
}

bool AcceptAll(std::span<const Type* const> parameters, std::span<const Type* const> given) {
    return std::ranges::equal(parameters, given, [](auto* p, auto* g) { return Accepts(*p, *g); });
}

// Those that a call by this name can reach, the most derived of a redeclared one.
std::vector<const Method*> Callable(const Type& type, std::string_view name) {
    std::vector<const Method*> methods;
    for (const Type* owner = &type; owner; owner = owner->Base())
        for (const Method& method : owner->Details().methods) {
            // A static method counts only on the very type that declares it; bases pass down just
            // their instance methods.
            if (method.name != name || (method.isStatic && owner != &type)) continue;
            auto isSame = [&](auto* known) {
                return std::ranges::equal(known->parameters, method.parameters);
            };
            // The walk starts at the derived type, so a base's method with the same parameters
            // comes later and is dropped.
            if (std::ranges::none_of(methods, isSame)) methods.push_back(&method);
        }
    return methods;
}

const Method* Choose(const Type& type, std::string_view name, std::span<const Type* const> arguments) {
    std::vector<const Method*> fitting = Callable(type, name);
    std::erase_if(fitting, [&](auto* method) { return !AcceptAll(method->parameters, arguments); });
    if (fitting.empty()) return nullptr;
    // The best is the narrowest: all other fitting methods would accept its parameters too. For an
    // Int, (Long) beats (Float), since Float takes a Long but not the reverse. Given two Ints,
    // (Int, Float) and (Float, Int) tie and throw.
    auto best = std::ranges::find_if(fitting, [&](auto* method) {
        return std::ranges::all_of(
            fitting, [&](auto* other) { return AcceptAll(other->parameters, method->parameters); });
    });
    if (best != fitting.end()) return *best;
    throw std::logic_error("Several methods " + std::string(name) + " of " + std::string(type.name.full) +
                           " fit equally well");
}

}  // namespace

const Method* FindMethod(const Type& type, std::string_view name, std::span<const Type* const> arguments) {
    if (std::ranges::count(arguments, nullptr))
        throw std::invalid_argument("An argument of " + std::string(name) + " has no type");
    static std::unordered_map<const Type*, std::vector<Found>> cache;
    std::vector<Found>& known = cache[&type];
    for (const Found& found : known)
        if (found.name == name && std::ranges::equal(found.arguments, arguments)) return found.method;
    const Method* method = Choose(type, name, arguments);
    // A null result is kept as well, so a failed search is not repeated. A tie throws before this
    // and is searched again each time.
    known.push_back({std::string(name), {arguments.begin(), arguments.end()}, method});
    return method;
}

const Method& GetMethod(const Type& type, std::string_view name, std::size_t parameters) {
    std::vector<const Method*> methods = Callable(type, name);
    std::erase_if(methods, [&](auto* method) { return method->parameters.size() != parameters; });
    if (methods.size() == 1) return *methods[0];
    throw std::invalid_argument(std::string(type.name.Simple()) + " offers " +
                                (methods.empty() ? "no " : "several ") + std::string(name) + " with " +
                                std::to_string(parameters) + " arguments");
}

const EventEntry* FindEvent(const Type& type, std::string_view name) {
    for (const Type* owner = &type; owner; owner = owner->Base())
        for (const EventEntry& event : owner->Details().events)
            if (event.name == name) return &event;
    // A derived type's event hides a base's of the same name.
    return nullptr;
}
