#pragma once
#include <functional>
#include <map>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "engine/objects/GameObject.h"
#include "framework/rooms/FileSandbox.h"

class SavedWorld;

// What a scene gives to its objects, as a sum for each value that saves keep, by the objects' numbers. A
// value that still has its sum in a played room was changed by nobody, so a later version of the game may
// change it.
//
// Nothing is summed up that tells of another toy or person than the object belongs to: where somebody lies
// and who holds whom is the child's.
class AuthoredValues {
public:
    static AuthoredValues Of(const SavedWorld& world, const std::vector<Ref<Object>>& authored);
    static AuthoredValues Read(const FileSandbox& sandbox, const std::string& path);
    void Write(FileSandbox& sandbox, const std::string& path) const;

    bool IsEmpty() const { return sums.empty(); }
    bool Know(std::uint32_t number) const { return sums.contains(number); }
    bool Contain(std::uint32_t number, std::uint32_t sum) const;

    // The numbers that the objects of a later version's scene had: by their names, within the same whole.
    using Numbers = std::unordered_map<const Object*, std::uint32_t>;
    Numbers Recognise(const std::vector<Ref<Object>>& authored) const;
    // Who isn't in the room keeps what an earlier version gave, for the day of the return.
    void Settle(const AuthoredValues& before, const std::unordered_set<std::uint32_t>& living);

    static GameObject* WholeOf(Object& part);  // of a component its object, of that one its parent
    // All that saves keep of an object.
    static void ForEachField(Object& object, const std::function<void(const Field& field)>& use);
    static std::uint32_t SumUp(const SavedWorld& world, Object& object, const Field& field);  // 0 for none

    friend bool operator==(const AuthoredValues&, const AuthoredValues&) = default;

private:
    std::map<std::uint32_t, std::vector<std::uint32_t>> sums;  // the first is that of the name
};
