#include "features/daily/achievements/achievement_data_manager.h"
#include "data/clock/time_data_manager.h"
#include "data/save/profile.h"
#include "data/save/save_data_manager.h"
#include "data/save/save_key.h"
#include "data/save/saved.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/events.h"
#include "data/tables/rows/heroes.h"
#include "economy/stamina/energys_manager.h"
#include "engine/store/preferences.h"
#include "engine/text/numbers.h"
#include "framework/core/m_debug.h"
#include "inventory/heroes/roster.h"
#include "inventory/items_manager.h"
#include "inventory/pay.h"
#include "inventory/save_datas.h"
#include <algorithm>

using Achievements = AchievementDataManager;
using Counts = AchievementRecord;

// --- The save

static Saved<AchievementRecord> savedDeeds(SaveKey::SAVE_ACHIEVEMENT_DATA);
static Achievements::Rows AchievementList;

static void reopenDailyRows()
{
    for (const auto &row : AchievementList)
        if (row->MissionTag == Achievements::dailyTag)
            row->isReached = row->isAwardGet = row->isShow = false;
}

AchievementRecord &Achievements::record()
{
    if (savedDeeds.readIfDue())
        ReadAchievementData();
    return *savedDeeds;
}

const AchievementRecord &Achievements::counters()
{
    return record();
}

void Achievements::ReadAchievementData()
{
    for (const auto &row : DataManager::Achievements) { // they may hold another archive's progress
        row->isReached = row->isAwardGet = row->isTeachFinish = row->isShow = false;
        row->passedTimes = row->intensifyTimes = 0;
    }
    AchievementList = SaveDatas::Instance().ReadAchievementList();

    const DateTime now = TimeDataManager::NowTime();
    if (constexpr const char *oldDay = "ACH_CURRENTDATA"; SaveDataManager::HasKey(oldDay)) {
        const std::string day = preferences().getString(oldDay);
        MDebug::Log(day);
        *savedDeeds = AchievementRecord::InitOld();
        if (day != toText(now.dayOfYear()))
            ClearData();
        SaveAchievementData();
        SaveDataManager::DeleteKey(oldDay);
    } else if (!daily::isToday(savedDeeds->currentTime) &&
               !SaveDataManager::GetGameArchiveDic(SaveKey::SAVE_ACHIEVEMENT_DATA).empty()) {
        savedDeeds->beginDay(now);
        SaveAchievementData();
    }
}

void Achievements::SaveAchievementData(bool send)
{
    send ? savedDeeds.save()
         : SaveDataManager::SaveDataInCache(SaveKey::SAVE_ACHIEVEMENT_DATA, savedDeeds->ToString());
}

void Achievements::saveList(bool send)
{
    SaveDatas::Instance().SaveAchievementList(send, &AchievementList);
}

void Achievements::ClearData()
{
    record().beginDay(TimeDataManager::NowTime());
    reopenDailyRows();
    saveList();
    SaveAchievementData();
}

// --- Counting

void Achievements::countDeed(Deed::Kind kind, int times, bool send)
{
    auto &[total, today] = record().done[kind];
    total = daily::addCapped(total, times);
    today = daily::addCapped(today, times);
    SaveAchievementData(send);
}

void Achievements::count(int &number, bool send)
{
    number = daily::addCapped(number, 1);
    SaveAchievementData(send);
}

void Achievements::countQuality(Counts::ByQuality &counts, int quality, bool send)
{
    if (quality >= 1 && quality <= std::ssize(counts))
        count(counts[size_t(quality - 1)], send);
}

void Achievements::CountWinPVPTimes()
{
    count(record().WinPVPTimesTotal);
    count(record().WinPVPTimesToday);
}

void Achievements::CountEquipmentNumber(bool send)
{
    count(record().EquipmentNumber, send);
}

void Achievements::CountRuneNumber()
{
    count(record().RuneNumber);
}

void Achievements::CountZecterNumber()
{
    count(record().ZecterNumber);
}

void Achievements::CountCardNumber()
{
    count(record().CardNumber);
}

void Achievements::CountEquipmentQualityNumber(int quality, bool send)
{
    countQuality(record().EquipmentQualityNumber, quality, send);
}

void Achievements::CountRuneQualityNumber(int quality)
{
    countQuality(record().RuneQualityNumber, quality);
}

void Achievements::CountZecterQualityNumber(int quality)
{
    countQuality(record().ZecterQualityNumber, quality);
}

void Achievements::CountCardQualityNumber(int quality)
{
    countQuality(record().CardQualityNumber, quality);
}

// --- The rows

const Achievements::Rows &Achievements::getAchievementList()
{
    record();
    return AchievementList;
}

void Achievements::sortAchievementList()
{
    record();
    std::ranges::sort(AchievementList, {},
                      [](const Row &row) { return std::tuple(row->isAwardGet, !row->isReached, row->ID); });
}

Achievements::Rows Achievements::ScreenMissionList(AchievementType type)
{
    Rows rows = getAchievementList();
    std::erase_if(rows, [type](const Row &row) {
        const bool isPermanent = row->MissionTag > dailyTag && row->MissionTag < journeyTag;
        return row->isReached || !isPermanent || row->MissionType != int(type);
    });
    return rows;
}

Achievements::Rows Achievements::ScreenAchieveList(int missionTag)
{
    Rows rows = getAchievementList();
    std::erase_if(rows, [missionTag](const Row &row) { return row->MissionTag != missionTag; });
    return rows;
}

// --- How far each has come

int Achievements::getRoleNumberOfLevel(int level)
{
    return int(std::ranges::count_if(HeroRoster::Instance().roleList,
                                     [level](const auto &hero) { return hero->Level >= level; }));
}

int Achievements::getRoleNumberOfQuality(int quality)
{
    return int(std::ranges::count_if(HeroRoster::Instance().roleList,
                                     [quality](const auto &hero) { return hero->Quality >= quality; }));
}

static int countAt(const Counts::ByQuality &counts, int quality)
{
    return quality >= 1 && quality <= std::ssize(counts) ? counts[size_t(quality - 1)] : 0;
}

static std::optional<daily::Goal> goalOfToday(const Achievement &row, const Counts &counts)
{
    if (!Deed::of(row.LevelType))
        return {};
    const bool isForLevels = row.LevelType == Deed::EquipmentLevels;
    return {{counts.timesOf(row.LevelType).today,
             isForLevels ? row.EquipmentLevelUpTimes : row.LevelPassedTimes}};
}

static std::optional<daily::Goal> goalOfHeroes(const Achievement &row)
{
    if (!row.RoleID && !row.RoleLevel)
        return {{Achievements::getRoleNumberOfQuality(row.RoleQuality), row.RoleAmount}};
    if (row.RoleID && row.RoleLevel)
        if (const auto hero = HeroRoster::Instance().FindRoleInRolelist(row.RoleID))
            return {{hero->Level, row.RoleLevel}};
    return {};
}

// None for a row that nothing measures.
static std::optional<daily::Goal> goalOf(const Achievement &row)
{
    const Counts &counts = Achievements::counters();
    switch (AchievementType(row.MissionType)) {
    case AchievementType::equipment:
        if (row.EquipmentID)
            return {};
        if (row.EquipmentQuality)
            return {{countAt(counts.EquipmentQualityNumber, row.EquipmentQuality), row.EquipmentAmount}};
        return {{counts.timesOf(Deed::EquipmentLevels).total, row.EquipmentLevelUpTimes}};
    case AchievementType::role:
        return goalOfHeroes(row);
    case AchievementType::rune:
        return {{countAt(counts.RuneQualityNumber, row.RuneQuality), row.RuneAmount}};
    case AchievementType::card:
        return {{countAt(counts.CardQualityNumber, row.CardQuality), row.CardAmount}};
    case AchievementType::player:
        return {{PlayerDataManager::Instance().Player.Level, row.PlayerLevel}};
    case AchievementType::level:
        return goalOfToday(row, counts);
    case AchievementType::daily:
        return {{counts.CurrentDailyAchievementCount, row.DailyAmount}};
    }
    MDebug::LogError("没有当前MissionType");
    return {};
}

daily::Goal Achievements::progressOf(const Achievement &row)
{
    const auto goal = goalOf(row);
    const auto type = AchievementType(row.MissionType);
    if (!goal && (type == AchievementType::equipment || type == AchievementType::role))
        MDebug::Log("待定");
    return goal.value_or(daily::Goal());
}

// --- Judging

static bool areHeroesGrown(const Achievement &row)
{
    if (row.RoleID) {
        const auto hero = HeroRoster::Instance().FindRoleInRolelist(row.RoleID);
        if (!hero)
            return false;
        if (row.RoleLevel && hero->Level >= row.RoleLevel)
            return true;
    } else if (row.RoleLevel && Achievements::getRoleNumberOfLevel(row.RoleLevel) >= row.RoleLevel) {
        return true; // ten heroes of level ten
    }
    return row.RoleQuality && Achievements::getRoleNumberOfQuality(row.RoleQuality) >= row.RoleAmount;
}

static bool isAchieved(const Achievement &row)
{
    if (row.MissionType == int(AchievementType::role))
        return areHeroesGrown(row);
    const auto goal = goalOf(row);
    if (!goal && row.MissionType == int(AchievementType::equipment))
        MDebug::Log("暂无");
    return goal && goal->isMet();
}

void Achievements::judgeDaily(AchievementType type)
{
    for (const Row &row : ScreenAchieveList(dailyTag)) {
        if (row->isReached || row->MissionType != int(type) || !isAchieved(*row))
            continue;
        row->isReached = true;
        if (type == AchievementType::level) {
            count(record().CurrentDailyAchievementCount);
            saveList();
        }
    }
}

void Achievements::judge(AchievementType type)
{
    if (type == AchievementType::level || type == AchievementType::daily)
        return judgeDaily(type);
    for (const Row &row : ScreenMissionList(type))
        row->isReached = isAchieved(*row);
}

void Achievements::CheckMissionAchievement()
{
    for (int type = int(AchievementType::equipment); type <= int(AchievementType::daily); ++type)
        judge(AchievementType(type));
    sortAchievementList();
}

void Achievements::CheckMissionAchievement(AchievementType type)
{
    judge(type);
    sortAchievementList();
    saveList();
}

static bool waitsForClaim(const Achievement &row)
{
    return row.isReached && !row.isAwardGet;
}

void Achievements::CheckAchievement()
{
    CheckMissionAchievement();
    bool isNews = false;
    for (const Row &row : AchievementList)
        if (row->MissionTag != journeyTag && waitsForClaim(*row))
            isNews |= !std::exchange(row->isShow, true);
    if (isNews)
        MDebug::Log("打开成就窗口");
}

bool Achievements::CheckAch(bool isAll, int missionTag)
{
    CheckAchievement();
    return std::ranges::any_of(AchievementList, [=](const Row &row) {
        return waitsForClaim(*row) && (isAll ? row->MissionTag != journeyTag : row->MissionTag == missionTag);
    });
}

void Achievements::setShowComplete()
{
    for (const Row &row : getAchievementList())
        row->isShow |= row->isReached;
}

// --- Claiming

void Achievements::setAwardGot(Achievement &row)
{
    row.isAwardGet = true;
    sortAchievementList();
    saveList();
}

void Achievements::AddAchievementAward(const Achievement &row)
{
    ItemsManager &ledger = ItemsManager::Instances();
    ledger.AddItems({Currencies::Diamond, Currencies::Gold}, {row.AwardDiamond, row.AwardGold},
                    OUTPUTTYPE::成就奖励);
    EnergysManager::Instance().AddEnergys(row.AwardVigor);
    PlayerDataManager::Instance().AddExp(row.AwardPlayerExp);
    if (row.AwardItemID)
        ledger.AddItems(row.AwardItemID, row.AwardItemNumber, OUTPUTTYPE::成就奖励);
}
