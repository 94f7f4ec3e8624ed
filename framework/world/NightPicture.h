#pragma once
#include "engine/drawing/SpriteRenderer.h"

class EnvironmentManager;

// What looks different by night, such as the sky and all that is seen through a window.
class NightPicture : public Component {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.NightPicture"};
    static void Describe(Description<NightPicture>& type);
    void OnFirstFrame() override;

    Ref<Sprite> byDay, byNight;

private:
    void Dawn() const;
    void Show() const;

    Ref<EnvironmentManager> environment;
};
