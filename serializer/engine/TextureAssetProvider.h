/*
 * Plugs the layout of a texture record into DiskAssetProvider, which gets the folder and a fixed
 * file name and reaches the private overrides as virtual functions.
 */
#pragma once
#include "serializer/engine/DiskAssetProvider.h"

// Keeps textures as PNG pictures.
class TextureAssetProvider : public DiskAssetProvider {
public:
    explicit TextureAssetProvider(const std::string& folder)
        : DiskAssetProvider(folder, "TextureAssetProvider.bin") {}
    const Type& CanProvideFor() const override;

private:
    int Write(Object& asset, SerializationWriter& record) const override;
    void Read(Object& asset, SerializationReader& record) const override;
};
