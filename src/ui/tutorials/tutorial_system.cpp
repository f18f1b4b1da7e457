#include "ui/tutorials/tutorial_system.h"
#include "engine/core/enum_names.h"

COMPONENT(TutorialSystem)

static constexpr std::string_view textDirectionNames[] = {"Up", "Down", "Left", "Right"};

bool parseField(std::string_view text, TextDirection &side)
{
    return parseName(textDirectionNames, text, side);
}

void formatField(TextDirection side, std::string &out)
{
    out += textDirectionNames[size_t(side)];
}
