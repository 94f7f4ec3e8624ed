/*
 * Finds tags by key in one shared asset and compares tag names.
 */
#include "framework/core/SocketTag.h"

#include "engine/Log.h"
#include "engine/assets/Assets.h"
#include "framework/utility/Names.h"

void SocketTagValues::SocketTagModule::Describe(Description<SocketTagModule>& type) {
    type.Saved("Key", &SocketTagModule::Key).Saved("Value", &SocketTagModule::Value);
}

SocketTag* SocketTagValues::GetSocketTag(std::string_view key) {
    static Ref<SocketTagValues> instance;
    // Loaded on the first call and kept. After a failed load the pointer is still null, so the
    // next call tries again.
    if (!instance) instance = Assets::Load<SocketTagValues>("tags/SocketTagValues.json");
    if (!instance) {
        Log::Error("SocketTagValues not found! Call a Framework developer NOW!");
        return nullptr;
    }
    auto found = std::ranges::find(instance->tags, key, &SocketTagModule::Key);
    // An unknown key gives null without a log entry.
    return found == instance->tags.end() ? nullptr : found->Value.Get();
}

bool HasName(const SocketTag* tag, std::string_view name, bool exactComparison) {
    if (!tag) return false;
    // Inexactly, "hand" is found in "LeftHand", but "Hand" is not.
    return exactComparison ? tag->GetName() == name : Lowered(tag->GetName()).find(name) != std::string::npos;
}
