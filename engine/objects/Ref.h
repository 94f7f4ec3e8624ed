#pragma once
#include <concepts>
#include <cstdint>
#include <string>

#include "engine/types/EngineNames.h"

class Object;

// A place in the table of living objects. It is used again when its object is gone, in a new generation.
struct ObjectHandle {
    std::uint32_t slot = 0, generation = 0;

    bool IsSet() const { return slot != 0; }
    bool IsAlive() const { return generations[slot] == generation; }
    friend bool operator==(ObjectHandle, ObjectHandle) = default;

    static inline const std::uint32_t noGeneration[1] = {1};
    static inline const std::uint32_t* generations = noGeneration;  // by slot; slot 0 is never alive
};

ObjectHandle HandleOf(const Object& object);

// The object as a T, a class or an interface; none when it is not one.
template <class T>
T* As(Object* object);

// Somebody used what isn't there.
[[noreturn]] void ThrowMissing(const TypeName& type, const std::string& owner = "");

// What references of all types have in common, so that saves and copies can handle them alike.
class AnyRef {
public:
    AnyRef() = default;
    explicit AnyRef(Object* object) : object(object), handle(object ? HandleOf(*object) : ObjectHandle{}) {}

    Object* GetObject() const { return handle.IsAlive() ? object : nullptr; }
    bool IsSet() const { return handle.IsSet(); }  // stays true after the object was destroyed
    ObjectHandle GetHandle() const { return handle; }
    friend bool operator==(const AnyRef& a, const AnyRef& b) { return a.handle == b.handle; }

private:
    Object* object = nullptr;
    ObjectHandle handle;
};

// How one object remembers another: never set, set, or set to what was destroyed since.
// The last is as good as none.
template <class T>
class Ref : public AnyRef {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : AnyRef(ToObject(object)) {}
    template <class Derived>
    requires std::convertible_to<Derived*, T*> Ref(const Ref<Derived>& other) : AnyRef(other) {}

    T* Get() const {
        Object* object = GetObject();
        if constexpr (std::derived_from<T, Object>) {
            return static_cast<T*>(object);
        } else {
            return dynamic_cast<T*>(object);
        }
    }
    operator T*() const { return Get(); }
    T& operator*() const { return *Checked(); }
    T* operator->() const { return Checked(); }

private:
    static Object* ToObject(T* object) {
        if constexpr (std::derived_from<T, Object>) {
            return const_cast<Object*>(static_cast<const Object*>(object));
        } else {
            return dynamic_cast<Object*>(object);
        }
    }
    T* Checked() const {
        if (T* object = Get()) return object;
        ThrowMissing(NameOf<T>);
    }
};
