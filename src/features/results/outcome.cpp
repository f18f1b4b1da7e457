/*
 * Turns a finished fight into lasting changes, and into a record of them for the windows. A win
 * passes through a fixed order: trials end, the heroes' bars are noted, the mode's steps run, then
 * come experience, stars, the next stage, the goods and the log. The order matters because these
 * steps share `HubState::CurrentLevel` and the line-up, and some of them change what others read.
 * A defeat only runs its steps and looks up what could have been had. Calling a hero by fragments
 * stands apart and pays before it activates him.
 */
#include "features/results/outcome.h"
#include "data/save/profile.h"
#include "data/save/tutorial_record.h"
#include "data/stages/fight_setup.h"
#include "data/stages/map_data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/maps.h"
#include "economy/vip/vip_tower_sys.h"
#include "engine/core/time.h"
#include "engine/text/numbers.h"
#include "features/results/level_modes.h"
#include "features/stages/story.h"
#include "framework/core/state.h"
#include "inventory/gear/equipment_data_manager.h"
#include "inventory/grants/grants.h"
#include "inventory/hero_lists.h"
#include "inventory/heroes/growth.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "inventory/logs/send_data.h"

static std::shared_ptr<const MapData> foughtMap()
{
    if (auto map = MapDataManager::getMapData(HubState::CurrentLevel))
        return map;
    // The callers use the map without a check, so an unknown level has to stop here, before
    // anything is counted or granted.
    throw std::runtime_error("no map " + toText(HubState::CurrentLevel));
}

static void takeSteps(const std::vector<LevelMode::Step> &steps, const MapData &stage)
{
    for (const LevelMode::Step &step : steps)
        step(stage);
}

// --- Experience

static constexpr int firstBreakLevel = 61, lastBreakLevel = 80;

static ExpGain::Stand standOf(const PlayerData &player)
{
    // 30 of 120 points give 0.25. At the highest level, or where nothing is needed, the bar is
    // full and no division by zero can happen.
    const int need = player.Level < player.MaxLevel ? PlayerDataManager::GetLevelUpExp(player) : 0;
    return {player.Level, need > 0 ? float(player.Exp) / float(need) : 1};
}

static ExpGain::Stand standOf(const HeroData &hero)
{
    if (hero.Level >= lastBreakLevel)
        return {hero.Level, 1};
    // From level 61 to 79 the bar runs on `breakExp`, below that on `RoleExp`; from 80 on it is
    // full.
    const bool isBreaking = hero.Level >= firstBreakLevel;
    const int need =
        isBreaking ? HeroGrowth::GetBreakNeedExp(hero.Level) : HeroGrowth::getRoleLevelUpExp(hero);
    return {hero.Level, need > 0 ? float(isBreaking ? hero.breakExp : hero.RoleExp) / float(need) : 0};
}

static std::vector<HeroOutcome> heroesOf(const FightReport &report)
{
    std::vector<HeroOutcome> heroes;
    for (const auto &hero : HeroRoster::Instance().fightRoleList) {
        if (!hero)
            continue;
        const int maxLevel = hero->Level >= firstBreakLevel ? lastBreakLevel : hero->MaxLevel();
        // The heroes gathered so far serve as the index, so the report must leave out empty places
        // as well: with A, nobody, B in the line-up, B reads entry 1. A hero beyond the report's
        // end counts as having survived.
        const bool survived = heroes.size() >= report.survived.size() || report.survived[heroes.size()];
        // Both stands start out equal, so a hero who gains nothing shows a bar that does not move.
        heroes.push_back({hero, {standOf(*hero), standOf(*hero), maxLevel, 0}, survived});
    }
    return heroes;
}

static void JustAddExp(Victory &victory)
{
    // The fraction is cut off: 25 points at 1.5 give 37.
    const int gained = int(VipTowerSys::GetVipBouns().expMulitple * float(victory.FightMapData->RoleExp));
    for (HeroOutcome &each : victory.heroes) {
        if (HeroLists::CannotGetExp.contains(baseIdOf(*each.hero)))
            continue;
        HeroGrowth::AddExp(*each.hero, gained, false);
        HeroGrowth::LevelUp(*each.hero, false);
        // Read only after the level-up, while `before` dates from `heroesOf`, which therefore has
        // to run first.
        each.exp.after = standOf(*each.hero);
        each.exp.exp = gained;
    }

    // A reference and not a copy, so the same name gives the new stand after the experience is
    // granted.
    const PlayerData &player = PlayerDataManager::Instance().Player;
    victory.player.maxLevel = player.MaxLevel;
    victory.player.before = standOf(player);
    Grants::SetPlayData(victory.FightMapData->PlayerExp, false);
    victory.player.after = standOf(player);
    victory.player.exp = victory.FightMapData->PlayerExp;
}

// --- Progress

static void moveTutorialsOn()
{
    // Each lesson moves on from one exact value, so further wins leave it alone.
    if (TutorialRecord::GetTutorial("Teach12") == 2)
        TutorialRecord::SetTutorial("Teach12", 3);
    if (TutorialRecord::GetTutorial("Teach11") == 0)
        TutorialRecord::SetTutorial("Teach11", 1);
}

// Each fallen hero costs one, but a win is worth a star even when the last fell with the boss.
static int CheckGetStar(const std::vector<HeroOutcome> &heroes)
{
    // None fallen gives 3 stars, one gives 2, and three would give 0 but are raised to 1.
    const int stars = std::max(1, 3 - int(std::ranges::count(heroes, false, &HeroOutcome::survived)));
    PlayerDataManager::Instance().setLevelStar(toText(HubState::CurrentLevel), stars, HubState::tollgateMode);
    return stars;
}

static void openNextStage()
{
    PlayerDataManager &profile = PlayerDataManager::Instance();
    // Moves the shared level itself. Whatever needs the stage just fought must have read it
    // before, as the stars do; at `MaxScene` the level stays.
    if (HubState::CurrentLevel < profile.Player.MaxScene)
        profile.setCurrentMaxLevelInCache(++HubState::CurrentLevel);
}

static int SetPlayerGold(const MapData &stage, int coins)
{
    const int gold = VipTowerSys::goldOfFight(stage.Money, coins);
    ItemsManager::Instances().AddItemsInCache(Currencies::Gold, gold, LevelMode::current().output);
    return gold;
}

static void AddPriceData(Victory &victory, int coins)
{
    const LevelMode &mode = LevelMode::current();
    const MapData &stage = *victory.FightMapData;
    if (!mode.isChase())
        victory.gold = SetPlayerGold(stage, coins);
    victory.loot = mode.drops(stage, true);
    // Runs after the drops, so the hook finds the goods already granted.
    if (const auto hook = ModeHooks::paid.find(mode.mode); hook != ModeHooks::paid.end())
        hook->second(stage);
}

static void endTrials()
{
    HeroRoster &roster = HeroRoster::Instance();
    auto &heroes = roster.fightRoleList;
    // The flag is cleared even if the line-up is empty. Only the first place is given back to the
    // hero from the roster.
    if (std::exchange(SkinTrialState::IsTryRole_Ads, false) && !heroes.empty() && heroes[0])
        heroes[0] = roster.FindRoleInRolelist(baseIdOf(*heroes[0]));
    HeroTrialState::IsTryHero = false;
}

// A lesson is due from the win on, with its gift: the menu, or the window that it is about, goes on with it
// whatever became of the show.
static bool isDueFromNowOn(const char *lesson)
{
    if (TutorialRecord::GetTutorial(lesson) != 0)
        return false;
    TutorialRecord::SetTutorial(lesson, 1);
    return true;
}

static int tutorialOf(const Victory &victory)
{
    const int stage = victory.FightMapData->MapID;
    // Null unless this win was a first clear that gave a hero's fragments, so repeating stage 1 or
    // 4 brings no lesson about him.
    const auto &called = victory.loot.IsFirstDropRole ? victory.loot.CallRole : nullptr;
    if (stage == 1 && called)
        return called->isOwn ? 14 : 11;
    // The lesson is marked by the very question, so it is asked last, when all else holds.
    if (stage == 4 && called && called->Quality == 1 && isDueFromNowOn("Teach16"))
        return 15;
    if ((stage == 5 && isDueFromNowOn("Teach18")) || (stage == 8 && isDueFromNowOn("Teach20")))
        return 18;
    return 0;
}

// --- The two ends

Victory Victory::settle(const FightReport &report)
{
    endTrials(); // first: a lent skin learns nothing, the hero himself does
    const LevelMode &mode = LevelMode::current();
    // Kept for the log at the end, because `openNextStage` moves the shared level on.
    const int level = HubState::CurrentLevel;
    Victory victory;
    victory.FightMapData = foughtMap();
    victory.heroes = heroesOf(report);
    const MapData &stage = *victory.FightMapData;
    victory.seconds = int(Time::sinceStart - HudState::GameTime);
    victory.isNewest = PlayerDataManager::Instance().Player.Scene == level;
    const struct : Referable {
    } thisWin;
    // Has to listen before the goods are granted, as gear comes with them. If several better
    // pieces come, the last one's id remains.
    EquipmentDataManager::betterPieceCame.listen(
        thisWin, [&](const EquipmentDataManager::Piece &piece) { victory.betterPiece = piece->ID; });

    if (mode.mode == ResultState::levelType) // an unknown mode pays like the story, but does not count as it
        takeSteps(mode.onWin, stage);
    if (!mode.isChase())
        JustAddExp(victory);
    moveTutorialsOn();
    victory.stars = CheckGetStar(victory.heroes);
    openNextStage();

    AddPriceData(victory, report.coins);
    // Depends on the loot, so it follows `AddPriceData`.
    victory.tutorial = tutorialOf(victory);

    SendData::SendDatas(10);
    mode.sendPlayLog(true, level);
    return victory;
}

FightLoot settleDefeat()
{
    const LevelMode &mode = LevelMode::current();
    const auto stage = foughtMap();
    takeSteps(mode.onLoss, *stage);
    // Modes without a retry return empty loot, and their drops are not even asked for.
    if (mode.consolation != DefeatConsolation::Revive)
        return {};
    HeroTrialState::IsTryHero = false;
    return mode.drops(*stage, false);
}

// --- Fragments

FragmentGoal FragmentGoal::of(const HeroData &hero)
{
    constexpr int allStars = 6;
    // A hero who is not owned looks up the row of his present quality, an owned one that of the
    // next: at quality 2 that is row 2 or row 3. With six stars, or without a row, the need is 0,
    // which never counts as reached.
    const auto next = HeroGrowth::getRoleQualityData(hero.Quality + hero.isOwn);
    return {HeroGrowth::getNumofDebris(hero), hero.Quality < allStars && next ? next->Need : 0};
}

bool callByFragments(const HeroData &hero)
{
    const FragmentGoal goal = FragmentGoal::of(hero);
    // Paying comes last in the condition, so nothing is spent on a hero who is owned or still
    // short. With 12 fragments and a need of 10, 10 are asked for.
    if (hero.isOwn || !goal.isReached() || !pay({{hero.DebrisID, goal.need}}))
        return false;
    HeroRoster::Instance().RoleActivation(hero, true);
    if (TutorialRecord::GetTutorial("autoGet") == 0)
        TutorialRecord::SetTutorial("autoGet", 1);
    return true;
}
