#pragma once
#include "engine/core/event.h"
#include "sdk/common/open_requests.h"
#include <string>

// What a player may be called, and what a new name costs. The rename window inherits it.
struct PlayerNames {
    static constexpr const char *SAVE_CHANGE_NAME = "changNameNum";
    static int renamePrice(); // in diamonds; the first is free

    static std::string refusalOf(const std::string &name); // in words; empty for a name that will do
    static bool rename(const std::string &name);           // which the server has taken; false: not paid
    static void CheckName();                               // cleans the stored one
    static inline OpenRequests asked{"name"};              // names that the server was asked for
    static void settleRequests();
    static inline Event<> renamed;
};
