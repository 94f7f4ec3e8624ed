/*
 * Sets up serialization once: first the methods that write and read the state of each type, then
 * the providers that find or make the objects, and last the cache. Close takes the finished list
 * of providers and ends the setup.
 */
#include "serializer/SerializationMappings.h"
#include "engine/drawing/Texture2D.h"
#include "serializer/SerializerMethodsAndroid.h"
#include "serializer/engine/ComponentProvider.h"
#include "serializer/engine/EngineComponentSerializers.h"
#include "serializer/engine/GameObjectProvider.h"
#include "serializer/engine/GameObjectSerialization.h"
#include "serializer/engine/MaterialSerializer.h"
#include "serializer/engine/SpriteProvider.h"
#include "serializer/engine/TransformSerialization.h"

void SerializationMappings::Initialize() {
    // A repeated call changes nothing.
    if (IsClosed()) return;
    GameObjectSerialization::RegisterGameObjectSerialization();
    TransformSerialization::RegisterTransformSerialization();
    EngineComponentSerializers::RegisterSerializers();
    MaterialSerializer::RegisterMaterialSerialization();
    // For these types a provider is all there is; no methods for their fields are set here.
    for (const Type* type :
         {&TypeOf<Texture2D>(), &TypeOf<Sprite>(), &TypeOf<AudioClip>(), &TypeOf<Shader>(), &TypeOf<Font>(),
          &TypeOf<AudioMixerGroup>(), &TypeOf<RuntimeAnimatorController>()})
        RegisterProviderOnlyType(*type);
    SerializerMethodsAndroid::RegisterSerializers();

    // Static, because Close receives pointers that must stay valid after this function returns.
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
    // The provider that accepts every type stands last.
    Close({&gameObjects, &fromGame, &materials, &textures, &audioClips, &sprites, &shaders, &dataAssets,
           &components, &others});
    SerializerMethodsAndroid::InitializeCache();
}
