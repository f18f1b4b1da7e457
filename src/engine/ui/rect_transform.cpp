#include "engine/ui/rect_transform.h"
#include <algorithm>
COMPONENT(RectTransform)

// Where the anchors hold the pivot, in the parent's rectangle.
Vec2 RectTransform::anchorPoint() const
{
    const Vec2 anchor = anchorMin_ + (anchorMax_ - anchorMin_) * pivot_;
    return Vec2{fitted_.x, fitted_.y} + anchor * Vec2{fitted_.w, fitted_.h};
}

void RectTransform::fit()
{
    if (const Object *parent = object().parent()) {
        const auto outer = parent->get<RectTransform>();
        fitInto(outer ? outer->rect() : Rect{});
    }
}

void RectTransform::fitInto(const Rect &now)
{
    if (now == fitted_)
        return;
    const Vec2 before = anchorPoint();
    const Vec2 growth = (anchorMax_ - anchorMin_) * Vec2{now.w - fitted_.w, now.h - fitted_.h};
    fitted_ = now;
    if (const Vec2 moved = anchorPoint() - before; moved != Vec2{})
        object().setLocalPosition(object().localPosition() + moved);
    if (growth != Vec2{})
        resize(size_ + growth);
}

RectTransform::Hanging RectTransform::hanging() const
{
    const Vec2 spanned = (anchorMax_ - anchorMin_) * Vec2{fitted_.w, fitted_.h};
    return {anchorMin_, anchorMax_, pivot_, anchoredPosition(), size_ - spanned};
}

void RectTransform::hangLoosely(const Hanging &hanging)
{
    anchorMin_ = hanging.anchorMin;
    anchorMax_ = hanging.anchorMax;
    pivot_ = hanging.pivot;
    size_ = hanging.size;
    fitted_ = {};
    object().setLocalPosition({hanging.position.x, hanging.position.y, object().localPosition().z});
}

void RectTransform::fitChildren()
{
    Object::rearranged();
    for (const Object *child : object().children())
        if (auto rect = child->get<RectTransform>())
            rect->fit();
}

void RectTransform::setSize(Vec2 size)
{
    fit();
    if (size_ != size)
        resize(size);
}

void RectTransform::resize(Vec2 size)
{
    constexpr float Most = 1e6f; // sums of sizes stay numbers
    size_ = {clamp(size.x, -Most, Most), clamp(size.y, -Most, Most)};
    fitChildren();
}

void RectTransform::setPivot(Vec2 pivot)
{
    fit();
    if (pivot_ == pivot)
        return;
    const Vec2 position = anchoredPosition();
    pivot_ = pivot;
    setAnchoredPosition(position);
    fitChildren();
}

void RectTransform::setAnchors(Vec2 min, Vec2 max)
{
    fit();
    const Vec2 position = anchoredPosition();
    const Vec2 growth = ((max - min) - (anchorMax_ - anchorMin_)) * Vec2{fitted_.w, fitted_.h};
    anchorMin_ = min;
    anchorMax_ = max;
    setAnchoredPosition(position);
    setSize(size_ + growth);
}

void RectTransform::fillAnchors()
{
    const Vec2 low = anchorMin_ * Vec2{fitted_.w, fitted_.h}, high = anchorMax_ * Vec2{fitted_.w, fitted_.h};
    setInParent({fitted_.x + low.x, fitted_.y + low.y, high.x - low.x, high.y - low.y});
}

void RectTransform::stretch()
{
    setAnchors({0, 0}, {1, 1});
    fillAnchors();
}

Vec2 RectTransform::anchoredPosition() const
{
    return Vec2(object().localPosition()) - anchorPoint();
}

void RectTransform::setAnchoredPosition(Vec2 position)
{
    fit();
    const Vec2 place = anchorPoint() + position;
    object().setLocalPosition({place.x, place.y, object().localPosition().z});
}

Rect RectTransform::inParent() const
{
    const Vec3 place = object().localPosition();
    const Rect own = rect();
    return {own.x + place.x, own.y + place.y, own.w, own.h};
}

void RectTransform::setInParent(const Rect &rect)
{
    fit();
    const Vec3 place{rect.x + pivot_.x * rect.w, rect.y + pivot_.y * rect.h, object().localPosition().z};
    if (place != object().localPosition())
        object().setLocalPosition(place);
    setSize({rect.w, rect.h});
}

Rect RectTransform::onCanvas() const
{
    const Rect own = rect();
    const Place &place = object().world();
    Vec2 low{INFINITY, INFINITY}, high{-INFINITY, -INFINITY};
    for (const Vec2 corner :
         {Vec2{own.x, own.y}, {own.right(), own.y}, {own.x, own.top()}, {own.right(), own.top()}}) {
        const Vec3 at = place(corner);
        low = {std::min(low.x, at.x), std::min(low.y, at.y)};
        high = {std::max(high.x, at.x), std::max(high.y, at.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

Vec2 RectTransform::toLocal(Vec2 onCanvas) const
{
    return Vec2(object().world().inverse({onCanvas.x, onCanvas.y, object().position().z}));
}

bool RectTransform::contains(Vec2 onCanvas) const
{
    return rect().contains(toLocal(onCanvas));
}
