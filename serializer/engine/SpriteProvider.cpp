#include "serializer/engine/SpriteProvider.h"

#include "engine/drawing/Texture2D.h"
#include "serializer/DeserializationTree.h"
#include "serializer/ObjectIdentifierManager.h"
#include "serializer/SerializationTree.h"
#include "serializer/engine/RuntimeAssetDatabase.h"

namespace {

Vector2 SizeOf(const Texture2D& texture) {
    return {static_cast<float>(texture.GetWidth()), static_cast<float>(texture.GetHeight())};
}

OriginalSprite Describe(const Sprite& sprite, SerializationTree& tree) {
    const auto& originals = tree.GetAssetDatabase().sprites.originals;
    if (auto known = originals.find(sprite.GetInstanceID()); known != originals.end()) return known->second;
    OriginalSprite original;
    original.name = sprite.GetName();
    original.pixelsPerUnit = sprite.GetPixelsPerUnit();
    original.border = sprite.GetBorder();
    original.rect = sprite.GetRectangle();
    if (Texture2D* texture = sprite.GetTexture()) {
        original.textureIdentifier = tree.IdentifierManager.GetUpdatedIdentifier(texture->GetInstanceID());
        original.isBig = Texture2DProvider::IsBig(*texture);
        // A share of the whole texture, not of the rectangle: 16 texels in a texture 64 wide give
        // 0.25. MakeSprite turns it back: 0.25 * 64 / 32 is 0.5 of a rectangle 32 wide.
        original.pivot = sprite.GetPivot() / SizeOf(*texture);
        tree.GetAssetDatabase().SaveAsset(*texture, original.textureIdentifier);
    }
    return original;
}

// A texture from the disk that is small, and shown as a whole, gives way to its copy in an atlas.
Sprite* TryToPack(const OriginalSprite& original, const Texture2D& texture, RuntimeAssetDatabase& assets) {
    std::optional<AtlassBuilder>& atlasses = assets.sprites.atlassBuilder;
    bool isWhole = original.rect == Rect{0, 0, SizeOf(texture).x, SizeOf(texture).y};
    if (!atlasses || original.isBig || !isWhole || assets.IsLocalAsset(texture.GetInstanceID()))
        return nullptr;
    // The pivot needs no conversion here, as the rectangle covers the whole texture and both
    // shares are equal.
    Sprite& sprite = atlasses->CreateSprite(texture, original.name, original.pivot, original.pixelsPerUnit,
                                            original.border);
    // Runs for each packed sprite; Own leaves the entry of an atlas that it knows as it is.
    assets.Own(*sprite.GetTexture());
    return &sprite;
}

Sprite& MakeSprite(const OriginalSprite& original, Texture2D& texture) {
    Vector2 pivot = original.pivot * SizeOf(texture) / original.rect.Size();
    Sprite* sprite = Sprite::Make(texture, original.rect, pivot, original.pixelsPerUnit, original.border);
    sprite->SetName(original.name);
    return *sprite;
}

}  // namespace

bool SpriteProvider::SetupInstance(Object& object, std::uint32_t, SerializationTree& tree) {
    OriginalSprite original = Describe(static_cast<Sprite&>(object), tree);
    SerializationWriter& writer = tree.writer;
    writer.WriteUInt(original.textureIdentifier);
    writer.WriteString(original.name);
    writer.WriteBool(original.isBig);
    writer.WriteFloat(original.pixelsPerUnit);
    writer.WriteVector4(original.border);
    writer.WriteRect(original.rect);
    writer.WriteVector2(original.pivot);
    return false;
}

InstanceProvider::Instance SpriteProvider::GetInstance(DeserializationTree& tree, const Type& type,
                                                       std::uint32_t runtimeIdentifier, int) {
    SerializationReader& reader = tree.reader;
    // Members in braces are evaluated from left to right, so this reads in the order in which
    // SetupInstance writes. It is all read before the early returns, so the reader always gets
    // past it.
    OriginalSprite original{.textureIdentifier = reader.ReadUInt(),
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
    // Has to be asked before Find, which may load the texture: one that was in memory before may
    // have other users and must outlast the packing.
    bool isTextureShared = assets.IsInMemory(original.textureIdentifier);
    Texture2D* texture = Texture2DProvider::Find(assets, original.textureIdentifier, original.isBig);
    Sprite* sprite = texture ? TryToPack(original, *texture, assets) : nullptr;
    if (sprite) {
        // A texture that came in just for the copy can go. The second question spares one that
        // isn't registered as a disk asset, such as one that still waits to be written.
        if (!isTextureShared && assets.IsInMemory(original.textureIdentifier)) DestroyNow(texture);
    } else {
        Object& shown =
            texture ? *texture : assets.MakeStandIn(TypeOf<Texture2D>(), original.textureIdentifier);
        sprite = &assets.Own(MakeSprite(original, static_cast<Texture2D&>(shown)));
    }
    if (texture) assets.AddDiskAsset(*sprite, runtimeIdentifier);
    assets.sprites.originals[sprite->GetInstanceID()] = std::move(original);
    return {sprite, false};
}
