#pragma once
#include <string>
#include <type_traits>
#include <vector>

struct NoneType {};
inline constexpr NoneType None;

// Saves tell a missing text, array or list from an empty one. To everyone else, none is simply empty.
template <class Content>
class MaybeNone : public Content {
public:
    using Content::Content;
    MaybeNone() = default;
    MaybeNone(NoneType) : none(true) {}
    MaybeNone(Content content) : Content(std::move(content)) {}

    bool IsNone() const { return none && this->empty(); }

private:
    bool none = false;
};

using Text = MaybeNone<std::string>;

// Flags are kept as bytes, so that every array is one block of memory.
template <class T>
using Element = std::conditional_t<std::is_same_v<T, bool>, unsigned char, T>;

// Arrays and lists are one to the game. They are two types because saves frame their elements differently.
template <class T>
class Array : public MaybeNone<std::vector<Element<T>>> {
public:
    using MaybeNone<std::vector<Element<T>>>::MaybeNone;
};

template <class T>
class List : public MaybeNone<std::vector<Element<T>>> {
public:
    using MaybeNone<std::vector<Element<T>>>::MaybeNone;
};
