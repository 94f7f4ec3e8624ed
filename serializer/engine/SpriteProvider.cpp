#include "serializer/engine/SpriteProvider.h"

#include "serializer/DeserializationTree.h"
#include "serializer/ObjectIdentifierManager.h"
#include "serializer/SerializationTree.h"
#include "serializer/engine/RuntimeAssetDatabase.h"

namespace {

Vector2 SizeOf(const Texture2D& texture) {
    return {static_cast<float>(texture.GetWidth()), static_cast<float>(texture.GetHeight())};
}

}  // namespace

SpriteProvider::OriginalData SpriteProvider::GetData(const Sprite& sprite, SerializationTree& tree) const {
    if (auto packed = originals.find(sprite.GetInstanceID()); packed != originals.end())
        return packed->second;
    OriginalData data;
    data.name = sprite.GetName();
    data.pixelsPerUnit = sprite.GetPixelsPerUnit();
    data.border = sprite.GetBorder();
    data.rect = sprite.GetRectangle();
    if (Texture2D* texture = sprite.GetTexture()) {
        data.textureIdentifier = tree.IdentifierManager.GetUpdatedIdentifier(texture->GetInstanceID());
        data.isBig = Texture2DProvider::IsBig(*texture);
        data.pivot = sprite.GetPivot() / SizeOf(*texture);
        tree.GetAssetDatabase().SaveAsset(*texture, data.textureIdentifier);
    }
    return data;
}

bool SpriteProvider::SetupInstance(Object& object, std::uint32_t, SerializationTree& tree) {
    OriginalData data = GetData(static_cast<Sprite&>(object), tree);
    SerializationWriter& writer = tree.writer;
    writer.WriteUInt(data.textureIdentifier);
    writer.WriteString(data.name);
    writer.WriteBool(data.isBig);
    writer.WriteFloat(data.pixelsPerUnit);
    writer.WriteVector4(data.border);
    writer.WriteRect(data.rect);
    writer.WriteVector2(data.pivot);
    return false;
}

InstanceProvider::Instance SpriteProvider::GetInstance(DeserializationTree& tree, const Type& type,
                                                       std::uint32_t runtimeIdentifier, int) {
    SerializationReader& reader = tree.reader;
    OriginalData data{.textureIdentifier = reader.ReadUInt(),
                      .name = reader.ReadStringField(),
                      .isBig = reader.ReadBool(),
                      .pixelsPerUnit = reader.ReadFloat(),
                      .border = reader.ReadVector4(),
                      .rect = reader.ReadRect(),
                      .pivot = reader.ReadVector2()};
    RuntimeAssetDatabase& assets = tree.GetAssetDatabase();
    if (auto* fromGame = As<Sprite>(assets.GetLocalAssetFromRuntimeIdentifier(runtimeIdentifier)))
        return {fromGame, false};
    if (auto* known = As<Sprite>(assets.GetDiskAssetFromRuntimeIdentifier(type, runtimeIdentifier)))
        return {known, false};
    Texture2D* texture = Texture2DProvider::Find(assets, data.textureIdentifier, data.isBig);
    if (!texture) return {nullptr, false};
    tree.IdentifierManager.AddExistingIdentifier(texture->GetInstanceID(), data.textureIdentifier);
    Sprite& sprite = Make(data, *texture, assets);
    assets.AddDiskAsset(sprite, runtimeIdentifier);
    return {&sprite, false};
}

// Only what shows a whole texture is packed: the rest of a sheet would take up room for nothing.
Sprite& SpriteProvider::Make(const OriginalData& data, Texture2D& texture, RuntimeAssetDatabase& assets) {
    Vector2 size = SizeOf(texture);
    bool isWhole = data.rect == Rect{0, 0, size.x, size.y};
    if (atlassBuilder && isWhole && !data.isBig && !assets.IsLocalAsset(texture.GetInstanceID())) {
        Sprite& sprite =
            atlassBuilder->CreateSprite(texture, data.name, data.pivot, data.pixelsPerUnit, data.border);
        originals[sprite.GetInstanceID()] = data;
        assets.ReleaseDiskAsset(data.textureIdentifier);
        return sprite;
    }
    Vector2 pivot = data.pivot * size / data.rect.Size();
    Sprite& sprite = *Sprite::Make(texture, data.rect, pivot, data.pixelsPerUnit, data.border);
    sprite.SetName(data.name);
    return sprite;
}
