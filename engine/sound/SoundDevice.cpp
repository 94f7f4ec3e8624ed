/*
 * Plays clips through OpenAL, on a loudspeaker or on a loopback device whose output is gathered in
 * a vector. Voice::Start turns the clip's samples into a buffer, which stays with the clip for
 * later voices, and binds it to a source. A destroyed voice hands its source to a list of fading
 * ones, which Advance quiets and deletes. The device can be replaced while clips and voices still
 * hold names from the former one; the count of openings tells such stale names apart, as they must
 * not reach OpenAL.
 */
#include "engine/sound/SoundDevice.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <thread>
#include <utility>

#include "engine/Log.h"
#include "engine/sound/AudioClip.h"

class SoundBuffer;

namespace {
// The device glides from one loudness to another within the next piece that it mixes; this outlasts any.
constexpr float FadeDuration = 0.1f;
constexpr float LastBreath = 0.15f;  // of water, sails and whatever else goes on and on

constexpr float TryInterval = 1;

ALCdevice* device = nullptr;
ALCcontext* context = nullptr;
int openings = 0;       // so far
bool isWanted = false;  // a loudspeaker, even when none is there

bool isInMemory = false;
std::vector<float> recording;

// A source whose voice is gone. It keeps the buffer, because OpenAL refuses to delete one that a
// source still uses.
struct Fading {
    ALuint source;
    std::shared_ptr<SoundBuffer> buffer;
    float gain;
    float timeLeft = LastBreath + FadeDuration;
};
std::vector<Fading> fadingVoices;

// While one lives, nobody writes to the terminal.
class Hush {
public:
    // The terminal is already saved here, as members are initialised before the body runs.
    Hush() {
        const int nowhere = open("/dev/null", O_WRONLY | O_CLOEXEC);
        dup2(nowhere, STDERR_FILENO);
        close(nowhere);
    }
    ~Hush() {
        dup2(terminal, STDERR_FILENO);
        close(terminal);
    }

private:
    const int terminal = dup(STDERR_FILENO);
};
}  // namespace

// The samples as the device wants them. It lives as long as its clip or a voice that plays it, but another
// device doesn't know it.
class SoundBuffer {
public:
    explicit SoundBuffer(const AudioClip& clip) {
        const std::vector<float>& samples = clip.GetSamples();
        // Samples lie interleaved, and of more than two channels the first two are kept: with 6
        // channels, 12 samples become 2 frames of 2 numbers. A frame cut off at the end is left
        // out.
        std::size_t channels = clip.GetChannels(), heard = std::min<std::size_t>(channels, 2);
        std::vector<ALshort> numbers;
        numbers.reserve(samples.size() / channels * heard);
        for (std::size_t frame = 0; frame + channels <= samples.size(); frame += channels)
            for (std::size_t channel = 0; channel < heard; ++channel)
                numbers.push_back(
                    static_cast<ALshort>(std::clamp(samples[frame + channel], -1.f, 1.f) * 32767));
        alGenBuffers(1, &id);
        alBufferData(id, heard == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, numbers.data(),
                     static_cast<ALsizei>(numbers.size() * sizeof(ALshort)), clip.GetFrequency());
    }
    ~SoundBuffer() {
        // The names of a closed device went with it, and the next device may have given the same
        // number to another buffer.
        if (IsKnown()) alDeleteBuffers(1, &id);
    }
    SoundBuffer(const SoundBuffer&) = delete;

    bool IsKnown() const { return device && opening == openings; }

    ALuint id = 0;

private:
    const int opening = openings;
};

namespace {

bool Begin(ALCdevice* opened, const ALCint* attributes = nullptr) {
    device = opened;
    ++openings;
    context = device ? alcCreateContext(device, attributes) : nullptr;
    if (context) return alcMakeContextCurrent(context);
    if (device) alcCloseDevice(device);
    device = nullptr;
    return false;
}

void Record(float seconds) {
    static double due = 0;
    // The fraction of a frame is carried over: at 306.25 frames a call, three calls render 306 and
    // the fourth 307, so the recording keeps pace with the time.
    due += static_cast<double>(seconds) * SoundDevice::RecordingFrequency;
    const auto frames = static_cast<std::size_t>(due);
    due -= static_cast<double>(frames);
    recording.resize(recording.size() + 2 * frames);
    alcRenderSamplesSOFT(device, recording.data() + recording.size() - 2 * frames,
                         static_cast<ALCsizei>(frames));
}

bool FindLoudspeaker() {
    const Hush hush;  // the libraries below tell of each way to one that they don't find
    return Begin(alcOpenDevice(nullptr));
}

void End() {
    if (!device) return;
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(context);
    alcCloseDevice(device);
    // Cleared before the fading voices go, since the buffers that they let go of would otherwise
    // still call OpenAL.
    device = nullptr;
    context = nullptr;
    fadingVoices.clear();
}

bool IsConnected() {
    ALCint isConnected = ALC_FALSE;
    if (device) alcGetIntegerv(device, ALC_CONNECTED, 1, &isConnected);
    return isConnected;
}

// A headset is switched off, or the sound server restarted: then whatever else is there is used.
void StayConnected(float seconds) {
    static float waited = 0;
    waited += seconds;
    if (!isWanted || waited < TryInterval || IsConnected()) return;
    waited = 0;
    End();
    FindLoudspeaker();
}

}  // namespace

bool SoundDevice::Open() {
    // Set even if the search fails, so that StayConnected goes on searching.
    isWanted = true;
    if (device || FindLoudspeaker()) return true;
    Log::Warning("No sound device: all sounds are silent");
    return false;
}

void SoundDevice::OpenInMemory() {
    // Record relies on this form: two floats a frame, at RecordingFrequency.
    const ALCint form[] = {ALC_FORMAT_CHANNELS_SOFT,
                           ALC_STEREO_SOFT,
                           ALC_FORMAT_TYPE_SOFT,
                           ALC_FLOAT_SOFT,
                           ALC_FREQUENCY,
                           RecordingFrequency,
                           0};
    isInMemory = Begin(alcLoopbackOpenDeviceSOFT(nullptr), form);
}

std::vector<float> SoundDevice::TakeRecording() { return std::exchange(recording, {}); }

void SoundDevice::Close() {
    End();
    isInMemory = isWanted = false;
}

void SoundDevice::Pause() {
    if (!device) return;
    // The silence needs time to be mixed before the device stops, or the sound would break off
    // with a click. In memory that time is rendered instead of slept through.
    alListenerf(AL_GAIN, 0);
    if (isInMemory) return Record(FadeDuration);
    std::this_thread::sleep_for(std::chrono::duration<float>(FadeDuration));
    alcDevicePauseSOFT(device);
}

void SoundDevice::Resume() {
    if (!device) return;
    alListenerf(AL_GAIN, 1);
    if (!isInMemory) alcDeviceResumeSOFT(device);
}

void SoundDevice::Advance(float seconds) {
    if (isInMemory) Record(seconds);
    std::erase_if(fadingVoices, [seconds](Fading& voice) {
        voice.timeLeft -= seconds;
        // From 0.25 s left, the gain falls to half at 0.175 and to nothing at 0.1; the last 0.1 s
        // are silent, so that the device's own glide is over when the source is deleted.
        alSourcef(voice.source, AL_GAIN,
                  voice.gain * std::max((voice.timeLeft - FadeDuration) / LastBreath, 0.f));
        if (voice.timeLeft <= 0) alDeleteSources(1, &voice.source);
        return voice.timeLeft <= 0;
    });
    StayConnected(seconds);
}

std::shared_ptr<Voice> Voice::Start(AudioClip& clip, const Mix& mix, float time) {
    if (!device || clip.GetSamples().empty()) return nullptr;
    if (!clip.buffer || !clip.buffer->IsKnown()) clip.buffer = std::make_shared<SoundBuffer>(clip);
    // Clears an older error, so that the check below speaks of alGenSources alone.
    alGetError();
    ALuint source = 0;
    alGenSources(1, &source);
    if (alGetError() != AL_NO_ERROR) return nullptr;
    std::shared_ptr<Voice> voice(new Voice(source, clip.buffer));
    // Before it plays, or its first piece could be heard with the default mix.
    voice->Set(mix);
    alSourcef(source, AL_SEC_OFFSET, time);
    alSourcePlay(source);
    return voice;
}

Voice::Voice(unsigned source, std::shared_ptr<SoundBuffer> buffer)
    : source(source),
      buffer(std::move(buffer)) {
    // Distance is the source's business; the device only spreads the sound between left and right.
    alSourcei(source, AL_SOURCE_RELATIVE, AL_TRUE);
    alSourcef(source, AL_ROLLOFF_FACTOR, 0);
    alSourcei(source, AL_BUFFER, static_cast<ALint>(this->buffer->id));
}

Voice::~Voice() {
    if (!buffer->IsKnown()) return;
    // All else makes room at once, as it often only begins anew.
    ALint isLasting = AL_FALSE;
    alGetSourcei(source, AL_LOOPING, &isLasting);
    ALfloat gain = 0;
    // What doesn't loop keeps a gain of 0 and stays silent until Advance deletes its source.
    if (isLasting) alGetSourcef(source, AL_GAIN, &gain);
    alSourcef(source, AL_GAIN, gain);
    fadingVoices.push_back({source, std::move(buffer), gain});
}

bool Voice::Set(const Mix& mix) {
    if (!buffer->IsKnown()) return false;
    float pan = std::clamp(mix.pan, -1.f, 1.f);
    // On a half circle of radius 1 before the listener: a pan of 0.6 lies at (0.6, 0, -0.8). The
    // clamping above keeps the root real.
    alSource3f(source, AL_POSITION, pan, 0, -std::sqrt(1 - pan * pan));
    alSourcef(source, AL_GAIN, mix.gain);
    alSourcef(source, AL_PITCH, mix.pitch);
    alSourcei(source, AL_LOOPING, mix.loop);
    return true;
}
