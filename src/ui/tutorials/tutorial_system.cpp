#include "ui/tutorials/tutorial_system.h"
#include "engine/core/enum_names.h"

COMPONENT(TutorialSystem)

static constexpr std::string_view textDirectionNames[] = {"Up", "Down", "Left", "Right"};
ENUM_FIELD(TextDirection, textDirectionNames)
