#pragma once
#include <memory>

#include "services/start/GameInformations.h"

// What the catalogue tells of an app: where to get it.
struct CrossPromoGame {
    static constexpr TypeName Stored{"Services", "Services.CrossPromo.CrossPromoGame"};
    static void Describe(Description<CrossPromoGame>& type);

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

    TextureName texture_names;
    int id = 0;
    Show show;
};

struct CrossPromoGeneralData {
    static bool CanShowGame(const CrossPromoGameData& data);  // in this store

    static inline ApplicationStore Store = ApplicationStore::AppStore;
};

// Another app of ours, as the catalogue has it. Its pictures lie in the folder that all apps of the group share.
class CrossPromoItem {
public:
    static constexpr TypeName Stored{"Services", "Services.CrossPromo.CrossPromoItem"};
    static void Describe(Description<CrossPromoItem>& type);

    // "file://" addresses; empty while there is no such picture.
    std::string GetIconUrl() const;
    std::string GetBannerUrl() const;
    std::string GetTopImageUrl() const;

    void DownloadIcon();  // GetIsDoneIcon tells when it is there
    void DownloadBanner();
    void DownloadTopImage();
    bool GetIsDoneIcon() const { return _isDoneIcon; }
    bool GetIsDoneBanner() const { return _isDoneBanner; }
    bool GetIsDoneTopImage() const { return _isDoneTopImage; }

    std::string GetStoreUrl() const;  // the click link to its page; empty where none is set

    CrossPromoGame BasicData;
    CrossPromoGameData CrossPromoData;

private:
    bool _isDoneIcon = false, _isDoneBanner = false, _isDoneTopImage = false;
};

// Whoever shows an entry keeps it, also when a newer catalogue comes.
using CrossPromoItems = std::vector<std::shared_ptr<CrossPromoItem>>;
