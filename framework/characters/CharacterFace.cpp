/*
 * Drives a character's face from two inputs, the emotion it is given and the body state its
 * controller reports. An emotion is stored in currentEmotion, its sprites go to eyebrows and
 * mouth, and the eyes are then worked out again from emotion and body state together, with a voice
 * at the end unless the change is silent. Blinking is a chain of delayed calls that every new
 * choice of eyes cancels first. Colour changes run as fades beside all this, and EndFades
 * completes them when the input manager reports that everything was let go.
 */
#include "framework/characters/CharacterFace.h"

#include "engine/Log.h"
#include "engine/drawing/Sprite.h"
#include "engine/math/Random.h"
#include "engine/sound/AudioClip.h"
#include "engine/time/Calls.h"
#include "engine/types/Enumerator.h"
#include "framework/characters/CharacterController.h"
#include "framework/core/ContextMenu.h"
#include "framework/core/Holding.h"
#include "framework/core/InputManager.h"
#include "framework/core/ManagerRunner.h"
#include "framework/sound/SoundManager.h"

// Hair takes five times as long as the parts of the face to reach a new colour.
constexpr float ColorDuration = 0.2f, HairColorDuration = 1;
constexpr float WonderingEyebrows = 0.01f;  // higher

void CharacterFace::Emotion::Describe(Description<Emotion>& type) {
    type.Saved("type", &Emotion::type)
        .Saved("eyebrows", &Emotion::eyebrows)
        .Saved("mouthInner", &Emotion::mouthInner)
        .Saved("mouthOuter", &Emotion::mouthOuter)
        .Saved("audio", &Emotion::audio);
}

void CharacterFace::VisualData::Describe(Description<VisualData>& type) {
    type.Saved("eyebrowsColor", &VisualData::eyebrowsColor)
        .Saved("eyesMakeupColor", &VisualData::eyesMakeupColor)
        .Saved("cheeksMakeupColor", &VisualData::cheeksMakeupColor)
        .Saved("hair", &VisualData::hair)
        .Saved("eyes", &VisualData::eyes)
        .Saved("eyebrows", &VisualData::eyebrows)
        .Saved("nose", &VisualData::nose)
        .Saved("eyesMakeup", &VisualData::eyesMakeup)
        .Saved("cheeksMakeup", &VisualData::cheeksMakeup)
        .Saved("eyebrowsPosition", &VisualData::eyebrowsPosition)
        .Saved("mouth", &VisualData::mouth)
        .Saved("mouthInner", &VisualData::mouthInner)
        .Saved("mouthOuter", &VisualData::mouthOuter)
        .Saved("mouthColor", &VisualData::mouthColor)
        .Saved("eyesOpen", &VisualData::eyesOpen)
        .Saved("eyesClose", &VisualData::eyesClose)
        .Saved("eyesLaugh", &VisualData::eyesLaugh);
}

void CharacterFace::Describe(Description<CharacterFace>& type) {
    using Self = CharacterFace;
    // ChangeEmotion and ChangeEyes are overloaded, so the casts pick which overload is meant;
    // without them the member pointers would be ambiguous. The controller and the menu are not
    // listed here, because OnCreated looks them up again.
    type.Extends<Component>()
        .Saved("visualData", &Self::visualData)
        .Saved("tears", &Self::tears)
        .Saved("currentEmotion", &Self::currentEmotion)
        .Saved("currentState", &Self::currentState)
        .Saved("emotions", &Self::emotions)
        .Saved("blink", &Self::blink)
        .Designers("ChangeEmotion",
                   static_cast<void (Self::*)(CharacterEmotionType, bool)>(&Self::ChangeEmotion))
        .Designers("OpenMouth", &Self::OpenMouth)
        .Designers("CloseMouth", &Self::CloseMouth)
        .Designers("ChangeEyes", static_cast<void (Self::*)(ChangeEyesType)>(&Self::ChangeEyes))
        .Designers("EyesOpen", &Self::EyesOpen)
        .Designers("EyesClose", &Self::EyesClose)
        .Designers("EyesBlink", &Self::EyesBlink)
        .Designers("SetHairColor", &Self::SetHairColor)
        .Designers("ResetHairColor", &Self::ResetHairColor)
        .Designers("SetEyebrowsColor", &Self::SetEyebrowsColor)
        .Designers("SetMouthColor", &Self::SetMouthColor)
        .Designers("ResetMouthColor", &Self::ResetMouthColor)
        .Designers("SetEyesMakeupColor", &Self::SetEyesMakeupColor)
        .Designers("ResetEyesMakeupColor", &Self::ResetEyesMakeupColor)
        .Designers("SetCheeksMakeupColor", &Self::SetCheeksMakeupColor)
        .Designers("ResetCheeksMakeupColor", &Self::ResetCheeksMakeupColor)
        .Designers("ResetFaceColors", &Self::ResetFaceColors)
        .Raises("onBlink", &Self::onBlink);
}

void CharacterFace::OnCreated() {
    characterController = GetGameObject().GetComponentInParent<CharacterController>(true);
    const std::string owner = characterController ? characterController->GetName() : GetName();
    if (characterController) {
        // From here on the controller's body state reaches currentState through this event. A face
        // without a controller keeps the state it was created with.
        characterController->onBodyStateChanged += {this, &CharacterFace::CharacterStateChanged};
        const Transform* emotionMenu = characterController->GetTransform().Find("Menu Emotions");
        menu = emotionMenu ? emotionMenu->GetComponent<ContextMenu>() : nullptr;
    }
    if (auto* input = ManagerRunner::Find<InputManager>())
        input->everythingLetGo += {this, &CharacterFace::EndFades};
    // A new face is known by its missing sprites, not by its type, since a default Emotion already
    // has the type Laugh. A face that was stored while angry has sprites and gets that emotion
    // back, and its eyebrows keep the colour they have.
    const bool isNew = !currentEmotion.eyebrows && !currentEmotion.mouthOuter && !currentEmotion.mouthInner;
    if (isNew && visualData.eyebrows) visualData.eyebrows->color = visualData.eyebrowsColor;
    const auto normal = std::ranges::find(emotions, CharacterEmotionType::Normal, &Emotion::type);
    // Both branches make a copy, because ChangeEmotion assigns its argument to currentEmotion. It
    // is silent, so no voice plays on creation. This also sets the eyes and starts the blinking,
    // or keeps them shut if the stored state is Sleeping.
    ChangeEmotion(isNew && normal != emotions.end() ? Emotion(*normal) : Emotion(currentEmotion), true);
    if (!visualData.eyesClose)
        Log::Error("Null sprite found for ClosedEyes on Character <b>" + owner + "</b>.", this);
    if (!visualData.eyesLaugh)
        Log::Error("Null sprite found for LaughingEyes on Character <b>" + owner + "</b>.", this);
}

// Emotions

void CharacterFace::ChangeEmotion(CharacterEmotionType emotionType, bool silent) {
    // Entries are matched by type, not by index. If two share a type both are applied in turn and
    // the last one stays; if none matches, the face is left as it was.
    for (const Emotion& emotion : Array<Emotion>(emotions))
        if (emotion.type == emotionType) ChangeEmotion(emotion, silent);
}

// Changes eyebrows and mouth without touching currentEmotion, the eyes or the voice. OpenMouth
// relies on this to show another emotion for a while.
void CharacterFace::Show(const Emotion& emotion) {
    if (visualData.eyebrows) {
        // The lift is added to the stored base height and never to the present one, so repeated
        // calls do not add up: with a base of 0.05, Wonder gives 0.06 each time and any other
        // emotion gives 0.05.
        const float higher = emotion.type == CharacterEmotionType::Wonder ? WonderingEyebrows : 0;
        visualData.eyebrows->GetTransform().SetLocalPosition({0, visualData.eyebrowsPosition + higher, 0});
        visualData.eyebrows->sprite = emotion.eyebrows;
    }
    if (visualData.mouthInner) visualData.mouthInner->sprite = emotion.mouthInner;
    if (visualData.mouthOuter) visualData.mouthOuter->sprite = emotion.mouthOuter;
}

void CharacterFace::ChangeEmotion(const Emotion& emotion, bool silent) {
    // This must come before ChangeEyes, which reads the new type through Feels and IsCrying.
    currentEmotion = emotion;
    Show(emotion);
    ChangeEyes();
    const CharacterData* kind = characterController ? characterController->characterData.Get() : nullptr;
    if (silent || !kind) return;
    // The enum value is the index into the clips of this kind of character: Cry is 5, so it needs
    // a list of at least six. A list that is too short and an empty slot are treated alike, with a
    // warning in place of a voice.
    const auto number = static_cast<std::size_t>(emotion.type);
    AudioClip* voice = number < kind->emotionsAudio.size() ? kind->emotionsAudio[number].Get() : nullptr;
    if (voice) return SoundManager::PlayHere(voice, *this);
    Log::Warning("No audio assigned to emotion <b>" +
                     Enumerator{&TypeOf<CharacterEmotionType>(), static_cast<int>(emotion.type)}.ToText() +
                     "</b> for <b>" + kind->GetName() + "</b> on <b>" + characterController->GetName() +
                     "</b>",
                 this);
}

void CharacterFace::OpenMouth() {
    // A laughing face gets just the looks of Wonder and stays Laugh in currentEmotion, which is
    // how CloseMouth knows to bring the laugh back. Any other emotion is replaced, so someone
    // angry who opens the mouth smiles after closing it.
    if (!Feels(CharacterEmotionType::Laugh)) return ChangeEmotion(CharacterEmotionType::Wonder, true);
    for (const Emotion& emotion : emotions)
        if (emotion.type == CharacterEmotionType::Wonder) Show(emotion);
}

void CharacterFace::CloseMouth() {
    const bool laughs = Feels(CharacterEmotionType::Laugh);
    ChangeEmotion(laughs ? CharacterEmotionType::Laugh : CharacterEmotionType::Smile, true);
}

// Eyes

void CharacterFace::SetEyes(Sprite* sprite) {
    if (visualData.eyes) visualData.eyes->sprite = sprite;
}

// Swaps the sprite and leaves scheduled calls alone, so a blink that is already pending will later
// replace the look chosen here.
void CharacterFace::ChangeEyes(ChangeEyesType type) {
    if (type == ChangeEyesType::Default) EyesOpen();
    if (type == ChangeEyesType::Closed) EyesClose();
    if (type == ChangeEyesType::Laughing) SetEyes(visualData.eyesLaugh);
}

void CharacterFace::ChangeEyes() {
    if (tears) tears->GetGameObject().SetActive(IsCrying());
    // Pending calls go first. Otherwise an EyesOpen left over from the last blink would open the
    // eyes of someone who has just fallen asleep, or wipe out the laughing eyes.
    CancelCalls(this, &CharacterFace::EyesOpen);
    CancelCalls(this, &CharacterFace::EyesBlink);
    // Sleep wins over laughter, and neither of the two starts a new blink.
    if (IsSleeping()) return EyesClose();
    if (Feels(CharacterEmotionType::Laugh)) return SetEyes(visualData.eyesLaugh);
    EyesOpen();
    EyesBlink();
}

void CharacterFace::EyesBlink() {
    EyesClose();
    // Clearing both calls keeps a single chain, even when a blink is asked for from outside while
    // another is pending.
    CancelCalls(this, &CharacterFace::EyesOpen);
    CancelCalls(this, &CharacterFace::EyesBlink);
    // The eyes open again after 0.3 at the latest and the next blink comes after 2 at the
    // earliest, so one blink is over before the next begins. The second call schedules this method
    // again, which keeps the chain going until ChangeEyes cancels it.
    CallLater(this, &CharacterFace::EyesOpen, Random::Range(0.1f, 0.3f));
    CallLater(this, &CharacterFace::EyesBlink, Random::Range(2.f, 6.f));
    onBlink();
    blink();
}

void CharacterFace::CharacterStateChanged(CharacterBase*, CharacterState state) {
    if (menu) {
        // A menu that is open or still moving is closed before it is disabled below.
        if (state == CharacterState::Sleeping && (menu->isOpen || menu->IsMoving()))
            menu->Close(-1, true, false);
        menu->SetEnabled(state != CharacterState::Sleeping);
    }
    // The state is stored before the checks below, as IsSleeping reads it.
    currentState = state;
    // Sleep would shut the eyes but leave a laughing mouth. The laugh is not remembered, so the
    // character wakes up smiling.
    if (IsSleeping() && Feels(CharacterEmotionType::Laugh)) ChangeEmotion(CharacterEmotionType::Smile, true);
    ChangeEyes();
}

// Colours

void CharacterFace::SetColor(SpriteRenderer* renderer, Color color) const {
    FadeColor(renderer, color, ColorDuration);
}

// That of a wig, if one hides their own.
CharacterHair* CharacterFace::GetSeenHair() const {
    // The first hair in the wig socket counts. The result is null when there is neither a wig nor
    // hair of their own, so callers check it.
    const Socket* wig = characterController ? characterController->socketData.wig.Get() : nullptr;
    const auto worn = ListIn<CharacterHair>(wig);
    return worn.empty() ? visualData.hair.Get() : worn.front().Get();
}

void CharacterFace::SetHairColor(Color color, bool alsoEyebrows) {
    // Tint leaves the hair's own colour field as it is, and that field is what ResetHairColor goes
    // back to.
    if (CharacterHair* hair = GetSeenHair()) hair->Tint(color, HairColorDuration);
    if (alsoEyebrows) SetColor(visualData.eyebrows, color);
}

void CharacterFace::ResetHairColor(bool alsoEyebrows) {
    if (CharacterHair* hair = GetSeenHair()) hair->Tint(hair->color, HairColorDuration);
    if (alsoEyebrows) SetColor(visualData.eyebrows, visualData.eyebrowsColor);
}

void CharacterFace::SetEyebrowsColor(Color color) { SetColor(visualData.eyebrows, color); }
void CharacterFace::SetMouthColor(Color color) { SetColor(visualData.mouthOuter, color); }

void CharacterFace::SetEyesMakeupColor(Color color) {
    SetColor(visualData.eyesMakeup, ColorProofMakeup(color));
}
void CharacterFace::SetCheeksMakeupColor(Color color) {
    SetColor(visualData.cheeksMakeup, ColorProofMakeup(color));
}

// It fades away into the skin.
Color CharacterFace::ColorProofMakeup(Color color) const {
    // A transparent target takes the red, green and blue of the skin, so the fade does not pass
    // through a foreign shade. Halfway from red (1, 0, 0, 1) to skin (0.8, 0.6, 0.5, 0) lies (0.9,
    // 0.3, 0.25, 0.5); towards a clear black it would be the darker (0.5, 0, 0, 0.5). Visible
    // colours pass unchanged.
    if (!characterController || std::abs(color.a) > 1e-6f) return color;
    Color skin = characterController->skinColor;
    skin.a = 0;
    return skin;
}

void CharacterFace::ResetFaceColors() {
    ResetHairColor(true);
    ResetMouthColor();
    ResetEyesMakeupColor();
    ResetCheeksMakeupColor();
}

// A save keeps the colours that were chosen, not those on the way there.
void CharacterFace::EndFades() {
    // Their own hair may still be fading from before a wig was put on, so both are completed.
    // Without a wig the same hair comes twice, and the second pass finds nothing left to complete.
    for (const CharacterHair* hair : {visualData.hair.Get(), GetSeenHair()})
        if (hair) hair->EndFades();
    // These are the renderers that SetColor is used on. A further part that fades has to be added
    // here too, or it could be saved halfway.
    for (SpriteRenderer* part :
         {visualData.eyebrows, visualData.mouthOuter, visualData.eyesMakeup, visualData.cheeksMakeup})
        if (part) CompleteTweens(*part);
}
