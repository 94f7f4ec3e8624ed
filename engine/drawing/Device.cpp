#include "engine/drawing/Device.h"

#include <utility>

#include "engine/Log.h"

struct DeviceTexture {
    std::weak_ptr<SDL_Renderer> owner;  // takes its textures along when it ends
    SDL_Texture* texture;

    ~DeviceTexture() {
        if (!owner.expired()) SDL_DestroyTexture(texture);
    }
};

namespace {
std::shared_ptr<SDL_Renderer> device;
}  // namespace

void Device::Open(SDL_Renderer* renderer) {
    device = {renderer, SDL_DestroyRenderer};
    SDL_SetRenderDrawBlendMode(renderer, SDL_BLENDMODE_BLEND);  // for what is drawn without a texture
}
void Device::OpenInMemory(int width, int height) {
    static std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)> surface(nullptr, SDL_FreeSurface);
    device.reset();
    surface.reset(SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGBA32));
    Open(SDL_CreateSoftwareRenderer(surface.get()));
}
void Device::Close() { device.reset(); }

SDL_Renderer* Device::Get() {
    if (!device) OpenInMemory(1, 1);
    return device.get();
}

SDL_Texture* Device::Upload(Texture& texture) {
    SDL_Renderer* renderer = Get();
    auto* picture = As<Texture2D>(&texture);
    if (!texture.onDevice || texture.onDevice->owner.expired()) {
        SDL_Texture* made = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32,
                                              picture ? SDL_TEXTUREACCESS_STATIC : SDL_TEXTUREACCESS_TARGET,
                                              texture.width, texture.height);
        if (!made) Log::Error(std::string("The device refuses a texture: ") + SDL_GetError(), &texture);
        SDL_SetTextureBlendMode(made, SDL_BLENDMODE_BLEND);
        SDL_SetTextureScaleMode(
            made, texture.filterMode == FilterMode::Point ? SDL_ScaleModeNearest : SDL_ScaleModeLinear);
        texture.onDevice = std::make_shared<DeviceTexture>(device, made);
        texture.isChanged = true;
    }
    SDL_Texture* onDevice = texture.onDevice->texture;
    if (texture.isChanged && picture && picture->IsReadable())
        SDL_UpdateTexture(onDevice, nullptr, std::as_const(*picture).GetPixels().data(), texture.width * 4);
    texture.isChanged = false;
    return onDevice;
}

std::vector<Color32> Device::Read(Texture& texture) {
    SDL_Texture *onDevice = Upload(texture), *before = SDL_GetRenderTarget(device.get());
    Ref<RenderTexture> copy;
    if (As<Texture2D>(&texture)) {  // only what was drawn can be read
        copy = RenderTexture::Make(texture.width, texture.height);
        SDL_SetTextureBlendMode(onDevice, SDL_BLENDMODE_NONE);
        SDL_SetRenderTarget(device.get(), Upload(*copy));
        SDL_RenderCopy(device.get(), onDevice, nullptr, nullptr);
        SDL_SetTextureBlendMode(onDevice, SDL_BLENDMODE_BLEND);
    } else {
        SDL_SetRenderTarget(device.get(), onDevice);
    }
    std::vector<Color32> pixels(static_cast<std::size_t>(texture.width) * texture.height);
    if (SDL_RenderReadPixels(device.get(), nullptr, SDL_PIXELFORMAT_RGBA32, pixels.data(), texture.width * 4))
        Log::Error(std::string("What was drawn can't be read: ") + SDL_GetError(), &texture);
    SDL_SetRenderTarget(device.get(), before);
    DestroyNow(copy);
    return pixels;
}
