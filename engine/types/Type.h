#pragma once
#include <algorithm>
#include <array>
#include <concepts>
#include <cstring>
#include <optional>
#include <span>
#include <vector>

#include "engine/types/Kinds.h"
#include "engine/types/None.h"
#include "engine/types/TypeName.h"

class AnyCallback;
class AnyEvent;
class Object;
class Type;
class Value;
struct WrittenValue;
template <class T>
class Ref;

enum class Keep : std::uint8_t {
    Saved,
    SavedLate,  // in a base: written after the fields of all bases
    SceneOnly,  // set by scene data, not stored in saves
};

struct Field {
    std::string_view name;
    std::int32_t id;
    std::uint32_t offset;
    Keep keep;
    const Type* type;

    void* In(void* owner) const { return static_cast<std::byte*>(owner) + offset; }
    const void* In(const void* owner) const { return static_cast<const std::byte*>(owner) + offset; }
};

// Any pointer to a method or a function, as no common type can hold it.
using MethodBytes = std::array<std::byte, 16>;
template <class Function>
MethodBytes ToBytes(Function function) {
    static_assert(sizeof function <= sizeof(MethodBytes));
    MethodBytes bytes{};
    std::memcpy(bytes.data(), &function, sizeof function);
    return bytes;
}
template <class Function>
Function FromBytes(const MethodBytes& bytes) {
    Function function;
    std::memcpy(&function, bytes.data(), sizeof function);
    return function;
}
// Seen from the common base of all objects, one method is the same whoever names it.
template <class Target, class Owner, class Function>
Function Object::*CommonMethod(Function Owner::*method) {
    return static_cast<Function Object::*>(static_cast<Function Target::*>(method));
}

// A method that scene data may call by name.
struct Method {
    Value Call(Object* target, std::span<const Value> arguments) const;

    std::string_view name;
    std::span<const Type* const> parameters;
    const Type* result;  // none for a method without result
    bool isStatic;
    MethodBytes function;
    Value (*call)(const MethodBytes& function, Object* target, std::span<const Value> arguments);
};

// What hears a code event whose arguments it does not know.
struct AnyListener {
    Object* listener;
    void (*handler)(Object& listener, std::span<const Value> arguments);
};

struct EventEntry {
    void Subscribe(Object& source, AnyListener listener) const;
    void Unsubscribe(Object& source, AnyListener listener) const;

    std::string_view name;
    std::span<const Type* const> parameters;
    std::uint32_t offset;
    AnyCallback (*handler)(AnyListener listener);  // that the event can call

private:
    AnyEvent& At(Object& source) const;
};

struct EnumMember {
    std::string_view name;
    std::int32_t value;
};

// What a class says of itself in its Describe method.
struct TypeDetails {
    // Out of line, for they are called from the descriptions of all classes.
    void SetBase(const Type& type);
    void Add(const Field& field);
    void Add(const Method& method);
    void Add(const EventEntry& event);

    const Type* base = nullptr;
    std::vector<const Type*> bases;  // all of them, the root first
    std::vector<const Type*> interfaces;
    std::vector<Field> fields;  // its own, as declared
    std::vector<Method> methods;
    std::vector<EventEntry> events;
    std::vector<EnumMember> members;  // of an enumeration
    int creationOrder = 0;            // lower is created earlier within a scene
};

// Arrays, lists and optionals, seen alike: a run of elements in one block.
struct Sequence {
    std::size_t (*count)(const void* sequence);
    void* (*data)(void* sequence);
    void (*renew)(void* sequence, std::size_t count);  // that many fresh elements
    bool (*isNone)(const void* sequence);
    void (*setNone)(void* sequence);
};

// Everything generic (scene files, saves, copies, designer-wired calls) works from this.
class Type {
public:
    Kind kind = Kind::Other;
    TypeName name;
    std::size_t size = 0;
    const Type* element = nullptr;       // of a reference, optional, array or list
    const Sequence* sequence = nullptr;  // of an optional, array or list
    std::uint32_t hooks = 0;             // which of the engine's hooks a component has
    Object* (*make)() = nullptr;         // none for abstract classes
    void (*assign)(void* to, const void* from) = nullptr;
    void (*reset)(void* value) = nullptr;  // of a record: to a fresh one
    void (*beforeStore)(void* value) = nullptr;
    void (*afterLoad)(void* value) = nullptr;
    void (*fromShort)(WrittenValue& value) = nullptr;  // rewrites a short form that scene files may use
    const TypeDetails& (*describe)() = nullptr;

    const TypeDetails& Details() const { return details ? *details : *(details = &describe()); }
    const Type* Base() const { return Details().base; }
    bool Is(const Type& other) const;      // the other itself, or below it
    bool Offers(const Type& other) const;  // the same, and for interfaces

    mutable const TypeDetails* details = nullptr;  // once somebody asked
    mutable std::uint32_t number = 0;              // among all registered types, from 1: for tables by type
};

inline bool Type::Is(const Type& other) const {
    if (this == &other) return true;
    const std::vector<const Type*>& bases = Details().bases;
    std::size_t depth = other.Details().bases.size();
    return depth < bases.size() && bases[depth] == &other;
}

inline bool Type::Offers(const Type& other) const {
    const Type* type = this;
    while (type && type != &other && !std::ranges::count(type->Details().interfaces, &other))
        type = type->Base();
    return type;
}

template <class T>
constexpr const Type& TypeOf();

// An enumeration is described by a specialization of this.
template <std::size_t Count>
struct Enumeration {
    TypeName name;
    EnumMember members[Count + 1];

    constexpr Enumeration(TypeName name, const EnumMember (&list)[Count]) : name(name), members{} {
        std::copy_n(list, Count, members);
    }
};
template <class E>
inline constexpr auto EnumerationOf = nullptr;

// Components specialize this with the set of hooks that a class overrides.
template <class T>
inline constexpr std::uint32_t HooksOf = 0;
