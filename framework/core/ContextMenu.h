#pragma once
#include <optional>

#include "engine/math/AnimationCurve.h"
#include "engine/time/Tween.h"
#include "framework/core/ContextMenuBase.h"

class AudioClip;

// A ring of buttons that fly out of one place, one after the other, and back there.
class ContextMenu : public Component {
public:
    enum class FlipMode { Never, IfOutsideScreen, IfOnLeftSide, IfOnRightSide };
    enum class CloseMode {
        Always,    // a tap on a button, or any other touch
        OnButton,  // a tap on a button, or opening it again
        Toggle,    // opening it again
        Never
    };

    struct Module {
        enum class TintUsage { Default, Custom };
        static constexpr TypeName Stored{"Extensions", "Framework.Extensions.ContextMenu+Module"};
        static void Describe(Description<Module>& type);

        void Refresh(bool active, Color defaultDisabledTint) const;
        bool ShouldBeFlipped(FlipMode flipMode) const;
        Tween Show(float home, float duration, float delay) const;  // its flight
        void Hide(float home, float duration, float delay, float spin) const;

        Ref<ContextMenuBase> interactionBase;
        bool enabled = true;  // can be tapped
        bool active = true;   // is shown also when it can't
        TintUsage disabledTintUsage = TintUsage::Default;
        Color disabledTint;
        Vector3 position;        // when the ring is open
        float originOffset = 0;  // how far out it rests when the ring is closed, from 0 to 1
        bool flippedX = false;
        Vector3 shift;  // of the whole ring, into view

        Vector3 GetOpenPosition() const;

    private:
        Vector3 GetHomePosition(float home) const;
    };

    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.ContextMenu"};
    static void Describe(Description<ContextMenu>& type);
    void OnFirstFrame() override;
    void OnLateUpdate() override;

    void Open() { Open(0, false, false); }
    void Open(float speed, bool force, bool silent);
    void Close() { Close(-1, false, false); }
    void Close(float overSeconds, bool force, bool silent);  // below 0: its own duration
    bool IsMoving() const { return isAnimating; }

    void ChangeButtonState(int index, bool enabled, bool active);
    void ChangeButtonDisableTint(int index, Color color);
    void ChangeButtonDisableTint(int index);  // back to the ring's own
    void AnimateTap(ContextMenuBase* button, float strength, float length);
    void ResetAutoClose();
    void FillModulesFromChildren(bool force) { FillModulesFromTransform(GetTransform(), force); }
    void FillModulesFromTransform(const Transform& parent, bool force);

    Event<> onMenuOpen, onMenuClose;
    FrameworkEvent<> Opened, Closed, AnyClicked;

    Array<Module> modules;
    float duration = 0.3f;
    float spin = 45;
    float distance = 1;
    float sequencing = 0.1f;  // from one button to the next
    bool inverseCloseSequence = false;
    float spacialScale = 1;  // only stored
    bool interruptable = false;
    float autoClose = 0;  // seconds; 0: never
    AnimationCurve clickAnimation;
    Color disabledTint{1, 1, 1, 0.5f};
    FlipMode flipMode = FlipMode::Never;
    CloseMode closeMode = CloseMode::Always;
    Ref<AudioClip> openClip, closeClip, clickClip, disabledClip;
    float volume = 1;
    bool isOpen = false;

private:
    bool Has(int index) const { return index >= 0 && index < static_cast<int>(modules.size()); }
    bool MayMove(bool force) const { return enabled && (!isAnimating || interruptable || force); }
    void Measure();
    Rect GetWantedPlace() const;
    void MoveIntoView();
    void BringOwnerIntoView();
    void EndAfter(float seconds, bool opens);
    void OpenFinished();
    void CloseFinish() { isAnimating = false; }
    void ButtonTapped(ContextMenuBase* button, int index);
    bool ClosesAtATouch() const;
    void PointerDown(Vector2 at, int pointerID, int);
    void PointerUp(Vector2, int pointerID, int);
    void PlaySound(AudioClip* clip) const;

    bool isAnimating = false, isOpening = false;
    float openedAt = 0;
    Rect reach;                 // what its buttons cover when it is open, seen from its middle
    std::optional<int> finger;  // that may slide the room
    Vector3 cameraAtTouch;
};

template <>
inline constexpr auto EnumerationOf<ContextMenu::FlipMode> =
    Enumeration({"Extensions", "Framework.Extensions.ContextMenu+FlipMode"},
                {{"Never", 0}, {"IfOutsideScreen", 1}, {"IfOnLeftSide", 2}, {"IfOnRightSide", 3}});
template <>
inline constexpr auto EnumerationOf<ContextMenu::CloseMode> =
    Enumeration({"Extensions", "Framework.Extensions.ContextMenu+CloseMode"},
                {{"Always", 0}, {"OnButton", 1}, {"Toggle", 2}, {"Never", 3}});
template <>
inline constexpr auto EnumerationOf<ContextMenu::Module::TintUsage> = Enumeration(
    {"Extensions", "Framework.Extensions.ContextMenu+Module+TintUsage"}, {{"Default", 0}, {"Custom", 1}});
