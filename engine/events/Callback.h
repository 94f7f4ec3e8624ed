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
    template <class Target, class Method>
    requires std::is_invocable_r_v<Result, Method, Target*, Arguments...> Callback(Target* target,
                                                                                   Method method)
        : target(target),
          call(&Call<Target, Method>) {
        static_assert(sizeof(Method) <= sizeof(MethodBytes));
        std::memcpy(bytes.data(), &method, sizeof method);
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

    template <class Target, class Method>
    static Result Call(const Callback& callback, Arguments... arguments) {
        Method method;
        std::memcpy(&method, callback.bytes.data(), sizeof method);
        return (static_cast<Target*>(callback.target.Get())->*method)(arguments...);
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
