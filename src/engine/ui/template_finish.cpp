// What the canvas adds to a template that has been read.
#include "engine/core/fields.h"
#include "engine/core/mistakes.h"
#include "engine/core/resources.h"
#include "engine/ui/canvas.h"
#include "engine/ui/layout.h"

namespace {

void reportIfOpen(const Component &window, const FieldType &type, void *field, const std::string &name)
{
    const auto report = [&] {
        Mistakes::report("the template of " + window.name() + " forgets the field " + name);
    };
    if (type.kind == FieldType::Reference && !type.reference(field).target()) {
        report();
    } else if (type.kind == FieldType::Record && type.name != "Call") { // a call needs no target
        for (const Field &inner : type.fields(field))
            reportIfOpen(window, *inner.type, inner.in(field), name + "_" + std::string(inner.name));
    } else if (type.kind == FieldType::List) {
        if (type.size(field) == 0 && type.element().kind == FieldType::Reference)
            report();
        for (size_t i = 0; i < type.size(field); ++i)
            reportIfOpen(window, type.element(), type.at(field, i), name + std::to_string(i + 1));
    }
}

void reportOpenFields(Component &window)
{
    for (const FieldTable *table : {&window.commonFields(), &window.fields()})
        for (const Field &field : *table)
            reportIfOpen(window, *field.type, field.in(&window), std::string(field.name));
}

void complete(Component &component)
{
    if (auto *rect = component.as<RectTransform>())
        rect->fit();
    else if (const auto *widget = component.widget())
        widget->rect().fit();
    else if (component.wantsWholeTemplate())
        reportOpenFields(component);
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

const bool hooks = (Resources::finishComponent = complete, Resources::layOut = layOut, true);

} // namespace
