/*
 * Gives the shared file of the base class its format for sounds; the base decides when to write or
 * read one and where it lies.
 */
#pragma once
#include "serializer/engine/DiskAssetProvider.h"

// Keeps sounds as 16-bit samples.
class AudioClipAssetProvider : public DiskAssetProvider {
public:
    explicit AudioClipAssetProvider(const std::string& folder)
        : DiskAssetProvider(folder, "AudioClipAssetProvider.bin") {}
    const Type& CanProvideFor() const override;

private:
    int Write(Object& asset, SerializationWriter& record) const override;
    void Read(Object& asset, SerializationReader& record) const override;
};
