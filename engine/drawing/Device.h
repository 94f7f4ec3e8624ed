#pragma once
#include <SDL.h>

#include "engine/drawing/Texture2D.h"

// The SDL renderer, and what it keeps of textures. Where no screen is open, the processor draws.
class Device {
public:
    static void Open(SDL_Renderer* renderer);
    static void OpenInMemory(int width, int height);
    static void Close();
    static SDL_Renderer* Get();

    static SDL_Texture* Upload(Texture& texture);  // none when the device can't hold it
    static std::vector<Color32> Read(Texture& texture);
};
