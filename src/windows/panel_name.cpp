#include "windows/panel_name.h"
#include <algorithm>

namespace {
struct Named {
    PanelName name;
    std::string_view text;
};
}

// Windows add theirs before main() begins.
static std::vector<Named> &names()
{
    static std::vector<Named> all = {
        {PanelName::Null, "Null"},
#define PANEL(name, number) {PanelName::name, #name},
#include "windows/panel_names.inc"
#undef PANEL
    };
    return all;
}

PanelName addPanelName(std::string_view text)
{
    static constexpr size_t firstFree = 1000;
    const PanelName listed = parsePanelName(text);
    if (listed != PanelName::Null)
        return listed;
    return names().emplace_back(PanelName(firstFree + names().size()), text).name;
}

std::string_view toText(PanelName name)
{
    for (const Named &each : names())
        if (each.name == name)
            return each.text;
    return {};
}

PanelName parsePanelName(std::string_view text)
{
    for (const Named &each : names())
        if (each.text == text)
            return each.name;
    return PanelName::Null;
}

bool isEnumKey(std::string_view text)
{
    return std::ranges::any_of(names(), [=](const Named &each) { return each.text.find(text) != text.npos; });
}

bool isPopUp(PanelName name)
{
    return toText(name).ends_with("_Window");
}

std::vector<PanelName> allPanelNames()
{
    std::vector<PanelName> all;
    for (const Named &each : names())
        if (each.name != PanelName::Null)
            all.push_back(each.name);
    return all;
}
