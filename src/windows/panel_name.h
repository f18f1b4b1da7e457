#pragma once
#include <string_view>

// A window's object and its template are named like its enumerator. Names that end in "_Window" are those of
// pop-ups, all others fill the screen.
enum class PanelName {
    Null = 0,
#define PANEL(name, number) name = number,
#include "windows/panel_names.inc"
#undef PANEL
};

std::string_view toText(PanelName name);
PanelName parsePanelName(std::string_view text); // Null when no window has the name
bool isEnumKey(std::string_view text);           // some window's name holds it
bool isPopUp(PanelName name);
