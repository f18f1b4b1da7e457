/*
 * Keeps the day's guard entries as one short text in the preferences, decides who may go and
 * whether a fight may start, and pays for a fight at its end. Each question about the entries
 * reads that text anew, and each change writes a whole new record over it. settle closes a fight:
 * it grants the goods, adds the gold, takes an entry and then reports to the tasks.
 */
#include "features/modes/guard/guard.h"
#include "data/clock/time_data_manager.h"
#include "data/save/m_player_prefs.h"
#include "data/save/profile.h"
#include "data/save/record_reader.h"
#include "economy/vip/vip_tower_sys.h"
#include "features/daily/achievements/achievement_data_manager.h"
#include "features/daily/seven_days/seven_day_data_manager.h"
#include "features/results/fight_tasks.h"
#include "framework/core/event_center.h"
#include "inventory/grants/grants.h"
#include "inventory/logs/log_manager.h"
#include "inventory/pay.h"
#include "windows/progress_gates.h"

const GuardDay &GuardDay::of(int weekday)
{
    using enum AttributeEnum;
    // The place in the table is the weekday, which must be 0 to 6: weekday 4 gives {RoleSpecies,
    // 2, "pyt_16"}.
    static constexpr GuardDay week[] = {
        {RoleAttackType, 0, "pyt_18"}, {RoleAttackType, 1, "pyt_12"}, {RoleAttackType, 2, "pyt_13"},
        {RoleAttackType, 3, "pyt_14"}, {RoleSpecies, 2, "pyt_16"},    {RoleSpecies, 3, "pyt_15"},
        {RoleSpecies, 1, "pyt_17"},
    };
    return week[weekday];
}

HeroRoster::Heroes GuardDay::CanCholicedHeroList() const
{
    if (attributeId == 0)
        return ownedHeroes();
    const auto ofTheKind = HeroRoster::Instance().ScreenRole(attribute, attributeId);
    return HeroRoster::ScreenShowRole(ofTheKind.value(), AttributeEnum::RoleIsOwn, 1).value();
}

// --- Entries

namespace guard {

struct Entries {
    // Worked out whenever an Entries is built without values, so it follows the VIP bonus of that
    // moment: a bonus of 1 gives 2 entries.
    int remainTimes = 1 + VipTowerSys::GetVipBouns().addBigboss;
    int todayPolice = 0;
};

static void SaveData(const Entries &entries)
{
    MPlayerPrefs::SetString(Guard::SAVE_POLICE_DATA,
                            join(std::array{entries.remainTimes, entries.todayPolice}, "_"));
}

static Entries ReadData()
{
    const std::string saved = MPlayerPrefs::GetString(Guard::SAVE_POLICE_DATA);
    // The first read already writes the record, which fixes the day's entries at the present VIP
    // bonus. A later rise does not change them by itself.
    if (saved.empty())
        SaveData({});
    RecordReader pieces(saved, "_");
    // Braces evaluate from left to right, so the first number read is remainTimes, in the order
    // SaveData writes: "1_1" is one entry left after a fight.
    const Entries entries{pieces.number(), pieces.number()};
    return pieces.sound() ? entries : Entries();
}

static void reportFight()
{
    constexpr int guardStood = 2, withAnybody = 6, withTheseHeroes = 7;
    AchievementDataManager::FinishLevel(Deed::Guard, 0);
    LogManager::SendPlayLog(Currencies::Energy, 0, 1, Guard::level);
    SevenDayDataManager::CompleteTask(MapTypeEnum::Guard, 0);
    EventCenter::Broadcast("AncientRuins");
    FightTasks::pellanMission(guardStood);
    FightTasks::epicMission(guardStood);
    FightTasks::heroTask(withAnybody, {});
    FightTasks::heroTask(withTheseHeroes, Guard::policeHeroDataList.heroes());
}

}

int Guard::GetRemainTimes()
{
    return guard::ReadData().remainTimes;
}

int Guard::todayPolice()
{
    return guard::ReadData().todayPolice;
}

void Guard::ReduceTimes()
{
    // The second value is a mark, not a count, so it is 1 after any number of fights. The entries
    // stop at 0.
    guard::SaveData({std::max(0, GetRemainTimes() - 1), 1});
}

void Guard::ClearData()
{
    guard::SaveData({});
}

void Guard::OnVIPUp()
{
    static bool hadOneEntry;
    hadOneEntry = VipTowerSys::VipLevel() < vipOfSecondEntry;
    guard::ReadData(); // a new record has the tries of the level before the rise
    VipTowerSys::OnVipUpgradeEvent.listen([] {
        // The exchange clears the flag, so the entry is added once. From 2 to 3 nothing happens
        // and the flag stays; from 3 to 4 one is added; from 4 to 5 none.
        if (VipTowerSys::VipLevel() >= vipOfSecondEntry && std::exchange(hadOneEntry, false))
            guard::SaveData({GetRemainTimes() + 1, todayPolice()});
    });
}

bool Guard::CanShowRedpoint()
{
    return TimeDataManager::isServerTime && PlayerDataManager::Instance().Player.Scene > opensAbove::guard &&
           GetRemainTimes() > 0;
}

// --- A fight

const char *Guard::whyNotStart()
{
    if (policeHeroDataList.size() == 0)
        return "kqe_305";
    if (GetRemainTimes() <= 0)
        return VipTowerSys::GetVipBouns().addBigboss < 1 ? "pyt_28" : "pyt_29";
    return nullptr;
}

// Call it once for each fight, as every call pays and takes an entry.
void Guard::settle(const std::vector<GoodsInfo> &pickedUp, int bossmoney)
{
    constexpr auto source = OUTPUTTYPE::警备队;
    for (const GoodsInfo &goods : pickedUp)
        for (int i = 0; i < goods.Num; ++i) // a box is granted once, whatever its count
            Grants::AddAllData(goods.Type, 1, source);
    paidGold = VipTowerSys::goldOfFight(bossmoney);
    ItemsManager::Instances().AddItems(Currencies::Gold, paidGold, source);
    ReduceTimes();
    guard::reportFight();
}
