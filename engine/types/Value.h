#pragma once
#include <any>

#include "engine/objects/Ref.h"
#include "engine/types/Enumerator.h"
#include "engine/types/TypeOf.h"

// Any one value together with its type: what scene data passes to methods, and what they return.
class Value {
public:
    Value() = default;  // none
    template <class T>
    requires(!std::is_same_v<std::remove_cvref_t<T>, Value>) Value(T&& value);

    const Type* GetType() const;  // of an object its own; none for none and for a destroyed object
    bool IsNone() const { return !GetType(); }

    // Numbers widen; anything else must fit. What does not is an invalid argument.
    template <class T>
    T To() const;

private:
    template <class Number>
    std::optional<Number> Widened() const;
    Ref<Object> ToObject() const;
    [[noreturn]] void Misfit(const Type& wanted) const;

    std::any content;  // an object is held by a Ref<Object>
    const Type* type = nullptr;  // an object knows its own
};

template <class T>
inline constexpr bool IsRef = false;
template <class T>
inline constexpr bool IsRef<Ref<T>> = true;
template <class T>
concept ObjectPointer =
    std::is_pointer_v<T> && !std::is_same_v<T, const Type*> && !std::is_same_v<T, const char*>;

// The type that a parameter or result has to those who find methods by types: of a pointer or reference to an
// object the object's, of void none.
template <class T>
constexpr const Type* TypeOfValue() {
    using Plain = std::remove_cvref_t<T>;
    if constexpr (std::is_void_v<Plain>) {
        return nullptr;
    } else if constexpr (std::is_same_v<Plain, const Type*>) {
        return &TypeOf<Type>();
    } else if constexpr (std::is_pointer_v<Plain>) {
        return &TypeOf<std::remove_cv_t<std::remove_pointer_t<Plain>>>();
    } else if constexpr (std::is_convertible_v<Plain, std::string_view>) {
        return &TypeOf<Text>();
    } else if constexpr (IsRef<Plain>) {
        return &TypeOf<typename typing::ElementOf<Plain>::type>();
    } else {
        return &TypeOf<Plain>();
    }
}

template <class... T>
inline constexpr std::array<const Type*, sizeof...(T)> TypesOf{TypeOfValue<T>()...};

template <class T>
requires(!std::is_same_v<std::remove_cvref_t<T>, Value>) Value::Value(T&& value) {
    using Plain = std::decay_t<T>;
    if constexpr (ObjectPointer<Plain> || IsRef<Plain>) {
        content = Ref<Object>(value);
    } else if constexpr (std::is_convertible_v<Plain, std::string_view>) {
        content = Text(std::string(value));
        type = &TypeOf<Text>();
    } else if constexpr (std::is_same_v<Plain, const Type*>) {
        if (!value) return;
        content = value;
        type = &TypeOf<Type>();
    } else if constexpr (std::is_same_v<Plain, Enumerator>) {
        content = value;
        type = value.enumeration;
    } else if constexpr (std::is_enum_v<Plain>) {
        type = &TypeOf<Plain>();
        content = Enumerator{type, static_cast<std::int32_t>(value)};
    } else {
        type = &TypeOf<Plain>();
        content = std::forward<T>(value);
    }
}

template <class T>
T Value::To() const {
    using Plain = std::remove_cvref_t<T>;
    if constexpr (std::is_same_v<Plain, Value>) {
        return *this;
    } else if constexpr (ObjectPointer<Plain> || IsRef<Plain>) {
        const Ref<Object> reference = ToObject();
        if constexpr (std::is_same_v<Plain, Ref<Object>>) return reference;  // also to what was destroyed
        Object* object = reference;
        if (!object) return nullptr;
        if constexpr (IsRef<Plain>) {
            return As<typename typing::ElementOf<Plain>::type>(object);
        } else {
            return As<std::remove_const_t<std::remove_pointer_t<Plain>>>(object);
        }
    } else if constexpr (std::is_enum_v<Plain>) {
        auto* member = std::any_cast<Enumerator>(&content);
        if (!member || type != &TypeOf<Plain>()) Misfit(TypeOf<Plain>());
        return static_cast<Plain>(member->number);
    } else {
        if (auto* exact = std::any_cast<Plain>(&content)) return *exact;
        if constexpr (std::is_arithmetic_v<Plain>)
            if (auto number = Widened<Plain>()) return *number;
        Misfit(TypeOf<Plain>());
    }
}

template <class Number>
std::optional<Number> Value::Widened() const {
    std::optional<Number> result;
    auto tryFrom = [&]<class Narrow>(Narrow) {
        if constexpr (Widens(typing::PlainKind<Narrow>::kind, typing::PlainKind<Number>::kind))
            if (auto* number = std::any_cast<Narrow>(&content)) result = static_cast<Number>(*number);
    };
    if constexpr (!std::is_same_v<Number, bool>)
        [&]<class... Narrow>(Narrow... narrow) { (tryFrom(narrow), ...); }(
            std::uint8_t{}, std::int8_t{}, std::int16_t{}, std::uint16_t{}, std::int32_t{}, std::uint32_t{},
            std::int64_t{}, std::uint64_t{}, float{});
    return result;
}
