#pragma once
#include <array>

#include "engine/types/Value.h"

// What all callbacks have in common, whatever they are called with.
class AnyCallback {
public:
    bool IsAlive() const { return target; }
    Object* GetTarget() const { return target; }
    friend bool operator==(const AnyCallback&, const AnyCallback&) = default;

protected:
    using Call = void (*)();  // stands for a function that only the typed callback knows

    AnyCallback(Object* target, Call call) : target(target), call(call) {}

    Ref<Object> target;
    void* part = nullptr;  // of the target, when the method is not its own
    MethodBytes bytes{};
    Call call;
};

// A method of an object that lives its own life: the callback dies with it.
// Two are equal when object and method are.
template <class Signature>
class Callback;

template <class Result, class... Arguments>
class Callback<Result(Arguments...)> : public AnyCallback {
public:
    template <class Target, class Owner, class Function>
    requires std::is_invocable_r_v<Result, Function Owner::*, Target*, Arguments...> Callback(
        Target* target, Function Owner::*method)
        : AnyCallback(target, reinterpret_cast<Call>(&CallMethod<Function>)) {
        bytes = ToBytes(CommonMethod<Target>(method));
    }
    // A method of a record that the object keeps among its fields, for as long as it lives.
    template <class Part, class Owner, class Function>
    requires std::derived_from<Part, Owner> Callback(Object* owner, Part* part, Function Owner::*method)
        : AnyCallback(owner, reinterpret_cast<Call>(&CallPart<Owner, Function>)) {
        this->part = static_cast<Owner*>(part);
        bytes = ToBytes(method);
    }
    explicit Callback(AnyListener any) : AnyCallback(any.listener, reinterpret_cast<Call>(&CallAny)) {
        bytes = ToBytes(any.handler);
    }

    Result operator()(Arguments... arguments) const { return Invoke(*this, arguments...); }

    // One that was made as a callback of this type, while it is alive.
    static Result Invoke(const AnyCallback& any, Arguments... arguments) {
        auto& callback = static_cast<const Callback&>(any);
        return reinterpret_cast<Result (*)(const Callback&, Arguments...)>(callback.call)(callback,
                                                                                          arguments...);
    }

private:
    template <class Function>
    static Result CallMethod(const Callback& callback, Arguments... arguments) {
        return (callback.target.Get()->*FromBytes<Function Object::*>(callback.bytes))(arguments...);
    }
    template <class Owner, class Function>
    static Result CallPart(const Callback& callback, Arguments... arguments) {
        return (static_cast<Owner*>(callback.part)->*FromBytes<Function Owner::*>(callback.bytes))(arguments...);
    }
    static Result CallAny(const Callback& callback, Arguments... arguments) {
        std::array<Value, sizeof...(Arguments)> values{Value(arguments)...};
        FromBytes<decltype(AnyListener::handler)>(callback.bytes)(*callback.target, values);
        return Result();
    }
};
