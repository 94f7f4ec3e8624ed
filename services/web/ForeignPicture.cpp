#include "services/web/ForeignPicture.h"

#include <turbojpeg.h>

#include <memory>
#include <stdexcept>

namespace {

constexpr std::string_view PngStart("\x89PNG\r\n\x1a\n\0\0\0\rIHDR", 16), JpegStart("\xff\xd8\xff");

// Before any memory is taken for it.
void CheckSize(Vector2Int size) {
    auto isSide = [](int length) { return length > 0 && length <= ForeignPicture::LongestSide; };
    if (!isSide(size.x) || !isSide(size.y)) throw std::runtime_error("The picture is too large");
}

int ReadNumber(std::string_view bytes) {
    std::uint32_t number = 0;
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
    check(tjDecompress2(decoder.get(), data, bytes.size(),
                        reinterpret_cast<unsigned char*>(picture.texels.data()), 0, size.x, size.y, TJPF_RGBA,
                        TJFLAG_BOTTOMUP | TJFLAG_LIMITSCANS));
    return picture;
}

}  // namespace

Picture ForeignPicture::Decode(std::string_view bytes) {
    if (bytes.size() > MostBytes) throw std::runtime_error("The picture has too many bytes");
    if (bytes.starts_with(JpegStart)) return DecodeJpeg(bytes);
    if (!bytes.starts_with(PngStart) || bytes.size() < 24)
        throw std::runtime_error("This is neither a PNG nor a JPEG");
    CheckSize({ReadNumber(bytes.substr(16, 4)), ReadNumber(bytes.substr(20, 4))});
    return PictureFile::DecodePng(std::as_bytes(std::span(bytes)));
}
