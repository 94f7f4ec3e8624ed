#pragma once
#include "framework/core/Draggable.h"
#include "framework/items/LiquidModules.h"
#include "framework/items/Performer.h"

// A cup, a jug, a bottle, a basin: it holds a coloured liquid. Held over another one it tilts and pours, and
// the colours mix. Held at a mouth it is drunk.
class LiquidItem : public Performer {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.LiquidItem"};
    static void Describe(Description<LiquidItem>& type);
    void OnCreated() override;
    void OnFirstFrame() override;
    void OnUpdate() override;  // also for whoever makes a picture of it out of turn

    float GetAmount() const { return amount; }
    void SetAmount(float value);
    float GetPercent() const;  // 0 to 1; what is nearly empty or full counts as such

    // More, or less when it is negative. They tell what really went in. Only with force an item that has no
    // room, or nothing to give, shows itself anew.
    float AddAmount(float change, bool force) { return Change(change, {}, force); }
    float ChangeAmount(float perSecond, std::optional<Color> tint, bool force);
    void Fill(Color tint) { Change(volume, tint, false); }

    void StartDrinking(bool silent);
    void StopDrinking();

    // By itself, until it is full or empty.
    void StartAutoFill() { StartAutoChange(pouringSpeed); }
    void StartAutoEmpty() { StartAutoChange(-pouringSpeed); }
    void StartAutoChange(float perSecond);
    void StartAutoChange(float perSecond, Color tint);
    void StopAutoChange() { changing = false; }

    Event<LiquidItem*, Transform*> OnPourStart, OnPourEnd, OnDrinkStart, OnDrinkEnd;  // with who receives it
    Event<LiquidItem*> OnBecameFull, OnBecameEmpty;
    FrameworkEvent<> PouringStart, PouringEnd, DrinkingStart, DrinkingEnd, BecameEmpty, BecameFull;

    Array<Ref<SocketTag>> tagsPour;   // where it snaps and pours
    Array<Ref<SocketTag>> tagsDrink;  // only stored: mouths have one tag
    ModuleLiquidLevels levels;
    ModuleLiquidTransform transf;
    Ref<GameObject> topObject;     // shows when it is full
    Ref<GameObject> splashObject;  // grows with what is in it
    bool tintEntity = true, tintLevels = true, tintTransf = true;
    bool respawnFull = false;
    Color color = Color::White();
    bool constantColor = false;
    Vector2 snapPoint;  // from its picture to the socket while it pours
    float volume = 1;
    float pouringSpeed = 0.1f, drinkingSpeed = 0.1f;  // a second
    float rotation = -90;                             // while it pours
    float patience = 0;  // how long a vessel has to be held over this until it pours
    Ref<AudioClip> drinkingClip;

private:
    float Change(float change, std::optional<Color> tint, bool force);
    void Tell(const Event<LiquidItem*>& code, const FrameworkEvent<>& designers);
    void Soak(float share);
    void Show();
    void Respawned(Draggable*);
    bool LetRoomSlide() { return !drinking; }  // not away from who drinks

    void SocketEnter(Socket* socket, const ZoneEventData&, const DraggableEventData&);
    void SocketStay(Socket* socket, const ZoneEventData&, const DraggableEventData&);
    void SocketExit(Socket* socket, const ZoneEventData&, const DraggableEventData&);
    void Begin(Socket& socket, const ZoneEventData& stay, const Draggable& held);
    void HeldAbove(const HoldInputData&);
    void Released(const UpInputData&);
    void Landed(const Collision2D&);
    void TakenOff(Socket*) { End(); }
    void End();
    void Arrived(Transform*, Transform*);
    void Tilted() { StartEffects(0); }
    bool IsOpaque() const { return splashObject; }
    bool Pour();
    void StopPouring();
    void LoseDregs();

    Color originalColor{0, 0, 0, 0};  // that it respawns with
    float amount = 1;
    bool changing = false;
    float changingAmount = 0;  // a second
    std::optional<Color> changingTint;
    std::vector<Ref<SpriteRenderer>> tinted;
    Ref<Socket> busyAt;  // where it pours or is drunk, until it leaves
    Ref<LiquidItem> targetLiquid;
    bool pouring = false, drinking = false;
};
