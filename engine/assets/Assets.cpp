/*
 * Turns paths below the assets folder into objects, with one entry for each pair of path and
 * loader. Get runs the whole way: FindLoader chooses by ending and wanted type, Find gives the
 * entry, Open loads it if it has no living object, and the Reference picks what is wanted from it.
 * Entries outlive their objects, which lets instance numbers survive unloading.
 */
#include "engine/assets/Assets.h"

#include <filesystem>
#include <map>
#include <stdexcept>
#include <unordered_map>
#include <utility>

#include "engine/Log.h"
#include "engine/assets/ObjectReader.h"
#include "engine/assets/Reference.h"
#include "engine/assets/TextAsset.h"
#include "engine/drawing/Font.h"
#include "engine/drawing/PictureFile.h"
#include "engine/drawing/Sprite.h"
#include "engine/drawing/Texture2D.h"
#include "engine/objects/Component.h"
#include "engine/objects/Copy.h"
#include "engine/objects/Scene.h"
#include "engine/sound/AudioClip.h"
#include "engine/types/Types.h"

namespace {

struct Loader;

struct Asset {
    void Keep(Object& loaded);
    void Number();
    int GetInstanceID(std::size_t part);

    std::string path;
    const Loader* loader = nullptr;
    Ref<Object> object;
    std::vector<int> instanceIDs;  // its own, and those of a template's parts
};

struct Loader {
    std::string_view ending;
    const Type& type;
    // Keeps the new asset before it reads what the asset refers to: that may refer back to it.
    void (*load)(Asset& asset);
};

std::string folder = "assets";
// The loader is part of the key because one picture file can give both a sprite and a texture. A
// std::map never moves its entries, and the pointers in byInstanceID depend on that.
std::map<std::pair<std::string, const Loader*>, Asset> assets;
std::unordered_map<int, Asset*> byInstanceID;

void Asset::Keep(Object& loaded) {
    object = &loaded;
    loaded.SetName(std::filesystem::path(path).stem());
    Number();
}

void Asset::Number() {
    // The asset itself must stay at index 0, whose number List hands out. The rest follow in the
    // order of the hierarchy, each object before its components, so a part gets its old number
    // after a reload only while that order is the same.
    std::vector<Object*> parts{object};
    if (auto* top = As<GameObject>(object))
        for (GameObject* part : top->GetHierarchy()) {
            if (part != top) parts.push_back(part);
            parts.insert(parts.end(), part->GetComponents().begin(), part->GetComponents().end());
        }
    for (std::size_t i = 0; i < parts.size(); ++i) Objects::SetAssetID(*parts[i], GetInstanceID(i));
}

// Numbers are made on demand and then kept, so an asset can have one before it is loaded. Each new
// number is also entered in byInstanceID, by which Load finds the way back.
int Asset::GetInstanceID(std::size_t part) {
    while (instanceIDs.size() <= part) {
        instanceIDs.push_back(Objects::NewAssetID());
        byInstanceID[instanceIDs.back()] = this;
    }
    return instanceIDs[part];
}

// What the file does not say stands in its template, if it has one.
void ReadData(const std::string& path, const WrittenValue& written, Object& data) {
    // The template is read first, through its own templates if it has some, and the fields written
    // here then go over its values. Each level has its own FieldReader, so messages name the file
    // that the value stands in.
    if (const WrittenValue* used = written.Find("template"))
        ReadData(used->GetText(), WrittenValue::Read(used->GetText()), data);
    FieldReader fields(path,
                       [](auto& reference, auto& wanted, auto&) { return &Assets::Get(reference, wanted); });
    for (const WrittenValue& member : written.parts)
        if (member.name != "type" && member.name != "template") fields.ReadField(member, member.name, data);
}

void LoadData(Asset& asset, const std::string& typeName, const WrittenValue& written) {
    const Type* type = Types::Find(typeName);
    // Components and game objects are refused because they belong to a template, and types without
    // make can't be created at all.
    bool isAsset = type && type->Is(TypeOf<Object>()) && !type->Is(TypeOf<Component>()) && type->make &&
                   type != &TypeOf<GameObject>() && type != &TypeOf<Scene>();
    if (!isAsset) throw std::invalid_argument(asset.path + ": There are no assets of the type " + typeName);
    Object& data = *Objects::Make(*type);
    asset.Keep(data);
    ReadData(asset.path, written, data);
    FinishLoading(data);
}

void LoadJson(Asset& asset) {
    WrittenValue written = WrittenValue::Read(asset.path);
    // A "type" marks a data asset; a file without one is read as a template of game objects.
    if (const WrittenValue* type = written.Find("type")) return LoadData(asset, type->GetText(), written);
    GameObject& top = GameObject::Make("", &Scene::Backstage());
    asset.Keep(top);
    ObjectReader(asset.path).ReadTemplate(written, top);
    FinishLoading(top);
}

template <class T, void (T::*load)(const std::string& file)>
void LoadFile(Asset& asset) {
    T* loaded = New<T>();
    asset.Keep(*loaded);
    (loaded->*load)(Assets::GetFile(asset.path));
}

template <int detail>
void LoadSprite(Asset& asset) {
    // Asks for the texture as an asset of its own, so the sprite shares it with whoever else loads
    // the same path as a texture.
    auto& texture = static_cast<Texture2D&>(Assets::Get(asset.path, TypeOf<Texture2D>()));
    asset.Keep(*Sprite::Make(texture, {}, {0.5f, 0.5f}, 100 * detail));
}

// A file is loaded by the first that gives what is wanted.
// clang-format off
const Loader Loaders[] = {
    {".json", TypeOf<Object>(), LoadJson},
    {".svg", TypeOf<Sprite>(), LoadSprite<PictureFile::SvgDetail>},
    {".svg", TypeOf<Texture2D>(), LoadFile<Texture2D, &Texture2D::LoadFile>},
    {".png", TypeOf<Sprite>(), LoadSprite<1>},
    {".png", TypeOf<Texture2D>(), LoadFile<Texture2D, &Texture2D::LoadFile>},
    {".jsonc", TypeOf<TextAsset>(), LoadFile<TextAsset, &TextAsset::LoadFile>},
    {".wav", TypeOf<AudioClip>(), LoadFile<AudioClip, &AudioClip::LoadWave>},
    {".ttf", TypeOf<Font>(), LoadFile<Font, &Font::LoadFile>},
};
// clang-format on

const Loader& FindLoader(std::string_view path, const Type& type) {
    // A .json file fits here whatever is wanted, as its type is known only once it is read. For
    // the others the order of the rows decides: a .png wanted as Object gives the sprite, not the
    // texture.
    for (const Loader& loader : Loaders)
        if (path.ends_with(loader.ending) && (loader.load == LoadJson || loader.type.Is(type))) return loader;
    throw std::invalid_argument(std::string(path) + " can't be a " + std::string(type.name.Simple()));
}

// Makes the entry when there is none yet, but loads nothing.
Asset& Find(std::string_view path, const Loader& loader) {
    Asset& asset = assets[{std::string(path), &loader}];
    asset.path = path;
    asset.loader = &loader;
    return asset;
}

void Load(Asset& asset) {
    try {
        asset.loader->load(asset);
    } catch (...) {
        // Keep may already have stored the object; left there half read, it would pass for a
        // loaded asset in the next Open.
        DestroyNow(asset.object);
        throw;
    }
    // Numbers once more: when Keep did it, a template had only its top object, and its parts have
    // been read since.
    asset.Number();
}

// Whoever asks for a sprite may soon show it.
Object& Open(Asset& asset) {
    if (!asset.object) Load(asset);
    const auto* sprite = As<Sprite>(asset.object.Get());
    if (sprite && sprite->GetTexture()) sprite->GetTexture()->ReadAhead();
    return *asset.object;
}

template <class Load>
Object* OrNone(Load&& load) {
    try {
        return &load();
    } catch (const std::exception& error) {
        Log::Error(error.what());
        return nullptr;
    }
}

}  // namespace

Object* Assets::Load(std::string_view path, const Type& type) {
    return OrNone([&]() -> Object& { return Get(path, type); });
}

Object& Assets::Get(std::string_view text, const Type& type) {
    Reference reference(text);
    return reference.In(Open(Find(reference.object, FindLoader(reference.object, type))), type);
}

Object* Assets::Load(int instanceID) {
    auto found = byInstanceID.find(instanceID);
    // The number of a template's part opens the whole asset too, and gives its top object.
    return found == byInstanceID.end() ? nullptr : OrNone([&]() -> Object& { return Open(*found->second); });
}

std::vector<Assets::Entry> Assets::List() {
    std::vector<Entry> entries;
    // With the error code, a folder that can't be opened gives an empty list instead of an
    // exception.
    std::error_code isMissing;
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder, isMissing)) {
        std::string path = file.path().lexically_relative(folder).generic_string(), name = path;
        if (path.starts_with("scenes/")) continue;
        for (const Loader& loader : Loaders) {
            if (!path.ends_with(loader.ending)) continue;
            if (name.empty()) name = path + "#" + std::string(loader.type.name.Simple());
            // The exchange leaves the name empty, so only the first fitting loader gets the plain
            // path. For cat.png the sprite is listed as "cat.png", and the texture as "cat.png#"
            // with its type's name.
            entries.push_back({std::exchange(name, ""), Find(path, loader).GetInstanceID(0)});
        }
    }
    return entries;
}

const std::string& Assets::GetPath(const Object& asset) {
    static const std::string none;
    auto found = byInstanceID.find(asset.GetInstanceID());
    return found == byInstanceID.end() ? none : found->second->path;
}

bool Assets::IsPath(std::string_view mentioned) {
    return std::ranges::any_of(Loaders,
                               [&](const Loader& loader) { return mentioned.ends_with(loader.ending); });
}

std::string Assets::GetFile(std::string_view path) {
    std::filesystem::path relative(path), file = folder / relative;
    // A normalized relative path can hold ".." only at its beginning. So "a/../b" fails the
    // comparison, and "../b" the last test.
    bool isInside =
        relative.is_relative() && relative == relative.lexically_normal() && *relative.begin() != "..";
    if (!isInside || !std::filesystem::is_regular_file(file))
        throw std::runtime_error("There is no asset " + std::string(path));
    return file;
}

void Assets::SetFolder(std::string newFolder) {
    folder = std::move(newFolder);
    // The entries and their numbers stay, so the next request for a path loads it from the new
    // folder under the old number.
    for (auto& [key, asset] : assets) DestroyNow(asset.object);
}
