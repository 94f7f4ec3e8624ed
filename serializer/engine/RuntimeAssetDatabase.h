#pragma once
#include "engine/assets/Assets.h"
#include "engine/objects/GameObject.h"
#include "serializer/engine/DiskAssetProvider.h"
#include "serializer/engine/RuntimeSprites.h"

class ObjectIdentifierManager;

// The assets that saves mention by their identifiers: those that come with this game, and those that the apps
// of the group keep for each other on the disk.
class RuntimeAssetDatabase {
public:
    using Providers = std::vector<std::unique_ptr<DiskAssetProvider>>;
    explicit RuntimeAssetDatabase(Providers assetProviders = {})
        : assetProviders(std::move(assetProviders)) {}
    void BeginAnew(Providers assetProviders);  // as identifiers do

    // Makes the assets of this game known under the identifiers that the group has for them, without loading
    // any. To be called with all of Assets::List() at start, after a reset and after the identifiers of
    // another app were taken in. Tells whether there were new ones, which have to be saved.
    bool AddContainerData(std::span<const Assets::Entry> container, ObjectIdentifierManager& identifiers);
    void UpdateObjectIdentifierManager(ObjectIdentifierManager& identifiers) const;  // a newly loaded one

    bool IsLocalAsset(int instanceId) const;
    bool IsTemplate(const GameObject& object) const { return IsLocalAsset(object.GetInstanceID()); }
    Object* GetLocalAssetFromRuntimeIdentifier(std::uint32_t runtimeIdentifier) const;

    // A template of this game, or an empty one in the place of another game's. The same for its components:
    // the first of a type, the second...
    GameObject& GetTemplate(std::uint32_t runtimeIdentifier);
    Component* GetFromTemplate(std::uint32_t runtimeIdentifier, const Type& type, int index);

    // Everyone who asks gets the same object.
    Object* GetDiskAssetFromRuntimeIdentifier(const Type& type, std::uint32_t runtimeIdentifier);
    void AddDiskAsset(Object& asset, std::uint32_t runtimeIdentifier);  // made from others of them
    bool IsInMemory(std::uint32_t runtimeIdentifier) const;             // one from the disk

    // Takes the place of an asset that can't be had now, so that the next save still knows which one it was.
    Object& MakeStandIn(const Type& type, std::uint32_t runtimeIdentifier);

    // Whatever loads make besides scene objects belongs to this, until nothing refers to it any more. So do
    // pictures that are taken while the child plays.
    template <class T>
    T& Own(T& made) {
        owned.emplace(made.GetInstanceID(), &made);
        return made;
    }
    void DestroyUnused();

    RuntimeSprites sprites;

    // Saves call the first for each asset that they mention. The others write one of those that wait (which
    // can take some milliseconds; false when none is left), or all.
    void SaveAsset(Object& asset, std::uint32_t runtimeIdentifier);
    bool SaveNextChange();
    void SaveChanges();

    void LockData();  // see DiskAssetProvider
    void UnlockData();

private:
    bool IsWaiting(const Object& object) const;  // to be written
    DiskAssetProvider* FindProvider(const Type& type) const;

    Providers assetProviders;
    std::unordered_map<std::uint32_t, int> localAssets;         // their instance numbers
    std::unordered_map<std::uint32_t, Ref<Object>> diskAssets;  // those in memory
    std::unordered_map<std::uint32_t, Ref<GameObject>> foreignTemplates;
    std::unordered_map<int, std::uint32_t> objectToIdentifier;  // of all these, by instance number
    std::unordered_map<int, Ref<Object>> owned;                 // by instance number
};
