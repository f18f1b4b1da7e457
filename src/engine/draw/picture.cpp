/*
 * Keeps pixels in memory of its own or borrows somebody else's, and moves them from and to PNG
 * files. In memory colours are multiplied by their alpha, in a PNG they are not, so
 * finishReading() converts on the way in and save() on the way out. load() and decode() both end
 * in finishReading(), but decode() first drops needless chunks and checks the size. A change of
 * pixels must be followed by touch(), which renews the version and drops the halves that reduced()
 * has kept.
 */
#include "engine/draw/picture.h"

#include "engine/core/log.h"
#include "engine/core/memory.h"
#include "engine/core/outside.h"
#include "engine/draw/pixels.h"
#include <algorithm>
#include <atomic>
#include <optional>
#include <png.h>

Picture::Picture(int width, int height, uint32_t pixel) : width_(width), height_(height)
{
    const size_t size = size_t(width) * height;
    pixels_.reserve(size);
    // Has to stand between the two: after reserve() the address is settled, and assign() then
    // fills that memory without moving it.
    useLargePages(pixels_.data(), size * sizeof pixel);
    pixels_.assign(size, pixel);
    touch();
}

Picture::Picture(int width, int height, uint32_t *pixels) : width_(width), height_(height), lent_(pixels)
{
    touch();
}

void Picture::touch()
{
    // One counter serves the whole program, so the number that one picture draws here isn't drawn
    // again by another.
    static std::atomic<uint64_t> last = 0;
    version_ = ++last;
    half_.reset();
}

const Picture &Picture::reduced(int level) const
{
    if (level <= 0 || width_ < 2 || height_ < 2)
        return *this;
    if (!half_) {
        Picture half(width_ / 2, height_ / 2);
        for (int y = 0; y < half.height_; ++y) {
            // An odd last row or column is left out: of 5 columns, 0 to 3 make the 2 of the half.
            const uint32_t *upper = row(2 * y), *lower = row(2 * y + 1);
            for (int x = 0; x < half.width_; ++x)
                half.row(y)[x] = mix(mix(upper[2 * x], upper[2 * x + 1], 128, 128),
                                     mix(lower[2 * x], lower[2 * x + 1], 128, 128), 128, 128);
        }
        half_ = std::make_shared<const Picture>(std::move(half));
    }
    return half_->reduced(level - 1);
}

// Reads the pixels of a PNG whose head was read; none when it can't be read to its end.
static std::optional<Picture> finishReading(png_image &image)
{
    image.format = PNG_FORMAT_BGRA;
    Picture picture(int(image.width), int(image.height));
    if (!png_image_finish_read(&image, nullptr, picture.row(0), 0, nullptr))
        return {};
    for (uint32_t &pixel : std::span(picture.row(0), picture.row(picture.height())))
        pixel = toPixel(Color::hex(pixel & 0xFFFFFF, uint8_t(pixel >> 24)));
    return picture;
}

std::shared_ptr<const Picture> Picture::load(const std::string &path)
{
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    if (png_image_begin_read_from_file(&image, path.c_str()))
        if (auto picture = finishReading(image))
            return std::make_shared<const Picture>(std::move(*picture));
    Log::error("Picture can't be read: " + path +
               (image.message[0] ? std::string(": ") + image.message : ""));
    return std::make_shared<const Picture>(broken());
}

// What the pixels need. Texts and colour profiles may unpack to a thousand times their size.
static std::string bareChunks(std::string_view png)
{
    constexpr size_t signature = 8, frame = 12; // a chunk's length, name and checksum
    std::string bare(png.substr(0, signature));
    png.remove_prefix(bare.size());
    while (png.size() >= frame) {
        size_t length = 0;
        for (const char byte : png.substr(0, 4))
            length = length << 8 | uint8_t(byte);
        // substr() stops at the end of the data, so a length that claims too much yields a shorter
        // chunk. The frame is counted in, so each round moves on by at least 12 bytes.
        const std::string_view chunk = png.substr(0, length + frame), name = png.substr(4, 4);
        if (name == "IHDR" || name == "PLTE" || name == "tRNS" || name == "IDAT" || name == "IEND")
            bare += chunk;
        png.remove_prefix(chunk.size());
    }
    return bare;
}

std::shared_ptr<const Picture> Picture::decode(std::string_view png)
{
    struct Counted {
        // Lives as long as the picture: both are in one block, and the pointer returned at the end
        // shares its ownership.
        Outside::Share share;
        Picture picture;
    };
    const auto counted = std::make_shared<Counted>();
    const std::string bare = bareChunks(png);
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&image, bare.data(), bare.size()))
        return nullptr;
    const size_t pixels = size_t(image.width) * image.height;
    // Has to come before finishReading(), which allocates width times height pixels on the word of
    // the head alone.
    if (pixels > Outside::picture || !counted->share.grow(pixels * sizeof(uint32_t))) {
        png_image_free(&image);
        Log::warning("a picture from outside is too large: " + std::to_string(image.width) + " x " +
                     std::to_string(image.height));
        return nullptr;
    }
    auto picture = finishReading(image);
    if (!picture)
        return nullptr;
    counted->picture = std::move(*picture);
    return {counted, &counted->picture};
}

// Large squares in magenta and black: nobody takes them for a part of the game.
Picture Picture::broken()
{
    constexpr int Size = 64, Square = 16;
    Picture mark(Size, Size);
    for (int y = 0; y < Size; ++y)
        for (int x = 0; x < Size; ++x)
            mark.row(y)[x] = (x / Square + y / Square) % 2 ? 0xFFE030C0 : 0xFF181018;
    return mark;
}

bool Picture::save(const std::string &path) const
{
    std::vector<uint32_t> plain(row(0), row(height_));
    for (uint32_t &pixel : plain) {
        const uint32_t alpha = alphaOf(pixel);
        // Alpha 0 can't be divided by, and at 255 both forms are the same.
        if (alpha == 0 || alpha == 255)
            continue;
        // Divides the alpha out again: 64 at alpha 128 gives 64 * 255 / 128 = 127. A channel above
        // its alpha would pass 255 and spill into its neighbour, hence the limit.
        const auto part = [&](int shift) {
            return std::min((pixel >> shift & 255) * 255 / alpha, 255u) << shift;
        };
        pixel = alpha << 24 | part(16) | part(8) | part(0);
    }
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = uint32_t(width_);
    image.height = uint32_t(height_);
    image.format = PNG_FORMAT_BGRA;
    image.flags = PNG_IMAGE_FLAG_FAST;
    if (png_image_write_to_file(&image, path.c_str(), 0, plain.data(), 0, nullptr))
        return true;
    Log::error("Picture can't be written: " + path + ": " + image.message);
    return false;
}
