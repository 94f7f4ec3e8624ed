#include "serializer/engine/RuntimeAssetDatabase.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/drawing/Texture2D.h"
#include "engine/types/TextHash.h"
#include "serializer/ObjectIdentifierManager.h"

bool RuntimeAssetDatabase::AddContainerData(std::span<const Assets::Entry> container,
                                            ObjectIdentifierManager& identifiers) {
    bool isAnyNew = false;
    std::unordered_map<std::int32_t, const Assets::Entry*> byHash;
    identifiers.ReserveMoreSpace(static_cast<std::int32_t>(container.size()));
    for (const Assets::Entry& entry : container) {
        std::int32_t hash = GetInt32Hash(entry.name);
        if (auto [same, isFirst] = byHash.emplace(hash, &entry); !isFirst) {
            Log::Error("Saves can't tell " + entry.name + " from " + same->second->name + ": rename one");
            continue;
        }
        std::uint32_t runtimeIdentifier;
        if (!identifiers.GetRemappedId(hash, runtimeIdentifier)) {
            runtimeIdentifier = identifiers.GetUpdatedIdentifier(entry.instanceID);
            identifiers.AddRemappedId(hash, runtimeIdentifier);
            isAnyNew = true;
        }
        identifiers.AddExistingIdentifier(entry.instanceID, runtimeIdentifier);
        localAssets[runtimeIdentifier] = entry.instanceID;
        objectToIdentifier[entry.instanceID] = runtimeIdentifier;
    }
    return isAnyNew;
}

void RuntimeAssetDatabase::UpdateObjectIdentifierManager(ObjectIdentifierManager& identifiers) const {
    identifiers.ReserveMoreSpace(static_cast<std::int32_t>(objectToIdentifier.size()));
    for (auto [instanceId, runtimeIdentifier] : objectToIdentifier)
        identifiers.AddExistingIdentifier(instanceId, runtimeIdentifier);
}

// What is made at run time has no number above 0.
bool RuntimeAssetDatabase::IsLocalAsset(int instanceId) const {
    return instanceId > 0 && objectToIdentifier.contains(instanceId);
}

Object* RuntimeAssetDatabase::GetLocalAssetFromRuntimeIdentifier(std::uint32_t runtimeIdentifier) const {
    auto found = localAssets.find(runtimeIdentifier);
    return found == localAssets.end() ? nullptr : Assets::Load(found->second);
}

DiskAssetProvider* RuntimeAssetDatabase::FindProvider(const Type& type) const {
    for (const auto& provider : assetProviders)
        if (&provider->CanProvideFor() == &type) return provider.get();
    return nullptr;
}

Object* RuntimeAssetDatabase::GetDiskAssetFromRuntimeIdentifier(const Type& type,
                                                                std::uint32_t runtimeIdentifier) {
    auto known = diskAssets.find(runtimeIdentifier);
    if (known != diskAssets.end() && known->second.object) {
        ++known->second.users;
        return known->second.object;
    }
    DiskAssetProvider* provider = FindProvider(type);
    Object* asset = provider ? provider->LoadAsset(runtimeIdentifier) : nullptr;
    if (asset && !provider->IsWaiting(runtimeIdentifier)) AddDiskAsset(*asset, runtimeIdentifier);
    return asset;
}

void RuntimeAssetDatabase::ReleaseDiskAsset(std::uint32_t runtimeIdentifier) {
    auto found = diskAssets.find(runtimeIdentifier);
    if (found == diskAssets.end() || --found->second.users > 0) return;
    DestroyNow(found->second.object);
    diskAssets.erase(found);
}

void RuntimeAssetDatabase::AddDiskAsset(Object& asset, std::uint32_t runtimeIdentifier) {
    diskAssets[runtimeIdentifier] = {&asset, 1};
    objectToIdentifier[asset.GetInstanceID()] = runtimeIdentifier;
}

Object& RuntimeAssetDatabase::MakeStandIn(const Type& type, std::uint32_t runtimeIdentifier) {
    Object& standIn = *Objects::Make(type);
    if (auto* texture = As<Texture2D>(&standIn)) texture->Resize(1, 1);
    objectToIdentifier[standIn.GetInstanceID()] = runtimeIdentifier;
    return standIn;
}

void RuntimeAssetDatabase::SaveAsset(Object& asset, std::uint32_t runtimeIdentifier) {
    bool isFromDisk = asset.GetInstanceID() <= 0 && objectToIdentifier.contains(asset.GetInstanceID());
    if (isFromDisk) return;
    if (DiskAssetProvider* provider = FindProvider(asset.GetType()))
        provider->SaveAsset(asset, runtimeIdentifier);
}

bool RuntimeAssetDatabase::SaveNextChange() {
    return std::ranges::any_of(assetProviders, [](auto& provider) { return provider->SaveNextChange(); });
}

void RuntimeAssetDatabase::SaveChanges() {
    for (const auto& provider : assetProviders) provider->SaveChanges();
}

void RuntimeAssetDatabase::LockData() {
    for (const auto& provider : assetProviders) provider->LockData();
}

void RuntimeAssetDatabase::UnlockData() {
    for (const auto& provider : assetProviders) provider->UnLockData();
}
