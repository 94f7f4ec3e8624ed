#pragma once
#include "framework/core/Draggable.h"
#include "framework/core/Socket.h"

// A bag or box with a lid. While it is open it takes what fits inside, laid flat where that helps. One that
// takes things of any size, and has a zone around it, opens for what is held over it.
class Bag : public Component {
public:
    enum class ForceVerticalItem { Never, Always, Dynamic };  // turned: none, all, those wider than high

    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.Bag"};
    static void Describe(Description<Bag>& type);
    void OnFirstFrame() override;

    bool IsOpen() const { return !lidClosed || !lidClosed->IsActive(); }
    void OpenBag() { OpenClose(true); }
    void CloseBag() { OpenClose(false); }
    void OpenOrCloseBag() { OpenClose(!IsOpen()); }
    void ShowItems();  // opens a bag that isn't empty
    void Wiggle();

    ForceVerticalItem forceVerticalItems = ForceVerticalItem::Never;
    float shrinkFactor = 0;  // other than 0: size does not matter
    bool openAndCloseOnTap = false;
    bool autoCloseWhenMoved = false;
    bool hideItemsWhenClosed = false;
    Ref<GameObject> lidOpen, lidClosed;
    Ref<AudioClip> fullAudio;

private:
    bool TakesAnySize() const { return std::abs(shrinkFactor) > 1e-6f; }
    void OpenClose(bool active);
    void Outside_OnEnter(const ZoneEventData&, const DraggableEventData& drag);
    void Outside_OnExit(const ZoneEventData&, const DraggableEventData& drag);
    void SeeGuestOff();
    void Draggable_OnPointerTap(const UpInputData&);
    void Draggable_OnPointerDrag(const DragInputData&);
    bool ShouldReceive(SocketHandlerBase* item, const ZoneEventData* stay, const DraggableEventData*);
    void Socket_Received(Socket*, SocketHandlerBase* item);
    void Socket_Removed(Socket*, SocketHandlerBase* item);
    void EndWiggle();
    void Zone_OnDrop(const ZoneEventData&, const DraggableEventData& drag);
    bool ShouldTurn(const SocketHandlerBase& item) const;

    Ref<Socket> socket;
    Ref<Draggable> guest;  // for which it opened
};

template <>
inline constexpr auto EnumerationOf<Bag::ForceVerticalItem> =
    Enumeration({"Extensions", "Framework.Extensions.Bag+ForceVerticalItem"},
                {{"Never", 0}, {"Always", 1}, {"Dynamic", 2}});
