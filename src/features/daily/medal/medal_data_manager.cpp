#include "features/daily/medal/medal_data_manager.h"
#include "data/clock/ended_records.h"
#include "data/clock/occasion.h"
#include "data/clock/time_data_manager.h"
#include "data/save/saved.h"
#include "economy/purchases/orders.h"
#include "engine/text/numbers.h"
#include "features/daily/medal/medal_rows.h"
#include "framework/core/event_center.h"
#include "framework/core/m_debug.h"
#include "framework/notice/notices.h"
#include "inventory/grants/gains.h"
#include "inventory/items_manager.h"
#include "sdk/common/server_params.h"
#include <algorithm>

using Medals = MedalDataManager;

// --- The season

static Saved<MedalRecord> savedSeason(
    Medals::KeySave, MedalRecord::AnalysisMedalSaveString,
    [](const MedalRecord &season) { return season.FormatMedalData(); }, SavedEntry::Preference);

MedalRecord &Medals::record()
{
    if (savedSeason.readIfDue())
        GetConfigs();
    CheckMedalTime();
    return *savedSeason;
}

static bool seasonRuns()
{
    return Medals::MedalActivityTypeIndex() != 0;
}

static const Occasion medalSeason("medal", seasonRuns, "medal_over", {52, 53, 54, 55, 56, 57});

const MedalRecord &Medals::season()
{
    return record();
}

void Medals::SaveMedalData()
{
    MDebug::Log(season().FormatMedalData());
    savedSeason.save();
    changed();
}

void Medals::GetConfigs()
{
    if (MedalActivityInTime && (MedalTables::seasons.empty() || MedalTables::tasks.empty())) {
        MDebug::LogError("the medal pass has no seasons or no tasks");
        MedalActivityInTime = false;
    }
}

const Medal &Medals::medalInfo()
{
    const auto chosen = MedalTables::seasons.find(&Medal::Type, MedalActivityTypeIndex());
    return chosen ? *chosen : *MedalTables::seasons[MedalTables::seasons.size() - 1];
}

void Medals::SetType(int type)
{
    const MedalRecord prepaid = MedalActivityTypeIndex() ? MedalRecord() : season();
    MedalRecord begun;
    begun.MedalActivityTypeIndex = type;
    begun.MedalStartTime = TimeDataManager::NowTime();
    record() = begun;
    SaveMedalData();

    AddMedalExp(prepaid.playerMedalExp, false);
    if (prepaid.normalAdvance)
        NormalAdvance();
    if (prepaid.superAdvance)
        SuperAdvance();
}

void Medals::ClearMedalData()
{
    record() = {};
    SaveMedalData();
}

static constexpr const char *withoutGoods = "track"; // purpose of an order whose goods have come before

// A wrong date had ended a season, another was begun, and now the first one is back. What was bought for the
// other one and has brought no reward yet moves to the first; what has brought rewards is used up.
static int takeUnusedMedal(MedalRecord &pass)
{
    constexpr int normalCharge = 52, superCharge = 53;
    const auto isUsed = [&](MedalRecord::Received least) {
        return std::ranges::any_of(pass.receivedProgress,
                                   [=](const auto &row) { return row.second >= least; });
    };
    if (!isUsed(MedalRecord::Both)) {
        const char *purpose = pass.MedalActivityTypeIndex ? withoutGoods : "";
        if (std::exchange(pass.normalAdvance, false))
            Orders::comeAgain(normalCharge, purpose);
        if (std::exchange(pass.superAdvance, false))
            Orders::comeAgain(superCharge, purpose);
    }
    return isUsed(MedalRecord::Free) ? 0 : pass.takeExp();
}

// Whoever asks for the season has it as it stands today. One that a wrong date has ended is taken back.
void Medals::CheckMedalTime()
{
    static const EndedRecords endedSeasons("medal", {KeySave});
    constexpr int days = 71; // with the last one
    if (!MedalActivityInTime || !TimeDataManager::isServerTime)
        return;
    MedalRecord &pass = *savedSeason;
    const DateTime now = TimeDataManager::NowTime();
    const Turn last{0, pass.MedalStartTime, pass.MedalStartTime.date().addDays(days)};
    const bool isChosen = pass.MedalActivityTypeIndex != 0;
    if (isChosen && now < last.end && !last.isFarOff())
        return;
    if (const Turn today{0, now, now.addSeconds(1)}; endedSeasons.holds(today)) {
        const int exp = takeUnusedMedal(pass);
        savedSeason.save();
        if (isChosen)
            endedSeasons.keep(last);
        endedSeasons.takeBack(today);
        if (exp > 0)
            AddMedalExp(exp, false);
    } else if (isChosen && now >= last.end) {
        endedSeasons.keep(last);
        pass = {};
        savedSeason.save();
    }
}

static int medalParameter(const std::string &name, int least)
{
    const int value = LBaseData::GetServerParamI(name, -1);
    if (value == -1) {
        MDebug::LogError("the server has no " + name);
        Medals::MedalActivityInTime = false;
    }
    return std::max(value, least);
}

void Medals::CheckMedalActivityPhase()
{
    record().MedalActivityPhaseIndex = medalParameter("MedalActivityPhaseIndex", 0);
}

void Medals::CheckMedalActivityType()
{
    record().MedalActivityTypeIndex = medalParameter("MedalTypeIndex", 1);
}

// --- Experience

// A deed counts for the first task that asks for it.
static void countMedalDeed(const MedalTaskEventKey &key)
{
    for (const auto &task : MedalTables::tasks)
        if (&task->GetEventKey() == &key)
            return Medals::ExcuteTaskAction(*task);
}

void Medals::InitMedalTaskEvent()
{
    for (const MedalTaskEventKey &key : MedalTaskEventKey::all().subspan(1))
        EventCenter::AddListener(key.name, CallBack<>([&key] { countMedalDeed(key); }));
}

void Medals::ExcuteTaskAction(const MedalTask &task)
{
    MDebug::Log(task.describe);
    if (!MedalActivityTypeIndex() || season().timesDone(task.id) >= task.week_time)
        return;
    ++record().reachedTimes[task.id];
    AddMedalExp(task.exp, true);
}

bool Medals::ReachLimit()
{
    return season().hadReceivedExp >= medalInfo().limit;
}

std::shared_ptr<const MedalReward> Medals::playerNextMedalReward()
{
    const auto rows = season().medalRewardList();
    return rows.empty() ? nullptr : rows[std::min(size_t(season().playerMedalLevel), rows.size() - 1)];
}

void Medals::AddMedalExp(int value, bool isTask)
{
    MedalRecord &pass = record();
    if (isTask && pass.playerMedalLevel < pass.topLevel) {
        value = ReachLimit() ? 0 : std::min(value, medalInfo().limit - pass.hadReceivedExp);
        pass.hadReceivedExp += value;
    }
    pass.playerMedalExp = daily::addCapped(pass.playerMedalExp, value);
    while (const auto next = playerNextMedalReward()) {
        if (pass.playerMedalLevel == pass.topLevel) {
            pass.playerMedalExp = next->exp; // a full bar
            break;
        }
        if (pass.playerMedalExp < next->exp)
            break;
        pass.playerMedalExp -= next->exp;
        ++pass.playerMedalLevel;
    }
    SaveMedalData();
}

void Medals::ResetMedalTask()
{
    if (!MedalActivityInTime || !MedalActivityTypeIndex())
        return;
    record().hadReceivedExp = 0;
    record().reachedTimes.clear();
    SaveMedalData();
}

// --- Rewards

bool Medals::canReceive(const MedalReward &row)
{
    const int received = season().received(row.ID);
    const bool hasFree = received == MedalRecord::Nothing && !row.NormalMedalReward().empty();
    const bool hasPaid =
        received < MedalRecord::Both && season().medalAdvanced() && !row.AdvancedMedalReward().empty();
    return row.level <= season().playerMedalLevel && (hasFree || hasPaid);
}

bool Medals::hasBonusNotReceive()
{
    return std::ranges::any_of(season().medalRewardList(), [](const auto &row) { return canReceive(*row); });
}

int Medals::GetCurrentReceiveRewardIndex()
{
    const auto rows = season().medalRewardList();
    const int wanted = season().medalAdvanced() ? MedalRecord::Free : MedalRecord::Nothing;
    const auto first = std::ranges::find_if(
        rows, [wanted](const auto &row) { return season().received(row->ID) == wanted; });
    return first == rows.end() ? std::max(season().playerMedalLevel - 1, 0) : int(first - rows.begin());
}

int Medals::milestoneAfter(int position)
{
    const auto rows = season().medalRewardList();
    const int count = int(rows.size());
    int target = position - position % 10 + 9;
    while (target < count && season().received(rows[size_t(target)]->ID) != MedalRecord::Nothing)
        target += 10;
    if (target >= count)
        target -= 10;
    return target < 0 ? count - 1 : target;
}

std::vector<MedalRewardData> Medals::ConfigMedalReviewData(bool isNormal)
{
    std::vector<MedalRewardData> lines;
    for (const auto &row : season().medalRewardList()) {
        const bool isReceived =
            season().received(row->ID) >= (isNormal ? MedalRecord::Free : MedalRecord::Both);
        for (const GoodsInfo &goods : isNormal ? row->NormalMedalReward() : row->AdvancedMedalReward()) {
            auto line = std::ranges::find(lines, goods.Type, &MedalRewardData::rewardTypeId);
            if (line == lines.end())
                line = lines.insert(line, {goods.Type});
            line->amount += goods.Num;
            line->receivedCount += isReceived ? goods.Num : 0;
        }
    }
    return lines;
}

daily::Goods Medals::GetBonusDataFromMedalReward(const MedalReward &row)
{
    daily::Goods lines;
    int &received = record().receivedProgress[row.ID];
    if (received == MedalRecord::Nothing) {
        lines = row.NormalMedalReward();
        received = MedalRecord::Free;
    }
    if (received == MedalRecord::Free && season().medalAdvanced()) {
        std::ranges::copy(row.AdvancedMedalReward(), std::back_inserter(lines));
        received = MedalRecord::Both;
    }
    return lines;
}

void Medals::ReceiveBonus(const daily::Goods &lines)
{
    if (lines.empty())
        return;
    SaveMedalData();
    daily::handOver(daily::summed(lines), OUTPUTTYPE::星辉勋章);
    runRewardActions();
}

void Medals::ReceiveAllReword()
{
    daily::Goods lines;
    for (const auto &row : season().medalRewardList())
        if (row->level <= season().playerMedalLevel)
            std::ranges::copy(GetBonusDataFromMedalReward(*row), std::back_inserter(lines));
    ReceiveBonus(lines);
}

void Medals::runRewardActions()
{
    for (const auto &action : {BonusDataFromAction, ItemRewardAction})
        if (action)
            action();
}

// --- The paid tracks

void Medals::AdvanceMedal(const std::vector<MedalPerk> &entries)
{
    constexpr int medalExp = 109; // shown here, and added by SuperAdvance()
    toast("vmpr_90");
    daily::Goods shown;
    for (const auto &[goods, comesAtOnce] : entries) {
        if (!comesAtOnce)
            continue;
        shown.push_back(goods);
        if (goods.Type != medalExp)
            ItemsManager::Instances().AddItems(goods.Type, goods.Num, OUTPUTTYPE::星辉勋章);
    }
    if (!shown.empty())
        GainedGoods::SetGetWindowUI(shown);
    runRewardActions();
}

// At the highest level the experience would add nothing: it is kept for the next season.
void Medals::AddPaidExp(int value)
{
    if (season().playerMedalLevel == MedalRecord::topLevel)
        Delivery::postpone();
    else
        AddMedalExp(value, false);
}

void Medals::NormalAdvance()
{
    if (season().medalAdvanced())
        return Delivery::postpone();
    record().normalAdvance = true;
    SaveMedalData();
    if (MedalActivityTypeIndex() && Delivery::purpose() != withoutGoods)
        AdvanceMedal(medalInfo().Reward1Array());
}

void Medals::SuperAdvance()
{
    constexpr int headStart = 2500;
    if (season().superAdvance)
        return Delivery::postpone();
    record().superAdvance = true;
    SaveMedalData();
    if (MedalActivityTypeIndex() && Delivery::purpose() != withoutGoods) {
        AddMedalExp(headStart, false);
        AdvanceMedal(medalInfo().Reward2Array());
    }
}
