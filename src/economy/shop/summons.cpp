/*
 * Summons heroes and other prizes for stones, and hands out the stones for videos or diamonds. A
 * summon is settled first, by the tutorial's gift, a free turn or a payment, and only then drawn
 * and granted. Free turns and the day's counts share one saved record. summonsToday starts it anew
 * when the date changes, so whatever writes to the record calls that first and saves afterwards.
 * The videos keep their progress and waiting time under keys of their own.
 */
#include "economy/shop/summons.h"
#include "data/clock/clock_rules.h"
#include "data/clock/time_data_manager.h"
#include "data/save/m_player_prefs.h"
#include "data/save/profile.h"
#include "data/save/record_reader.h"
#include "data/save/save_key.h"
#include "data/save/saved.h"
#include "data/save/tutorial_record.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/shops.h"
#include "economy/shop/shop_day.h"
#include "framework/notice/notices.h"
#include "inventory/gifts/gift_data_manager.h"
#include "inventory/grants/grants.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "inventory/pay.h"

Event<int, int> Summons::paid;

// --- The record

std::optional<SummonRecord> SummonRecord::Parse(const std::string &text)
{
    RecordReader pieces(text, "_");
    // Braces evaluate from left to right, so the pieces are read in the order in which ToString
    // writes them. The counts of tens are split by "|" within the last piece and don't clash with
    // "_".
    const SummonRecord record{pieces.date(), pieces.number(), pieces.date(), pieces.number(), pieces.text()};
    return pieces.sound() ? std::optional(record) : std::nullopt;
}

std::string SummonRecord::ToString() const
{
    return join(std::vector{currentDate.text(), toText(freeToday), lastSFreeDate.text(), toText(normalNum),
                            tenCallNum},
                "_");
}

static Saved<SummonRecord> summonRecord(SaveKey::SAVE_CALL_DATA);

static SummonRecord &summonsToday()
{
    if (!shop::isToday(summonRecord->currentDate))
        *summonRecord = {.currentDate = TimeDataManager::NowTime(),
                         .lastSFreeDate = summonRecord->lastSFreeDate};
    return *summonRecord;
}

void Summons::ResetTeach()
{
    // -1 means that today's free summon is still to be had, 0 that it is used. An empty date gives
    // back the weekly one too.
    summonsToday().freeToday = -1;
    summonRecord->lastSFreeDate = {};
    summonRecord.save();
}

void Summons::RecordFreeCall()
{
    summonsToday().freeToday = 0;
    summonRecord.save();
}

void Summons::SaveSuperFreeWeek()
{
    summonsToday().lastSFreeDate = TimeDataManager::NowTime();
    summonRecord.save();
}

void Summons::SaveTodayTenCall(int index)
{
    RecordReader pieces(summonsToday().tenCallNum, "|");
    std::vector<int> counts{pieces.number(), pieces.number()};
    // A text without two sound numbers starts again from zero. Index 0 counts tens for light
    // stones and 1 those for shining ones, so "2|0" with index 1 becomes "2|1".
    if (!pieces.sound())
        counts = {0, 0};
    ++counts.at(size_t(index));
    summonRecord->tenCallNum = join(counts, "|");
    summonRecord.save();
}

std::string Summons::GetTodayTenCall()
{
    return summonsToday().tenCallNum;
}

int Summons::remainTimes()
{
    // The clamp keeps the result between 0 and dailyLimit even if the stored count is out of
    // range.
    return dailyLimit - std::clamp(summonsToday().normalNum, 0, dailyLimit);
}

// --- What is free

bool Summons::areFreeOnesOpen()
{
    return PlayerDataManager::Instance().Player.Scene > 5;
}

bool Summons::HaveFreeCall()
{
    return summonsToday().freeToday == -1 && areFreeOnesOpen();
}

bool Summons::HaveSuperFree()
{
    // Reads the record directly, since this date stays the same when the day changes. What counts
    // is the calendar week, not seven days: the free summon returns as soon as the week number or
    // the year differs.
    const DateTime last = summonRecord->lastSFreeDate, now = TimeDataManager::NowTime();
    const bool isUsed = last.year() == now.year() && last.weekOfYear() == now.weekOfYear();
    return !isUsed && areFreeOnesOpen();
}

bool Summons::IsTutorialAward()
{
    // 2 means that the gift is waiting; summon sets 3 when it hands it over, so it comes once.
    return TutorialRecord::GetTutorial("Teach20") == 2;
}

bool Summons::isFree(int pack)
{
    // Packs of ten are never free.
    return pack == One ? HaveFreeCall() : pack == SuperOne && (IsTutorialAward() || HaveSuperFree());
}

// --- Summoning

Summons::Price Summons::priceOf(int pack)
{
    return {pack < SuperOne ? LightStone : ShiningStone, pack == Ten || pack == SuperTen ? 10 : 1};
}

static SummonResult grantSummoned(int id, int count)
{
    const bool isHero = id >= HeroRows::firstHero && id <= HeroRows::lastHero;
    // Ownership has to be read before the grant, which may change it. An owned hero is turned into
    // fragments below, so within a ten each prize is judged by what the earlier ones have already
    // given.
    SummonResult summoned{id, {id, count, 1}, isHero && !HeroRoster::Instance().IsOwnRole(id)};
    if (isHero && !summoned.isNew)
        summoned.goods = {DataManager::Roles.at(id)->DebrisID, Grants::RoleDebrisOfQuality[1], 1};
    Grants::AddAllData(summoned.goods.Type, summoned.goods.Num, OUTPUTTYPE::货币兑换);
    return summoned;
}

static bool payForSummon(int pack, const std::function<void()> &onShort)
{
    const auto [stone, count] = Summons::priceOf(pack);
    const int logTarget = stone == Summons::LightStone ? 100013 : 100014;
    if (!pay({{stone, count}}, {LPayReason::购买物品, logTarget, count}, onShort))
        return false;
    Summons::paid(stone, count);
    // The comparison serves as the index: 0 for Ten, 1 for SuperTen.
    if (count > 1)
        Summons::SaveTodayTenCall(pack == Summons::SuperTen);
    // A ten adds one to the day's count, just like a single. Free summons don't pass through here
    // and add nothing.
    ++summonsToday().normalNum;
    summonRecord.save();
    return true;
}

std::vector<SummonResult> Summons::summon(int pack, const std::function<void()> &onShort)
{
    if (remainTimes() == 0 && !IsTutorialAward()) {
        toast("kqe_350");
        return {};
    }
    if (pack < One || pack > SuperTen)
        return {};
    // The gift is fixed and leaves the record alone, so the week's free summon remains. The
    // tutorial moves on before the grant.
    if (pack == SuperOne && IsTutorialAward()) {
        TutorialRecord::SetTutorial("Teach20", 3);
        return {grantSummoned(2002, 40)};
    }

    if (isFree(pack))
        pack == One ? RecordFreeCall() : SaveSuperFreeWeek();
    else if (!payForSummon(pack, onShort))
        return {};

    std::vector<SummonResult> all;
    // The pack's number is also the key of its gift bag. The first GoodLv_1 there is the amount of
    // each prize, except for owned heroes, whose fragments have an amount of their own.
    for (const int id : priceOf(pack).count > 1
                            ? GiftDataManager::GetRoleOfTenMeridianCall(pack)
                            : std::vector{GiftDataManager::GetRoleOfOnceMeridianCall(pack)})
        all.push_back(grantSummoned(id, DataManager::GiftBags.at(pack)->GoodLv_1.at(0)));
    return all;
}

// --- Where stones come from

const StoneVideo StoneVideo::light{-31, Summons::LightStone, 1, "gzstime", nullptr},
    StoneVideo::shining{-32, Summons::ShiningStone, 2, "sytime", "SYAD"};

static constexpr int betweenStones = 12 * 60 * 60; // seconds

int StoneVideo::secondsToWait() const
{
    return secondsLeft(dateKey, betweenStones);
}

int StoneVideo::watched() const
{
    // Without a key nothing is counted, so the light stone, which needs one video, is earned by
    // each.
    return countKey ? MPlayerPrefs::GetInt(countKey) : 0;
}

bool StoneVideo::countVideo() const
{
    // The shining stone needs two: the first video stores 1 and returns false, the second sets the
    // count back to 0, starts the twelve hours and grants the stone. The wait isn't checked here;
    // callers have secondsToWait for that.
    const bool isLast = watched() >= needed - 1;
    if (countKey)
        MPlayerPrefs::SetInt(countKey, isLast ? 0 : watched() + 1);
    if (!isLast)
        return false;
    TimeDataManager::RecordTime(dateKey, betweenStones);
    Grants::AddAllData(stone, 1, OUTPUTTYPE::看视频);
    return true;
}

int StoneSale::priceOf(int stone)
{
    static constexpr std::pair<int, int> prices[] = {{22, 160}, {60, 160}, {61, 160}, {23, 320}};
    for (const auto &[kind, price] : prices)
        if (kind == stone)
            return price;
    // 0 marks a kind that isn't sold, and buy refuses it.
    return 0;
}

bool StoneSale::buy(int stone, int count)
{
    // The tests run from left to right and pay comes last, so nothing is taken for a bad count or
    // an unknown kind. Three of kind 23 cost 3 * 320 = 960 diamonds.
    if (count < 1 || count > MAX_BUY_NUM || priceOf(stone) == 0 ||
        !pay({{Currencies::Diamond, count * priceOf(stone)}}, {LPayReason::购买物品, stone, count}))
        return false;
    Grants::AddAllData(stone, count, OUTPUTTYPE::货币兑换);
    return true;
}
