#pragma once
#include "engine/drawing/SpriteRenderer.h"

class EnvironmentManager;

// What looks different by night, such as all that is seen through a window.
class NightPicture : public Component {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.NightPicture"};
    static void Describe(Description<NightPicture>& type);
    void OnFirstFrame() override;

    Ref<Sprite> byDay, byNight;

private:
    void Show() const;

    Ref<EnvironmentManager> environment;
};
