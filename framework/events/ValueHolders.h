#pragma once
#include "framework/events/DynamicEventParameter.h"

// A stored argument of a designer-wired call.
template <class T>
struct ValueHolder {
    static void Describe(Description<ValueHolder>& type) {
        type.Saved("value", &ValueHolder::value)
            .Saved("valueProvider", &ValueHolder::valueProvider)
            .Saved("index", &ValueHolder::index);
    }

    const Type* GetSerializedType() const;  // under which the method is looked up
    Value GetValue() const;
    void Add(Vector2 more) requires std::same_as<T, Vector2> { value += more; }
    void Substract(Vector2 less) requires std::same_as<T, Vector2> { value -= less; }

    T value = std::conditional_t<std::is_same_v<T, Text>, NoneType, T>{};  // a text is none until set
    Ref<DynamicEventParameter> valueProvider;  // supplies the argument in the value's place
    std::uint8_t index = 0;                    // among the arguments
};

// Enumerations and types are stored by the identifier of the type.
struct EnumValueHolder : ValueHolder<Enumerator> {
    static void Describe(Description<EnumValueHolder>& type);
    void OnBeforeSerialize();
    void OnAfterDeserialize();
    void SetSerializedType(const Type& type);  // without a value it takes the enumeration's lowest

    std::int64_t typeID = 0;
    Text stringValue = None;
};

struct TypeValueHolder : ValueHolder<const Type*> {
    static void Describe(Description<TypeValueHolder>& type);
    void OnBeforeSerialize();
    void OnAfterDeserialize();

    std::int64_t typeID = 0;
};

using BoolValueHolder = ValueHolder<bool>;
using ByteValueHolder = ValueHolder<std::uint8_t>;
using FloatValueHolder = ValueHolder<float>;
using IntValueHolder = ValueHolder<std::int32_t>;
using StringValueHolder = ValueHolder<Text>;
using ObjectValueHolder = ValueHolder<Ref<Object>>;
using Vector2ValueHolder = ValueHolder<Vector2>;
using Vector3ValueHolder = ValueHolder<Vector3>;
using Vector4ValueHolder = ValueHolder<Vector4>;
using ColorValueHolder = ValueHolder<Color>;

// Every kind, and the name of the array in which a listener keeps its holders of that kind.
#define FOR_EACH_HOLDER(HOLDER)                   \
    HOLDER(BoolValueHolder, boolParameters)       \
    HOLDER(ByteValueHolder, byteParameters)       \
    HOLDER(FloatValueHolder, floatParameters)     \
    HOLDER(IntValueHolder, intParameters)         \
    HOLDER(StringValueHolder, stringParameters)   \
    HOLDER(ObjectValueHolder, objectParameters)   \
    HOLDER(Vector2ValueHolder, vector2Parameters) \
    HOLDER(Vector3ValueHolder, vector3Parameters) \
    HOLDER(Vector4ValueHolder, vector4Parameters) \
    HOLDER(ColorValueHolder, colorParameters)     \
    HOLDER(EnumValueHolder, enumParameters)       \
    HOLDER(TypeValueHolder, typeParameters)

#define HOLDER(Holder, array) \
    template <>               \
    inline constexpr TypeName NameOf<Holder>{"FrameworkUtility", "Framework.Utility." #Holder};
FOR_EACH_HOLDER(HOLDER)
#undef HOLDER

template <class T>
const Type* ValueHolder<T>::GetSerializedType() const {
    if constexpr (std::is_same_v<T, Ref<Object>>) {
        if (valueProvider) return valueProvider->GetObjectType();
        if (value) return &value->GetType();
    } else if constexpr (std::is_same_v<T, Enumerator>) {
        if (value.enumeration) return value.enumeration;
    }
    return TypeOfValue<T>();
}

template <class T>
Value ValueHolder<T>::GetValue() const {
    if (valueProvider) {
        const Type* supplied = valueProvider->GetObjectType();
        const Type* wanted = GetSerializedType();
        if (supplied && wanted && supplied->Is(*wanted)) return valueProvider->GetObject();
    }
    return value;
}
