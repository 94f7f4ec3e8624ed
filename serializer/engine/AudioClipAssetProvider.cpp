/*
 * Turns a sound into a record and back: name, sample count, channels and frequency form the
 * header, the samples are the data. The base class finds the place in the file, and Read must take
 * the fields in the order in which Write put them.
 */
#include "serializer/engine/AudioClipAssetProvider.h"

#include <algorithm>

#include "engine/sound/AudioClip.h"
#include "serializer/SerializationWriter.h"

namespace {
constexpr float Loudest = 32767;
}

const Type& AudioClipAssetProvider::CanProvideFor() const { return TypeOf<AudioClip>(); }

int AudioClipAssetProvider::Write(Object& asset, SerializationWriter& record) const {
    auto& clip = static_cast<AudioClip&>(asset);
    record.WriteString(clip.GetName());
    record.WriteInt(static_cast<std::int32_t>(clip.GetSamples().size()));
    record.WriteInt(clip.GetChannels());
    record.WriteInt(clip.GetFrequency());
    int start = record.GetPosition();
    // Clamping keeps louder samples from overflowing 16 bits. 0.5 becomes 16383, the fraction
    // being cut off, and is read back as about 0.49998.
    for (float sample : clip.GetSamples())
        record.WriteShort(static_cast<std::int16_t>(std::clamp(sample, -1.f, 1.f) * Loudest));
    return start;
}

void AudioClipAssetProvider::Read(Object& asset, SerializationReader& record) const {
    auto& clip = static_cast<AudioClip&>(asset);
    clip.SetName(record.ReadStringField());
    std::vector<float> samples(record.ReadCount(2));
    int channels = record.ReadInt(), frequency = record.ReadInt();
    for (float& sample : samples) sample = static_cast<float>(record.ReadShort()) / Loudest;
    clip.SetSamples(std::move(samples), channels, frequency);
}
