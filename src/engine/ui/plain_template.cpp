#include "engine/core/resources.h"
#include "engine/ui/canvas.h"
#include "engine/ui/layout.h"
#include "engine/ui/plain_window.h"

namespace {

// One without a file stands alone on an object of its own name.
bool isAskedByName(const Component &component)
{
    const Object &object = component.object();
    const ClassInfo *asked = ClassInfo::find(object.name()); // a class may be known by other names, too
    return !object.parent() && object.childCount() == 0 && asked && asked->is(component);
}

void complete(Component &component)
{
    if (auto *rect = component.as<RectTransform>())
        rect->fit();
    else if (const auto *widget = component.widget())
        widget->rect().fit();
    else if (component.wantsPlain() || isAskedByName(component))
        PlainWindow(component).complete();
}

// Code that fills a window asks for sizes before the first frame has laid it out.
void layOut(Object &pattern)
{
    auto rect = pattern.get<RectTransform>();
    const Vec2 screen = Canvas::screenSize();
    if (rect && rect->anchorMin() != rect->anchorMax())
        rect->fitInto({-screen.x / 2, -screen.y / 2, screen.x, screen.y});
    LayoutGroup::layOutPattern(pattern);
}

const bool hooks = (Resources::completePlain = complete, Resources::layOut = layOut, true);

} // namespace
