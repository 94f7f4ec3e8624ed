/*
 * Loads the asset that describes this app, and answers questions about it. GetInstance fetches it
 * at the first call and keeps it for the later ones. GetBuildDate unpacks the stored date into
 * local time, and ReleaseTextures lets go of the pictures for the start.
 */
#include "services/start/GameInformations.h"

#include "engine/Log.h"
#include "engine/assets/Assets.h"
#include "engine/device/Machine.h"

using namespace std::chrono;

void UITexture::Describe(Description<UITexture>& type) {
    type.SceneOnly("Sprite", &UITexture::Sprite).SceneOnly("Position", &UITexture::Position);
}

void UIPopupTextureSelector::Describe(Description<UIPopupTextureSelector>& type) {
    type.SceneOnly("Background", &UIPopupTextureSelector::Background)
        .SceneOnly("ButtonOk", &UIPopupTextureSelector::ButtonOk)
        .SceneOnly("ButtonCancel", &UIPopupTextureSelector::ButtonCancel);
}

void UITextureSelector::Describe(Description<UITextureSelector>& type) {
    type.Extends<DataAsset>()
        .SceneOnly("PopupTextures", &UITextureSelector::PopupTextures)
        .SceneOnly("Background", &UITextureSelector::Background);
}

void GameInformations::Describe(Description<GameInformations>& type) {
    type.Extends<DataAsset>()
        .SceneOnly("AppGroup", &GameInformations::AppGroup)
        .SceneOnly("GameId", &GameInformations::GameId)
        .SceneOnly("Store", &GameInformations::Store)
        .SceneOnly("AppsflyerId", &GameInformations::AppsflyerId)
        .SceneOnly("Version", &GameInformations::Version)
        .SceneOnly("DateOfBuild", &GameInformations::DateOfBuild)
        .SceneOnly("UITextures", &GameInformations::UITextures);
}

GameInformations* GameInformations::GetInstance() {
    static Ref<GameInformations> instance;
    // After a failed load this is still empty, so the next call tries again and logs again.
    // Callers have to expect null.
    if (instance) return instance;
    try {
        instance = As<GameInformations>(&Assets::Get("GameInformations.json", TypeOf<GameInformations>()));
    } catch (const std::exception&) {
        Log::Error("Can't find GameInformations.asset in Resources!!!");
    }
    return instance;
}

// The low bits count steps of 100 ns since the year 1. The highest says that they count in UTC, and that the
// date is meant as clocks here show it.
local_seconds GameInformations::GetBuildDate() const {
    // The mask keeps the low 62 bits and drops the two highest, which aren't part of the count.
    constexpr std::int64_t StepsInSecond = 10'000'000, DateBits = (std::int64_t{1} << 62) - 1;
    constexpr sys_days FirstDay = year(1) / January / 1;
    // Whole seconds only, the rest is cut off. For example 864'000'000'000 steps are 86'400 s,
    // which gives 2 January of the year 1.
    const sys_seconds date = FirstDay + seconds((DateOfBuild & DateBits) / StepsInSecond);
    // The highest bit is the sign, so a negative number is the one to convert from UTC. Otherwise
    // the count is already local time and only changes its type.
    return DateOfBuild < 0 ? Machine::ToLocal(date) : local_seconds(date.time_since_epoch());
}

void GameInformations::ReleaseTextures() {
    if (!UITextures) return;
    // Drops the references and leaves the positions. LoadGame takes its background from here, so
    // this must not run before its OnCreated.
    UITextures->Background = nullptr;
    UIPopupTextureSelector& popup = UITextures->PopupTextures;
    popup.Background.Sprite = popup.ButtonOk.Sprite = popup.ButtonCancel.Sprite = nullptr;
}
