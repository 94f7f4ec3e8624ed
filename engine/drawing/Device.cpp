/*
 * Owns the SDL renderer and brings textures to it when they are first drawn. Upload is the way in:
 * it makes the SDL texture or finds it, sends changed pixels and tells which part to draw. Small
 * pictures from files share pages, so that a Brush can draw many in one call. Between BeginFrame
 * and EndFrame a budget of texels limits how much is read; what has to wait makes HasAll false.
 * Textures hold their place by shared pointers and get a new one after the renderer was replaced.
 */
#include "engine/drawing/Device.h"

#include <utility>

#include "engine/Log.h"
#include "engine/drawing/GuillotinePacker.h"

struct DeviceTexture {
    std::weak_ptr<SDL_Renderer> owner;  // takes its textures along when it ends
    SDL_Texture* texture;

    ~DeviceTexture() {
        // SDL_DestroyRenderer has already freed the textures of a renderer that is gone; freeing
        // them again would touch dead memory.
        if (!owner.expired()) SDL_DestroyTexture(texture);
    }
};

namespace {

constexpr int PageSize = 2048, LargestOnPage = 512;  // texels along a side

// Small pictures from files lie together, so that a room is drawn in few runs.
struct Page {
    std::weak_ptr<DeviceTexture> texture;  // held by those who lie there
    GuillotinePacker places{PageSize, PageSize};
};

std::shared_ptr<SDL_Renderer> device;
std::vector<Page> pages;
std::int64_t texelsToRead = 0;
bool isFrameDrawn = false, hasAll = true;

std::shared_ptr<DeviceTexture> MakeTexture(SDL_TextureAccess access, int width, int height, FilterMode filter,
                                           ColorFormat format = ColorFormat::RGBA32) {
    const Uint32 texels = format == ColorFormat::RGB565 ? SDL_PIXELFORMAT_RGB565 : SDL_PIXELFORMAT_RGBA32;
    // Get opens a renderer where there is none, so the device shared below is there.
    SDL_Texture* made = SDL_CreateTexture(Device::Get(), texels, access, width, height);
    if (!made) Log::Error(std::string("The device refuses a texture: ") + SDL_GetError());
    SDL_SetTextureBlendMode(made, SDL_BLENDMODE_BLEND);
    SDL_SetTextureScaleMode(made, filter == FilterMode::Point ? SDL_ScaleModeNearest : SDL_ScaleModeLinear);
    return std::make_shared<DeviceTexture>(device, made);
}

// With its outermost texels doubled: where the picture is stretched they mix with what lies beyond.
std::vector<Color32> Frame(std::span<const Color32> texels, int width, int height) {
    std::vector<Color32> framed;
    framed.reserve(static_cast<std::size_t>(width + 2) * (height + 2));
    // One row and column more on each side, clamped to the nearest texel: a picture of one row "a
    // b" becomes three rows "a a b b". Width and height must be at least 1.
    for (int y = -1; y <= height; ++y) {
        const auto row =
            texels.subspan(static_cast<std::size_t>(std::clamp(y, 0, height - 1)) * width, width);
        framed.push_back(row.front());
        framed.insert(framed.end(), row.begin(), row.end());
        framed.push_back(row.back());
    }
    return framed;
}

struct Place {
    std::shared_ptr<DeviceTexture> texture;
    RectInt area;
};

Place FindPlace(int width, int height) {
    // Pages that nobody holds go first, so each lock below gives a texture. Single places aren't
    // given back; their page goes as a whole.
    std::erase_if(pages, [](const Page& page) { return page.texture.expired(); });
    auto insert = [&](Page& page) {
        return page.places.Insert(width, height, GuillotinePacker::FreeRectChoiceHeuristic::RectBestAreaFit,
                                  GuillotinePacker::GuillotineSplitHeuristic::SplitMinimizeArea);
    };
    for (Page& page : pages)
        if (const RectInt area = insert(page); area.height > 0) return {page.texture.lock(), area};
    // The page itself holds its texture only weakly. This place keeps it alive until the picture
    // takes it over.
    Place first{MakeTexture(SDL_TEXTUREACCESS_STATIC, PageSize, PageSize, FilterMode::Bilinear), {}};
    first.area = insert(pages.emplace_back(first.texture));
    return first;
}

}  // namespace

void Device::Open(SDL_Renderer* renderer) {
    device = {renderer, SDL_DestroyRenderer};
    // Textures may still hold pages of the old renderer. Without this, new pictures would be put
    // there.
    pages.clear();
    SDL_SetRenderDrawBlendMode(renderer, SDL_BLENDMODE_BLEND);  // for what is drawn without a texture
}
void Device::OpenInMemory(int width, int height) {
    static std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)> surface(nullptr, SDL_FreeSurface);
    // The old renderer draws into the surface, so it has to end before the surface is replaced.
    device.reset();
    surface.reset(SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGBA32));
    Open(SDL_CreateSoftwareRenderer(surface.get()));
}
void Device::Close() { device.reset(); }

SDL_Renderer* Device::Get() {
    if (!device) OpenInMemory(1, 1);
    return device.get();
}

void Device::BeginFrame() {
    texelsToRead = TexelsInFrame;
    isFrameDrawn = hasAll = true;
}
void Device::EndFrame() { isFrameDrawn = false; }
bool Device::HasAll() { return hasAll; }

void Device::Wait() {
    const SDL_Rect pixel{0, 0, 1, 1};
    Color32 drawn;
    // Reading a pixel back forces the renderer to finish what was queued.
    SDL_RenderReadPixels(device.get(), &pixel, SDL_PIXELFORMAT_RGBA32, &drawn, sizeof(drawn));
}

OnDevice Device::Upload(Texture& texture) {
    auto* picture = As<Texture2D>(&texture);
    // What belonged to an earlier renderer counts as not there and is made anew below.
    if (texture.onDevice && texture.onDevice->owner.expired()) texture.onDevice.reset();
    const bool isThere = texture.onDevice != nullptr;
    if (!isThere && picture && picture->IsFromFile()) {
        // Within a frame a picture may be put off: the empty answer makes the Brush drop its
        // triangles. Outside of one it is read at once.
        if (isFrameDrawn && !HasTimeFor(*picture)) return hasAll = false, OnDevice{};
        ShowFile(*picture);
    } else if (!isThere) {
        texture.onDevice = MakeTexture(picture ? SDL_TEXTUREACCESS_STATIC : SDL_TEXTUREACCESS_TARGET,
                                       texture.width, texture.height, texture.filterMode, texture.format);
        texture.partOnDevice = {0, 0, 1, 1};
        texture.isChanged = true;
    }
    SDL_Texture* onDevice = texture.onDevice->texture;
    // The flag is cleared for render textures as well, though they have no pixels to send.
    if (std::exchange(texture.isChanged, false) && picture)
        SDL_UpdateTexture(onDevice, nullptr, picture->pixels.data(), texture.width * 4);
    return {onDevice, texture.partOnDevice};
}

bool Device::HasTimeFor(Texture2D& picture) {
    const bool isForeseen = picture.reading || !picture.pixels.empty() || !picture.IsLarge();
    if (!isForeseen) picture.ReadAhead();
    // Anything left of the budget is enough, whatever the size: with 1 texel left, a picture of
    // 512 by 512 still passes and leaves -262143. A large one that nobody foresaw starts reading
    // now and is shown later.
    return isForeseen && texelsToRead > 0;
}

void Device::ShowFile(Texture2D& picture) {
    const int width = picture.width, height = picture.height;
    std::vector<Color32> texels;
    Guarded(&picture, [&] { texels = picture.ReadPixels(); });
    // A picture that can't be read still gets a texture of its size, so it isn't tried again in
    // each frame.
    if (texels.empty()) texels.resize(static_cast<std::size_t>(width) * height);  // the log says why
    texelsToRead -= width * height;
    Place place{nullptr, {0, 0, width, height}};
    picture.partOnDevice = {0, 0, 1, 1};
    // The filter belongs to a whole SDL texture and pages are bilinear, so pictures with point
    // filter stay alone, as large ones do.
    if (std::max(width, height) <= LargestOnPage && picture.filterMode != FilterMode::Point) {
        texels = Frame(texels, width, height);
        place = FindPlace(width + 2, height + 2);
        // Leaves out the doubled border: a picture 100 wide in a place at 0 covers texels 1 to 101
        // of 2048.
        const Vector2 corner(place.area.x + 1, place.area.y + 1), size(width, height);
        picture.partOnDevice = Rect::Between(corner / PageSize, (corner + size) / PageSize);
    } else {
        place.texture = MakeTexture(SDL_TEXTUREACCESS_STATIC, width, height, picture.filterMode);
    }
    const SDL_Rect area{place.area.x, place.area.y, place.area.width, place.area.height};
    SDL_UpdateTexture(place.texture->texture, &area, texels.data(), area.w * 4);
    picture.onDevice = std::move(place.texture);
    picture.pixels = {};
    // The pixels were just given up, so Upload must not send them after this.
    picture.isChanged = false;
}

std::vector<Color32> Device::Read(RenderTexture& drawn) {
    // SDL reads from the current target, so it is set first. After a failure the result still has
    // its full size.
    const DrawingTarget target(&drawn);
    std::vector<Color32> pixels(static_cast<std::size_t>(drawn.width) * drawn.height);
    if (SDL_RenderReadPixels(device.get(), nullptr, SDL_PIXELFORMAT_RGBA32, pixels.data(), drawn.width * 4))
        Log::Error(std::string("What was drawn can't be read: ") + SDL_GetError(), &drawn);
    return pixels;
}
