#pragma once
#include <string_view>
#include <vector>

// A window's object and its template bear its name. Names that end in "_Window" are those of pop-ups, all
// others fill the screen. The windows listed here are known by their numbers, too: charges name them so. Any
// other makes itself known with WINDOW() alone, and is opened by its name: ShowPanel("Tea_Window").
enum class PanelName {
    Null = 0,
#define PANEL(name, number) name = number,
#include "windows/panel_names.inc"
#undef PANEL
};

PanelName addPanelName(std::string_view text); // its number, when it is listed
std::string_view toText(PanelName name);
PanelName parsePanelName(std::string_view text); // Null when no window has the name
bool isEnumKey(std::string_view text);           // some window's name holds it
bool isPopUp(PanelName name);
std::vector<PanelName> allPanelNames();
