#pragma once
#include <unordered_map>

#include "serializer/engine/AssetProviders.h"
#include "serializer/engine/AtlassBuilder.h"

// Keeps where a sprite lies on which texture.
class SpriteProvider : public ProviderOf<10, Sprite> {
public:
    Instance GetInstance(DeserializationTree& tree, const Type& type, std::uint32_t runtimeIdentifier,
                         int flags) override;
    bool SetupInstance(Object& object, std::uint32_t runtimeIdentifier, SerializationTree& tree) override;

    // Small sprites from the disk are packed into it. There is one while a room is loaded.
    static inline std::unique_ptr<AtlassBuilder> atlassBuilder;

private:
    struct OriginalData {
        std::uint32_t textureIdentifier = 0;
        Text name;
        bool isBig = false;
        float pixelsPerUnit = 0;
        Vector4 border;
        Rect rect;      // in texels of the texture
        Vector2 pivot;  // from the rectangle's corner, as a share of the whole texture
    };

    OriginalData GetData(const Sprite& sprite, SerializationTree& tree) const;
    static Sprite* TryToPack(const OriginalData& data, const Texture2D& texture,
                             RuntimeAssetDatabase& assets);
    static Sprite* MakeSprite(const OriginalData& data, Texture2D& texture);

    std::unordered_map<int, OriginalData> originals;  // of all that came from saves, by instance number
};
