#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "engine/math/AnimationCurve.h"
#include "engine/objects/Component.h"
#include "framework/characters/CharacterKinds.h"

class CharacterBase;
class CharacterController;
class PlacementCollider;
class VelmoraManager;
struct Collision2D;
struct DragInputData;
struct UpInputData;

// A tail in place of legs: who wears it floats. It is made anew for each room, and no save keeps it.
class CharacterFishTail : public Component {
public:
    // A fin. It has one place while the wearer sits, and another otherwise.
    struct SpriteLayer {
        static constexpr TypeName Stored{"Extensions", "Framework.Extensions.CharacterFishTail+SpriteLayer"};
        static void Describe(Description<SpriteLayer>& type);
        void LayerSetChange(bool one);
        void Update(float phase) const;

        Ref<SpriteRenderer> renderer;
        Vector2 offsetZero, offsetOne;
        float rotationZero = 0, rotationOne = 0;
        AnimationCurve pattern;  // over one cycle
        float strength = 0, strengthOne = 0;

    private:
        bool isOne = false;
    };

    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.CharacterFishTail"};
    static void Describe(Description<CharacterFishTail>& type);
    void OnFirstFrame() override { MakeLight(); }
    void OnUpdate() override;

    void Init(VelmoraManager& manager);
    void Equip();
    void TakeOff();  // for a save, which must not know of it: other apps of the group have no tails
    void UnEquip();  // for good
    bool Equiped() const { return character; }

    float baseOffset = 0.35f;
    float hoverSpeed = 0.5f;
    float hoverHeight = 0.25f;
    Ref<SpriteRenderer> mainRenderer;
    Ref<Sprite> mainSpriteZero, mainSpriteOne;  // the latter while the wearer sits
    Array<SpriteLayer> layers;
    bool skipUpdate = false;

private:
    void ChangeWearer(bool worn);
    void MakeLight();
    void BodyStateChange(CharacterBase*, CharacterState state);
    void PointerDrag(const DragInputData&);
    void PointerUp(const UpInputData&) { skipUpdate = false; }
    void Placed(PlacementCollider*) { HoverAgain(); }
    void Fell(const Collision2D&) { HoverAgain(); }
    void HoverAgain();

    Ref<VelmoraManager> velmoraManager;
    Ref<CharacterController> character;  // while it is on
    Ref<Transform> target;               // the wearer's body
    bool isHovering = false;
};
