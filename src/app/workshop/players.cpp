// The players whom a file of steps can begin as. What they have done goes through the rules of its features,
// which save. The game is started anew afterwards.
#include "data/save/profile.h"
#include "data/save/tutorial_record.h"
#include "data/tables/data_manager.h"
#include "data/tables/item_kinds.h"
#include "data/tables/rows/events.h"
#include "data/tables/rows/gear.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/items.h"
#include "economy/vip/vip_tower_sys.h"
#include "engine/steps/steps.h"
#include "engine/text/numbers.h"
#include "features/daily/achievements/achievement_data_manager.h"
#include "inventory/gear/power_gem_data_manager.h"
#include "inventory/grants/grants.h"
#include "inventory/heroes/line_up.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "inventory/heroes/skin_rules.h"
#include "inventory/heroes/skins.h"
#include "inventory/items_manager.h"
#include "shell/hub/ui_game_manager.h"
#include "shell/main_menu/start_pop_ups.h"
#include "windows/ui_manager_base.h"

#include <numeric>

namespace workshop {
namespace {

// The values serve as indices into fortunes, so both must keep the same order.
enum class Career {
    New,     // has chosen a first hero
    Midway,  // is past the tutorials, and in the third chapter
    Veteran, // has every feature open, and plenty of everything
};

// --- What they have done

struct Fortune {
    int level, stage, eliteStage; // the stages are those to be fought next
    size_t heroes;                // the first of the table
    // For gear this is the highest quality: findGear() goes through 1 to quality in turn.
    int heroLevel, quality;
    int diamonds, gold, energy, ofEachItem;
    size_t pieces; // of each kind of gear
};
// One row for each Career. The midway player is at level 12, fights stage 20 and elite stage 5
// next, and has 5 heroes of level 15 and quality 2, 10 of each item that piles up, and 8 pieces of
// each kind of gear.
constexpr Fortune fortunes[] = {
    {1, 1, 1, 1, 1, 1, 0, 0, 0, 0, 0},
    {12, 20, 5, 5, 15, 2, 2'000, 100'000, 100, 10, 8},
    {30, 54, 54, 24, 40, 4, 100'000, 10'000'000, 500, 500, 24},
};

void walkTheStory(Career career)
{
    const Fortune &fortune = fortunes[int(career)];
    PlayerDataManager &profile = PlayerDataManager::Instance();
    profile.Player.Level = fortune.level;
    for (const auto &[mode, next] :
         {std::pair(TOLLGATE_MODE::普通, fortune.stage), {TOLLGATE_MODE::精英, fortune.eliteStage}}) {
        // The stage to be fought next is open but has no stars; those before it get three. Midway
        // that is 1 to 19 and, for the elite, 1 to 4. With 1 as the next stage the loop below does
        // nothing.
        profile.setCurrentMaxLevel(next, mode);
        for (int stage = 1; stage < next; ++stage)
            profile.setLevelStar(toText(stage), 3, mode);
    }
    profile.SavePlayerData();
}

// For a hero the callers pass the level as count and the stars or quality as quality.
void grant(int id, int count, int quality = 1)
{
    Grants::AddAllData(id, count, OUTPUTTYPE::不发送, quality, false);
}

void winHeroes(const Fortune &fortune)
{
    size_t won = 0;
    for (const auto &[id, hero] : DataManager::Roles)
        if (id <= HeroRows::lastHero && won < fortune.heroes) {
            grant(id, fortune.heroLevel, fortune.quality);
            // The first heroes won also fill the line-up until its places are taken. The grant has
            // to come before, because the hero is looked up in the roster here.
            if (won < LineUp::ToPlayRole.size())
                LineUp::ChangeToPlayList(int(won), HeroRoster::Instance().FindRoleInRolelist(id));
            ++won;
        }
}

// From all over the table, so that they differ; a short table gives some twice.
template<class Rows, class Row> void findGear(const Rows &rows, int Row::*id, const Fortune &fortune)
{
    // The index spreads the pieces evenly: 8 pieces from 100 rows take rows 0, 12, 25, 37, 50, 62,
    // 75 and 87, while 5 rows give 0, 0, 1, 1, 2, 3, 3, 4. Without pieces the loop never starts,
    // so nothing is divided by zero.
    for (size_t i = 0; i < fortune.pieces; ++i)
        grant(*rows[i * rows.size() / fortune.pieces].*id, 1, 1 + int(i) % fortune.quality);
}

void gatherGoods(Career career)
{
    const Fortune &fortune = fortunes[int(career)];
    winHeroes(fortune);
    if (career == Career::New)
        return;
    ItemsManager &ledger = ItemsManager::Instances();
    // What does not pile up is given once, however rich the player is.
    for (const auto &[id, item] : DataManager::Items)
        grant(id, item->PileAmount > 1 ? fortune.ofEachItem : 1);
    // The currencies come after the loop over the whole table, which may have granted the same
    // ids.
    ledger.SetItems(1, fortune.diamonds);
    ledger.SetItems(2, fortune.gold);
    ledger.SetItems(3, fortune.energy);
    ledger.SetItems(21, fortune.diamonds); // honour
    findGear(DataManager::Equipments, &EquipmentData::ID, fortune);
    findGear(DataManager::Runes, &RunesData::ID, fortune);
    findGear(DataManager::Zecters, &ZectersData::ID, fortune);
    findGear(DataManager::Cards, &CardData::id, fortune);
    if (career != Career::Veteran)
        return;
    PowerGemDataManager::Instance().TestCreatePowerGem();
    for (const auto &[id, gift] : DataManager::GiftBags)
        grant(id, 1);
}

void goOnTheJourney(Career career)
{
    if (career == Career::New)
        return;
    const bool isVeteran = career == Career::Veteran;
    AchievementDataManager::SaveSelectHeroId(5004);
    // The midway player has the awards of the steps with ids up to 112, the veteran those of the
    // whole list and the end of the journey as well.
    for (const auto &step : AchievementDataManager::getHeroJourneyList())
        if (isVeteran || step->ID < 113)
            AchievementDataManager::setAwardGot(*step);
    if (isVeteran)
        AchievementDataManager::SaveEndJoureny();
}

void passTutorials(Career career)
{
    // The number that stands for a finished tutorial differs from key to key, so each is listed
    // with its own. A new player gets none of these, just the "FirstCG" set below.
    static constexpr std::pair<const char *, int> ends[] = {{"teach22", 2},  {"Teach18", 2}, {"Teach20", 3},
                                                            {"Teach11", 2},  {"Teach12", 3}, {"autoGet", 1},
                                                            {"TeamTeach", 1}};
    TutorialRecord::SetTutorial("FirstCG", 2);
    if (career != Career::New)
        for (const auto &[key, end] : ends)
            TutorialRecord::SetTutorial(key, end);
}

// --- The words

void becomePlayer(const StepWords &given)
{
    static const std::map<std::string, Career> careers = {
        {"new", Career::New}, {"midway", Career::Midway}, {"veteran", Career::Veteran}};
    // Checked before anything is played, so a wrong word fails without touching the save.
    if (!careers.contains(given[0]))
        throw StepFailed("the players are new, midway and veteran");
    Steps::play("shown Cover");
    // The four run in this order on the same career, and each decides for itself what a new player
    // goes without.
    for (const auto live : {walkTheStory, gatherGoods, goOnTheJourney, passTutorials})
        live(careers.at(given[0]));
}

// From the cover, and past the pop-ups and tutorials that greet the player.
void goToMenu(const StepWords &)
{
    Steps::play("shown Cover");
    StartPopUps::yetOpenActivity = true; // the offers would come back with each return to the menu
    // Both flags have to be set before Start is pressed, as the menu comes up right after it.
    UIGameManager::Instance().SkipTorialStep = true;
    Steps::play("press Cover/Start");
    Steps::play("within 30 shown MainPanel");
    constexpr int mostPopUps = 20;
    UIManagerBase &windows = *UIManagerBase::Instances;
    // The wait gives the next pop-up time to appear after the last was closed; the first half
    // second without one ends the step. After 20 closings, at least 10 seconds, it fails instead
    // of going on forever.
    for (int closed = 0; closed < mostPopUps; ++closed) {
        Steps::wait(0.5f);
        if (!windows.JudgeHavePopUpWindow())
            return;
        windows.HidePanel(windows.GetPopOpenPanel());
    }
    throw StepFailed("the pop-ups do not end");
}

void giveGoods(const StepWords &given)
{
    // A word left out counts as 1 and one that is no number as 0, so "give 5003" means one of it
    // in quality 1.
    const auto number = [&](size_t word) { return word < given.size() ? toInt(given[word]).value_or(0) : 1; };
    if (!UIManagerBase::Instances)
        Steps::play("shown Cover");
    // An id must be a known item or have an owner among the grants; otherwise the step fails here,
    // before anything is granted.
    if (!EnumOfItems::exists(number(0)) && !Grants::owners.contains(number(0)))
        throw StepFailed("nothing has this id");
    grant(number(0), number(1), number(2));
}

// Three heroes of different kinds, grown as they usually are when a team has so much power.
void leadTeam(const StepWords &given)
{
    static constexpr std::array heroes = {5003, 5002, 5004};
    constexpr int mostLevels = 80, levelsOfStar = 20;
    // Levels 1 to 20 have 2 stars, 21 to 40 have 3, and level 80 has 5.
    const auto starsAt = [](int level) { return 2 + (level - 1) / levelsOfStar; };
    const int wanted = toInt(given[0]).value_or(0);
    std::array<int, heroes.size()> levels{}, powers{};
    // The heroes gain a level in turn, so their levels are never more than one apart. The last one
    // reaches 80 after the others, so testing it alone is enough. A power out of reach ends with
    // the three at level 80 and is no failure.
    for (size_t next = 0;
         std::accumulate(powers.begin(), powers.end(), 0) < wanted && levels.back() < mostLevels;
         next = (next + 1) % heroes.size()) {
        const int level = ++levels[next];
        // The power is measured on a hero created for this level. The roster gets its heroes in
        // the loop below, once the levels are settled.
        powers[next] = HeroRows::CreateRole(heroes[next], starsAt(level), level)->CurrentPower();
    }
    for (size_t slot = 0; slot < heroes.size(); ++slot) {
        grant(heroes[slot], levels[slot], starsAt(levels[slot]));
        LineUp::ChangeToPlayList(int(slot), HeroRoster::Instance().FindRoleInRolelist(heroes[slot]));
    }
}

void dressUp(const StepWords &)
{
    HeroRoster &roster = HeroRoster::Instance();
    // Again a copy, so that buying and wearing may change roleList during the loop. A hero with
    // fewer than two skins has nothing to change into.
    for (const auto &hero : std::vector(roster.roleList))
        if (hero->isOwn && hero->skins.size() > 1)
            SkinRules::wearSkin(*HeroSkins::BuySkin(*hero, 1));
}

// The words that the step files can use, with their arguments and what they call. "player" also
// names "restart" and "menu" as the words that go with it.
const StepWord playerWords[] = {
    {"player", "CAREER", becomePlayer, StepWord::Act, {"restart", "menu"}},
    {"menu", "", goToMenu},
    {"vip", "LEVEL", [](const StepWords &given) { VipTowerSys::ForceVipLevel(toInt(given[0]).value_or(0)); }},
    {"progress", "STAGE",
     [](const StepWords &given) {
         // Just this field is set: unlike in walkTheStory(), no stars are given and nothing is
         // saved here. A word that is no number gives stage 1.
         PlayerDataManager::Instance().Player.Scene = toInt(given[0]).value_or(1);
     }},
    {"developer", "", [](const StepWords &) { HubState::AllowTestButton = true; }},
    {"give", "ID COUNT [QUALITY]", giveGoods},
    {"source", "ID",
     [](const StepWords &given) { ItemsManager::Instances().JudgePanel(toInt(given[0]).value()); },
     StepWord::Move},
    {"dress", "", dressUp},
    {"team", "POWER", leadTeam},
};

} // namespace
} // namespace workshop
