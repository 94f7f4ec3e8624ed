#pragma once
#include <map>
#include <optional>
#include <set>
#include <unordered_map>
#include <unordered_set>

#include "engine/objects/Copy.h"
#include "framework/rooms/AuthoredValues.h"
#include "framework/rooms/RoomFiles.h"
#include "framework/rooms/SavedWorld.h"

class Draggable;

// Whatever the scene of a room authors is on the roll of that room, by number, for as long as it lives. When
// the child comes in, the roll is called: which toy or person is neither here, nor in another whole file, nor
// in the menu of people, was in a file that is spoilt or gone, and is made again as it was authored. After
// the scene was edited, names tell who is who.
class RollCall {
public:
    RollCall(SavedWorld& world, int roomIdentifier);

    // Both before anybody in the room wakes. `authored` is its scene, not open yet.
    void Begin(Scene& authored);                  // there is no file: who is elsewhere leaves the scene
    void Complete(Scene& authored, Scene& room);  // who is missing joins what was read

    std::uint32_t Identify(const Object& object) const {  // a new number where it has none
        return world.identifiers.GetUpdatedIdentifier(object.GetInstanceID());
    }
    bool IsWritten() const { return sandbox.Exists(rollFile); }
    InitialIdentifiers Read() const { return InitialIdentifiers::Read(sandbox, rollFile); }
    void Write(const std::vector<GameObject*>& roots);  // on the first visit, with what grew at once
    void AddEnded(const Identifiers& ended) {           // on people who were called from elsewhere
        for (std::uint32_t identifier : ended) here.emplace(identifier, nullptr);
    }
    void StrikeOff(const Scene& room);  // who ended since the room was last read or saved
    void Renumber(const std::map<std::uint32_t, std::uint32_t>& renumbered);
    Identifiers ListOwn() const;  // what a reset takes out of all files
    void WriteValues() {          // with the room that has them
        if (newValues) newValues->Write(sandbox, valuesFile);
        newValues.reset();
    }
    void Delete() {
        sandbox.Delete(rollFile);
        sandbox.Delete(valuesFile);
    }
    bool IsInNoRoom(std::uint32_t person) const { return std::ranges::count(inNoRoom, person) > 0; }

    // Also all below, each scene object just before its transform.
    static std::vector<Ref<Object>> ListObjects(const std::vector<GameObject*>& roots);
    static void Discard(Scene& authored);  // that was never opened

private:
    using Numbers = AuthoredValues::Numbers;

    void Open(Scene& authored);
    void Recognise(const Matches& known);
    void RecogniseThings(Numbers& twins, const std::unordered_set<std::uint32_t>& own);
    std::uint32_t NumberOf(const Shareable* person) const;
    void Number();
    Twins FindTwins(const Scene& room) const;
    void ListElsewhere();
    void DismissDoubles();
    bool Answers(const Draggable& thing) const;
    void TakeOutMissing() const;
    std::vector<GameObject*> ListMissing() const;
    void Welcome(GameObject& copy) const;
    void Remember(const Scene& room);

    std::optional<SavedWorld::Names> ListPlaces(const std::string& roll) const;
    std::unordered_set<std::uint32_t> ListOthers(const std::map<std::uint32_t, std::string>& living) const;
    std::unordered_set<std::uint32_t> ReadOtherRolls() const;
    void Strike(const std::set<std::uint32_t>& gone, bool haveMoved = false) const;  // off all rolls

    SavedWorld& world;
    FileSandbox& sandbox;
    std::string rollFile, roomFile, valuesFile;
    std::vector<Ref<Object>> objects;                // that the scene authors, in order
    std::uint32_t scene = 0;                         // what it was like
    Identifiers numbers;                             // theirs; 0 for who ended
    std::optional<AuthoredValues> newValues;         // that it gives them, where no file has them yet
    bool isKnown = false;                            // by these. Else by their names
    std::map<std::uint32_t, std::string> elsewhere;  // toys and people, by number
    std::map<std::uint32_t, Ref<Draggable>> here;
    std::map<std::string, std::uint32_t> people;  // by their tags
    Identifiers inNoRoom;                         // people who are only in the menu
};
