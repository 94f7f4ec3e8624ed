/*
 * Ties the identifiers in saves to objects in memory, and owns what loads create. An identifier
 * leads to an asset of this game, to one from the disk or to a template made for a foreign one;
 * objectToIdentifier leads back from all of them. Disk assets come from the provider for their
 * type and are shared while they live. DestroyUnused marks what is reachable from objects that
 * aren't owned and sweeps the rest. After BeginAnew the ties are gone until AddContainerData runs
 * again.
 */
#include "serializer/engine/RuntimeAssetDatabase.h"

#include <algorithm>
#include <unordered_set>

#include "engine/Log.h"
#include "engine/drawing/Material.h"
#include "engine/drawing/Texture2D.h"
#include "engine/objects/Living.h"
#include "engine/objects/Scene.h"
#include "engine/types/TextHash.h"
#include "serializer/ObjectIdentifierManager.h"

namespace {

using Owned = std::unordered_map<int, Ref<Object>>;

// Those of the owned objects that others refer to, as far as descriptions tell.
class AssetsInUse {
public:
    // Starts from living objects that aren't owned, then follows references from one owned object
    // to the next until no new one turns up. Being owned is no start in itself, so two owned
    // objects that only refer to each other are not found and can go.
    explicit AssetsInUse(const Owned& owned) : owned(owned) {
        for (Object* object : GetLivingObjects())
            if (!owned.contains(object->GetInstanceID())) Visit(*object);
        while (!unvisited.empty()) {
            Object& next = *unvisited.back();
            unvisited.pop_back();
            Visit(next);
        }
    }
    bool Contains(const Object& object) const { return inUse.contains(&object); }

private:
    void Visit(Object& object) {
        VisitFields(object.GetType(), &object);
        // A material's textures are also looked up among its shader values, so that one used only
        // there isn't destroyed.
        if (auto* material = As<Material>(&object))
            for (const ShaderProperty& property : material->GetValues())
                if (auto* slot = std::get_if<TextureSlot>(&property.value)) Meet(slot->texture);
    }
    void VisitFields(const Type& type, void* owner) {
        for (const Type* part = &type; part; part = part->Base())
            for (const Field& field : part->Details().fields) VisitValue(*field.type, field.In(owner));
    }
    void VisitValue(const Type& type, void* value) {
        if (type.kind == Kind::Reference) return Meet(static_cast<AnyRef*>(value)->GetObject());
        if (type.kind == Kind::Record || type.kind == Kind::Struct) return VisitFields(type, value);
        // Kinds that sort below Reference hold nothing to follow, so an array of numbers is
        // skipped as a whole. This depends on the order of Kind.
        if (!type.sequence || type.element->kind < Kind::Reference) return;
        std::size_t count = type.sequence->count(value);
        auto* element = count > 0 ? static_cast<std::byte*>(type.sequence->data(value)) : nullptr;
        for (; count > 0; --count, element += type.element->size) VisitValue(*type.element, element);
    }
    void Meet(Object* object) {
        // Only the first meeting queues an object, which is why circles of references come to an
        // end.
        if (object && owned.contains(object->GetInstanceID()) && inUse.insert(object).second)
            unvisited.push_back(object);
    }

    const Owned& owned;
    std::unordered_set<const Object*> inUse;
    std::vector<Object*> unvisited;
};

}  // namespace

void RuntimeAssetDatabase::BeginAnew(Providers providers) {
    RuntimeAssetDatabase next(std::move(providers));
    // Nothing else moves over: ties, foreign templates and sprite descriptions start empty.
    // Without this line DestroyUnused would no longer know the older objects.
    next.owned = std::move(owned);  // some of it is still in use
    *this = std::move(next);
}

bool RuntimeAssetDatabase::AddContainerData(std::span<const Assets::Entry> container,
                                            ObjectIdentifierManager& identifiers) {
    bool isAnyNew = false;
    std::unordered_map<std::int32_t, const Assets::Entry*> byHash;
    identifiers.ReserveMoreSpace(static_cast<std::int32_t>(container.size()));
    for (const Assets::Entry& entry : container) {
        std::int32_t hash = GetInt32Hash(entry.name);
        // The hash of the name is what finds an asset's identifier again in another app. If two
        // names share one, the first entry keeps it and the later one gets no identifier here.
        if (auto [same, isFirst] = byHash.emplace(hash, &entry); !isFirst) {
            Log::Error("Saves can't tell " + entry.name + " from " + same->second->name + ": rename one");
            continue;
        }
        std::uint32_t runtimeIdentifier;
        // A hash that the group knows keeps its identifier. Otherwise one is assigned and
        // recorded, which is the news that the result reports.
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

// It counts as an asset, so that saves mention it as one.
GameObject& RuntimeAssetDatabase::GetTemplate(std::uint32_t runtimeIdentifier) {
    if (auto* known = As<GameObject>(GetLocalAssetFromRuntimeIdentifier(runtimeIdentifier))) return *known;
    Ref<GameObject>& foreign = foreignTemplates[runtimeIdentifier];
    if (!foreign) {
        foreign = &GameObject::Make("", &Scene::Backstage());
        // Has to come before the next line, which takes the new number as the key by which
        // IsLocalAsset finds the template.
        Objects::SetAssetID(*foreign, Objects::NewAssetID());
        objectToIdentifier[foreign->GetInstanceID()] = runtimeIdentifier;
    }
    return *foreign;
}

Component* RuntimeAssetDatabase::GetFromTemplate(std::uint32_t runtimeIdentifier, const Type& type,
                                                 int index) {
    constexpr int Most = 10;  // that a damaged save can ask for
    GameObject& found = GetTemplate(runtimeIdentifier);
    bool isForeign = !GetLocalAssetFromRuntimeIdentifier(runtimeIdentifier);
    // Only templates made here are filled up. Index 2 on an empty one adds at most three
    // components; a claimed index of 50 stops after eleven.
    for (int i = 0; isForeign && i <= std::min(index, Most) && !found.GetComponent(type, index); ++i)
        found.AddComponent(type);
    return found.GetComponent(type, index);
}

Object* RuntimeAssetDatabase::GetDiskAssetFromRuntimeIdentifier(const Type& type,
                                                                std::uint32_t runtimeIdentifier) {
    if (IsInMemory(runtimeIdentifier)) return diskAssets[runtimeIdentifier];
    DiskAssetProvider* provider = FindProvider(type);
    Object* asset = provider ? provider->LoadAsset(runtimeIdentifier) : nullptr;
    // An asset that still waits to be written is handed out, but neither registered nor owned
    // through this call.
    if (asset && !provider->IsWaiting(*asset)) AddDiskAsset(*asset, runtimeIdentifier);
    return asset;
}

bool RuntimeAssetDatabase::IsInMemory(std::uint32_t runtimeIdentifier) const {
    auto known = diskAssets.find(runtimeIdentifier);
    // An entry can outlast its object. It then counts as absent, and the asset is loaded again.
    return known != diskAssets.end() && known->second;
}

void RuntimeAssetDatabase::AddDiskAsset(Object& asset, std::uint32_t runtimeIdentifier) {
    diskAssets[runtimeIdentifier] = &asset;
    objectToIdentifier[Own(asset).GetInstanceID()] = runtimeIdentifier;
}

Object& RuntimeAssetDatabase::MakeStandIn(const Type& type, std::uint32_t runtimeIdentifier) {
    // Owned and tied to its identifier, but kept out of diskAssets: later requests try the disk
    // again, and SaveAsset takes it for one from the disk, so the blank isn't written in place of
    // the real asset.
    Object& standIn = Own(*Objects::Make(type));
    if (auto* texture = As<Texture2D>(&standIn)) texture->Resize(1, 1);
    objectToIdentifier[standIn.GetInstanceID()] = runtimeIdentifier;
    return standIn;
}

bool RuntimeAssetDatabase::IsWaiting(const Object& object) const {
    return std::ranges::any_of(assetProviders, [&](auto& provider) { return provider->IsWaiting(object); });
}

void RuntimeAssetDatabase::DestroyUnused() {
    AssetsInUse inUse(owned);
    std::erase_if(owned, [&](const auto& entry) {
        const auto& [instanceId, object] = entry;
        // What waits to be written stays, even if nothing refers to it.
        if (object && (inUse.Contains(*object) || IsWaiting(*object))) return false;
        objectToIdentifier.erase(instanceId);
        sprites.originals.erase(instanceId);
        DestroyNow(object);
        return true;
    });
    // Comes last, so that entries whose objects were just destroyed go as well.
    std::erase_if(diskAssets, [](const auto& entry) { return !entry.second; });
}

void RuntimeAssetDatabase::SaveAsset(Object& asset, std::uint32_t runtimeIdentifier) {
    bool isFromDisk = asset.GetInstanceID() <= 0 && objectToIdentifier.contains(asset.GetInstanceID());
    if (isFromDisk) return;
    if (DiskAssetProvider* provider = FindProvider(asset.GetType()))
        provider->SaveAsset(asset, runtimeIdentifier);
}

bool RuntimeAssetDatabase::SaveNextChange() {
    // Stops at the first provider that wrote something, so one call does one piece of work. Later
    // providers get their turn once the earlier ones have nothing left.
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
