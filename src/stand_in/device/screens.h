#pragma once
#include "engine/core/hold.h"
#include "engine/core/object.h"
#include "framework/core/back_hold.h"

class Button;
class Text;

namespace stand_in {

// What the device itself shows above the game.

// The store asks before it takes money, and takes none that the player's purse lacks.
class StoreQuestion final : public Component {
public:
    using Answer = std::function<void(bool confirmed)>;
    static void ask(const std::string &product, int price, int purse, Answer answer); // in cents

    Ref<Text> product, price, purse, declined;
    Ref<Button> buyButton;
    void Buy();
    void Cancel() { settle(false); }

    void frame() override;
    FIELDS(product, price, purse, declined, buyButton)
    OPERATIONS(Buy, Cancel)

private:
    Routine wake();
    void settle(bool confirmed);
    Answer answer;
    bool isCovered = false;
    TimeHold time; // the game lets go after a minute, and the player may take longer
    BackHold backKey;
};

// Says in words what a page of the publisher or of the store would be there for.
class DevicePage final : public Component {
public:
    static void show(const char *name); // of one of the template's pages

    void Close() { object().destroy(); }
    void ReadNews(); // the SDK leads back into the game

    void frame() override;
    OPERATIONS(Close, ReadNews)

private:
    BackHold backKey;
};

// A video or picture that has to be watched.
class AdScreen final : public Component {
public:
    static void show(float seconds);

    Ref<Text> left;
    FIELDS(left)

private:
    Routine countDown(float seconds);
    TimeHold time; // the game waits below it, and hears no back key
    BackHold backKey;
};

} // namespace stand_in
