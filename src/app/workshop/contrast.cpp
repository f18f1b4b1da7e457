#include "app/workshop/contrast.h"
#include "engine/screen/screen.h"
#include "engine/stage/stage.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_routes.h"
#include "engine/ui/text.h"

#include <array>
#include <cmath>
#include <fmt/format.h>
#include <map>

namespace {

constexpr float LeastContrast = 4.5f, LeastOfLarge = 3;

// How bright a pixel is to the eye, from 0 to 1.
float light(uint32_t pixel)
{
    static const auto linear = [] {
        std::array<float, 256> values{};
        for (size_t i = 0; i < values.size(); ++i)
            values[i] = std::pow(float(i) / 255, 2.2f);
        return values;
    }();
    return 0.2126f * linear[pixel >> 16 & 255] + 0.7152f * linear[pixel >> 8 & 255] +
           0.0722f * linear[pixel & 255];
}

float contrastOf(float a, float b)
{
    return (std::max(a, b) + 0.05f) / (std::min(a, b) + 0.05f);
}

// The same screen twice.
struct Drawn {
    const Picture &whole, &withoutLetters;
    Vec2 size; // in canvas units

    PixelBox inPixels(const Text &text, const TextCharacter &character) const
    {
        const float scale = float(whole.width()) / size.x;
        const auto toPixels = [&](Vec2 corner) {
            const Vec2 onCanvas(text.object().world()(corner));
            return Vec2{onCanvas.x + size.x / 2, size.y / 2 - onCanvas.y} * scale;
        };
        const Vec2 corner = toPixels(character.corners[0]), opposite = toPixels(character.corners[2]);
        return PixelBox{int(std::min(corner.x, opposite.x)), int(std::min(corner.y, opposite.y)),
                        int(std::max(corner.x, opposite.x)), int(std::max(corner.y, opposite.y))}
            .cut({0, 0, whole.width(), whole.height()});
    }
};

// The letters' edges are blended, so the extremes tell a colour, and its outline when there is one.
struct Ink {
    float lightest = 0, darkest = 1; // where it is lighter than what lies below it, and where it is darker

    void add(float own, float below)
    {
        own > below ? lightest = std::max(lightest, own) : darkest = std::min(darkest, own);
    }
    float contrastTo(float below) const
    {
        return contrastOf(std::max(lightest, below), std::min(darkest, below));
    }
};

struct Letter {
    uint32_t color;
    float below; // how light it is there
};

// The worst quarter of its letters counts. None: nothing of the text can be seen.
std::optional<float> contrastOf(const Text &text, const Drawn &drawn)
{
    std::map<uint32_t, Ink> inks;
    std::vector<Letter> letters;
    for (const TextCharacter &character : text.layout().characters()) {
        if (!character.drawn || (character.code < 0x80 && !std::isalnum(int(character.code))))
            continue;
        const PixelBox area = drawn.inPixels(text, character);
        const Color named = character.color;
        const uint32_t color = uint32_t(named.r) << 16 | uint32_t(named.g) << 8 | named.b;
        float below = 0;
        int count = 0;
        for (int y = area.top; y < area.bottom; ++y)
            for (int x = area.left; x < area.right; ++x)
                if (const uint32_t pixel = drawn.whole.row(y)[x], under = drawn.withoutLetters.row(y)[x];
                    pixel != under) {
                    inks[color].add(light(pixel), light(under));
                    below += light(under), ++count;
                }
        if (count > 5)
            letters.push_back({color, below / float(count)});
    }
    if (letters.empty())
        return {};
    std::vector<float> contrasts;
    for (const Letter &letter : letters)
        contrasts.push_back(inks[letter.color].contrastTo(letter.below));
    std::ranges::sort(contrasts);
    return contrasts[contrasts.size() / 4];
}

// The page that lies over the text: what a press there reaches, or the large thing around that. None: the
// text is part of it.
const Object *pageOver(const Text &text)
{
    const Vec2 size = Canvas::screenSize();
    const Object *upper = EventRoutes::objectAt(text.rect().onCanvas().center());
    for (; upper && !text.object().isBelow(*upper); upper = upper->parent())
        if (const auto rect = upper->get<RectTransform>()) {
            const Rect area = rect->onCanvas();
            if (area.w * area.h > size.x * size.y / 12)
                return upper;
        }
    return nullptr;
}

// Such as the dark from which a screen comes up.
bool fadesOver(const Text &text, const Object &veil)
{
    const auto group = veil.get<CanvasGroup>();
    return group && veil.get<RectTransform>() && group->isShown() && group->alpha() > 0 &&
           group->alpha() < 1 &&
           veil.get<RectTransform>()->onCanvas().contains(text.rect().onCanvas().center());
}

// Below a page above it, cut off by a mask, or as it comes and goes.
bool isVeiled(const Text &text)
{
    const Rect own = text.rect().onCanvas(), seen = EventRoutes::seenPart(text.object());
    if (seen.w * seen.h < own.w * own.h * 0.95f)
        return true;
    for (const Object *above = &text.object(); above; above = above->parent())
        if (const auto group = above->get<CanvasGroup>(); group && group->isShown() && group->alpha() < 1)
            return true;
    const Object *upper = pageOver(text);
    bool isBelow = false;
    Canvas::eachFromTop([&](Object &object) {
        if (&object == &text.object())
            return true;
        isBelow = &object == upper || fadesOver(text, object);
        return isBelow;
    });
    return isBelow;
}

bool isLarge(const Text &text)
{
    const float size = text.layout().fontSize() * std::abs(text.object().world().scale.y);
    return size >= (text.style().bold ? 18.5f : 24);
}

} // namespace

std::vector<std::string> paleTexts(const std::vector<const Object *> &parts, Stage &stage, Screen &screen)
{
    const Picture &painted = screen.picture();
    Picture whole(painted.width(), painted.height());
    for (int y = 0; y < painted.height(); ++y)
        std::copy_n(painted.row(y), painted.width(), whole.row(y));
    Text::leavesOutLetters = true;
    ++Object::revision;
    stage.draw();
    screen.show();
    Text::leavesOutLetters = false;
    ++Object::revision;

    std::vector<std::string> faults;
    for (const Object *part : parts)
        for (const Text *text : part->getAllBelow<Text>())
            if (text->isShown() && text->alpha() == 1 && !isVeiled(*text))
                if (const auto contrast = contrastOf(*text, {whole, painted, screen.size()});
                    contrast && *contrast < (isLarge(*text) ? LeastOfLarge : LeastContrast))
                    faults.push_back(fmt::format("{}: {} has a contrast of {:.1f}: \"{}\"", part->name(),
                                                 text->object().name(), *contrast, text->text()));
    return faults;
}
