#pragma once
#include "engine/math/vector.h"
#include <string>

enum class Key {
    None,
    Back,
    Enter,
    Space,
    Tab,
    Up,
    Down,
    Left,
    Right,
    Backspace,
    Delete,
    Home,
    End,
    PageUp,
    PageDown,
    W,
    A,
    S,
    D,
    J,
    K,
    L,
    U,
    I,
    O,
    R,
    Digit0,
    Digit1,
    Digit2,
    Digit3,
    Digit4,
};

// What the player did, in canvas units. Made by the window or, in tests, by a script.
struct InputEvent {
    enum class Kind {
        PointerDown,
        PointerMove, // also without a button held: the mouse hovers
        PointerUp,
        PointerGone, // a finger was lifted or the mouse left the window: nothing is hovered any more
        Wheel,       // `position` is the place, `wheel` the notches, +y away from the player
        KeyDown,     // again and again while a key that steers or erases is held
        KeyUp,
        Text, // typed or pasted
        AppHidden,
        AppShown,
        Close,
    };

    Kind kind;
    int pointer = 0; // the mouse and the first finger are 0, further fingers count up
    Vec2 position{};
    Vec2 wheel{};
    Key key = Key::None;
    bool shift = false;
    std::string text{};
};
