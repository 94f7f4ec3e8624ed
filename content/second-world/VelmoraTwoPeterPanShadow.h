#pragma once
#include "content/Prop.h"
#include "engine/drawing/SpriteRenderer.h"
#include "framework/core/Draggable.h"
#include "framework/core/Socket.h"
#include "framework/utility/PresentRoutine.h"
#include "framework/wiring/TriggerEvents.h"
#include "serializer/WithoutSavedForm.h"

// The shadow of a thing falls in a cave, again and again. Whoever brings that thing gets a piece of a
// rainbow.
class VelmoraTwoPeterPanShadow : public Prop {
public:
    struct DroppedItem {
        static constexpr TypeName Stored{"_Velmora 2",
                                         "Framework.Custom.VelmoraTwoPeterPanShadow+DroppedItem"};
        static void Describe(Description<DroppedItem>& type);

        Ref<Sprite> blackItem;
        bool itemWasAccepted = false;
        Text itemKey;  // the name of the thing
    };

    static constexpr TypeName Stored{"_Velmora 2", "Framework.Custom.VelmoraTwoPeterPanShadow"};
    static void Describe(Description<VelmoraTwoPeterPanShadow>& type);

    void GenerateItems();
    void ResetRainbow();  // all of it can be seen
    bool CheckIfFull() const;
    DroppedItem* GetDroppedItemByName(const std::string& name) const;  // if this game asks for it

    Ref<Socket> tempSocket;  // what is dropped over the cave falls from here,
    Ref<Socket> caveSocket;  // and stays here when it is the wrong thing
    Ref<TriggerEvents> transporter;
    int maxItems = 7, acceptedItems = 0;
    Array<Ref<SpriteRenderer>> rainbow;
    List<DroppedItem> allItems;
    Ref<SpriteRenderer> itemShadow;
    FrameworkEvent<> rainbowFinished;

protected:
    void Begin() override;
    void Rest() override;
    void GoOn() override;

private:
    Routine DropRandomItem(float delay);
    Routine DropAnimation(float delay);
    void HideShadow();
    bool IsWanted(const DroppedItem* item) const;
    void TempSocket_onReceivedHandlerBase(Socket*, SocketHandlerBase* item);
    void TempSocket_onRemovedHandlerBase(Socket*, SocketHandlerBase*);
    void Transpoter_Module_OnEnter(GameObject* object);
    void Accept(Draggable* item);
    Routine RainbowLineUp(int index);

    std::vector<DroppedItem*> generatedItems;  // of this game
    DroppedItem* randItem = nullptr;           // whose shadow falls
    Vector3 shadowPosition;
    std::vector<Quaternion> foldedRainbow;
    PresentRoutine randomItemDrop, shadowDropping;
};
