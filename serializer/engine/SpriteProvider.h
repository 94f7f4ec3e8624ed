/*
 * Covers both directions for sprites: GetInstance works from a DeserializationTree and hands back
 * an instance, SetupInstance takes an existing object and a SerializationTree.
 */
#pragma once
#include "engine/drawing/Sprite.h"
#include "serializer/engine/AssetProviders.h"

// Keeps where a sprite lies on which texture.
class SpriteProvider : public ProviderOf<10, Sprite> {
public:
    Instance GetInstance(DeserializationTree& tree, const Type& type, std::uint32_t runtimeIdentifier,
                         int flags) override;
    bool SetupInstance(Object& object, std::uint32_t runtimeIdentifier, SerializationTree& tree) override;
};
