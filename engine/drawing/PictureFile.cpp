/*
 * Reads pictures into texels whose rows go from the bottom up, and writes them as PNG or in a
 * prepared form. A prepared file is the size as raw bytes followed by one zstd frame of RGBA
 * texels. Read takes it when it is no older than the picture and passes the checks in ReadSize,
 * and otherwise lets Draw decode the SVG or PNG. Prepare writes what OpenPrepared, ReadSize and
 * Read expect, so a change of the layout has to be made in all of them.
 */
#include "engine/drawing/PictureFile.h"

#include <SDL_image.h>
#include <png.h>
#include <zstd.h>

#include <filesystem>
#include <fstream>
#include <memory>
#include <stdexcept>

namespace {

constexpr int CompressionLevel = 5;  // higher ones take ten times as long and save little

bool IsSide(int length) { return length > 0 && length <= Picture::MaxSize; }

using Surface = std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)>;

std::string ReadAll(std::ifstream stream, const std::string& file) {
    std::string bytes(std::istreambuf_iterator<char>(stream), {});
    // The iterators leave the stream's state alone; what shows here is that the file could not be
    // opened.
    if (!stream) throw std::runtime_error(file + " can't be read");
    return bytes;
}

// With a width of 0 as large as the file says.
Surface DrawSvg(const std::string& file, int width) {
    std::unique_ptr<SDL_RWops, int (*)(SDL_RWops*)> stream(SDL_RWFromFile(file.c_str(), "rb"), SDL_RWclose);
    // A height of 0 lets SDL_image work it out from the width, so the proportions stay.
    Surface drawn(stream ? IMG_LoadSizedSVG_RW(stream.get(), width, 0) : nullptr, SDL_FreeSurface);
    if (!drawn) throw std::runtime_error(file + ": " + IMG_GetError());
    return drawn;
}

Picture DrawSvg(const std::string& file) {
    // Drawn twice: first to learn its own width, then at SvgDetail times that. One that is 100
    // wide becomes 200 texels wide.
    Surface drawn = DrawSvg(file, DrawSvg(file, 0)->w * PictureFile::SvgDetail);
    Picture picture = Picture::Make({drawn->w, drawn->h});
    // Row by row, because the rows swap ends and the pitch may be more than a row's texels take.
    // Of 3 rows, row 0 lands in row 2.
    for (int y = 0; y < drawn->h; ++y)  // SDL's rows go downwards
        SDL_ConvertPixels(drawn->w, 1, drawn->format->format,
                          static_cast<char*>(drawn->pixels) + y * drawn->pitch, drawn->pitch,
                          SDL_PIXELFORMAT_RGBA32, &picture.texels[(drawn->h - 1 - y) * drawn->w],
                          drawn->w * 4);
    return picture;
}

Picture Draw(const std::string& file) {
    // The ending is compared as it is written, and whatever does not end in .svg has to be a PNG.
    if (file.ends_with(".svg")) return DrawSvg(file);
    const std::string png = ReadAll(std::ifstream(file, std::ios::binary), file);
    return PictureFile::DecodePng(std::as_bytes(std::span(png)));
}

// It begins with the picture's size. Not open when there is none, or the picture changed since.
std::ifstream OpenPrepared(const std::string& file) {
    // Prepare writes wherever it is told to, so its caller has to use this same path for the file
    // to be found here.
    const std::string prepared = "build/pictures/" + file;
    std::error_code isMissing;
    const auto made = std::filesystem::last_write_time(prepared, isMissing);
    // Equal times count as up to date. When a prepared file exists but the picture itself does
    // not, the second call throws.
    if (isMissing || made < std::filesystem::last_write_time(file)) return {};
    return std::ifstream(prepared, std::ios::binary);
}

// None when it is damaged: what follows the size knows how many texels it holds.
std::optional<Vector2Int> ReadSize(std::ifstream& prepared) {
    Vector2Int size;
    std::array<char, 18> packed;  // as much as tells it
    if (!prepared.is_open() || !prepared.read(reinterpret_cast<char*>(&size), sizeof(size)) ||
        !prepared.read(packed.data(), packed.size()))
        return {};
    const auto texels = static_cast<std::uint64_t>(size.x) * static_cast<std::uint64_t>(size.y);
    // For 512 x 256 the frame has to announce 524288 bytes. The values with which zstd reports an
    // error or an unknown size are far larger than a picture can be, so they fail here as well.
    if (!IsSide(size.x) || !IsSide(size.y) ||
        ZSTD_getFrameContentSize(packed.data(), packed.size()) != texels * sizeof(Color32))
        return {};
    // Back to just behind the size, so that ReadAll gets the frame from its beginning.
    prepared.seekg(sizeof(size));
    return size;
}

}  // namespace

Picture Picture::Make(Vector2Int size, Color32 fill) {
    // Tested before memory is taken: the largest picture, 8192 x 8192, needs 256 MiB.
    if (!IsSide(size.x) || !IsSide(size.y))
        throw std::runtime_error("a picture can't be " + std::to_string(size.x) + " x " +
                                 std::to_string(size.y) + " texels large");
    return {size, std::vector<Color32>(static_cast<std::size_t>(size.x) * size.y, fill)};
}

std::optional<Vector2Int> PictureFile::GetPreparedSize(const std::string& file) {
    std::ifstream prepared = OpenPrepared(file);
    return ReadSize(prepared);
}

Picture PictureFile::Read(const std::string& file) {
    std::ifstream prepared = OpenPrepared(file);
    const std::optional<Vector2Int> size = ReadSize(prepared);
    if (!size) return Draw(file);
    Picture picture = Picture::Make(*size);
    const std::string packed = ReadAll(std::move(prepared), file);
    const std::size_t bytes = picture.texels.size() * sizeof(Color32);
    // An error code of zstd is a huge number, so this one comparison finds both a failure and too
    // few bytes. The half-filled picture is dropped and drawn anew.
    if (ZSTD_decompress(picture.texels.data(), bytes, packed.data(), packed.size()) != bytes)
        return Draw(file);
    return picture;
}

void PictureFile::Prepare(const std::string& file, const std::string& prepared) {
    // Draw and not Read, which could return the very file that is to be replaced.
    const Picture picture = Draw(file);
    const std::size_t bytes = picture.texels.size() * sizeof(Color32);
    // Room for the worst case, so the compressor can't run out of it; afterwards the string is cut
    // to what was used.
    std::string packed(ZSTD_compressBound(bytes), '\0');
    packed.resize(
        ZSTD_compress(packed.data(), packed.size(), picture.texels.data(), bytes, CompressionLevel));
    std::filesystem::create_directories(std::filesystem::path(prepared).parent_path());
    std::ofstream stream(prepared, std::ios::binary);
    stream.write(reinterpret_cast<const char*>(&picture.size), sizeof(picture.size)) << packed;
    // Closing writes out what is still buffered, so a disk that is full shows in the test below.
    stream.close();
    if (!stream) throw std::runtime_error(prepared + " can't be written");
}

Picture PictureFile::DecodePng(std::span<const std::byte> image) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    // Frees what libpng holds on each way out, also when Make throws because of the size.
    std::unique_ptr<png_image, void (*)(png_image*)> freed(&png, png_image_free);
    if (!png_image_begin_read_from_memory(&png, image.data(), image.size()))
        throw std::runtime_error(std::string("not a PNG: ") + png.message);
    Picture picture = Picture::Make({static_cast<int>(png.width), static_cast<int>(png.height)});
    // Set between the two calls: the first fills in the file's own format, the second converts to
    // the one asked for here.
    png.format = PNG_FORMAT_RGBA;
    // The negative stride puts the last row first.
    if (!png_image_finish_read(&png, nullptr, picture.texels.data(), -picture.size.x * 4, nullptr))
        throw std::runtime_error(std::string("a broken PNG: ") + png.message);
    return picture;
}

std::vector<std::byte> PictureFile::EncodePng(const Picture& picture) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = static_cast<png_uint_32>(picture.size.x);
    png.height = static_cast<png_uint_32>(picture.size.y);
    png.format = PNG_FORMAT_RGBA;
    png.flags = PNG_IMAGE_FLAG_FAST;
    // An upper bound. The writer puts the true length into size, and the bytes are cut to it.
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(png);
    std::vector<std::byte> bytes(size);
    if (!png_image_write_to_memory(&png, bytes.data(), &size, 0, picture.texels.data(), -picture.size.x * 4,
                                   nullptr))
        throw std::runtime_error(std::string("no PNG could be made: ") + png.message);
    bytes.resize(size);
    return bytes;
}
