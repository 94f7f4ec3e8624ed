#include "serializer/SerializationMappings.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/types/Types.h"
#include "serializer/engine/ComponentProvider.h"
#include "serializer/engine/DefaultInstanceProvider.h"
#include "serializer/engine/EngineComponentSerializers.h"
#include "serializer/engine/GameObjectProvider.h"
#include "serializer/engine/GameObjectSerialization.h"
#include "serializer/engine/MaterialSerializer.h"
#include "serializer/engine/SpriteProvider.h"
#include "serializer/engine/TransformSerialization.h"
#include "serializer/generated/SerializerMethodsAndroid.h"

namespace {

constinit std::vector<SerializationMappings::SerializeData> entries;  // by the number of their type

bool isClosed = false;

std::vector<InstanceProvider*> MakeProviders() {
    static GameObjectProvider gameObjects;
    static NonSerializableObjectsProvider fromGame;
    static MaterialProvider materials;
    static Texture2DProvider textures;
    static AudioClipProvider audioClips;
    static SpriteProvider sprites;
    static ShaderProvider shaders;
    static ScriptableObjectProvider dataAssets;
    static ComponentProvider components;
    static DefaultInstanceProvider others;
    std::vector<InstanceProvider*> all{
        &gameObjects, &fromGame, &materials,  &textures,   &audioClips,
        &sprites,     &shaders,  &dataAssets, &components, &others,
    };
    std::ranges::stable_sort(all, {}, &InstanceProvider::Order);
    return all;
}

InstanceProvider& GetProvider(const Type& type) {
    static const std::vector<InstanceProvider*> providers = MakeProviders();
    for (InstanceProvider* provider : providers)
        if (provider->CanProvide(type)) return *provider;
    throw std::logic_error("No provider found for " + std::string(type.name.full));
}

void Register(const Type& type, const SavedForm* form) {
    if (isClosed) {
        Log::Info("Cannot register serialize method now, make it in InitializeCacheMethod!");
        return;
    }
    if (entries.size() <= type.number) entries.resize(type.number + 1);
    entries[type.number] = {&type, type.name.Id(), &GetProvider(type), form};
}

}  // namespace

void SerializationMappings::Initialize() {
    if (isClosed) return;
    GameObjectSerialization::RegisterGameObjectSerialization();
    TransformSerialization::RegisterTransformSerialization();
    EngineComponentSerializers::RegisterSerializers();
    MaterialSerializer::RegisterMaterialSerialization();
    for (const Type* type :
         {&TypeOf<Texture2D>(), &TypeOf<Sprite>(), &TypeOf<AudioClip>(), &TypeOf<Shader>(), &TypeOf<Font>(),
          &TypeOf<AudioMixerGroup>(), &TypeOf<RuntimeAnimatorController>()})
        RegisterProviderOnlyType(*type);
    SerializerMethodsAndroid::RegisterSerializers();
    isClosed = true;
}

const SerializationMappings::SerializeData* SerializationMappings::GetObjectSerializer(const Type& type) {
    if (type.number >= entries.size()) return nullptr;
    const SerializeData& data = entries[type.number];
    return data.type ? &data : nullptr;
}

const SerializationMappings::SerializeData* SerializationMappings::GetObjectDeserializer(
    std::int64_t typeId) {
    const Type* type = Types::Find(typeId);
    return type ? GetObjectSerializer(*type) : nullptr;
}

void SerializationMappings::RegisterObjectSerializeDeserializeMethods(const Type& type) {
    Register(type, &SavedForm::Of(type));
}
void SerializationMappings::RegisterProviderOnlyType(const Type& type) { Register(type, nullptr); }
