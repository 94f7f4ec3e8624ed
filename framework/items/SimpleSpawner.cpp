/*
 * Copies items into the scene on request, at a fixed or chosen place or straight into the
 * pointer's grip, and follows each draggable one until its first touch. SpawnItem runs the whole
 * path: Make chooses and copies, Release sets lifetime and gravity, then sound, particles and
 * events follow. The first touch gives a hanging item its gravity back. ConstantSimpleSpawner
 * builds on this to keep up a supply, either on a timer or as soon as lastSpawned is empty, so
 * that field has to be right at each step.
 */
#include "framework/items/SimpleSpawner.h"

#include "engine/Log.h"
#include "engine/objects/Copy.h"
#include "engine/objects/Scene.h"
#include "engine/time/Calls.h"
#include "engine/time/Time.h"
#include "framework/core/Clickable.h"
#include "framework/core/InputManager.h"
#include "framework/wiring/EventDelayer.h"
#include "framework/wiring/MonoBehaviourEvents.h"

// A draggable nearer to a place than this occupies it.
constexpr float SameSpot = 0.4f;

void SimpleSpawner::Describe(Description<SimpleSpawner>& type) {
    type.Extends<Component>()
        .Saved("item", &SimpleSpawner::item)
        .Saved("spawnTransform", &SimpleSpawner::spawnTransform)
        .Saved("items", &SimpleSpawner::items)
        .Saved("spawnTransforms", &SimpleSpawner::spawnTransforms)
        .Saved("linkedRandom", &SimpleSpawner::linkedRandom)
        .Saved("onlySpawnInEmptyTransforms", &SimpleSpawner::onlySpawnInEmptyTransforms)
        .Saved("spawnTimeLimit", &SimpleSpawner::spawnTimeLimit)
        .Saved("generateInPointer", &SimpleSpawner::generateInPointer)
        .Saved("offset", &SimpleSpawner::offset)
        .Saved("destroyForever", &SimpleSpawner::destroyForever)
        .Saved("destroyAfterSeconds", &SimpleSpawner::destroyAfterSeconds)
        .Saved("beginFallAfter", &SimpleSpawner::beginFallAfter)
        .Saved("spawnAudio", &SimpleSpawner::spawnAudio)
        .Saved("spawnParticle", &SimpleSpawner::spawnParticle)
        .Saved("ItemSpawned", &SimpleSpawner::ItemSpawned)
        .Designers("SpawnItem", &SimpleSpawner::SpawnItem)
        .Designers("PlaySound", &SimpleSpawner::PlaySound)
        .Designers("PlayParticle", &SimpleSpawner::PlayParticle)
        .Raises("OnItemSpawned", &SimpleSpawner::OnItemSpawned);
}

// What hangs in its place since an earlier visit still waits for its first touch.
void SimpleSpawner::OnFirstFrame() {
    // Null places are dropped before the loop reads their children. spawnTransform goes last, so a
    // draggable hanging there is the one that stays in lastSpawned, though each one found gets the
    // touch handler.
    std::vector<Ref<Transform>> places(spawnTransforms.begin(), spawnTransforms.end());
    places.push_back(spawnTransform);
    std::erase(places, nullptr);
    for (const Transform* place : places)
        for (const Transform* child : place->GetChildren())
            if (auto* draggable = child->GetComponent<Draggable>()) Await(*draggable);
}

void SimpleSpawner::Await(Draggable& spawned) {
    lastSpawned = &spawned.GetGameObject();
    spawned.onPointerDown.Toggle({this, &SimpleSpawner::LastSpawned_onPointerDown}, true);
}

void SimpleSpawner::SpawnItem() {
    // With a limit of 2 and an item made at 10, a call at 12 is still refused and one at 12.1 goes
    // through. Only a successful spawn sets the time, so a failed one may be repeated at once.
    if (!enabled || lastSpawnedTime >= Time::Now() - spawnTimeLimit) return;
    if (!item && items.empty())
        return Log::Error(Object::Describe() + " missing required item(s) for spawn!", this);
    GameObject* made = Make();
    if (!made) return;
    // Noted here as well as in Await, which a thing without a Draggable does not reach.
    lastSpawned = made;
    Release(*made);
    lastSpawnedTime = Time::Now();
    PlaySound();
    PlayParticle();
    OnItemSpawned(made);
    // Asked again because a listener of OnItemSpawned may have cleared it.
    if (lastSpawned) ItemSpawned(&lastSpawned->GetTransform());
}

GameObject* SimpleSpawner::Make() {
    // A single item takes precedence over the list; it has no index and goes to spawnTransform,
    // not to one of the listed places.
    const int chosen = item ? -1 : Random::Range(0, static_cast<int>(items.size()));
    GameObject* original = item ? item : items[chosen];
    if (!original) return nullptr;
    Transform* place = item ? nullptr : ChoosePlace(chosen);
    if (!place) place = spawnTransform;
    if (generateInPointer) {
        if (spawnTransform) return nullptr;
        GameObject& made = Copy(*original);
        GetGameObject().GetScene()->Take(made);  // or it would go along through the next door
        GenerateInPointer(made);
        return &made;
    }
    if (!place) return nullptr;
    GameObject& made = Copy(*original, place);
    // Set relative to the place the copy was made under.
    made.GetTransform().SetLocalPosition(Vector3(offset));
    return &made;
}

// A sound that plays there takes no room, but what came down right below does.
bool SimpleSpawner::IsFree(const Transform* place) const {
    // Reads place without a check, so it may run only after the null test in the return below.
    const auto isThere = [&](const Draggable* thing) {
        return (thing->GetTransform().GetPosition() - place->GetPosition()).Length() < SameSpot;
    };
    return place && std::ranges::none_of(GetGameObject().GetComponentsInChildren<Draggable>(), isThere) &&
           std::ranges::all_of(place->GetChildren(),
                               [](const Transform* child) { return child->GetComponent<AudioController>(); });
}

Transform* SimpleSpawner::ChoosePlace(int chosenItem) const {
    const int count = static_cast<int>(spawnTransforms.size());
    if (count == 0) return nullptr;
    // Linked, item 2 goes to place 2, whether that is free or not. Items beyond the last place get
    // a random one.
    if (linkedRandom && chosenItem < count) return spawnTransforms[chosenItem];
    Transform* place = Random::Pick(spawnTransforms);
    if (!onlySpawnInEmptyTransforms) return place;
    // Draws at random instead of going through the list: four places allow twelve more draws after
    // the first. A free place can be missed that way. The null that follows makes Make fall back
    // on spawnTransform.
    for (int more = 3 * count; more > 0 && !IsFree(place); --more) place = Random::Pick(spawnTransforms);
    return IsFree(place) ? place : nullptr;
}

void SimpleSpawner::GenerateInPointer(GameObject& spawned) {
    auto* pressed = GetComponent<Clickable>();
    auto* draggable = spawned.GetComponent<Draggable>();
    // Without both parts the copy stays where it was made, and Release treats it like any other.
    if (!pressed || !draggable) return;
    const Vector3 at = pressed->GetTransform().GetPosition();
    draggable->GetTransform().SetPosition(at);
    InputManager::HandOver(*this, pressed, draggable, at);
}

// Its time runs, and it falls or hangs.
void SimpleSpawner::Release(GameObject& spawned) {
    // A lifetime of -1 means that it stays.
    if (destroyAfterSeconds != -1) EventDelayer::EndAfter(spawned, destroyAfterSeconds);
    auto* draggable = spawned.GetComponent<Draggable>();
    if (!draggable) {
        if (!spawned.GetComponent<MonoBehaviourEvents>()) spawned.AddComponent<MonoBehaviourEvents>();
        return;
    }
    draggable->destroyForever = destroyForever;
    if (destroyForever) draggable->originalParent = {};  // it is used up, and nobody gets it back
    Await(*draggable);
    // GenerateInPointer may have put it into the hand already; then it must neither fall nor be
    // laid to rest.
    if (draggable->IsInHand()) return;
    if (destroyForever) fallen.Add(*draggable);
    if (beginFallAfter) return draggable->BeginFall();
    // Also the mark by which the first touch tells a hanging item from a falling one.
    draggable->ignoreGravity = true;
    draggable->Rest();
}

// The first touch. What hung there and is only tapped comes down.
void SimpleSpawner::LastSpawned_onPointerDown(const DownInputData& input) {
    auto* draggable = dynamic_cast<Draggable*>(input.target.Get());
    if (!draggable) return;
    // Only the first touch counts, so the handler takes itself off.
    draggable->onPointerDown -= {this, &SimpleSpawner::LastSpawned_onPointerDown};
    // Has to be read before the flag is cleared below, or no hanging item would come down after a
    // tap.
    if (draggable->ignoreGravity)
        draggable->onPointerUp.Toggle({this, &SimpleSpawner::Spawned_onPointerUp}, true);
    draggable->ignoreGravity = false;
}

void SimpleSpawner::Spawned_onPointerUp(const UpInputData& input) {
    auto* draggable = dynamic_cast<Draggable*>(input.target.Get());
    if (!draggable) return;
    draggable->onPointerUp -= {this, &SimpleSpawner::Spawned_onPointerUp};
    // Only a tap drops it from here; an item that was dragged is not told to fall a second time.
    if (!draggable->WasDragged()) draggable->BeginFall();
}

void SimpleSpawner::PlaySound() {
    if (auto* player = SoundManager::Own(audioController, spawnAudio, *this, {.locked = true}))
        player->PlayUnlessPlaying();
}

void SimpleSpawner::PlayParticle() {
    if (spawnParticle) spawnParticle->Play();
}

// The supply

void ConstantSimpleSpawner::Describe(Description<ConstantSimpleSpawner>& type) {
    type.Extends<SimpleSpawner>()
        .Saved("spawnOptions", &ConstantSimpleSpawner::spawnOptions)
        .Saved("LastSpawnedRemoved", &ConstantSimpleSpawner::LastSpawnedRemoved)
        .Raises("OnLastSpawnedRemoved", &ConstantSimpleSpawner::OnLastSpawnedRemoved);
}

void ConstantSimpleSpawner::OnFirstFrame() {
    // Goes first because it fills lastSpawned with what already hangs there, which keeps the
    // branch below from adding another.
    SimpleSpawner::OnFirstFrame();
    if (spawnOptions == SpawnOptions::AutoSpawn) {
        // The first item comes after one full interval, not at once.
        CallRepeatedly(this, &ConstantSimpleSpawner::SpawnItem, spawnTimeLimit, spawnTimeLimit);
    } else if (!lastSpawned) {
        SpawnItem();
    }
}

// The last thing may go without a touch: its time was up. And two fingers may pick two at once.
void ConstantSimpleSpawner::OnUpdate() {
    // SpawnItem refuses while its time limit runs, so this asks again each frame until it
    // succeeds.
    if (!lastSpawned && spawnOptions == SpawnOptions::InstantSpawn) SpawnItem();
}

void ConstantSimpleSpawner::LastSpawned_onPointerDown(const DownInputData& input) {
    SimpleSpawner::LastSpawned_onPointerDown(input);
    auto* taken = dynamic_cast<Draggable*>(input.target.Get());
    // Touching an older item neither reports a removal nor brings a replacement.
    if (!taken || lastSpawned != &taken->GetGameObject()) return;
    LastSpawnedRemoved(&taken->GetTransform());
    OnLastSpawnedRemoved(lastSpawned);
    // Cleared after the events, which still pass the item on, and before SpawnItem, whose new item
    // would otherwise be forgotten.
    lastSpawned = nullptr;
    if (spawnOptions == SpawnOptions::InstantSpawn) SpawnItem();
}
