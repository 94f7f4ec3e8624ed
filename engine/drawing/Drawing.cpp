#include "engine/drawing/Drawing.h"

#include <fstream>

#include "engine/drawing/Camera.h"
#include "engine/drawing/Device.h"

namespace {

SDL_Window* window = nullptr;
bool isOpen = false;
Vector2Int screenSize{1366, 768};

SDL_Renderer* OpenWindow(const Drawing::Settings& settings) {
    if (settings.place == Drawing::Place::Hidden) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return nullptr;
    if (settings.place == Drawing::Place::Window &&
        SDL_GetCurrentVideoDriver() == std::string_view("offscreen")) {
        SDL_SetError("there is no screen");  // but SDL would draw all the same
        return nullptr;
    }
    window =
        SDL_CreateWindow(settings.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                         settings.width, settings.height, SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!window) return nullptr;
    return SDL_CreateRenderer(window, -1,
                              settings.place == Drawing::Place::Window ? SDL_RENDERER_PRESENTVSYNC : 0);
}

}  // namespace

void Drawing::Open(const Settings& settings) {
    SDL_Renderer* renderer = settings.place == Place::Memory ? nullptr : OpenWindow(settings);
    if (renderer) {
        Device::Open(renderer);
    } else if (settings.place == Place::Window) {
        throw std::runtime_error(std::string("No window can be opened: ") + SDL_GetError());
    } else {
        Device::OpenInMemory(settings.width, settings.height);
    }
    SDL_GetRendererOutputSize(Device::Get(), &screenSize.x, &screenSize.y);
    isOpen = true;
}

void Drawing::Close() {
    Device::Close();
    if (window) SDL_DestroyWindow(window);
    window = nullptr;
    isOpen = false;
}

void Drawing::Draw() {
    if (!isOpen) return;
    SDL_GetRendererOutputSize(Device::Get(), &screenSize.x, &screenSize.y);
    Device::BeginFrame();
    for (Camera* camera : Camera::GetAll()) camera->Render();
    Device::EndFrame();
    SDL_SetRenderTarget(Device::Get(), nullptr);
    SDL_RenderPresent(Device::Get());
}

bool Drawing::HasAllPictures() { return !isOpen || Device::HasAll(); }

void Drawing::ReleasePictures() {
    Texture2D::ReleaseFiles();
    if (!isOpen) return;
    for (Camera* camera : Camera::GetAll()) camera->Render();
}

void Drawing::Screenshot(const std::string& pngFile) {
    Ref<RenderTexture> screen = RenderTexture::Make(screenSize.x, screenSize.y);
    for (Camera* camera : Camera::GetAll()) {
        if (camera->targetTexture) continue;
        camera->targetTexture = screen;
        camera->Render();
        camera->targetTexture = nullptr;
    }
    Ref<Texture2D> picture = New<Texture2D>();
    picture->Copy(*screen);
    std::vector<std::byte> png = picture->EncodePng();
    std::ofstream file(pngFile, std::ios::binary);
    file.write(reinterpret_cast<const char*>(png.data()), static_cast<std::streamsize>(png.size()));
    if (!file) throw std::runtime_error(pngFile + " can't be written");
    SDL_SetRenderTarget(Device::Get(), nullptr);
    DestroyNow(picture);
    DestroyNow(screen);
}

Vector2Int Drawing::GetScreenSize() { return screenSize; }
void Drawing::SetScreenSize(Vector2Int size) { screenSize = size; }

float Drawing::GetScreenHeightInInches() {
    float dotsPerInch = 96;  // where the display does not tell
    SDL_GetDisplayDPI(0, nullptr, nullptr, &dotsPerInch);
    return screenSize.y / dotsPerInch;
}
