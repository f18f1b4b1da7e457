#include "windows/panel_name.h"
#include <algorithm>

namespace {
struct Named {
    PanelName name;
    std::string_view text;
};
}

static constexpr Named names[] = {
    {PanelName::Null, "Null"},
#define PANEL(name, number) {PanelName::name, #name},
#include "windows/panel_names.inc"
#undef PANEL
};

std::string_view toText(PanelName name)
{
    for (const Named &each : names)
        if (each.name == name)
            return each.text;
    return {};
}

PanelName parsePanelName(std::string_view text)
{
    for (const Named &each : names)
        if (each.text == text)
            return each.name;
    return PanelName::Null;
}

bool isEnumKey(std::string_view text)
{
    return std::ranges::any_of(names, [=](const Named &each) { return each.text.find(text) != text.npos; });
}

bool isPopUp(PanelName name)
{
    return toText(name).ends_with("_Window");
}
