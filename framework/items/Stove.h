#pragma once
#include "framework/items/FoodItem.h"

// Fries what lies in the pan that stands on it, one at a time. Nobody stands in its fire.
class Stove : public Component {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Custom.Stove"};
    static void Describe(Description<Stove>& type);
    void OnCreated() override;

    void StartStove();
    void StopStove();

    FrameworkEvent<> BeginCook, EndCook;
    Event<> OnBeginCook, OnEndCook;

    Ref<Socket> stoveSocket;
    bool isOn = false;
    Ref<Socket> fryingPanSocket;
    Ref<FoodItem> foodItem;

private:
    void StoveReceived(Socket*, SocketHandlerBase* pan);
    void StoveRemoved(Socket*, SocketHandlerBase*);
    void PanReceived(Socket*, SocketHandlerBase* food);
    void PanRemoved(Socket*, SocketHandlerBase* food);
    void ListenToPan(bool listens);
    void ListFood();
    void StartCooking();
    void StopCooking();
    bool CanHold(Collider2D* thing);

    std::vector<Ref<FoodItem>> inPan;  // the last one is the foodItem
};
