/*
 * Cooks all the food found under its socket as one batch, from StartCooking to StopCooking, with
 * events and sounds around it. The batch is kept in baking; foodItem is the first of it, and its
 * two endings alone ring the bell. Neither ending switches the oven off: isOn stays set until
 * StopCooking. Dishes in the socket are listened to as well, since food laid on one of them ends
 * the running batch.
 */
#include "framework/items/Oven.h"

void Oven::Describe(Description<Oven>& type) {
    type.Extends<Component>()
        .Saved("ovenSocket", &Oven::ovenSocket)
        .Saved("toggleButton", &Oven::toggleButton)
        .Saved("doorClickable", &Oven::doorClickable)
        .Saved("doorAnimator", &Oven::doorAnimator)
        .Saved("workingSound", &Oven::workingSound)
        .Saved("finnishedSound", &Oven::finnishedSound)
        .Saved("drasticFinnishedSound", &Oven::drasticFinnishedSound)
        .Saved("BeginCook", &Oven::BeginCook)
        .Saved("NormalCookEnded", &Oven::NormalCookEnded)
        .Saved("OverCookEnded", &Oven::OverCookEnded)
        .Saved("EndCook", &Oven::EndCook)
        .Saved("FailedToBegin", &Oven::FailedToBegin)
        .Saved("foodItem", &Oven::foodItem)
        .Designers("StartCooking", &Oven::StartCooking)
        .Designers("StopCooking", &Oven::StopCooking)
        .Raises("OnBeginCook", &Oven::OnBeginCook)
        .Raises("OnNormalCookEnded", &Oven::OnNormalCookEnded)
        .Raises("OnOverCookEnded", &Oven::OnOverCookEnded)
        .Raises("OnEndCook", &Oven::OnEndCook)
        .Raises("OnFailedToBegin", &Oven::OnFailedToBegin);
}

void Oven::OnFirstFrame() {
    // Where there is a button, the door is not listened to here, and a tap on it switches nothing.
    if (toggleButton) {
        toggleButton->onPointerTap += {this, &Oven::ToggleButton_OnPointerTap};
    } else if (doorClickable) {
        doorClickable->onPointerTap += {this, &Oven::Door_OnPointerTap};
    }
    if (!ovenSocket) return;
    ovenSocket->onReceivedHandlerBase += {this, &Oven::Received};
    ovenSocket->onRemovedHandlerBase += {this, &Oven::Removed};
    // What already lies there at the start arrived before anybody listened, so it is taken up by
    // hand.
    for (const SocketHandlerBase* dish : ovenSocket->elements) ListenToDish(dish, true);
}

// Only what stays in there bakes on.
void Oven::Removed(Socket*, SocketHandlerBase* dish) {
    // A tray that has left must not stop the oven when something is laid on it elsewhere.
    ListenToDish(dish, false);
    // Only food that was in the batch is told to stop; the erased count says whether it was.
    for (FoodItem* food : dish->GetGameObject().GetComponentsInChildren<FoodItem>(true))
        if (std::erase(baking, Ref(food)) > 0) food->StopCooking();
}

void Oven::ListenToDish(const SocketHandlerBase* dish, bool listens) {
    if (!dish) return;
    for (Socket* place : dish->GetGameObject().GetComponentsInChildren<Socket>(true))
        place->onReceivedHandlerBase.Toggle({this, &Oven::DishReceived}, listens);
}

// What is laid on a tray in there came into the oven, too.
void Oven::DishReceived(Socket*, SocketHandlerBase*) {
    // The running batch knows nothing of the new food, and only another StartCooking gathers it.
    if (isOn) StopCooking();
    ovenSocket->handlerReceived();
}

void Oven::ToggleButton_OnPointerTap(const UpInputData&) {
    // A running oven can be stopped whatever the door does, but it starts only behind a closed
    // one.
    if (isOn) {
        StopCooking();
    } else if (IsClosed()) {
        StartCooking();
    }
}

void Oven::Door_OnPointerTap(const UpInputData&) {
    if (!doorAnimator) return;
    // Asked before the animator moves: a door that is closed now is about to open, so the cooking
    // stops, and the other way round.
    IsClosed() ? StopCooking() : StartCooking();
    doorAnimator->ExecuteRevert();
}

void Oven::StartCooking() {
    if (isOn) StopCooking();  // and begins anew with all that is in there by now
    // Without a socket the list is empty, which ends in FailedToBegin just like an empty oven.
    const auto found = ovenSocket ? ovenSocket->GetGameObject().GetComponentsInChildren<FoodItem>()
                                  : std::vector<FoodItem*>();
    baking.assign(found.begin(), found.end());
    foodItem = found.empty() ? nullptr : found.front();
    if (!foodItem) {
        FailedToBegin();
        OnFailedToBegin();
        return;
    }
    BeginCook();
    OnBeginCook();
    if (!foodItem) return;  // whoever heard of it took it out
    isOn = true;
    // Goes through a copy, because a listener may take food out or stop the oven meanwhile, and
    // both change baking.
    for (const Ref<FoodItem>& food : std::vector(baking))
        if (food) food->StartCooking();
    if (auto* hum = SoundManager::Own(workingAc, workingSound, *this, {.locked = true, .loop = true}))
        hum->Play();
    ListenToFood(true);
}

void Oven::ListenToFood(bool listens) {
    if (!foodItem) return;
    foodItem->OnCookingEnded.Toggle({this, &Oven::NormalCookingEnd}, listens);
    foodItem->OnOvercooked.Toggle({this, &Oven::OverCookingEnd}, listens);
}

void Oven::NormalCookingEnd() {
    // Lets go of the event first, so that the bell rings for it once in a batch.
    if (foodItem) foodItem->OnCookingEnded -= {this, &Oven::NormalCookingEnd};
    NormalCookEnded();
    OnNormalCookEnded();
    Ring(finnishedSound);
}

void Oven::OverCookingEnd() {
    if (foodItem) foodItem->OnOvercooked -= {this, &Oven::OverCookingEnd};
    OverCookEnded();
    OnOverCookEnded();
    Ring(drasticFinnishedSound);
}

// An oven without the first sound has no bell at all.
void Oven::Ring(AudioClip* clip) {
    // One controller rings both clips. It is asked for with the first sound and then plays the one
    // that was passed.
    AudioController* bell = clip ? SoundManager::Own(indicatorAc, finnishedSound, *this) : nullptr;
    if (bell) bell->Play(clip);
}

void Oven::StopCooking() {
    // Has to come while foodItem is still set, as ListenToFood does nothing without it. It also
    // keeps the bell quiet while the food is being stopped.
    ListenToFood(false);
    // The list is emptied before any food hears of it, so that a dish removed in answer finds
    // nothing left to stop.
    for (const Ref<FoodItem>& food : std::exchange(baking, {}))
        if (food) food->StopCooking();
    foodItem = nullptr;
    EndCook();
    OnEndCook();
    isOn = false;
    if (workingAc) workingAc->Stop();
    if (indicatorAc) indicatorAc->Stop();
}
