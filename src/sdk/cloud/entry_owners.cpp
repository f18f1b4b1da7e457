#include "sdk/cloud/entry_owners.h"
#include "sdk/common/scrambler.h"
#include "sdk/common/today.h"
#include <algorithm>

namespace {

enum class Match { Whole, Begin, End, Within, Scrambled };

struct Row {
    std::string_view name;
    Owner owner;
    Match match = Match::Whole;
    bool isCounter = false;
};

constexpr Row rows[] = {
    // What the player has set for this device
    {"GameQualityInt", Owner::Installation},
    {"SoundControl", Owner::Installation},
    {"MusicControl", Owner::Installation},
    {"Screenmanager", Owner::Device, Match::Begin, true},

    // What was played on it, and told
    {"TodayTotalGameTime", Owner::Installation},
    {"lastP", Owner::Installation}, // his heroes' power
    {"cps", Owner::Installation},   // the capsules that he has had
    {"InitPowerGem", Owner::Installation},
    {"ttp", Owner::Installation},  // won in the prison
    {"flcf", Owner::Installation}, // Forlan's calls, stages and box
    {"flcn", Owner::Installation},
    {"frn", Owner::Installation},
    {"sfa", Owner::Installation},

    // What events and sign-ins have noted on it
    {"FaceBookGroupAttentionNum", Owner::Installation},
    {"FaceBookGroupShareNum", Owner::Installation},
    {"co1", Owner::Installation},
    {"co2", Owner::Installation},
    {"co3", Owner::Installation},
    {"lotteryTodayDate", Owner::Installation},
    {"lotteryRemainTimes", Owner::Installation},
    {"lotteryLastSelectPos", Owner::Installation},
    {"jdkand53hbaf9a0jkfjahdjhj", Owner::Installation},       // the last Christmas wish
    {"nyf543s1d2f45wf12sd45fr4w53a3e4", Owner::Installation}, // diamonds that come back, and whether they did
    {"ny23f455441fs21544f1s2d4f231", Owner::Installation},
    {"qianshici", Owner::Installation}, // first openings of lucky bags
    {"SaveSignInKey", Owner::Installation},
    {"SaveSignInGetDateKey", Owner::Installation},
    {"resetfctEnterTimes", Owner::Installation},

    // Who plays here
    {"unionID", Owner::Account},
    {"unionname", Owner::Account},
    {"WyPlayerKey", Owner::Account},
    {"44", Owner::Account}, // the archives that this device has sent for the account
    {"archive_account", Owner::Device},
    {"__account_bind_record__", Owner::Device},

    // What was asked for, and is not answered: each name ends with the account that asked
    {"asked_", Owner::Device, Match::Begin},

    // The SDK's
    {"position_", Owner::Device, Match::Begin, true},
    {"pushitem", Owner::Device, Match::Within, true},
    {"ad_config_cache_pre", Owner::Installation},
    {"ads__last_day", Owner::Installation},
    {"isAborad", Owner::Installation},
    {"FixLocalArchivesUpload", Owner::Installation},
    {"FixLocalArchivesDownload", Owner::Installation},
    {"__fix_cloud_archives__", Owner::Device},

    // How the game came to this device. A copy goes on with it: the SDK's records are found by "imei".
    {"imei", Owner::Installation},
    {"cipher_key", Owner::Installation},
    {"first_open_day_", Owner::Installation},
    {"firstEnterGameTime", Owner::Installation},
    {"LGSAVEDT", Owner::Installation},
    {"__ad_vip__", Owner::Installation},
    {"TotalPay_", Owner::Installation, Match::Scrambled},
    {"TodayPay_", Owner::Installation, Match::Scrambled},
    {"store_receipts", Owner::Installation},
    {"heard_codes", Owner::Device},

    {".damaged", Owner::Save, Match::End},
};

constexpr Row sdkRecords[] = {
    {"itemNum", Owner::Device, Match::Begin, true},
    {"itemLevel", Owner::Device, Match::Begin, true},
    {"highestScore", Owner::Device, Match::Begin, true},
    {"highestDistance", Owner::Device, Match::Begin, true},
    {"L_Pay_TotalPay", Owner::Device, Match::Begin, true},
    {"pay_success_times_", Owner::Device, Match::Begin, true},
    {"L_Pay_TodayPay_", Owner::Device, Match::Begin, true},
};
constexpr Row otherSdkRecord{"", Owner::Installation};

bool fits(const Row &row, std::string_view name)
{
    switch (row.match) {
    case Match::Whole:
        return name == row.name;
    case Match::Begin:
        return name.starts_with(row.name);
    case Match::End:
        return name.ends_with(row.name);
    case Match::Within:
        return name.find(row.name) != name.npos;
    default:
        return LMD5Code::Decode(name).starts_with(row.name);
    }
}

const Row *rowOf(const std::string &name, const std::string &device)
{
    if (const auto row = std::ranges::find_if(rows, [&](const Row &each) { return fits(each, name); });
        row != std::end(rows))
        return row;
    std::string record = LMD5Code::Decode(name);
    if (!record.ends_with(device))
        return nullptr;
    record.resize(record.size() - device.size());
    const auto row = std::ranges::find_if(sdkRecords, [&](const Row &each) { return fits(each, record); });
    const bool isOfToday = record == "L_Pay_TodayPay_" + todaysName(); // it still counts on the other device
    if (row != std::end(sdkRecords) && !isOfToday)
        return row;
    return device.empty() ? nullptr : &otherSdkRecord;
}

}

Owner EntryOwners::of(const std::string &name, const std::string &device)
{
    const Row *row = rowOf(name, device);
    return row ? row->owner : Owner::Save;
}

bool EntryOwners::isCounter(const std::string &name, const std::string &device)
{
    const Row *row = rowOf(name, device);
    return row && row->isCounter;
}

bool EntryOwners::isUnknown(const std::string &name, const std::string &device)
{
    return !rowOf(name, device);
}
