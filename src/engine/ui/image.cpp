#include "engine/ui/image.h"
#include "engine/core/resources.h"
#include "engine/draw/ornaments.h"
#include "engine/draw/picture.h"
#include "engine/draw/scenery.h"
#include "engine/ui/ambience.h"
#include "engine/ui/enum_names.h"
#include "engine/ui/icon.h"
#include "engine/ui/selectable.h"
#include "engine/world/portrait.h"
#include <optional>
COMPONENT(Image)
COMPONENT(RawImage)

void Image::setSprite(Sprite sprite)
{
    if (sprite_ == sprite)
        return;
    sprite_ = sprite;
    refilled();
}

void Image::setNativeSize()
{
    if (sprite_)
        rect().setSize(sprite_.size());
}

bool Image::isButton() const
{
    return sprite_.name().starts_with("button") || sprite_.name() == "quiet";
}

void Image::setFillAmount(float amount)
{
    amount = clamp(amount, 0, 1);
    if (std::exchange(fillAmount_, amount) != amount)
        changed();
}

float Image::preferredWidth() const
{
    return sprite_.picture() ? sprite_.size().x : -1;
}

float Image::preferredHeight(float) const
{
    return sprite_.picture() ? sprite_.size().y : -1;
}

// --- The theme's surfaces

static BoxLook flat(Color color)
{
    BoxLook look;
    look.fill = color;
    return look;
}

static BoxLook knob(float radius)
{
    BoxLook look = Theme::Bar;
    look.radius = radius;
    look.shadow = {{0, 0, 0, 120}, 6, {0, -2}};
    look.gloss = {0, 0, 0, 0}; // it is made for straight edges
    return look;
}

static Theme::ButtonState stateOf(const Image *button)
{
    const auto control = button->get<Selectable>();
    return control ? control->state() : Theme::ButtonState::Idle;
}

static std::optional<BoxLook> surface(const std::string &name, const Image *image)
{
    using Theme::ButtonKind;
    static const std::unordered_map<std::string_view, BoxLook> surfaces = {
        {"window", Theme::Window},
        {"well", Theme::Well},
        {"track", Theme::Track},
        {"bar", Theme::Bar},
        {"notice", Theme::Notice},
        {"chosen", Theme::Chosen},
        {"dot", Theme::RedDot},
        {"white", flat({})},
        {"veil", flat(Theme::Veil)},
        {"knob", knob(100)},
        {"check", knob(6)},
        {"quality-1", Theme::cell(Theme::Quality::White)},
        {"quality-2", Theme::cell(Theme::Quality::Green)},
        {"quality-3", Theme::cell(Theme::Quality::Blue)},
        {"quality-4", Theme::cell(Theme::Quality::Purple)},
        {"quality-5", Theme::cell(Theme::Quality::Orange)},
        {"quality-6", Theme::cell(Theme::Quality::Red)},
    };
    static const std::unordered_map<std::string_view, ButtonKind> buttons = {
        {"button", ButtonKind::Plain},
        {"button-main", ButtonKind::Main},
        {"button-danger", ButtonKind::Danger},
        {"button-next", ButtonKind::Next}};
    if (const auto found = surfaces.find(name); found != surfaces.end())
        return found->second;
    if (const auto found = buttons.find(name); found != buttons.end())
        return image ? Theme::button(stateOf(image), found->second, Ambience::around(image->object()).button)
                     : BoxLook();
    return {};
}

bool Image::isSurface(const std::string &sprite)
{
    return surface(sprite, nullptr) || Ornament::find(sprite);
}

static Color tinted(Color color, Color tint)
{
    const auto part = [](int a, int b) { return uint8_t(a * b / 255); };
    return {part(color.r, tint.r), part(color.g, tint.g), part(color.b, tint.b), part(color.a, tint.a)};
}

// Bright things turn darker, too: pale grey would look like something to press.
static Color greyed(Color color)
{
    const int bright = (color.r * 77 + color.g * 151 + color.b * 28) >> 8;
    const auto grey = uint8_t(std::min(bright, 84 + bright / 3));
    return {grey, grey, grey, color.a};
}

static BoxLook tinted(BoxLook look, Color tint, bool grey)
{
    for (Color *color : {&look.fill.top, &look.fill.bottom, &look.rim.top, &look.rim.bottom,
                         &look.shadow.color, &look.gloss, &look.lip}) {
        *color = tinted(*color, tint);
        if (grey)
            *color = greyed(*color);
    }
    return look;
}

static Rect filledPart(Rect area, PictureLook::Fill fill, float amount)
{
    const Vec2 cut{area.w * (1 - amount), area.h * (1 - amount)};
    switch (fill) {
    case PictureLook::Fill::FromRight:
        area.x += cut.x;
        [[fallthrough]];
    case PictureLook::Fill::FromLeft:
        area.w -= cut.x;
        break;
    case PictureLook::Fill::FromTop:
        area.y += cut.y;
        [[fallthrough]];
    case PictureLook::Fill::FromBottom:
        area.h -= cut.y;
        break;
    default:
        break;
    }
    return area;
}

// Of a surface that fills round, such as the shade over a skill that rests, its colour is enough.
static void paintRound(Painter &painter, Rect area, const BoxLook &surface, PictureLook look)
{
    static const Picture white(1, 1, 0xFFFFFFFF);
    look.tint = surface.fill.top;
    look.radius = surface.radius;
    painter.picture(area, white, look);
}

static void paintSitter(Painter &painter, Rect area, const Portrait &portrait, PictureLook look)
{
    const float side = std::min(area.w, area.h);
    look.radius = side / 10; // as the corners of its cell
    painter.picture({area.center().x - side / 2, area.center().y - side / 2, side, side},
                    portrait.picture(int(side * painter.pixelsPerUnit())), look);
}

// A thing is set down on the pedestal that is painted below it, beside it or beside the cell that holds it.
// Without one, an image of the material "standing" stands on whatever its scene shows.
static IconGround groundBelow(const Image &thing, bool isStanding)
{
    static const Sprite pedestal("pedestal");
    constexpr int near = 3;
    const Rect area = thing.rect().rect();
    if (!isLargeIcon(area))
        return {};
    const Object *holder = thing.object().parent();
    for (int i = 0; i < near && holder; ++i, holder = holder->parent())
        for (const Object *beside : holder->children()) {
            const auto plate = beside->isActive() ? beside->get<Image>() : nullptr;
            if (!plate || plate->sprite() != pedestal)
                continue;
            const Vec2 top = thing.rect().toLocal(plate->rect().onCanvas().center());
            if (std::abs(top.x - area.center().x) < area.w / 4 && top.y < area.center().y &&
                top.y > area.y - area.h / 3)
                return {true, top.y};
        }
    return {isStanding};
}

static bool isSeen(const Painter &painter, const Rect &area)
{
    const Rect seen = painter.visible();
    return seen.w > 0 && area.x < seen.right() && seen.x < area.right() && area.y < seen.top() &&
           seen.y < area.top();
}

// A surface that can hardly be seen tells nothing: words on it stand out from what lies below it.
static void tellGround(Painter &painter, const Rect &area, const std::string &surface, Color color)
{
    constexpr float solid = 0.45f;
    if (float(color.a) / 255 < solid)
        return;
    if (const auto ground = surface == "white" ? groundOf(color) : groundOf(surface))
        painter.ground(area, *ground);
}

void Image::paint(Painter &painter) const
{
    const Rect area = rect().rect();
    const bool grey = material_ == "grey";
    if (color_.a == 0 || area.w <= 0 || area.h <= 0)
        return;
    if (const Ornament *ornament = Ornament::find(sprite_.name())) {
        const Scenery &place = Ambience::around(object());
        painter.save();
        painter.fade(alpha());
        ornament->paint(painter, area,
                        {grey ? greyed(place.accent) : place.accent, color_.withAlpha(1), place.name,
                         painter.groundBelow(area), grey});
        painter.restore();
        return tellGround(painter, area, sprite_.name(), color_);
    }
    PictureLook look;
    look.tint = color_;
    look.grey = grey;
    look.fill = fill_;
    look.amount = fillAmount_;
    const std::string &name = sprite_ ? sprite_.name() : "white";
    if (auto box = surface(name, this)) {
        const bool isRound = fill_ >= PictureLook::Fill::Clockwise && fillAmount_ < 1;
        box = tinted(*box, color_, grey);
        isRound ? paintRound(painter, area, *box, look)
                : painter.box(filledPart(area, fill_, fillAmount_), *box);
        return tellGround(painter, area, name, color_);
    }
    if (const Picture *picture = sprite_.picture())
        painter.picture(area, *picture, look);
    else if (!isSeen(painter, area)) // a list's cells come one after another, and so do their pictures
        return;
    else if (const Portrait *portrait = sprite_.portrait())
        paintSitter(painter, area, *portrait, look);
    else
        paintIcon(painter, area, sprite_.name(), look, groundBelow(*this, material_ == "standing"));
}

void RawImage::setTexture(std::shared_ptr<const Picture> texture)
{
    texture_ = std::move(texture);
    changed();
}

void RawImage::paint(Painter &painter) const
{
    if (!texture_)
        return;
    PictureLook look;
    look.tint = color_;
    look.grey = material_ == "grey";
    look.part = part;
    painter.picture(rect().rect(), *texture_, look);
    painter.ground(rect().rect(), Ground::Stage);
}

bool parseField(std::string_view text, std::shared_ptr<const Picture> &value)
{
    value = Picture::load(Resources::folder + "/" + std::string(text));
    return true;
}

void formatField(const std::shared_ptr<const Picture> &, std::string &) {}

static constexpr std::string_view fills[] = {"None",    "FromLeft",  "FromRight",       "FromBottom",
                                             "FromTop", "Clockwise", "CounterClockwise"};
ENUM_FIELD(PictureLook::Fill, fills)
