/*
 * Declares which provider answers for which types of object when saves are written and read. Each
 * one states the types it takes, its order among the providers, how to get an instance on loading
 * and what to store about it on saving. ProviderOf covers the first two for fixed lists of types,
 * while data assets and the default have tests of their own.
 */
#pragma once
#include "engine/animation/RuntimeAnimatorController.h"
#include "engine/assets/TextAsset.h"
#include "engine/drawing/Font.h"
#include "engine/drawing/Shader.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioMixerGroup.h"
#include "serializer/InstanceProvider.h"

class RuntimeAssetDatabase;

// Provides for exactly these types.
template <int order, class... Provided>
class ProviderOf : public InstanceProvider {
public:
    // Compares addresses, so each type must have a single description object. A type derived from
    // a listed one does not match.
    bool CanProvide(const Type& type) const override { return ((&type == &TypeOf<Provided>()) || ...); }
    int Order() const override { return order; }
};

// Assets that only the game itself can have.
class NonSerializableObjectsProvider
    : public ProviderOf<1, AudioMixerGroup, Font, RuntimeAnimatorController, TextAsset> {
public:
    Instance GetInstance(DeserializationTree& tree, const Type& type, std::uint32_t runtimeIdentifier,
                         int flags) override;
    // Stores nothing, so GetInstance has to manage with the type and the identifier.
    bool SetupInstance(Object&, std::uint32_t, SerializationTree&) override { return false; }
};

class Texture2DProvider : public ProviderOf<10, Texture2D> {
public:
    static constexpr int MaxSize = 512;  // texels along a side; what is larger counts as big
    // Decided on saving and stored as a flag, which GetInstance passes on to Find.
    static bool IsBig(const Texture2D& texture);
    // Big ones are taken from the game if it has them, small ones from the disk.
    static Texture2D* Find(RuntimeAssetDatabase& assets, std::uint32_t runtimeIdentifier, bool isBig);

    Instance GetInstance(DeserializationTree& tree, const Type& type, std::uint32_t runtimeIdentifier,
                         int flags) override;
    bool SetupInstance(Object& object, std::uint32_t runtimeIdentifier, SerializationTree& tree) override;
};

class AudioClipProvider : public ProviderOf<10, AudioClip> {
public:
    Instance GetInstance(DeserializationTree& tree, const Type& type, std::uint32_t runtimeIdentifier,
                         int flags) override;
    // Hands the clip to the asset database and adds nothing to the stream.
    bool SetupInstance(Object& object, std::uint32_t runtimeIdentifier, SerializationTree& tree) override;
};

class ShaderProvider : public ProviderOf<11, Shader> {
public:
    // Reads a name, so it must be called at the place in the stream where SetupInstance wrote it.
    Instance GetInstance(DeserializationTree& tree, const Type& type, std::uint32_t runtimeIdentifier,
                         int flags) override;
    bool SetupInstance(Object& object, std::uint32_t runtimeIdentifier, SerializationTree& tree) override;
};

// Makes whatever nobody else provides.
class DefaultInstanceProvider : public InstanceProvider {
public:
    // Accepts everything, so it must come after all the others; its order is the highest here.
    bool CanProvide(const Type&) const override { return true; }
    int Order() const override { return 999; }
    Instance GetInstance(DeserializationTree& tree, const Type& type, std::uint32_t runtimeIdentifier,
                         int flags) override;
    bool SetupInstance(Object&, std::uint32_t, SerializationTree&) override { return true; }
};

// Data assets: those of the game are found, others are made anew.
class ScriptableObjectProvider : public InstanceProvider {
public:
    // Asks the type itself instead of comparing addresses with a fixed list, as ProviderOf does.
    bool CanProvide(const Type& type) const override { return type.Is(TypeOf<DataAsset>()); }
    int Order() const override { return 20; }
    Instance GetInstance(DeserializationTree& tree, const Type& type, std::uint32_t runtimeIdentifier,
                         int flags) override;
    bool SetupInstance(Object& object, std::uint32_t runtimeIdentifier, SerializationTree& tree) override;
};
