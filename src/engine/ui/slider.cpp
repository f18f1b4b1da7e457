#include "engine/ui/slider.h"
#include "engine/draw/painter.h"
#include <algorithm>
COMPONENT(Slider)

float Slider::part() const
{
    return max_ > min_ ? (value_ - min_) / (max_ - min_) : 0;
}

void Slider::setRange(float min, float max)
{
    min_ = min;
    max_ = std::max(min, max);
    setSilently(value_);
    place();
}

void Slider::setDirection(Direction direction)
{
    direction_ = direction;
    place();
}

void Slider::change(float value, bool tell)
{
    value = std::isnan(value) ? min_ : clamp(whole_ ? std::round(value) : value, min_, max_);
    if (value == value_)
        return;
    value_ = value;
    place();
    if (!tell)
        return;
    const Ref<Slider> self = *this;
    for (const Call &call : std::vector(onChanged))
        call(object(), value);
    if (self)
        changed(value);
}

// The fill reaches from the start of its area to the value, the handle stands there.
void Slider::place()
{
    ++Object::revision;
    const bool fromEnd = direction_ == RightToLeft || direction_ == TopToBottom;
    const float at = fromEnd ? 1 - part() : part();
    const auto along = [this](float here, float across) {
        return isLevel() ? Vec2{here, across} : Vec2{across, here};
    };
    if (fill) {
        fill->setAnchors(along(fromEnd ? at : 0, 0), along(fromEnd ? 1 : at, 1));
        fill->fillAnchors();
    }
    if (handle) {
        const Vec2 low = handle->anchorMin(), high = handle->anchorMax();
        handle->setAnchors(along(at, isLevel() ? low.y : low.x), along(at, isLevel() ? high.y : high.x));
        const Vec2 position = handle->anchoredPosition();
        handle->setAnchoredPosition(isLevel() ? Vec2{0, position.y} : Vec2{position.x, 0});
    }
}

bool Slider::arrow(Vec2 direction)
{
    const float along = isLevel() ? direction.x : direction.y;
    if (along == 0)
        return false;
    const float step = whole_ ? 1 : (max_ - min_) / 20;
    set(value_ + (direction_ == RightToLeft || direction_ == TopToBottom ? -along : along) * step);
    return true;
}

bool Slider::takes(Pointer::Kind kind) const
{
    return Selectable::takes(kind) || kind == Pointer::BeginDrag || kind == Pointer::Drag ||
           kind == Pointer::EndDrag;
}

void Slider::pointer(Pointer::Kind kind, const Pointer &pointer)
{
    Selectable::pointer(kind, pointer);
    if ((kind != Pointer::Down && kind != Pointer::Drag) || !answers())
        return;
    const Object *parent = handle ? handle->object().parent() : nullptr;
    const auto area = parent ? parent->get<RectTransform>() : nullptr;
    const RectTransform &track = area ? *area : rect();
    const Rect box = track.rect();
    const Vec2 local = track.toLocal(pointer.position);
    const float length = isLevel() ? box.w : box.h;
    if (length <= 0)
        return;
    const float way = (isLevel() ? local.x - box.x : local.y - box.y) / length;
    setPart(clamp(direction_ == RightToLeft || direction_ == TopToBottom ? 1 - way : way, 0, 1));
}

void Slider::paint(Painter &painter) const
{
    if (fill || handle)
        return;
    Rect area = rect().rect();
    painter.box(area, Theme::Track);
    area.w *= part();
    if (area.w > 0)
        painter.box(area, Theme::Bar);
}
