/*
 * Runs the draws of a festival and the sale of its tickets. Both spins refuse when the festival is
 * over, take the payment unless the spin is free, draw by weight, grant the prize and save what
 * was used up. The wheel counts its spins in the festival record, the packets in preference keys,
 * the daily board in a saved record of its own, and the ticket boxes in a counter of the caller.
 * CurActivity and daysAhead() of Festivals tell whether a board or a ticket page is still current.
 */
#include "features/events/festival_draws.h"
#include "data/clock/occasion.h"
#include "data/save/m_player_prefs.h"
#include "data/save/record_reader.h"
#include "data/save/saved.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/shops.h"
#include "economy/vip/vip_tower_sys.h"
#include "engine/store/preferences.h"
#include "framework/core/m_debug.h"
#include "framework/notice/notices.h"
#include "framework/notice/tips_window.h"
#include "framework/text/text.h"
#include "inventory/pay.h"
#include "windows/page_jumps.h"
#include <algorithm>

using events::Festivals;

static constexpr int spinInLogs = 100042;

// --- The diamond wheel

static constexpr int rotaryProbability[][8] = {
    {16, 168, 46, 182, 6, 168, 182, 232}, {14, 207, 26, 162, 6, 207, 162, 216},
    {14, 207, 26, 162, 0, 207, 162, 222}, {0, 227, 26, 179, 0, 227, 179, 162},
    {0, 230, 0, 189, 0, 230, 189, 162},
};

// Takes the highest multiple whose weight for this spin is above zero: 10 times 88 = 880 for the
// first spin, but 2 times 2888 = 5776 for the fifth. With no spins left the loop does not run, so
// the table is not read past its last row, and the answer is 0.
int DiamondWheel::mostToWin()
{
    float most = 0;
    for (size_t sector = 0; spinsLeft() && sector < std::size(multiples); ++sector)
        if (rotaryProbability[currentRotateTimes()][sector] > 0)
            most = std::max(most, multiples[sector]);
    return int(most * float(nextPrice()));
}

std::optional<WheelSpin> DiamondWheel::spin()
{
    if (!spinsLeft() || Occasion::of("festival").tellIfOver() ||
        !pay({{Currencies::Diamond, nextPrice()}}, PayPurpose::buying(spinInLogs)))
        return std::nullopt;
    const int draw = Draws::upTo(0, 1000);
    MDebug::LogError(draw);
    // Each row of weights adds up to 1000. On the first spin the running sums are 16, 184, 230, so
    // a draw of 200 stops at sector 2 and wins 4 times 88 = 352. nextPrice() is still the price
    // just paid, because the count rises only afterwards.
    const int sector = events::firstReaching(draw, rotaryProbability[currentRotateTimes()], std::identity());
    const GoodsInfo prize(Currencies::Diamond, int(multiples[sector] * float(nextPrice())), 1);
    events::grant({prize});
    Festivals::SetRotaryCount(currentRotateTimes() + 1);
    return WheelSpin{sector, prize};
}

// --- Red packets

static constexpr const char *ISCANOPEN[] = {"co1", "co2", "co3"};

bool RedPackets::isOpened(int packet)
{
    return preferences().has(ISCANOPEN[packet]);
}

bool RedPackets::CanShowRedpoint()
{
    // Opening one packet closes all three, until ClearData() erases the keys.
    return !isOpened(0) && !isOpened(1) && !isOpened(2);
}

bool RedPackets::mayOpen(int packet)
{
    return CanShowRedpoint() && (packet != vipPacket || VipTowerSys::VipLevel() >= vipLevel);
}

void RedPackets::open(int packet, RedContent amount)
{
    if (!mayOpen(packet))
        return;
    // Marked and saved before the reward, so the packet stays closed even if the program stops in
    // between.
    preferences().setInt(ISCANOPEN[packet], 1);
    preferences().save();
    events::reward({{items[packet], Draws::upTo(amount.startNum, amount.endNum), 1}});
    events::onChange();
    SendPageJumpManager::SendButtonLog("端午红包", "领取第" + toText(packet + 1) + "个奖励");
}

void RedPackets::ClearData()
{
    for (const char *key : ISCANOPEN)
        preferences().erase(key);
    preferences().save();
    events::onChange();
}

// --- The daily wish

std::string DailyWishRecord::ToString() const
{
    return join(std::vector{join(rewardsID, "_"), join(isGetRewards, "_"), toText(remainingDays),
                            toText(festival), toText(isFirstDraw)},
                ",");
}

std::optional<DailyWishRecord> DailyWishRecord::Parse(const std::string &text)
{
    RecordReader fields(text, ",");
    // Braces evaluate from left to right, so the fields are read in the order in which ToString()
    // writes them. Both lists need eight entries, because a slot indexes the two alike.
    const DailyWishRecord record{fields.numbers("_"), fields.numbers("_"), fields.number(), fields.number(),
                                 fields.truth()};
    const bool isWhole = record.rewardsID.size() == slots && record.isGetRewards.size() == slots;
    return fields.sound() && isWhole ? std::optional(record) : std::nullopt;
}

static constexpr const char *SAVE_NationalDay = "New_FES_ND";
static Saved<DailyWishRecord> savedBoard(SAVE_NationalDay, SavedEntry::Preference);

static std::shared_ptr<const PrizeWheelData> wheelPrize(int id)
{
    return DataManager::PrizeWheels.find(&PrizeWheelData::ID, id);
}

static bool payForWish(int diamonds)
{
    return pay({{Currencies::Diamond, diamonds}}, PayPurpose::buying(spinInLogs),
               [] { TipsWindow::Instance().CreatTips(text("kqe_338") + "!"); });
}

const DailyWishRecord &DailyWish::board()
{
    return *savedBoard;
}

// Needs a board whose IDs all have a row, which isToday() checks; an empty board makes at() throw.
const PrizeWheelData &DailyWish::prizeAt(size_t slot)
{
    return *wheelPrize(board().rewardsID.at(slot));
}

bool DailyWish::isAllGet()
{
    return !events::holds(board().isGetRewards, 0);
}

// The board holds no date. Its festival and the days left stand for one: laid out with 5 days
// ahead, it is stale once there are 4, or when the end is moved. An ID without a row also makes it
// stale, since prizeAt() dereferences that row.
bool DailyWish::isToday()
{
    return !board().rewardsID.empty() && board().festival == Festivals::CurActivity &&
           board().remainingDays == Festivals::daysAhead() &&
           std::ranges::all_of(board().rewardsID, [](int id) { return wheelPrize(id) != nullptr; });
}

bool DailyWish::CanShowRedpoint()
{
    return !isToday() || board().isFirstDraw;
}

void DailyWish::ReadData()
{
    if (isToday())
        return;
    const char *greeting = board().rewardsID.empty() ? "vmpr_81" : "vmpr_89";
    // Set before the board is replaced, because ResetRewards() carries the flag over. For the same
    // reason a bought board does not bring another free spin.
    savedBoard->isFirstDraw = true;
    ResetRewards();
    TipsWindow::Instance().CreatTips(text(greeting) + "\n" + text("vmpr_82"));
}

// A prize of the first group, one of the second, and six different ones of the third.
void DailyWish::ResetRewards()
{
    std::vector<int> ids;
    for (const int group : {1, 2, 3, 3, 3, 3, 3, 3}) {
        std::vector<std::shared_ptr<const PrizeWheelData>> left;
        for (const auto &row : DataManager::PrizeWheels)
            if (row->Place == group && !events::holds(ids, row->ID))
                left.push_back(row);
        // The old board stays as it was, since nothing is stored before all eight are drawn.
        if (left.empty())
            return MDebug::LogError("BUG--------------------普通奖品数量太少！！！");
        const auto weight = [](const auto &row) { return row->Prob1; };
        const int draw = Draws::below(0, events::totalWeight(left, weight));
        ids.push_back(left.at(size_t(events::firstReaching(draw, left, weight)))->ID);
    }
    // Mixes the places; otherwise the prize of the first group would always lie in slot 0.
    for (size_t place = 0; place + 1 < ids.size(); ++place)
        std::swap(ids[place], ids[size_t(Draws::below(0, int(ids.size())))]);

    *savedBoard = {ids, std::vector<int>(ids.size()), Festivals::daysAhead(), Festivals::CurActivity,
                   board().isFirstDraw};
    savedBoard.save();
    events::onChange();
}

void DailyWish::buyBoard()
{
    if (Occasion::of("festival").tellIfOver()) // it has ended over the question
        return;
    if (!isToday()) // the day has changed over the question, and brings one for nothing
        ReadData();
    else if (payForWish(boardPrice))
        ResetRewards();
}

// One that is not won yet; there has to be one.
int DailyWish::pickSlot()
{
    constexpr int neverFree = 2175;
    std::vector<int> open;
    for (size_t slot = 0; slot < board().rewardsID.size(); ++slot)
        if (!board().isGetRewards[slot])
            open.push_back(int(slot));
    // On the free spin this item is left out of the draw, unless nothing else is open. A paid spin
    // can win it.
    const auto isHeldBack = [](int slot) {
        return board().isFirstDraw && prizeAt(size_t(slot)).Item == neverFree;
    };
    if (!std::ranges::all_of(open, isHeldBack))
        std::erase_if(open, isHeldBack);

    const auto weight = [](int slot) { return prizeAt(size_t(slot)).Prob2; };
    // The pick is a place in the list, not a slot: with slots 2, 5 and 7 open, place 1 means slot
    // 5. A negative pick becomes the first open slot.
    return open[size_t(std::max(0, events::pickByWeight(open, weight)))];
}

std::optional<WheelSpin> DailyWish::spin()
{
    if (Occasion::of("festival").tellIfOver())
        return std::nullopt;
    // Comes before the payment, so that the price is paid for the board that is then drawn from.
    ReadData();
    if (isAllGet() || !(board().isFirstDraw || payForWish(spinPrice)))
        return std::nullopt;
    const int slot = pickSlot();
    const GoodsInfo prize(prizeAt(size_t(slot)).Item, prizeAt(size_t(slot)).Num, 1);
    // Cleared only now, because pickSlot() needs the flag to hold its item back.
    savedBoard->isFirstDraw = false;
    savedBoard->isGetRewards[size_t(slot)] = 1;
    events::grant({prize});
    savedBoard.save();
    events::onChange();
    return WheelSpin{slot, prize};
}

// --- Boxes, bags and their tickets

events::Goods TicketPrizes::LotteryRateControl(int openNum, int &tenTimes) const
{
    const auto weight = [](const PrizeTest &prize) { return prize.PrizeRate; };
    events::Goods won;
    // With tenTimes at 9 and five to open, the first two are weighed by prizesTen and bring the
    // counter to 11, the other three by prizes. What is won comes from prizes in both cases, so
    // the two lists must agree by place.
    for (int opened = 0; opened < openNum; ++opened) {
        const bool isEarly = tenTimes < firstOpenings;
        tenTimes += isEarly;
        const int place = events::pickByWeight(isEarly ? prizesTen : prizes, weight);
        const PrizeTest &prize =
            prizes.at(size_t(place) < prizes.size() ? size_t(place) : 0); // it is paid for
        won.emplace_back(prize.PrizeID, prize.PrizeNum, 1);
    }
    events::grant(won);
    return won;
}

bool TicketPrizes::comesLater(int item, int tenTimes) const
{
    const size_t place = size_t(std::ranges::find(prizes, item, &PrizeTest::PrizeID) - prizes.begin());
    return tenTimes < firstOpenings && place < prizesTen.size() && prizesTen[place].PrizeRate <= 0;
}

void TicketSale::OnShow(int item, int count)
{
    itemId = item, wantBuyNum = count, festival = Festivals::CurActivity;
}

// The next festival may have begun meanwhile, and has no use for them.
static bool tellIfTicketsAreOver()
{
    const Occasion &occasion = Occasion::of("festival");
    if (occasion.tellIfOver())
        return true;
    if (TicketSale::festival == Festivals::CurActivity)
        return false;
    toast(occasion.over);
    return true;
}

bool TicketSale::buy()
{
    // A wish for 80 is cut to 50, which costs 50 times 200 = 10000. pay() stands last in the test,
    // so nothing is charged when another condition refuses.
    const int count = std::clamp(wantBuyNum, 0, MAX_BUY_NUM);
    if (count == 0 || tellIfTicketsAreOver() ||
        !pay({{Currencies::Diamond, price * count}}, {LPayReason::购买物品, itemId, count}))
        return false;
    events::reward({{itemId, count, 1}}, OUTPUTTYPE::货币兑换);
    return true;
}
