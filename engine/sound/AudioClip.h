#pragma once
#include <memory>
#include <vector>

#include "engine/objects/Object.h"

// A sound, kept in memory as samples.
class AudioClip final : public Object {
public:
    static void Describe(Description<AudioClip>& type) { type.Extends<Object>(); }

    void LoadWave(const std::string& file);  // throws when it cannot be read
    // The channels' samples take turns; each lies within -1 and 1.
    void SetSamples(std::vector<float> newSamples, int newChannels, int newFrequency);

    const std::vector<float>& GetSamples() const { return samples; }
    int GetChannels() const { return channels; }
    int GetFrequency() const { return frequency; }
    float GetLength() const;  // in seconds

private:
    friend class Voice;

    std::vector<float> samples;
    int channels = 1, frequency = 22050;
    std::shared_ptr<class SoundBuffer> buffer;  // what the sound device made of it
};
