#pragma once
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/math/Color.h"
#include "engine/math/Rect.h"
#include "engine/objects/Object.h"

struct DeviceTexture;
struct Picture;
class PictureReading;

enum class FilterMode : std::int32_t { Point, Bilinear, Trilinear };
enum class TextureWrapMode : std::int32_t { Repeat, Clamp, Mirror, MirrorOnce };
enum class ColorFormat : std::int32_t { RGBA32, RGB565 };  // the second is coarse, but takes half the memory

template <>
inline constexpr auto EnumerationOf<FilterMode> =
    Enumeration({"Engine", "Engine.FilterMode"}, {{"Point", 0}, {"Bilinear", 1}, {"Trilinear", 2}});
template <>
inline constexpr auto EnumerationOf<TextureWrapMode> = Enumeration(
    {"Engine", "Engine.TextureWrapMode"}, {{"Repeat", 0}, {"Clamp", 1}, {"Mirror", 2}, {"MirrorOnce", 3}});
template <>
inline constexpr auto EnumerationOf<ColorFormat> = Enumeration({"Engine", "Engine.ColorFormat"},
                                                               {{"RGBA32", 0}, {"RGB565", 1}});

class Texture : public Object {
public:
    static void Describe(Description<Texture>& type);

    int GetWidth() const { return width; }
    int GetHeight() const { return height; }

    FilterMode filterMode = FilterMode::Bilinear;
    TextureWrapMode wrapModeU = TextureWrapMode::Clamp, wrapModeV = TextureWrapMode::Clamp,
                    wrapModeW = TextureWrapMode::Clamp;
    int anisoLevel = 1;
    bool hasMipmaps = false;

protected:
    friend class Device;

    int width = 0, height = 0;
    ColorFormat format = ColorFormat::RGBA32;
    bool isChanged = false;                   // since it was last drawn
    std::shared_ptr<DeviceTexture> onDevice;  // none until it is drawn
    Rect partOnDevice{0, 0, 1, 1};            // shares: small pictures lie there side by side
};

// What a camera draws into instead of the screen.
class RenderTexture : public Texture {
public:
    static void Describe(Description<RenderTexture>& type) { type.Extends<Texture>(); }
    static RenderTexture* Make(int width, int height, ColorFormat format = ColorFormat::RGBA32);
};

// A picture. Its rows go from the bottom up, as everything in the world does. What was made at run time stays
// in memory, for a graphics device can be lost. What came from a file is read when it is needed, and memory
// holds it no longer than that.
class Texture2D final : public Texture {
public:
    static void Describe(Description<Texture2D>& type) { type.Extends<Texture>(); }
    static Texture2D* Make(int width, int height, Color32 fill = {0, 0, 0, 0});

    // Each replaces size and pixels, and throws when it can't.
    void Resize(int newWidth, int newHeight, Color32 fill = {0, 0, 0, 0});
    void LoadFile(const std::string& newFile);  // PNG or SVG
    void Decode(std::span<const std::byte> png);
    void Copy(RenderTexture& drawn);

    std::vector<std::byte> EncodePng() const;

    Color32 GetPixel(int x, int y) const { return GetPixels().at(y * width + x); }
    void SetPixel(int x, int y, Color32 color) { GetPixels()[y * width + x] = color; }
    const std::vector<Color32>& GetPixels() const;
    std::span<Color32> GetPixels();  // to be written to: the next drawing shows them

    std::vector<Color32> ReadPixels() const;  // a copy

    bool IsFromFile() const { return !file.empty(); }
    // It may soon be seen: if it is large, a thread reads it while the game goes on. Others take no time.
    void ReadAhead();
    // When the world changes: what is still needed of all that came from files is read again.
    static void ReleaseFiles();

private:
    friend class Device;
    void Take(Picture picture);
    bool IsLarge() const { return width * height > 500'000; }

    std::string file;  // none when the pixels are all that there is
    mutable std::vector<Color32> pixels;
    mutable std::shared_ptr<PictureReading> reading;  // none unless it was begun ahead
};
