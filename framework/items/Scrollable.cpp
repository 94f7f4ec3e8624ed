/*
 * Turns child objects into pages and slides them along one axis. Init gathers the pages, ShowPage
 * picks the target and starts the tweens, and ScrollComplete, due after duration seconds, settles
 * the places and raises the closing events. In between isScrolling is set, and ShowPage refuses
 * further turns. The first page in view is modules[current]; with loop, the list goes on from its
 * end to its start. A change in a child's socket can lead back to Init, as empty sockets may be
 * left out.
 */
#include "framework/items/Scrollable.h"

#include "engine/sound/AudioClip.h"
#include "engine/time/Calls.h"
#include "engine/time/Tween.h"
#include "framework/sound/AudioController.h"
#include "framework/sound/SoundManager.h"

constexpr float RebuildDelay = 0.01f;
constexpr int MostPages = 1000;  // more is a damaged save

void Scrollable::Describe(Description<Scrollable>& type) {
    using Self = Scrollable;
    type.Extends<Component>()
        .Saved("Scrolling", &Self::Scrolling)
        .Saved("Scrolled", &Self::Scrolled)
        .Saved("Previous", &Self::Previous)
        .Saved("Next", &Self::Next)
        .Saved("scrollType", &Self::scrollType)
        .Saved("spacing", &Self::spacing)
        .Saved("items", &Self::items)
        .Saved("scroll", &Self::scroll)
        .Saved("current", &Self::current)
        .Saved("loop", &Self::loop)
        .Saved("emptySockets", &Self::emptySockets)
        .Saved("ease", &Self::ease)
        .Saved("scrollStart", &Self::scrollStart)
        .Saved("scrollStop", &Self::scrollStop)
        .Saved("scrollVolume", &Self::scrollVolume)
        .Saved("modules", &Self::modules)
        .Saved("firstStart", &Self::firstStart)
        .Saved("isScrolling", &Self::isScrolling)
        .Saved("duration", &Self::duration)
        .Designers("Init", &Self::Init)
        .Designers("NextPage", &Self::NextPage)
        .Designers("PreviousPage", &Self::PreviousPage)
        .Designers("ShowPage", &Self::ShowPage)
        .Raises("OnScrolling", &Self::OnScrolling)
        .Raises("OnScrolled", &Self::OnScrolled)
        .Raises("OnNext", &Self::OnNext)
        .Raises("OnPrevious", &Self::OnPrevious);
}

void Scrollable::Module::SetActive(bool active) const {
    if (item) item->GetGameObject().SetActive(active);
}

// Without pages the upper bound is held at 0, since std::clamp needs a low bound that isn't above
// the high one. The result is then 0.
static int NearestPage(int page, const List<Scrollable::Module>& pages) {
    return std::clamp(page, 0, std::max(static_cast<int>(pages.size()) - 1, 0));
}

void Scrollable::OnFirstFrame() {
    isScrolling = false;  // one that a save interrupted has arrived
    // At least one page is in view, and the bounds keep sums such as current + scroll far from
    // overflow.
    items = std::clamp(items, 1, MostPages);
    scroll = std::clamp(scroll, -MostPages, MostPages);
    if (!firstStart) current = NearestPage(current, modules);
    // The first time, the pages are gathered from the children. Later they come with the save and
    // only need their places.
    firstStart ? Init() : LayOut();
    for (const Transform* child : GetTransform().GetChildren())
        if (auto* socket = child->GetComponent<Socket>()) {
            socket->onReceivedHandlerBase += {this, &Scrollable::SocketChanged};
            socket->onRemovedHandlerBase += {this, &Scrollable::SocketChanged};
        }
}

void Scrollable::SocketChanged(Socket*, SocketHandlerBase*) {
    // With Show, no page depends on what its socket holds. Otherwise the short delay gathers
    // several changes into one rebuild, as the first Init to run cancels those still due.
    if (emptySockets != EmptySockets::Show) CallLater(this, &Scrollable::Init, RebuildDelay);
}

// Its contents may only be its children yet.
static bool IsEmpty(const Socket& socket) {
    return socket.Count() == 0 && std::ranges::none_of(socket.GetTransform().GetChildren(), [](auto* child) {
               return child->template GetComponent<SocketHandlerBase>();
           });
}

void Scrollable::Init() {
    if (isScrolling) ScrollComplete();
    EndMoves();  // whoever hears of it may turn the next page
    CancelCalls(this, &Scrollable::Init);
    const bool hasShown = 0 <= current && current < static_cast<int>(modules.size());
    // The page is remembered by its object, as its number may shift: with A, B, C, D and C in
    // view, current is 2; if B is left out, C is found again at 1. If C itself is left out, the
    // number stays and D moves up to it.
    const Ref<Transform> shown = hasShown ? modules[current].item : nullptr;
    modules.clear();
    // A copy is walked, so that switching objects on or off can't disturb the loop by changing the
    // children.
    for (Transform* child : std::vector(GetTransform().GetChildren())) {
        if (child->GetComponent<AudioController>()) continue;  // a sound that plays here is no page
        const auto* socket = child->GetComponent<Socket>();
        const bool isLeftOut = emptySockets != EmptySockets::Show && socket && IsEmpty(*socket);
        if (!isLeftOut && child == shown.Get()) current = static_cast<int>(modules.size());
        if (!isLeftOut) modules.push_back({child});
        // Pages stay dark until LayOut shows those in view. A child that is left out goes dark
        // with Hide, but with Ignore it stays as it is.
        if (!isLeftOut || emptySockets == EmptySockets::Hide) child->GetGameObject().SetActive(false);
    }
    current = NearestPage(current, modules);
    firstStart = false;
    // Forced, because the page is the current one and ShowPage would return without laying
    // anything out.
    ShowPage(current, true);
}

void Scrollable::ShowPage(int page, bool force) {
    const int count = static_cast<int>(modules.size());
    if (isScrolling) return;
    // The remainder keeps its sign, and with it the direction. Of 5 pages, a call for 11 from page
    // 4 gives 4 + 7 % 5 = 6: two pages forward, which becomes page 1 below.
    if (loop && count > 0) page = current + (page - current) % count;  // once around changes nothing
    // The view stays filled up to the end: of 10 pages with 3 in view, 7 is the last to start
    // from. A turn beyond that comes out as the current page and is dropped below unless forced.
    if (!loop && page != current) page = std::clamp(page, 0, std::max(count - items, 0));
    if (!force && (items >= count || page == current)) return;
    // Set before the events, so that a listener who asks for another page is refused until this
    // scroll is over.
    isScrolling = true;
    const bool isScroll = page != current;
    if (!isScroll) {
        LayOut();
    } else {
        page > current ? ScrollForward(page) : ScrollBackward(page);
        // Brought back into the list only now, as the scroll methods need the direction and
        // distance from the number that runs past the ends.
        if (page >= count) page -= count;
        if (page < 0) page += count;
    }
    CallLater(this, &Scrollable::ScrollComplete, duration);
    lastScrollWasNext = current < page;
    current = page;
    if (isScroll) PlaySound(scrollStart);
    OnScrolling();
    Scrolling();
}

// The places are numbered from the first that is seen. Before it, and behind the last, pages come and go.

void Scrollable::LayOut() {
    const int count = static_cast<int>(modules.size());
    for (int i = 0; i < count; ++i) {
        // In a loop the pages before the current one queue up behind the last: of 5 pages with 4
        // current, page 0 gets place 0 - 4 + 5 = 1. Without a loop their places are negative and
        // out of view.
        const int place = loop && i < current ? i - current + count : i - current;
        const bool isSeen = 0 <= place && place < items;
        modules[i].SetActive(isSeen);
        if (isSeen) Place(modules[i], place);
    }
}

// Walks once around from the current page. A page's place is i before the turn and i - pages after
// it, both cut off one slot outside the view, at items and -1. With 2 in view and a turn by 3, the
// page at place 4 starts from 2 and ends at 1.
void Scrollable::ScrollForward(int page) {
    const int count = static_cast<int>(modules.size()), pages = page - current;
    for (int i = 0; i < count; ++i) {
        const Module& module = modules[(current + i) % count];
        module.SetActive(i < pages + items);
        Move(module, std::min(i, items), std::max(-1, i - pages), pages);
    }
}

// Here j is the place after the turn, and page + j - current the one before. In a loop page can be
// negative: -1 % 5 is -1 in C++, and adding count makes it 4.
void Scrollable::ScrollBackward(int page) {
    const int count = static_cast<int>(modules.size()), pages = page - current;
    for (int j = 0; j < count; ++j) {
        const Module& module = modules[((page + j) % count + count) % count];
        module.SetActive(page + j < items + current);
        Move(module, std::max(-1, page + j - current), std::min(j, items), pages);
    }
}

void Scrollable::Place(const Module& module, int slot) const {
    if (!module.item) return;
    Vector3 position = module.item->GetLocalPosition();
    (scrollType == ScrollType::Horizontal ? position.x : position.y) = static_cast<float>(slot) * spacing;
    module.item->SetLocalPosition(position);
}

// All that stays in view arrives at the same moment; what leaves it is gone then.
void Scrollable::Move(const Module& module, int from, int to, int pages) {
    if (!module.item) return;
    Place(module, from);
    // Both differences have the same sign, so the time isn't negative, and pages isn't 0, as
    // ShowPage scrolls only to a different page. In a turn by 3 that lasts 0.6 seconds, a page
    // going from 2 to 0 needs 0.4 and sets off after 0.2.
    const float seconds = duration * static_cast<float>(from - to) / static_cast<float>(pages);
    const bool leavesFirst = pages > 0 ? to == -1 : from != -1;
    const auto move = scrollType == ScrollType::Horizontal ? TweenLocalPositionX : TweenLocalPositionY;
    const Tween tween = move(*module.item, static_cast<float>(to) * spacing, seconds)
                            .With(ease)
                            .After(leavesFirst ? 0 : duration - seconds);
    if (to == -1 || to >= items)
        tween.Then(module.item.Get(), [](Transform* item) { item->GetGameObject().SetActive(false); });
}

void Scrollable::EndMoves() {
    CancelCalls(this, &Scrollable::ScrollComplete);
    isScrolling = false;
    // A copy is walked, as ending a tween can switch a page off, and what reacts to that may
    // change the list.
    for (const Module& module : List<Module>(modules))
        if (module.item) CompleteTweens(*module.item);
}

void Scrollable::ScrollComplete() {
    // Comes first, so that listeners below find isScrolling cleared and may turn the page. LayOut
    // then corrects pages that went out on one side only: in a loop of 3 with 2 in view, a turn
    // from 0 to 2 moves page 0 out on the near side, though its new place is 0 - 2 + 3 = 1.
    EndMoves();
    LayOut();  // what left on one side may have come in on the other
    OnScrolled();
    Scrolled();
    PlaySound(scrollStop);
    const int count = static_cast<int>(modules.size());
    if (lastScrollWasNext) {
        OnNext(items + current >= count - 1);
        Next();
    } else {
        OnPrevious(current <= 0);
        Previous();
    }
}

void Scrollable::PlaySound(AudioClip* clip) const {
    SoundManager::PlaySound(clip, {.volume = scrollVolume, .is3D = true, .target = &GetTransform()});
}
