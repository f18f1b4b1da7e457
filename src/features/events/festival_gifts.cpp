#include "features/events/festival_gifts.h"
#include "data/clock/daily.h"
#include "data/clock/dated_entries.h"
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
#include <ranges>

using events::Festivals;

static bool collect(const events::Goods &goods, OUTPUTTYPE source = OUTPUTTYPE::不发送)
{
    if (goods.empty())
        return false;
    events::reward(goods, source);
    Festivals::SaveData();
    return true;
}

// --- The rebate

void FestivalRebate::CheckPay(int payNum)
{
    if (!Festivals::isInFestival())
        return;
    Festivals::ReadData().charge_totalPay = daily::addCapped(TotalPay(), payNum);
    Festivals::SaveData();
    MDebug::LogError("记录充值");
}

int FestivalRebate::tierCount()
{
    return int(std::min(EventTables::ActivityInvestDatas.size(), FestivalSaveRecord::tiers));
}

bool FestivalRebate::isGotAward(int tier)
{
    return Festivals::ReadData().charge_isGotAward.at(size_t(tier)) == 1;
}

bool FestivalRebate::isDue(int tier)
{
    return !isGotAward(tier) && TotalPay() >= EventTables::ActivityInvestDatas[size_t(tier)]->Taget;
}

events::Goods FestivalRebate::take(int tier)
{
    if (!isDue(tier))
        return {};
    const ActivityInvest &row = *EventTables::ActivityInvestDatas[size_t(tier)];
    Festivals::ReadData().charge_isGotAward[size_t(tier)] = 1;
    return daily::goodsOf(row.Award, row.Number);
}

events::Goods FestivalRebate::unclaimed()
{
    return events::fromEach(std::views::iota(0, tierCount()), take);
}

void FestivalRebate::claim(int tier)
{
    MDebug::Log(tier);
    if (collect(take(tier), OUTPUTTYPE::游戏内活动))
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
    FestivalSaveRecord &record = Festivals::ReadData();
    if (daily::isToday(record.conCharge_chargeDate))
        return;
    record.conCharge_chargeCount = days();
    record.conCharge_chargeDate = events::now();
    MDebug::Log("chargeDayCount:" + toText(record.conCharge_chargeCount));
    Festivals::SaveData();
}

int PayingDays::tierCount()
{
    return int(std::min(EventTables::ActivityContinuDatas.size(), FestivalSaveRecord::tiers));
}

bool PayingDays::isInReach(int tier)
{
    const bool isTodayOpen = !daily::isToday(Festivals::ReadData().conCharge_chargeDate);
    return days() + isTodayOpen + Festivals::daysAhead() >=
           EventTables::ActivityContinuDatas[size_t(tier)]->Taget;
}

bool PayingDays::isGetAward(int tier)
{
    return Festivals::ReadData().conCharge_isGet.at(size_t(tier)) == 1;
}

events::Goods PayingDays::take(int tier)
{
    const ActivityContinu &row = *EventTables::ActivityContinuDatas[size_t(tier)];
    if (days() < row.Taget || isGetAward(tier))
        return {};
    Festivals::ReadData().conCharge_isGet[size_t(tier)] = 1;
    return {{row.Award, row.Number, 1}};
}

events::Goods PayingDays::unclaimed()
{
    return events::fromEach(std::views::iota(0, tierCount()), take);
}

void PayingDays::claim(int tier)
{
    collect(take(tier), OUTPUTTYPE::游戏内活动);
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
    RecordReader pieces(text, "-");
    return FestivalSevenLoginRecord{pieces.date(), pieces.number(), events::numbersOf(pieces.text(), "_"),
                                    pieces.number()};
}

static Saved<FestivalSevenLoginRecord> savedLogins("SEVEN_DAY_LOGIN_KEY_1", SavedEntry::Preference);

static FestivalSevenLoginRecord &logins()
{
    Festivals::ReadData(); // a new festival clears them
    if (savedLogins.readIfDue() && MPlayerPrefs::HasKey("SEVEN_DAY_LOGIN_KEY"))
        MPlayerPrefs::DeleteKey("SEVEN_DAY_LOGIN_KEY");
    return *savedLogins;
}

static void saveLogins()
{
    savedLogins.save();
    events::changed();
}

const FestivalSevenLoginRecord &SevenDayLoginManager::ReadData()
{
    return logins();
}

static constexpr DayStamp loginCounted("login_day");
static const DatedEntries countedLogins("login_days", {"login_day"});

void SevenDayLoginManager::SetTime()
{
    FestivalSevenLoginRecord &record = logins();
    const bool isCounted = TimeDataManager::IsSameDay(record.LoginTime) || loginCounted.isToday();
    loginCounted.set();
    if (isCounted && record.LoginTime.isSet())
        return;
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
    *savedLogins = {};
    savedLogins.save();
}

void SevenDayLoginManager::SetHigh()
{
    const bool isOpen = Festivals::isInFestival() && Festivals::CheckActivity(EnumFestivalActivity::七日登录);
    if (!isOpen || IsBuyHighLogin())
        return Delivery::postpone();
    logins().BuyHighLogin = 1;
    saveLogins();
}

void SevenDayLoginManager::returnUnusedRow()
{
    constexpr int rowCharge = 61;
    const auto isOfRow = [](int id) {
        const auto row = DataManager::FestivalSevenDatas.find(&FestivalSevenData::ID, id);
        return row && row->Type == int(SevenDayType::高级签到);
    };
    if (savedLogins->BuyHighLogin != 1 || std::ranges::any_of(savedLogins->ReceiveDayIDs, isOfRow))
        return;
    savedLogins->BuyHighLogin = 0;
    savedLogins.save();
    Orders::comeAgain(rowCharge);
}

void SevenDayLoginManager::BuyHigh()
{
    if (!IsBuyHighLogin() && isWholeInReach())
        sellOffer(EventOffers::secondRow());
}

bool SevenDayLoginManager::isWholeInReach()
{
    return ReadData().LoginDay + Festivals::daysAhead() >= int(DataManager::FestivalSevenDatas.size()) / 2;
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
    return !IsReceive(row) && ReadData().LoginDay >= row.Day &&
           (row.Type != int(SevenDayType::高级签到) || IsBuyHighLogin());
}

events::Goods SevenDayLoginManager::take(const FestivalSevenData &row)
{
    if (!IsCanReveive(row))
        return {};
    logins().ReceiveDayIDs.push_back(row.ID);
    const auto equipment = DataManager::Equipments.find(&EquipmentData::ID, row.Item);
    return {{row.Item, row.Number, equipment ? equipment->Quality : 1}};
}

events::Goods SevenDayLoginManager::unclaimed()
{
    const events::Goods goods =
        events::fromEach(DataManager::FestivalSevenDatas, [](const auto &row) { return take(*row); });
    savedLogins.save();
    return goods;
}

void SevenDayLoginManager::ReceiveInitData(const FestivalSevenData &row)
{
    const events::Goods goods = take(row);
    if (goods.empty())
        return;
    events::reward(goods, OUTPUTTYPE::不发送);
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

events::Goods LoginGifts::take(const AnniversaryCheck &row)
{
    if (IsReceived(row) || !IsCanReceived(row))
        return {};
    Festivals::ReadData().ReceivedList.push_back(row.ID);
    return {{row.Item.at(0), row.Item.at(1), 1}};
}

events::Goods LoginGifts::unclaimed()
{
    return events::fromEach(DataManager::AnniversaryChecks, [](const auto &row) { return take(*row); });
}

void LoginGifts::ReceivedDay(const AnniversaryCheck &row)
{
    collect(take(row));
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
    return Festivals::ReadData().CakeNumber >= step.Target && !IsReceivd(step);
}

events::Goods FestivalCake::take(const AnniversaryCake &step)
{
    if (!IsCanReceived(step))
        return {};
    Festivals::ReadData().CakeReceiveds.push_back(step.ID);
    return daily::goodsOf(step.Item, step.Num);
}

events::Goods FestivalCake::unclaimed()
{
    return events::fromEach(DataManager::AnniversaryCakes, [](const auto &step) { return take(*step); });
}

void FestivalCake::OnReceivedCakes(const AnniversaryCake &step)
{
    collect(take(step));
}

bool FestivalCake::ShowCakeRedPoint()
{
    return std::ranges::any_of(DataManager::AnniversaryCakes,
                               [](const auto &step) { return IsCanReceived(*step); });
}

// --- Wishes

static std::vector<int> &wishesOnOffer(WishType type)
{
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

bool FestivalWishes::mayOpen(WishType type)
{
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

bool FestivalWishes::mayWish()
{
    return !chosen() && Festivals::daysAhead() > 0;
}

int FestivalWishes::RandomID(WishType wishType, const std::vector<int> &Wishids)
{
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
        if (isRefresh && offer.size() >= count)
            return;
        for (int drawn = 0; drawn < count; ++drawn) // none of those that were on offer before
            offer.push_back(RandomID(wishType, offer));
        offer.erase(offer.begin(), offer.end() - count);
    }
    Festivals::SaveData();
}

void FestivalWishes::ResetWish(WishType wishType)
{
    const auto reshuffle = [=] {
        Festivals::ReadData().WishRest = 1;
        RandomWish(wishType, false);
    };
    const auto isFree = [] { return Festivals::ReadData().WishRest == 0; };
    if (isFree())
        return reshuffle();
    confirm("vmpr_71", [=] {
        if (!Festivals::isInFestival() || !mayWish())
            return;
        if (isFree() || pay({{Currencies::Diamond, reshufflePrice}})) // the day may have changed meanwhile
            reshuffle();
    });
}

void FestivalWishes::OnWishSelect(const AnniversaryWish &wish)
{
    if (!mayWish())
        return;
    FestivalSaveRecord &record = Festivals::ReadData();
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
    record.WishSelectd = 0;
    events::reward({{wish.Item, wish.Num, 1}}, OUTPUTTYPE::不发送);
    Festivals::SaveData();
}

events::Goods FestivalWishes::unclaimed()
{
    const Wish wish = chosen();
    Festivals::ReadData().WishSelectd = 0;
    return wish ? events::Goods{{wish->Item, wish->Num, 1}} : events::Goods();
}

bool FestivalWishes::ShowWishRedPoint()
{
    return Festivals::ReadData().WishReceived != 0 && Festivals::ReadData().WishSelectd != 0;
}
