#pragma once
#include <memory>

class AudioClip;

// Where sounds are heard. As long as none is open, every sound runs its course in silence.
class SoundDevice {
public:
    static bool Open();
    static void Close();
    static void Pause();
    static void Resume();
};

// One sound that is being heard. It falls silent when it is destroyed.
class Voice {
public:
    struct Mix {
        float gain = 1;
        float pan = 0;  // -1 left, 1 right
        float pitch = 1;
        bool loop = false;
    };

    // None without a device, or when too many sound already.
    static std::shared_ptr<Voice> Start(AudioClip& clip, const Mix& mix);
    ~Voice();
    Voice(const Voice&) = delete;

    void Set(const Mix& mix);

private:
    Voice(unsigned source, std::shared_ptr<class SoundBuffer> buffer);

    unsigned source;
    std::shared_ptr<SoundBuffer> buffer;
};
