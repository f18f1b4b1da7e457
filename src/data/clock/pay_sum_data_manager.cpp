/*
 * Keeps, for each activity, the total that had been paid when it was recorded, and the time.
 * getPaySum() looks it up in `starts`, which is parsed from one entry and saved whole whenever
 * RecordPay() sets an activity.
 */
#include "data/clock/pay_sum_data_manager.h"
#include "data/clock/time_data_manager.h"
#include "data/save/m_player_prefs.h"
#include "data/save/profile.h"
#include "data/save/record_reader.h"
#include "data/save/saved.h"
#include "engine/text/ordered_map.h"
#include "framework/core/m_debug.h"

COMPONENT(PaySumDataManager)

namespace {

struct Start {
    std::string time;
    int pay = 0;
    int old = 0; // carried over from an older save
};
using Starts = OrderedMap<std::string, Start>; // by activity

// "SevenDaySaveData|01/03/2024 10:00:00>600>0", and "_" before the next activity.
std::optional<Starts> parse(const std::string &text)
{
    // "_" and "|" part the text, so no activity's name may hold them.
    Starts starts;
    for (const std::string &part : split(text, "_")) {
        RecordReader named(part, "|");
        const std::string activity = named.text();
        RecordReader pieces(named.text(), ">");
        // The braces read in the written order: time, pay, old.
        starts[activity] = {pieces.text(), pieces.number(), pieces.number()};
    }
    return starts;
}

std::string format(const Starts &starts)
{
    std::vector<std::string> parts;
    for (const auto &[activity, start] : starts)
        parts.push_back(activity + '|' + start.time + '>' + toText(start.pay) + '>' + toText(start.old));
    return join(parts, "_");
}

Saved<Starts> starts(PaySumDataManager::PAY_RECORD, parse, format, SavedEntry::Preference);

} // namespace

// A first call notes totalPay, say 600, with nothing carried over, and returns 600; later payments
// do not change that. A record of 700 with 100 carried over also gives 600.
int PaySumDataManager::getPaySum(const std::string &activity)
{
    if (!starts->contains(activity))
        RecordPay(activity, PlayerDataManager::Instance().Player.totalPay, 0);
    const Start &start = starts->at(activity);
    return start.pay - start.old;
}

void PaySumDataManager::RecordPay(const std::string &activity, int pay, int oldpay)
{
    MDebug::Log("记录活动" + activity + "初始充值额度:" + toText(pay) + "旧存档额度" + toText(oldpay));
    (*starts)[activity] = {TimeDataManager::NowTime().text(), pay, oldpay};
    SaveData();
}

void PaySumDataManager::ReadData()
{
    MDebug::Log("记录游戏充值PAY_RECORD:" + MPlayerPrefs::GetString(PAY_RECORD));
    // The next use parses the entry anew.
    starts.forget();
}

void PaySumDataManager::SaveData()
{
    starts.save();
}

void PaySumDataManager::ClearData()
{
    MPlayerPrefs::SetString(PAY_RECORD, "");
}
