#include "ui/battle/hud/start_countdown.h"
#include "framework/widgets/audio_manager.h"
#include "framework/widgets/entrance.h"
#include "ui/kit/kit.h"

COMPONENT(StartCountdown)

void StartCountdown::say(const std::string &words, const char *sound)
{
    number->set(words);
    AnimatedEntrance::play(number->object(), 2);
    AudioManager::Instance().PlayButton(sound);
}

Routine StartCountdown::count()
{
    for (int left = 3; left > 0; --left) {
        say(toText(left), "click");
        co_await unscaledSeconds(0.8f);
    }
    say(text("hud_fight"), "toll");
    co_await unscaledSeconds(0.6f);
    object().setActive(false);
    for (const Call &call : onEnded)
        call(object());
}
