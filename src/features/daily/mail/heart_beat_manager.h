#pragma once
#include "engine/core/component.h"
#include "engine/core/event.h"

// Tells the publisher every minute that somebody plays. The answer keeps the clock right and brings mail.
class HeartBeatManager final : public Component {
public:
    static inline int timing = 60; // seconds of game time from one to the next; the server may change it
    float temp = 0;                // since the last one

    static inline Event<const std::string &> gotMail; // the answer's content, a JSON object

    void CheckHeart();
    void OnCheckHeartCallBack(const std::string &backStr);
    static bool CorrectTime(); // whether the server may set the clock
    static void ShowReplacement();
    void ResetHeartBeat(); // spare

    void frame() override;
    void appPaused(bool) override { temp = float(timing); }

    OPERATIONS(CheckHeart)

private:
    bool hadFocus = true;
};
