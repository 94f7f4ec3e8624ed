#pragma once
#include "engine/math/AnimationCurve.h"
#include "framework/core/Socket.h"

class AudioClip;

// A shelf that is leafed through: its children are pages, of which a few are seen side by side.
class Scrollable final : public Component {
public:
    enum class ScrollType { Horizontal, Vertical };
    enum class EmptySockets { Show, Hide, Ignore };  // of children whose socket holds nothing

    struct Module {
        static constexpr TypeName Stored{"Extensions", "Framework.Extensions.Scrollable+Module"};
        static void Describe(Description<Module>& type) { type.Saved("item", &Module::item); }
        void SetActive(bool active) const;

        Ref<Transform> item;
    };

    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.Scrollable"};
    static void Describe(Description<Scrollable>& type);
    void OnFirstFrame() override;

    void Init();  // anew from the children; what scrolls arrives first
    void NextPage() { ShowPage(current + scroll, false); }
    void PreviousPage() { ShowPage(current - scroll, false); }
    void ShowPage(int page, bool force);

    Event<> OnScrolling, OnScrolled;
    Event<bool> OnNext, OnPrevious;  // whether that is the end
    FrameworkEvent<> Scrolling, Scrolled, Previous, Next;

    ScrollType scrollType = ScrollType::Horizontal;
    float spacing = 0.5f;
    int items = 1;   // seen at once
    int scroll = 1;  // how far a page turns
    int current = 0;
    bool loop = false;
    EmptySockets emptySockets = EmptySockets::Show;
    AnimationCurve ease = AnimationCurve::EaseInOut(0, 0, 1, 1);
    Ref<AudioClip> scrollStart, scrollStop;
    float scrollVolume = 0;
    float duration = 0.5f;
    List<Module> modules;

private:
    void SocketChanged(Socket*, SocketHandlerBase*);
    void LayOut();
    void ScrollForward(int page);
    void ScrollBackward(int page);
    void Place(const Module& module, int slot) const;
    void Move(const Module& module, int from, int to, int pages);
    void EndMoves();
    void ScrollComplete();
    void PlaySound(AudioClip* clip) const;

    bool firstStart = true;
    bool isScrolling = false;
    bool lastScrollWasNext = false;
};

template <>
inline constexpr auto EnumerationOf<Scrollable::ScrollType> = Enumeration(
    {"Extensions", "Framework.Extensions.Scrollable+ScrollType"}, {{"Horizontal", 0}, {"Vertical", 1}});
template <>
inline constexpr auto EnumerationOf<Scrollable::EmptySockets> =
    Enumeration({"Extensions", "Framework.Extensions.Scrollable+EmptySockets"},
                {{"Show", 0}, {"Hide", 1}, {"Ignore", 2}});
