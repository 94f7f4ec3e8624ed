/*
 * Fills a clip with float samples, read from a wave file or handed over by a caller. LoadWave ends
 * in SetSamples, which checks the format and replaces the old sound.
 */
#include "engine/sound/AudioClip.h"

#include <SDL.h>

#include <stdexcept>

void AudioClip::LoadWave(const std::string& file) {
    SDL_AudioSpec spec;
    Uint8* bytes = nullptr;
    Uint32 size = 0;
    if (!SDL_LoadWAV(file.c_str(), &spec, &bytes, &size)) throw std::runtime_error(SDL_GetError());
    // Frees SDL's bytes on every way out, also when a throw follows.
    std::unique_ptr<Uint8, decltype(&SDL_FreeWAV)> wave(bytes, &SDL_FreeWAV);
    // Only the sample format changes; channels and frequency go in and out alike.
    std::unique_ptr<SDL_AudioStream, decltype(&SDL_FreeAudioStream)> stream(
        SDL_NewAudioStream(spec.format, spec.channels, spec.freq, AUDIO_F32SYS, spec.channels, spec.freq),
        &SDL_FreeAudioStream);
    if (!stream || SDL_AudioStreamPut(stream.get(), bytes, static_cast<int>(size)) != 0)
        throw std::runtime_error(SDL_GetError());
    // Without this the stream may hold back the last samples.
    SDL_AudioStreamFlush(stream.get());
    std::vector<float> converted(SDL_AudioStreamAvailable(stream.get()) / sizeof(float));
    SDL_AudioStreamGet(stream.get(), converted.data(), static_cast<int>(converted.size() * sizeof(float)));
    SetSamples(std::move(converted), spec.channels, spec.freq);
}

void AudioClip::SetSamples(std::vector<float> newSamples, int newChannels, int newFrequency) {
    if (newChannels < 1 || newFrequency < 1)
        throw std::invalid_argument("A sound needs a channel and a frequency");
    samples = std::move(newSamples);
    channels = newChannels;
    frequency = newFrequency;
    // It was made from the old samples.
    buffer = nullptr;
}

float AudioClip::GetLength() const {
    // Whole frames only: 44100 samples in 2 channels at 22050 a second last 1 second.
    return static_cast<float>(samples.size() / channels) / static_cast<float>(frequency);
}
