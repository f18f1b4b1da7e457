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

MedalTaskEventKey MedalTask::GetEventKey() const
{
    constexpr int fight = 2, growth = 4, modes = int(MedalTaskEventKey::BossChallenge), kindsOfGear = 4;
    if (task_type == fight && fight_type >= 1 && fight_type <= modes)
        return MedalTaskEventKey(fight_type);
    if (task_type == growth && equip_type >= 1 && equip_type <= kindsOfGear)
        return MedalTaskEventKey(modes + equip_type);
    return MedalTaskEventKey::None;
}

std::vector<int> MedalTask::MapIdList() const
{
    std::vector<int> maps;
    for (const std::string &piece : split(mapid, ","))
        if (const int map = toInt(piece).value_or(0))
            maps.push_back(map);
    return maps;
}
