#include "engine/screen/screen.h"

#include <algorithm>
#include <utility>

Screen::Screen(int width, int height) : painter_(picture_)
{
    resize(width, height);
}

void Screen::resize(int width, int height)
{
    paintOn(Picture(std::max(width, 1), std::max(height, 1), 0xFF000000));
}

void Screen::paintOn(Picture picture)
{
    picture_ = std::move(picture);
    ++pictures_;
    const Vec2 pixels{float(picture_.width()), float(picture_.height())};
    const float scale = std::min(pixels.x / ReferenceSize.x, pixels.y / ReferenceSize.y);
    size_ = pixels / scale;
    painter_.resize(scale);
}

std::vector<InputEvent> Screen::takeInput()
{
    readInput();
    return std::exchange(input_, {});
}

Vec2 Screen::toCanvas(Vec2 pixel) const
{
    const float scale = float(picture_.width()) / size_.x;
    return {pixel.x / scale, size_.y - pixel.y / scale};
}
