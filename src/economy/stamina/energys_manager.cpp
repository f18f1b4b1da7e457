/*
 * Refills stamina by counting ShowTime down and adding a point at its end, and makes up for time
 * that passed without frames. A closed game is caught up from the saved moment and RemainingTime,
 * through CalculateBeginEnergys and catchUp; a pause within a run is measured from exitTime,
 * through appPaused and resumeAfter. Both paths save afterwards, so the same time isn't counted
 * twice. Without a server time nothing grows and no countdown is saved.
 */
#include "economy/stamina/energys_manager.h"
#include "data/clock/time_data_manager.h"
#include "data/save/m_player_prefs.h"
#include "economy/vip/vip_tower_sys.h"
#include "engine/core/time.h"
#include "engine/text/numbers.h"
#include "framework/core/m_debug.h"
#include "inventory/items_manager.h"

COMPONENT(EnergysManager)

static constexpr const char *savedAtKey = "EnergysTime", *remainingKey = "enRT";
enum GrowthTag { ByTick = 996, ByCatchUp, ByRestOfAbsence, ByAbsence };

void EnergysManager::created()
{
    ReadEnergysInfo();
    MDebug::Log("体力计算开始" + toText(GetEnergys()));
    TimeDataManager::timeSet.listen(*this, [this] { CalculateBeginEnergys(); });
    // A higher maximum has to be saved as room that fills up, or the next start takes the bar for full.
    VipTowerSys::OnVipUpgradeEvent.listen(*this, [this] {
        if (ShowTime <= 0 && !isFull())
            ShowTime = period;
        SaveEnergysInfo();
    });
    // The clock may have been set before the listener above was there, and that call was missed.
    if (TimeDataManager::isServerTime)
        CalculateBeginEnergys();
}

int EnergysManager::GetEnergys()
{
    return ItemsManager::Instances().GetItems(AllItems::体力);
}

int EnergysManager::GetMaxEnergys()
{
    return 100 + VipTowerSys::GetCurrentVipInfo().addEnergyCeiling;
}

void EnergysManager::AddEnergys(int num, int tag)
{
    MDebug::Log("---->" + toText(tag));
    ItemsManager::Instances().AddItems(AllItems::体力, num);
    SaveEnergysInfo();
    if (isFull())
        ShowTime = 0;
}

void EnergysManager::UseEnergys(int num, std::function<void()> onSuccess, std::function<void()> onFail,
                                bool send)
{
    const auto spent = [&] {
        if (ShowTime <= 0 && !isFull())
            ShowTime = period;
        SaveEnergysInfo();
        if (onSuccess)
            onSuccess();
    };
    ItemsManager::Instances().UseItem(
        AllItems::体力, num, spent, onFail ? onFail : [] {}, send);
}

// --- Saves

void EnergysManager::ReadEnergysInfo()
{
    RemainingTime = MPlayerPrefs::GetInt(remainingKey);
}

void EnergysManager::SaveEnergysInfo()
{
    // The moment and the remaining time belong together: without a trusted clock both stay as last
    // saved.
    if (!TimeDataManager::isServerTime)
        return;
    MDebug::Log("保存体力");
    TimeDataManager::RecordTime(savedAtKey);
    // The next point takes ShowTime, the others a whole period: 97 of 100 with 120 seconds to go
    // gives 2 * 300 + 120 = 720.
    RemainingTime = isFull() ? 0 : (GetMaxEnergys() - GetEnergys() - 1) * period + int(ShowTime);
    MPlayerPrefs::SetInt(remainingKey, RemainingTime);
}

// --- Growth

void EnergysManager::frame()
{
    if (!TimeDataManager::isServerTime || isAway || std::exchange(justResumed, false))
        return;
    if (ShowTime < 0) {
        ShowTime = period;
        return;
    }
    ShowTime -= Time::unscaledDelta;
    if (ShowTime < 0 && !isFull()) {
        // Set before the point is added, because AddEnergys saves this value and puts it to 0 when
        // the bar is full.
        ShowTime = period;
        AddEnergys(1, ByTick);
    }
}

void EnergysManager::CalculateBeginEnergys()
{
    // Gifts may have filled it since the last save, and beyond the maximum: that stays as it is.
    if (RemainingTime != 0 && !isFull()) {
        const int savedAt = TimeDataManager::GetDeltaTime(savedAtKey, 0);
        MDebug::Log("EnergysTime:" + toText(savedAt));
        // A negative difference means the save lies in the past; a clock behind the save counts as
        // no time. The lower bound keeps the negation from overflowing.
        catchUp(savedAt < 0 ? -std::max(savedAt, -INT32_MAX) : 0);
    }
    SaveEnergysInfo();
    exitTime = Time::sinceStart; // a minimised window goes on hearing the time
}

void EnergysManager::catchUp(int elapsed)
{
    const int missing = GetMaxEnergys() - GetEnergys();
    if (elapsed >= RemainingTime) {
        ItemsManager::Instances().AddItems(AllItems::体力, missing);
    } else if (elapsed >= period) {
        ItemsManager::Instances().AddItems(AllItems::体力, std::min(elapsed / period, missing));
        ShowTime = float(period - elapsed % period);
    } else {
        // With 720 saved and 3 missing, 100 seconds leave 20 to the next point. After 200 this is
        // -80: the point has come, and 220 remain to the following one. If a gift leaves 2
        // missing, 100 seconds give 320, which the remainder below brings to 20.
        const int left = RemainingTime - elapsed - (missing - 1) * period;
        MDebug::Log("ShowTime" + toText(left));
        const bool pointCame = left < 0 && left >= -period;
        // A gift since the save leaves whole periods over.
        ShowTime = float(pointCame ? left + period : left < 0 ? period : (left - 1) % period + 1);
        if (pointCame)
            AddEnergys(1, ByCatchUp);
    }
}

void EnergysManager::appPaused(bool paused)
{
    if (const bool isBack = std::exchange(isAway, paused) && !paused; !isBack)
        exitTime = Time::sinceStart;
    else if (!isFull() && TimeDataManager::isServerTime)
        resumeAfter(float(Time::sinceStart - exitTime));
    MDebug::Log("energysManagerExit");
}

void EnergysManager::resumeAfter(float away)
{
    // Whole periods leave the countdown as it stands. With ShowTime 100 and 750 seconds away, two
    // points come here; the remaining 150 bring a third and leave 250.
    for (; away >= period && !isFull(); away -= period)
        AddEnergys(1, ByAbsence);
    if (!isFull() && (ShowTime -= away) < 0) {
        ShowTime += period;
        AddEnergys(1, ByRestOfAbsence);
    }
    SaveEnergysInfo();
    justResumed = true; // the next frame is as long as the absence
}

void EnergysManager::DebugTime(bool paused)
{
    MDebug::LogError(
        formatted("paused:{0} delta:{1} sinceStart:{2} unscaledDelta:{3} game:{4}",
                  {paused, Time::delta, float(Time::sinceStart), Time::unscaledDelta, float(Time::game)}));
}
