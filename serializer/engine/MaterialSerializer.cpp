/*
 * Saves materials and restores them. The provider's header holds shader and name, enough to make a
 * material that the game doesn't have. The state follows as fields: property values with their
 * kinds, keywords, render queue and instancing. Textures are saved as identifiers and added as
 * dependencies. For a material of the game, the saved state is applied only if it was marked as
 * changed.
 */
#include "serializer/engine/MaterialSerializer.h"

#include "engine/Log.h"
#include "engine/drawing/Texture2D.h"
#include "serializer/DeserializationTree.h"
#include "serializer/ObjectIdentifierManager.h"
#include "serializer/SerializationTree.h"
#include "serializer/engine/RuntimeAssetDatabase.h"

namespace {

// Both enums stand in records, so their numbers must stay as they are.
enum FieldId { Values = 1, Keywords = 2, EnabledKeywords = 3, RenderQueue = 4, Instancing = 5, Changed = 6 };
enum PropertyKind : std::uint8_t { IsColor, IsVector, IsFloat, IsRange, IsTexture };

PropertyKind KindOf(const ShaderValue& value) {
    // The order is that of the alternatives in ShaderValue. IsRange is never written, which is why
    // index 3 gives IsTexture, whose number is 4.
    constexpr PropertyKind kinds[]{IsColor, IsVector, IsFloat, IsTexture};
    return kinds[value.index()];
}

// Unlike in fields, red comes first here.
void WriteValue(const Color& c, SerializationTree& tree) { tree.writer.WriteVector4({c.r, c.g, c.b, c.a}); }
void WriteValue(const Vector4& vector, SerializationTree& tree) { tree.writer.WriteVector4(vector); }
void WriteValue(float number, SerializationTree& tree) { tree.writer.WriteFloat(number); }
void WriteValue(const TextureSlot& slot, SerializationTree& tree) {
    Texture* texture = slot.texture;
    // 0 stands for no texture; ReadTexture relies on it.
    tree.writer.WriteUInt(texture ? tree.IdentifierManager.GetUpdatedIdentifier(texture->GetInstanceID())
                                  : 0);
    // Has the texture saved too, so that its identifier can be resolved on loading.
    tree.AddObjectDependency(slot.texture);
    tree.writer.WriteVector2(slot.offset);
    tree.writer.WriteVector2(slot.scale);
}

// First what the properties are: whoever reads them may not know the shader.
void SerializeValues(const Material& material, SerializationTree& tree) {
    int start = tree.writer.BeginObject();
    Array<std::int32_t> properties;
    Array<std::uint8_t> kinds;
    // A color and a float give two property ids and the kinds 0 and 2, then four numbers and one.
    // The values carry no marks of their own, so the loop below must keep the same order.
    for (const ShaderProperty& property : material.GetValues()) {
        properties.push_back(property.id);
        kinds.push_back(KindOf(property.value));
    }
    tree.writer.WriteIntArray(properties);
    tree.writer.WriteByteArray(kinds);
    for (const ShaderProperty& property : material.GetValues())
        std::visit([&](const auto& value) { WriteValue(value, tree); }, property.value);
    tree.writer.EndObject(Values, start);
}

// Without an identifier the texture stays as it is.
TextureSlot ReadTexture(const ShaderValue* present, DeserializationTree& tree) {
    std::uint32_t texture = tree.reader.ReadUInt();
    // Initializers in braces are evaluated from left to right, so the offset is read before the
    // scale, as they were written.
    TextureSlot slot{{}, tree.reader.ReadVector2(), tree.reader.ReadVector2()};
    if (texture != 0)
        slot.texture = As<Texture>(tree.GetObjectDependency(texture, DeserializeLoadFlags::DependencyLoad));
    else if (auto* before = std::get_if<TextureSlot>(present))
        slot.texture = before->texture;
    return slot;
}

void DeserializeValues(Material& material, DeserializationTree& tree) {
    SerializationReader& reader = tree.reader;
    reader.BeginObject();
    Array<std::int32_t> properties = reader.ReadIntArrayField();
    Array<std::uint8_t> kinds = reader.ReadByteArrayField();
    for (std::size_t i = 0; i < properties.size(); ++i) {
        int property = properties[i];
        // Throws when there are fewer kinds than properties, rather than reading past the end.
        switch (kinds.at(i)) {
            case IsColor: {
                auto [red, green, blue, alpha] = reader.ReadVector4();
                material.Set(property, Color{red, green, blue, alpha});
                break;
            }
            case IsVector:
                material.Set(property, reader.ReadVector4());
                break;
            // Ranges are plain floats, so both kinds are read alike.
            case IsFloat:
            case IsRange:
                material.Set(property, reader.ReadFloat());
                break;
            case IsTexture:
                // The present value goes along because ReadTexture keeps its texture when the
                // record has none.
                material.Set(property, ReadTexture(material.Find(property), tree));
                break;
            default:
                Log::Error("Unsupported type: " + std::to_string(kinds[i]), &material);
        }
    }
}

}  // namespace

InstanceProvider::Instance MaterialProvider::GetInstance(DeserializationTree& tree, const Type&,
                                                         std::uint32_t runtimeIdentifier, int) {
    // Both strings are read even if the game's own asset is then returned, as the reader has to
    // get past the header.
    const Text shader = tree.reader.ReadStringField(), name = tree.reader.ReadStringField();
    if (Object* asset = tree.GetAssetDatabase().GetLocalAssetFromRuntimeIdentifier(runtimeIdentifier))
        return {asset};
    // A material made here is handed to the asset database to own.
    return {&tree.GetAssetDatabase().Own(*Material::Make(*Shader::Find(shader), name))};
}

bool MaterialProvider::SetupInstance(Object& object, std::uint32_t, SerializationTree& tree) {
    Shader* shader = static_cast<Material&>(object).GetShader();
    // A material may lack a shader; its place in the header is filled all the same.
    tree.writer.WriteString(shader ? Text(shader->GetName()) : None);
    tree.writer.WriteString(object.GetName());
    return true;
}

void MaterialSerializer::RegisterMaterialSerialization() {
    SavedForm::SetMethods<Material, SerializeMaterial, DeserializeMaterial>();
    SerializationMappings::RegisterObjectSerializeDeserializeMethods(TypeOf<Material>());
}

static bool IsOfTheGame(const Material& material, const RuntimeAssetDatabase& assets) {
    return assets.IsLocalAsset(material.GetInstanceID());
}

void MaterialSerializer::SerializeMaterial(Material& material, SerializationTree& tree) {
    // Has to be the first field: the reader skips the fields of a game material until it meets
    // this mark.
    if (IsOfTheGame(material, tree.GetAssetDatabase()) && material.IsChanged())
        tree.writer.WriteBoolField(Changed, true);
    SerializeValues(material, tree);
    Array<Text> keywords;
    Array<std::uint8_t> enabled;
    // Names and states go into two arrays that match by position.
    for (const Material::Keyword& keyword : material.keywords) {
        keywords.push_back(keyword.name);
        enabled.push_back(keyword.isEnabled);
    }
    tree.writer.WriteStringArrayField(Keywords, keywords);
    tree.writer.WriteByteArrayField(EnabledKeywords, enabled);
    tree.writer.WriteIntField(RenderQueue, material.renderQueue);
    tree.writer.WriteBoolField(Instancing, material.enableInstancing);
}

void MaterialSerializer::DeserializeMaterial(Material& material, DeserializationTree& tree, int end) {
    SerializationReader& reader = tree.reader;
    // What play left alone looks as this version of the game has it.
    bool isWanted = !IsOfTheGame(material, tree.GetAssetDatabase());
    tree.ReadFields(end, [&](std::int32_t id) {
        // From this field on, a material of the game is treated like any other.
        if (id == Changed) isWanted = true;
        if (!isWanted) return;
        switch (id) {
            case Values:
                return DeserializeValues(material, tree);
            case Keywords:
                // The list is replaced as a whole. The states come in the next field and need the
                // names to be there already.
                material.keywords.clear();
                for (Text& keyword : reader.ReadStringArrayField()) material.keywords.push_back({keyword});
                break;
            case EnabledKeywords: {
                Array<std::uint8_t> enabled = reader.ReadByteArrayField();
                // Arrays of different length do no harm: with three names and two states, the
                // third keyword keeps the state it was created with.
                for (std::size_t i = 0; i < std::min(enabled.size(), material.keywords.size()); ++i)
                    material.keywords[i].isEnabled = enabled[i] == 1;
                break;
            }
            case RenderQueue:
                material.renderQueue = reader.ReadIntField();
                break;
            case Instancing:
                material.enableInstancing = reader.ReadBoolField();
                break;
        }
    });
}
