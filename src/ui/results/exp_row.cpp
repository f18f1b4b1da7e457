#include "ui/results/exp_row.h"
#include "engine/core/time.h"
#include "engine/text/amounts.h"
#include "framework/widgets/audio_manager.h"
#include "ui/kit/kit.h"

COMPONENT(ExpRow)

void ExpRow::show(const ExpGain &what)
{
    gain = what;
    now = gain.before;
    HeroLevelUp->setActive(false);
    MaxLevel->set("/" + toText(gain.maxLevel));
    const bool hasGrown = gain.after.level > gain.before.level || gain.after.part > gain.before.part;
    gained->setVisible(hasGrown && gain.exp > 0); // at the highest level it is lost
    gained->set(text("result_exp", amountText(gain.exp)));
    draw();
}

void ExpRow::draw()
{
    const float part = std::min(now.part, 1.f);
    level->set(text("kit_level", now.level));
    bar->fill->setFillAmount(part);
    bar->numbers->set(toText(int(std::lround(part * 100))) + "%");
}

Routine ExpRow::rise(float delay)
{
    co_await seconds(delay);
    while (now.level < gain.after.level) {
        co_await runTo(1, 0.55f);
        now = {now.level + 1, 0};
        HeroLevelUp->setActive(true);
        AudioManager::Instance().PlayButton("growth");
    }
    co_await runTo(gain.after.part, 1);
    HeroLevelUp->setActive(false);
}

Routine ExpRow::runTo(float part, float time)
{
    const float from = now.part;
    for (float passed = 0; passed < time;) {
        draw();
        co_await nextFrame();
        passed += Time::delta;
        now.part = lerp(from, part, std::min(passed / time, 1.f));
    }
    draw();
}
