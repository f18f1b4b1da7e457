#pragma once
#include "engine/core/component.h"
#include "engine/core/routine.h"
#include <functional>

class Text;

// A banner above all windows. It stays for as long as the disk refuses the save, and tells of a damaged save
// until the player has read it.
class SaveNotice final : public Component {
public:
    Ref<Object> banner, okButton;
    Ref<Text> message;

    void BtnOk() { isDamageRead = true; }
    void frame() override;

    FIELDS(banner, okButton, message)
    OPERATIONS(BtnOk)

private:
    bool isDamageRead = false;
};

// Stands in the game's place while the save is there but cannot be read: a new game would be written over it.
class UnreadableSave final : public Component {
public:
    Ref<Text> reason;

    static void waitAndThen(std::function<void()> startGame);
    void shown() override { start(tryAgain()); }

    FIELDS(reason)

private:
    Routine tryAgain();
    static inline std::function<void()> goOn;
};
