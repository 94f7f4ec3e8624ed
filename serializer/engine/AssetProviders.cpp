#include "serializer/engine/AssetProviders.h"

#include "engine/drawing/Texture2D.h"
#include "serializer/DeserializationTree.h"
#include "serializer/SerializationTree.h"
#include "serializer/engine/RuntimeAssetDatabase.h"

InstanceProvider::Instance NonSerializableObjectsProvider::GetInstance(DeserializationTree& tree,
                                                                       const Type& type,
                                                                       std::uint32_t runtimeIdentifier, int) {
    RuntimeAssetDatabase& assets = tree.GetAssetDatabase();
    Object* asset = assets.GetLocalAssetFromRuntimeIdentifier(runtimeIdentifier);
    return {asset ? asset : &assets.MakeStandIn(type, runtimeIdentifier), false};
}

bool Texture2DProvider::IsBig(const Texture2D& texture) {
    // One long side is enough: 512 by 512 is small, 513 by 1 is big.
    return texture.GetWidth() > MaxSize || texture.GetHeight() > MaxSize;
}

Texture2D* Texture2DProvider::Find(RuntimeAssetDatabase& assets, std::uint32_t runtimeIdentifier,
                                   bool isBig) {
    auto fromGame = [&] {
        return As<Texture2D>(assets.GetLocalAssetFromRuntimeIdentifier(runtimeIdentifier));
    };
    // A small texture skips this step, so that the disk is asked before the game.
    if (Texture2D* texture = isBig ? fromGame() : nullptr) return texture;
    Object* fromDisk = assets.GetDiskAssetFromRuntimeIdentifier(TypeOf<Texture2D>(), runtimeIdentifier);
    if (auto* texture = As<Texture2D>(fromDisk)) return texture;
    // For a big one the game has already been asked, so nothing is left to try and the result is
    // null.
    return isBig ? nullptr : fromGame();
}

InstanceProvider::Instance Texture2DProvider::GetInstance(DeserializationTree& tree, const Type& type,
                                                          std::uint32_t runtimeIdentifier, int) {
    RuntimeAssetDatabase& assets = tree.GetAssetDatabase();
    // Reads the flag that SetupInstance wrote. It is read whether or not a texture is found, so
    // the reader moves on by the same amount.
    Object* texture = Find(assets, runtimeIdentifier, tree.reader.ReadBool());
    return {texture ? texture : &assets.MakeStandIn(type, runtimeIdentifier), false};
}

bool Texture2DProvider::SetupInstance(Object& object, std::uint32_t runtimeIdentifier,
                                      SerializationTree& tree) {
    // The size is judged while the texture is at hand; on loading, the flag must be known before
    // there is a texture to measure.
    tree.writer.WriteBool(IsBig(static_cast<Texture2D&>(object)));
    // Called for big textures too, as Find turns to the disk when the game lacks one.
    tree.GetAssetDatabase().SaveAsset(object, runtimeIdentifier);
    return false;
}

InstanceProvider::Instance AudioClipProvider::GetInstance(DeserializationTree& tree, const Type& type,
                                                          std::uint32_t runtimeIdentifier, int) {
    RuntimeAssetDatabase& assets = tree.GetAssetDatabase();
    Object* clip = assets.GetLocalAssetFromRuntimeIdentifier(runtimeIdentifier);
    // The game comes first and the disk second, whatever the size of the clip. Nothing is read
    // from the stream, as SetupInstance writes nothing to it.
    if (!clip) clip = assets.GetDiskAssetFromRuntimeIdentifier(type, runtimeIdentifier);
    return {clip ? clip : &assets.MakeStandIn(type, runtimeIdentifier), false};
}

bool AudioClipProvider::SetupInstance(Object& object, std::uint32_t runtimeIdentifier,
                                      SerializationTree& tree) {
    tree.GetAssetDatabase().SaveAsset(object, runtimeIdentifier);
    return false;
}

InstanceProvider::Instance ShaderProvider::GetInstance(DeserializationTree& tree, const Type&, std::uint32_t,
                                                       int) {
    return {Shader::Find(tree.reader.ReadStringField()), false};
}

bool ShaderProvider::SetupInstance(Object& object, std::uint32_t, SerializationTree& tree) {
    tree.writer.WriteString(object.GetName());
    return false;
}

InstanceProvider::Instance ScriptableObjectProvider::GetInstance(DeserializationTree& tree, const Type& type,
                                                                 std::uint32_t runtimeIdentifier, int) {
    if (Object* asset = tree.GetAssetDatabase().GetLocalAssetFromRuntimeIdentifier(runtimeIdentifier))
        return {asset, false};
    Text name = tree.reader.ReadStringField();
    // Reached only when the game has no asset with this identifier. The new object then gets the
    // name that SetupInstance stored.
    Object& asset = tree.GetAssetDatabase().Own(*Objects::Make(type));
    asset.SetName(std::move(name));
    return {&asset};
}

bool ScriptableObjectProvider::SetupInstance(Object& object, std::uint32_t, SerializationTree& tree) {
    tree.writer.WriteString(object.GetName());
    // True, unlike for the textures, clips and shaders above.
    return true;
}

InstanceProvider::Instance DefaultInstanceProvider::GetInstance(DeserializationTree& tree, const Type& type,
                                                                std::uint32_t, int) {
    // A type without a make function can't be created, so its instance is null.
    return {type.make ? &tree.GetAssetDatabase().Own(*Objects::Make(type)) : nullptr};
}
