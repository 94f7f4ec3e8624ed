#pragma once
#include "engine/math/LayerMask.h"
#include "framework/core/IInput.h"
#include "framework/core/ManagerBase.h"
#include "framework/events/Interogation.h"

struct Touch;

// Turns touches into calls on the objects under them. A finger belongs to what it went down on until it is
// lifted.
class InputManager : public ManagerBase {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.Managers.InputManager"};
    static void Describe(Description<InputManager>& type);

    int GetOrder() const override { return ManagerOrder::INPUT_MANAGER; }
    void HandleAwake(ManagerRunner& runner) override;
    void HandleUpdate(ManagerRunner& runner) override;
    void HandleLateUpdate(ManagerRunner& runner) override;

    static void WarnIfOutOfReach(const Component& input);  // no finger will ever find it
    static Vector2 InView(Vector2 at);  // counted from its middle: a room may slide below a finger that rests

    IInput* GetObjectAtPosition(Vector2 position);
    std::vector<IInput*> GetInputs() const;
    bool IsOnBackground(int pointerID) const;                     // the finger touched nothing that answers
    std::optional<int> FindFinger(const IInput* target) const;    // that belongs to it
    std::optional<Vector2> FindEmptyHanded(int pointerID) const;  // where one is that was made to let go

    // Drops are carried out at the end of the frame, as discarded releases.
    void DropAllInputs();
    void DropInput(IInput* input);
    void DropInput(int pointerID);
    // Without waiting for the end of the frame: the app pauses, or a room is about to be saved. Whoever still
    // moves something into place finishes that too.
    void LetGoOfEverything();
    Event<> everythingLetGo;

    bool SwitchInput(IInput* oldInput, IInput* input, Vector3 worldPosition);
    // For who hands something to the finger that presses him. Without a manager both log an error.
    static bool HandOver(const Component& who, IInput* pressed, IInput* given, Vector3 worldPosition);
    static InputManager* FindFor(const Component& who);
    void AddExplicitInput(IInput* input, Vector2 worldPosition, int pointerID, int pointerIndex);
    void ToggleInputs(bool active, bool drop);

    LayerMask raycastLayerMask{-1};
    Interogation<IInput*, Vector2> shouldIgnoreIInput;
    Event<Vector2, int, int> pointerBeforeDown, pointerDown, pointerBackground, pointerUp;
    Event<> inputHandled;

private:
    struct Finger {
        int pointerID;
        Ref<IInput> target;  // none: it went down on the background
    };

    void HandleTouches();
    void HandleTouch(const Touch& touch, Vector2 at, int index);
    void PointerDown(Vector2 at, int pointerID, int pointerIndex);
    void PointerHold(Vector2 at, int pointerID, int pointerIndex);
    void PointerUp(Vector2 at, int pointerID, int pointerIndex);
    void CarryOutDrops();
    void Discard(int pointerID);
    std::vector<Finger>::iterator Find(int pointerID);

    std::vector<Finger> inputData;
    std::vector<int> removeList;
    bool disabledInputs = false;
};
