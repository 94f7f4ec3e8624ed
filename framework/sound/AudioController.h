#pragma once
#include <climits>

#include "engine/sound/AudioSource.h"
#include "framework/utility/PresentRoutine.h"

// A sound player on an object of its own. The sound manager lends players out and takes them back.
class AudioController : public Component {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.AudioController"};
    static void Describe(Description<AudioController>& type);
    void OnCreated() override;

    void BeAsNew(AudioClip& clip, Transform& home);  // whoever had it last may have changed it
    void Play() { Play(0.f); }
    void Play(float delay);
    void Play(Ref<AudioClip> clip, float delay = 0);
    void PlayUnlessPlaying(float delay = 0) {
        if (!IsPlaying()) Play(delay);
    }
    void Stop();
    void FadeIn(float duration = 1);   // up to full volume from the present one
    void FadeOut(float duration = 1);  // then stops, and has its volume back
    Routine FadeOutWithDelay(float delay, float duration = 1);

    // Without a source these do nothing, and answer 0 or false.
    AudioSource* GetSource();
    float GetVolume() const { return volume; }
    void SetVolume(float newVolume);
    bool GetLoop();
    void SetLoop(bool loop);
    bool IsPlaying();
    float GetPitch();
    void SetPitch(float pitch);
    bool Is3D();
    void Set3D(float blend = 1);
    float GetMinDistance();
    void SetMinDistance(float distance);
    float GetMaxDistance();
    void SetMaxDistance(float distance);
    float GetSpread();              // degrees
    void SetSpread(float ofATurn);  // 0 to 1
    int GetRolloff();
    void SetRolloff(int rolloff);  // 1 logarithmic, 2 linear, 0 custom

    Transform* GetParent() const;
    void SetParent(Transform* parent);  // and moves there
    int GetPlayID() const { return playID; }
    void SetPlayID(int id) { playID = id; }
    bool CanBeUsed();
    void SetCanBeUsed(bool can) { canBeUsed = can; }

    Event<Object*> OnSoundStart, OnSoundEnd;  // with the player
    bool DestroyWhenFinished = false;
    Ref<AudioSource> source;

private:
    Routine YPlay(float delay);
    void DestroyController();
    void DispatchSoundEnd();
    bool StartFade(bool fadeIn, float duration);
    Routine YFade(float to, float duration);
    bool IsFadingOut() const { return isFadingOut && fade.IsRunning(); }

    bool canBeUsed = true;
    float volume = 1;
    int playID = INT_MIN;  // never played
    PresentRoutine fade;
    bool isFadingOut = false;
    float volumeBeforeFadeOut = 1;
};
