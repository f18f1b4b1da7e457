#pragma once
#include "engine/core/component.h"
#include "engine/screen/input.h"
#include <vector>

class Painter;

// Marks what enter presses where no button is gold.
class DefaultButton final : public Component {};

// Marks a control that costs something, or settles a thing for good: enter presses it only for who has
// chosen.
class DearButton final : public Component {};

// Marks what leads back, closes or says no: enter comes to it only by the arrows, or where
// what shines would cost something.
class WayBack final : public Component {};

// Marks what answers for the thing that the player pressed before, such as the foot of a pop-up that asks:
// enter comes to a price there.
class Answers final : public Component {};

// Marks what stands beside a window's own matter, such as the player's purse, a notice or what its header
// offers: the arrows don't begin there.
class Bystander final : public Component {};

// Marks the tab whose page is open. From there enter goes on to what is gold on the page, and only the next
// one presses that.
class OpenTab final : public Component {};

// Marks what takes the one of several that is chosen. Once it is gold, enter comes to it by itself, and only
// the next one presses it.
class TakeButton final : public Component {};

// Arrows and enter reach every control that the pointer reaches. While the arrows have chosen nothing, enter
// is for the gold button.
struct KeySteering {
    static inline bool suspended = false; // while the keys steer something else
    static inline double restsUntil = 0;  // by Time::sinceStart; until then keys mean what was there before
    static inline Ref<Object> touched;    // by the pointer, or left by the back key: not chosen for enter
    static inline Ref<Object> choice;     // pressed last by a finger, or by the arrows and enter

    static bool keyDown(Key key); // whether it chose or pressed something
    static void keyUp(Key key);
    static void letGo();  // of what enter is down on, without a click
    static void submit(); // enter in a field: presses the window's own button, whatever it costs

    // Such as a speech that any press goes on with: it neither wears a ring nor gives way.
    static bool fillsScreen(Rect onCanvas);
    static void paintRing(Painter &painter, Rect around);
    static void paintChosen(Painter &painter); // above all else

    static std::vector<const Object *> reachable(); // all to which some arrows lead now
    static const Object *gold();                    // what enter presses while the arrows have chosen nothing
    static bool isGoldAndFree(const Object &object);
    static bool isDear(const Object &object);
};
