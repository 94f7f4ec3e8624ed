/*
 * Declares a stand that shares the sockets and body of CharacterBase but filters what it is given.
 * The accept flags and canUndress are settings that the private socket handlers read each time
 * something is offered or received.
 */
#pragma once
#include "framework/characters/CharacterBase.h"
#include "framework/utility/PairedLists.h"

class Outfit;

// A stand to dress and undress.
class CharacterMannequin : public CharacterBase {
public:
    struct OutfitDictionary : PairedMap<Ref<Outfit>, Vector4> {
        static constexpr TypeName Stored{"Extensions",
                                         "Framework.Extensions.CharacterMannequin+OutfitDictionary"};
    };

    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.CharacterMannequin"};
    static void Describe(Description<CharacterMannequin>& type);
    void OnCreated() override;
    void OnFirstFrame() override;

    OutfitDictionary outfitDictionary;  // only stored
    // Read when an item is offered, so changing one does not throw out a garment that is already
    // worn.
    bool acceptOutfitShirt = true, acceptOutfitJacket = true, acceptOutfitPants = true,
         acceptOutfitBabies = false;
    // Applied when a garment is received or found on the first frame; a later change does not
    // reach garments already on the stand.
    bool canUndress = true;

private:
    bool ShouldReceiveOutfit(SocketHandlerBase* item, const ZoneEventData*, const DraggableEventData*);
    bool ShouldHandReceive(SocketHandlerBase* item, const ZoneEventData*, const DraggableEventData*);
    void ReceiveOutfit(Socket*, SocketHandlerBase* item);
};
