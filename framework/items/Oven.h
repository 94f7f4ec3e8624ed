#pragma once
#include "framework/core/Clickable.h"
#include "framework/items/FoodItem.h"

// Bakes what lies in its socket while its door is closed. The food itself knows how long that takes.
class Oven : public Component {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.Oven"};
    static void Describe(Description<Oven>& type);
    void OnFirstFrame() override;

    void StartCooking();
    void StopCooking();

    FrameworkEvent<> BeginCook, NormalCookEnded, OverCookEnded, EndCook, FailedToBegin;
    Event<> OnBeginCook, OnNormalCookEnded, OnOverCookEnded, OnEndCook, OnFailedToBegin;

    Ref<Socket> ovenSocket;
    Ref<Clickable> toggleButton;  // without one, the door switches it
    Ref<Clickable> doorClickable;
    Ref<ActionBaseAnimator> doorAnimator;  // its first state is closed
    Ref<AudioClip> workingSound;
    Ref<AudioClip> finnishedSound, drasticFinnishedSound;  // the bell: done, and burned
    Ref<FoodItem> foodItem;                                // for which its bell rings

private:
    bool IsClosed() const { return !doorAnimator || doorAnimator->currentIndex <= 0; }
    void ToggleButton_OnPointerTap(const UpInputData&);
    void Door_OnPointerTap(const UpInputData&);
    void Received(Socket*, SocketHandlerBase* dish) { ListenToDish(dish, true); }
    void Removed(Socket*, SocketHandlerBase* dish);
    void ListenToDish(const SocketHandlerBase* dish, bool listens);
    void DishReceived(Socket*, SocketHandlerBase*);
    void ListenToFood(bool listens);
    void NormalCookingEnd();
    void OverCookingEnd();
    void Ring(AudioClip* clip);

    bool isOn = false;
    std::vector<Ref<FoodItem>> baking;  // also all that lies in a dish there
    Ref<AudioController> workingAc, indicatorAc;
};
