// A day of the sensible player, from the cover until its energy is spent. tools/playthrough strings them
// together.
#include "app/workshop/playthrough/diary.h"
#include "app/workshop/playthrough/errands.h"
#include "app/workshop/playthrough/hands.h"
#include "data/tables/rows/heroes.h"
#include "engine/core/draws.h"
#include "engine/steps/steps.h"
#include "features/stages/story.h"
#include "inventory/heroes/line_up.h"
#include "inventory/pay.h"

namespace playthrough {

int owned(int item)
{
    return ItemsManager::Instances().GetItems(item);
}

// Only a failed step is caught here. Stuck is another type, so it passes through and ends the day.
// The way home is taken after success and failure alike, because the next errand expects to begin
// at the main menu.
void runErrand(const char *name, const std::function<void()> &run)
{
    constexpr size_t enough = 200; // a step that fails lists all that is shown
    try {
        run();
    } catch (const StepFailed &failure) {
        fmt::print("gave up {}: {}\n", name, std::string_view(failure.what()).substr(0, enough));
    }
    goHome();
}

static void runDue(std::span<const Errand> errands)
{
    // Whether an errand is due is asked just before it runs, not for the whole list beforehand.
    // Several errands rely on this, as they use without a test what their isDue has just found.
    for (const Errand &errand : errands)
        if (errand.isDue())
            runErrand(errand.name, errand.run);
}

static void tellOfEvening()
{
    fmt::print("evening {}: {} gold, {} diamonds", diary().day(), owned(Currencies::Gold),
               owned(Currencies::Diamond));
    for (const auto &hero : LineUp::ToPlayRole)
        if (hero)
            fmt::print(", {} {} {}", hero->RoleModel, hero->Level, std::string(size_t(hero->Quality), '*'));
    fmt::print("\n");
}

static Manner mannerOf(const StepWords &given)
{
    // If both words are given, nimble wins. With neither, the player stands still.
    return std::ranges::count(given, "nimble")     ? Manner::Nimble
           : std::ranges::count(given, "careless") ? Manner::Careless
                                                   : Manner::Standing;
}

static void playDay(const StepWords &given)
{
    constexpr int mostRounds = 100;
    const int day = int(Steps::number(given[0])), seed = int(Steps::number(given[1]));
    const bool grows = !std::ranges::count(given, "never-growing");
    const bool takes = !std::ranges::count(given, "taking-nothing");
    const bool spends = std::ranges::count(given, "spending");
    manner = mannerOf(given);
    // Each day of a seed gets draws of its own, and the same pair repeats them: seed 2 on day 5
    // gives 2005. Seeds cannot run into each other while days stay below 1000.
    Draws::seed(uint64_t(seed) * 1000 + uint64_t(day));
    diary().open(day);
    if (day == 1)
        playOpening(seed);
    else
        Steps::play("shown Cover");
    goHome();
    if (spends && day == 1)
        Steps::play("purse 0");

    // Errands come before the test of energy, so energy that they bring in can still be spent
    // today. The day ends once no stage can be paid for, or once the stage numbered Story::stages
    // has a star.
    for (int round = 0; round < mostRounds; ++round) {
        if (takes)
            runDue(collecting());
        runDue(watching());
        if (spends)
            runDue(spending());
        if (grows) {
            runDue(growing());
            playModes();
            payVisits();
        }
        if (!hasEnergyForStage() || Story::stars(Story::stages) > 0)
            return tellOfEvening();
        // A failed step in the story costs only this round, as the loop then starts again with the
        // errands.
        runErrand("the story", playStory);
    }
    throw Stuck("the day's energy is never spent");
}

static const StepWord dayWord("play-day", "DAY SEED [MANNER...]", playDay);
// Without a seed the draws are left as they are. A manner is looked for among all the words, so it
// is given after the seed.
static const StepWord fightWord("play-fight", "NAME [SEED] [MANNER]", [](const StepWords &given) {
    if (given.size() > 1)
        Draws::seed(uint64_t(Steps::number(given[1])));
    manner = mannerOf(given);
    diary().note(given[0], fight());
});

} // namespace playthrough
