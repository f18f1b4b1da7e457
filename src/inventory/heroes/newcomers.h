#pragma once
#include <vector>

// Who has joined the crew, but has not been presented yet. A store or a video may answer when the window that
// asked is closed, in a fight or after a restart: such a hero meets the player at the main menu.
struct Newcomers {
    static void join(int hero);
    static void meet(int hero); // the player sees him
    static std::vector<int> unseen();
};
