/*
 * Reads the catalogue's records from JSON, checks the names in them, and finds or fetches the
 * pictures of an app. An entry joins two records of the same id: one with the package name, one
 * with the picture names and stores. A bad package name throws and costs the whole record, while a
 * bad picture name is only emptied. A picture that is already on the disk isn't requested again.
 */
#include "services/web/CrossPromoItem.h"

#include <filesystem>

#include "engine/Log.h"
#include "services/web/JsonRecord.h"
#include "services/web/LocalData.h"
#include "services/web/ServiceSettings.h"
#include "services/web/StorageManager.h"

namespace {

using Json = JsonRecord::Json;
using TextureName = CrossPromoGameData::TextureName;

// Indexed by ContentType, so the order has to be the same in both: Icon is 0, Banner 1 and
// TopImage 2.
constexpr Text TextureName::*Textures[] = {&TextureName::icon, &TextureName::banner, &TextureName::top_image};

// They become parts of paths and links.
bool IsPackageName(const std::string& text) {
    // "com.studio.game" passes, while "../game" fails at its first letter and "com/game" at the
    // slash. The test against 0x80 keeps letters to ASCII, whatever the locale says.
    return !text.empty() && text.front() != '.' && std::ranges::all_of(text, [](unsigned char letter) {
        return (letter < 0x80 && std::isalnum(letter)) || letter == '_' || letter == '.';
    });
}
bool IsFileName(const std::string& text) {
    // "icon.png" passes; "..", "a/icon.png" and names with control characters don't.
    return !text.empty() && text != "." && text != ".." &&
           std::ranges::none_of(text, [](unsigned char letter) {
               return letter < 0x20 || letter == 0x7f || letter == '/' || letter == '\\';
           });
}

}  // namespace

void CrossPromoGame::Describe(Description<CrossPromoGame>& type) {
    type.Saved("amazon_app_id", &CrossPromoGame::amazon_app_id)
        .Saved("bundle", &CrossPromoGame::bundle)
        .Saved("id", &CrossPromoGame::id)
        .Saved("ios_app_id", &CrossPromoGame::ios_app_id)
        .Saved("url_scheme", &CrossPromoGame::url_scheme);
}

// Throws when the package name is no good, so a caller that reads many records has to catch for
// each of them.
CrossPromoGame CrossPromoGame::CreateFromJson(const Json& json) {
    auto game = JsonRecord::Read<CrossPromoGame>(json);
    if (!IsPackageName(game.bundle)) throw std::invalid_argument("An app has no proper package name");
    return game;
}

void CrossPromoGameData::TextureName::Describe(Description<TextureName>& type) {
    type.Saved("icon", &TextureName::icon)
        .Saved("banner", &TextureName::banner)
        .Saved("top_image", &TextureName::top_image);
}

void CrossPromoGameData::Show::Describe(Description<Show>& type) {
    type.Saved("iOS", &Show::iOS).Saved("android", &Show::android).Saved("amazon", &Show::amazon);
}

void CrossPromoGameData::Describe(Description<CrossPromoGameData>& type) {
    type.Saved("texture_names", &CrossPromoGameData::texture_names)
        .Saved("id", &CrossPromoGameData::id)
        .Saved("show", &CrossPromoGameData::show);
}

CrossPromoGameData CrossPromoGameData::CreateFromJson(const Json& json) {
    auto data = JsonRecord::Read<CrossPromoGameData>(json);
    for (Text TextureName::*texture : Textures) {
        Text& name = data.texture_names.*texture;
        // An empty name fails the check too, so a picture that was never named is also logged.
        if (IsFileName(name)) continue;
        Log::Warning("A picture of the app " + std::to_string(data.id) + " has no proper name");
        name.clear();
    }
    return data;
}

bool CrossPromoGeneralData::CanShowGame(const CrossPromoGameData& data) {
    switch (Store) {
        case ApplicationStore::AppStore:
            return data.show.iOS;
        case ApplicationStore::PlayStore:
            return data.show.android;
        case ApplicationStore::Amazon:
            return data.show.amazon;
    }
    // Reached only when Store holds none of the values above; then nothing is shown.
    return false;
}

void CrossPromoItem::Describe(Description<CrossPromoItem>& type) {
    type.Saved("BasicData", &CrossPromoItem::BasicData)
        .Saved("CrossPromoData", &CrossPromoItem::CrossPromoData);
}

std::shared_ptr<CrossPromoItem> CrossPromoItem::CreateFromJson(const Json& json) {
    auto item = std::make_shared<CrossPromoItem>();
    item->BasicData = CrossPromoGame::CreateFromJson(json.at("BasicData"));
    item->CrossPromoData = CrossPromoGameData::CreateFromJson(json.at("CrossPromoData"));
    // Both halves carry the id, and the local picture paths are built from the one in BasicData.
    if (item->BasicData.id != item->CrossPromoData.id)
        throw std::invalid_argument("An app has another one's pictures");
    return item;
}

const Text& CrossPromoItem::GetTextureName(ContentType type) const {
    return CrossPromoData.texture_names.*Textures[static_cast<std::size_t>(type)];
}

// App 12 with the icon "a.png" gets a path that ends in "12_a.png". The id keeps apart two apps
// whose pictures have the same name in the shared folder.
std::string CrossPromoItem::GetLocalPath(ContentType type) const {
    return LocalData::GetPath() + std::to_string(BasicData.id) + "_" + GetTextureName(type);
}

std::string CrossPromoItem::GetUrl(ContentType type) const {
    const std::string path = GetLocalPath(type);
    std::error_code error;
    // With the error code a missing file or an unreadable folder gives false instead of an
    // exception, and so an empty address.
    return std::filesystem::is_regular_file(path, error) ? "file://" + path : "";
}

// A picture on the disk is marked as done at once. Otherwise the StorageManager gets a shared
// pointer to this item, so the item must itself be held by a shared_ptr: shared_from_this throws
// if it isn't. Without a StorageManager nothing is requested and the mark stays false.
void CrossPromoItem::Download(ContentType type) {
    if (!GetUrl(type).empty()) return SetIsDone(type);
    if (StorageManager* store = StorageManager::Instance) store->Download(shared_from_this(), type);
}

std::string CrossPromoItem::GetStoreUrl() const {
    const std::string& address = ServiceSettings::Get().clickLinkAddress;
    return address.empty() ? "" : address + BasicData.bundle;
}
