#pragma once
#include "framework/characters/CharacterBase.h"
#include "framework/core/DraggableEventSubscriber.h"

class HidingGroup;

// A garment. Lying about it is folded, and on a hook it hangs as it is worn. Put on a figure, copies of its
// pictures dress the body's parts and follow their poses. It pushes out what it can't be worn with. Whoever
// is let go with a jacket before a free hook leaves it there.
class Outfit final : public DraggableEventSubscriber {
public:
    struct SpriteLayer {
        static constexpr TypeName Stored{"Extensions", "Framework.Extensions.Outfit+SpriteLayer"};
        static void Describe(Description<SpriteLayer>& type);

        Ref<SpriteRenderer> renderer;
        Ref<Sprite> spriteZeroAdult,
            spriteOneAdult;  // who stands or has an empty hand; who sits or holds something
        bool tintable = true;
        int channel = -1;
        int special = 0;  // other than 0: of the torso, it follows the sitting state
        Vector2 offset;   // of the whole set; only the first layer's counts
    };
    struct TintedRenderer {
        static constexpr TypeName Stored{"Extensions", "Framework.Extensions.Outfit+TintedRenderer"};
        static void Describe(Description<TintedRenderer>& type);

        Ref<SpriteRenderer> renderer;
        bool tintable = true;
        int channel = -1;
    };
    using Layers = Array<SpriteLayer>;
    using Clones = Array<Ref<SpriteRenderer>>;

    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.Outfit"};
    static void Describe(Description<Outfit>& type);
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override { SetClonesActive(false); }
    void OnDestroyed() override;

    bool AgeCompatible(CharacterAge age) const { return (age == CharacterAge::Baby) == isBaby; }
    bool IsOneOf(bool shirts, bool jackets, bool trousers, bool babySuits) const {
        return (isShirt && shirts) || (isJacket && jackets) || (isPants && trousers) || (isBaby && babySuits);
    }
    void Equip(CharacterBase* characterBase, Socket* socket);
    void Unequip();
    void UpdateOutfitClones();  // shows the parts that such a garment covers
    void SetClonesActive(bool active);
    void TintLayers(int channel, Color tint);
    std::vector<SpriteRenderer*> GetClonedRenderers(bool needTorso, bool needArms, bool needLegs,
                                                    bool needInactives) const;

    bool isShirt = false, isJacket = false, isPants = false, isBaby = false;
    bool mirrorArms = false, mirrorLegs = false;  // the left one is like the right one
    Ref<Transform> foldedParent, spriteSetsParent;
    Layers torso, armRight, armLeft, legRight, legLeft;
    Array<TintedRenderer> folded;
    Ref<CharacterBase> character;  // that wore it last
    bool isPreview = false;
    Array<Color> tintChannels;  // only stored

protected:
    void OnSocketReceived(Socket* socket) override;
    void OnSocketRemove(Socket*) override { Unequip(); }

private:
    // The parts of a body, in the order of OutfitData.
    struct Part {
        const Layers& layers;
        const Layers& source;  // whose sprites and colours it takes
        Clones& clones;
    };
    std::array<Part, 5> GetParts();

    bool ShouldBeReceived(Socket* socket, const ZoneEventData*, const DraggableEventData*);
    bool IsWorn() const;
    void Wear(bool worn);
    void Copy(const Part& part, Transform* anchor);
    static void SwitchSprites(const Part& part, bool one, bool specialOnly);
    void OnBodyStateChanged(CharacterBase*, CharacterState state);
    void OnHandStateChanged(CharacterBase*, bool right, bool left);
    void Wearer_onZoneDrop(const ZoneEventData& stay, const DraggableEventData& drag);
    void SettleOthers(const Socket& socket);
    void Hang();
    void FitToMannequin();
    int GetForemost() const;
    void FitCollider(const std::vector<SpriteRenderer*>& renderers);
    void RestoreCollider();

    Clones torsoClone, armRightClone, armLeftClone, legRightClone, legLeftClone;
    Vector4 originalDraggableCollider;  // its offset and size, while a mannequin wears it
    std::vector<Ref<HidingGroup>> hidingGroups;
};

// What is worn in other places.
class Wearable : public DraggableSocketHandler {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.Wearable"};
    static void Describe(Description<Wearable>& type) { type.Extends<DraggableSocketHandler>(); }
};
class WearableHat : public Wearable {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.WearableHat"};
    static void Describe(Description<WearableHat>& type) { type.Extends<Wearable>(); }
};
