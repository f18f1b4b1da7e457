/*
 * Keeps the tries, the first wins and the awards of the world boss, and the choice of fighters and
 * supporters. The day's counts are read through ReadData, which begins a new day when the date has
 * changed; the flags outlast the day and are read directly. Changes to the record are saved
 * through SaveData, which first rescues foreign data under the same key. The heroes who have won
 * are a separate text in the preferences, so a win must be reported to both WorldBoss and
 * WorldBossTeam.
 */
#include "features/modes/world_boss/world_boss.h"
#include "data/clock/time_data_manager.h"
#include "data/save/m_player_prefs.h"
#include "data/save/record_reader.h"
#include "data/save/save_data_manager.h"
#include "data/save/saved.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/challenges.h"
#include "data/tables/rows/heroes.h"
#include "engine/store/preferences.h"
#include "framework/core/m_debug.h"
#include "inventory/grants/grants.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "inventory/heroes/skill_data_manager.h"
#include "inventory/heroes/skills.h"
#include "sdk/common/server_params.h"

namespace world_boss {

constexpr size_t flagCount = WorldBoss::weekdays * WorldBoss::difficulties;
constexpr const char *airportsEntry = "42";

// A short list, or one with a damaged number, keeps its sound part.
static std::vector<int> flagsOf(const std::string &text)
{
    // Missing flags become 0 and surplus ones are cut, so the list has 21 places, one for each
    // flagIndex.
    std::vector<int> flags = RecordReader(text, ";").numbers("_");
    flags.resize(flagCount);
    return flags;
}

// Older saves have the airport's missions under our key: records of six pieces, with "," between them.
static bool isAirports(const std::string &text)
{
    // Our own text has ";" between its five pieces, so a text with one is ours.
    return text.find(';') == std::string::npos &&
           RecordReader(RecordReader(text, ",").text(), "_").size() == 6;
}

struct WorldBossSaveRecord {
    int remainNum = WorldBoss::triesADay;
    std::vector<int> gotAward = flagsOf(""), firstPass = flagsOf("");
    DateTime currentDate = TimeDataManager::NowTime();
    int todayFightNum = 0;

    // Damage costs the day's counts at most: an award that was taken stays taken.
    static std::optional<WorldBossSaveRecord> Parse(const std::string &text)
    {
        MDebug::Log(text);
        // Our record begins afresh in memory only; the found text stays in the archive until
        // SaveData moves it.
        if (isAirports(text))
            return WorldBossSaveRecord();
        RecordReader pieces(text, ";");
        const WorldBossSaveRecord record{pieces.number(), flagsOf(pieces.text()), flagsOf(pieces.text()),
                                         pieces.date(), pieces.number()};
        if (pieces.sound())
            return record;
        SaveDataManager::putAside(WorldBoss::SAVE_WB_DATA, text);
        // The fields not named take their defaults: 5 tries, the present time and no win today.
        return WorldBossSaveRecord{.gotAward = record.gotAward, .firstPass = record.firstPass};
    }
    std::string ToString() const
    {
        return join(std::array{toText(remainNum), join(gotAward, "_"), join(firstPass, "_"),
                               currentDate.text(), toText(todayFightNum)},
                    ";");
    }
};

static Saved<WorldBossSaveRecord> record(WorldBoss::SAVE_WB_DATA);

// The airport's missions move to their own entry before ours covers them.
static void SaveData()
{
    // An entry that already holds something is not overwritten. After the first save our text has
    // ";", so the move does not repeat.
    const std::string found = SaveDataManager::GetGameArchiveDic(WorldBoss::SAVE_WB_DATA);
    if (isAirports(found) && SaveDataManager::GetGameArchiveDic(airportsEntry).empty())
        SaveDataManager::SaveData(airportsEntry, found);
    record.save();
}

static WorldBossSaveRecord &ReadData()
{
    // ClearData dates the new record now, so the next read passes. It uses the record directly, as
    // calling ReadData from there would lead back here.
    if (!TimeDataManager::IsSameDay(record->currentDate))
        WorldBoss::ClearData();
    return *record;
}

static size_t flagIndex()
{
    // The difficulties of one day lie side by side: Tuesday is day 1, so its difficulty 2 is 2 + 3
    // * 1 = 5. The last flag is 2 + 3 * 6 = 20.
    return size_t(WorldBoss::currentPos + WorldBoss::difficulties * WorldBoss::todayIndex);
}

}

// --- The boss

bool WorldBoss::isClosed()
{
    return LBaseData::GetServerParamI("drakmaw", 0) == 1;
}

void WorldBoss::chooseDay(int weekday)
{
    todayIndex = weekday;
    const BossInfo &row = bossOf(weekday);
    // Begins with the difficulty at which the day's row lists its own map. With three levels and
    // no match, 3 % 3 falls back to 0.
    currentPos = int(std::ranges::find(row.Level, row.MapId) - row.Level.begin()) % difficulties;
}

const BossInfo &WorldBoss::bossOf(int weekday)
{
    return *DataManager::bossInfo.at(mondaysRow + weekday);
}

const BossInfo &WorldBoss::bossInfo()
{
    // Two steps: the weekday's row lists the ids of its difficulty rows in Level, and currentPos
    // picks one of them. A place or id that does not exist throws.
    return *DataManager::bossInfo.at(bossOf(todayIndex).Level.at(size_t(currentPos)));
}

int WorldBoss::remainNum()
{
    return world_boss::ReadData().remainNum;
}

int WorldBoss::todayFightNum()
{
    return world_boss::ReadData().todayFightNum;
}

bool WorldBoss::doFirstPass()
{
    return world_boss::record->firstPass[world_boss::flagIndex()] == 1;
}

bool WorldBoss::gotFirstAward()
{
    return world_boss::record->gotAward[world_boss::flagIndex()] == 1;
}

const char *WorldBoss::takeFirstAward()
{
    if (!doFirstPass())
        return "pyt_33";
    if (gotFirstAward())
        return "pyt_34";
    // Marked and saved before anything is granted, so a repeated call is turned away even if the
    // granting breaks off.
    world_boss::record->gotAward[world_boss::flagIndex()] = 1;
    world_boss::SaveData();
    const BossInfo &row = bossInfo();
    // DropNum must hold a count for each of Drops, in the same order.
    for (size_t i = 0; i < row.Drops.size(); ++i)
        Grants::AddAllData(row.Drops[i], row.DropNum.at(i), OUTPUTTYPE::世界boss副本);
    return nullptr;
}

void WorldBoss::OnSuccess()
{
    // Read first, so that a win after midnight takes its try from the new day: 5 becomes 4,
    // whatever was left yesterday.
    auto &today = world_boss::ReadData();
    today.remainNum = std::max(0, today.remainNum - 1);
    today.firstPass[world_boss::flagIndex()] = today.todayFightNum = 1;
    world_boss::SaveData();
}

void WorldBoss::ClearData()
{
    // The new value is complete before it replaces the old, so the flags carry over; tries, date
    // and the day's win return to their defaults.
    auto &record = world_boss::record;
    *record = {.gotAward = record->gotAward, .firstPass = record->firstPass};
    world_boss::SaveData();
}

void WorldBoss::ReadOldData()
{
    constexpr const char *mark = "wsv3f2s1d2f13af", *awards = "sfadjk35d445d", *passes = "sfapajk35d445d";
    Preferences &device = preferences();
    if (!device.has(mark))
        return;
    world_boss::record->gotAward = world_boss::flagsOf(device.getString(awards));
    // Without old passes, the record keeps the ones it has.
    if (const std::string passed = device.getString(passes); !passed.empty())
        world_boss::record->firstPass = world_boss::flagsOf(passed);
    // This is what saves the imported flags, and it restores the day's tries too. The old keys go
    // only afterwards, so an import that was broken off can run again.
    ClearData();
    for (const char *key : {mark, awards, passes})
        device.erase(key);
}

// --- The team

void WorldBossTeam::OnShow(int difficulty, int map)
{
    difficultValue = difficulty;
    mapId = map;
}

void WorldBossTeam::clearPicks()
{
    useRoleId.clear();
    helpHero.clear();
}

std::vector<WorldBossTeam::Hero> WorldBossTeam::canUseHeroList()
{
    // difficultValue must be 0 to 2; 1 asks for heroes of level 50.
    return HeroRoster::Instance().CanUseInWorldBoss(difficult[difficultValue]);
}

std::vector<int> WorldBossTeam::yetUseRoleId()
{
    return RecordReader(MPlayerPrefs::GetString(SAVE_YET_USE_HERO), ";").numbers("_");
}

bool WorldBossTeam::hasWonToday(const HeroData &hero)
{
    return std::ranges::count(yetUseRoleId(), baseIdOf(hero)) > 0;
}

bool WorldBossTeam::helps(const HeroData &hero)
{
    return std::ranges::any_of(helpHero, [&](const Hero &each) { return baseIdOf(*each) == baseIdOf(hero); });
}

const char *WorldBossTeam::whyNotFight(const HeroData &hero)
{
    return hasWonToday(hero) ? "pyt_114" : helps(hero) ? "pyt_113" : nullptr;
}

// A hero is either fighter or supporter: this refuses the fighters, and whyNotFight refuses the
// supporters. A second call for the same hero takes him out again, which works with a full list
// too; a sixth is refused.
const char *WorldBossTeam::toggleHelper(const Hero &hero)
{
    if (useRoleId.has(*hero))
        return "pyt_113";
    if (const int place = TeamRules::placeOf(helpHero, hero); place >= 0)
        helpHero.erase(helpHero.begin() + place);
    else if (helpHero.size() < mostHelpers)
        helpHero.push_back(hero);
    else
        return "pyt_116";
    return nullptr;
}

const char *WorldBossTeam::whyNotStart()
{
    return useRoleId.size() < 3 ? "kqe_272" : WorldBoss::remainNum() <= 0 ? "pyt_29" : nullptr;
}

int WorldBossTeam::lentSkillOf(const HeroData &hero)
{
    const auto row = HeroRows::FindRoleNotClone(baseIdOf(hero));
    const std::vector<int> skills = row ? HeroSkills::GetBaseAddSkills(*row) : std::vector<int>();
    // Level 65 lends the second skill and level 80 the third. A hero with too few skills for his
    // rank, or without a row, lends none.
    const size_t rank = hero.Level >= 80 ? 2 : hero.Level >= 60 ? 1 : 0;
    return rank < skills.size() ? skills[rank] : 0;
}

std::vector<std::shared_ptr<SkillData>> WorldBossTeam::GetHelpSkillData()
{
    std::vector<std::shared_ptr<SkillData>> skills;
    for (const Hero &hero : helpHero)
        if (auto skill = SkillDataManager::CreateSkill(lentSkillOf(*hero)))
            skills.push_back(std::move(skill));
    return skills;
}

void WorldBossTeam::OnSuccess()
{
    // The text is replaced as a whole, so earlier winners are read first and the new ones added
    // behind them.
    std::vector<int> used = yetUseRoleId();
    std::ranges::copy(useRoleId.ids(), std::back_inserter(used));
    if (!used.empty())
        MPlayerPrefs::SetString(SAVE_YET_USE_HERO, join(used, "_"));
}

// WorldBoss::ClearData does not touch this key, so a new day needs this call as well.
void WorldBossTeam::ClearData()
{
    MPlayerPrefs::DeleteKey(SAVE_YET_USE_HERO);
}
