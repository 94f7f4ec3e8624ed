/*
 * Looks up sprites and icons by tag in the shared data, and runs the one open choice.
 * ShowController copies the template, fills it and listens to it; the selection is then put on the
 * furniture before the copy is destroyed. Loading a room raises OnSkinCheck, while saving or
 * dropping one closes the choice. The furniture is searched for anew in the current room's save
 * scene at each question, so no list of it has to be kept up to date.
 */
#include "framework/world/SkinsManager.h"

#include "engine/drawing/Camera.h"
#include "engine/drawing/Sprite.h"
#include "engine/objects/Copy.h"
#include "framework/core/ManagerRunner.h"
#include "framework/rooms/RoomManager.h"
#include "framework/utility/ComponentExtensions.h"

constexpr float WaySeconds = 0.7f;
// An item must be at least this far inside the edge of the view to count as in sight.
constexpr float HalfOfItem = 1.5f;

void SkinData::Describe(Description<SkinData>& type) {
    type.SceneOnly("skinTag", &SkinData::skinTag)
        .SceneOnly("previewIcon", &SkinData::previewIcon)
        .SceneOnly("sprites", &SkinData::sprites);
}

void SkinsManagerData::Describe(Description<SkinsManagerData>& type) {
    type.Extends<DataAsset>().SceneOnly("skins", &SkinsManagerData::skins);
}

void SkinsManager::Describe(Description<SkinsManager>& type) {
    type.Extends<ManagerBase>()
        .SceneOnly("EnableSkins", &SkinsManager::EnableSkins)
        .SceneOnly("data", &SkinsManager::data)
        .SceneOnly("skinController", &SkinsManager::skinController)
        .Raises("OnSkinCheck", &SkinsManager::OnSkinCheck)
        .Raises("OnSkinSelected", &SkinsManager::OnSkinSelected)
        .Raises("OnControllerEnabled", &SkinsManager::OnControllerEnabled)
        .Raises("OnControllerDisabled", &SkinsManager::OnControllerDisabled);
}

void SkinsManager::HandleStart(ManagerRunner& runner) {
    ManagerBase::HandleStart(runner);
    _roomManager = ManagerRunner::Find<RoomManager>();
    // Without a room manager the looks can still be looked up, but no room is followed and
    // GetFurniture finds nothing.
    if (!_roomManager) return;
    _roomManager->OnRoomLoaded += {this, &SkinsManager::RoomLoaded};
    _roomManager->OnRoomBeforeSave += {this, &SkinsManager::RoomSaving};
    _roomManager->OnRoomDropped += {this, &SkinsManager::RoomSaving};
}

Array<SkinData> SkinsManager::GetSkins() const {
    return EnableSkins && data ? Array<SkinData>(data->skins.begin(), data->skins.end()) : Array<SkinData>();
}

// Where a tag stands twice, the last entry tells the look and the first the icon.

int SkinsManager::GetSkinIndex(const SkinTag* tag) const {
    // Counting down makes the last match win and ends at -1 by itself when there is none or no
    // data. With the tag at 1 and 4, the result is 4.
    int index = data ? static_cast<int>(data->skins.size()) - 1 : -1;
    while (index >= 0 && !AreSame(data->skins[index].skinTag, tag)) --index;
    return index;
}

const SkinData* SkinsManager::GetSkin(const SkinTag* tag) const {
    // The switch is checked here, so GetSprites comes back empty while looks are off. GetSkinIndex
    // and GetIcon answer regardless of it.
    const int index = EnableSkins ? GetSkinIndex(tag) : -1;
    return index < 0 ? nullptr : &data->skins[index];
}

Array<Ref<Sprite>> SkinsManager::GetSprites(const SkinTag* tag) const {
    const SkinData* skin = GetSkin(tag);
    return skin ? skin->sprites : Array<Ref<Sprite>>();
}

Sprite* SkinsManager::GetIcon(const SkinTag* tag) const {
    if (data)
        for (const SkinData& skin : data->skins)
            if (AreSame(skin.skinTag, tag)) return skin.previewIcon;
    return nullptr;
}

// The choice

void SkinsManager::ShowController(Skin& skinItem, float x, float y, const Array<Ref<SkinTag>>& skinTags) {
    // Only one choice is open at a time. Closing the earlier one also raises OnControllerDisabled
    // before the new one is announced.
    if (controller) HideController();
    if (!skinController) return;
    _skinItem = &skinItem;
    controller = &Copy(*skinController);
    controller->GetTransform().SetPosition({x, y, 0});
    SkinController::ItemSkins choice;
    for (SkinTag* tag : skinTags) {
        auto isThere = [tag](const auto& entry) { return AreSame(entry.first, tag); };
        // A look that was received twice is offered once.
        if (std::ranges::none_of(choice, isThere)) choice.emplace_back(tag, GetIcon(tag));
    }
    controller->SetItemSkins(std::move(choice), skinItem.GetCurrentIndex());
    controller->OnSkinSelected += {this, &SkinsManager::SkinController_OnSkinSelected};
    OnControllerEnabled();
}

void SkinsManager::SkinController_OnSkinSelected(SkinTag* tag) {
    // The look goes on first, because HideController forgets the furniture.
    if (_skinItem) _skinItem->Show(tag);
    HideController();
    OnSkinSelected(tag);
}

void SkinsManager::HideController() {
    // The whole copied object goes, not just the component. The event below is raised even when
    // nothing was open.
    if (controller) DestroyNow(&controller->GetGameObject());
    _skinItem = nullptr;
    OnControllerDisabled();
}

std::vector<Skin*> SkinsManager::GetFurniture() const {
    const Room* room = _roomManager ? _roomManager->GetCurrentRoom() : nullptr;
    if (!room || !room->GetSaveScene()) return {};
    return FindComponents<Skin>(room->GetSaveScene(), true);
}

// Where none is in sight, the view goes to the nearest.
void SkinsManager::ToggleSkinIcons() {
    std::vector<Skin*> choices = GetFurniture();
    std::erase_if(choices, [](const Skin* item) { return !item->HasChoice(); });
    const Camera* camera = Camera::GetMain();
    if (choices.empty() || !camera) return;
    const auto wayTo = [eye = camera->GetTransform().GetPosition().x](const Skin* item) {
        return std::abs(item->GetTransform().GetPosition().x - eye);
    };
    const Skin& nearest = **std::ranges::min_element(choices, {}, wayTo);
    // With a camera size of 20, the nearest item is in sight when its x is less than 8.5 from the
    // camera's. The room manager is there, since without it there would be no choices.
    const bool isInSight = wayTo(&nearest) < _roomManager->GetCameraSize() / 2 - HalfOfItem;
    // Icons are toggled only when one can be seen. Otherwise they are all switched on, so that the
    // view doesn't travel to an icon that was just hidden.
    for (Skin* item : choices) isInSight ? item->ToggleReceivedIcon() : item->EnableReceivedIcon();
    if (!isInSight)
        _roomManager->TweenCamera(nearest.GetTransform().GetPosition().x, true, WaySeconds, false);
}

bool SkinsManager::HasChoice() const { return std::ranges::any_of(GetFurniture(), &Skin::HasChoice); }

void SkinsManager::Check() {
    if (Room* room = _roomManager ? _roomManager->GetCurrentRoom() : nullptr) OnSkinCheck(room);
}
