/*
 * Gives out gifts one after another and shows them in a book with one page per item set. A timer
 * calls Add when the day is due and the room allows it; Add raises current in the game's own set,
 * stores it and has the showoff present a copy. Refresh draws the book from pageIndex and current.
 * gameIndex is the set that gains gifts, pageIndex the one being looked at, and Init must find the
 * former before anything can be given.
 */
#include "framework/menus/GiftMenu.h"

#include "engine/Log.h"
#include "engine/device/Machine.h"
#include "engine/device/StoredSettings.h"
#include "engine/drawing/Drawing.h"
#include "engine/objects/Copy.h"
#include "engine/objects/RectTransform.h"
#include "engine/sound/AudioClip.h"
#include "engine/time/Calls.h"
#include "engine/time/Time.h"
#include "engine/time/Tween.h"
#include "framework/core/ManagerRunner.h"
#include "framework/menus/GiftShow.h"
#include "framework/menus/MenuCharacter.h"
#include "framework/menus/MenuMain.h"
#include "framework/menus/MenuManager.h"
#include "framework/rooms/RoomManager.h"
#include "framework/rooms/SaveManager.h"
#include "framework/sound/SoundManager.h"
#include "framework/world/DailyGiftManager.h"

constexpr const char* KEY_GIFT_TIMER = "gifttimer";
constexpr Color Shadow{0, 0, 0, 0.5f};
constexpr float RetryInterval = 5;
constexpr float FlipLead = 0.1f;
constexpr float PulseDuration = 0.3f;
constexpr float DoubleTap = 0.6f;       // whoever taps twice wants the book open
constexpr float ShortestSwipe = 0.05f;  // of the screen's width
constexpr float ItemScale = 0.5f;
constexpr float ShrinkPerUnit = 0.001f;  // of the width that a page has too much
constexpr Vector2 ArrowPlace{55, 60};    // from its corner

// Each game counts its gifts under its own key, while the timer's key carries no game name.
static std::string KeyOf(const std::string& gameName) { return "gift_" + gameName; }

// Gifts not yet received stay visible as shadows: their graphics are tinted half-transparent
// black, and the object itself is not switched off.
void GiftItem::SetActive(bool active) const {
    for (auto* graphic : GetGameObject().GetComponentsInChildren<Graphic>())
        graphic->color = active ? Color::White() : Shadow;
}

void GiftPage::OnDragEnded(const Pointer& pointer) {
    auto* menu = GetGameObject().GetComponentInParent<GiftMenu>(true);
    // A drag to the left is negative and leads onward. On a screen 1000 wide, anything shorter
    // than 50 turns no page.
    const float way = pointer.position.x - start;
    if (!menu || !menu->isOpen || std::abs(way) < ShortestSwipe * Drawing::GetScreenSize().x) return;
    way < 0 ? menu->Next() : menu->Previous();
}

// current is not among these; Load takes it from the stored settings.
void GiftMenu::ItemSet::Describe(Description<ItemSet>& type) {
    type.SceneOnly("gameName", &ItemSet::gameName)
        .SceneOnly("availability", &ItemSet::availability)
        .SceneOnly("page", &ItemSet::page)
        .SceneOnly("items", &ItemSet::items);
}

void GiftMenu::Describe(Description<GiftMenu>& type) {
    using Self = GiftMenu;
    type.Extends<Component>()
        .SceneOnly("delayAfterStart", &Self::delayAfterStart)
        .SceneOnly("margin", &Self::margin)
        .SceneOnly("itemSets", &Self::itemSets)
        .SceneOnly("bookOpen", &Self::bookOpen)
        .SceneOnly("bookClose", &Self::bookClose)
        .SceneOnly("bookStick", &Self::bookStick)
        .SceneOnly("butAudio", &Self::butAudio)
        .SceneOnly("butNext", &Self::butNext)
        .SceneOnly("butPrev", &Self::butPrev)
        .SceneOnly("buttonScaleStrength", &Self::buttonScaleStrength)
        .SceneOnly("comingSoon", &Self::comingSoon)
        .SceneOnly("inactiveColor", &Self::inactiveColor)
        .Designers("OpenBook", &Self::OpenBook)
        .Designers("CloseBook", &Self::CloseBook)
        .Designers("Clear", &Self::Clear)
        .Designers("Remove", &Self::Remove);
}

void GiftMenu::Init(MenuMain& menuMain, GiftShow* showTemplate, float) {
    SetName("Gift Menu [Set Not Found]");
    mainMenu = &menuMain;
    ManagerRunner* runner = ManagerRunner::FindManagerRunner();
    runner->FillManager(roomManager);
    runner->FillManager(menuManager);
    runner->OnFocus += {this, &GiftMenu::StartGiftTimer};
    if (auto* dailyGifts = runner->GetManager<DailyGiftManager>())
        dailyGifts->OnDailyGiftAdded += {this, &GiftMenu::MakeRoomForDailyGift};
    if (const auto* saves = runner->GetManager<SaveManager>()) gameName = saves->GameName;
    const auto own = std::ranges::find(itemSets, gameName, &ItemSet::gameName);
    // Comes before the early returns, so the book is hidden even when this game has no set.
    CloseBookInstant();
    if (itemSets.empty()) return Log::Warning("The GiftItem's ItemSet is not set up for " + gameName);
    if (own == itemSets.end()) return Log::Warning("No GiftItem set found for the game names " + gameName);
    pageIndex = gameIndex = static_cast<int>(own - itemSets.begin());
    SetName("Gift Menu [Set: " + gameName + "]");

    // The sign of way mirrors the arrow's place: -1 puts butNext at {-55, 60}, 1 puts butPrev at
    // {55, 60}.
    auto setUp = [this](Button* arrow, float way, auto turn) {
        if (!arrow) return;
        arrow->onClick += {this, turn};
        if (auto* place = As<RectTransform>(&arrow->GetTransform()))
            place->SetAnchoredPosition({way * ArrowPlace.x, ArrowPlace.y});
    };
    setUp(butNext, -1, &GiftMenu::Next);
    setUp(butPrev, 1, &GiftMenu::Previous);
    Load();
    if (roomManager) roomManager->OnAfterReset += {this, &GiftMenu::Load};
    if (showTemplate) {
        // Placed beside the book and not in it, because a closed book is inactive and would hide
        // its children.
        showoff = &Copy(*showTemplate, GetTransform().GetParent());
        showoff->GetTransform().SetLocalScale({1, 1, 1});
        showoff->GetGameObject().SetActive(false);
        showoff->SetName("Gift Showoff");
        if (roomManager) roomManager->OnRoomLoaded += {showoff.Get(), &GiftShow::RoomLoaded};
    }
    Rescale();
    CallLater(this, &GiftMenu::StartGiftTimer, delayAfterStart);
}

// Null when Init found no set for this game; the callers then have nothing to give or change.
GiftMenu::ItemSet* GiftMenu::GetOwnSet() {
    return gameIndex >= 0 && gameIndex < static_cast<int>(itemSets.size()) ? &itemSets[gameIndex] : nullptr;
}

// What was given is known from one start to the next

void GiftMenu::Save() {
    // Every save marks the day as well, also the one in Remove.
    day.Happened();
    StoredSettings::Set(KEY_GIFT_TIMER, day.GetText());
    if (gameIndex >= 0) StoredSettings::Set(KeyOf(gameName), itemSets[gameIndex].current);
}

void GiftMenu::Load() {
    day = OncePerDay(StoredSettings::Get(KEY_GIFT_TIMER, std::string()));
    // current is the index of the last gift given, or -1 for none. The clamp turns a stored 7 into
    // 4 when the set ends at index 4.
    if (ItemSet* set = GetOwnSet())
        set->current = std::clamp(StoredSettings::Get(KeyOf(gameName), -1), -1, set->GetLast());
}

void GiftMenu::Clear() {
    if (ItemSet* set = GetOwnSet()) set->current = -1;
    // A fresh day has not happened yet, so MayGiveNow treats the next gift as the first one again.
    day = OncePerDay();
    StoredSettings::Delete(KEY_GIFT_TIMER);
    StoredSettings::Delete(KeyOf(gameName));
    if (isOpen) Refresh();
}

// The next gift, at most one a day

void GiftMenu::StartGiftTimer() {
    CancelCalls(this, &GiftMenu::StartGiftTimer);  // a return from a pause checks at once
    if (!GetOwnSet()) return;
    if (!day.IsDue()) {
        const auto midnight = Machine::GetDate() + std::chrono::days(1);
        // The extra second below makes the check fall after midnight: at 23:59:00 it waits 61
        // seconds.
        const std::chrono::duration<float> untilThen = midnight - Machine::GetTime();
        return CallLater(this, &GiftMenu::StartGiftTimer, untilThen.count() + 1);
    }
    // Due but not allowed here, so it asks again every 5 seconds until the room permits it.
    if (!MayGiveNow()) return CallLater(this, &GiftMenu::StartGiftTimer, RetryInterval);
    Add();
    // Add saves only when it hands something out. This marks the day also when the set is already
    // complete.
    Save();
}

// Never over a game. Only the first one comes wherever the child begins.
bool GiftMenu::MayGiveNow() const {
    const Room* room = roomManager ? roomManager->GetCurrentRoom() : nullptr;
    const ManagerRunner* runner = ManagerRunner::FindManagerRunner();
    if (room && room->RoomType == Room::RoomTypes::MiniGame) return false;
    if (runner && runner->RunningMiniGames > 0) return false;
    // The first gift doesn't even need a known room; later ones need one that is not the main
    // menu.
    return !day.HasHappened() || (room && runner && room->RoomType != Room::RoomTypes::MainMenu);
}

void GiftMenu::Add() {
    ItemSet* set = GetOwnSet();
    if (!set || set->current >= set->GetLast()) return;
    // Counted and stored before anything is shown, so the gift is kept even if the show can't play
    // or is cut short.
    const GiftItem* item = set->items[++set->current];
    Save();
    if (!item || !showoff) return;
    // The copy is lit up while the item on the page stays a shadow until the next Refresh. If Play
    // refuses the copy, it is destroyed here.
    GiftItem& shown = Copy(*const_cast<GiftItem*>(item));
    shown.SetActive(true);
    // The show ends at the item's place on its page, or, while the book is closed, at the main
    // menu's gift button if there is one.
    const Component* goal = item;
    if (const auto* button = mainMenu && !isOpen ? mainMenu->FindButton(MenuMain::GiftButton) : nullptr)
        if (button->interactionBase) goal = button->interactionBase;
    if (!showoff->Play(shown.GetTransform(), goal->GetTransform().GetPosition(),
                       item->GetTransform().GetLocalScale().x, isOpen))
        return DestroyNow(&shown.GetGameObject());
    if (!isOpen) return;
    // With a showoffTime of 3, the page turns at 2.9 and the item lights up at 3. A closed book
    // needs neither, as OpenBook refreshes.
    CallLater(this, &GiftMenu::AutoFlipPageToGame, showoff->showoffTime - FlipLead);
    CallLater(this, &GiftMenu::RefreshAfterAdd, showoff->showoffTime);
}

void GiftMenu::AutoFlipPageToGame() {
    SoundManager::PlaySound(butAudio);
    // The sound plays either way, but the book is redrawn only if another page was open.
    if (std::exchange(pageIndex, gameIndex) != gameIndex) Refresh();
}

void GiftMenu::RefreshAfterAdd() {
    SoundManager::PlaySound(bookStick);
    Refresh();
}

void GiftMenu::Remove() {
    ItemSet* set = GetOwnSet();
    if (!set || set->current < 0) return;
    --set->current;
    Save();
    Refresh();
}

// The book

void GiftMenu::OpenBook(bool silent) {
    if (isOpen) return;
    isOpen = true;
    pageIndex = std::max(0, gameIndex);  // whatever was looked at last
    closable = Time::In(DoubleTap);
    GetGameObject().SetActive(true);
    Pulse(butNext);
    Pulse(butPrev);
    if (!silent) SoundManager::PlaySound(bookOpen);
    Refresh();
    if (mainMenu && mainMenu->menu) mainMenu->menu->Close(0, false, true);
    if (menuManager && menuManager->menuCharacter) menuManager->menuCharacter->Close();
    Rescale();
}

void GiftMenu::CloseBook(bool silent) {
    // For 0.6 seconds after opening, a close with sound is ignored, so the second tap of a double
    // tap can't shut the book again. A silent close doesn't wait.
    if (!isOpen || (!silent && !Time::HasCome(closable))) return;
    CloseBookInstant();
    if (!silent) SoundManager::PlaySound(bookClose);
}

void GiftMenu::CloseBookInstant() {
    isOpen = false;
    GetGameObject().SetActive(false);
}

void GiftMenu::Turn(int pages, Button* arrow) {
    const int last = std::max(0, static_cast<int>(itemSets.size()) - 1);
    // Stops at both ends: with three sets, Next on page 2 is clamped back to 2 and returns without
    // sound or pulse. With no sets the page is 0.
    const int page = std::clamp(pageIndex + pages, 0, last);
    if (std::exchange(pageIndex, page) == page) return;
    Pulse(arrow);
    SoundManager::PlaySound(butAudio);
    Refresh();
}

void GiftMenu::Pulse(Button* arrow) const {
    if (!arrow || !menuManager) return;
    Transform& place = arrow->GetTransform();
    // A pulse still running is ended and its scale undone, or quick taps would start from an arrow
    // that is already scaled.
    KillTweens(place);
    place.SetLocalScale({1, 1, 1});
    TweenLocalScale(place, Vector3{1, 1, 1} * buttonScaleStrength, PulseDuration)
        .With(menuManager->defaultAnimationWoble)
        .Then(&place, [](Transform* pulsed) {
            pulsed->SetLocalScale({1, 1, 1});
        });
}

// With sets present, pageIndex must be a valid index here, since the last step reads that set
// directly. Turn keeps it in range by clamping.
void GiftMenu::Refresh() {
    for (int i = 0; i < static_cast<int>(itemSets.size()); ++i)
        if (i == pageIndex) {
            itemSets[i].Show();
        } else if (itemSets[i].page) {
            itemSets[i].page->GetGameObject().SetActive(false);
        }
    SetUsable(butNext, pageIndex + 1 < static_cast<int>(itemSets.size()));
    SetUsable(butPrev, pageIndex > 0);
    if (comingSoon && !itemSets.empty())
        comingSoon->SetActive(itemSets[pageIndex].availability == ItemSet::Availability::ComingSoon);
}

void GiftMenu::ItemSet::Show() const {
    if (page) page->GetGameObject().SetActive(true);
    // With current at 1, items 0 and 1 are bright and the rest are shadows; at -1 all are shadows.
    for (int i = 0; i <= GetLast(); ++i)
        if (items[i]) items[i]->SetActive(i <= current);
}

void GiftMenu::SetUsable(Button* arrow, bool usable) const {
    if (!arrow) return;
    arrow->interactable = usable;
    if (auto* image = arrow->GetComponent<Image>()) image->color = usable ? Color::White() : inactiveColor;
}

// Pages keep the shape of their picture, and fit into the book.
void GiftMenu::Rescale() {
    if (itemSets.empty()) return;
    const auto* book = As<RectTransform>(&GetTransform());
    const auto* picture = itemSets[0].page ? itemSets[0].page->GetComponent<Image>() : nullptr;
    if (!book || !picture || !picture->sprite) return;
    const Vector2 shape = picture->sprite->GetRectangle().Size(), room = book->GetRect().Size();
    // Tries the book's full height first. A picture of 1600 by 1000 in a book of 1200 by 900 gives
    // 1440 by 900, which is 240 too wide. It becomes 1200 by 750, with a factor of 0.76, and the
    // items get a scale of 0.38.
    Vector2 size{room.y * shape.x / shape.y, room.y};
    float factor = 1;
    if (size.x > room.x) {
        factor = 1 - ShrinkPerUnit * (size.x - room.x);
        size = {room.x, room.x * shape.y / shape.x};
    }
    // The buttons stand on the corners of the sheet that all pages lie on.
    if (auto* sheet = As<RectTransform>(picture->GetTransform().GetParent()); sheet && sheet != book)
        sheet->SetSize(size);
    // Every page takes the shape of the first one's picture, less the margin, so pictures of
    // another shape would be stretched to it.
    for (const ItemSet& set : itemSets) {
        if (auto* page = set.page ? As<RectTransform>(&set.page->GetTransform()) : nullptr)
            page->SetSize(size - Vector2{margin, margin});
        for (const GiftItem* item : set.items)
            if (item) item->GetTransform().SetLocalScale({ItemScale * factor, ItemScale * factor, 0});
    }
}
