/*
 * Plays fights by sending keys and watching which panels are shown, and measures how they went.
 * The central loop waits for the fight to appear, then alternates between one move in the current
 * manner and one reading of the heroes, until a result panel is seen. The manner is shared by the
 * whole program and is to be set before a fight starts. Story fights go through a wrapper that
 * also writes new stages into the diary, while the opening has a fixed script of its own.
 */
#include "app/workshop/playthrough/fights.h"
#include "app/workshop/playthrough/diary.h"
#include "app/workshop/playthrough/hands.h"
#include "combat/core/actors/player.h"
#include "combat/core/scene/player_manager.h"
#include "engine/core/scene.h"
#include "engine/core/time.h"
#include "engine/steps/steps.h"
#include "features/stages/story.h"
#include "framework/core/state.h"
#include "inventory/heroes/line_up.h"

namespace playthrough {

void playOpening(int taste)
{
    for (const char *step : {
             R"(until LoadingPanel "key Enter" "wait 0.5")",
             "within 20 hidden LoadingPanel",
             "press Over/Skip",
             "within 20 press DialogueSystem/BG",
             "key D down",
             "expect Guide.curGuidept 1",
             "key D up",
             "key W down",
             "key A down",
             "expect Guide.curGuidept 2",
             "key W up",
             "key A up",
             R"(until SelectDefaultRole "key J 1" "key K" "key O")",
         })
        Steps::play(step);

    // Both choices come from one number: a taste of 4 takes Cell1 and then Cell2, as 4 + 4 / 3 is
    // 5. Tastes 0 to 8 go through all nine pairs.
    constexpr int candidates = 3, mostLooks = 100;
    press("SelectDefaultRole/Roles/Cell{}", taste % candidates);
    press("SelectDefaultRole/Take");
    for (int look = 0; look < mostLooks && !sees("HerosJourneyPanel"); ++look)
        settle();
    press("HerosJourneyPanel/candidates/Cell{}", (taste + taste / candidates) % candidates);
    press("HerosJourneyPanel/Choose");
}

bool isFightOver()
{
    return std::ranges::any_of(
        std::array{"SuccessPanel", "NormalFailPanel", "PoliceSuccessPanel", "PVPEndPanel"}, sees);
}

// This means something only once isFightOver holds, since outside of PVP whatever is not a failure
// counts as a win. PVPEndPanel serves both outcomes, so its title decides.
static bool isVictory()
{
    if (sees("PVPEndPanel"))
        return !sees("PVPEndPanel/LoseTitle");
    return !sees("NormalFailPanel");
}

static void standAndFight()
{
    for (const char *key : {"key J 1", "key K", "key L", "key U", "key I", "key O"})
        Steps::play(key);
}

// In a square, with a blow or two at each corner.
static void fightCarelessly()
{
    constexpr std::array sides = {"key W 0.4", "key D 0.4", "key S 0.4", "key A 0.4"};
    constexpr std::array skills = {"key K", "key L", "key U"};
    // The turn is kept between calls and between fights. With three skills and four sides, the
    // same pair comes back after twelve turns.
    static size_t turn = 0;
    Steps::play("key J 1.2");
    Steps::play(skills[turn % skills.size()]);
    Steps::play(sides[turn++ % sides.size()]);
}

// The share is taken over the sums: heroes at 50 of 100 and 0 of 100 give 0.25. Health below zero
// counts as zero, so that a fallen hero does not lower the others' share. With no hero to read it
// gives 1, which leaves the caller's minimum alone.
static float healthOfTeam()
{
    float left = 0, full = 0;
    if (PlayerManager::Instance)
        for (const Ref<Player> &hero : PlayerManager::Instance->roleList)
            if (hero && hero->roleInfo) {
                left += std::max(0.f, hero->roleInfo->curHp);
                full += hero->roleInfo->HP;
            }
    return full > 0 ? left / full : 1;
}

static float healthOfWeakest()
{
    float least = 1;
    if (PlayerManager::Instance)
        for (const Ref<Player> &hero : PlayerManager::Instance->roleList)
            if (hero && hero->isInit)
                least = std::min(least, std::max(0.f, hero->roleInfo->curHp) / hero->roleInfo->HP);
    return least;
}

static int starsEarned()
{
    const auto fell = [](const Ref<Player> &hero) { return hero && hero->isDead; };
    return PlayerManager::Instance ? 3 - int(std::ranges::count_if(PlayerManager::Instance->roleList, fell))
                                   : 3;
}

// This goes into the message of a fight that does not end, to show who still stands and where.
static std::string whoIsLeft()
{
    std::string list;
    for (const RoleInfo *role : Scene::findAll<RoleInfo>()) {
        const Vec3 at = role->object().position();
        list += fmt::format("\n    {} with {:.0f} at {:.0f},{:.0f},{:.0f}", role->object().name(),
                            role->curHp, at.x, at.y, at.z);
    }
    return list;
}

static void fightOn()
{
    switch (manner) {
    case Manner::Standing:
        return standAndFight();
    case Manner::Careless:
        return fightCarelessly();
    case Manner::Nimble:
        return fightNimbly();
    }
}

Fight fight()
{
    constexpr double longest = 900;
    const int power = LineUp::GetTotalPower();
    Steps::play("within 30 shown FightPanel");
    settle();
    // The fight's length and its deadline are read from different clocks: the first from game
    // time, the second from the time since the start.
    const double begin = Time::game, deadline = Time::sinceStart + longest;
    double end = begin;
    float health = 1, weakest = 1;
    int stars = 3;
    while (!isFightOver()) {
        // This is thrown outside the try below, and is no StepFailed, so it leaves the loop and
        // also passes runErrand.
        if (Time::sinceStart > deadline)
            throw Stuck("a fight in " + Scene::name() + " does not end" + whoIsLeft());
        try {
            fightOn();
        } catch (const StepFailed &) { // a boss or a lesson has the screen
        }
        // The end is noted after each move, so neither the last settling nor the wait for the
        // result counts towards the length.
        end = Time::game;
        // Heroes are read once after each move, and the lowest values are kept. A hero who is
        // healed later does not raise them again.
        health = std::min(health, healthOfTeam());
        weakest = std::min(weakest, healthOfWeakest());
        stars = std::min(stars, starsEarned());
        settle();
    }
    Steps::wait(2);
    const bool isWon = isVictory();
    // Shares are cut down to whole percents, so 0.999 becomes 99. A win has at least one star
    // however many fell, and a loss has none.
    return {isWon,
            int(end - begin),
            power,
            int(100 * health),
            int(100 * weakest),
            isWon ? std::max(1, stars) : 0};
}

void fightStage()
{
    const int stage = std::max(1, HubState::CurrentLevel);
    // This has to be asked before the fight, because a win may give the stage its first star and
    // it would no longer look new.
    const bool isNew = Story::stars(stage) == 0;
    const Fight result = fight();
    if (isNew)
        diary().note(fmt::format("stage {}", stage), result);
}

} // namespace playthrough
