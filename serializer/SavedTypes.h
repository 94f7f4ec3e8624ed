#pragma once
#include <span>

#include "engine/types/Types.h"

// The types of the game whose objects have records of their own in saves. Each floor hands over its own,
// beside its other types, in an order that lasts.
class SavedTypes {
public:
    template <class... T>
    static void Register() {
        Types::Register<T...>();
        (all.push_back(&TypeOf<T>()), ...);
    }
    static std::span<const Type* const> All() { return all; }

private:
    static inline std::vector<const Type*> all;
};
