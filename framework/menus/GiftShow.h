#pragma once
#include "engine/math/AnimationCurve.h"
#include "engine/objects/RectTransform.h"
#include "engine/time/Tween.h"
#include "engine/ui/Image.h"

class AudioClip;
class IInput;
class Room;

// Celebrates a new gift: it grows before turning rays, flies to its place and bursts there.
class GiftShow : public Component {
public:
    struct Rotator {
        static constexpr TypeName Stored{"Extensions", "Framework.Extensions.GiftShow+Rotator"};
        static void Describe(Description<Rotator>& type);
        void Rotate(float showoffTime, const AnimationCurve& scaleCurve) const;
        void Stop() const;

        Ref<Transform> transform;
        float duration = 1;  // of a full turn
    };

    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.GiftShow"};
    static void Describe(Description<GiftShow>& type);

    // Takes the item, a copy, over. False while another show runs.
    bool Play(Transform& item, Vector3 position, float endScale, bool resetPivotAndAnchor);
    void Stop();
    void RoomLoaded(Room*) { Stop(); }

    Event<> onShow, onHide;

    Ref<Transform> itemParent, enterEffect;
    Array<Rotator> rotators;
    AnimationCurve scaleCurveRay, scaleCurveItem, positionCurve;
    float showoffTime = 2;
    Ref<AudioClip> audioClip;
    Ref<Image> darkBG;
    bool isPlaying = false;

private:
    void SetItemScale(float time) {
        const float scale = scaleCurveItem.Evaluate(time);
        itemParent->SetLocalScale({scale, scale, 1});
    }
    void SetItemWay(float share) {  // from the middle to its goal
        if (flying)
            flying->SetPosition(Lerp(itemParent->GetPosition(), GetTransform().TransformPoint(goal), share));
    }
    void Center(RectTransform& item, bool travelsBack) const;
    bool HidesDoor(IInput* touched, Vector2 at);
    void EndEffect();

    Ref<Transform> flying;
    Vector3 goal;  // as the panel sees it, for that moves with the camera
};
