#pragma once
#include <array>
#include <memory>
#include <nlohmann/json_fwd.hpp>

#include "services/start/GameInformations.h"

// Others write these records too. What can't be read or isn't safe to use throws, here and in all of them.

// What the catalogue tells of an app: where to get it.
struct CrossPromoGame {
    static constexpr TypeName Stored{"Services", "Services.CrossPromo.CrossPromoGame"};
    static void Describe(Description<CrossPromoGame>& type);
    static CrossPromoGame CreateFromJson(const nlohmann::ordered_json& json);

    Text amazon_app_id;
    Text bundle;  // its package name
    int id = 0;
    int ios_app_id = 0;
    Text url_scheme;
};

// And how to show it.
struct CrossPromoGameData {
    struct TextureName {
        static constexpr TypeName Stored{"Services", "Services.CrossPromo.CrossPromoGameData+TextureName"};
        static void Describe(Description<TextureName>& type);

        Text icon, banner, top_image;
    };
    struct Show {  // in which stores
        static constexpr TypeName Stored{"Services", "Services.CrossPromo.CrossPromoGameData+Show"};
        static void Describe(Description<Show>& type);

        bool iOS = false, android = false, amazon = false;
    };

    static constexpr TypeName Stored{"Services", "Services.CrossPromo.CrossPromoGameData"};
    static void Describe(Description<CrossPromoGameData>& type);
    static CrossPromoGameData CreateFromJson(const nlohmann::ordered_json& json);

    TextureName texture_names;  // empty where the name was no good
    int id = 0;
    Show show;
};

struct CrossPromoGeneralData {
    static bool CanShowGame(const CrossPromoGameData& data);  // in this store

    static inline ApplicationStore Store = ApplicationStore::AppStore;
};

// Another app of ours, as the catalogue has it. Its pictures lie in the folder that all apps of the group
// share.
class CrossPromoItem : public std::enable_shared_from_this<CrossPromoItem> {
public:
    enum class ContentType { Icon, Banner, TopImage };

    static constexpr TypeName Stored{"Services", "Services.CrossPromo.CrossPromoItem"};
    static void Describe(Description<CrossPromoItem>& type);
    static std::shared_ptr<CrossPromoItem> CreateFromJson(const nlohmann::ordered_json& json);

    // "file://" addresses; empty while there is no such picture.
    std::string GetIconUrl() const { return GetUrl(ContentType::Icon); }
    std::string GetBannerUrl() const { return GetUrl(ContentType::Banner); }
    std::string GetTopImageUrl() const { return GetUrl(ContentType::TopImage); }

    void DownloadIcon() { Download(ContentType::Icon); }  // GetIsDoneIcon tells when it is there
    void DownloadBanner() { Download(ContentType::Banner); }
    void DownloadTopImage() { Download(ContentType::TopImage); }
    void DownlaodAll() { DownloadIcon(), DownloadBanner(), DownloadTopImage(); }
    bool GetIsDoneIcon() const { return isDone[0]; }
    bool GetIsDoneBanner() const { return isDone[1]; }
    bool GetIsDoneTopImage() const { return isDone[2]; }
    void SetIsDone(ContentType type) { isDone[static_cast<std::size_t>(type)] = true; }

    const Text& GetTextureName(ContentType type) const;
    std::string GetLocalPath(ContentType type) const;
    std::string GetStoreUrl() const;  // the click link to its page; empty where none is set

    CrossPromoGame BasicData;
    CrossPromoGameData CrossPromoData;

private:
    std::string GetUrl(ContentType type) const;
    void Download(ContentType type);

    std::array<bool, 3> isDone{};  // the picture is there
};

// Whoever shows an entry keeps it, also when a newer catalogue comes.
using CrossPromoItems = std::vector<std::shared_ptr<CrossPromoItem>>;
