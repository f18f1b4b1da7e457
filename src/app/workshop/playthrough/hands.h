// How the sensible player works the game. It may read any model to make up its mind, but acts by steps alone,
// so it can do nothing that a person could not.
#pragma once
#include <fmt/format.h>
#include <string>
#include <vector>

namespace playthrough {

bool sees(const std::string &place);

// Each first deals with what has come in between: a tutorial, a reward, a loading page. They throw
// StepFailed.
void take(const std::string &step);
void take(std::initializer_list<const char *> steps);
template<class... Parts> void press(fmt::format_string<Parts...> place, Parts &&...parts)
{
    take("press " + fmt::format(place, std::forward<Parts>(parts)...));
}
void pressWhileShown(const std::string &place);

void settle(); // until nothing asks for the player's attention
void goHome(); // from anywhere to a main menu that nothing covers

} // namespace playthrough
