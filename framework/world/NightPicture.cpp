#include "framework/world/NightPicture.h"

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
    if (!environment) return;
    environment->onDaytimeChanging += {this, &NightPicture::Show};
    Show();
}

void NightPicture::Show() const { Need<SpriteRenderer>().sprite = environment->isDaytime ? byDay : byNight; }
