#pragma once
#include <map>
#include <set>
#include <unordered_set>

#include "framework/rooms/FileSandbox.h"
#include "framework/rooms/SaveManager.h"
#include "serializer/ObjectIdentifierManager.h"
#include "serializer/engine/RuntimeAssetDatabase.h"

// All that this run knows of the saves: the files as they will be, and the numbers by which they call objects
// and assets.
class SavedWorld {
public:
    bool IsKept() const { return saves && saves->saveEnabled; }

    // One app of the group has the files at a time, while it isn't paused. The others remember until they
    // end. Tells whether another has saved since this one read them.
    bool Claim();
    void Count();  // that this app saved, so that the others learn of it
    void LetGo();
    bool AreOfAnotherVersion();  // asked once, when this app first has them

    void Read();  // at the start, and after another app of the group has played
    bool SaveIdentifiers();
    // Small facts of this game. They last exactly when the room does that is saved next.
    nlohmann::json GetRecord() const;
    void AddToRecord(const nlohmann::json& facts);  // what it knows besides stays

    void ForgetChanges();  // those of another app count
    bool Delete();         // false when the files stay, as while another app has them

    std::uint32_t NumberOf(const Object* object) const {  // 0 for what has none
        std::uint32_t number = 0;
        if (object) identifiers.TryGetIdentifier(object->GetInstanceID(), number);
        return number;
    }

    using Names = std::multiset<std::string>;

    Ref<SaveManager> saves;  // knows where they lie
    FileSandbox sandbox;
    ObjectIdentifierManager identifiers = ObjectIdentifierManager::Empty();
    std::unordered_set<std::uint32_t> clashingIdentifiers;  // see RoomFiles::Numbers
    std::map<std::string, Names> authored;                  // toys and people of scenes, by the room's roll
    RuntimeAssetDatabase assets;

private:
    void OpenAssets();

    bool knowsVersion = false;
};
