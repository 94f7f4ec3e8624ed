/*
 * Finds methods and events of a described type by name, walking from the type up through its
 * bases. FindMethod picks an overload by the argument types: Callable gathers the candidates,
 * Choose drops those that Accepts refuses and takes the most specific, and the answer is cached
 * per type. GetMethod goes by the number of parameters alone and throws unless exactly one method
 * is left.
 */
#include "framework/utility/Methods.h"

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

struct Number {
    int bits;
    bool isSigned, isReal;
};

std::optional<Number> AsNumber(Kind kind) {
    switch (kind) {
        case Kind::Byte:
            return Number{8, false, false};
        case Kind::SByte:
            return Number{8, true, false};
        case Kind::Short:
            return Number{16, true, false};
        case Kind::UShort:
            return Number{16, false, false};
        case Kind::Int:
            return Number{32, true, false};
        case Kind::UInt:
            return Number{32, false, false};
        case Kind::Long:
            return Number{64, true, false};
        case Kind::ULong:
            return Number{64, false, false};
        case Kind::Float:
            return Number{32, true, true};
        case Kind::Double:
            return Number{64, true, true};
        default:
            return {};
    }
}

// Whether a number converts implicitly. Any integer goes into any real; otherwise both must be of
// one sort and the target must have more bits. Byte to Short fits, SByte to UInt does not, since
// the sign would be lost, and Int to UInt does not, since the size is equal.
bool Widens(Kind from, Kind to) {
    auto narrow = AsNumber(from), wide = AsNumber(to);
    if (!narrow || !wide) return false;
    if (wide->isReal && !narrow->isReal) return true;
    return narrow->isReal == wide->isReal && narrow->bits < wide->bits &&
           (wide->isSigned || !narrow->isSigned);
}

// Lists of different length never match, so the number of arguments is checked here too.
bool AcceptAll(const std::vector<const Type*>& parameters, std::span<const Type* const> given) {
    return std::ranges::equal(parameters, given, [](auto* p, auto* g) { return Accepts(*p, *g); });
}

// Those that a call by this name can reach, the most derived of a redeclared one.
std::vector<const Method*> Callable(const Type& type, std::string_view name) {
    std::vector<const Method*> methods;
    for (const Type* owner = &type; owner; owner = owner->Base())
        for (const Method& method : owner->Details().methods) {
            // Static methods count only when the type itself declares them, not when a base does.
            if (method.name != name || (method.isStatic && owner != &type)) continue;
            // The walk begins at the most derived type, so a base method with the same parameters
            // comes later and is skipped.
            if (std::ranges::find(methods, method.parameters, &Method::parameters) == methods.end())
                methods.push_back(&method);
        }
    return methods;
}

const Method* Choose(const Type& type, std::string_view name, std::span<const Type* const> arguments) {
    std::vector<const Method*> fitting = Callable(type, name);
    std::erase_if(fitting, [&](auto* method) { return !AcceptAll(method->parameters, arguments); });
    if (fitting.empty()) return nullptr;
    // The best one has parameters that every other candidate would accept as arguments. For a
    // Short, (Int) beats (Long), because Int widens to Long but not the other way round. For two
    // Ints, (Int, Long) and (Long, Int) accept each other in neither direction, and the call
    // throws.
    auto best = std::ranges::find_if(fitting, [&](auto* method) {
        return std::ranges::all_of(
            fitting, [&](auto* other) { return AcceptAll(other->parameters, method->parameters); });
    });
    if (best != fitting.end()) return *best;
    throw std::logic_error("Several methods " + std::string(name) + " of " + std::string(type.name.full) +
                           " fit equally well");
}

}  // namespace

bool Accepts(const Type& parameter, const Type& given) {
    // A parameter of type Value takes anything. Otherwise a number may widen, or the parameter
    // must be the given type, one of its bases or an interface that one of these lists.
    if (&parameter == &TypeOf<Value>() || Widens(given.kind, parameter.kind)) return true;
    for (const Type* type = &given; type; type = type->Base())
        if (type == &parameter || std::ranges::count(type->Details().interfaces, &parameter)) return true;
    return false;
}

const Method* FindMethod(const Type& type, std::string_view name, std::span<const Type* const> arguments) {
    // Choosing dereferences each argument type, so a null one has to be refused first.
    if (std::ranges::count(arguments, nullptr))
        throw std::invalid_argument("An argument of " + std::string(name) + " has no type");
    static std::unordered_map<const Type*, std::vector<Found>> cache;
    std::vector<Found>& known = cache[&type];
    for (const Found& found : known)
        if (found.name == name && std::ranges::equal(found.arguments, arguments)) return found.method;
    const Method* method = Choose(type, name, arguments);
    // A null result is stored as well, so a failed search isn't repeated. When Choose throws,
    // nothing is stored, and the next call searches again.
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
    // The nearest declaration wins over one of the same name in a base.
    for (const Type* owner = &type; owner; owner = owner->Base())
        for (const EventEntry& event : owner->Details().events)
            if (event.name == name) return &event;
    return nullptr;
}
