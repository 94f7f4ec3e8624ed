/*
 * Writes a texture as one record of name, size, sampling settings, byte count and PNG bytes, and
 * fills a texture from such a record. Write and Read each spell out the layout by hand, so a field
 * that is added, removed or moved in one must change in the other too.
 */
#include "serializer/engine/TextureAssetProvider.h"

#include "engine/drawing/Texture2D.h"
#include "serializer/SerializationWriter.h"

const Type& TextureAssetProvider::CanProvideFor() const { return TypeOf<Texture2D>(); }

int TextureAssetProvider::Write(Object& asset, SerializationWriter& record) const {
    auto& texture = static_cast<Texture2D&>(asset);
    std::vector<std::byte> image = texture.EncodePng();
    record.WriteString(texture.GetName());
    record.WriteInt(texture.GetWidth());
    record.WriteInt(texture.GetHeight());
    record.WriteInt(texture.anisoLevel);
    for (TextureWrapMode mode : {texture.wrapModeU, texture.wrapModeV, texture.wrapModeW})
        record.WriteInt(static_cast<std::int32_t>(mode));
    record.WriteBool(texture.hasMipmaps);
    record.WriteInt(static_cast<std::int32_t>(image.size()));
    // Taken after the byte count, so the caller learns where the PNG bytes begin, not where the
    // record does.
    int start = record.GetPosition();
    record.Write({reinterpret_cast<const std::uint8_t*>(image.data()), image.size()});
    return start;
}

void TextureAssetProvider::Read(Object& asset, SerializationReader& record) const {
    auto& texture = static_cast<Texture2D&>(asset);
    texture.SetName(record.ReadStringField());
    // Width and height take four bytes each, which makes the 8 to pass over.
    record.OfsetPosition(8);  // the picture knows its size
    texture.anisoLevel = record.ReadInt();
    for (TextureWrapMode* mode : {&texture.wrapModeU, &texture.wrapModeV, &texture.wrapModeW})
        *mode = static_cast<TextureWrapMode>(record.ReadInt());
    texture.hasMipmaps = record.ReadBool();
    texture.Decode(std::as_bytes(record.ReadBytes(record.ReadCount(1))));
}
