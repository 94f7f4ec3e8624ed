#pragma once
#include "engine/assets/Assets.h"
#include "serializer/engine/DiskAssetProvider.h"

class ObjectIdentifierManager;

// The assets that saves mention by their identifiers: those that come with this game, and those that the apps
// of the group keep for each other on the disk. When identifiers begin anew, so must this.
class RuntimeAssetDatabase {
public:
    using Providers = std::vector<std::unique_ptr<DiskAssetProvider>>;
    explicit RuntimeAssetDatabase(Providers assetProviders = {})
        : assetProviders(std::move(assetProviders)) {}

    // Makes the assets of this game known under the identifiers that the group has for them, without loading
    // any. To be called with all of Assets::List() at start, after a reset and after the identifiers of
    // another app were taken in. Tells whether there were new ones, which have to be saved.
    bool AddContainerData(std::span<const Assets::Entry> container, ObjectIdentifierManager& identifiers);
    void UpdateObjectIdentifierManager(ObjectIdentifierManager& identifiers) const;  // a newly loaded one

    bool IsLocalAsset(int instanceId) const;
    Object* GetLocalAssetFromRuntimeIdentifier(std::uint32_t runtimeIdentifier) const;

    // Everyone who asks gets the same object. It lasts unless all of them release it.
    Object* GetDiskAssetFromRuntimeIdentifier(const Type& type, std::uint32_t runtimeIdentifier);
    void ReleaseDiskAsset(std::uint32_t runtimeIdentifier);
    void AddDiskAsset(Object& asset, std::uint32_t runtimeIdentifier);  // made from others of them

    // Takes the place of an asset that can't be had now, so that the next save still knows which one it was.
    Object& MakeStandIn(const Type& type, std::uint32_t runtimeIdentifier);

    // Saves call the first for each asset that they mention. The others write one of those that wait (which
    // can take some milliseconds; false when none is left), or all.
    void SaveAsset(Object& asset, std::uint32_t runtimeIdentifier);
    bool SaveNextChange();
    void SaveChanges();

    void LockData();  // see DiskAssetProvider
    void UnlockData();

private:
    struct DiskAsset {
        Ref<Object> object;
        int users = 0;
    };

    DiskAssetProvider* FindProvider(const Type& type) const;

    Providers assetProviders;
    std::unordered_map<std::uint32_t, int> localAssets;         // their instance numbers
    std::unordered_map<std::uint32_t, DiskAsset> diskAssets;    // those in memory
    std::unordered_map<int, std::uint32_t> objectToIdentifier;  // of both, by instance number
};
