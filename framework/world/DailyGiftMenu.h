#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"

class AudioClip;
class DailyGiftManager;
class LocalizedText;
class Room;
class SoundManagerData;

// The panel that offers the gift of the day, among the pictures of a whole week.
class DailyGiftMenu : public Component {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.DailyGiftMenu"};
    static void Describe(Description<DailyGiftMenu>& type);
    void OnFirstFrame() override;

    void Hide();
    void HideImmediate();

    Ref<Transform> giftParent;  // its children are the days
    Ref<Sprite> currentIconBG, lockedIconBG;
    bool isShown = false;

private:
    enum ImageIndex { ICON_BG_INDEX, ICON_FX_INDEX, ICON_IMAGE_INDEX, ICON_CHECK_INDEX };
    struct Icon {
        explicit Icon(const GameObject& background);
        Image* Get(int index) const;
        void Show(Sprite* background, Sprite* picture, float pictureScale) const;
        void SetLabel(const std::string& key) const;
        void SetSeen(bool seen) const;  // not what lies over them

        std::vector<Ref<Image>> images;
        Ref<LocalizedText> localization;
        Ref<Button> present;
    };

    void DailyGiftManager_OnGiftShow(int index);
    void ShowDays(int dueDay);
    void Reveal();
    void EndReveal();
    void SetAcceptable(bool isAcceptable);
    void Accept();
    void StopTweens();
    void RoomSaved(Room*) { HideImmediate(); }
    const Icon* GetDueIcon() const;
    static void PlaySound(Ref<AudioClip> SoundManagerData::*sound);

    std::vector<Icon> icons;
    Ref<Button> btnAccept;
    Ref<Sprite> iconSprite, bgSprite;  // a gift that nobody knows yet, and what is behind all of them
    float iconScale = 1, maxAlpha = 1;
    Ref<Image> imgBackground;
    Ref<Transform> tContent, showOffGift;
    Ref<DailyGiftManager> dailyGiftManager;
};
