/*
 * Declares the component that shows a ghost in a socket before the thing is let go. The public
 * fields are the saved settings, the protected overrides receive the socket events, and the
 * private members remember the ghost, its socket and what was hidden for it.
 */
#pragma once
#include "framework/core/DraggableEventSubscriber.h"
#include "framework/items/HiddenThings.h"

// Over a socket that would take the thing, a ghost of it lies there already.
class DraggablePreview : public DraggableEventSubscriber {
public:
    // The numbers given to these names in EnumerationOf below must match their order here.
    enum class PreviewType { Clone, Custom };
    enum class SelectParent { SocketParent, NthParent, Unique };

    // What the names of ghosts contain.
    static constexpr std::string_view Mark = "(Preview)", HidingMark = "(HideOthers)";

    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.DraggablePreview"};
    static void Describe(Description<DraggablePreview>& type);
    void OnFirstFrame() override;

    void CreatePreviews(Socket& socket, const ZoneEventData& stay, const DraggableEventData& drag);
    void DestroyPreviews();

    PreviewType previewType = PreviewType::Clone;
    // Used with PreviewType::Custom only; if it is empty, the thing itself is copied after all.
    Ref<Transform> customClone;
    SelectParent selectParent = SelectParent::SocketParent;  // where the ghost is made
    // Read only with SelectParent::NthParent.
    int nth = 0;
    Array<Ref<SocketTag>> socketTags;  // empty: any
    bool dynamic = true;               // none while it lies in a socket
    bool instantSnap = true;
    bool hideOthers = true;  // in that socket
    // Changes during play: cleared when a dynamic thing is received, set again when it leaves a
    // socket that is meant.
    bool active = true;

protected:
    void OnSocketEnter(Socket* socket, const ZoneEventData& stay, const DraggableEventData& drag) override;
    void OnSocketStay(Socket* socket, const ZoneEventData& stay, const DraggableEventData& drag) override;
    void OnSocketExit(Socket* socket, const ZoneEventData&, const DraggableEventData&) override;
    void OnSocketReceived(Socket*) override;

private:
    // Leaving a socket that is not meant neither destroys a ghost nor sets active.
    bool IsMeant(const Socket& socket) const { return socketTags.empty() || socket.HasTag(socketTags); }
    Transform* ChooseParent(const Socket& socket) const;
    GameObject& MakeGhost(GameObject& original, Transform* parent) const;

    // Compared on stay events, so that only the socket with the ghost can clear it when it stops
    // being the goal.
    Ref<Socket> place;  // where they lie
    std::vector<Ref<GameObject>> previews;
    HiddenThings hidden;
};

template <>
inline constexpr auto EnumerationOf<DraggablePreview::PreviewType> = Enumeration(
    {"Extensions", "Framework.Extensions.DraggablePreview+PreviewType"}, {{"Clone", 0}, {"Custom", 1}});
template <>
inline constexpr auto EnumerationOf<DraggablePreview::SelectParent> =
    Enumeration({"Extensions", "Framework.Extensions.DraggablePreview+SelectParent"},
                {{"SocketParent", 0}, {"NthParent", 1}, {"Unique", 2}});
