/*
 * Keeps the amount and colour of a liquid, and lets it be poured, drunk, or filled and emptied by
 * itself. Socket events pass through Begin, which starts either drinking or pouring; busyAt holds
 * the one socket being served, so that neighbours don't interfere. Pouring advances while the
 * pointer is held, drinking and automatic change once a frame in OnUpdate. Changes of level end in
 * SetAmount, which tells of full and empty, and Show then brings the colours into line. Each way
 * of stopping first resets the state, then loses the dregs, and only then tells listeners.
 */
#include "framework/items/LiquidItem.h"

#include "engine/math/Paints.h"
#include "engine/time/Calls.h"
#include "engine/time/Time.h"
#include "framework/core/DraggableSocketHandler.h"

// Measured in the units of volume, whereas Dregs is a share of it: in a vessel of volume 2, full
// begins at 1.999 and dregs end at 0.16.
constexpr float Nearly = 0.001f;  // so little more or less is not seen
constexpr float Dregs = 0.08f;    // of its volume, hardly seen at the bottom
constexpr float TiltDuration = 0.3f;
constexpr float SipDuration = 1.5f;                  // of what was only let go at the mouth
constexpr float Soaking = 2, SoakedWhenFull = 0.8f;  // a second, and at once

void LiquidItem::Describe(Description<LiquidItem>& type) {
    using Self = LiquidItem;
    // The quoted names are what gets registered, and some differ from the members, as psEntity
    // does from particleEntity and pouringClip from sound; renaming a member must leave them
    // alone. StartAutoChange is overloaded, so a cast has to pick each version.
    type.Extends<Component>()
        .Saved("PouringStart", &Self::PouringStart)
        .Saved("PouringEnd", &Self::PouringEnd)
        .Saved("DrinkingStart", &Self::DrinkingStart)
        .Saved("DrinkingEnd", &Self::DrinkingEnd)
        .Saved("BecameEmpty", &Self::BecameEmpty)
        .Saved("BecameFull", &Self::BecameFull)
        .Saved("tagsPour", &Self::tagsPour)
        .Saved("tagsDrink", &Self::tagsDrink)
        .Saved("psEntity", &Self::particleEntity)
        .Saved("levels", &Self::levels)
        .Saved("transf", &Self::transf)
        .Saved("topObject", &Self::topObject)
        .Saved("splashObject", &Self::splashObject)
        .Saved("tintEntity", &Self::tintEntity)
        .Saved("tintLevels", &Self::tintLevels)
        .Saved("tintTransf", &Self::tintTransf)
        .Saved("respawnFull", &Self::respawnFull)
        .Saved("color", &Self::color)
        .Saved("constantColor", &Self::constantColor)
        .Saved("snapPoint", &Self::snapPoint)
        .Saved("volume", &Self::volume)
        .Saved("pouringSpeed", &Self::pouringSpeed)
        .Saved("drinkingSpeed", &Self::drinkingSpeed)
        .Saved("rotation", &Self::rotation)
        .Saved("pouringClip", &Self::sound)
        .Saved("drinkingClip", &Self::drinkingClip)
        .Saved("originalColor", &Self::originalColor)
        .Saved("_amount", &Self::amount)
        .Saved("changing", &Self::changing)
        .Saved("changingAmount", &Self::changingAmount)
        .SceneOnly("patience", &Self::patience)
        .Designers("AddAmount", &Self::AddAmount)
        .Designers("StartAutoFill", &Self::StartAutoFill)
        .Designers("StartAutoEmpty", &Self::StartAutoEmpty)
        .Designers("StartAutoChange", static_cast<void (Self::*)(float)>(&Self::StartAutoChange))
        .Designers("StartAutoChange", static_cast<void (Self::*)(float, Color)>(&Self::StartAutoChange))
        .Designers("StopAutoChange", &Self::StopAutoChange)
        .Raises("OnPourStart", &Self::OnPourStart)
        .Raises("OnPourEnd", &Self::OnPourEnd)
        .Raises("OnDrinkStart", &Self::OnDrinkStart)
        .Raises("OnDrinkEnd", &Self::OnDrinkEnd)
        .Raises("OnBecameFull", &Self::OnBecameFull)
        .Raises("OnBecameEmpty", &Self::OnBecameEmpty);
}

void LiquidItem::OnCreated() {
    // An alpha of 0 means that no original colour was kept yet. Respawned and an automatic filling
    // from empty go back to this colour.
    if (originalColor.a == 0) originalColor = color;
    auto* draggable = GetComponent<Draggable>();
    // Without a Draggable it can still be filled, emptied and tinted, but it subscribes to nothing
    // and so never pours or drinks on its own.
    if (!draggable) return;
    draggable->onPointerHold += {this, &LiquidItem::HeldAbove};
    draggable->onPointerUp += {this, &LiquidItem::Released};
    draggable->onRespawned += {this, &LiquidItem::Respawned};
    draggable->fellDown += {this, &LiquidItem::Landed};
    draggable->shouldMoveCamera += {this, &LiquidItem::LetRoomSlide};
    if (auto* handler = GetComponent<DraggableSocketHandler>()) {
        handler->onOverSocketEnter += {this, &LiquidItem::SocketEnter};
        handler->onOverSocketStay += {this, &LiquidItem::SocketStay};
        handler->onOverSocketExit += {this, &LiquidItem::SocketExit};
        handler->onRemovedFromSocket += {this, &LiquidItem::TakenOff};
    }
}

void LiquidItem::OnFirstFrame() {
    const std::vector<Transform*>& children = GetTransform().GetChildren();
    const bool moves = GetComponent<Draggable>() && !children.empty();
    Prepare(moves ? children.front() : &GetTransform(), {.locked = true, .loop = true});
    // The end of the lock starts the tilt through Arrived, so the vessel is above its target
    // before it leans.
    snapModule.OnLockEnd += {this, &LiquidItem::Arrived};
    rotationModule.OnExecuteEnd += {this, &LiquidItem::Tilted};
    for (GameObject* object : {topObject.Get(), splashObject.Get()})
        if (object)
            for (auto* renderer : object->GetComponentsInChildren<SpriteRenderer>(true))
                tinted.push_back(renderer);
    AddAmount(0, true);
    // Only the designers' event is raised here; code listening to OnBecameEmpty hears nothing.
    if (respawnFull && GetPercent() == 0) BecameEmpty();  // long ago, when nothing followed from it
}

// How much there is

// It becomes quite full or empty only on the way there: a thin stream must get away from either end.
void LiquidItem::SetAmount(float value) {
    // The direction matters: at volume 1, rising from 0.9985 to 0.9992 becomes 1, but falling from
    // 1 to 0.9995 stays 0.9995, so small steps add up instead of being rounded back each frame.
    // Setting the same value again tells nobody.
    if (value > amount && value >= volume - Nearly) {
        if (amount < volume) Tell(OnBecameFull, BecameFull);
        value = volume;
    } else if (value < amount && value <= Nearly) {
        if (amount > 0) Tell(OnBecameEmpty, BecameEmpty);
        value = 0;
    }
    // Stored after the events, so a listener that asks for the level during them still gets the
    // old one.
    amount = value;
    transf.amount = levels.amount = GetPercent();
}

void LiquidItem::Tell(const Event<LiquidItem*>& code, const FrameworkEvent<>& designers) {
    code(this);
    designers();
}

float LiquidItem::GetPercent() const {
    // Asked first, so that a vessel of volume 0 with nothing in it gives 0 and is never divided
    // by.
    if (amount <= Nearly) return 0;
    return amount >= volume - Nearly ? 1 : amount / volume;
}

float LiquidItem::ChangeAmount(float perSecond, std::optional<Color> tint, bool force) {
    // Turns a rate into this frame's step: 0.5 a second over 0.02 seconds is 0.01. The result is
    // the step really made, 0 at the end.
    return Change(perSecond * Time::Delta(), tint, force);
}

float LiquidItem::Change(float change, std::optional<Color> tint, bool force) {
    // Only the end towards which it moves counts: a full vessel can still lose and an empty one
    // gain. A change of 0 is never at an end, so it goes on to refresh the pictures.
    const bool isAtEnd = change > 0 ? GetPercent() == 1 : change < 0 && GetPercent() == 0;
    if (isAtEnd && !force) return 0;
    // Cut to the room or the content left, and this cut value is returned: at volume 1 and amount
    // 0.95, adding 0.1 gives back 0.05. Pour relies on it to take no more from the source than
    // arrived.
    change = change > 0 ? std::min(change, std::max(volume - amount, 0.f)) : std::max(change, -amount);
    SetAmount(amount + change);
    if (tint && !constantColor) {
        // With volume 0 the change was cut to 0, so the mixing below can't happen and the tint is
        // taken over whole.
        if (volume == 0) color = *tint;
        // The amount already includes the change, so this is the new liquid's share: 0.1 added to
        // 0.3 weighs a quarter, and the first drop into an empty vessel weighs 1.
        if (change > 0) color = MixPaints(color, *tint, std::min(change / amount, 1.f));
    }
    Show();
    return change;
}

void LiquidItem::Show() {
    if (!constantColor) {
        if (tintEntity && particleEntity) particleEntity->GetParticleSystem().startColor = color;
        if (tintLevels) levels.Tint(color);
        if (tintTransf) transf.Tint(color);
    }
    // Shown only when full, yet its renderers are coloured below at any level, so it appears in
    // the right colour.
    if (topObject) topObject->SetActive(GetPercent() == 1);
    for (SpriteRenderer* renderer : tinted)
        if (renderer) renderer->color = color;
}

void LiquidItem::StartAutoChange(float perSecond) {
    // An untinted change must not go on with the tint of the one before.
    changingTint.reset();
    // Doesn't start at a rate of 0, nor when it is already at the end it would move to.
    changing = perSecond != 0 && GetPercent() != (perSecond > 0 ? 1 : 0);
    if (changing) changingAmount = perSecond;
    if (changing && GetPercent() == 0) color = originalColor;  // whatever the child had in it since
}

void LiquidItem::StartAutoChange(float perSecond, Color tint) {
    // Has to come before the tint is set, because it clears it.
    StartAutoChange(perSecond);
    changingTint = tint;
    // Nothing will flow, so OnUpdate won't soak it; the colour goes four fifths of the way at
    // once.
    if (!changing) Soak(SoakedWhenFull);
}

// What is strewn in colours more than it fills, makes no mud of water, and is seen in a full one, too.
void LiquidItem::Soak(float share) {
    if (!changingTint || constantColor) return;
    color = Lerp(color, *changingTint, share);
    Show();
}

void LiquidItem::OnUpdate() {
    if (changing) {
        // Before the change, while emptiness can still be seen: the first portion takes the tint
        // whole, later ones approach it by 2 a second, which is 0.04 in a frame of 0.02 seconds.
        // The limit of 1 keeps frames longer than half a second from overshooting.
        Soak(GetPercent() == 0 ? 1 : std::min(Soaking * Time::Delta(), 1.f));
        // No tint is passed, as Soak has already coloured it. A step of 0 means that the end was
        // reached, and stops the change.
        changing = ChangeAmount(changingAmount, {}, false) != 0;
        if (!changing) Soak(SoakedWhenFull);
    }
    // Also from a tray that somebody holds at the mouth.
    if (drinking && ChangeAmount(-drinkingSpeed, {}, false) == 0) StopDrinking();
    if (splashObject) splashObject->GetTransform().SetLocalScale(Vector3{1, 1, 1} * GetPercent());
    if (const Transform* vessel = levels.target ? levels.target->GetParent() : nullptr)
        levels.Update(vessel->GetAngle());
    transf.Update();
}

void LiquidItem::Respawned(Draggable*) {
    // Before the amount, so listeners told by SetAmount that it became full or empty find the
    // original colour.
    color = originalColor;
    SetAmount(respawnFull ? volume : 0);
    AddAmount(0, true);
}

// In the hand

void LiquidItem::SocketEnter(Socket* socket, const ZoneEventData& stay, const DraggableEventData& drag) {
    if (!busyAt) Begin(*socket, stay, *drag.draggable);
}

// Things lie close together: it may be above the next before it has left the last.
void LiquidItem::SocketStay(Socket* socket, const ZoneEventData& stay, const DraggableEventData& drag) {
    if (!busyAt && (socket->IsFor("CHARACTER_MOUTH") || socket->HasTag(tagsPour)))
        Begin(*socket, stay, *drag.draggable);
}

// What would be poured away may only be carried past, or wait at the screen's edge for the room to go on.
static bool IsMeant(const LiquidItem& target, const ZoneEventData& stay, const Draggable& held) {
    // The patience is the target's, not that of the vessel in the hand. With 0.5, a stay of 0.3 is
    // refused and one of 0.6 accepted, if the thing is also in view.
    return target.patience == 0 || (stay.GetStayTime() > target.patience && held.GetSideOfView() == 0);
}

void LiquidItem::Begin(Socket& socket, const ZoneEventData& stay, const Draggable& held) {
    // The refusals up to here and below leave busyAt empty, so SocketStay can ask again, for
    // instance once the target's patience has run out.
    if (GetPercent() == 0) return;
    if (socket.IsFor("CHARACTER_MOUTH")) {
        if (held.IsInPassing()) return;  // nobody sips at what is carried past
        busyAt = &socket;
        socket.TryToRemoveAll(true, true);  // nobody drinks with a dummy in it
        return StartDrinking(false);
    }
    targetLiquid = socket.GetGameObject().GetComponentInParent<LiquidItem>();
    // A full target is refused if one can see into it; an opaque one is accepted, and Pour goes on
    // over it without loss.
    if (!targetLiquid || (targetLiquid->GetPercent() == 1 && !targetLiquid->IsOpaque())) return;
    if (!IsMeant(*targetLiquid, stay, held)) return;
    pouring = socket.HasTag(tagsPour);
    if (pouring) {
        busyAt = &socket;
        snapModule.Lock(*picture, socket, tagsPour, snapPoint);
    }
    OnPourStart(this, &targetLiquid->GetTransform());
    PouringStart();
}

void LiquidItem::SocketExit(Socket* socket, const ZoneEventData&, const DraggableEventData& drag) {
    // While one socket is served, leaving another changes nothing.
    if (busyAt && busyAt.Get() != socket) return;
    busyAt = nullptr;
    if (!socket->IsFor("CHARACTER_MOUTH")) return StopPouring();
    const bool isOnTray = drag.draggable != GetComponent<Draggable>();
    // Let go at the mouth, it is drunk for another 1.5 seconds. If it was carried there on
    // something else or is still in the hand, drinking ends at once.
    if (drinking && !drag.draggable->IsInHand() && !isOnTray)
        return CallLater(this, &LiquidItem::StopDrinking, SipDuration);
    StopDrinking();
}

void LiquidItem::Released(const UpInputData&) {
    // A pending stop means that the last sip is still running, and End would cut it short.
    if (!IsCallPending(this, &LiquidItem::StopDrinking)) End();
}

// It is served, and not given to somebody who holds the rest.
void LiquidItem::Landed(const Collision2D&) {
    if (drinking) StopDrinking();
}

// A socket that is gone tells no exit, and neither does the one over which it leaves its tray.
void LiquidItem::End() {
    // The two checks below keep the end events from being told for something that never began.
    busyAt = nullptr;
    if (drinking) StopDrinking();
    if (pouring) StopPouring();
}

void LiquidItem::HeldAbove(const HoldInputData&) {
    // Called throughout the hold, also when nothing is being poured.
    if (!pouring) return;
    snapModule.Update();
    // Nothing flows until the snap is anchored. Stopping here leaves busyAt set, so SocketStay
    // doesn't start again over the same socket before it is left or the vessel let go.
    if (!targetLiquid || (snapModule.isAnchored && !Pour())) StopPouring();
}

void LiquidItem::Arrived(Transform*, Transform*) {
    rotationModule.rotation = rotation;
    Tilt(TiltDuration, 0);
}

// Nobody sees that a mug is full, so there is always room for a drop more.
bool LiquidItem::Pour() {
    // Limited to what is left: with 0.005 in it and a step of 0.01, only 0.005 is offered. The
    // target may take less still, and its return value is what this one loses.
    const float poured = targetLiquid->Change(std::min(pouringSpeed * Time::Delta(), amount), color, false);
    // Nothing was taken: over an opaque target the pouring goes on with the amount unchanged, over
    // any other it ends.
    if (poured == 0) return amount > 0 && targetLiquid->IsOpaque();
    SetAmount(amount - poured);
    Show();
    return amount > 0;
}

void LiquidItem::StopPouring() {
    pouring = false;
    EndPerformance(TiltDuration);
    // Remembered before the target is cleared, since listeners are told who received it; null if
    // the target is gone.
    Transform* receiver = targetLiquid ? &targetLiquid->GetTransform() : nullptr;
    targetLiquid = nullptr;
    LoseDregs();
    OnPourEnd(this, receiver);
    PouringEnd();
}

void LiquidItem::StartDrinking(bool silent) {
    // A stop still waiting from an earlier sip would otherwise break off this drink.
    CancelCalls(this, &LiquidItem::StopDrinking);
    drinking = true;
    if (!silent) Play(drinkingClip);
    OnDrinkStart(this, nullptr);
    DrinkingStart();
}

void LiquidItem::StopDrinking() {
    // It may end before the delayed call, for instance by landing, and that call must not tell the
    // end a second time.
    CancelCalls(this, &LiquidItem::StopDrinking);
    drinking = false;
    StopSound();
    LoseDregs();
    OnDrinkEnd(this, nullptr);
    DrinkingEnd();
}

// They would colour the next drink.
void LiquidItem::LoseDregs() {
    // At volume 1, a rest of 0.07 is thrown away and one of 0.09 kept.
    if (GetPercent() < Dregs) AddAmount(-amount, false);
}
