#pragma once
#include <array>
#include <cstdint>
#include <cstring>
#include <span>
#include <string_view>
#include <vector>

class AnyCallback;
class AnyEvent;
class Object;
class Type;
class Value;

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

    const Type* owner;  // objects of other types are refused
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

    const Type* owner;  // objects of other types are refused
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
    const Type* needed = nullptr;     // the component that comes along with this one
};
