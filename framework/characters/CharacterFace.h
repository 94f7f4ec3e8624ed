/*
 * Holds the state of a character's face and the calls that change it. Emotion is one complete
 * look, VisualData gathers the renderers and sprites the looks are put on, and currentEmotion with
 * currentState decides what the eyes do. The colour resets go through the matching setters, so
 * they fade like any other change. The tables at the end give the enum values their stored names
 * and numbers.
 */
#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "framework/characters/CharacterHair.h"
#include "framework/characters/CharacterKinds.h"
#include "framework/events/FrameworkEvent.h"

class AudioClip;
class CharacterBase;
class CharacterController;
class ContextMenu;

// The order matters: ChangeEmotion uses the value as an index into the voices of a character's
// kind, and the table below repeats the numbers. Angry is 4 and takes the fifth clip, so an entry
// put in the middle would shift all those after it.
enum class CharacterEmotionType { Laugh, Smile, Normal, Wonder, Angry, Cry };

// Shows what a person feels, blinks, and wears make-up.
class CharacterFace final : public Component {
public:
    enum class ChangeEyesType { Default, Closed, Laughing };

    struct Emotion {
        static constexpr TypeName Stored{"Extensions", "Framework.Extensions.CharacterFace+Emotion"};
        static void Describe(Description<Emotion>& type);

        // An Emotion that was never filled in therefore counts as Laugh, which is why OnCreated
        // looks at the sprites to recognise a new face.
        CharacterEmotionType type = CharacterEmotionType::Laugh;
        Ref<Sprite> eyebrows, mouthInner, mouthOuter;
        Ref<AudioClip> audio;  // only stored: each kind of character has a voice of its own
    };
    // Renderers may be left empty: the code that sets a sprite or a colour then skips that part.
    struct VisualData {
        static constexpr TypeName Stored{"Extensions", "Framework.Extensions.CharacterFace+VisualData"};
        static void Describe(Description<VisualData>& type);

        Color eyebrowsColor{0.5f, 0.5f, 0.5f, 1}, eyesMakeupColor, cheeksMakeupColor;
        Ref<CharacterHair> hair;
        Ref<SpriteRenderer> eyes, eyebrows, nose, eyesMakeup, cheeksMakeup;
        // Local height of the eyebrows under their parent. Show sets the other two coordinates to
        // 0, so any sideways shift has to come from the parent.
        float eyebrowsPosition = 0;
        Ref<Transform> mouth;
        Ref<SpriteRenderer> mouthInner, mouthOuter;
        Color mouthColor{1, 0, 0, 1};
        Ref<Sprite> eyesOpen, eyesClose, eyesLaugh;
    };

    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.CharacterFace"};
    static void Describe(Description<CharacterFace>& type);
    void OnCreated() override;

    bool IsSleeping() const { return currentState == CharacterState::Sleeping; }
    bool IsCrying() const { return Feels(CharacterEmotionType::Cry); }
    void ChangeEmotion(CharacterEmotionType emotionType, bool silent);
    void ChangeEmotion(const Emotion& emotion, bool silent);
    void OpenMouth();   // for what comes near
    void CloseMouth();  // whoever laughed laughs on, and all others smile
    void ChangeEyes(ChangeEyesType type);
    void EyesBlink();
    void EyesClose() { SetEyes(visualData.eyesClose); }
    void EyesOpen() { SetEyes(visualData.eyesOpen); }

    void SetHairColor(Color color, bool alsoEyebrows);
    void ResetHairColor(bool alsoEyebrows);
    void SetEyebrowsColor(Color color);  // and the hair keeps its own
    void SetMouthColor(Color color);
    void ResetMouthColor() { SetMouthColor(visualData.mouthColor); }
    void SetEyesMakeupColor(Color color);
    // The clear colour is turned into transparent skin by ColorProofMakeup before the fade starts.
    void ResetEyesMakeupColor() { SetEyesMakeupColor(Color::Clear()); }
    void SetCheeksMakeupColor(Color color);
    void ResetCheeksMakeupColor() { SetCheeksMakeupColor(Color::Clear()); }
    void ResetFaceColors();

    // Both are raised at every blink, onBlink first, just after the eyes close and the next calls
    // are scheduled.
    Event<> onBlink;
    FrameworkEvent<> blink;

    VisualData visualData;
    Ref<SpriteRenderer> tears;
    // A full copy with its sprites, so a stored face can be shown again without a search in
    // emotions.
    Emotion currentEmotion;
    CharacterState currentState = CharacterState::Standing;
    Array<Emotion> emotions;  // in the order of their types

private:
    bool Feels(CharacterEmotionType emotion) const { return currentEmotion.type == emotion; }
    void Show(const Emotion& emotion);
    void ChangeEyes();
    void SetEyes(Sprite* sprite);
    void CharacterStateChanged(CharacterBase*, CharacterState state);
    CharacterHair* GetSeenHair() const;
    void SetColor(SpriteRenderer* renderer, Color color) const;
    Color ColorProofMakeup(Color color) const;
    void EndFades();

    // Null when no character is found above the face; voice, wig and skin colour are then left
    // out.
    Ref<CharacterController> characterController;
    Ref<ContextMenu> menu;
};

template <>
inline constexpr auto EnumerationOf<CharacterEmotionType> =
    Enumeration({"Extensions", "Framework.Extensions.CharacterEmotionType"},
                {{"Laugh", 0}, {"Smile", 1}, {"Normal", 2}, {"Wonder", 3}, {"Angry", 4}, {"Cry", 5}});
template <>
inline constexpr auto EnumerationOf<CharacterFace::ChangeEyesType> =
    Enumeration({"Extensions", "Framework.Extensions.CharacterFace+ChangeEyesType"},
                {{"Default", 0}, {"Closed", 1}, {"Laughing", 2}});
