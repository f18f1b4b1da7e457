#pragma once
#include "features/pvp/replies.h"

// Whom the three cards of a player show; set before one is opened.
struct PlayerCardArgs {
    static inline UserData gameData;
    static inline RANK_TYPE type = RANK_TYPE::pvp_1v1; // the ranking that the player stands in
};
