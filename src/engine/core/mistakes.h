#pragma once
#include <string>
#include <vector>

// What no player, server or disk can have caused, only whoever made the game: an error in a hook, a gap in a
// template, a text or a picture that is missing. The game goes on, but a file of steps fails.
struct Mistakes {
    static void report(const std::string &text); // and logs it as an error
    static void note(const std::string &text);   // for whoever has logged it in another way

    // From now on they are kept, each text once, until they are taken.
    static void watch();
    static bool areWatched();
    static std::vector<std::string> take(const std::string &containing = {});
};
