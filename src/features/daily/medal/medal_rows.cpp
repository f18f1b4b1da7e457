#include "features/daily/medal/medal_rows.h"
#include "data/save/record_reader.h"

Table<const Medal> MedalTables::seasons("Medal", TableFile::OnFirstUse);
Table<const MedalReward> MedalTables::rewards("MedalReward", TableFile::OnFirstUse);
Table<const MedalTask> MedalTables::tasks("MedalTask", TableFile::OnFirstUse);

// "0" and "0:0" stand for nothing.
static std::vector<MedalPerk> perksOf(const std::string &entries)
{
    std::vector<MedalPerk> perks;
    for (const std::string &entry : split(entries, ",")) {
        RecordReader pieces(entry, ":");
        if (const MedalPerk perk{{pieces.number(), pieces.number(), 1}, pieces.number() == 1};
            perk.goods.Type)
            perks.push_back(perk);
    }
    return perks;
}

static daily::Goods goodsOfEntries(const std::string &entries)
{
    daily::Goods goods;
    for (const MedalPerk &perk : perksOf(entries))
        goods.push_back(perk.goods);
    return goods;
}

daily::Goods Medal::BonusShowList() const
{
    return goodsOfEntries(reward0);
}

std::vector<MedalPerk> Medal::Reward1Array() const
{
    return perksOf(reward1);
}

std::vector<MedalPerk> Medal::Reward2Array() const
{
    return perksOf(reward2);
}

daily::Goods MedalReward::NormalMedalReward() const
{
    return goodsOfEntries(medal1);
}

daily::Goods MedalReward::AdvancedMedalReward() const
{
    return goodsOfEntries(medal2);
}

// A task with the `task_type` 2 names one by its place here, the `fight_type`. With 4 the `equip_type` counts
// on from the last fight.
std::span<const MedalTaskEventKey> MedalTaskEventKey::all()
{
    using enum PanelName;
    static constexpr MedalTaskEventKey keys[] = {
        {"", Null, "calendar"},
        {"StoryCopy", TollgatePanel, "sailboat"},
        {"UniversePrison", WPrisonPanel, "lock"},
        {"Fight_1V1", PvpSelectPanel, "boxing-glove"},
        {"Fight_3V3", PvpSelectPanel, "trophy"},
        {"FirePractise", SparkSelectPanel, "flame"},
        {"FireTower", WPyrelleTowerPanel, "lighthouse"},
        {"UnlimitedChallenge", UniverseChaseOrdersPanel, "scroll"},
        {"AncientRuins", WPolicePanel, "shield"},
        {"BossChallenge", WorldBossReadyPanel, "octopus"}, // 9
        {"Equipment", EquipmentPanel, "hammer"},
        {"BodyChange", SpecialEquipmentPanel, "compass"},
        {"SourceDiamonds", BlessPanel, "crystal-ball"},
        {"Card", ScienceTechnologyPanel, "card"},
    };
    return keys;
}

const MedalTaskEventKey &MedalTask::GetEventKey() const
{
    constexpr int fight = 2, growth = 4, lastFight = 9;
    const auto keys = MedalTaskEventKey::all();
    const int place = task_type == fight ? fight_type : task_type == growth ? lastFight + equip_type : 0;
    return place > 0 && place < std::ssize(keys) ? keys[size_t(place)] : keys.front();
}

std::vector<int> MedalTask::MapIdList() const
{
    std::vector<int> maps;
    for (const std::string &piece : split(mapid, ","))
        if (const int map = toInt(piece).value_or(0))
            maps.push_back(map);
    return maps;
}
