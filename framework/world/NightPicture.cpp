/*
 * Shows one of two pictures on its object, depending on the environment manager's isDaytime, at
 * the first frame and again whenever the manager tells of a change.
 */
#include "framework/world/NightPicture.h"

#include "engine/drawing/Sprite.h"
#include "engine/ui/Image.h"
#include "framework/core/ManagerRunner.h"
#include "framework/world/EnvironmentManager.h"
#include "serializer/WithoutSavedForm.h"

void NightPicture::Describe(Description<NightPicture>& type) {
    type.Extends<Component, WithoutSavedForm>()
        .SceneOnly("byDay", &NightPicture::byDay)
        .SceneOnly("byNight", &NightPicture::byNight);
}

void NightPicture::OnFirstFrame() {
    environment = ManagerRunner::Find<EnvironmentManager>();
    // Both handlers use the manager unchecked, so they are hooked up only once it is found.
    if (!environment) return;
    environment->onDaytimeChanging += {this, &NightPicture::Dawn};
    environment->onDaytimeChanged += {this, &NightPicture::Show};
    Show();
}

// The day's picture grows dark with the rest, and comes back before the light does.
void NightPicture::Dawn() const {
    // While the flag says night, the swap is left to onDaytimeChanged.
    if (environment->isDaytime) Show();
}

void NightPicture::Show() const {
    Sprite* now = environment->isDaytime ? byDay : byNight;
    if (auto* image = GetComponent<Image>()) {
        image->sprite = now;
    } else {
        Need<SpriteRenderer>().sprite = now;
    }
}
