#pragma once
#include "framework/core/ManagerBase.h"
#include "framework/world/SkinController.h"

class Room;
class RoomManager;

struct SkinData {
    static constexpr TypeName Stored{"Core", "Framework.Core.SkinData"};
    static void Describe(Description<SkinData>& type);

    Ref<SkinTag> skinTag;
    Ref<Sprite> previewIcon{};
    Array<Ref<Sprite>> sprites{};  // one for each part of the furniture's picture
};

class SkinsManagerData : public DataAsset {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.Managers.SkinsManagerData"};
    static void Describe(Description<SkinsManagerData>& type);

    List<SkinData> skins;
};

// Knows what all looks look like, and opens the choice for one piece of furniture at a time.
class SkinsManager : public ManagerBase {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.Managers.SkinsManager"};
    static void Describe(Description<SkinsManager>& type);

    int GetOrder() const override { return ManagerOrder::SKINS_MANAGER; }
    void HandleStart(ManagerRunner& runner) override;

    Array<SkinData> GetSkins() const;                   // none also while looks are switched off
    int GetSkinIndex(const SkinTag* tag) const;         // -1: there is no such look
    const SkinData* GetSkin(const SkinTag* tag) const;  // the same
    Array<Ref<Sprite>> GetSprites(const SkinTag* tag) const;
    Sprite* GetIcon(const SkinTag* tag) const;

    void ShowController(Skin& skinItem, float x, float y, const Array<Ref<SkinTag>>& skinTags);
    void HideController();
    bool IsControllerOf(const Skin& item) const { return controller && _skinItem.Get() == &item; }
    void ToggleSkinIcons();  // of all furniture in the room
    bool HasChoice() const;  // some of it has received another look
    void Check();

    Event<Room*> OnSkinCheck;  // a room was loaded, or a look came: there may be a choice now
    Event<SkinTag*> OnSkinSelected;
    Event<> OnControllerEnabled, OnControllerDisabled;
    bool EnableSkins = true;
    Ref<SkinsManagerData> data;
    Ref<SkinController> skinController;  // a template

private:
    void RoomLoaded(Room*) { Check(); }
    void RoomSaving(Room*) { HideController(); }
    void SkinController_OnSkinSelected(SkinTag* tag);
    std::vector<Skin*> GetFurniture() const;  // of the room

    Ref<SkinController> controller;  // the open one
    Ref<Skin> _skinItem;             // that it works for
    Ref<RoomManager> _roomManager;
};
