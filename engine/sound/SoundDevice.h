#pragma once
#include <memory>
#include <vector>

class AudioClip;

// Where sounds are heard. As long as none is open, every sound runs its course in silence. When the
// loudspeaker goes away, the next one takes over.
class SoundDevice {
public:
    static bool Open();
    static void OpenInMemory();                 // where it keeps all that is heard
    static std::vector<float> TakeRecording();  // since the last time, left and right in turn
    static constexpr int RecordingFrequency = 44100;
    static void Close();
    static void Pause();
    static void Resume();
    static void Advance(float seconds);  // by the engine, once a frame
};

// One sound that is being heard. It fades when it is destroyed, as what breaks off clicks.
class Voice {
public:
    struct Mix {
        float gain = 1;
        float pan = 0;  // -1 left, 1 right
        float pitch = 1;
        bool loop = false;
    };

    // None without a device, or when too many sound already.
    static std::shared_ptr<Voice> Start(AudioClip& clip, const Mix& mix, float time = 0);
    ~Voice();
    Voice(const Voice&) = delete;

    bool Set(const Mix& mix);  // tells whether it is still heard

private:
    Voice(unsigned source, std::shared_ptr<class SoundBuffer> buffer);

    unsigned source;
    std::shared_ptr<SoundBuffer> buffer;
};
