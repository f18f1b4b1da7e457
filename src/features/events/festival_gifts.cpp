/*
 * Hands out what a festival gives for paying, logging in, spending stamina and wishing. The kinds
 * share a pattern: a test says whether something is due, the claim asks again, marks the record
 * and rewards, and the red dot looks for anything due. Most marks live in the shared record behind
 * Festivals::ReadData(), which a new period resets. The seven login days have their own record,
 * which beginFestival() puts aside and takes back by the festival's beginning. A wish is chosen on
 * one day and collected on a later one.
 */
#include "features/events/festival_gifts.h"
#include "data/clock/ended_records.h"
#include "data/clock/time_data_manager.h"
#include "data/save/m_player_prefs.h"
#include "data/save/record_reader.h"
#include "data/save/saved.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/gear.h"
#include "economy/purchases/orders.h"
#include "economy/vip/vip_tower_sys.h"
#include "features/events/event_offers.h"
#include "framework/core/m_debug.h"
#include "framework/notice/notices.h"
#include "inventory/pay.h"
#include "windows/page_jumps.h"
#include <algorithm>

using events::Festivals;

// --- The rebate

void FestivalRebate::CheckPay(int payNum)
{
    // Payments outside a festival do not count. The question also moves on to a festival that has
    // just begun, so the sum lands in its record.
    if (!Festivals::isInFestival())
        return;
    Festivals::SetTotalPay(daily::addCapped(TotalPay(), payNum));
    MDebug::LogError("记录充值");
}

// A tier needs both a table row and a place in the saved list of claims, so the shorter of the two
// sets the limit.
int FestivalRebate::tierCount()
{
    return int(std::min(EventTables::ActivityInvestDatas.size(), FestivalSaveRecord::tiers));
}

bool FestivalRebate::isGotAward(int tier)
{
    return Festivals::GetIsGotAward().at(size_t(tier)) == 1;
}

// The total is compared, not used up: with targets of 100 and 300, a total of 350 makes both due.
// The tier has to be below tierCount().
bool FestivalRebate::isDue(int tier)
{
    return !isGotAward(tier) && TotalPay() >= EventTables::ActivityInvestDatas[size_t(tier)]->Taget;
}

void FestivalRebate::claim(int tier)
{
    MDebug::Log(tier);
    if (!isDue(tier))
        return;
    const ActivityInvest &row = *EventTables::ActivityInvestDatas[size_t(tier)];
    // The setter saves the mark before the reward is given, so a second press finds nothing due.
    Festivals::SetIsGotAward(tier);
    events::reward(daily::goodsOf(row.Award, row.Number));
    SendPageJumpManager::SendButtonLog(festivalCNName, "领取返利按钮" + toText(tier + 1));
}

bool FestivalRebate::CanShowRedpoint()
{
    for (int tier = 0; tier < tierCount(); ++tier)
        if (isDue(tier))
            return true;
    return false;
}

// --- Days with a payment

void PayingDays::SaveChargeDayCount()
{
    // SetChargeInfo() stores today's date, so only the first payment of a day gets past this test.
    if (daily::isToday(Festivals::GetChargeDate()))
        return;
    Festivals::SetChargeInfo(days());
    MDebug::Log("chargeDayCount:" + toText(Festivals::GetChargeCount()));
}

int PayingDays::tierCount()
{
    return int(std::min(EventTables::ActivityContinuDatas.size(), FestivalSaveRecord::tiers));
}

bool PayingDays::isInReach(int tier)
{
    // A day still unpaid can add one more. With days() at 3, today unpaid and 2 days ahead, 3 + 1
    // + 2 = 6 reaches a target of 6, but not one of 8.
    const bool isTodayOpen = !daily::isToday(Festivals::GetChargeDate());
    return days() + isTodayOpen + Festivals::daysAhead() >=
           EventTables::ActivityContinuDatas[size_t(tier)]->Taget;
}

bool PayingDays::isGetAward(int tier)
{
    return Festivals::GetConChargeGot().at(size_t(tier)) == 1;
}

void PayingDays::claim(int tier)
{
    const ActivityContinu &row = *EventTables::ActivityContinuDatas[size_t(tier)];
    if (days() < row.Taget || isGetAward(tier))
        return;
    Festivals::SetConChargeGot(tier);
    events::reward({{row.Award, row.Number, 1}});
}

bool PayingDays::CanShowRedpoint()
{
    constexpr int chargeDays[] = {1, 2, 4, 6, 8};
    for (int tier = 0; tier < tierCount(); ++tier)
        if (!isGetAward(tier) && days() >= chargeDays[tier])
            return true;
    return false;
}

// --- Seven days

std::string FestivalSevenLoginRecord::ToString() const
{
    return join(
        std::vector{LoginTime.text(), toText(LoginDay), join(ReceiveDayIDs, "_"), toText(BuyHighLogin)}, "-");
}

std::optional<FestivalSevenLoginRecord> FestivalSevenLoginRecord::Parse(const std::string &text)
{
    // The pieces are read in the order in which ToString() writes them, so the two have to change
    // together. The list of IDs is joined by underscores to stay one piece between the dashes.
    RecordReader pieces(text, "-");
    return FestivalSevenLoginRecord{pieces.date(), pieces.number(), events::numbersOf(pieces.text(), "_"),
                                    pieces.number()};
}

static constexpr const char *SEVEN_DAY_LOGIN_KEY = "SEVEN_DAY_LOGIN_KEY", // of an older layout
    *SEVEN_DAY_LOGIN_KEY_1 = "SEVEN_DAY_LOGIN_KEY_1";
static Saved<FestivalSevenLoginRecord> savedLogins(SEVEN_DAY_LOGIN_KEY_1, SavedEntry::Preference);

static FestivalSevenLoginRecord &logins()
{
    Festivals::ReadData(); // a new festival clears them
    if (savedLogins.readIfDue() && MPlayerPrefs::HasKey(SEVEN_DAY_LOGIN_KEY))
        MPlayerPrefs::DeleteKey(SEVEN_DAY_LOGIN_KEY);
    return *savedLogins;
}

static void saveLogins()
{
    savedLogins.save();
    events::onChange();
}

const FestivalSevenLoginRecord &SevenDayLoginManager::ReadData()
{
    return logins();
}

void SevenDayLoginManager::SetTime()
{
    FestivalSevenLoginRecord &record = logins();
    if (TimeDataManager::IsSameDay(record.LoginTime))
        return;
    // Counts the days on which the player came, not those since the beginning: logins on the 1st,
    // 2nd and 5th make LoginDay 3.
    record.LoginDay = record.LoginTime.isSet() ? daily::addCapped(record.LoginDay, 1) : 1;
    record.LoginTime = events::now();
    saveLogins();
}

void SevenDayLoginManager::Addday()
{
    if (++logins().LoginDay < 7)
        saveLogins();
}

void SevenDayLoginManager::ClearData()
{
    // This writes the key without going through savedLogins, so forget() has to follow, or the
    // record in memory would live on.
    MPlayerPrefs::SetString(SEVEN_DAY_LOGIN_KEY_1, "");
    savedLogins.forget();
}

// The servers move an end, never a beginning: so that names the festival. Its second row may be paid for.
void SevenDayLoginManager::beginFestival(const events::Period &last)
{
    static const EndedRecords others("festival", {SEVEN_DAY_LOGIN_KEY_1});
    // One second from the beginning serves as the key, which is then the same wherever the end
    // lies.
    const auto turnFrom = [](DateTime begin) { return Turn{0, begin, begin.addSeconds(1)}; };
    // A moved end changes the period text and so arrives here like a new period. With the same
    // beginning, the logins simply go on.
    if (last.BeginTime == Festivals::beginTime)
        return;
    // Has to come first, since takeBack() or ClearData() replaces the record.
    if (last.BeginTime.isSet())
        others.keep(turnFrom(last.BeginTime));
    if (!others.takeBack(turnFrom(Festivals::beginTime)))
        ClearData();
}

int SevenDayLoginManager::lastDayInReach()
{
    // LoginDay 3 with 2 days ahead gives day 5 at most.
    return std::min(days(), ReadData().LoginDay + Festivals::daysAhead());
}

void SevenDayLoginManager::SetHigh()
{
    const bool isOpen = Festivals::isInFestival() && Festivals::CheckActivity(EnumFestivalActivity::七日登录);
    // A second row that cannot be entered now, or that the player already has, goes to
    // Delivery::postpone() and leaves the record alone.
    if (!isOpen || IsBuyHighLogin())
        return Delivery::postpone();
    logins().BuyHighLogin = 1;
    saveLogins();
}

void SevenDayLoginManager::BuyHigh()
{
    // This only starts the sale; the row opens when SetHigh() sets BuyHighLogin.
    if (!IsBuyHighLogin())
        sellOffer(EventOffers::secondRow());
}

std::shared_ptr<const FestivalSevenData> SevenDayLoginManager::GetFestivalSevenData(int Day,
                                                                                    SevenDayType sevenDayType)
{
    for (const auto &row : DataManager::FestivalSevenDatas)
        if (row->Day == Day && row->Type == int(sevenDayType))
            return row;
    return nullptr;
}

bool SevenDayLoginManager::IsCanReveive(const FestivalSevenData &row)
{
    // Days already reached stay open: LoginDay 4 allows days 1 to 4. The second row needs
    // BuyHighLogin as well.
    return !IsReceive(row) && ReadData().LoginDay >= row.Day &&
           (row.Type != int(SevenDayType::高级签到) || IsBuyHighLogin());
}

void SevenDayLoginManager::ReceiveInitData(const FestivalSevenData &row)
{
    if (!IsCanReveive(row))
        return;
    // Marked before reward(), so that a question asked meanwhile already finds the row collected.
    logins().ReceiveDayIDs.push_back(row.ID);
    const auto equipment = DataManager::Equipments.find(&EquipmentData::ID, row.Item);
    events::reward({{row.Item, row.Number, equipment ? equipment->Quality : 1}}, OUTPUTTYPE::不发送);
    saveLogins();
}

bool SevenDayLoginManager::IsHaveReceive()
{
    return std::ranges::any_of(DataManager::FestivalSevenDatas,
                               [](const auto &row) { return IsCanReveive(*row); });
}

// --- Login gifts

bool LoginGifts::IsReceived(const AnniversaryCheck &row)
{
    return events::holds(Festivals::ReadData().ReceivedList, row.ID);
}

void LoginGifts::ReceivedDay(const AnniversaryCheck &row)
{
    if (IsReceived(row) || !IsCanReceived(row))
        return;
    Festivals::ReadData().ReceivedList.push_back(row.ID);
    events::reward({{row.Item.at(0), row.Item.at(1), 1}}, OUTPUTTYPE::不发送);
    Festivals::SaveData();
}

bool LoginGifts::ShowDayLoginRedPoint()
{
    return std::ranges::any_of(DataManager::AnniversaryChecks,
                               [](const auto &row) { return IsCanReceived(*row) && !IsReceived(*row); });
}

// --- The cake

bool FestivalCake::IsReceivd(const AnniversaryCake &step)
{
    return events::holds(Festivals::ReadData().CakeReceiveds, step.ID);
}

bool FestivalCake::IsCanReceived(const AnniversaryCake &step)
{
    // CakeNumber is the running total from CheckPower(), and a claim does not lower it: 120 opens
    // the steps at 50 and at 100.
    return Festivals::ReadData().CakeNumber >= step.Target && !IsReceivd(step);
}

void FestivalCake::OnReceivedCakes(const AnniversaryCake &step)
{
    if (!IsCanReceived(step))
        return;
    Festivals::ReadData().CakeReceiveds.push_back(step.ID);
    events::reward(daily::goodsOf(step.Item, step.Num), OUTPUTTYPE::不发送);
    Festivals::SaveData();
}

bool FestivalCake::ShowCakeRedPoint()
{
    return std::ranges::any_of(DataManager::AnniversaryCakes,
                               [](const auto &step) { return IsCanReceived(*step); });
}

// --- Wishes

static std::vector<int> &wishesOnOffer(WishType type)
{
    // Types count from 1 and the lists from 0, so type 2 reads place 1. RandomWish() does not come
    // here with None.
    return Festivals::ReadData().Wishids.at(size_t(type) - 1);
}

FestivalWishes::Wish FestivalWishes::GetAnniversaryWish(WishType type)
{
    return DataManager::AnniversaryWishes.find(&AnniversaryWish::Type, int(type));
}

FestivalWishes::Wish FestivalWishes::GetAnniversaryWish(WishType type, int id)
{
    const Wish wish = DataManager::AnniversaryWishes.find(&AnniversaryWish::ID, id);
    return wish && wish->Type == int(type) ? wish : nullptr;
}

FestivalWishes::Wish FestivalWishes::tasteOf(WishType type)
{
    std::vector<Wish> wishes;
    for (const auto &wish : DataManager::AnniversaryWishes)
        if (wish->Type == int(type))
            wishes.push_back(wish);
    // The lightest comes first, so 黄金 shows the wish with the smallest weight, and the type one
    // value lower the second smallest. at() throws when a type has too few wishes.
    std::ranges::stable_sort(wishes, {}, &AnniversaryWish::Wight);
    return wishes.at(size_t(WishType::黄金) - size_t(type));
}

bool FestivalWishes::mayOpen(WishType type)
{
    // The first row of a type sets the VIP level for the whole type; 青铜 asks for none, but still
    // needs a row.
    const Wish first = GetAnniversaryWish(type);
    return first && (type == WishType::青铜 || VipTowerSys::VipLevel() >= first->Vip);
}

std::vector<FestivalWishes::Wish> FestivalWishes::offered(WishType type)
{
    std::vector<Wish> wishes;
    for (const int id : wishesOnOffer(type))
        if (const Wish wish = GetAnniversaryWish(type, id))
            wishes.push_back(wish);
    return wishes;
}

FestivalWishes::Wish FestivalWishes::chosen()
{
    return DataManager::AnniversaryWishes.find(&AnniversaryWish::ID, Festivals::ReadData().WishSelectd);
}

bool FestivalWishes::mayPay()
{
    // A chosen wish becomes due only on a later day, so on the last day a reshuffle could bring
    // nothing that is still collected in this festival.
    return Festivals::daysAhead() > 0;
}

int FestivalWishes::RandomID(WishType wishType, const std::vector<int> &Wishids)
{
    // Weight 0 keeps out other types and the IDs in Wishids. When nothing can be drawn, the
    // negative place becomes ID 0.
    const int place = events::pickByWeight(DataManager::AnniversaryWishes, [&](const Wish &wish) {
        return wish->Type == int(wishType) && !events::holds(Wishids, wish->ID) ? wish->Wight : 0;
    });
    return place < 0 ? 0 : DataManager::AnniversaryWishes[size_t(place)]->ID;
}

void FestivalWishes::RandomWish(WishType wishType, bool isRefresh)
{
    constexpr int count = 3;
    if (wishType != WishType::None) {
        std::vector<int> &offer = wishesOnOffer(wishType);
        // A refresh only fills an offer that is short; a reshuffle replaces a full one too.
        if (isRefresh && offer.size() >= count)
            return;
        // New IDs go behind the old ones, so RandomID() avoids both. From 4, 7, 9 the list grows
        // to 4, 7, 9, 2, 5, 8, and the erase leaves 2, 5, 8.
        for (int drawn = 0; drawn < count; ++drawn) // none of those that were on offer before
            offer.push_back(RandomID(wishType, offer));
        offer.erase(offer.begin(), offer.end() - count);
    }
    Festivals::SaveData();
}

void FestivalWishes::ResetWish(WishType wishType)
{
    const auto reshuffle = [=] {
        // Uses up the free reshuffle until SetTime() clears the field on a new day. RandomWish()
        // saves it along with the offer.
        Festivals::ReadData().WishRest = 1;
        RandomWish(wishType, false);
    };
    const auto isFree = [] { return Festivals::ReadData().WishRest == 0; };
    if (isFree())
        return reshuffle();
    // The answer may come after this call has returned, so the type is captured by value, and
    // festival and day are asked again.
    confirm("vmpr_71", [=] {
        if (!Festivals::isInFestival() || !mayPay())
            return;
        if (isFree() || pay({{Currencies::Diamond, reshufflePrice}})) // the day may have changed meanwhile
            reshuffle();
    });
}

void FestivalWishes::OnWishSelect(const AnniversaryWish &wish)
{
    if (chosen())
        return;
    FestivalSaveRecord &record = Festivals::ReadData();
    // The wish now waits: SetTime() compares this date and sets WishReceived to 1 once the day is
    // another.
    record.WishTime = events::now();
    record.WishSelectd = wish.ID;
    record.WishReceived = 0;
    Festivals::SaveData();
}

void FestivalWishes::OnWishReceived(const AnniversaryWish &wish)
{
    FestivalSaveRecord &record = Festivals::ReadData();
    if (!ShowWishRedPoint() || record.WishSelectd != wish.ID)
        return;
    record.WishTime = events::now();
    // WishReceived stays 1, but without a selected wish ShowWishRedPoint() says no, and the next
    // one can be chosen.
    record.WishSelectd = 0;
    events::reward({{wish.Item, wish.Num, 1}}, OUTPUTTYPE::不发送);
    Festivals::SaveData();
}

bool FestivalWishes::ShowWishRedPoint()
{
    return Festivals::ReadData().WishReceived != 0 && Festivals::ReadData().WishSelectd != 0;
}
