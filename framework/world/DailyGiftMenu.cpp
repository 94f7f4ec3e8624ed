/*
 * Shows the week's gifts in a panel, brings today's icon forward and lets the child accept it.
 * OnDailyGiftAdded opens the panel; when it has grown to full size Reveal swells a copy of the due
 * icon, and EndReveal removes the copy and turns the buttons on. Accept tells the manager and then
 * closes the panel through Hide and HideImmediate. isShown holds from the event until
 * HideImmediate and keeps a second event from starting all this again.
 */
#include "framework/world/DailyGiftMenu.h"

#include "engine/Log.h"
#include "engine/math/Ease.h"
#include "engine/objects/Copy.h"
#include "engine/time/Tween.h"
#include "engine/ui/TextBox.h"
#include "framework/core/ManagerRunner.h"
#include "framework/rooms/RoomManager.h"
#include "framework/sound/SoundManagerData.h"
#include "framework/texts/LocalizedText.h"
#include "framework/world/DailyGiftManager.h"

// Durations in spite of their names: a larger value is slower.
constexpr float SHOW_SCALE_SPEED = 0.7f, SHOWOFF_SPEED = 1.3f;
constexpr float HideDuration = 0.35f;
constexpr Vector3 FullSize{1, 1, 1};

void DailyGiftMenu::Describe(Description<DailyGiftMenu>& type) {
    type.Extends<Component>()
        .SceneOnly("giftParent", &DailyGiftMenu::giftParent)
        .SceneOnly("currentIconBG", &DailyGiftMenu::currentIconBG)
        .SceneOnly("lockedIconBG", &DailyGiftMenu::lockedIconBG);
}

void DailyGiftMenu::OnFirstFrame() {
    dailyGiftManager = ManagerRunner::Find<DailyGiftManager>();
    if (dailyGiftManager)
        dailyGiftManager->OnDailyGiftAdded += {this, &DailyGiftMenu::DailyGiftManager_OnGiftShow};
    // The panel closes without Accept here, so a gift that wasn't taken stays due.
    if (auto* rooms = ManagerRunner::Find<RoomManager>()) {
        rooms->OnRoomBeforeSave += {this, &DailyGiftMenu::RoomSaved};
        rooms->OnRoomDropped += {this, &DailyGiftMenu::RoomSaved};
    }
    btnAccept = GetGameObject().GetComponentInChildren<Button>(true);
    if (btnAccept) {
        btnAccept->onClick += {this, &DailyGiftMenu::Accept};
    } else {
        Log::Error("No Accept Button found in DailyGiftMenu!");
    }
    if (giftParent)
        for (const Transform* day : giftParent->GetChildren())
            if (icons.size() < DailyGiftManagerData::Days) icons.emplace_back(day->GetGameObject());
    for (const Icon& icon : icons) {
        if (Image* effect = icon.Get(ICON_FX_INDEX)) effect->GetGameObject().SetActive(false);
        if (icon.present) icon.present->onClick += {this, &DailyGiftMenu::Accept};
    }
    // The first icon serves as the pattern for a gift not yet revealed. A picture at index 2 means
    // there is a background at index 0, so that one is used unchecked.
    const Image* picture = icons.empty() ? nullptr : icons.front().Get(ICON_IMAGE_INDEX);
    if (picture) {
        iconSprite = picture->sprite;
        iconScale = picture->GetTransform().GetLocalScale().x;
        bgSprite = icons.front().Get(ICON_BG_INDEX)->sprite;
        if (!lockedIconBG) lockedIconBG = bgSprite;
    }
    imgBackground = GetComponent<Image>();
    // Read before HideImmediate sets the alpha to 0, or the panel would later fade in to nothing.
    if (imgBackground) maxAlpha = imgBackground->color.a;
    if (!GetTransform().GetChildren().empty()) tContent = GetTransform().GetChildren().front();
    HideImmediate();
}

DailyGiftMenu::Icon::Icon(const GameObject& background)
    : localization(background.GetComponentInChildren<LocalizedText>(true)),
      present(background.GetComponent<Button>()) {
    // ImageIndex counts on this order: background, effect, picture, tick. Rearranging the images
    // of an icon changes which is which.
    for (Image* image : background.GetComponentsInChildren<Image>(true)) images.push_back(image);
}

Image* DailyGiftMenu::Icon::Get(int index) const {
    return index < static_cast<int>(images.size()) ? images[index].Get() : nullptr;
}

void DailyGiftMenu::Icon::Show(Sprite* background, Sprite* picture, float pictureScale) const {
    if (Image* behind = Get(ICON_BG_INDEX)) behind->sprite = background;
    Image* image = Get(ICON_IMAGE_INDEX);
    if (!image) return;
    image->sprite = picture;
    image->SetNativeSize();
    image->GetTransform().SetLocalScale(FullSize * pictureScale);
}

void DailyGiftMenu::Icon::SetLabel(const std::string& key) const {
    if (localization) localization->SetKey(key);
}

void DailyGiftMenu::Icon::SetSeen(bool seen) const {
    for (int index : {ICON_BG_INDEX, ICON_IMAGE_INDEX})
        if (Image* image = Get(index)) image->SetEnabled(seen);
    if (auto* text = localization ? localization->GetComponent<TextBox>() : nullptr) text->SetEnabled(seen);
}

void DailyGiftMenu::PlaySound(Ref<AudioClip> SoundManagerData::*sound) {
    auto* sounds = SoundManager::GetSoundManager();
    // With no sound manager, data or clip it stays silent.
    if (AudioClip* clip =
            sounds && sounds->soundManagerData ? (sounds->soundManagerData.Get()->*sound).Get() : nullptr)
        sounds->Play(clip);
}

// A gift is due

void DailyGiftMenu::DailyGiftManager_OnGiftShow(int index) {
    if (isShown) return;
    SetAcceptable(false);
    StopTweens();
    ShowDays(index);
    GetGameObject().SetActive(true);
    isShown = true;
    if (imgBackground) TweenAlpha(*imgBackground, maxAlpha, SHOW_SCALE_SPEED);
    if (tContent)
        TweenLocalScale(*tContent, FullSize, SHOW_SCALE_SPEED)
            .With(Ease::OutElastic, 0.2f)
            .Then(this, &DailyGiftMenu::Reveal);
    PlaySound(&SoundManagerData::dailyGiftPopup);
}

void DailyGiftMenu::ShowDays(int dueDay) {
    for (int day = 0; day < DailyGiftManagerData::Days; ++day) {
        DailyGiftManagerData& data = *dailyGiftManager->data;
        // With dueDay 2, days 0 and 1 show their own icon and a tick, and days 2 to 6 the picture
        // that hides the gift. Only days from the due one on need a gift in the room, as
        // LoadGiftsFromScene fills no earlier ones; without it the icon is left as it was.
        const bool isGiven = day < dueDay;
        if (day >= static_cast<int>(icons.size())) {
            Log::Info("Null DailyGiftBase.Icon found at index " + std::to_string(day) + "!");
        } else if (!isGiven && !data.GetDailyGift(day)) {
            Log::Info("Null DailyGiftBase found!");
        } else {
            const Icon& icon = icons[day];
            icon.Show(bgSprite, isGiven ? data.GetDay(day).icon : iconSprite, iconScale);
            if (Image* check = icon.Get(ICON_CHECK_INDEX)) check->GetGameObject().SetActive(isGiven);
            icon.SetLabel("daily_gifts_label_day_" + std::to_string(day + 1));
        }
    }
}

const DailyGiftMenu::Icon* DailyGiftMenu::GetDueIcon() const {
    const int day = dailyGiftManager ? dailyGiftManager->GetDueDay() : -1;
    // Null once the week is over: day 7 has no icon.
    return day >= 0 && day < static_cast<int>(icons.size()) ? &icons[day] : nullptr;
}

// Today's icon comes forward, and shows what it hid.
void DailyGiftMenu::Reveal() {
    const Icon* icon = GetDueIcon();
    // An icon is found only when there is a manager, so the second test can use it.
    if (!icon || !dailyGiftManager->data->GetDailyGift(dailyGiftManager->GetDueDay())) {
        Log::Error("Null DailyGiftBase found! " + std::to_string(dailyGiftManager->GetDueDay()));
        return Hide();
    }
    icon->SetLabel("daily_gifts_label_today");
    icon->Show(currentIconBG, dailyGiftManager->data->GetDay(dailyGiftManager->GetDueDay()).icon, iconScale);

    Transform& original = icon->Get(ICON_BG_INDEX)->GetTransform();
    // Placed beside giftParent, not among the days, and so given the original's position by hand.
    // EndReveal destroys it.
    showOffGift = &Copy(original, giftParent->GetParent());
    showOffGift->SetPosition(original.GetPosition());
    PunchLocalScale(*showOffGift, FullSize, SHOWOFF_SPEED, 3, 0.3f).Then(this, &DailyGiftMenu::EndReveal);
    const Icon copy(showOffGift->GetGameObject());
    if (copy.localization) DestroyNow(&copy.localization->GetGameObject());
    if (Image* effect = copy.Get(ICON_FX_INDEX)) {
        Transform& rays = effect->GetTransform();
        // The rays start from nothing and make half a turn in the time the icon swells.
        rays.SetLocalScale({});
        rays.SetLocalAngle(0);
        rays.GetGameObject().SetActive(true);
        PunchLocalScale(rays, FullSize * 2, SHOWOFF_SPEED, 1);
        TweenLocalAngle(rays, -180, SHOWOFF_SPEED);
    }
    PlaySound(&SoundManagerData::dailyGiftReveal);
    // Hidden only after the copy was made, or the copy would be of hidden images.
    icon->SetSeen(false);
}

// Also called from HideImmediate, which can cut the reveal short. It clears isShown first, so the
// buttons then stay off.
void DailyGiftMenu::EndReveal() {
    if (showOffGift) DestroyNow(&showOffGift->GetGameObject());
    for (const Icon& icon : icons) icon.SetSeen(true);
    SetAcceptable(isShown);
}

// The child takes it

// By the button, or by the present itself.
void DailyGiftMenu::SetAcceptable(bool isAcceptable) {
    if (btnAccept) btnAccept->interactable = isAcceptable;
    // Of the presents only the one that is due can answer; with day 2 due that is icons[2].
    for (const Icon& icon : icons)
        if (icon.present) icon.present->interactable = isAcceptable && &icon == GetDueIcon();
}

void DailyGiftMenu::Accept() {
    // This raises the due day, so from here on GetDueIcon means the next day's icon. Hide turns
    // the buttons off at once and not after its fade, so a second touch can't take that one too.
    dailyGiftManager->ShowDailyGift();
    PlaySound(&SoundManagerData::dailyGiftCollect);
    Hide();
}

void DailyGiftMenu::StopTweens() {
    if (tContent) KillTweens(*tContent);
    if (imgBackground) KillTweens(*imgBackground);
}

void DailyGiftMenu::Hide() {
    SetAcceptable(false);
    StopTweens();
    if (imgBackground) TweenAlpha(*imgBackground, 0, HideDuration);
    if (tContent) TweenLocalScale(*tContent, {}, HideDuration).Then(this, &DailyGiftMenu::HideImmediate);
}

void DailyGiftMenu::HideImmediate() {
    isShown = false;
    StopTweens();
    EndReveal();
    if (imgBackground) imgBackground->color.a = 0;
    if (tContent) tContent->SetLocalScale({});
    GetGameObject().SetActive(false);
}
