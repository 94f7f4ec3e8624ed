/*
 * Gives each C++ type one constant Type object, whose address identifies the type. TypeOf returns
 * storage<T>, which Make fills by sorting T into plain, text, enumeration, composite or named, in
 * that order. A composite points to the storage of its element, so nested types form a chain that
 * ends at a type without element. HashWord sorts types the same way to give their part of a
 * field's id. Base, fields and methods are not in the constant itself but come from the function
 * that describe points to.
 */
#pragma once
#include "engine/types/EngineNames.h"
#include "engine/types/Shared.h"
#include "engine/types/Type.h"

// How C++ types become Types. All that is known when compiling is computed then.

namespace typing {

// The answer for types outside the list: Other is what the concept Plain takes for a no.
template <class T>
struct PlainKind {
    static constexpr Kind kind = Kind::Other;
    static constexpr std::string_view word{};
};
// Becomes one specialization of PlainKind for each entry of the list below.
#define KIND(NAME, TYPE, WORD)                        \
    template <>                                       \
    struct PlainKind<TYPE> {                          \
        static constexpr Kind kind = Kind::NAME;      \
        static constexpr std::string_view word{WORD}; \
    };
FOR_EACH_PLAIN_KIND(KIND)
#undef KIND

template <class T>
struct ElementOf {};
template <class T>
struct ElementOf<Ref<T>> {
    using type = T;
    static constexpr Kind kind = Kind::Reference;
};
template <class T>
struct ElementOf<std::optional<T>> {
    using type = T;
    static constexpr Kind kind = Kind::Optional;
};
// Shared counts as optional too, so it must offer has_value, emplace, reset and dereferencing,
// which OptionalSequence uses.
template <class T>
struct ElementOf<Shared<T>> {
    using type = T;
    static constexpr Kind kind = Kind::Optional;
};
template <class T>
struct ElementOf<Array<T>> {
    using type = T;
    static constexpr Kind kind = Kind::Array;
};
template <class T>
struct ElementOf<List<T>> {
    using type = T;
    static constexpr Kind kind = Kind::List;
};

template <class T>
concept Plain = PlainKind<T>::kind != Kind::Other;
template <class T>
concept Composite = requires {
    typename ElementOf<T>::type;
};
template <class T>
concept SceneObject = std::derived_from<T, Object>;
// A name comes from a specialization of NameOf or from the class's own Stored.
template <class T>
concept Named = !NameOf<T>.full.empty() || requires {
    T::Stored;
};

// The word for a type that enters the ids of fields, hashed on from where the field's name ended.
template <class T>
constexpr std::uint32_t HashWord(std::uint32_t hash) {
    if constexpr (Plain<T>) {
        return HashText(PlainKind<T>::word, hash);
    } else if constexpr (std::is_same_v<T, Text>) {
        return HashText("String", hash);
    } else if constexpr (std::is_enum_v<T>) {
        // All enumerations give the same word, so a field that changes from one enumeration to
        // another keeps its id.
        return HashText("Int32", hash);
    } else if constexpr (Composite<T>) {
        using E = typename ElementOf<T>::type;
        // This relies on the order of Kind: brackets belong to Array and what follows it.
        // List<Text> hashes "String" and then "[]", a list of enumerations just "Int32", and
        // Ref<T> the same word as T.
        constexpr bool bracketed = ElementOf<T>::kind >= Kind::Array && !std::is_enum_v<E>;
        hash = HashWord<E>(hash);
        return bracketed ? HashText("[]", hash) : hash;
    } else {
        static_assert(Named<T>, "a stored class needs its name, as `Stored`");
        return HashText(NameOf<T>.Simple(), hash);
    }
}

// Lets code that has only a void pointer handle a vector. The pointer must lead to exactly this
// Vector type, as the casts take it at its word. None is a state asked for and set apart from the
// count.
template <class Vector>
inline constexpr Sequence VectorSequence{
    .count = [](const void* v) { return static_cast<const Vector*>(v)->size(); },
    .data = [](void* v) -> void* { return static_cast<Vector*>(v)->data(); },
    .renew = [](void* v, std::size_t count) { *static_cast<Vector*>(v) = Vector(count); },
    .isNone = [](const void* v) { return static_cast<const Vector*>(v)->IsNone(); },
    .setNone = [](void* v) { *static_cast<Vector*>(v) = None; },
};
// An optional seen as a sequence of 0 or 1 elements. Ask for data only when count is 1, since it
// dereferences the value; renew makes one fresh value whatever count it is given.
template <class Optional>
inline constexpr Sequence OptionalSequence{
    .count = [](const void* v) -> std::size_t { return static_cast<const Optional*>(v)->has_value(); },
    .data = [](void* v) -> void* { return &**static_cast<Optional*>(v); },
    .renew = [](void* v, std::size_t) { static_cast<Optional*>(v)->emplace(); },
    .isNone = [](const void* v) { return !static_cast<const Optional*>(v)->has_value(); },
    .setNone = [](void* v) { static_cast<Optional*>(v)->reset(); },
};

template <class T>
const TypeDetails& Describe();  // in Description.h

// Declared ahead because storage calls Make while Make takes the address of other storages.
template <class T>
constexpr Type Make();
// Being initialized as a constant, it is ready before any code that registers types at start runs.
template <class T>
inline constinit const Type storage = Make<T>();

// Fields of Type that no branch sets keep their defaults, and readers tell by them what a type
// can't do.
template <class T>
constexpr Type Make() {
    Type type;
    if constexpr (Plain<T>) {
        type.kind = PlainKind<T>::kind;
        type.name = {"Engine", PlainKind<T>::word};
    } else if constexpr (std::is_same_v<T, Text>) {
        type.kind = Kind::Text;
        type.name = {"Engine", "String"};
    } else if constexpr (std::is_enum_v<T>) {
        static_assert(sizeof(T) == 4, "saves keep enumerations in 32 bits");
        type.kind = Kind::Enumeration;
        // An enumeration without a description has nullptr here. Its name stays empty, and
        // Types::Add then leaves it out.
        if constexpr (!std::is_same_v<decltype(EnumerationOf<T>), const std::nullptr_t>)
            type.name = EnumerationOf<T>.name;
    } else if constexpr (Composite<T>) {
        type.kind = ElementOf<T>::kind;
        // Only the address is needed, so a record may hold a list of itself.
        type.element = &storage<typename ElementOf<T>::type>;
        // A Reference gets no sequence, as neither condition holds for it.
        if constexpr (ElementOf<T>::kind == Kind::Optional) type.sequence = &OptionalSequence<T>;
        if constexpr (ElementOf<T>::kind >= Kind::Array) type.sequence = &VectorSequence<T>;
    } else if constexpr (Named<T>) {
        type.name = NameOf<T>;
        // The order decides: a scene object stays an Object even if abstract, while any other
        // abstract class, such as an interface, is Other before isStruct is looked at.
        type.kind = SceneObject<T>          ? Kind::Object
                    : std::is_abstract_v<T> ? Kind::Other
                    : type.name.isStruct    ? Kind::Struct
                                            : Kind::Record;
    }
    // An abstract class can't exist by itself, so it has no size to tell.
    if constexpr (!std::is_abstract_v<T>) type.size = sizeof(T);
    if constexpr (SceneObject<T>) {
        type.hooks = HooksOf<T>;
        type.isFinal = std::is_final_v<T>;
        // Stays unset for abstract classes and those without a usable default constructor, so
        // check it before creating an object by type.
        if constexpr (std::is_default_constructible_v<T>) type.make = []() -> Object* { return new T; };
    } else if constexpr (std::is_copy_assignable_v<T>) {
        // Scene objects get neither assign nor reset. Both pointers must lead to a T.
        type.assign = [](void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); };
        if constexpr (Named<T> && std::is_default_constructible_v<T>)
            type.reset = [](void* value) { *static_cast<T*>(value) = T(); };
    }
    // These hooks are found by the mere presence of a public method with that name, inherited ones
    // included. Renaming the method drops the hook without an error.
    if constexpr (requires(T & value) { value.OnBeforeSerialize(); })
        type.beforeStore = [](void* value) { static_cast<T*>(value)->OnBeforeSerialize(); };
    if constexpr (requires(T & value) { value.OnAfterDeserialize(); })
        type.afterLoad = [](void* value) { static_cast<T*>(value)->OnAfterDeserialize(); };
    if constexpr (requires(WrittenValue & value) { T::FromShort(value); }) type.fromShort = &T::FromShort;
    // Only the address is stored. The description runs when it is asked for, not while compiling.
    type.describe = &Describe<T>;
    return type;
}

}  // namespace typing

// Compare types by the address of this result. A const T would have a storage of its own, so strip
// qualifiers and references first, as TypeOfValue does.
template <class T>
constexpr const Type& TypeOf() {
    return typing::storage<T>;
}
