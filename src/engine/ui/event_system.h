#pragma once
#include "engine/screen/input.h"
#include "engine/ui/pointer.h"

class InputField;

// Brings what the player does to the canvas. An object that bears this component is its switch: while such an
// object is hidden, nobody is told what the player does.
class EventSystem final : public Component {
public:
    static void handle(const InputEvent &event);
    static bool isOn(); // no switch keeps the player out

    static bool isPointerOverUi(int pointer = 0);
    static Object *objectAt(Vec2 onCanvas); // the one that the pointer would reach there
    static Object *selected();              // the keyboard is on it
    static void select(Object *object);
    static bool showsFocus();    // the player uses the keyboard
    static InputField *typing(); // takes what is typed

    // As if the player had done it: the next object upwards that takes the event gets it. False: none does.
    static bool send(Object &object, Pointer::Kind kind, const Pointer &pointer = {});
    static bool click(Object &object) { return send(object, Pointer::Click); }

    // The pointer, for code that asks each frame.
    static Vec2 position(int pointer = 0); // on the canvas, in world units
    static bool isHeld(int pointer = 0);
    static bool wentDown(int pointer = 0); // since the last frame
    static bool wentUp(int pointer = 0);
    static bool isHeld(Key key);
    static bool wentDown(Key key);

    void created() override;
    void shown() override;
    void hidden() override;
    void destroyed() override;
};
