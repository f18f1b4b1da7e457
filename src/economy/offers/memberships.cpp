/*
 * Runs two store memberships and a subscription: their purchase, first gifts, daily awards and the
 * question whether they still run. For a membership, InitMonthCardStatus asks the store; the
 * answer sets status, and a no also clears the stored marks. The subscription asks through
 * StoreCard or, on Samsung, looks at its own mark. Where an award is handed out here, its mark is
 * written first, so a repeated call finds it and gives nothing.
 */
#include "economy/offers/memberships.h"
#include "data/clock/daily.h"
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
    // Only adds to the list. The mark is left to the caller, so asking twice before it is set adds
    // the gift twice.
    if (MPlayerPrefs::GetInt(mark) < 1)
        goods.insert(goods.end(), gift.begin(), gift.end());
}

// --- Memberships

StoreMembership StoreMembership::domestic{
    90037, "mdjjj6d2fs", "des2f21d21f", {{9, 2}, {200, 10}, {2, 30000}}};
StoreMembership StoreMembership::legend{90041, "silmbgd", "silmtg", {{2032, 1000}, {8, 40}, {20, 20}}};

bool StoreMembership::hasBuy() const
{
    return MPlayerPrefs::HasKey(SAVE_GIFT_DATE);
}

bool StoreMembership::todayGot() const
{
    return MPlayerPrefs::HasKey(SAVE_TODAY_GOT);
}

void StoreMembership::InitMonthCardStatus(std::function<void()> action)
{
    // Read before asking, because a no deletes the key that hasBuy looks for.
    const bool runsAsFarAsKnown = hasBuy();
    const auto heard = question.ask(runsAsFarAsKnown, [this, action](bool isValid) {
        status = isValid;
        if (!isValid)
            ClearBuyMonthCard();
        if (action)
            action();
    });
    if (this == &domestic)
        return LQorvane::Instance()->ValidateVIPStatus(
            [=](bool isValid, const std::string &) { heard(isValid); });
    // A store that can't tell changes nothing: the missing answer is replaced by what was known
    // before the question.
    if (const auto sold = LPaymentConfigManager::GetPayConfigItem(payItem, 1, DealPayReason::购买))
        TVXSDK::askWhetherItRuns(sold->chargeId,
                                 [=](std::optional<bool> told) { heard(told.value_or(runsAsFarAsKnown)); });
}

void StoreMembership::SaveBuy() const
{
    // hasBuy looks for the key alone, so the value has no meaning.
    MPlayerPrefs::SetString(SAVE_GIFT_DATE, "y");
    // A new purchase opens today's award again, even if one was already claimed.
    ClearData();
}

void StoreMembership::join()
{
    SaveBuy();
    status = true;
    question.settle(true);
}

void StoreMembership::joinLegends()
{
    // From here on welcomeLegend adds nothing, so a caller who wants the first gift must collect
    // it before joining.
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

void StoreMembership::ClearData() const
{
    // Until this runs, claim() gives nothing after its first award, as the mark holds no date.
    MPlayerPrefs::DeleteKey(SAVE_TODAY_GOT);
}

void StoreMembership::ClearBuyMonthCard() const
{
    for (const char *entry : {SAVE_GIFT_DATE, SAVE_TODAY_GOT})
        if (MPlayerPrefs::HasKey(entry))
            MPlayerPrefs::DeleteKey(entry);
}

// --- The subscription

const std::vector<GoodsInfo> SubscribeGiftManager::daily{{2064, 5}, {20, 10}, {2, 10000}};

static constexpr const char *subscriberWelcomed = "SubscribefirstAward";
static constexpr DayStamp subscriberClaimed("SubscribeDay");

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
    // The stored mark answers here because begin() writes it on this platform.
    if (HubState::IsSamsungPlatform())
        answer(GetIsBuySubscribe());
    else
        StoreCard::askWhetherItRuns(payItem, {}, std::move(answer));
}

void SubscribeGiftManager::begin()
{
    if (HubState::IsSamsungPlatform())
        SaveData();
    // Closes the first gift, so welcomeSubscriber has to be asked before begin().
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
    // Empty means that the mark is already set and the gift was given.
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
    // The stamp is compared with today, so it needs no clearing on a new day, unlike the
    // memberships' mark.
    subscriberClaimed.set();
    Grants::AddAllData(daily);
    GainedGoods::SetGetWindowUI(daily);
}
