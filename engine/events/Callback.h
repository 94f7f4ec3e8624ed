#pragma once
#include <array>
#include <cstring>

#include "engine/types/Value.h"

// A method of an object that lives its own life: the callback dies with it. Two are equal when both parts
// are.
template <class Signature>
class Callback;

template <class Result, class... Arguments>
class Callback<Result(Arguments...)> {
public:
    template <class Target, class Owner, class Function>
    requires std::is_invocable_r_v<Result, Function Owner::*, Target*, Arguments...> Callback(
        Target* target, Function Owner::*method)
        : target(target),
          call(&Call<Function>) {
        // Seen from the common base, one method is the same whoever names it.
        auto common = static_cast<Function Object::*>(static_cast<Function Target::*>(method));
        static_assert(sizeof common <= sizeof(MethodBytes));
        std::memcpy(bytes.data(), &common, sizeof common);
    }
    explicit Callback(AnyListener any) : target(any.listener), call(&CallAny) {
        std::memcpy(bytes.data(), &any.handler, sizeof any.handler);
    }

    bool IsAlive() const { return target; }
    Object* GetTarget() const { return target; }
    Result operator()(Arguments... arguments) const { return call(*this, arguments...); }  // only while alive
    friend bool operator==(const Callback&, const Callback&) = default;

private:
    using MethodBytes = std::array<std::byte, 16>;  // a pointer to a method, which no common type can hold

    template <class Function>
    static Result Call(const Callback& callback, Arguments... arguments) {
        Function Object::*method;
        std::memcpy(&method, callback.bytes.data(), sizeof method);
        return (callback.target.Get()->*method)(arguments...);
    }
    static Result CallAny(const Callback& callback, Arguments... arguments) {
        decltype(AnyListener::handler) handler;
        std::memcpy(&handler, callback.bytes.data(), sizeof handler);
        std::array<Value, sizeof...(Arguments)> values{Value(arguments)...};
        handler(*callback.target, values);
        return Result();
    }

    Ref<Object> target;
    MethodBytes bytes{};
    Result (*call)(const Callback&, Arguments...);
};
