#include "economy/offers/memberships.h"
#include "data/clock/clock_rules.h"
#include "data/clock/daily.h"
#include "data/clock/dated_entries.h"
#include "economy/offers/offers.h"
#include "framework/core/state.h"
#include "inventory/grants/gains.h"
#include "inventory/grants/grants.h"
#include "sdk/domestic/l_qorvane.h"
#include "sdk/overseas/tvxsdk.h"
#include "sdk/pay/pay_config.h"

// A gift for the first time.
static void addOnce(const char *mark, const std::vector<GoodsInfo> &gift, std::vector<GoodsInfo> &goods)
{
    if (MPlayerPrefs::GetInt(mark) < 1)
        goods.insert(goods.end(), gift.begin(), gift.end());
}

// --- Memberships

StoreMembership StoreMembership::domestic{
    90037, "mdjjj6d2fs", "des2f21d21f", "member_since", {{9, 2}, {200, 10}, {2, 30000}}};
StoreMembership StoreMembership::legend{
    90041, "silmbgd", "silmtg", "legend_since", {{2032, 1000}, {8, 40}, {20, 20}}};

static constexpr const char *subscriberDay = "SubscribeDay";
static const DatedEntries takenGifts("member_gift_days",
                                     {StoreMembership::domestic.SAVE_TODAY_GOT,
                                      StoreMembership::legend.SAVE_TODAY_GOT, subscriberDay});

static constexpr const char *over = "over"; // in place of the mark, once the platform has said no

bool StoreMembership::hasBuy() const
{
    return wasBought() && MPlayerPrefs::GetString(SAVE_GIFT_DATE) != over;
}

bool StoreMembership::wasBought() const
{
    return MPlayerPrefs::HasKey(SAVE_GIFT_DATE);
}

bool StoreMembership::todayGot() const
{
    return MPlayerPrefs::HasKey(SAVE_TODAY_GOT);
}

void StoreMembership::InitMonthCardStatus(std::function<void()> action)
{
    const bool isNoted = endSince(joinedOn, StoreCard::days) > TimeDataManager::NowTime(),
               runsAsFarAsKnown = isNoted || hasBuy();
    const auto heard = question.ask(runsAsFarAsKnown, [this, action](bool isValid) {
        if (wasBought()) {
            status = isValid;
            MPlayerPrefs::SetString(SAVE_GIFT_DATE, isValid ? "y" : over);
        }
        if (action)
            action();
    });
    if (this == &domestic)
        return LQorvane::Instance()->ValidateVIPStatus(
            [=](bool isValid, const std::string &) { heard(isNoted || isValid); });
    if (const auto sold = LPaymentConfigManager::GetPayConfigItem(payItem, 1, DealPayReason::购买))
        TVXSDK::askWhetherItRuns(sold->chargeId, [=](std::optional<bool> told) {
            heard(isNoted || told.value_or(runsAsFarAsKnown));
        });
}

void StoreMembership::SaveBuy() const
{
    MPlayerPrefs::SetString(SAVE_GIFT_DATE, "y");
    MPlayerPrefs::SetString(joinedOn, TimeDataManager::NowTime().shortText());
    MPlayerPrefs::DeleteKey(SAVE_TODAY_GOT);
}

void StoreMembership::join()
{
    SaveBuy();
    status = true;
    question.settle(true);
}

void StoreMembership::joinLegends()
{
    MPlayerPrefs::SetInt(FIRST_BUY_LENGED_GIFT, 1);
    legend.join();
}

void StoreMembership::welcomeLegend(std::vector<GoodsInfo> &goods)
{
    addOnce(FIRST_BUY_LENGED_GIFT, {{24, 200}}, goods);
}

void StoreMembership::claim() const
{
    if (!isMember() || todayGot())
        return;
    MPlayerPrefs::SetString(SAVE_TODAY_GOT, "y");
    handOut(daily);
}

void StoreMembership::ClearBuyMonthCard() const
{
    for (const char *entry : {SAVE_GIFT_DATE, SAVE_TODAY_GOT, joinedOn})
        MPlayerPrefs::DeleteKey(entry);
}

// --- The subscription

const std::vector<GoodsInfo> SubscribeGiftManager::daily{{2064, 5}, {20, 10}, {2, 10000}};

static constexpr const char *subscriberWelcomed = "SubscribefirstAward";
static constexpr const char *subscribedOn = "SubscribedOn";
static constexpr DayStamp subscriberClaimed(subscriberDay);

bool SubscribeGiftManager::GetIsBuySubscribe()
{
    return MPlayerPrefs::GetInt(ISBuySubscribe) == 1;
}

void SubscribeGiftManager::SaveData()
{
    MPlayerPrefs::SetInt(ISBuySubscribe, 1);
}

void SubscribeGiftManager::askWhetherItRuns(std::function<void(bool)> answer)
{
    if (HubState::IsSamsungPlatform())
        answer(GetIsBuySubscribe());
    else
        StoreCard::askWhetherItRuns(payItem, endSince(subscribedOn, StoreCard::days), std::move(answer));
}

void SubscribeGiftManager::begin()
{
    if (HubState::IsSamsungPlatform())
        SaveData();
    MPlayerPrefs::SetString(subscribedOn, TimeDataManager::NowTime().shortText());
    MPlayerPrefs::SetInt(subscriberWelcomed, 1);
    StoreCard::noteBought(payItem); // last: its answer welcomes who was not
}

void SubscribeGiftManager::welcomeSubscriber(std::vector<GoodsInfo> &goods)
{
    addOnce(subscriberWelcomed, {{2064, 10}}, goods);
}

void SubscribeGiftManager::welcomeOnce()
{
    std::vector<GoodsInfo> welcome;
    welcomeSubscriber(welcome);
    if (welcome.empty())
        return;
    MPlayerPrefs::SetInt(subscriberWelcomed, 1);
    Grants::AddAllData(welcome);
    GainedGoods::SetGetWindowUI(welcome);
}

bool SubscribeGiftManager::isClaimedToday()
{
    return subscriberClaimed.isToday();
}

void SubscribeGiftManager::claim()
{
    if (isClaimedToday())
        return;
    subscriberClaimed.set();
    Grants::AddAllData(daily);
    GainedGoods::SetGetWindowUI(daily);
}
