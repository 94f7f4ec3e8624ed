#pragma once
#include "engine/types/Description.h"

// The described types, found by identifier or by name. Each folder registers its own, in a list, at start.
class Types {
public:
    template <class... T>
    static void Register() {
        static_assert((!typing::Make<T>().name.full.empty() && ...), "a class needs its name, as `Stored`");
        (Add(TypeOf<T>()), ...);
    }
    static const Type* Find(std::int64_t id);
    static const Type* Find(std::string_view name);  // full, or simple where only one type has it
    static std::vector<const Type*> All();           // in the order of registration

private:
    static void Add(const Type& type);
};
