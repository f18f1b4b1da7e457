/*
 * Moves a hero's mission chain forward: deeds raise the count of the current mission, a met
 * mission gives its award, and taking the award opens the next one. Nothing is held here between
 * calls; progress() fetches the state and keep() stores it, so a change that is not kept is lost.
 * The state goes from Open to Met, then to the beginning of the next mission, or to ChainDone
 * after the last. Both chains share the code, and Pellan's own rules are chosen by comparing this
 * with pellan.
 */
#include "features/legends/mission_chain.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "framework/core/state.h"
#include "inventory/grants/grants.h"
#include "inventory/heroes/growth.h"
#include "inventory/heroes/roster.h"
#include "inventory/pay.h"
#include <algorithm>

std::vector<std::shared_ptr<const EpicMissionInfo>> MissionChain::missions() const
{
    // A position is an index into this list, so the order of the table's rows is the order of the
    // chain.
    auto rows = DataManager::emInfo.all();
    std::erase_if(rows, [this](const auto &row) { return row->Mission != number; });
    return rows;
}

int MissionChain::GetTotalMissionCount(const EpicMissionInfo &mission) const
{
    const int stones = this != &pellan ? 0 : mission.GiftTime1 ? mission.GiftTime1 : mission.GiftTime2;
    // The places must follow the numbers of Type: Type 1 takes Count, Type 8 the stones. Type 0
    // wraps to a huge index and gives 0, like a Type beyond 8.
    const int byType[] = {mission.Count,     mission.ItemCount, mission.EquipmentLv, mission.RoleStar,
                          mission.RuneCount, mission.CardCount, mission.ZecterCount, stones};
    return size_t(mission.Type - 1) < std::size(byType) ? byType[mission.Type - 1] : 0;
}

MissionProgress MissionChain::beginningOf(int position) const
{
    const EpicMissionInfo &mission = *missions().at(size_t(position));
    return {.position = position, .type = mission.Type, .total = GetTotalMissionCount(mission)};
}

MissionChain::Growth MissionChain::growthOf(int award) const
{
    constexpr int levels[] = {10, 20, 30, 35, 40, 50, 55, 60};
    constexpr size_t stars = 5;
    // An award of firstGrowthAward + 3 means level 35, and + 8 to + 12 a star. A smaller number
    // wraps around to a huge step and, like a larger one, is no growth.
    const size_t step = size_t(award - firstGrowthAward);
    return step < std::size(levels) ? Growth{levels[step]} : Growth{0, step < std::size(levels) + stars};
}

// Who has all stars already, from fragments, gets fragments for a star.
GoodsInfo MissionChain::goodsOf(const EpicMissionInfo &mission) const
{
    constexpr int fragmentsForStar = 50, mostStars = 6;
    const Growth growth = growthOf(mission.RewardItem);
    const auto grown = HeroRoster::Instance().FindRoleInRolelist(hero);
    if (growth.isStar && grown->Quality >= mostStars)
        return {grown->DebrisID, fragmentsForStar, 1};
    // For growth the goods stay empty, which tells takeAward to raise the hero instead.
    return growth ? GoodsInfo() : GoodsInfo{mission.RewardItem, mission.RewardItemCount, 1};
}

// --- Progress

namespace epic {

// What a deed adds to the count, and at which count the mission is met.
struct Step {
    int added = 0, goal = 0;
};

static int starsOf(int heroId)
{
    const auto hero = HeroRoster::Instance().FindRoleInRolelist(heroId);
    return hero ? hero->Quality : 0;
}

static bool countsWin(const EpicMissionInfo &mission, int condition, bool isAuto)
{
    // Without maps, or with a first one of 0, the condition must equal ArerType, and isAuto makes
    // no difference.
    if (mission.MapID.empty() || mission.MapID[0] == 0)
        return condition == mission.ArerType;
    return isAuto || std::ranges::count(mission.MapID, HubState::CurrentLevel);
}

static int stonesCounted(const EpicMissionInfo &mission, int stone, int used, bool isAuto)
{
    constexpr int lightStone = 22, shiningStone = 23;
    const int wanted = stone == lightStone     ? mission.GiftTime1
                       : stone == shiningStone ? mission.GiftTime2
                                               : 0;
    // With isAuto the full number is added at once. Otherwise used counts only when the mission
    // wants this stone.
    return isAuto ? wanted : wanted > 0 ? used : 0;
}

// None when the deed is not the one asked for.
static Step stepOf(const EpicMissionInfo &m, bool isPellans, int condition, int amount, bool isAuto)
{
    using enum EPIC_MISSION_TYPE;
    const auto when = [](bool counts, Step step) { return counts ? step : Step(); };
    switch (EPIC_MISSION_TYPE(m.Type)) {
    case 通关:
        return when(isPellans ? countsWin(m, condition, isAuto) : condition == m.ArerType, {1, m.Count});
    case 消耗:
        return when(condition == m.ItemId, {isAuto ? m.Count : amount, isPellans ? m.Count : m.ItemCount});
    case 装备升级:
        // If level 30 is asked for, a 35 counts for Tamsivar but not for Pellan. The full goal is
        // added, so one fitting deed meets the mission.
        return when(isPellans ? condition == m.EquipmentLv : condition >= m.EquipmentLv,
                    {m.EquipmentLv, m.EquipmentLv});
    case 角色升星:
        // The stars are read from the roster, so the hero must have risen before the deed is told.
        return when(condition == m.RoleId && starsOf(m.RoleId) >= m.RoleStar, {m.RoleStar, m.RoleStar});
    case 收集源晶:
        return when(condition == m.RuneColor, {1, m.RuneCount});
    case 收集卡牌:
        return when(condition == m.CardStar, {1, m.CardCount});
    case 收集变身器:
        return when(condition == m.ZecterStar, {1, m.ZecterCount});
    case 使用光之石:
        return when(isPellans,
                    {stonesCounted(m, condition, amount, isAuto), std::max(m.GiftTime1, m.GiftTime2)});
    }
    return {};
}

}

void MissionChain::RecordMissionProgress(EPIC_MISSION_TYPE type, int condition, int consumeNum,
                                         bool isAuto) const
{
    MissionProgress now = progress();
    if (int(type) != now.type || now.state != MissionProgress::Open)
        return;
    const epic::Step step = epic::stepOf(GetCurEpicMission(), this == &pellan, condition, consumeNum, isAuto);
    if (!step.added)
        return;
    now.count += step.added;
    if (now.count >= step.goal) {
        // For Pellan's missions all that was used up counts, also beyond the goal.
        const bool isSum = type == EPIC_MISSION_TYPE::消耗 || type == EPIC_MISSION_TYPE::使用光之石;
        // At 8 of 10, using 5 more leaves 13 for Pellan but 10 for Tamsivar.
        if (this != &pellan || !isSum)
            now.count = step.goal;
        now.state = MissionProgress::Met;
    }
    keep(now);
}

void MissionChain::tellBoth(EPIC_MISSION_TYPE type, int condition)
{
    tamsivar.RecordMissionProgress(type, condition);
    pellan.RecordMissionProgress(type, condition);
}

bool MissionChain::CheckIsComplete() const
{
    MissionProgress now = progress();
    // Also true after ChainDone, so true does not mean that an award is waiting.
    if (now.state != MissionProgress::Open)
        return true;
    if (now.type == int(EPIC_MISSION_TYPE::角色升星)) {
        now.count = epic::starsOf(GetCurEpicMission().RoleId);
        now.state = now.count >= GetCurEpicMission().RoleStar ? MissionProgress::Met : MissionProgress::Open;
        keep(now);
    } else if (now.type == int(EPIC_MISSION_TYPE::消耗)) {
        // The count shows what is held now and may fall again. The mission stays Open here even
        // with enough, because handIn has to take the items.
        now.count = ItemsManager::Instances().GetItems(GetCurEpicMission().ItemId);
        keep(now);
    }
    return now.state == MissionProgress::Met;
}

bool MissionChain::handIn() const
{
    MissionProgress now = progress();
    // The call of pay stands last, so items are taken only for an open mission of this type.
    if (now.state != MissionProgress::Open || now.type != int(EPIC_MISSION_TYPE::消耗) ||
        !pay({{GetCurEpicMission().ItemId, GetCurEpicMission().ItemCount}}))
        return false;
    now.state = MissionProgress::Met;
    keep(now);
    return true;
}

bool MissionChain::takeAward() const
{
    if (progress().state != MissionProgress::Met)
        return false;

    // The award comes while its own mission is still the current one, and so counts for no other.
    HeroRoster &roster = HeroRoster::Instance();
    const EpicMissionInfo &mission = GetCurEpicMission();
    if (const GoodsInfo goods = goodsOf(mission); goods.Num)
        Grants::AddAllData(goods.Type, goods.Num, output);
    else if (const Growth growth = growthOf(mission.RewardItem); growth.isStar)
        HeroGrowth::QualityUp(*roster.FindRoleInRolelist(hero));
    else
        HeroGrowth::LevelUpTo(*roster.FindRoleInRolelist(hero), growth.level);

    SetNextMission();
    // The new mission may be met already, for instance by stars the hero has, so it is checked
    // without waiting for a deed.
    CheckIsComplete();
    return true;
}

void MissionChain::SetNextMission() const
{
    MissionProgress now = progress();
    now.state = MissionProgress::ChainDone; // unless another one follows
    // After the last mission the position stays, so the record still points into the chain when it
    // is read again.
    keep(size_t(now.position + 1) < missions().size() ? beginningOf(now.position + 1) : now);
}
