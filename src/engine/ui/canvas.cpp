#include "engine/ui/canvas.h"
#include "engine/core/scene.h"
#include "engine/draw/painter.h"
#include "engine/ui/arrival.h"
#include "engine/ui/key_steering.h"
#include <algorithm>
COMPONENT(Canvas)
COMPONENT(CanvasGroup)
COMPONENT(Mask)

static Canvas *above(const Canvas &canvas)
{
    const Object *parent = canvas.object().parent();
    return parent ? parent->getAbove<Canvas>() : nullptr;
}

bool Canvas::isOutermost() const
{
    return !above(*this);
}

int Canvas::sortingOrder() const
{
    const Canvas *outer = ownOrder_ ? nullptr : above(*this);
    return outer ? outer->sortingOrder() : sortingOrder_;
}

void Canvas::setSortingOrder(int order)
{
    sortingOrder_ = order;
    ownOrder_ = true;
    changed();
}

void Canvas::setScreenSize(Vec2 size)
{
    if (screen == size)
        return;
    screen = size;
    for (Canvas *canvas : Scene::findAll<Canvas>(true))
        canvas->fitScreen();
}

void Canvas::fitScreen()
{
    if (!isOutermost())
        return;
    rect().setPivot({0.5f, 0.5f});
    rect().setSize(screen);
    object().setPosition({0, 0, object().position().z});
}

// --- What is drawn when

namespace {

// A canvas with an order of its own, and what it hangs in.
struct Sheet {
    const Object *object;
    int order;
};

// Of the same order, those that are found later lie above.
void collect(const Object &object, std::vector<Sheet> &sheets)
{
    if (!object.isShown())
        return;
    if (const auto canvas = object.get<Canvas>(); canvas && canvas->isShown() && canvas->hasOrder()) {
        const int order = canvas->sortingOrder();
        sheets.insert(std::ranges::upper_bound(sheets, order, {}, &Sheet::order), {&object, order});
    }
    for (const Object *child : object.children())
        collect(*child, sheets);
}

std::vector<Sheet> sheetsInOrder()
{
    std::vector<Sheet> sheets;
    sheets.reserve(8); // seldom more, and asked for at each touch
    collect(Scene::top(), sheets);
    collect(Scene::keptTop(), sheets);
    return sheets;
}

bool isSheet(const Object &object)
{
    const auto canvas = object.get<Canvas>();
    return canvas && canvas->isShown() && canvas->hasOrder();
}

// The painter knows flat turns only. A card that turns its back is drawn narrower, then mirrored.
void enter(const Object &object, Painter &painter)
{
    Arrival::enter(object, painter);
    const Place &place = object.local();
    // Whatever a template says, pixels stay numbers.
    const auto within = [](Vec2 value, float most) {
        return Vec2{clamp(value.x, -most, most), clamp(value.y, -most, most)};
    };
    const Vec2 at = within(Vec2(place.position), 1e5f), scale = within(Vec2(place.scale), 100);
    if (place.rotation == Quat{})
        return painter.place(at, 0, scale);
    const Vec3 right = place.rotation * Vec3::Right, up = place.rotation * Vec3::Up;
    const float width = Vec2(right).length(), angle = std::atan2(right.y, right.x);
    const float height = up.y * std::cos(angle) - up.x * std::sin(angle);
    painter.place(at, angle / Radians, {scale.x * width, scale.y * height});
}

template<class Run> void eachWidget(const Object &object, Run run)
{
    const auto runOne = [&](Component &component) {
        if (component.isShown())
            if (const auto *widget = component.widget())
                run(*widget);
    };
    if (object.get<RectTransform>())
        return object.eachComponent(runOne);
    for (Component *component : object.allComponents()) // a widget that asks for its rectangle adds one
        runOne(*component);
}

void paintInside(const Object &object, Painter &painter)
{
    if (const float pixels = painter.pixelsPerUnit(); !(pixels > 0 && pixels < 1000))
        return;
    eachWidget(object, [&](const Widget &widget) { widget.prepare(painter); });
    eachWidget(object, [&](const Widget &widget) { widget.paint(painter); });
    const bool isTurned = Arrival::isTurned(object);
    if (isTurned)
        painter.save(), Arrival::turn(object, painter);
    for (const Object *child : object.children()) {
        if (!child->isShown() || isSheet(*child))
            continue;
        Arrival::paintBelow(*child, painter);
        painter.save();
        enter(*child, painter);
        paintInside(*child, painter);
        painter.restore();
        Arrival::paintAbove(*child, painter);
    }
    if (isTurned)
        painter.restore();
    eachWidget(object, [&](const Widget &widget) { widget.paintOver(painter); });
}

// Places, clips and fades of all above hold for a nested sheet too.
void enterFromTop(const Object &object, Painter &painter)
{
    if (const Object *parent = object.parent()) {
        enterFromTop(*parent, painter);
        eachWidget(*parent, [&](const Widget &widget) { widget.prepare(painter); });
    }
    enter(object, painter);
}

bool visit(Object &object, const std::function<bool(Object &)> &found)
{
    const auto &children = object.children();
    for (size_t i = children.size(); i-- > 0;)
        if (children[i]->isShown() && !isSheet(*children[i]) && visit(*children[i], found))
            return true;
    return found(object);
}

} // namespace

void Canvas::paintAll(Painter &painter)
{
    for (const Sheet &sheet : sheetsInOrder()) {
        painter.save();
        painter.place(screen / 2);
        enterFromTop(*sheet.object, painter);
        paintInside(*sheet.object, painter);
        painter.restore();
    }
    painter.save();
    painter.place(screen / 2);
    KeySteering::paintChosen(painter);
    Arrival::paintAround(painter);
    painter.restore();
}

bool Canvas::eachFromTop(const std::function<bool(Object &)> &found)
{
    const auto sheets = sheetsInOrder();
    return std::any_of(sheets.rbegin(), sheets.rend(),
                       [&](const Sheet &sheet) { return visit(const_cast<Object &>(*sheet.object), found); });
}

// --- Groups and masks

void CanvasGroup::setAlpha(float alpha)
{
    alpha = clamp(alpha, 0, 1);
    if (std::exchange(alpha_, alpha) != alpha)
        changed();
}

void CanvasGroup::prepare(Painter &painter) const
{
    painter.fade(alpha_);
}

void Mask::prepare(Painter &painter) const
{
    painter.clip(rect().rect());
}
