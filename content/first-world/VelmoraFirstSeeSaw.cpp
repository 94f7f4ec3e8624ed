/*
 * Moves two arms up and down according to who sits on them. The socket events count the occupied
 * seats and choose: two start an endless Rock, while fewer can let each arm settle through
 * WeighDown. AnimateSeeSaw does the rocking for both Rock and ShortAnimation, but only Rock sets
 * isPlaying, so a short run doesn't count as playing. Either start passes through StopRocking
 * first, which ends the old routine and its tweens before new ones take over the arms.
 */
#include "content/first-world/VelmoraFirstSeeSaw.h"

#include <limits>

#include "content/WhileItRuns.h"
#include "framework/sound/SoundManager.h"

constexpr float Up = 0.6f, Down = 0.3f;  // of an arm
constexpr float ArmZ = 1;
constexpr float SwingSeconds = 0.7f, WeighSeconds = 0.5f, ShortSeconds = 2;
constexpr float Endless = std::numeric_limits<float>::infinity();

static float HeightWith(const Socket& seat) { return seat.Count() > 0 ? Down : Up; }

void VelmoraFirstSeeSaw::Describe(Description<VelmoraFirstSeeSaw>& type) {
    type.Extends<Component>()
        .Saved("rightSocket", &VelmoraFirstSeeSaw::rightSocket)
        .Saved("leftSocket", &VelmoraFirstSeeSaw::leftSocket)
        .Saved("childsCount", &VelmoraFirstSeeSaw::childsCount)
        .Saved("leftArm", &VelmoraFirstSeeSaw::leftArm)
        .Saved("rightArm", &VelmoraFirstSeeSaw::rightArm)
        .Saved("moveArmsLeft", &VelmoraFirstSeeSaw::moveArmsLeft)
        .Saved("moveArmsRight", &VelmoraFirstSeeSaw::moveArmsRight)
        .Saved("easeType", &VelmoraFirstSeeSaw::easeType)
        .Saved("loopSound", &VelmoraFirstSeeSaw::loopSound)
        .Saved("isPlaying", &VelmoraFirstSeeSaw::isPlaying)
        .Designers("PlayAnimation", &VelmoraFirstSeeSaw::PlayAnimation)
        .Designers("ShortAnimation", &VelmoraFirstSeeSaw::ShortAnimation);
}

void VelmoraFirstSeeSaw::Begin() {
    for (const Ref<Socket>& seat : {leftSocket, rightSocket}) {
        seat->onReceivedHandlerBase += {this, &VelmoraFirstSeeSaw::Socket_Received};
        seat->onRemovedHandlerBase += {this, &VelmoraFirstSeeSaw::Socket_Removed};
    }
}

void VelmoraFirstSeeSaw::Rest() {
    // Also clears a saved isPlaying, which would otherwise make Rock return at once when GoOn
    // calls it.
    StopRocking();
    CountRiders();
    if (childsCount == 2) return;  // it will rock on
    leftArm->SetLocalPosition({leftArm->GetLocalPosition().x, HeightWith(*leftSocket), ArmZ});
    rightArm->SetLocalPosition({rightArm->GetLocalPosition().x, HeightWith(*rightSocket), ArmZ});
}

void VelmoraFirstSeeSaw::GoOn() {
    if (childsCount == 2) Rock();
}

// While it rocks already, one rider rocks along.
void VelmoraFirstSeeSaw::Socket_Received(Socket*, SocketHandlerBase*) {
    CountRiders();
    if (childsCount == 2) return Rock();
    if (isPlaying) return;
    // A short run may still be going with isPlaying false, so it is ended before the arms settle.
    StopRocking();
    WeighDown();
}

void VelmoraFirstSeeSaw::Socket_Removed(Socket*, SocketHandlerBase*) {
    CountRiders();
    StopRocking();
    WeighDown();
}

void VelmoraFirstSeeSaw::CountRiders() {
    // Counts seats, not the things in them, so it is 0, 1 or 2.
    childsCount = (leftSocket->Count() > 0) + (rightSocket->Count() > 0);
}

void VelmoraFirstSeeSaw::PlayAnimation() {
    if (!isPlaying) return Rock();
    StopRocking();
    // Both arms go up here, riders or not.
    MoveArms(Up, Up, WeighSeconds);
}

void VelmoraFirstSeeSaw::ShortAnimation() {
    if (isPlaying) return;
    StopRocking();
    seasawAnimation.Start(*this, AnimateSeeSaw(ShortSeconds));
}

void VelmoraFirstSeeSaw::Rock() {
    if (isPlaying) return;
    StopRocking();
    // Has to come after StopRocking, which sets it to false.
    isPlaying = true;
    seasawAnimation.Start(*this, AnimateSeeSaw(Endless));
}

void VelmoraFirstSeeSaw::StopRocking() {
    seasawAnimation.Stop();
    leftTween.Kill();
    rightTween.Kill();
    isPlaying = false;
}

Routine VelmoraFirstSeeSaw::AnimateSeeSaw(float seconds) {
    const Sounding sounding(SoundManager::Own(ac, loopSound, *this, {.loop = true}));
    // If the left arm is already at its next height, the first swing would go nowhere. With 0.6
    // planned for the left, 0.3 for the right and the left arm at 0.6, the swap sends it to 0.3
    // first.
    if (moveArmsLeft == leftArm->GetLocalPosition().y) std::swap(moveArmsLeft, moveArmsRight);
    // ShortSeconds of 2 gives waits of 0.7, 0.7 and 0.6. Endless stays infinite when 0.7 is taken
    // off, so that run ends only from outside.
    for (float left = seconds; left > 0; left -= SwingSeconds) {
        MoveArms(moveArmsLeft, moveArmsRight, SwingSeconds, easeType);
        std::swap(moveArmsLeft, moveArmsRight);
        co_await Seconds(std::min(left, SwingSeconds));
    }
    WeighDown();
}

void VelmoraFirstSeeSaw::WeighDown() {
    MoveArms(HeightWith(*leftSocket), HeightWith(*rightSocket), WeighSeconds);
}

void VelmoraFirstSeeSaw::MoveArms(float left, float right, float seconds, Ease ease) {
    leftTween = TweenLocalPositionY(*leftArm, left, seconds).With(ease);
    rightTween = TweenLocalPositionY(*rightArm, right, seconds).With(ease);
}
