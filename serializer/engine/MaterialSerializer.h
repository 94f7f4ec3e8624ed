#pragma once
#include "engine/drawing/Material.h"
#include "serializer/engine/AssetProviders.h"

// Makes materials anew, over the shader of that name.
class MaterialProvider : public ProviderOf<10, Material> {
public:
    Instance GetInstance(DeserializationTree& tree, const Type& type, std::uint32_t runtimeIdentifier,
                         int flags) override;
    bool SetupInstance(Object& object, std::uint32_t runtimeIdentifier, SerializationTree& tree) override;
};

// The saved state of a material: the values of its shader's properties, and how it is drawn.
class MaterialSerializer {
public:
    static void RegisterMaterialSerialization();
    static void SerializeMaterial(Material& material, SerializationTree& tree);
    static void DeserializeMaterial(Material& material, DeserializationTree& tree, int end);
};
