#include "engine/core/resources.h"
#include "engine/ui/widget.h"

static void complete(Component &component)
{
    if (auto *rect = component.as<RectTransform>())
        rect->fit();
    else if (const auto *widget = component.as<Widget>())
        widget->rect().fit();
}
static const bool completes = (Resources::completePlain = complete, true);
