#pragma once
#include "framework/characters/CharacterBase.h"

class Outfit;

// A stand to dress and undress.
class CharacterMannequin : public CharacterBase {
public:
    struct OutfitDictionary {
        static constexpr TypeName Stored{"Extensions",
                                         "Framework.Extensions.CharacterMannequin+OutfitDictionary"};
        static void Describe(Description<OutfitDictionary>& type);

        Array<Ref<Outfit>> keys = None;
        Array<Vector4> values = None;
    };

    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.CharacterMannequin"};
    static void Describe(Description<CharacterMannequin>& type);
    void OnCreated() override;
    void OnFirstFrame() override;

    OutfitDictionary outfitDictionary;  // only stored
    bool acceptOutfitShirt = true, acceptOutfitJacket = true, acceptOutfitPants = true,
         acceptOutfitBabies = false;
    bool canUndress = true;

private:
    bool ShouldReceiveOutfit(SocketHandlerBase* item, const ZoneEventData*, const DraggableEventData*);
    bool ShouldHandReceive(SocketHandlerBase* item, const ZoneEventData*, const DraggableEventData*);
    void ReceiveOutfit(Socket*, SocketHandlerBase* item);
};
