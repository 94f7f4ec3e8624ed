/*
 * Makes textures and keeps a picture in one of two ways: with its pixels in memory, or known by
 * file name and size and read when needed. New contents arrive through Take, which drops the old
 * file name, the reading begun ahead and the device copy. ReadPixels hands pixels out without
 * keeping them; GetPixels keeps them until ReleaseFiles empties what a file can give back.
 */
#include "engine/drawing/Texture2D.h"

#include <utility>

#include "engine/Log.h"
#include "engine/drawing/Device.h"
#include "engine/drawing/Drawing.h"
#include "engine/drawing/PictureReading.h"

namespace {
std::vector<Ref<Texture2D>> fromFiles;
}

void Texture::Describe(Description<Texture>& type) {
    type.Extends<Object>()
        .SceneOnly("filterMode", &Texture::filterMode)
        .SceneOnly("wrapModeU", &Texture::wrapModeU)
        .SceneOnly("wrapModeV", &Texture::wrapModeV);
}

RenderTexture* RenderTexture::Make(int width, int height, ColorFormat format) {
    RenderTexture* texture = New<RenderTexture>();
    texture->width = width;
    texture->height = height;
    texture->format = format;
    return texture;
}

Texture2D* Texture2D::Make(int width, int height, Color32 fill) {
    Texture2D* texture = New<Texture2D>();
    texture->Resize(width, height, fill);
    return texture;
}

void Texture2D::Resize(int newWidth, int newHeight, Color32 fill) {
    Take(Picture::Make({newWidth, newHeight}, fill));
}

void Texture2D::Take(Picture picture) {
    pixels = std::move(picture.texels);
    width = picture.size.x;
    height = picture.size.y;
    file.clear();
    reading.reset();
    onDevice.reset();
}

void Texture2D::LoadFile(const std::string& newFile) {
    const std::optional<Vector2Int> size = PictureFile::GetPreparedSize(newFile);
    // With a prepared size no pixels are read here: they stay empty until ReadPixels opens the
    // file.
    Take(size ? Picture{*size, {}} : PictureFile::Read(newFile));
    // Set after Take, which clears the name.
    file = newFile;
    fromFiles.emplace_back(this);
}

void Texture2D::Decode(std::span<const std::byte> png) { Take(PictureFile::DecodePng(png)); }

void Texture2D::Copy(RenderTexture& drawn) {
    std::vector<Color32> read = Device::Read(drawn);
    Resize(drawn.GetWidth(), drawn.GetHeight());
    pixels = std::move(read);
    for (Color32& p : pixels) {  // what is drawn over nothing comes out darkened by its own transparency
        auto brightened = [&](int part) {
            // Part 64 at alpha 128 becomes 64 * 255 / 128 = 127. The cap is for a part greater
            // than its alpha.
            return static_cast<std::uint8_t>(std::min(255, part * 255 / p.a));
        };
        if (p.a > 0 && p.a < 255) p = {brightened(p.r), brightened(p.g), brightened(p.b), p.a};
    }
}

std::vector<std::byte> Texture2D::EncodePng() const {
    return PictureFile::EncodePng({{width, height}, ReadPixels()});
}

const std::vector<Color32>& Texture2D::GetPixels() const {
    if (pixels.empty() && IsFromFile()) pixels = ReadPixels();
    return pixels;
}

std::span<Color32> Texture2D::GetPixels() {
    // The const overload fetches the pixels while the file name is still known. Without as_const
    // this would call itself.
    std::as_const(*this).GetPixels();
    if (IsFromFile()) onDevice.reset();  // it is no longer what others find in the file
    file.clear();
    isChanged = true;
    return pixels;
}

void Texture2D::ReadAhead() {
    if (IsLarge() && Drawing::IsOpen() && IsFromFile() && pixels.empty() && !onDevice && !reading)
        reading = PictureReading::Begin(file);
}

std::vector<Color32> Texture2D::ReadPixels() const {
    if (!IsFromFile() || !pixels.empty()) return pixels;
    // What was read ahead serves one call; the next reads the file again.
    const std::shared_ptr<PictureReading> begun = std::exchange(reading, nullptr);
    Picture picture = begun ? begun->Take() : PictureFile::Read(file);
    if (picture.size != Vector2Int{width, height}) throw std::runtime_error(file + " changed its size");
    return std::move(picture.texels);
}

void Texture2D::ReleaseFiles() {
    // Pixels that were written to have no file to come back from, so their texture leaves the list
    // before the others are emptied.
    std::erase_if(fromFiles, [](Texture2D* texture) { return !texture || !texture->IsFromFile(); });
    for (Texture2D* texture : fromFiles) {
        texture->pixels = {};
        texture->reading.reset();
        texture->onDevice.reset();
    }
}
