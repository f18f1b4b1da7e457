#pragma once
#include "engine/ui/pointer.h"
#include "ui/kit/fwd.h"

// "3, 2, 1, Fight!" before a duel, while game time stands still. It hides itself at its end.
class StartCountdown final : public Component {
public:
    Ref<Text> number;
    std::vector<Call> onEnded;

    void shown() override { start(count()); }
    FIELDS(number, onEnded)

private:
    Routine count();
    void say(const std::string &words, const char *sound);
};
