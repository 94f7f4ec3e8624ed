#pragma once
#include "content/Prop.h"
#include "engine/drawing/SpriteRenderer.h"
#include "framework/core/Clickable.h"

class Draggable;
class RoomManager;

// A bush that hides the end of the camp. A tap takes it away, and the camera can go further; the next one
// brings it back.
class VelmoraSecondSecretPath : public Prop {
public:
    static constexpr TypeName Stored{"_Velmora 2", "Framework.Custom.VelmoraSecondSecretPath"};
    static void Describe(Description<VelmoraSecondSecretPath>& type);
    void OnDestroyed() override;

    void LetThrough();  // away with the bush

    Ref<Transform> withBushLimit, withoutBushLimit;  // where the room ends
    bool fadingOut = false;                          // the bush is gone, or going

protected:
    void Begin() override;
    void Rest() override;

private:
    void RoomManager_OnRoomLoaded(Room*);
    std::vector<Draggable*> FindBehind() const;
    void Clickable_OnPointerDown(const DownInputData&);
    void Toggle();
    Routine FadeOutAnimation();
    void SetTouched();
    float SetLimit();

    Ref<SpriteRenderer> bush;
    Ref<RoomManager> roomManager;
    Ref<Room> camp;
    float authoredLimit = 0;
    Vector2 size;  // of what a finger touches of the whole bush
    RoutineHandle fadeOutAnimation;
};
