/*
 * Grows a plant in a pot, step by step, and lets fruit hang on it that grows again when picked.
 * SetupPlant only stores what is to grow; StartGrowing then sets a repeating call that moves the
 * animator on until its end is reported, and the fruits are made. The state is held in two flags:
 * growStarted from sowing until ResetPlant, and grown once the plant is ripe. A picked fruit
 * leaves its place in queuedPositions, from which CreateFruitInvoke fills it later. DropFruits and
 * ResetPlant clear the pot for the next plant.
 */
#include "framework/items/SeedPlant.h"

#include "engine/Log.h"
#include "engine/objects/Copy.h"
#include "engine/time/Calls.h"
#include "framework/actions/ActionGameObjectAnimator.h"
#include "framework/actions/ActionSpriteAnimator.h"
#include "framework/core/DraggableSocketHandler.h"
#include "framework/core/Socket.h"
#include "framework/wiring/EventDelayer.h"

constexpr float SamePlace = 0.01f;
constexpr float PickedLasts = 900;  // like all that is given without end
constexpr float AtOnce = 0.01f;
constexpr float DropReach = 1.5f;  // to both sides of the pot

void SeedPlant::Describe(Description<SeedPlant>& type) {
    type.Extends<Component>()
        .Saved("stateChangeInterval", &SeedPlant::stateChangeInterval)
        .Saved("generateItemsInterval", &SeedPlant::generateItemsInterval)
        .Saved("plantSpriteRenderer", &SeedPlant::plantSpriteRenderer)
        .Saved("animator", &SeedPlant::animator)
        .Saved("growSound", &SeedPlant::growSound)
        .Saved("destroyOnTap", &SeedPlant::destroyOnTap)
        .Saved("destroyParticleEntity", &SeedPlant::destroyParticleEntity)
        .Saved("growStarted", &SeedPlant::growStarted)
        .Saved("grown", &SeedPlant::grown)
        .Saved("plantSpriteStates", &SeedPlant::plantSpriteStates)
        .Saved("plantGameObjectStates", &SeedPlant::plantGameObjectStates)
        .Saved("fruit", &SeedPlant::fruit)
        .Saved("fruitPositions", &SeedPlant::fruitPositions)
        .Designers("StartGrowing", &SeedPlant::StartGrowing)
        .Designers("ResetPlant", &SeedPlant::ResetPlant);
}

void SeedPlant::OnFirstFrame() {
    if (auto* handler = GetComponent<DraggableSocketHandler>()) {
        handler->onReceivingBySocket += {this, &SeedPlant::Handler_OnReceiving};
        handler->onRemovedFromSocket += {this, &SeedPlant::Handler_OnRemoved};
        // A plant that is already in a socket gets no event for it, so the handler is called by
        // hand.
        if (handler->InSocket()) Handler_OnReceiving(handler->GetCurrentSocket());
    }
    if (auto* draggable = GetComponent<Draggable>()) {
        draggable->onDestroyed += {this, &SeedPlant::Draggable_OnDestroyed};
        if (destroyOnTap) draggable->onPointerTap += {this, &SeedPlant::Draggable_OnPointerTap};
    } else if (destroyOnTap) {
        Log::Warning(GetTypeName() + " Destroy on tap checked but no draggable!", this);
    }
    // Hanging fruits are marked DoNotSave, so a loaded ripe plant has to make them anew. One that
    // was still growing only needs its repeating call and the animator's event back.
    if (grown)
        CreateFruits();
    else if (growStarted && animator)
        GrowOn();  // the child went away meanwhile
}

// In the bin, nothing grows.
void SeedPlant::Handler_OnReceiving(Socket* socket) {
    // While it is disabled, SetupPlant and StartGrowing return at once, so nothing can be sown
    // here.
    if (socket->IsFor("SANITARY_TRASHCAN")) SetEnabled(false);
}
void SeedPlant::Handler_OnRemoved(Socket* socket) {
    if (socket->IsFor("SANITARY_TRASHCAN")) SetEnabled(true);
}

// Sown

void SeedPlant::SetupPlant(const Array<Ref<Sprite>>& states, GameObject* newFruit,
                           const Array<Vector3>& positions) {
    // Takes pictures, for which the animator has to be an ActionSpriteAnimator. With another kind,
    // or none, the values are stored but the animator isn't changed.
    if (!enabled) return;
    plantSpriteStates = states;
    SetFruit(newFruit, positions);
    if (auto* sprites = As<ActionSpriteAnimator>(animator.Get())) {
        sprites->sprites = states;
    } else {
        Log::Warning(GetTypeName() + " wrong parameter type for current animator.", this);
    }
}

// The same for plants made of objects, which need an ActionGameObjectAnimator. The renderer's
// object is switched on here, as ResetPlant may have switched it off.
void SeedPlant::SetupPlant(const Array<Ref<GameObject>>& states, GameObject* newFruit,
                           const Array<Vector3>& positions) {
    if (!enabled) return;
    plantGameObjectStates = states;
    SetFruit(newFruit, positions);
    if (plantSpriteRenderer) plantSpriteRenderer->GetGameObject().SetActive(true);
    if (auto* objects = As<ActionGameObjectAnimator>(animator.Get())) {
        objects->gameObjects = states;
    } else {
        Log::Warning(GetTypeName() + " wrong parameter type for current animator.", this);
    }
}

void SeedPlant::SetFruit(GameObject* newFruit, const Array<Vector3>& positions) {
    fruit = newFruit;
    fruitPositions = positions;
}

// What grew there before gives way.
void SeedPlant::StartGrowing() {
    if (!enabled || !animator) return;
    // Calls and places left from the former plant go first, or its picked fruits would grow again
    // on the new one.
    CancelInvokes();
    DropFruits();
    if (plantSpriteRenderer) plantSpriteRenderer->GetGameObject().SetActive(true);
    animator->Display(0, 1);
    // Both flags are set before GrowOn, since Animator_OnAnimationEnd ignores an end that comes
    // while they say otherwise.
    growStarted = true;
    grown = false;
    GrowOn();
    PlaySound();
}

void SeedPlant::GrowOn() {
    animator->OnAnimationEnd.Toggle({this, &SeedPlant::Animator_OnAnimationEnd}, true);
    // The first step comes after one interval, not at once: with an interval of 10, at 10, 20 and
    // 30 seconds.
    CallRepeatedly(this, &SeedPlant::ChangeState, stateChangeInterval, stateChangeInterval);
}

void SeedPlant::ChangeState() { animator->Execute(); }

void SeedPlant::Animator_OnAnimationEnd(ActionBaseAnimator*, int, int) {
    // Lets only the first end of a growth through. A second one would hang another set of fruits
    // over those already there.
    if (!growStarted || grown) return;
    grown = true;
    // The call repeats by itself and would drive the animator on after the plant is ripe.
    CancelCalls(this, &SeedPlant::ChangeState);
    CreateFruits();
    StopSound();
}

// Its fruits hang on the pot's first child

void SeedPlant::CreateFruits() {
    for (Vector3 position : Array<Vector3>(fruitPositions)) CreateFruit(position);
}

void SeedPlant::CreateFruit(Vector3 position) {
    // A plant without fruit is allowed and simply stays bare. The first child is needed as the
    // parent, and GetFruits searches there, too.
    if (!fruit || GetTransform().GetChildren().empty()) return;
    GameObject& made = Copy(*fruit, GetTransform().GetChildren().front());
    // Keeps it out of the save while it hangs; Give lifts this once the fruit is picked or
    // dropped.
    made.SetHideFlags(DoNotSave);
    made.GetTransform().SetLocalPosition(position);
    auto* draggable = made.GetComponent<Draggable>();
    if (!draggable)
        return Log::Warning(GetTypeName() + " no draggable on fruit from plant: " + GetName(), this);
    draggable->ignoreGravity = draggable->destroyForever = true;
    draggable->originalParent = {};  // another one grows in its place
    draggable->Rest();
    // Two events tell a touch from a pick: the pointer going down makes the place due to be
    // filled, but only a move hands the fruit over for good.
    draggable->onPointerDown += {this, &SeedPlant::Fruit_OnPointerDown};
    draggable->onPointerMoved += {this, &SeedPlant::Fruit_OnPointerMoved};
}

void SeedPlant::Fruit_OnPointerDown(const DownInputData& input) {
    auto* picked = dynamic_cast<Draggable*>(input.target.Get());
    if (!picked) return;
    // Taken off, so that touching the same fruit repeatedly queues its place only once.
    picked->onPointerDown -= {this, &SeedPlant::Fruit_OnPointerDown};
    picked->ignoreGravity = false;
    // Read now, before the drag moves the fruit. The place and the delayed call are added as a
    // pair.
    queuedPositions.push_back(picked->GetTransform().GetLocalPosition());
    CallLater(this, &SeedPlant::CreateFruitInvoke, generateItemsInterval);
}

// What hangs there grows again after each visit. What was picked lies where the child left it.
void SeedPlant::Fruit_OnPointerMoved(const DragInputData& input) {
    if (auto* picked = dynamic_cast<Draggable*>(input.target.Get())) Give(*picked);
}

EventDelayer& SeedPlant::Give(Draggable& fruit) {
    fruit.onPointerMoved -= {this, &SeedPlant::Fruit_OnPointerMoved};
    // From now on the fruit is saved on its own and no longer belongs to the plant.
    fruit.GetGameObject().SetHideFlags(0);
    // The delayer is handed back so that DropFruits can keep it and shorten the time later.
    return EventDelayer::EndAfter(fruit.GetGameObject(), PickedLasts);
}

// One that was only tapped still hangs there, and can be picked yet. A finger on it may be about to.
void SeedPlant::CreateFruitInvoke() {
    if (queuedPositions.empty()) return;
    // Takes one place from the end of the queue for one call, so with a call for each place none
    // is left over.
    const Vector3 position = queuedPositions.back();
    queuedPositions.pop_back();
    for (Draggable* hanging : GetFruits()) {
        // Within 0.01 of the place, the fruit still hangs there and no second one is made. If it
        // is held, the place is queued again for another interval; if not, its handler is put back
        // to wait for the next touch.
        if ((hanging->GetTransform().GetLocalPosition() - position).Length() >= SamePlace) continue;
        if (hanging->IsInHand()) return Fruit_OnPointerDown({{}, 0, hanging});
        return hanging->onPointerDown.Toggle({this, &SeedPlant::Fruit_OnPointerDown}, true);
    }
    CreateFruit(position);
}

std::vector<Draggable*> SeedPlant::GetFruits() const {
    if (GetTransform().GetChildren().empty()) return {};
    return GetTransform().GetChildren().front()->GetGameObject().GetComponentsInChildren<Draggable>();
}

// Uprooted

void SeedPlant::Draggable_OnPointerTap(const UpInputData&) {
    if (destroyParticleEntity) destroyParticleEntity->Play();
    // The fruits must be off the plant before ResetPlant, which destroys those that still hang.
    DropFruits();
    ResetPlant();
}

// What the child has grown lies before the pot, as if it were picked. Nobody has touched what fell there the
// last time: it makes room as soon as the child looks away, or the fruit would soon hide the pots.
void SeedPlant::DropFruits() {
    const std::vector<Draggable*> fruits = GetFruits();
    if (fruits.empty()) return;
    // The list is emptied as it is read, so that it holds only the new windfall afterwards.
    // Entries can be null when a fruit is already gone.
    for (const Ref<EventDelayer>& untouched : std::exchange(windfall, {}))
        if (untouched) untouched->StartDelayExtra(0, AtOnce, 0);
    for (Draggable* ripe : fruits) {
        ripe->onPointerDown -= {this, &SeedPlant::Fruit_OnPointerDown};
        ripe->ignoreGravity = false;
        // Without the parent, GetFruits no longer finds it, and ResetPlant leaves it alone.
        ripe->GetTransform().SetParent(nullptr);
        windfall.push_back(&Give(*ripe));
        ripe->Arrive({}, DropReach);
        // Give has just removed the handler for hanging fruits; this one waits for the first move
        // of a fallen one.
        ripe->onPointerMoved += {this, &SeedPlant::Windfall_OnPointerMoved};
    }
}

void SeedPlant::Windfall_OnPointerMoved(const DragInputData& input) {
    // A fruit that was moved leaves the list, so the next DropFruits doesn't cut its time short.
    // Entries whose fruit is gone are cleared out on the way.
    std::erase_if(windfall, [&](const Ref<EventDelayer>& end) {
        return !end || end->GetComponent<Draggable>() == input.target.Get();
    });
}

void SeedPlant::ResetPlant() {
    CancelInvokes();
    for (Draggable* hanging : GetFruits()) DestroyNow(&hanging->GetGameObject());
    if (animator) {
        animator->OnAnimationEnd -= {this, &SeedPlant::Animator_OnAnimationEnd};
        // Reads growStarted, so the flags may be cleared only after this.
        if (growStarted) animator->ResetAnimation(true);
    }
    if (plantSpriteRenderer) {
        plantSpriteRenderer->sprite = nullptr;
        plantSpriteRenderer->GetGameObject().SetActive(false);  // or a load would show a sprout
    }
    // What was set up in fruit and fruitPositions stays; only the growth is undone.
    growStarted = grown = false;
    StopSound();
}

void SeedPlant::CancelInvokes() {
    CancelCalls(this, &SeedPlant::ChangeState);
    CancelCalls(this, &SeedPlant::CreateFruitInvoke);
    // Cleared together with its calls, as a place without a call would be taken by a later one.
    queuedPositions.clear();
}

void SeedPlant::PlaySound() {
    // Called by StartGrowing but not by GrowOn, so a plant that goes on growing after a load does
    // so silently.
    if (auto* player = SoundManager::Own(audioController, growSound, *this, {.locked = true}))
        player->PlayUnlessPlaying();
}

void SeedPlant::StopSound() {
    if (audioController) audioController->Stop();
}
