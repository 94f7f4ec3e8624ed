#pragma once
#include <algorithm>
#include <optional>

#include "engine/types/Kinds.h"
#include "engine/types/None.h"
#include "engine/types/TypeDetails.h"
#include "engine/types/TypeName.h"

struct WrittenValue;
template <class T>
class Ref;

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
    bool isFinal = false;                // of an object: nothing derives from it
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
    EnumMember members[Count];

    constexpr Enumeration(TypeName name, const EnumMember (&list)[Count]) : name(name), members{} {
        std::copy_n(list, Count, members);
    }
};
template <class E>
inline constexpr auto EnumerationOf = nullptr;

// Components specialize this with the set of hooks that a class overrides.
template <class T>
inline constexpr std::uint32_t HooksOf = 0;
