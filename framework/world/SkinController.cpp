/*
 * Leafs through a list of looks with a preview and reports the one that is chosen. SetItemSkins
 * has to come first: it fills the list, shows the current entry and connects the buttons. Next and
 * previous move the index and let Show bring it back into range, while Apply reports the tag at
 * that index.
 */
#include "framework/world/SkinController.h"

#include "engine/drawing/SpriteRenderer.h"

void SkinController::Describe(Description<SkinController>& type) {
    using Self = SkinController;
    type.Extends<Component>()
        .SceneOnly("previousSkinButton", &Self::previousSkinButton)
        .SceneOnly("nextSkinButton", &Self::nextSkinButton)
        .SceneOnly("applySkinButton", &Self::applySkinButton)
        .SceneOnly("skinPreviewIcon", &Self::skinPreviewIcon)
        .SceneOnly("ShowNextSkin", &Self::ShowNextSkin)
        .SceneOnly("ShowPreviousSkin", &Self::ShowPreviousSkin)
        .SceneOnly("SkinSelected", &Self::SkinSelected)
        .Raises("OnShowNextSkin", &Self::OnShowNextSkin)
        .Raises("OnShowPreviousSkin", &Self::OnShowPreviousSkin)
        .Raises("OnSkinSelected", &Self::OnSkinSelected);
}

void SkinController::SetItemSkins(ItemSkins itemSkins, int currentlyActiveSkin) {
    _itemSkins = std::move(itemSkins);
    _currentIndex = currentlyActiveSkin;
    Show();
    ToggleEvents(true);
}

void SkinController::ToggleEvents(bool add) {
    if (previousSkinButton) previousSkinButton->onPointerUp.Toggle({this, &SkinController::Previous}, add);
    if (nextSkinButton) nextSkinButton->onPointerUp.Toggle({this, &SkinController::Next}, add);
    if (applySkinButton) applySkinButton->onPointerUp.Toggle({this, &SkinController::Apply}, add);
}

void SkinController::ShowNext() {
    // The index may be one past the end while the events run; Show wraps it afterwards, so from
    // the last of 4 looks it goes 3, 4, 0.
    ++_currentIndex;
    OnShowNextSkin();
    ShowNextSkin();
    Show();
}

void SkinController::ShowPrevious() {
    --_currentIndex;
    OnShowPreviousSkin();
    ShowPreviousSkin();
    Show();
}

void SkinController::Show() {
    const int count = static_cast<int>(_itemSkins.size());
    if (count == 0) return;
    if (_currentIndex >= count) _currentIndex = 0;
    if (_currentIndex < 0) _currentIndex = count - 1;
    if (skinPreviewIcon) skinPreviewIcon->sprite = _itemSkins[_currentIndex].second;
}

void SkinController::Apply(const UpInputData&) {
    if (_itemSkins.empty()) return;
    SkinTag* chosen = _itemSkins[_currentIndex].first;
    // The buttons are disconnected before anyone is told, because a listener may destroy this
    // controller, and a second tap must not choose again.
    ToggleEvents(false);
    SkinSelected(chosen);
    OnSkinSelected(chosen);  // which ends the controller
}
