#pragma once
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "engine/math/Color.h"
#include "engine/math/Vectors.h"

// The texels of a picture. Its rows go from the bottom up, as everything in the world does.
struct Picture {
    static constexpr int MaxSize = 8192;                                // texels along a side
    static Picture Make(Vector2Int size, Color32 fill = {0, 0, 0, 0});  // throws when it is larger

    Vector2Int size;
    std::vector<Color32> texels;
};

// Pictures as people make them: SVG or PNG. To draw an SVG takes long, so the build prepares all that lie in
// assets/: it draws them into files that are read hundreds of times as fast. What is not prepared, or changed
// since, is drawn when it is asked for.
class PictureFile {
public:
    static constexpr int SvgDetail = 2;  // texels for each of an SVG's own: fine screens show them too

    // They throw when they can't.
    static Picture Read(const std::string& file);
    static Picture DecodePng(std::span<const std::byte> image);
    static std::vector<std::byte> EncodePng(const Picture& picture);
    static void Prepare(const std::string& file, const std::string& prepared);

    static std::optional<Vector2Int> GetPreparedSize(const std::string& file);  // none: it has to be drawn
};
