#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "framework/utility/OncePerDay.h"

class AudioClip;
class GiftShow;
class MenuMain;
class MenuManager;
class RectTransform;
class RoomManager;

// One sticker of a page. Before it is given, only its shadow is seen.
class GiftItem : public Component {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.GiftItem"};
    static void Describe(Description<GiftItem>& type) { type.Extends<Component>(); }
    void SetActive(bool active) const;
};

// A swipe over it turns it.
class GiftPage : public Component, public IPointerDrag {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.GiftPage"};
    static void Describe(Description<GiftPage>& type) { type.Extends<Component, IPointerDrag>(); }
    void OnDragBegan(const Pointer& pointer) override { start = pointer.position.x; }
    void OnDragged(const Pointer&) override {}
    void OnDragEnded(const Pointer& pointer) override;

private:
    float start = 0;
};

// A book of stickers with a page for each game. The first sticker comes soon after the first start, another
// on each later day.
class GiftMenu : public Component {
public:
    struct ItemSet {
        enum class Availability { Installed, Uninstalled, ComingSoon };
        static constexpr TypeName Stored{"Extensions", "Framework.Extensions.GiftMenu+ItemSet"};
        static void Describe(Description<ItemSet>& type);
        void Show() const;
        int GetLast() const { return static_cast<int>(items.size()) - 1; }

        Text gameName;
        Availability availability = Availability::Installed;
        Ref<GiftPage> page;
        Array<Ref<GiftItem>> items;  // in the order in which they are given
        int current = -1;            // the last that was
    };

    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.GiftMenu"};
    static void Describe(Description<GiftMenu>& type);

    void Init(MenuMain& menuMain, GiftShow* showTemplate, float delay);
    void OpenBook(bool silent);
    void CloseBook(bool silent);
    void CloseBookInstant();
    void Next() { Turn(1, butNext); }
    void Previous() { Turn(-1, butPrev); }

    void Save();
    void Load();
    void Clear();
    void Add();
    void Remove();
    void Refresh();

    Ref<GiftShow> showoff;
    bool isOpen = false;

private:
    ItemSet* GetOwnSet();
    void StartGiftTimer();
    bool MayGiveNow() const;
    void AutoFlipPageToGame();
    void RefreshAfterAdd();
    void MakeRoomForDailyGift(int) { CloseBook(true); }  // which is unwrapped in the room
    void Turn(int pages, Button* arrow);
    void Pulse(Button* arrow) const;
    void SetUsable(Button* arrow, bool usable) const;
    void Rescale();

    float delayAfterStart = 15;
    float margin = 1;
    Array<ItemSet> itemSets;
    Ref<AudioClip> bookOpen, bookClose, bookStick, butAudio;
    Ref<Button> butNext, butPrev;
    float buttonScaleStrength = 1;
    Ref<GameObject> comingSoon;
    Color inactiveColor{1, 1, 1, 0.5f};

    OncePerDay day;
    std::string gameName;
    int pageIndex = 0, gameIndex = -1;
    double closable = 0;  // by a finger
    Ref<MenuMain> mainMenu;
    Ref<MenuManager> menuManager;
    Ref<RoomManager> roomManager;
};

template <>
inline constexpr auto EnumerationOf<GiftMenu::ItemSet::Availability> =
    Enumeration({"Extensions", "Framework.Extensions.GiftMenu+ItemSet+Availability"},
                {{"Installed", 0}, {"Uninstalled", 1}, {"ComingSoon", 2}});
