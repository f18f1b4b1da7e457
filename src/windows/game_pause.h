#pragma once

// For a window that stops the game while it is shown. Afterwards the game runs, however it stood before.
struct GamePause {
    static void begin();
    static void end();
};
