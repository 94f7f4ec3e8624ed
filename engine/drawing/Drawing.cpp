/*
 * Owns the window, knows the size of the screen and runs each frame. Open keeps the settings and
 * makes the window, then leaves the renderer to Reopen, which can therefore run again alone after
 * the device was lost. Draw measures the output anew, lets the cameras render between the start
 * and end of the device's frame, and presents the result. The measured size and border are shared
 * with the code that places touches and takes screenshots.
 */
#include "engine/drawing/Drawing.h"

#include <fstream>

#include "engine/drawing/Camera.h"
#include "engine/drawing/Device.h"
#include "engine/drawing/Display.h"

namespace {

SDL_Window* window = nullptr;
Drawing::Settings opened;
bool isOpen = false;
Vector2Int screenSize{1366, 768};
int border = 0;  // pixels above the screen, and as many below

// Null means there is no window: Reopen then throws if one was asked for, and draws in memory
// otherwise.
SDL_Window* OpenWindow(const Drawing::Settings& settings) {
    if (settings.place == Drawing::Place::Memory) return nullptr;
    // Must come before the video system starts, for that is when SDL picks its driver.
    if (settings.place == Drawing::Place::Hidden) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return nullptr;
    if (settings.place == Drawing::Place::Window &&
        SDL_GetCurrentVideoDriver() == std::string_view("offscreen")) {
        SDL_SetError("there is no screen");  // but SDL would draw all the same
        return nullptr;
    }
    return SDL_CreateWindow(settings.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                            settings.width, settings.height, SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
}

// False when nothing of it can be seen: some systems report a height of 0 for a window that was put away.
bool MeasureScreen() {
    Vector2Int size;
    SDL_GetRendererOutputSize(Device::Get(), &size.x, &size.y);
    if (size.x <= 0 || size.y <= 0) return false;
    // With narrowest at 1.5, an output of 900 by 1000 allows a height of 600, so the border is 200
    // and the screen 900 by 600. At 0 the whole height is used.
    const int highest = opened.narrowest > 0 ? static_cast<int>(size.x / opened.narrowest) : size.y;
    border = std::max(0, size.y - highest) / 2;
    screenSize = {size.x, size.y - 2 * border};
    const SDL_Rect screen{0, border, screenSize.x, screenSize.y};
    SDL_RenderSetViewport(Device::Get(), &screen);
    return true;
}

}  // namespace

void Drawing::Open(const Settings& settings) {
    Close();
    // Kept because Reopen and MeasureScreen read them later, without any arguments.
    opened = settings;
    window = OpenWindow(settings);
    if (window) OutliveDisplay(*window);
    Reopen();
}

void Drawing::Reopen() {
    Device::Close();
    const Uint32 flags = opened.place == Place::Window ? SDL_RENDERER_PRESENTVSYNC : 0;
    if (SDL_Renderer* renderer = window ? SDL_CreateRenderer(window, -1, flags) : nullptr) {
        Device::Open(renderer);
    } else if (opened.place == Place::Window) {
        throw std::runtime_error(std::string("No window can be opened: ") + SDL_GetError());
    } else {
        Device::OpenInMemory(opened.width, opened.height);
    }
    isOpen = true;
    MeasureScreen();
}

void Drawing::Close() {
    // The device goes first, as its renderer was made for this window.
    Device::Close();
    if (window) SDL_DestroyWindow(window);
    window = nullptr;
    isOpen = false;
}

bool Drawing::IsOpen() { return isOpen; }

void Drawing::Draw() {
    // Measuring in every frame lets the screen follow a window that was resized.
    if (!isOpen || !MeasureScreen()) return;
    Device::BeginFrame();
    for (Camera* camera : Camera::GetAll()) camera->Render();
    Device::EndFrame();
    // A window waits for its screen. Without one, frames that the driver has yet to draw would fill the
    // memory.
    if (opened.place == Place::Hidden) Device::Wait();
    SDL_RenderPresent(Device::Get());
}

bool Drawing::HasAllPictures() { return !isOpen || Device::HasAll(); }

void Drawing::ReleasePictures() {
    Texture2D::ReleaseFiles();
    if (!isOpen) return;
    // Drawn once without presenting, so that the cameras ask again for the pictures they need.
    for (Camera* camera : Camera::GetAll()) camera->Render();
}

void Drawing::Screenshot(const std::string& pngFile) {
    Ref<RenderTexture> screen = RenderTexture::Make(screenSize.x, screenSize.y);
    for (Camera* camera : Camera::GetAll()) {
        // A camera with a texture of its own does not draw on the screen. The others borrow this
        // one for a single render and get their null target back, or the next frame would miss the
        // screen.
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
    DestroyNow(picture);
    DestroyNow(screen);
}

Vector2Int Drawing::GetScreenSize() { return screenSize; }
void Drawing::SetScreenSize(Vector2Int size) { screenSize = size; }

// Shares count from the top and pixels from the bottom: on a screen of 800 by 600, (0.5, 0.25)
// becomes (400, 450). With a border, a share of exactly 0 or 1 may come from outside the screen
// and is dropped; without one it is a real touch at the edge.
std::optional<Vector2> Drawing::ToScreen(Vector2 touch) {
    if (border > 0 && (touch.y <= 0 || touch.y >= 1)) return std::nullopt;
    return Vector2{touch.x * static_cast<float>(screenSize.x), (1 - touch.y) * static_cast<float>(screenSize.y)};
}

float Drawing::GetScreenHeightInInches() {
    float dotsPerInch = 96;  // where the display does not tell
    SDL_GetDisplayDPI(0, nullptr, nullptr, &dotsPerInch);
    return screenSize.y / dotsPerInch;
}
