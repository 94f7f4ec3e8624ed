#pragma once
#include <memory>

// A record, or none, on which several owners may work together. Saves and copies give each a record of its own.
template <class T>
class Shared : public std::shared_ptr<T> {
public:
    Shared() = default;
    Shared(T record) : std::shared_ptr<T>(std::make_shared<T>(std::move(record))) {}

    bool has_value() const { return *this != nullptr; }
    void emplace() { *this = T(); }
};
