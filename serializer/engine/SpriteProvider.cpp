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
    if (auto known = originals.find(sprite.GetInstanceID()); known != originals.end()) return known->second;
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
    Sprite* sprite = texture ? TryToPack(data, *texture, assets) : nullptr;
    if (!sprite) {
        Object& shown = texture ? *texture : assets.MakeStandIn(TypeOf<Texture2D>(), data.textureIdentifier);
        sprite = MakeSprite(data, static_cast<Texture2D&>(shown));
    }
    originals[sprite->GetInstanceID()] = data;
    if (texture) assets.AddDiskAsset(*sprite, runtimeIdentifier);
    return {sprite, false};
}

// A texture from the disk that is small, and shown as a whole, gives way to its copy in an atlas.
Sprite* SpriteProvider::TryToPack(const OriginalData& data, const Texture2D& texture,
                                  RuntimeAssetDatabase& assets) {
    bool isWhole = data.rect == Rect{0, 0, SizeOf(texture).x, SizeOf(texture).y};
    if (!atlassBuilder || data.isBig || !isWhole || assets.IsLocalAsset(texture.GetInstanceID()))
        return nullptr;
    Sprite& sprite =
        atlassBuilder->CreateSprite(texture, data.name, data.pivot, data.pixelsPerUnit, data.border);
    assets.ReleaseDiskAsset(data.textureIdentifier);
    return &sprite;
}

Sprite* SpriteProvider::MakeSprite(const OriginalData& data, Texture2D& texture) {
    Vector2 pivot = data.pivot * SizeOf(texture) / data.rect.Size();
    Sprite* sprite = Sprite::Make(texture, data.rect, pivot, data.pixelsPerUnit, data.border);
    sprite->SetName(data.name);
    return sprite;
}
