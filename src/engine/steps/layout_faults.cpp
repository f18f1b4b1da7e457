#include "engine/steps/layout_faults.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_routes.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "engine/ui/key_steering.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/text.h"

using EventRoutes::shared;

namespace {

constexpr float SmallestText = 17;
constexpr float Slack = 2; // nobody sees so little

// --- Rectangles on the canvas

Rect wholeScreen()
{
    const Vec2 size = Canvas::screenSize();
    return {-size.x / 2, -size.y / 2, size.x, size.y};
}

bool holds(Rect outer, Rect inner)
{
    const Rect both = shared(outer, inner);
    return both.w >= inner.w - Slack && both.h >= inner.h - Slack;
}

float surfaceOf(Rect rect)
{
    return rect.w * rect.h;
}

// Scrolling may bring the rest into view, so only what lies across its way counts.
bool canBeSeenWhole(const Object &object, Rect area)
{
    for (const Object *above = object.parent(); above; above = above->parent()) {
        if (const auto view = above->get<ScrollView>()) {
            const Rect window = view->rect().onCanvas();
            if (view->horizontal)
                area.x = window.x, area.w = window.w;
            if (view->vertical)
                area.y = window.y, area.h = window.h;
        }
        if (const auto mask = above->get<Mask>();
            mask && mask->isShown() && !holds(mask->rect().onCanvas(), area))
            return false;
    }
    return holds(wholeScreen(), area);
}

bool isFadedOut(const Object &object)
{
    for (const Object *above = &object; above; above = above->parent())
        if (const auto group = above->get<CanvasGroup>(); group && group->isShown() && group->alpha() == 0)
            return true;
    return object.world().scale.x == 0 || object.world().scale.y == 0;
}

// --- Texts

bool isLetterOrDigit(char32_t code)
{
    return code < 0x80 && std::isalnum(int(code));
}

// "shop_title", or a "{0}" that nobody filled.
bool looksLikeKey(std::string_view text)
{
    for (size_t i = 1; i + 1 < text.size(); ++i) {
        const char32_t before = uint8_t(text[i - 1]), here = uint8_t(text[i]), after = uint8_t(text[i + 1]);
        if (here == '_' && isLetterOrDigit(before) && isLetterOrDigit(after))
            return true;
        if (before == '{' && isLetterOrDigit(here) && (after == '}' || after == ':'))
            return true;
    }
    return false;
}

bool breaksAWord(const TextLayout &layout)
{
    return std::ranges::any_of(layout.lines(), [&](const TextLine &line) {
        const auto first = layout.characters().begin() + line.first;
        return line.first > 0 && isLetterOrDigit(first[-1].code) && isLetterOrDigit(first->code);
    });
}

float smallestSizeIn(const TextLayout &layout)
{
    float smallest = INFINITY;
    for (const TextCharacter &character : layout.characters())
        if (character.drawn)
            smallest = std::min(smallest, character.size);
    return smallest;
}

Rect onCanvas(const Object &object, const Rect &rect)
{
    const Place &place = object.world();
    const Vec2 corner(place(Vec2{rect.x, rect.y})), opposite(place(Vec2{rect.right(), rect.top()}));
    return {std::min(corner.x, opposite.x), std::min(corner.y, opposite.y), std::abs(opposite.x - corner.x),
            std::abs(opposite.y - corner.y)};
}

// The air above and below its lines may stand out.
Rect inkOf(const TextLayout &layout)
{
    const float air = layout.fontSize() / 8;
    Rect ink = layout.area();
    ink.y += air, ink.h -= 2 * air;
    return ink;
}

// None when all is well.
const char *faultOf(const Text &text)
{
    TextStyle uncut = text.style();
    uncut.cut = false;
    const Rect box = text.rect().rect();
    const TextLayout layout(text.text(), box, uncut);
    const Rect ink = inkOf(layout);

    if (looksLikeKey(text.text()))
        return "shows a bare key";
    if (ink.w > box.w + Slack || ink.h > box.h + Slack)
        return text.style().cut ? "is cut" : "overflows its box";
    if (breaksAWord(layout))
        return "breaks in the middle of a word";
    if (!canBeSeenWhole(text.object(), onCanvas(text.object(), ink)))
        return "is cut by a mask or the screen's edge";
    if (std::round(smallestSizeIn(layout) * std::abs(text.object().world().scale.y)) < SmallestText)
        return "is smaller than 17";
    return nullptr;
}

// --- Pictures

struct Painted {
    const Graphic *graphic;
    Rect area; // a text's is that of its letters
    std::string_view sprite;
};

bool isText(const Painted &painted)
{
    return painted.sprite.empty();
}

// A frame lies over what it crosses. What lies over all of a text is another page.
bool cuts(const Painted &upper, const Rect &ink)
{
    constexpr float Thick = 4;
    static constexpr std::string_view solid[] = {"panel",  "plate",  "quiet",  "paper",
                                                 "ribbon", "accent", "window", "window-framed"};
    if (surfaceOf(shared(upper.area, ink)) <= 0 || holds(upper.area, ink))
        return false;
    const Rect both = shared(EventRoutes::seenPart(upper.graphic->object()), ink);
    if (both.w <= Slack || both.h <= 2 * Slack)
        return false;
    if (upper.sprite == "frame")
        return both.h > Thick + Slack;
    return std::ranges::count(solid, upper.sprite) || upper.sprite.starts_with("button");
}

// How far a large thing is from the middle of a pedestal, in parts of that. None: it does not belong there,
// since it is of another size, its foot is elsewhere, or the template does not have them side by side.
std::optional<float> asideOn(const Painted &pedestal, const Painted &thing)
{
    constexpr float Large = 96;
    if (isText(thing) || std::min(thing.area.w, thing.area.h) < Large ||
        Image::isSurface(std::string(thing.sprite)) ||
        !thing.graphic->object().isBelow(*pedestal.graphic->object().parent()))
        return {};
    const float foot = pedestal.area.center().y - thing.area.y, size = pedestal.area.w / thing.area.w,
                aside = std::abs(thing.area.center().x - pedestal.area.center().x) / pedestal.area.w;
    const bool belongs = size > 0.7f && size < 1.7f && std::abs(foot) < thing.area.h / 4 && aside < 0.6f;
    return belongs ? std::optional(aside) : std::nullopt;
}

// --- Controls

struct Control {
    Object *object;
    Rect area, seen;
};

// A control that covers a third of the screen lies behind the others: a press on it closes a pop-up or turns
// a model. It may lie below other controls, and the arrows need not reach it, since keys have other ways for
// both.
bool isBackdrop(const Control &control)
{
    return surfaceOf(shared(control.area, wholeScreen())) > surfaceOf(wholeScreen()) / 3;
}

Object *controlAt(Vec2 onCanvas)
{
    Object *reached = EventRoutes::objectAt(onCanvas), *clicked = EventRoutes::taker(reached, Pointer::Click);
    return clicked ? clicked : EventRoutes::taker(reached, Pointer::Down);
}

// False for a control that is covered, such as one of a page above which another has opened.
bool canBeTouched(const Control &control)
{
    const Rect &seen = control.seen;
    static constexpr Vec2 spots[] = {
        {0.5f, 0.5f}, {0.15f, 0.15f}, {0.85f, 0.15f}, {0.15f, 0.85f}, {0.85f, 0.85f}};
    return surfaceOf(seen) > 0 && std::ranges::any_of(spots, [&](Vec2 spot) {
               return controlAt({seen.x + seen.w * spot.x, seen.y + seen.h * spot.y}) == control.object;
           });
}

// A small one may lie on a large one, as a button on a card does.
bool areInEachOthersWay(const Control &a, const Control &b)
{
    const Rect both = shared(a.seen, b.seen);
    const auto carries = [](const Control &lower, const Control &upper) {
        return upper.object->isBelow(*lower.object) || isBackdrop(lower) ||
               (holds(lower.seen, upper.seen) && surfaceOf(lower.area) > 2 * surfaceOf(upper.area));
    };
    if (both.w <= Slack || both.h <= Slack || carries(a, b) || carries(b, a))
        return false;
    // A control that can't be touched at all lies below another page, which is no fault. Neighbours lie on
    // the same page, so one that covers the other whole is a fault.
    if (a.object->parent() == b.object->parent())
        return canBeTouched(a) || canBeTouched(b);
    return canBeTouched(a) && canBeTouched(b);
}

class Inspection {
public:
    explicit Inspection(const std::vector<const Object *> &parts) : parts(parts)
    {
        for (const Object *part : parts) {
            judgePictures(*part);
            for (const PointerTarget *target : part->getAllBelow<PointerTarget>())
                note(*target);
        }
        judgeControls();
    }

    std::vector<std::string> faults;

private:
    // From the part that it lies in.
    std::string nameOf(const Object &object) const
    {
        const bool isTop = std::ranges::count(parts, &object) || !object.parent();
        return isTop ? object.name() : nameOf(*object.parent()) + "/" + object.name();
    }

    void blame(const Text &text, const std::string &fault)
    {
        faults.push_back(nameOf(text.object()) + " " + fault + ": \"" + text.text() + '"');
    }

    // In the order in which they are painted.
    void judgePictures(const Object &part)
    {
        std::vector<Painted> painted;
        for (const Graphic *graphic : part.getAllBelow<Graphic>()) {
            const Object &object = graphic->object();
            if (!graphic->isShown() || graphic->isEmpty() || graphic->alpha() <= 0 || isFadedOut(object))
                continue;
            if (const auto *text = dynamic_cast<const Text *>(graphic)) {
                if (text->object().getAbove<InputField>()) // what is typed may be of any length
                    continue;
                if (const char *fault = faultOf(*text))
                    blame(*text, fault);
                painted.push_back(
                    {text,
                     shared(onCanvas(object, inkOf(text->layout())), EventRoutes::seenPart(object)),
                     {}});
            } else if (const auto *image = dynamic_cast<const Image *>(graphic)) {
                painted.push_back({image, image->rect().onCanvas(), image->sprite().name()});
            }
        }
        for (auto lower = painted.begin(); lower != painted.end(); ++lower)
            if (isText(*lower))
                judgeCover(*lower, {lower + 1, painted.end()});
            else if (lower->sprite == "pedestal")
                judgePedestal(*lower, painted);
    }

    void judgeCover(const Painted &text, std::span<const Painted> later)
    {
        for (const Painted &upper : later)
            if (surfaceOf(upper.area) > surfaceOf(wholeScreen()) / 3) // a page above
                return;
            else if (!isText(upper) && cuts(upper, text.area))
                return blame(static_cast<const Text &>(*text.graphic),
                             "lies below " + nameOf(upper.graphic->object()));
    }

    // A large thing has to stand in the middle of its pedestal. Once one does, others may stand beside it.
    void judgePedestal(const Painted &pedestal, std::span<const Painted> painted)
    {
        constexpr float Middle = 0.1f;
        const Painted *beside = nullptr;
        for (const Painted &thing : painted)
            if (const auto aside = asideOn(pedestal, thing)) {
                if (*aside <= Middle)
                    return;
                beside = &thing;
            }
        if (beside)
            faults.push_back(nameOf(beside->graphic->object()) + " stands beside its pedestal");
    }

    void note(const PointerTarget &target)
    {
        Object &object = target.object();
        const bool isControl =
            target.isShown() && (target.takes(Pointer::Click) || target.takes(Pointer::Down));
        if (!isControl || isFadedOut(object) || std::ranges::count(controls, &object, &Control::object))
            return;
        controls.push_back({&object, target.rect().onCanvas(), EventRoutes::seenPart(object)});
    }

    void judgeControls()
    {
        const auto reachable = KeySteering::reachable();
        for (auto control = controls.begin(); control != controls.end(); ++control) {
            const Object &object = *control->object;
            if (isBackdrop(*control))
                continue;
            if (!canBeSeenWhole(object, control->area))
                faults.push_back(nameOf(object) + " lies off the screen, or is cut by a mask");
            const auto button = object.get<Selectable>();
            if ((!button || button->answers()) && !std::ranges::count(reachable, &object) &&
                canBeTouched(*control))
                faults.push_back(nameOf(object) + " is out of the keyboard's reach");
            if (button && button->answers() && KeySteering::isGoldAndFree(object) &&
                KeySteering::gold() != &object && canBeTouched(*control))
                faults.push_back(nameOf(object) + " is gold, but enter presses another");
            for (auto other = control + 1; other != controls.end(); ++other)
                if (areInEachOthersWay(*control, *other))
                    faults.push_back(nameOf(object) + " overlaps " + nameOf(*other->object));
        }
    }

    const std::vector<const Object *> &parts;
    std::vector<Control> controls;
};

} // namespace

std::vector<std::string> layoutFaults(const std::vector<const Object *> &parts)
{
    return Inspection(parts).faults;
}
