/*
 * Lets a character-like stand take garments and held things through sockets. Creation hooks the
 * filters and the receiving handler onto the sockets; the first frame then runs the same receiving
 * handler for what is already in place. The filters decide what may enter, while ReceiveOutfit
 * decides whether a garment can be picked off again.
 */
#include "framework/characters/CharacterMannequin.h"

#include "framework/characters/CharacterController.h"
#include "framework/characters/Outfit.h"
#include "framework/core/Holding.h"

void CharacterMannequin::Describe(Description<CharacterMannequin>& type) {
    using Self = CharacterMannequin;
    type.Extends<CharacterBase>()
        .Saved("outfitDictionary", &Self::outfitDictionary)
        .Saved("acceptOutfitShirt", &Self::acceptOutfitShirt)
        .Saved("acceptOutfitJacket", &Self::acceptOutfitJacket)
        .Saved("acceptOutfitPants", &Self::acceptOutfitPants)
        .Saved("acceptOutfitBabies", &Self::acceptOutfitBabies)
        .Saved("canUndress", &Self::canUndress);
}

void CharacterMannequin::OnCreated() {
    CharacterBase::OnCreated();
    // A stand may lack an outfit socket; its hands are filtered all the same.
    if (Socket* outfit = socketData.outfit) {
        outfit->shouldReceiveSocketHandler += {this, &CharacterMannequin::ShouldReceiveOutfit};
        outfit->onReceivedHandlerBase += {this, &CharacterMannequin::ReceiveOutfit};
    }
    for (Socket* hand : socketData.GetHands())
        hand->shouldReceiveSocketHandler += {this, &CharacterMannequin::ShouldHandReceive};
}

void CharacterMannequin::OnFirstFrame() {
    CharacterBase::OnFirstFrame();
    auto* own = GetComponent<DraggableSocketHandler>();
    // The handler does not use its socket argument, so null will do here and below.
    if (own && own->GetCurrentSocket()) ReceiveOutfit(nullptr, own);  // a stand can be a garment itself
    for (SocketHandlerBase* worn : ListIn<SocketHandlerBase>(socketData.outfit))  // since a save
        ReceiveOutfit(nullptr, worn);
}

// Characters are refused and things that are no Outfit are let through. For garments the flags are
// turned round, so that IsOneOf is asked about the kinds that are not accepted: with the default
// flags it gets false, false, false, true, and only baby clothes are refused.
bool CharacterMannequin::ShouldReceiveOutfit(SocketHandlerBase* item, const ZoneEventData*,
                                             const DraggableEventData*) {
    if (item->GetComponent<CharacterController>()) return false;
    const auto* outfit = item->GetComponent<Outfit>();
    return !outfit ||
           !outfit->IsOneOf(!acceptOutfitShirt, !acceptOutfitJacket, !acceptOutfitPants, !acceptOutfitBabies);
}

bool CharacterMannequin::ShouldHandReceive(SocketHandlerBase* item, const ZoneEventData*,
                                           const DraggableEventData*) {
    return !item->GetComponent<CharacterController>();
}

// Outfit::Wear switches the collider of a worn garment off; here it is set to canUndress instead,
// so that the garment can be grabbed from the stand or stays fixed. Things without an Outfit are
// left as they are.
void CharacterMannequin::ReceiveOutfit(Socket*, SocketHandlerBase* item) {
    auto* draggable = item->GetComponent<Outfit>() ? item->GetComponent<Draggable>() : nullptr;
    if (draggable && draggable->draggableCollider) draggable->draggableCollider->SetEnabled(canUndress);
}
