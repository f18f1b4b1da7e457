/*
 * Looks up rows of the building tables and turns them into what the hometown works with: a
 * building's standing at a level, its effects as label and text, and the price of its next step.
 * The pair lookups scan a table for the first row where both columns fit, and give null when there
 * is none. A HomeBuildingData reads its rows once, in the constructor, so a changed level or
 * changeLv needs a newly built object for its limits and effects to follow. From that object
 * nextStep chooses the kind of step and BuildAdvance::of reads the price one row further on.
 */
#include "features/hometown/home_building_data.h"
#include "data/tables/data_manager.h"
#include "engine/text/numbers.h"
#include "features/hometown/text_format_util.h"
#include "framework/core/m_debug.h"
#include "framework/text/text.h"

#include <algorithm>
#include <climits>
#include <cmath>

namespace hometown {

// The columns come as member pointers, so one loop serves tables that name their id and level
// differently. Of duplicate rows the first wins. The row still belongs to the table, so callers
// must not delete it.
template<class Row> static const Row *rowAt(const Table<const Row> &table, int Row::*idColumn, int id,
                                            int Row::*levelColumn, int level)
{
    for (const auto &row : table)
        if ((*row).*idColumn == id && (*row).*levelColumn == level)
            return row.get();
    return nullptr;
}

const BuildLevel *Tables::GetBuildingLevel(int id, int level)
{
    return rowAt(DataManager::BuildLevelInfo, &BuildLevel::Id, id, &BuildLevel::Level, level);
}

const BuildBreak *Tables::GetBuildingBreak(int id, int changeLv)
{
    return rowAt(DataManager::BuildBreakInfo, &BuildBreak::ID, id, &BuildBreak::ChangeLv, changeLv);
}

const BuildEffect *Tables::GetBuildingEffect(int id, int level)
{
    return rowAt(DataManager::BuildEffectInfo, &BuildEffect::Id, id, &BuildEffect::Level, level);
}

const BuildReward *Tables::GetCCandSFBuildingReward(int id, int level)
{
    return rowAt(DataManager::BuildRewardInfo, &BuildReward::Id, id, &BuildReward::Blevel, level);
}

const BuildCore *Tables::GetRCBuildingReward(int id)
{
    return DataManager::BuildCoreInfo.find(&BuildCore::Id, id).get();
}

std::vector<const BuildCore *> Tables::GetBuildCores()
{
    std::vector<const BuildCore *> rows;
    for (const auto &row : DataManager::BuildCoreInfo)
        rows.push_back(row.get());
    return rows;
}

const BuildQuest *Tables::GetBuildingQuestForID(int id)
{
    return DataManager::BuildQuestInfo.find(&BuildQuest::Id, id).get();
}

std::vector<const BuildQuest *> Tables::GetBuildingQuestForBuildID(int id)
{
    // With `down` set and INT_MAX as the limit, the level test lets every row of the building
    // through.
    return GetBuildingQuestForBuildID(id, INT_MAX, true);
}

std::vector<const BuildQuest *> Tables::GetBuildingQuestForBuildID(int id, int level, bool down)
{
    std::vector<const BuildQuest *> rows;
    // With `down`, level 3 takes the rows of levels up to 3, otherwise just those of level 3. The
    // rows keep the table's order.
    for (const auto &row : DataManager::BuildQuestInfo)
        if (row->BuildId == id && (down ? row->Level <= level : row->Level == level))
            rows.push_back(row.get());
    return rows;
}

std::string questQualityName(int quality)
{
    static constexpr const char *TaskLevels[] = {"home_64", "home_65", "home_66",
                                                 "home_67", "home_68", "home_69"};
    // A quality outside 0 to 5 takes the nearest name: 7 reads as home_69, -1 as home_64.
    return text(TaskLevels[std::clamp(quality, 0, 5)]);
}

static std::string asNumber(float value)
{
    return toText(value);
}

static std::string asDuration(float minutes)
{
    // The minutes lose their fraction before they become seconds, so 2.5 gives 120 and not 150. An
    // infinite or undefined value becomes 0, because converting it to an integer has no defined
    // result.
    return TextFormatUtil::SetTimeText(std::isfinite(minutes) ? int64_t(minutes) * 60 : 0);
}

static std::string asQuality(float quality)
{
    return questQualityName(int(quality));
}

struct EffectLook {
    const char *label;
    std::string (*write)(float);
};

static const std::vector<EffectLook> &effectLooks(HomeBuildingType type)
{
    constexpr auto asPercent = TextFormatUtil::SetPercentText;
    // The rows stand for types 1 to 4, and the entries of a row follow the slot enums of the
    // header. A new or moved slot has to change in both places, or a value gets another's label
    // and format.
    static const std::vector<EffectLook> looks[] = {
        {{"home_44", asNumber}, {"home_45", asNumber}, {"home_46", asDuration}},
        {{"home_47", asDuration}, {"home_48", asNumber}, {"home_49", asPercent}, {"home_50", asNumber}},
        {{"home_51", asNumber}, {"home_52", asPercent}},
        {{"home_53", asPercent},
         {"home_54", asNumber},
         {"home_55", asQuality},
         {"home_56", asPercent},
         {"home_57", asNumber}}};
    // The three airports, types 4 to 6, share the last row: type 6 is clamped to 4 and gives index
    // 3.
    return looks[std::clamp(int(type), 1, 4) - 1];
}

}

std::pair<std::string, std::string> BuildPro::GetPropetyInShow(HomeBuildingType type, int slot) const
{
    const auto &looks = hometown::effectLooks(type);
    // The cast turns a negative slot into a huge number, so one comparison catches both ends.
    if (size_t(slot) >= looks.size())
        return {"-1", "-1"};
    return {text(looks[size_t(slot)].label), looks[size_t(slot)].write(effect(slot))};
}

// A level outside 2 to 30 becomes 1, so the 0 of a fresh save reads as level 1. Where a table has
// no row, the fields it would fill keep their defaults.
HomeBuildingData::HomeBuildingData(HomeBuildingType type, int lv, int breakLv)
    : id(int(type)), level(lv >= 2 && lv <= highestLevel ? lv : 1)
{
    using hometown::Tables;
    // The row of remake 0 supplies the bound for breakLv, which must be known before the row of
    // the actual remake is looked up further down. Without it changeLv stays 0.
    if (const BuildBreak *first = Tables::GetBuildingBreak(id, 0))
        changeLv = std::clamp(breakLv, 0, first->BreakMax);
    if (const BuildLevel *row = Tables::GetBuildingLevel(id, level))
        tarLv = row->TagLv;
    if (const BuildBreak *row = Tables::GetBuildingBreak(id, changeLv)) {
        maxLv = row->LvMax;
        breakMax = row->BreakMax;
        curName = row->BName;
        desc = row->BuildInfo;
    }
    // Copies five values at most. A shorter row leaves fewer, and effect() answers 0 for the slots
    // beyond them.
    if (const BuildEffect *row = Tables::GetBuildingEffect(id, level))
        proValue.assign(row->Num.begin(), row->Num.begin() + long(std::min(row->Num.size(), proCount)));
    else
        MDebug::Log("shujuweikong");
}

HomeTaskType HomeBuildingData::nextStep() const
{
    // Levels come before remakes: at level 10 with maxLv 10, changeLv 0 and breakMax 2, the answer
    // is a remake. The row of the next changeLv then brings its own maxLv.
    return level < maxLv ? HomeTaskType::升级 : changeLv < breakMax ? HomeTaskType::改造 : HomeTaskType::无;
}

std::string HomeBuildingData::ToString() const
{
    return formatted("id:{0},name:{1},level:{2},changeLv:{3},maxLv:{4},tarLv{5}",
                     {id, langueageName(), level, changeLv, maxLv, tarLv});
}

std::optional<BuildAdvance> BuildAdvance::of(const HomeBuildingData &building, HomeTaskType step)
{
    using hometown::Tables;
    // Any step other than a remake, 无 included, is priced as a level. A building at level 4 looks
    // for the row of level 5, and when that is missing the result is empty.
    if (step == HomeTaskType::改造) {
        if (const BuildBreak *row = Tables::GetBuildingBreak(building.id, building.changeLv + 1))
            return BuildAdvance{row->ItemId, row->ItemNum, row->PriceType, row->Price, row->Time, row->VipLv};
    } else if (const BuildLevel *row = Tables::GetBuildingLevel(building.id, building.level + 1)) {
        return BuildAdvance{row->ItemId, row->ItemNum, row->PriceType, row->Price, row->Time};
    }
    return {};
}
