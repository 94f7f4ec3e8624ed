#pragma once
#include <bit>

#include "engine/events/Event.h"
#include "engine/types/Value.h"

// A field's stored name with its id, which is computed while compiling from the name and the member's type.
template <class Member>
struct FieldName {
    std::string_view text;
    std::int32_t id;

    consteval FieldName(const char* name)
        : text(name),
          id(static_cast<std::int32_t>(typing::HashWord<Member>(HashText<std::uint32_t>(name)))) {}
    // For the few whose id does not follow from the name: the engine's own components number their fields.
    consteval FieldName(const char* name, std::int32_t id) : text(name), id(id) {}
};

namespace typing {

template <class Function, class Result, class... Parameters>
Value CallWithValues(const MethodBytes& bytes, [[maybe_unused]] Object* target,
                     [[maybe_unused]] std::span<const Value> arguments) {
    auto function = FromBytes<Function>(bytes);
    return [&]<std::size_t... I>(std::index_sequence<I...>)->Value {
        auto call = [&] {
            if constexpr (std::is_member_pointer_v<Function>) {
                return (target->*function)(arguments[I].template To<std::remove_cvref_t<Parameters>>()...);
            } else {
                return function(arguments[I].template To<std::remove_cvref_t<Parameters>>()...);
            }
        };
        if constexpr (std::is_void_v<Result>) {
            call();
            return {};
        } else {
            return call();
        }
    }
    (std::index_sequence_for<Parameters...>());
}

}  // namespace typing

// With this a class tells, once, all that scene files, saves, copies and designer-wired calls know of it.
template <class T>
class Description {
public:
    explicit Description(TypeDetails& details) : details(details) {}

    template <class Base, class... Interfaces>
    Description& Extends() {
        static_assert(std::derived_from<T, Base>);
        details.SetBase(TypeOf<Base>());
        details.interfaces = {&TypeOf<Interfaces>()...};
        return *this;
    }

    template <class Member, class Owner>
    Description& Saved(std::type_identity_t<FieldName<Member>> name, Member Owner::*member) {
        return Add(name, member, Keep::Saved);
    }
    // A base's private field: written after the fields of all bases.
    template <class Member, class Owner>
    Description& SavedLate(std::type_identity_t<FieldName<Member>> name, Member Owner::*member) {
        return Add(name, member, Keep::SavedLate);
    }
    template <class Member, class Owner>
    Description& SceneOnly(std::type_identity_t<FieldName<Member>> name, Member Owner::*member) {
        return Add(name, member, Keep::SceneOnly);
    }

    // Whoever can write a scene file or a save can call these: nothing that deletes files or opens links.
    template <class Result, class Owner, class... Parameters>
    Description& Designers(std::string_view name, Result (Owner::*method)(Parameters...)) {
        return AddMethod<Result, Parameters...>(name, CommonMethod<T>(method), false);
    }
    template <class Result, class Owner, class... Parameters>
    Description& Designers(std::string_view name, Result (Owner::*method)(Parameters...) const) {
        return AddMethod<Result, Parameters...>(name, CommonMethod<T>(method), false);
    }
    template <class Result, class... Parameters>
    Description& Designers(std::string_view name, Result (*method)(Parameters...)) {
        return AddMethod<Result, Parameters...>(name, method, true);
    }

    template <class Owner, class... Arguments>
    Description& Raises(std::string_view name, Event<Arguments...> Owner::*event) {
        details.Add(EventEntry{&TypeOf<T>(), name, TypesOf<Arguments...>, OffsetOf(event),
                               [](AnyListener listener) -> AnyCallback {
                                   return typename Event<Arguments...>::Handler(listener);
                               }});
        return *this;
    }

    // Objects of one scene are created in this order, lower first; 0 where nothing is said.
    Description& CreationOrder(int order) {
        details.creationOrder = order;
        return *this;
    }

    // An object that gets this component gets the other one too, unless it has it.
    template <class Other>
    Description& Needs() {
        details.needed = &TypeOf<Other>();
        return *this;
    }

private:
    // On the platforms we run on, a pointer to a data member is the member's offset.
    template <class Member, class Owner>
    static std::uint32_t OffsetOf(Member Owner::*member) {
        static_assert(std::derived_from<T, Owner>);
        return static_cast<std::uint32_t>(std::bit_cast<std::ptrdiff_t>(static_cast<Member T::*>(member)));
    }

    template <class Member, class Owner>
    Description& Add(FieldName<Member> name, Member Owner::*member, Keep keep) {
        details.Add(Field{name.text, name.id, OffsetOf(member), keep, &TypeOf<Member>()});
        return *this;
    }

    template <class Result, class... Parameters, class Function>
    Description& AddMethod(std::string_view name, Function function, bool isStatic) {
        details.Add(Method{&TypeOf<T>(), name, TypesOf<Parameters...>, TypeOfValue<Result>(), isStatic,
                           ToBytes(function), &typing::CallWithValues<Function, Result, Parameters...>});
        return *this;
    }

    TypeDetails& details;
};

// Has a description of its own: a base's is not meant for it.
template <class T>
concept Described = requires(Description<T>& description) {
    T::Describe(description);
};

template <class T>
const TypeDetails& typing::Describe() {
    static const TypeDetails& details = *[] {
        auto* details = new TypeDetails;  // for as long as the program runs
        if constexpr (std::is_enum_v<T>) {
            details->SetBase(TypeOf<Enumerator>());
            if constexpr (!std::is_same_v<decltype(EnumerationOf<T>), const std::nullptr_t>)
                details->members.assign(std::begin(EnumerationOf<T>.members),
                                        std::end(EnumerationOf<T>.members));
        } else if constexpr (Described<T>) {
            Description<T> description(*details);
            T::Describe(description);
        }
        return details;
    }();
    return details;
}
