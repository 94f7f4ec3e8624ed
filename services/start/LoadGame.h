#pragma once
#include "engine/assets/SceneLoading.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/time/Routine.h"
#include "engine/ui/TextBox.h"

// Shows how far the house is, and opens it when it is there and the player's permission too.
class LoadGame : public Component {
public:
    static constexpr TypeName Stored{"Services", "Services.LoadGame"};
    static void Describe(Description<LoadGame>& type);
    void OnCreated() override;
    void OnFirstFrame() override;
    void OnUpdate() override;

    Ref<SpriteRenderer> Background;
    Ref<TextBox> ProgressText;
    Ref<RectTransform> ProgressImage;
    float Rotation = 8;   // degrees in a second
    int SceneToLoad = 1;  // among those of the project

private:
    Routine Load();
    Routine WaitForSceneLoad();
    void PermissionManager_OnRequestCompleted();
    void ShowProgress(float share);

    std::shared_ptr<SceneLoading> loading;
    bool isMainSceneLoaded = false;
    float angle = 0;
};
