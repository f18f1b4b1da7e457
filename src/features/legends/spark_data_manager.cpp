/*
 * Keeps a climb through a tower of levels, decides which heroes may fight there and rolls what its
 * maps drop. The climb and the hero checks share one saved record, reached through ReadData, which
 * starts it at the first level when it holds none. A win goes through recordWin: SetPassLevel
 * moves the record to the next level, then the heroes' uses go down. Lookups answer null or 0 for
 * an unknown id, and the climb builds on that, as level id 0 means that none is left.
 */
#include "features/legends/spark_data_manager.h"
#include "data/save/m_player_prefs.h"
#include "data/save/record_reader.h"
#include "data/save/saved.h"
#include "data/stages/map_data_manager.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/maps.h"
#include "features/modes/common/mode_team.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include <algorithm>

// --- The record

static auto usesOf(SparkRecord &record, int heroId)
{
    return std::ranges::find(record.useHeroDic, heroId, &std::pair<int, int>::first);
}

// Four numbers and the uses, joined by plus signs: in 1+101+0+0+12_2,15_1 hero 12 has two fights
// left and hero 15 one. ToString writes the same form, so change both together.
std::optional<SparkRecord> SparkRecord::AnaysisData(const std::string &data)
{
    RecordReader pieces(data, "+");
    SparkRecord record{pieces.number(), pieces.number(), pieces.number(), pieces.number(), {}};
    const std::string uses = pieces.text();
    // Level id 0 is the top and needs no row. Any other id must be in the table, or the whole
    // record is refused.
    const bool isOnTheTower =
        SparkDataManager::GetSparkData(record.currentLayer) &&
        (!record.currentLevelId || SparkDataManager::GetSparkLevel(record.currentLevelId));
    if (!pieces.sound() || pieces.left() || !isOnTheTower) {
        MDebug::Log("数据错误！已初始化数据。");
        return std::nullopt;
    }

    // Of two entries for one hero the first stays; the later one is only logged.
    for (const std::string &entry : uses.empty() ? std::vector<std::string>() : split(uses, ",")) {
        RecordReader pair(entry, "_");
        const int hero = pair.number();
        const int left = pair.number();
        if (usesOf(record, hero) == record.useHeroDic.end())
            record.useHeroDic.emplace_back(hero, left);
        else
            MDebug::LogError(formatted("重复数据，请检查！:英雄id：{0}，使用次数：{1}", {hero, left}));
    }
    MDebug::Log("ReadData:" + data);
    return record;
}

std::string SparkRecord::ToString() const
{
    std::vector<std::string> uses;
    for (const auto &[hero, left] : useHeroDic)
        uses.push_back(toText(hero) + '_' + toText(left));
    return join(std::array{currentLayer, currentLevelId, currentScore, lastLevel}, "+") + '+' +
           join(uses, ",");
}

static Saved<SparkRecord> savedClimb(
    SparkDataManager::DATA_SPARK, SparkRecord::AnaysisData,
    [](const SparkRecord &record) { return record.ToString(); }, SavedEntry::Preference);

SparkRecord &SparkDataManager::ReadData()
{
    // Layer 0 marks a record that has not begun. DefaultData works on savedClimb directly, so it
    // does not come back in here.
    if (savedClimb.readIfDue() && !savedClimb->currentLayer)
        DefaultData();
    return *savedClimb;
}

void SparkDataManager::SaveData()
{
    savedClimb.save();
    MDebug::Log(savedClimb->ToString());
}

void SparkDataManager::DefaultData()
{
    *savedClimb = {};
    if (const auto first = GetSparkData(0); first && !first->LevelId.empty()) {
        savedClimb->currentLayer = first->Level;
        savedClimb->currentLevelId = first->LevelId[0];
    }
    SaveData();
}

void SparkDataManager::ClearData()
{
    DefaultData();
}

// --- The tables

std::shared_ptr<const SparkData> SparkDataManager::GetSparkData(int level)
{
    const auto &layers = DataManager::SparkDatas;
    return level == 0 && !layers.empty() ? layers[0] : layers.find(&SparkData::Level, level);
}

std::vector<SparkDataManager::Level> SparkDataManager::GetSparkLevelList(int layerId)
{
    std::vector<Level> levels;
    if (const auto layer = GetSparkData(layerId))
        for (const int id : layer->LevelId)
            if (const Level level = GetSparkLevel(id))
                levels.push_back(level);
    return levels;
}

SparkDataManager::Level SparkDataManager::GetSparkLevel(int levelId)
{
    return DataManager::SparkLevels.find(&SparkLevel::LevelId, levelId);
}

int SparkDataManager::GetSparkLevel()
{
    const Level level = GetSparkLevel(CurrentLevelId());
    return level ? level->MapId : 0;
}

SparkDataManager::Level SparkDataManager::GetSparkLevelForMapId(int mapId)
{
    return DataManager::SparkLevels.find(&SparkLevel::MapId, mapId);
}

int SparkDataManager::GetMapLevelId(int mapId)
{
    const Level level = GetSparkLevelForMapId(mapId);
    return level ? level->LevelId : 0;
}

static bool asksNothing(const std::vector<int> &need)
{
    return need.empty() || need[0] == 0;
}

std::vector<std::string> SparkDataManager::GetNeeds(const SparkLevel &level)
{
    // Kinds count from 1: kind 2 gives ico_13 for the attack and ico_07 for the race. A kind
    // outside 1 to 3 makes at() throw.
    static constexpr std::array HeroAtk = {"ico_12", "ico_13", "ico_14"},
                                HeroRace = {"ico_03", "ico_07", "ico_05"};
    static constexpr const char *noLimit = "ico_15";
    std::vector<std::string> needs;
    for (const auto &[need, signs] : {std::pair(level.AtkTypeNeed, HeroAtk), {level.RaceNeed, HeroRace}})
        if (!asksNothing(need))
            for (const int kind : need)
                needs.push_back(signs.at(size_t(kind - 1)));
    if (needs.empty())
        needs.push_back(noLimit);
    return needs;
}

// --- The climb

int SparkDataManager::CurrentLevelPoint()
{
    const Level level = GetSparkLevel(CurrentLevelId());
    return level ? level->Point : topPoint;
}

bool SparkDataManager::IsPass(int levelId)
{
    const Level level = GetSparkLevel(levelId);
    // Goes by the step alone: with a level of step 3 next, steps 1 and 2 are passed, on any
    // branch. With no level left, CurrentLevelPoint gives topPoint and every id counts as passed.
    return CurrentLevelPoint() == topPoint || (level && level->Point < CurrentLevelPoint());
}

void SparkDataManager::SetPassLevel(int levelId)
{
    const Level level = GetSparkLevel(levelId);
    if (!level)
        return;
    SparkRecord &climb = ReadData();
    // A boss ends its layer; the number stops at 8, the last one.
    if (level->Boss == 1 && climb.currentLayer < topLayer)
        ++climb.currentLayer;
    MDebug::Log("level.MapId:" + toText(level->MapId));
    const auto map = MapDataManager::getMapData(level->MapId);
    // The first follower is taken; chooseBranch can put another in its place. Without a follower
    // the id becomes 0, which with layer 8 is what isAtTop looks for.
    climb.currentLevelId = map && !map->Follow.empty() ? GetMapLevelId(map->Follow[0]) : 0;
    SaveData();
}

void SparkDataManager::recordWin(const Heroes &heroes)
{
    SetPassLevel(CurrentLevelId());
    SetSparkLevelPass(heroes);
}

// --- Who may go

static bool meetsNeed(std::vector<int> SparkLevel::*need, int kind)
{
    const auto level = SparkDataManager::GetSparkLevel(SparkDataManager::CurrentLevelId());
    // At the top there is no level to ask, so nobody is let in.
    return level && (asksNothing(*level.*need) || std::ranges::count(*level.*need, kind));
}

bool SparkDataManager::CheckNeedRace(const HeroData &hero)
{
    return meetsNeed(&SparkLevel::RaceNeed, hero.Species);
}

bool SparkDataManager::CheckNeedAtkType(const HeroData &hero)
{
    return meetsNeed(&SparkLevel::AtkTypeNeed, hero.AttackType);
}

bool SparkDataManager::CheckHeroLevel(const HeroData &hero)
{
    return hero.Level >= leastHeroLevel;
}

// Uses are saved under the id of the skin that was worn. They are the hero's, whatever it wears now.
MultiHeroData SparkDataManager::GetHeroWear(const HeroData &hero)
{
    int left = usesAWeek;
    // Each matching entry takes off what was used under that id: with 2 left under one skin and 1
    // under another, 3 - 1 - 2 gives 0.
    for (const auto &[id, uses] : ReadData().useHeroDic)
        if (id == hero.RoleID || std::ranges::count(hero.skins, id))
            left -= usesAWeek - uses;
    return {hero.RoleID, 100, std::max(0, left)};
}

SparkDataManager::Heroes SparkDataManager::GetDataList()
{
    Heroes heroes = ownedHeroes();
    std::erase_if(heroes, [](const auto &hero) { return !CheckHeroLevel(*hero); });
    // Rank 0 can go, 1 has no fights left, 2 is not what the level takes, tired or not. The stable
    // sort keeps the roster's order within a rank.
    std::ranges::stable_sort(
        heroes, {}, [](const auto &hero) { return !CheckCanUse(*hero) ? 2 : !CheckHeroWear(*hero); });
    return heroes;
}

void SparkDataManager::SetSparkLevelPass(const Heroes &heros)
{
    std::vector<int> ids;
    for (const auto &hero : heros)
        if (hero)
            ids.push_back(hero->RoleID);
    UpToUseList(ids);
}

void SparkDataManager::UpToUseList(const std::vector<int> &heroList)
{
    SparkRecord &climb = ReadData();
    // A first fight writes down 2 left, later ones take 1 off. AllowTestButton holds back only the
    // later ones.
    for (const int id : heroList)
        if (const auto uses = usesOf(climb, id); uses == climb.useHeroDic.end())
            climb.useHeroDic.emplace_back(id, usesAWeek - 1);
        else if (!HubState::AllowTestButton)
            --uses->second;
    SaveData();
}

// --- Drops

std::vector<SparkDropItem> SparkDataManager::rollDrops(int mapId)
{
    const Level level = GetSparkLevelForMapId(mapId);
    // This only looks the map up in the list. SetFirstGiftMapData enters it, and until then each
    // roll gets the same answer.
    return level ? StageDrops::GetSparkDropItem(*level, std::ranges::count(FirstGiftMapList(), mapId) > 0)
                 : std::vector<SparkDropItem>();
}

std::vector<int> SparkDataManager::FirstGiftMapList()
{
    std::vector<int> maps;
    for (const std::string &piece : split(MPlayerPrefs::GetString(DATA_SPARK_FIRST_GIFT), ","))
        if (const auto id = toInt(piece))
            maps.push_back(*id);
    return maps;
}

void SparkDataManager::SetFirstGiftMapData(int mapID)
{
    std::vector<int> maps = FirstGiftMapList();
    if (!std::ranges::count(maps, mapID))
        maps.push_back(mapID);
    // The list has its own key, so DefaultData leaves it alone when a week begins anew.
    MPlayerPrefs::SetString(DATA_SPARK_FIRST_GIFT, join(maps, ","));
    MDebug::Log("FirstGift:" + join(maps, ","));
}
