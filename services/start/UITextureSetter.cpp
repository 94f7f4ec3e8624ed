/*
 * Puts the app's own sprites on the images of each popup in its first frame, going by the order of
 * the images, and then releases the textures. Without popups, game information or textures it
 * leaves everything as it was.
 */
#include "services/start/UITextureSetter.h"

#include "engine/ui/Image.h"
#include "serializer/WithoutSavedForm.h"
#include "services/start/GameInformations.h"

// As it finds the pictures by their order, it comes before the gate, which switches a button off.
void UITextureSetter::Describe(Description<UITextureSetter>& type) {
    type.Extends<Component, WithoutSavedForm>()
        .SceneOnly("Popups", &UITextureSetter::Popups)
        .CreationOrder(-1);
}

void UITextureSetter::OnFirstFrame() {
    if (!Popups.empty()) SetupUI();
}

void UITextureSetter::SetupUI() {
    GameInformations* game = GameInformations::GetInstance();
    if (!game || !game->UITextures) return;
    const UIPopupTextureSelector& textures = game->UITextures->PopupTextures;
    Sprite* const sprites[] = {textures.Background.Sprite, textures.ButtonOk.Sprite,
                               textures.ButtonCancel.Sprite};
    for (UIPopup* popup : Popups) {
        if (!popup) continue;
        const std::vector<Image*> images = popup->GetGameObject().GetComponentsInChildren<Image>();
        // Images 1, 2 and 3 get the background, Ok and Cancel. A popup with only three images gets
        // the first two of them, as i + 1 has to stay below 3.
        for (std::size_t i = 0; i < std::size(sprites) && i + 1 < images.size(); ++i) {
            Image& image = *images[i + 1];  // after the popup's own
            image.sprite = sprites[i];
            image.color = Color::White();
            image.SetNativeSize();
        }
    }
    // After the loop, which takes its sprites from there.
    game->ReleaseTextures();
}
