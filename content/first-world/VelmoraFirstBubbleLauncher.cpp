/*
 * Keeps one bubble going round a cycle. GoOn starts Launch, which waits, aims, lets the bubble
 * rise and ends in Kill; Kill drops the passenger, puts the bubble away and calls GoOn again. A
 * press on the clickable child cuts a flight short through the same Kill. In between, the two
 * socket events fit the bubble to what is put in: the first completes running tweens, the second
 * sorts the passenger and grows the glass. PutAway takes that back, so the next launch begins with
 * a glass of scale 1 and the socket at its seat.
 */
#include "content/first-world/VelmoraFirstBubbleLauncher.h"

#include "content/RisingFlight.h"
#include "engine/drawing/SeenAt.h"
#include "engine/drawing/SortingGroup.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/math/Random.h"
#include "framework/characters/CharacterController.h"
#include "framework/core/Draggable.h"
#include "framework/utility/ComponentExtensions.h"

constexpr int BehindTheGlass = 2, BeforeTheGlass = 5;
constexpr float ScalePerHeight = 0.6f;  // of the glass around a passenger
constexpr float GrowthDuration = 0.3f;

void VelmoraFirstBubbleLauncher::Describe(Description<VelmoraFirstBubbleLauncher>& type) {
    using Self = VelmoraFirstBubbleLauncher;
    type.Extends<Component>()
        .Saved("launchForce", &Self::launchForce)
        .Saved("randomLaunchForce", &Self::randomLaunchForce)
        .Saved("forceDamping", &Self::forceDamping)
        .Saved("minOrientation", &Self::minOrientation)
        .Saved("maxOrientation", &Self::maxOrientation)
        .Saved("minCooldown", &Self::minCooldown)
        .Saved("maxCooldown", &Self::maxCooldown)
        .Saved("risingForce", &Self::risingForce)
        .Saved("noiseForce", &Self::noiseForce)
        .Saved("noiseFrequency", &Self::noiseFrequency)
        .Saved("ceiling", &Self::ceiling)
        .Saved("bubble", &Self::bubble)
        .Saved("psEntity", &Self::psEntity)
        .Saved("popSound", &Self::popSound)
        .Saved("alive", &Self::alive);
}

void VelmoraFirstBubbleLauncher::Begin() {
    // The seat is read here, before GrowAround can move the socket, because PutAway later restores
    // the socket to it.
    bubbleSocket = &NeedChild(*bubble, 1).Need<Socket>();
    seat = bubbleSocket->GetTransform().GetLocalPosition();
    bubbleSocket->onReceivingHandlerBase += {this, &VelmoraFirstBubbleLauncher::BubbleSocket_OnReceiving};
    bubbleSocket->onReceivedHandlerBase += {this, &VelmoraFirstBubbleLauncher::BubbleSocket_OnReceived};
    const Ref clickable = GetGameObject().GetComponentInChildren<Clickable>();
    clickable->onPointerDown += {this, &VelmoraFirstBubbleLauncher::Clickable_OnPointerDown};
}

// The toy that it carries goes back to where it belongs. A baby sinks to the ground.
void VelmoraFirstBubbleLauncher::Rest() {
    Draggable* passenger = DropPassenger();
    if (passenger && !passenger->GetComponent<CharacterController>()) passenger->DestroyMe(false, true, true);
    PutAway();
}

void VelmoraFirstBubbleLauncher::GoOn() {
    if (bubble) flight.Start(*this, Launch());
}

Routine VelmoraFirstBubbleLauncher::Launch() {
    co_await Seconds(Random::Range(minCooldown, maxCooldown));
    // The wait lasts seconds, and the bubble may be gone by its end, so GoOn's check is repeated.
    if (!bubble) co_return;
    if (bubbleSocket) bubbleSocket->SetEnabled(true);
    bubble->SetLocalPosition({});
    // The launcher turns to aim and the bubble turns back by as much: 50 degrees here and -50
    // there cancel out for a direct child, so the passenger is not tilted by the aim.
    const float angle = Random::Range(minOrientation, maxOrientation);
    GetTransform().SetLocalAngle(angle);
    bubble->SetLocalAngle(-angle);
    alive = true;
    // With the default values this gives a speed between 8 and 12.
    const float speed = launchForce + Random::Range(-randomLaunchForce, randomLaunchForce);
    // Must be read after the launcher has been turned, since the new rotation decides the
    // direction of flight.
    const Vector2 up(GetTransform().GetRotation() * Vector3{0, 1, 0});
    // This local flight moves the bubble; it hides the member of the same name, which holds the
    // running routine.
    RisingFlight flight(*bubble, up, {speed, forceDamping, risingForce, noiseForce, noiseFrequency, ceiling});
    while (flight.Move()) co_await NextFrame();
    Kill();
}

void VelmoraFirstBubbleLauncher::Clickable_OnPointerDown(const DownInputData&) {
    // The pop sound belongs to the press: a bubble whose flight ends by itself goes straight to
    // Kill without it.
    if (auto* sound = SoundManager::Own(soundAC, popSound, *this, {.locked = true})) sound->Play();
    Kill();
}

// A young bubble is full-grown at once, or else what it carries would grow with it.
void VelmoraFirstBubbleLauncher::BubbleSocket_OnReceiving(Socket*, SocketHandlerBase*, ReceiveData&) {
    CompleteTweens(*bubble);
}

// How far hair or a hat is seen above somebody's outline.
static float GetHairdo(const CharacterController& person, float top) {
    const auto parts = person.GetGameObject().GetComponentsInChildren<SpriteRenderer>();
    const float middle = person.head->GetTransform().GetPosition().x;
    float height = 0;
    // Height is captured by reference, so each test looks one step higher. If hair reaches 0.25
    // above the outline, 0, 0.1 and 0.2 are seen, 0.3 is not, and 0.3 is returned. The first gap
    // above the head ends the search.
    const auto isSeen = [&](const SpriteRenderer* part) { return IsSeenAt(*part, {middle, top + height}); };
    while (std::ranges::any_of(parts, isSeen)) height += 0.1f;
    return height;
}

void VelmoraFirstBubbleLauncher::BubbleSocket_OnReceived(Socket*, SocketHandlerBase* passenger) {
    SortSocket(BehindTheGlass);
    const auto* thing = passenger->GetComponent<Draggable>();
    // Whatever has no collider to measure is still sorted behind the glass, but the glass keeps
    // its size.
    if (!thing || !thing->draggableCollider) return;
    Rect body = thing->draggableCollider->GetBounds();
    if (const auto* person = passenger->GetComponent<CharacterController>())
        body.height += GetHairdo(*person, body.Max().y);
    GrowAround(body);
}

void VelmoraFirstBubbleLauncher::GrowAround(const Rect& body) {
    // A body 2 high gives a scale of 1.2. One of 1.6 gives 0.96, which would shrink the glass, so
    // nothing changes and the socket keeps its seat.
    const float scale = body.height * ScalePerHeight;
    if (scale <= 1) return;
    // Only the glass is scaled, not the whole bubble, as the passenger's socket is its sibling and
    // must keep its size.
    Transform& glass = NeedChild(*bubble, 0);
    TweenLocalScale(glass, {scale, scale, 1}, GrowthDuration);
    // In its middle: a tall head would leave the sea.
    const float lower = seat.y - body.Center().y + bubble->GetPosition().y;
    // The socket sinks by as much as the body's centre lies above the bubble's origin. With the
    // seat at 0, the bubble at 3 and the centre at 3.5, it moves to -0.5.
    TweenLocalPosition(bubbleSocket->GetTransform(), {seat.x, lower, seat.z}, GrowthDuration);
}

void VelmoraFirstBubbleLauncher::Kill() {
    if (psEntity) psEntity->Play();
    DropPassenger();
    PutAway();
    GoOn();
}

Draggable* VelmoraFirstBubbleLauncher::DropPassenger() {
    // Null means that nobody was dropped. Rest needs the result to decide what becomes of the
    // passenger, while Kill ignores it.
    if (!bubble || !bubbleSocket || bubbleSocket->Count() == 0) return nullptr;
    auto* passenger = bubble->GetGameObject().GetComponentInChildren<Draggable>(true);
    if (passenger) bubbleSocket->TryToRemove(passenger, true, false);
    return passenger;
}

void VelmoraFirstBubbleLauncher::PutAway() {
    alive = false;
    SortSocket(BeforeTheGlass);
    if (bubbleSocket) bubbleSocket->SetEnabled(false);
    if (!bubble) return;
    // A scale of zero keeps the bubble out of sight between two flights.
    bubble->SetLocalScale({});
    Transform& glass = NeedChild(*bubble, 0);
    // Growth may still be running. Its tweens have to end before the values are reset, here and
    // for the socket below, or they would write over them.
    KillTweens(glass);
    glass.SetLocalScale({1, 1, 1});
    if (!bubbleSocket) return;
    KillTweens(bubbleSocket->GetTransform());
    bubbleSocket->GetTransform().SetLocalPosition(seat);
}

void VelmoraFirstBubbleLauncher::SortSocket(int order) {
    auto* sorting = bubbleSocket ? bubbleSocket->GetComponent<SortingGroup>() : nullptr;
    if (sorting) sorting->sortingOrder = order;
}
