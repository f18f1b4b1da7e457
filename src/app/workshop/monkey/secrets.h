// What no log may show, however much is logged. "secret TEXT" in a file of steps plants one more.
#pragma once
#include <string_view>

namespace workshop::monkey {

inline constexpr const char *typedPassword =
    "p4ssw0rd-of-the-monkey"; // goes into fields that hide their text

bool holdsSecret(std::string_view line);
void openAllLogs(); // but the errors of the game's own, which calls many an ordinary thing one

}
