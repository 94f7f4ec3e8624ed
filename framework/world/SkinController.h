/*
 * Declares the controller that pairs each look with its preview and passes the choice on through
 * events. Its owner supplies the pairs and listens for the selection; the controller itself
 * changes no furniture.
 */
#pragma once
#include "framework/world/Skin.h"

class Sprite;

// Buttons beside a piece of furniture, to leaf through its looks and put one on.
class SkinController : public Component {
public:
    using ItemSkins = std::vector<std::pair<Ref<SkinTag>, Ref<Sprite>>>;  // with their previews

    static constexpr TypeName Stored{"Core", "Framework.Core.SkinController"};
    static void Describe(Description<SkinController>& type);

    void SetItemSkins(ItemSkins itemSkins, int currentlyActiveSkin = 0);
    void ShowNext();
    void ShowPrevious();
    void Show();

    Event<> OnShowNextSkin, OnShowPreviousSkin;
    Event<SkinTag*> OnSkinSelected;
    FrameworkEvent<> ShowNextSkin, ShowPreviousSkin;
    FrameworkEvent<SkinTag*> SkinSelected;
    Ref<Clickable> previousSkinButton, nextSkinButton, applySkinButton;
    Ref<SpriteRenderer> skinPreviewIcon;

private:
    // Connects or disconnects all three buttons at once; a button that isn't set is skipped.
    void ToggleEvents(bool add);
    void Next(const UpInputData&) { ShowNext(); }
    void Previous(const UpInputData&) { ShowPrevious(); }
    void Apply(const UpInputData&);

    ItemSkins _itemSkins;
    // Place in _itemSkins, not in the manager's data.
    int _currentIndex = 0;
};
