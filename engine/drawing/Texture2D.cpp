#include "engine/drawing/Texture2D.h"

#include <SDL_image.h>
#include <png.h>

#include <fstream>
#include <stdexcept>

#include "engine/drawing/Device.h"

using Surface = std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)>;

// With a width of 0 as large as the file says.
static Surface DrawSvg(const std::string& file, int width) {
    std::unique_ptr<SDL_RWops, int (*)(SDL_RWops*)> stream(SDL_RWFromFile(file.c_str(), "rb"), SDL_RWclose);
    Surface drawn(stream ? IMG_LoadSizedSVG_RW(stream.get(), width, 0) : nullptr, SDL_FreeSurface);
    if (!drawn) throw std::runtime_error(file + ": " + IMG_GetError());
    return drawn;
}

void Texture::Describe(Description<Texture>& type) {
    type.Extends<Object>()
        .SceneOnly("filterMode", &Texture::filterMode)
        .SceneOnly("wrapModeU", &Texture::wrapModeU)
        .SceneOnly("wrapModeV", &Texture::wrapModeV);
}

RenderTexture* RenderTexture::Make(int width, int height) {
    RenderTexture* texture = New<RenderTexture>();
    texture->width = width;
    texture->height = height;
    return texture;
}

Texture2D* Texture2D::Make(int width, int height, Color32 fill) {
    Texture2D* texture = New<Texture2D>();
    texture->Resize(width, height, fill);
    return texture;
}

void Texture2D::Resize(int newWidth, int newHeight, Color32 fill) {
    if (newWidth < 1 || newHeight < 1 || newWidth > MaxSize || newHeight > MaxSize)
        throw std::runtime_error("a picture can't be " + std::to_string(newWidth) + " x " +
                                 std::to_string(newHeight) + " texels large");
    pixels.assign(static_cast<std::size_t>(newWidth) * newHeight, fill);
    width = newWidth;
    height = newHeight;
    onDevice.reset();
}

void Texture2D::LoadFile(const std::string& file) {
    if (file.ends_with(".svg")) {
        Surface drawn = DrawSvg(file, DrawSvg(file, 0)->w * SvgDetail);
        Resize(drawn->w, drawn->h);
        for (int y = 0; y < height; ++y)  // SDL's rows go downwards
            SDL_ConvertPixels(width, 1, drawn->format->format,
                              static_cast<char*>(drawn->pixels) + y * drawn->pitch, drawn->pitch,
                              SDL_PIXELFORMAT_RGBA32, &pixels[(height - 1 - y) * width], width * 4);
        return;
    }
    std::ifstream stream(file, std::ios::binary);
    std::string bytes(std::istreambuf_iterator<char>(stream), {});
    if (!stream) throw std::runtime_error(file + " can't be read");
    Decode(std::as_bytes(std::span(bytes)));
}

void Texture2D::Decode(std::span<const std::byte> image) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    std::unique_ptr<png_image, void (*)(png_image*)> freed(&png, png_image_free);
    if (!png_image_begin_read_from_memory(&png, image.data(), image.size()))
        throw std::runtime_error(std::string("not a PNG: ") + png.message);
    if (png.width > MaxSize || png.height > MaxSize) throw std::runtime_error("the PNG is too large");
    png.format = PNG_FORMAT_RGBA;
    std::vector<Color32> read(static_cast<std::size_t>(png.width) * png.height);
    // The negative stride puts the last row first.
    if (!png_image_finish_read(&png, nullptr, read.data(), -static_cast<int>(png.width * 4), nullptr))
        throw std::runtime_error(std::string("a broken PNG: ") + png.message);
    pixels = std::move(read);
    width = static_cast<int>(png.width);
    height = static_cast<int>(png.height);
    onDevice.reset();
}

void Texture2D::Copy(RenderTexture& drawn) {
    std::vector<Color32> read = Device::Read(drawn);
    Resize(drawn.GetWidth(), drawn.GetHeight());
    pixels = std::move(read);
    for (Color32& p : pixels) {  // what is drawn over nothing comes out darkened by its own transparency
        auto brightened = [&](int part) {
            return static_cast<std::uint8_t>(std::min(255, part * 255 / p.a));
        };
        if (p.a > 0 && p.a < 255) p = {brightened(p.r), brightened(p.g), brightened(p.b), p.a};
    }
}

std::vector<std::byte> Texture2D::EncodePng() const {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = static_cast<png_uint_32>(width);
    png.height = static_cast<png_uint_32>(height);
    png.format = PNG_FORMAT_RGBA;
    png.flags = PNG_IMAGE_FLAG_FAST;
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(png);
    std::vector<std::byte> bytes(size);
    if (!png_image_write_to_memory(&png, bytes.data(), &size, 0, ReadPixels().data(), -width * 4, nullptr))
        throw std::runtime_error(std::string("no PNG could be made: ") + png.message);
    bytes.resize(size);
    return bytes;
}

std::vector<Color32> Texture2D::ReadPixels() const {
    return IsReadable() ? pixels : Device::Read(const_cast<Texture2D&>(*this));
}

std::span<Color32> Texture2D::GetPixels() {
    isChanged = true;
    return pixels;
}

void Texture2D::ReleasePixels() {
    Device::Upload(*this);
    pixels = {};
}
