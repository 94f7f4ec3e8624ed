/*
 * Decodes a PNG or JPEG and, when it is larger than it will be shown, shrinks it by averaging
 * areas. Decode calls DecodeWhole, which tells the format by the first bytes and checks the sides
 * named in the header before the texels get any memory. Failures on the way are thrown.
 */
#include "services/web/ForeignPicture.h"

#include <turbojpeg.h>

#include <memory>
#include <stdexcept>

#include "engine/math/Rect.h"

namespace {

constexpr std::string_view PngStart("\x89PNG\r\n\x1a\n\0\0\0\rIHDR", 16), JpegStart("\xff\xd8\xff");

// Before any memory is taken for it.
void CheckSize(Vector2Int size) {
    // A PNG side with its top bit set turns negative in ReadNumber, and is refused here as zero
    // is.
    auto isSide = [](int length) { return length > 0 && length <= ForeignPicture::LongestSide; };
    if (!isSide(size.x) || !isSide(size.y)) throw std::runtime_error("The picture is too large");
}

int ReadNumber(std::string_view bytes) {
    std::uint32_t number = 0;
    // The highest byte comes first: 0, 0, 1, 44 give 1 * 256 + 44 = 300. A signed char could spill
    // its sign into the upper bits.
    for (unsigned char byte : bytes) number = number << 8 | byte;
    return static_cast<int>(number);
}

Picture DecodeJpeg(std::string_view bytes) {
    const std::unique_ptr<void, int (*)(tjhandle)> decoder(tjInitDecompress(), tjDestroy);
    const auto* data = reinterpret_cast<const unsigned char*>(bytes.data());
    const auto check = [&](int result) {
        if (result != 0)
            throw std::runtime_error(std::string("a broken JPEG: ") + tjGetErrorStr2(decoder.get()));
    };
    Vector2Int size;
    int subsampling = 0, colors = 0;
    check(tjDecompressHeader3(decoder.get(), data, bytes.size(), &size.x, &size.y, &subsampling, &colors));
    CheckSize(size);
    Picture picture = Picture::Make(size);
    // A pitch of 0 means rows without padding, and the bottom row comes first in memory. The limit
    // on scans stops a small progressive file that would take very long to decode.
    check(tjDecompress2(decoder.get(), data, bytes.size(),
                        reinterpret_cast<unsigned char*>(picture.texels.data()), 0, size.x, size.y, TJPF_RGBA,
                        TJFLAG_BOTTOMUP | TJFLAG_LIMITSCANS));
    return picture;
}

Picture DecodeWhole(std::string_view bytes) {
    if (bytes.size() > ForeignPicture::MostBytes) throw std::runtime_error("The picture has too many bytes");
    if (bytes.starts_with(JpegStart)) return DecodeJpeg(bytes);
    // The start takes 16 bytes, width and height 4 each: 24 must be there before they are read.
    if (!bytes.starts_with(PngStart) || bytes.size() < 24)
        throw std::runtime_error("This is neither a PNG nor a JPEG");
    CheckSize({ReadNumber(bytes.substr(16, 4)), ReadNumber(bytes.substr(20, 4))});
    return PictureFile::DecodePng(std::as_bytes(std::span(bytes)));
}

// The mean of what a rectangle of texels shows. Those that are clear have no say about its colour.
Color GetMean(const Picture& picture, const Rect& part) {
    Color sum;
    const Vector2 end{std::min<float>(part.x + part.width, picture.size.x),
                      std::min<float>(part.y + part.height, picture.size.y)};
    for (int y = static_cast<int>(part.y); y < end.y; ++y) {
        const float height = std::min(y + 1.f, end.y) - std::max<float>(y, part.y);
        for (int x = static_cast<int>(part.x); x < end.x; ++x) {
            // How much of the texel lies in the part: between 1.5 and 3, texel 1 counts half and
            // texel 2 fully.
            const float width = std::min(x + 1.f, end.x) - std::max<float>(x, part.x);
            const Color texel = picture.texels[y * picture.size.x + x];
            const float share = texel.a * width * height;
            sum = {sum.r + texel.r * share, sum.g + texel.g * share, sum.b + texel.b * share, sum.a + share};
        }
    }
    // Colours are divided by the summed alpha, alpha by the area: an opaque red texel beside a
    // clear one gives full red at alpha 0.5. Where all are clear, there is nothing to divide by.
    if (sum.a == 0) return sum;
    return {sum.r / sum.a, sum.g / sum.a, sum.b / sum.a, sum.a / (part.width * part.height)};
}

Picture Shrink(const Picture& large, Vector2Int size) {
    Picture small = Picture::Make(size);
    const Vector2 step(static_cast<float>(large.size.x) / size.x, static_cast<float>(large.size.y) / size.y);
    for (int y = 0; y < size.y; ++y)
        for (int x = 0; x < size.x; ++x)
            small.texels[y * size.x + x] = GetMean(large, {x * step.x, y * step.y, step.x, step.y});
    return small;
}

}  // namespace

Picture ForeignPicture::Decode(std::string_view bytes, std::optional<Vector2Int> shown) {
    Picture picture = DecodeWhole(bytes);
    if (!shown || (picture.size.x <= shown->x && picture.size.y <= shown->y)) return picture;
    // Each side is limited on its own: 1000 by 100, shown at 500 by 500, becomes 500 by 100.
    return Shrink(picture, {std::min(picture.size.x, shown->x), std::min(picture.size.y, shown->y)});
}
