#pragma once
#include <chrono>

#include "engine/assets/DataAsset.h"
#include "engine/drawing/Sprite.h"

enum class ApplicationStore : std::int32_t { AppStore, PlayStore, Amazon };
template <>
inline constexpr auto EnumerationOf<ApplicationStore> =
    Enumeration({"Services", "Services.CrossPromo.CrossPromoManager+ApplicationStore"},
                {{"AppStore", 0}, {"PlayStore", 1}, {"Amazon", 2}});

struct UITexture {
    static constexpr TypeName Stored{"Services", "Services.UITexture"};
    static void Describe(Description<UITexture>& type);

    Ref<::Sprite> Sprite;
    Vector3 Position;
};

struct UIPopupTextureSelector {
    static constexpr TypeName Stored{"Services", "Services.UIPopupTextureSelector"};
    static void Describe(Description<UIPopupTextureSelector>& type);

    UITexture Background, ButtonOk, ButtonCancel;
};

// What the screens before the house look like.
class UITextureSelector : public DataAsset {
public:
    static constexpr TypeName Stored{"Services", "Services.UITextureSelector"};
    static void Describe(Description<UITextureSelector>& type);

    UIPopupTextureSelector PopupTextures;
    Ref<Sprite> Background;
};

// What is special about this app among those of its group: assets/GameInformations.json.
class GameInformations : public DataAsset {
public:
    static constexpr TypeName Stored{"Services", "Services.GameInformations"};
    static void Describe(Description<GameInformations>& type);

    static GameInformations* GetInstance();  // none, and a line in the log, without the file

    std::chrono::local_seconds GetBuildDate() const;
    void ReleaseTextures();  // nobody needs them after the start

    Text AppGroup;
    int GameId = 0;
    ApplicationStore Store = ApplicationStore::AppStore;
    Text AppsflyerId;
    Text Version;
    std::int64_t DateOfBuild = 0;  // packed, see GetBuildDate
    Ref<UITextureSelector> UITextures;
};
