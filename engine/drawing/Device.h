#pragma once
#include <SDL.h>

#include "engine/drawing/Texture2D.h"

// Where a texture lies on the device: it fills an SDL texture, or shares it with others.
struct OnDevice {
    SDL_Texture* texture = nullptr;  // none when the device can't hold it, or not yet
    Rect part{0, 0, 1, 1};           // shares of the SDL texture
};

// The SDL renderer, and what it keeps of textures. Where no screen is open, the processor draws.
class Device {
public:
    static void Open(SDL_Renderer* renderer);
    static void OpenInMemory(int width, int height);
    static void Close();
    static SDL_Renderer* Get();

    static OnDevice Upload(Texture& texture);
    static std::vector<Color32> Read(RenderTexture& drawn);

    // While the screen is drawn, only so many texels are read from files. What comes too late is drawn in one
    // of the next frames, and so is a large picture that nobody read ahead.
    static constexpr int TexelsInFrame = 1'000'000;
    static void BeginFrame();
    static void EndFrame();
    static bool HasAll();  // that the last frame needed
    static void Wait();    // until all is drawn

private:
    static bool HasTimeFor(Texture2D& picture);
    static void ShowFile(Texture2D& picture);
};

// While one lives, all is drawn into its texture, or on the screen when it has none.
class DrawingTarget {
public:
    explicit DrawingTarget(Texture* texture) : before(SDL_GetRenderTarget(Device::Get())) {
        SDL_SetRenderTarget(Device::Get(), texture ? Device::Upload(*texture).texture : nullptr);
    }
    ~DrawingTarget() { SDL_SetRenderTarget(Device::Get(), before); }
    DrawingTarget(const DrawingTarget&) = delete;

private:
    SDL_Texture* before;
};
