/*
 * Loads the next scene behind a progress display and opens it once the permission is there too.
 * Two routines share the work: Load fetches the scene, holds it back and sets a flag at the end.
 * WaitForSceneLoad begins with the permission, starts the services, waits for that flag and lets
 * the scene open.
 */
#include "services/start/LoadGame.h"

#include "engine/Log.h"
#include "engine/assets/Assets.h"
#include "engine/assets/ProjectSettings.h"
#include "engine/objects/RectTransform.h"
#include "engine/time/Time.h"
#include "serializer/WithoutSavedForm.h"
#include "services/start/GameInformations.h"
#include "services/start/PermissionHandler.h"
#include "services/start/ServicesManager.h"

void LoadGame::Describe(Description<LoadGame>& type) {
    type.Extends<Component, WithoutSavedForm>()
        .SceneOnly("Background", &LoadGame::Background)
        .SceneOnly("ProgressText", &LoadGame::ProgressText)
        .SceneOnly("ProgressImage", &LoadGame::ProgressImage)
        .SceneOnly("Rotation", &LoadGame::Rotation)
        .SceneOnly("SceneToLoad", &LoadGame::SceneToLoad);
}

void LoadGame::OnCreated() {
    if (!Background) return Log::Error("Background sprite is not assigned", this);
    const GameInformations* game = GameInformations::GetInstance();
    if (!game || !game->UITextures || !game->UITextures->Background)
        return Log::Error("GameInformations.Instance.UITextures.Background is not assigned", game);
    Background->sprite = game->UITextures->Background;
}

void LoadGame::OnFirstFrame() {
    StartRoutine(*this, Load());
    // This may call back at once if the permission was granted earlier. That does no harm before
    // the loading has begun, since the routine started there waits for the flag.
    PermissionHandler::Instance->WhenCompleted({this, &LoadGame::PermissionManager_OnRequestCompleted});
}

Routine LoadGame::Load() {
    // Lets a frame of this screen finish before the loading begins.
    co_await EndOfFrame();
    co_await NextFrame();
    const auto& project =
        dynamic_cast<ProjectSettings&>(Assets::Get("settings.json", TypeOf<ProjectSettings>()));
    Log::Info("Loading scene with index: " + std::to_string(SceneToLoad));
    // An index outside the project's list throws here.
    loading = SceneLoading::Begin(project.scenes.at(SceneToLoad), SceneLoading::Place::InsteadOfOthers);
    // Otherwise the scene could open by itself before the player has given permission.
    loading->allowActivation = false;
    // While the opening is held back, 0.9 counts as loaded.
    for (; loading->GetProgress() < 0.9f; co_await NextFrame()) ShowProgress(loading->GetProgress());
    // The rest is passed by the clock: from 0.9 it takes about a tenth of a second, with the text
    // unchanged until the 100% below.
    for (float status = loading->GetProgress(); status < 1; status += Time::Delta()) co_await NextFrame();
    ShowProgress(1);
    isMainSceneLoaded = true;
}

void LoadGame::ShowProgress(float share) {
    // Cut, not rounded: 0.456 shows as 45%.
    if (ProgressText) ProgressText->text = std::to_string(static_cast<int>(share * 100)) + "%";
}

void LoadGame::PermissionManager_OnRequestCompleted() {
    Log::Info("### Load Game. Permission granted.");
    StartRoutine(*this, WaitForSceneLoad());
}

// The house opens, whatever the services do.
Routine LoadGame::WaitForSceneLoad() {
    // Guarded, so that an exception in the services doesn't end this routine before the scene
    // opens.
    if (ServicesManager* services = ServicesManager::Instance)
        Guarded(services, [&] { services->Initialize(); });
    co_await Until([this] { return isMainSceneLoaded; });
    // The flag is set after the loading was begun, so the pointer is filled by now.
    loading->allowActivation = true;
}

void LoadGame::OnUpdate() {
    angle += Rotation * Time::Delta();
    if (ProgressImage) ProgressImage->SetAngle(angle);
}
