#include "shell/hub/due_tutorials.h"
#include "data/save/tutorial_record.h"
#include "framework/core/state.h"
#include "inventory/grants/grants.h"
#include "inventory/heroes/line_up.h"
#include "shell/hub/services.h"
#include <algorithm>

Event<> DueTutorials::summonsTaught;

static int stageOf(const char *tutorial)
{
    return TutorialRecord::GetTutorial(tutorial);
}

static void teachSummons()
{
    HubServices::ToPlayTutorial(19);
    DueTutorials::summonsTaught();
    TutorialRecord::SetTutorial("Teach18", 2);
}

// The summon is a gift, and with it comes the gold for the star that it brings.
static void teachGiftSummon()
{
    Grants::AddAllData(AllItems::金币, 20000, OUTPUTTYPE::不发送, 1, true);
    TutorialRecord::SetTutorial("Teach20", 2);
    HubServices::ToPlayTutorial(20);
}

// Once: after that the journey's red point is enough.
static void teachJourney()
{
    HubServices::ToPlayTutorial(13);
    TutorialRecord::SetTutorial("teach22", 2);
}

// Who has found the companion a place already goes on to the first stage.
static void teachCompanion()
{
    const auto &team = LineUp::ToPlayRole;
    if (std::ranges::count(team, nullptr) < std::ssize(team) - 1)
        TutorialRecord::SetTutorial("Teach12", 2);
    else
        HubServices::tutorialWanted("Teach33_1");
}

// A line-up takes a second hero.
static void teachLineUp()
{
    if (stageOf("autoGet") == 0)
        TutorialRecord::SetTutorial("autoGet", 1);
    Grants::AddAllData(5002);
    HubServices::tutorialWanted("Teach25_2_1");
}

static constexpr struct {
    bool (*isDue)();
    void (*begin)();
} menuLessons[] = {
    {[] { return stageOf("teach22") == 0; }, [] { HubServices::tutorialWanted("Teach22"); }},
    {[] { return stageOf("Teach18") == 1; }, teachSummons},
    {[] { return stageOf("Teach20") == 1; }, teachGiftSummon},
    {[] { return stageOf("teach22") == 1 && stageOf("Teach12") == 0; }, teachCompanion},
    {[] { return stageOf("Teach12") == 2; }, [] { HubServices::tutorialWanted("Teach34_1"); }},
    {[] { return stageOf("Teach11") == 1 && stageOf("Teach12") != 1; }, teachLineUp},
    {[] { return stageOf("teach22") == 1 && stageOf("Teach12") == 3 && stageOf("Teach11") == 2; },
     teachJourney},
};

void DueTutorials::start()
{
    for (const auto &lesson : menuLessons)
        if (lesson.isDue() && !TutorialState::TutorialPlaying)
            lesson.begin();
}
