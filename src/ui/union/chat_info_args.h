#pragma once
#include <string>

// ChatInfoWindow's.
struct ChatInfoArgs {
    static inline std::string InfoUid;
};
