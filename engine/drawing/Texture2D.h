#pragma once
#include <memory>
#include <span>

#include "engine/objects/Object.h"

struct DeviceTexture;

enum class FilterMode : std::int32_t { Point, Bilinear, Trilinear };
enum class TextureWrapMode : std::int32_t { Repeat, Clamp, Mirror, MirrorOnce };

template <>
inline constexpr auto EnumerationOf<FilterMode> =
    Enumeration({"Engine", "Engine.FilterMode"}, {{"Point", 0}, {"Bilinear", 1}, {"Trilinear", 2}});
template <>
inline constexpr auto EnumerationOf<TextureWrapMode> = Enumeration(
    {"Engine", "Engine.TextureWrapMode"}, {{"Repeat", 0}, {"Clamp", 1}, {"Mirror", 2}, {"MirrorOnce", 3}});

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
    bool isChanged = false;                   // since it was last drawn
    std::shared_ptr<DeviceTexture> onDevice;  // none until it is first drawn
};

// What a camera draws into instead of the screen.
class RenderTexture : public Texture {
public:
    static void Describe(Description<RenderTexture>& type) { type.Extends<Texture>(); }
    static RenderTexture* Make(int width, int height);
};

// A picture. Its pixels stay in memory, whether there is a screen or not, until they are released.
// Rows go from the bottom up, as everything in the world does.
class Texture2D : public Texture {
public:
    static constexpr int MaxSize = 8192;  // texels along a side
    static constexpr int SvgDetail = 2;   // texels for each of an SVG's own: fine screens show them too

    static void Describe(Description<Texture2D>& type) { type.Extends<Texture>(); }
    static Texture2D* Make(int width, int height, Color32 fill = {0, 0, 0, 0});

    // Each replaces size and pixels, and throws when it can't.
    void Resize(int newWidth, int newHeight, Color32 fill = {0, 0, 0, 0});
    void LoadFile(const std::string& file);  // PNG or SVG
    void Decode(std::span<const std::byte> image);
    void Copy(RenderTexture& drawn);

    std::vector<std::byte> EncodePng() const;

    Color32 GetPixel(int x, int y) const { return pixels.at(y * width + x); }
    void SetPixel(int x, int y, Color32 color) { GetPixels()[y * width + x] = color; }
    const std::vector<Color32>& GetPixels() const { return pixels; }
    std::span<Color32> GetPixels();  // to be written to: the next drawing shows them

    std::vector<Color32> ReadPixels() const;  // a copy, also when they were released
    bool IsReadable() const { return !pixels.empty(); }
    void ReleasePixels();  // from now on only the graphics device has them

private:
    std::vector<Color32> pixels;
};
