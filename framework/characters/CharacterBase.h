/*
 * Declares a component for a figure made of sprites, with sockets for what it wears and holds. It
 * serves as a base: derived classes can override the handlers for hands and outfit and
 * ChangeBodyState, while limbs, skin and poses are dealt with here. Init ties the sockets to
 * renderers on creation, and OnFirstFrame starts listening to them. Others can follow changes of
 * pose through the two events.
 */
#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "framework/characters/CharacterData.h"
#include "framework/core/Socket.h"

// A figure with twelve sockets, whose parts take the poses of its kind.
class CharacterBase : public Component {
public:
    // Any of these may be empty; the getters leave empty ones out, while direct users have to
    // check.
    struct SocketData {
        static constexpr TypeName Stored{"Extensions", "Framework.Extensions.CharacterBase+SocketData", true};
        static void Describe(Description<SocketData>& type);
        std::vector<Socket*> GetAllSockets() const;              // that it has
        std::vector<Socket*> GetSocketsForSubscription() const;  // where things are only worn
        std::vector<Socket*> GetHands() const;

        Ref<Socket> outfit, neck, hat, wig, mouth, face, handRight, handLeft, shoeRight, shoeLeft, gloveRight,
            gloveLeft;
    };
    // Where garments are put on.
    struct OutfitData {
        static constexpr TypeName Stored{"Extensions", "Framework.Extensions.CharacterBase+OutfitData", true};
        static void Describe(Description<OutfitData>& type);
        Transform* GetByIndex(int index) const;  // in this order

        Ref<Transform> torso, armRight, armLeft, legRight, legLeft;
    };

    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.CharacterBase"};
    static void Describe(Description<CharacterBase>& type);
    // Forced, because a loaded figure has inited set already but none of its renderers found yet.
    void OnCreated() override { Init(true); }
    void OnFirstFrame() override;

    void Init(bool force);
    // Without data a figure counts as an adult, and below as male, so callers needn't check first.
    CharacterAge GetAge() const { return characterData ? characterData->age : CharacterAge::Adult; }
    CharacterGender GetGender() const {
        return characterData ? characterData->gender : CharacterGender::Male;
    }

    // False just where a right leg was found and is switched off; a figure whose leg wasn't found
    // counts as having legs.
    bool HasLegs() const { return !legRight || legRight->GetGameObject().IsActive(); }  // and not a tail

    virtual void ChangeBodyState(CharacterState newState);
    void ChangeRightHandState(bool full);
    void ChangeLeftHandState(bool full);

    void SetSkinColor(Color color, bool save);
    void ResetSkinColor() { SetSkinColor(skinColor, false); }
    void RemoveOutfitShirt() { RemoveOutfit(true, false, false, false); }
    void RemoveOutfitJacket() { RemoveOutfit(false, true, false, false); }
    void RemoveOutfitPants() { RemoveOutfit(false, false, true, false); }
    void RemoveOutfitBaby() { RemoveOutfit(false, false, false, true); }
    void RemoveOutfitAll() { RemoveOutfit(true, true, true, true); }

    Event<CharacterBase*, CharacterState> onBodyStateChanged;
    Event<CharacterBase*, bool, bool> onHandsStateChanged;  // whether the right hand is full, and the left

    Ref<CharacterData> characterData;
    CharacterState state = CharacterState::Standing;
    bool handRightFull = false, handLeftFull = false;
    Color skinColor;
    // Stored, but Init replaces each anchor it finds anew.
    OutfitData outfitData;
    SocketData socketData;
    // Filled by Init and not stored; each stays empty if its part wasn't found.
    Ref<SpriteRenderer> head, torso, armRight, armLeft, legRight, legLeft;

protected:
    // Protected, so that figures are made through a derived class.
    CharacterBase() = default;

    // These do nothing by themselves. OnFirstFrame connects them, so an override is called without
    // subscribing again.
    virtual void SocketReceived_HandRight(Socket*, SocketHandlerBase*) {}
    virtual void SocketRemoved_HandRight(Socket*, SocketHandlerBase*) {}
    virtual void SocketReceived_HandLeft(Socket*, SocketHandlerBase*) {}
    virtual void SocketRemoved_HandLeft(Socket*, SocketHandlerBase*) {}
    virtual void Socket_OutfitChange(Socket*, SocketHandlerBase*) {}

private:
    void SocketReceived(Socket*, SocketHandlerBase* item);
    void SocketRemoved(Socket*, SocketHandlerBase* item);
    void PoseHand(const CharacterData::Names& parts, SpriteRenderer* arm, bool full);
    std::array<SpriteRenderer*, 6> GetSkin() const;
    void RemoveOutfit(bool isShirt, bool isJacket, bool isPants, bool isBaby);

    List<Text> syncTargets;  // only stored, like the next but one
    // Stored, so that a loaded figure isn't given its first colouring again.
    bool inited = false;
    Array<Text> handsTargets;
    // What poses are loaded into; collected anew by each Init.
    CharacterData::Parts stateTargets;
};

// The first renderer on the object or below it whose name contains the text, in any case.
SpriteRenderer* FindRenderer(const Component* root, std::string_view name);
