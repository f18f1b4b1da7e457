/*
 * Finds the festival that runs now and keeps the player's record for it. GetActivityTime() copies
 * the first table row in time into static fields that the rest reads, then SetTime() counts the
 * day. ReadData() compares the saved period text with the found one and lets InitBaseData() start
 * a new record when they differ, so each access goes through it. The setters change a field and
 * end in SaveData(), which writes both records and calls events::onChange().
 */
#include "features/events/festival.h"
#include "data/clock/occasion.h"
#include "data/clock/time_data_manager.h"
#include "data/save/m_player_prefs.h"
#include "data/save/saved.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/events.h"
#include "engine/text/delimited.h"
#include "framework/core/m_debug.h"
#include "sdk/domestic/l_qorvane.h"
#include <algorithm>

static Saved<FestivalSaveRecord> savedFestival("FestivalActivityDataNEWYear", SavedEntry::Preference);
static Saved<SummerSkinSaveRecord> savedSummerSkins("summerVa", SavedEntry::Preference);

// --- Which one runs

static events::Period periodOf(const Festival &festival)
{
    // Keeps one Period per festival ID across calls. GetServerParam() is called on it each time,
    // and the caller gets a copy.
    static std::map<int, events::Period> told;
    if (festival.TestOpen == 1)
        return events::Period::parse(festival.TimeString);
    told[festival.ID].GetServerParam(festival.ServerParam);
    return told[festival.ID];
}

// A test festival counts as in time whatever its dates say, so GetActivityTime() can select it;
// isInFestival() still compares its dates.
static bool FestivalInTime(const Festival &festival)
{
    return festival.TestOpen == 1 || periodOf(festival).holdsNow();
}

void FestivalActivityDataManager::GetActivityTime()
{
    if (!TimeDataManager::isServerTime) // a wrong clock would begin another festival, and the record anew
        return;
    // The first row in time wins, so table order decides between festivals that overlap. If none
    // is, the fields keep the previous one.
    for (const auto &festival : EventTables::Festivals) {
        if (!FestivalInTime(*festival))
            continue;
        const events::Period period = periodOf(*festival);
        // These fields have to be set before SetTime(): it reads the record, and ReadData() judges
        // that by CurFestival and periodText.
        CurFestival = festival;
        CurActivity = festival->FestivalID;
        beginTime = period.BeginTime;
        endTime = period.EndTime;
        periodText = plain(period.TimeString, ",");
        MDebug::Log(CurActivity, events::now().text(), beginTime.text(), endTime.text());
        return SetTime(); // also as a run begins: the last one may have passed midnight without counting
    }
}

bool FestivalActivityDataManager::isInFestival()
{
    // The beginning belongs to the festival, the end does not. Asked again below, as the search
    // may have moved both limits.
    const auto runs = [] { return beginTime <= events::now() && events::now() < endTime; };
    if (!runs())
        GetActivityTime();
    return runs();
}

// Fewer from midnight on, not from a second later.
int FestivalActivityDataManager::daysAhead()
{
    // With an end at the midnight that opens the 8th, 00:00:00 on the 6th leaves 1 day 23:59:59,
    // so 1 and not 2.
    return (endTime.addSeconds(-1) - events::now()).days();
}

bool FestivalActivityDataManager::HaveActivity()
{
    if (!LQorvane::Instance() || !LQorvane::Instance()->IsHaveInternet())
        return false;
    const bool runs = isInFestival();
    MDebug::Log(events::now().text(), beginTime.text(), endTime.text());
    return runs;
}

std::shared_ptr<const Activity> FestivalActivityDataManager::GetActivityById(int id)
{
    return EventTables::Activities.find(&Activity::ID, id);
}

static std::vector<std::shared_ptr<const Activity>> FestivalActivityList(const Festival &festival)
{
    std::vector<std::shared_ptr<const Activity>> pages;
    for (const int id : festival.Activities)
        if (const auto page = events::Festivals::GetActivityById(id);
            page && !std::ranges::count(pages, page))
            pages.push_back(page);
    return pages;
}

std::vector<std::shared_ptr<const Activity>> FestivalActivityDataManager::CurrentActivityList()
{
    return CurFestival ? FestivalActivityList(*CurFestival) : std::vector<std::shared_ptr<const Activity>>();
}

bool FestivalActivityDataManager::CheckActivity(EnumFestivalActivity activity)
{
    return CurFestival && events::holds(CurFestival->Activities, int(activity));
}

static const Occasion festivalOccasion("festival", events::Festivals::isInFestival, "events_over",
                                       {51, 61, 62, 64, 69, 70, 71, 74});

// --- The record

FestivalSaveRecord &FestivalActivityDataManager::ReadData()
{
    // Until a festival is found, periodText is empty and would differ from a saved one, which
    // would wipe the record.
    if (CurFestival && savedFestival->lastActivityDateString != periodText)
        InitBaseData();
    return *savedFestival;
}

SummerSkinSaveRecord &FestivalActivityDataManager::summerSkins()
{
    // Called for its effect: a new period resets the skins too, and that has to happen before they
    // are handed out.
    ReadData();
    return *savedSummerSkins;
}

void FestivalActivityDataManager::SaveData()
{
    savedFestival.save();
    savedSummerSkins.save();
    events::onChange();
}

template<class T> static void setFestivalField(T &field, T value)
{
    field = value;
    events::Festivals::SaveData();
}

void FestivalActivityDataManager::SetIsGotAward(int index)
{
    setFestivalField(ReadData().charge_isGotAward.at(size_t(index)), 1);
}

void FestivalActivityDataManager::SetTotalPay(int totalPay)
{
    setFestivalField(ReadData().charge_totalPay, totalPay);
}

void FestivalActivityDataManager::SetChargeInfo(int chargeCount)
{
    // Not saved by itself; the setter on the next line writes the date together with the count.
    ReadData().conCharge_chargeDate = events::now();
    setFestivalField(ReadData().conCharge_chargeCount, chargeCount);
}

void FestivalActivityDataManager::SetConChargeGot(int index)
{
    setFestivalField(ReadData().conCharge_isGet.at(size_t(index)), 1);
}

void FestivalActivityDataManager::SetRotaryCount(int count)
{
    setFestivalField(ReadData().diamondRotary_rotaryCount, count);
}

void FestivalActivityDataManager::SetTenTimes(int times)
{
    setFestivalField(ReadData().openBox_tenTime, times);
}

void FestivalActivityDataManager::SetBuySkinCount(int num)
{
    setFestivalField(summerSkins().buySkinCount, num);
}

void FestivalActivityDataManager::SetBuySkinID(int skinID, int index)
{
    setFestivalField(summerSkins().buySkinArray.at(size_t(index)), skinID);
}

void FestivalActivityDataManager::InitBaseData()
{
    const events::Period last = events::Period::parse(savedFestival->lastActivityDateString);
    FestivalSaveRecord fresh;
    fresh.lastActivityDateString = periodText;
    fresh.loginTime = events::now();
    fresh.Day = 1;
    // Zero for each pack. The old counters replace them if the last login was today, so a period
    // that changes at noon does not give the day's purchases back.
    fresh.buyTime.resize(DataManager::AnniversaryPacks.size());
    if (TimeDataManager::IsSameDay(savedFestival->loginTime)) // the packs count by the day
        fresh.buyTime = savedFestival->buyTime;
    *savedFestival = fresh;
    *savedSummerSkins = {};
    savedFestival.save(); // before begun(): a page that takes its record back has all of them read anew
    savedSummerSkins.save();
    MPlayerPrefs::DeleteKey("FES_ND");
    // The record already carries the new period text, so a listener that calls ReadData() does not
    // start this again.
    begun(last);
    events::onChange();
}

void FestivalActivityDataManager::SetTime()
{
    FestivalSaveRecord &record = ReadData();
    const FestivalSaveRecord before = record;
    if (!record.loginTime.isSet()) {
        record.loginTime = events::now();
        record.Day = 1;
    } else if (!TimeDataManager::IsSameDay(record.loginTime)) {
        // One change of day is counted per run of the program; a later one returns here and leaves
        // the record as it is.
        if (std::exchange(readTime, true))
            return;
        record.loginTime = events::now();
        record.WishRest = 0;
        std::ranges::fill(record.buyTime, 0);
        record.Day = daily::addCapped(record.Day, 1);
    }

    if (!record.WishTime.isSet()) {
        record.WishSelectd = record.WishReceived = 0;
    } else if (!TimeDataManager::IsSameDay(record.WishTime)) {
        // A wish chosen on an earlier day becomes due: chosen on the 3rd, it gets WishReceived 1
        // on the 4th, which ShowWishRedPoint() takes as ready to collect.
        record.WishTime = events::now();
        record.WishReceived = 1;
    }
    if (record != before)
        SaveData();
}

void FestivalActivityDataManager::CheckPower(int power)
{
    if (!isInFestival())
        return;
    ReadData().CakeNumber = daily::addCapped(ReadData().CakeNumber, power);
    SaveData();
    MDebug::Log(ReadData().CakeNumber);
}

// --- Red dots

bool FestivalActivityDataManager::CheckActivityRedPoint(EnumFestivalActivity activity)
{
    // contains() is asked first because at() throws for a page that entered no question.
    return dots.contains(activity) && dots.at(activity)();
}

bool FestivalActivityDataManager::CanShowRedDot()
{
    return TimeDataManager::isServerTime && CurFestival &&
           std::ranges::any_of(CurFestival->Activities,
                               [](int id) { return CheckActivityRedPoint(EnumFestivalActivity(id)); });
}
