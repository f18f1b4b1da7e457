#include "engine/draw/icon.h"

#include "engine/draw/font.h"
#include "engine/draw/picture.h"
#include "engine/draw/theme.h"
#include <algorithm>
#include <map>
#include <string>

namespace {

std::string initials(std::string_view name)
{
    std::string result;
    bool starts = true;
    for (const char c : name.substr(name.find_last_of('/') + 1)) {
        const bool letter = (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9');
        if (letter && (starts || (c >= 'A' && c <= 'Z')) && result.size() < 2)
            result += c >= 'a' && c <= 'z' ? char(c - 32) : c;
        starts = !letter;
    }
    return result;
}

Picture draw(std::string_view name, int pixels)
{
    Picture result(pixels, pixels);
    Painter painter(result, float(pixels) / 100);
    painter.box({2, 2, 96, 96}, Theme::button(Theme::ButtonState::Idle));
    TextStyle style;
    style.size = 44;
    style.bold = true;
    style.align = TextAlign::MiddleCenter;
    painter.text(TextLayout(initials(name), {0, 0, 100, 100}, style));
    painter.finish();
    return result;
}

}

const Picture &iconPicture(std::string_view name, int pixels)
{
    static std::map<std::pair<std::string, int>, Picture, std::less<>> icons;
    const auto key = std::pair(std::string(name), std::clamp(pixels, 8, 512));
    const auto known = icons.find(key);
    return known != icons.end() ? known->second : icons.emplace(key, draw(name, key.second)).first->second;
}

void paintIcon(Painter &painter, const Rect &area, std::string_view name, const PictureLook &look)
{
    const float side = std::min(area.w, area.h);
    const Picture &picture = iconPicture(name, int(side * painter.pixelsPerUnit() + 0.5f));
    painter.picture({area.center().x - side / 2, area.center().y - side / 2, side, side}, picture, look);
}
