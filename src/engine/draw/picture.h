#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// Pixels as 0xAARRGGBB, colours already multiplied by their alpha, the top row first.
class Picture {
public:
    Picture() = default;
    Picture(int width, int height, uint32_t pixel = 0);
    // Pixels that somebody else keeps.
    Picture(int width, int height, uint32_t *pixels);

    int width() const { return width_; }
    int height() const { return height_; }
    uint32_t *row(int y) { return const_cast<uint32_t *>(std::as_const(*this).row(y)); }
    const uint32_t *row(int y) const { return (lent_ ? lent_ : pixels_.data()) + size_t(y) * width_; }

    // A painter tells by its version whether a picture has changed since the frame before:
    // who writes pixels calls touch() afterwards.
    uint64_t version() const { return version_; }
    void touch();

    // Halved `level` times, for drawing it small without flicker. Made on first use.
    const Picture &reduced(int level) const;

    // Reads a PNG. A missing or broken file is named in the log and gives the mark of broken pictures.
    static std::shared_ptr<const Picture> load(const std::string &path);
    // The same of bytes that come from outside; none when they are something else.
    static std::shared_ptr<const Picture> decode(std::string_view png);
    static Picture broken();
    bool save(const std::string &path) const;

private:
    int width_ = 0, height_ = 0;
    uint64_t version_ = 0;
    std::vector<uint32_t> pixels_;
    uint32_t *lent_ = nullptr;
    mutable std::shared_ptr<const Picture> half_;
};
