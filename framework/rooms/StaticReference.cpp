/*
 * Keeps a table from key to living object, which creation fills and destruction empties. The
 * pointers don't own anything.
 */
#include "framework/rooms/StaticReference.h"

#include <map>

#include "engine/Log.h"

static std::map<Guid, StaticReference*> references;

void StaticReference::OnCreated() {
    if (references.contains(guid))
        Log::Error("StaticReference already contains a reference with the key of <b>" + GetName() +
                   "</b>. It will be overvritten!");
    references[guid] = this;
}

// One that was overwritten leaves the key to the other.
void StaticReference::OnDestroyed() {
    // Searched by object, not by key. If B took A's key, A's end removes nothing and logs the
    // error, while Find still gives B.
    if (std::erase_if(references, [this](const auto& entry) { return entry.second == this; }) == 0)
        Log::Error("StaticReference doesn't contain a reference with the key of <b>" + GetName() +
                   "</b>. Still someone tries to unassign it!");
}

StaticReference* StaticReference::Find(const Guid& guid) {
    auto found = references.find(guid);
    return found == references.end() ? nullptr : found->second;
}
