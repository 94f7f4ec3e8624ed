#pragma once
#include <unordered_map>

#include "engine/objects/Object.h"

// The assets that come with the game, by the identifier under which saves know them.
class RuntimeAssetDatabase {
public:
    void AddLocalAsset(Object& asset, std::uint32_t runtimeIdentifier) {
        identifierToAsset[runtimeIdentifier] = &asset;
        assetToIdentifier[asset.GetInstanceID()] = runtimeIdentifier;
    }
    // What is made at run time has no number above 0.
    bool IsLocalAsset(int instanceId) const {
        return instanceId > 0 && assetToIdentifier.contains(instanceId);
    }
    Object* GetLocalAssetFromRuntimeIdentifier(std::uint32_t runtimeIdentifier) const {
        auto found = identifierToAsset.find(runtimeIdentifier);
        return found == identifierToAsset.end() ? nullptr : found->second.Get();
    }

private:
    std::unordered_map<std::uint32_t, Ref<Object>> identifierToAsset;
    std::unordered_map<int, std::uint32_t> assetToIdentifier;
};
