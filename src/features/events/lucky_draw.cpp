/*
 * Runs three separate attractions: a weighted draw with milestones, a shop whose shelf changes
 * with the day, and a ring of boxes with a pause between draws. DoLuckydraw picks rows, raises the
 * count and saves; claim later hands out the milestones that count has reached. The shop goes
 * through ReadData, which refills an outdated shelf before showData and Exchange look at it. The
 * ring must be filled by SelectAward before draw, which checks, takes payment and then lets
 * Lottery pick. The first follows events::now, the other two tell days by the device's clock.
 */
#include "features/events/lucky_draw.h"
#include "data/clock/clock_rules.h"
#include "data/clock/time_data_manager.h"
#include "data/save/m_player_prefs.h"
#include "data/save/record_reader.h"
#include "data/save/saved.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/shops.h"
#include "engine/core/time.h"
#include "engine/store/preferences.h"
#include "features/events/festival.h"
#include "framework/core/m_debug.h"
#include "framework/notice/notices.h"
#include "inventory/grants/gains.h"
#include "inventory/pay.h"
#include <algorithm>
#include <cmath>

static DateTime deviceTime()
{
    return DateTime::fromUnix(Clock::seconds());
}

// The list must not be empty, as the chosen place is read at once. The copy is made before erase,
// which would leave the place invalid.
template<class Thing> static Thing takeAny(std::vector<Thing> &things)
{
    const auto place = things.begin() + Draws::below(0, int(things.size()));
    const Thing taken = *place;
    things.erase(place);
    return taken;
}

// --- The lucky draw

std::string LuckyDrawRecord::ToString() const
{
    // Gives for example "12|1_1,2_0|" and the date: twelve draws, milestone 1 received, milestone
    // 2 not. The ids come from the table, so a received id that has left the table is dropped at
    // the next save.
    std::vector<std::string> milestones;
    for (const auto &row : EventTables::DrawWeekDatas)
        milestones.push_back(toText(row->ID) + "_" + toText(events::holds(received, row->ID)));
    return toText(luckyDrawNum) + "|" + join(milestones, ",") + "|" + MouthTime.text();
}

std::optional<LuckyDrawRecord> LuckyDrawRecord::Parse(const std::string &text)
{
    RecordReader fields(text, "|");
    LuckyDrawRecord record;
    record.luckyDrawNum = fields.number();
    // Only pairs flagged 1 are kept: "1_1,2_0" leaves just id 1 in received.
    for (const std::string &milestone : split(fields.text(), ","))
        if (const auto pair = events::numbersOf(milestone, "_"); pair.size() > 1 && pair[1] == 1)
            record.received.push_back(pair[0]);
    record.MouthTime = fields.date();
    return record;
}

static constexpr const char *SaveKey = "LuckyDrawActivityData";
static Saved<LuckyDrawRecord> savedDraws(SaveKey, SavedEntry::Preference);

// A new month is looked for once in a run: who plays over its turn can still claim what the old one brought.
LuckyDrawRecord &LuckyDrawActivityDataManager::ReadData()
{
    // ClearData must work on savedDraws itself, since it is called from here and going through
    // ReadData again would lead back. A record without a date counts as one of an old month.
    if (savedDraws.readIfDue() &&
        (!savedDraws->MouthTime.isSet() || savedDraws->MouthTime.month() != events::now().month()))
        ClearData();
    return *savedDraws;
}

void LuckyDrawActivityDataManager::SaveData()
{
    savedDraws.save();
    events::onChange();
}

void LuckyDrawActivityDataManager::ClearData()
{
    *savedDraws = {0, {}, events::now()};
    MPlayerPrefs::SetString(SaveKey, "");
}

// Of the month, or of the festival: the next one begins the count anew.
DateTime LuckyDrawActivityDataManager::cycleEnd()
{
    const DateTime now = events::now();
    // December needs both halves: 12 / 12 adds a year and 12 % 12 + 1 gives January. For May they
    // add nothing and give June.
    const DateTime monthEnd(now.year() + now.month() / 12, now.month() % 12 + 1, 1);
    return events::Festivals::isInFestival() ? std::min(monthEnd, events::Festivals::endTime) : monthEnd;
}

int LuckyDrawActivityDataManager::GetRandDrawDataByWeight()
{
    const auto weight = [](const auto &row) { return row->Weight; };
    // The draw is a fraction between 0 and the sum of the weights, rounded up to a whole number
    // before a row is looked for: 10.4 becomes 11. A negative answer is turned into the first row,
    // so the result can serve as an index while the table has rows.
    const float draw = Draws::between(0, float(events::totalWeight(EventTables::DrawDatas, weight)));
    return std::max(0, events::firstReaching(int(std::ceil(draw)), EventTables::DrawDatas, weight));
}

// The numbers are places in DrawDatas, not ids. A row drawn twice gives two entries.
events::Goods LuckyDrawActivityDataManager::prizesOf(const std::vector<int> &rows)
{
    events::Goods prizes;
    for (const int row : rows)
        prizes.emplace_back(EventTables::DrawDatas[size_t(row)]->Item,
                            EventTables::DrawDatas[size_t(row)]->ItemNum, 1);
    return prizes;
}

std::vector<int> LuckyDrawActivityDataManager::DoLuckydraw(int times)
{
    std::vector<int> rows;
    for (int drawn = 0; drawn < times; ++drawn)
        rows.push_back(GetRandDrawDataByWeight());
    // All rows are picked by now, and the count rises by the whole batch. SaveData below also
    // announces the change, so it comes after both the count and the goods.
    ReadData().luckyDrawNum = daily::addCapped(luckyDrawNum(), times);
    events::grant(prizesOf(rows), OUTPUTTYPE::不发送);
    SaveData();
    return rows;
}

void LuckyDrawActivityDataManager::claim(int milestone)
{
    // The argument is a place in the table, but the record keeps the row's ID.
    const DrawWeek &row = *EventTables::DrawWeekDatas[size_t(milestone)];
    if (!isDue(row))
        return;
    // Marked before the reward is given, so that isDue already refuses a second claim while the
    // reward is handed out.
    ReadData().received.push_back(row.ID);
    events::reward(daily::goodsOf(row.Item, row.ItemNum), OUTPUTTYPE::不发送);
    SaveData();
}

bool LuckyDrawActivityDataManager::ShowRedDot()
{
    return std::ranges::any_of(EventTables::DrawWeekDatas, [](const auto &row) { return isDue(*row); });
}

// --- Its shop

std::string DrawShopRecord::ToString() const
{
    return join(dataId, "_") + "," + join(exchange, "_") + "," + toText(day);
}

std::optional<DrawShopRecord> DrawShopRecord::Parse(const std::string &text)
{
    RecordReader fields(text, ",");
    // Values in braces are read from left to right, so the ids, the counts and the day must stand
    // here in the order in which ToString writes them.
    DrawShopRecord record{fields.numbers("_"), fields.numbers("_"), fields.number()};
    // showData uses one index for both lists. Missing counts become 0 and surplus ones are cut
    // off.
    record.exchange.resize(record.dataId.size());
    return fields.sound() ? std::optional(record) : std::nullopt;
}

static constexpr const char *SAVE_DRAWSHOP = "2022_RuveRareShop";
static Saved<DrawShopRecord> savedStarShop(SAVE_DRAWSHOP, SavedEntry::Preference);

static std::vector<int> starWaresOfType(int type)
{
    std::vector<int> ids;
    for (const auto &row : DataManager::DrawShopData)
        if (row->Type == type)
            ids.push_back(row->ID);
    return ids;
}

// Picks leave the pool, so no row comes twice. The list is shorter than asked when the pool runs
// out, and empty when num is zero or less.
std::vector<int> StarShop::GetRandomList(int num)
{
    std::vector<int> pool = starWaresOfType(2), picked;
    while (int(picked.size()) < num && !pool.empty())
        picked.push_back(takeAny(pool));
    return picked;
}

void StarShop::ResetShopData()
{
    constexpr int shelf = 8;
    *savedStarShop = {};
    // With too few rows the record stays empty, its day stays 0, and nothing is saved.
    if (DataManager::DrawShopData.size() < shelf)
        return MDebug::LogError("兑换列表数量不足！请重新配置");
    std::vector<int> ids = starWaresOfType(1);
    // Rows of type 1 are on the shelf every day, and type 2 fills the rest: five of the first
    // leave room for three of the second. With more than eight of type 1 nothing is added, and all
    // of them are shown.
    for (const int id : GetRandomList(shelf - int(ids.size())))
        ids.push_back(id);
    *savedStarShop = {ids, std::vector<int>(ids.size()), deviceTime().dayOfYear()};
    savedStarShop.save();
}

DrawShopRecord &StarShop::ReadData()
{
    // Any other day refills the shelf, an earlier one too, and the counts of purchases start again
    // at zero.
    if (savedStarShop->day != deviceTime().dayOfYear())
        ResetShopData();
    return *savedStarShop;
}

bool StarShop::Ware::isSoldOut() const
{
    // A limit of 0 means there is none.
    return row->Limit != 0 && bought >= row->Limit;
}

std::vector<StarShop::Ware> StarShop::showData()
{
    const DrawShopRecord &today = ReadData();
    std::vector<Ware> wares;
    // Ids that are no longer in the table, and goods not written as a pair like "4026:5", are left
    // out. A place among the wares may therefore differ from the place in the record.
    for (size_t place = 0; place < today.dataId.size(); ++place)
        if (const auto row = DataManager::DrawShopData.find(&DrawShop::ID, today.dataId[place]))
            if (const auto goods = events::numbersOf(row->Item, ":"); goods.size() == 2)
                wares.push_back({row, {goods[0], goods[1], 1}, today.exchange[place]});
    return wares;
}

void StarShop::Exchange(int id)
{
    const std::vector<Ware> wares = showData();
    const auto ware = std::ranges::find(wares, id, [](const Ware &each) { return each.row->ID; });
    if (ware == wares.end() || ware->isSoldOut()) {
        events::onChange(); // the player may still see yesterday's shelf
        return toast("vmpr_1");
    }
    if (!pay({{currency, ware->row->Price}}, {}, [] { toast("vmpr_4"); }))
        return;
    // Taken directly and not through ReadData, which could refill the shelf if the day turned
    // meanwhile. The id was found on this very shelf, so the search below must succeed.
    DrawShopRecord &today = *savedStarShop;
    today.exchange[size_t(std::ranges::find(today.dataId, id) - today.dataId.begin())] =
        daily::addCapped(ware->bought, 1);
    savedStarShop.save();
    const int item = ware->goods.Type;
    const bool isPack = item == 4026 || item == 4027; // these come one at a time
    events::grant({{item, isPack ? 1 : ware->goods.Num}}, OUTPUTTYPE::货币兑换);
    GainedGoods::SetGetWindowUI({ware->goods});
    events::onChange();
}

// --- The rotary lottery

static constexpr const char *SAVE_LOTTERY_TODAY_DATE = "lotteryTodayDate",
                            *SAVE_LOTTERY_REMAIN_TIMES = "lotteryRemainTimes",
                            *SAVE_LAST_SELECT_POS = "lotteryLastSelectPos",
                            *SAVE_REMAIN_CD = "remainLotteryCD";

int RotaryLottery::remainLotteryTimes()
{
    // The count belongs to the saved date. On another day the full three are told without writing
    // anything; the first draw then saves 2 under the new date.
    const bool isToday = preferences().getString(SAVE_LOTTERY_TODAY_DATE) == deviceTime().shortText();
    return isToday ? std::clamp(preferences().getInt(SAVE_LOTTERY_REMAIN_TIMES), 0, MAX_LOTTERY_NUM)
                   : MAX_LOTTERY_NUM;
}

void RotaryLottery::SaveRemainTimes(int times)
{
    preferences().setString(SAVE_LOTTERY_TODAY_DATE, deviceTime().shortText());
    preferences().setInt(SAVE_LOTTERY_REMAIN_TIMES, times);
    preferences().save();
}

int RotaryLottery::GetRemianCD()
{
    // The key and the length must be the ones that Lottery gives to RecordTime.
    return secondsLeft(SAVE_REMAIN_CD, CD_TIME);
}

int RotaryLottery::lastSelectPos()
{
    return std::clamp(preferences().getInt(SAVE_LAST_SELECT_POS), 0, NUM_OF_AWARD - 1);
}

void RotaryLottery::ClearData()
{
    // Ends the pause and forgets the place, but leaves the day's count as it is.
    MPlayerPrefs::DeleteKey(SAVE_REMAIN_CD);
    preferences().erase(SAVE_LAST_SELECT_POS);
}

void RotaryLottery::SelectAward()
{
    std::vector<LotteryItemInfo> picks;
    const auto pick = [&](int quality, int count) {
        std::vector<LotteryItemInfo> pool;
        for (const auto &row : EventTables::LotteryBoxes)
            if (row->itemQuality == quality)
                pool.push_back(*row);
        // A box is picked anew each time and stays in the pool, so the same one may be on the ring
        // more than once.
        for (int picked = 0; picked < count; ++picked)
            picks.push_back(anyOf(pool));
    };
    pick(4, Draws::upTo(1, 2));
    pick(3, Draws::upTo(1, 3));
    pick(2, Draws::upTo(2, 4));
    // Must come last, as it fills what the others left: after 2, 3 and 4 picks, five places
    // remain.
    pick(1, NUM_OF_AWARD - int(picks.size()));

    lotteryAward.clear();
    // Taking the picks out at random mixes the qualities, which were added in groups.
    while (!picks.empty())
        lotteryAward.push_back(takeAny(picks));
}

std::optional<int> RotaryLottery::draw()
{
    constexpr int drawInLogs = 100009;
    // The pause is checked before the count, and both before payment, so a refusal costs nothing.
    if (const char *refusal = GetRemianCD() > 0           ? "kqe_319"
                              : remainLotteryTimes() == 0 ? "kqe_320"
                                                          : nullptr) {
        toast(refusal);
        return std::nullopt;
    }
    if (!pay({{Currencies::Diamond, costMoney}}, PayPurpose::buying(drawInLogs)))
        return std::nullopt;
    return Lottery();
}

int RotaryLottery::Lottery()
{
    // Without a pick the first box wins. An empty ring makes at() below throw.
    const int box = std::max(0, events::pickByWeight(lotteryAward, std::mem_fn(&LotteryItemInfo::itemProb)));
    const LotteryItemInfo &prize = lotteryAward.at(size_t(box));
    MDebug::LogError(toText(prize.itemId) + "====" + toText(prize.itemNum));
    events::grant({{prize.itemId, prize.itemNum}});
    TimeDataManager::RecordTime(SAVE_REMAIN_CD, CD_TIME);
    // Not flushed here: SaveRemainTimes on the next line saves the preferences, and this place
    // with them.
    preferences().setInt(SAVE_LAST_SELECT_POS, box);
    SaveRemainTimes(remainLotteryTimes() - 1);
    events::onChange(); // the window below tells how many are left
    return box;
}
