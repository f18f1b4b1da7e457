#pragma once
#include "engine/core/component.h"

class Text;

// What the device itself shows above the game.

// The store asks before it takes money.
class StoreQuestion final : public Component {
public:
    using Answer = std::function<void(bool confirmed)>;
    static void ask(const std::string &product, const std::string &price, Answer answer);

    Ref<Text> product, price;
    void Buy() { settle(true); }
    void Cancel() { settle(false); }

    FIELDS(product, price)
    OPERATIONS(Buy, Cancel)

private:
    void settle(bool confirmed);
    Answer answer;
};

// A video or picture that has to be watched.
class AdScreen final : public Component {
public:
    static void show(float seconds);

    Ref<Text> left;
    FIELDS(left)

private:
    Routine countDown(float seconds);
};
