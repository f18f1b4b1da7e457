/*
 * Runs the smaller holiday offers: timed wishes for tokens, token exchange, diamonds returned for
 * spending, lucky bags and skins at half price. Their state lies in stored entries that are read
 * again when needed, some through MPlayerPrefs and some through preferences(), while the skin
 * purchases are kept by Festivals. Daily steps pass through stampFestivalDay(), which lets a key
 * through once a day. Claims and openings write their mark before the reward is given, so the
 * state is already up to date when the goods arrive.
 */
#include "features/events/holidays.h"
#include "data/clock/clock_rules.h"
#include "data/clock/occasion.h"
#include "data/clock/time_data_manager.h"
#include "data/save/m_player_prefs.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/shops.h"
#include "engine/store/preferences.h"
#include "engine/text/delimited.h"
#include "framework/core/m_debug.h"
#include "framework/notice/notices.h"
#include "inventory/gifts/gift_data_manager.h"
#include "inventory/heroes/skins.h"
#include "inventory/pay.h"
#include "inventory/support_offer.h"
#include <numeric>

using events::Festivals;

// True once on each day of the festival.
static bool stampFestivalDay(const char *key)
{
    // Each caller has its own key, so one daily step does not use up another's turn. A true result
    // has already stamped the day, and the caller must do its work at once.
    if (!DiamondReturn::IsInSpringFestival() ||
        TimeDataManager::IsSameDay(events::dateOf(MPlayerPrefs::GetString(key))))
        return false;
    MPlayerPrefs::SetString(key, events::now().text());
    return true;
}

// --- Wish tokens

static constexpr const char *SAVE_LAST_WISH_TIME = "lastwish";

DateTime WishTokens::nextWish()
{
    DateTime last = events::dateOf(MPlayerPrefs::GetString(SAVE_LAST_WISH_TIME));
    // If bringBack() changes the time, the new one is stored too, so later calls count the pause
    // from the same moment.
    if (bringBack(last))
        MPlayerPrefs::SetString(SAVE_LAST_WISH_TIME, last.text());
    return last + pause;
}

void WishTokens::setLastWish(DateTime time)
{
    MPlayerPrefs::SetString(SAVE_LAST_WISH_TIME, time.text());
    events::onChange();
}

bool WishTokens::wish()
{
    if (!CanShowRedpoint())
        return false;
    setLastWish(events::now());
    events::reward({{token, 1, 1}});
    return true;
}

bool WishTokens::exchange(int row) const
{
    const size_t place = size_t(row);
    // The cost and the award are looked up before pay() runs, so a row outside the lists, even a
    // negative one, throws before anything is paid.
    if (!pay({{token, consumeNum.at(place)}}, PayPurpose::buying(awardId.at(place)),
             [] { toast("kqe_282"); }))
        return false;
    events::reward({{awardId[place], awardNum.at(place), 1}});
    return true;
}

static constexpr const char *lastChristmasWish = "jdkand53hbaf9a0jkfjahdjhj";

DateTime ChristmasWish::nextWish()
{
    DateTime last = events::dateOf(preferences().getString(lastChristmasWish));
    if (bringBack(last))
        preferences().setString(lastChristmasWish, last.text());
    return last + WishTokens::pause;
}

void ChristmasWish::wish()
{
    if (!isOpen() || !CanShowRedpoint())
        return;
    // The time is written and saved before the token is given, and from then on the pause runs
    // anew.
    preferences().setString(lastChristmasWish, events::now().text());
    preferences().save();
    events::reward({{WishTokens::token, 1, 1}});
    events::onChange();
}

// --- Diamonds back

static constexpr const char *Seven_Day_Diamond_Num = "sddnum", *Login_Num_In_Activity = "lnia",
                            *Last_Login_Date = "lldsp", *Get_New_Year_Diamond_Return = "gnydr";

bool DiamondReturn::IsInSpringFestival()
{
    // The very moment of the end still counts as festival here.
    return Festivals::isInFestival() || events::now() == Festivals::endTime;
}

int DiamondReturn::loginDays()
{
    return MPlayerPrefs::GetInt(Login_Num_In_Activity);
}

void DiamondReturn::UpdateLoginDayNum()
{
    if (!stampFestivalDay(Last_Login_Date))
        return;
    MPlayerPrefs::SetInt(Login_Num_In_Activity, daily::addCapped(loginDays(), 1));
    events::onChange();
}

std::vector<int> DiamondReturn::ReadData()
{
    std::vector<int> spent = events::numbersOf(MPlayerPrefs::GetString(Seven_Day_Diamond_Num), "_");
    const bool isNew = spent.empty();
    spent.resize(days);
    // Writing the zeros matters: SetConsumDiamond() ignores every call while this entry is empty,
    // so recording starts only after a first read.
    if (isNew)
        MPlayerPrefs::SetString(Seven_Day_Diamond_Num, join(spent, "_"));
    return spent;
}

void DiamondReturn::SetConsumDiamond(int day, int DiamondNum)
{
    if (MPlayerPrefs::GetString(Seven_Day_Diamond_Num).empty() || day < 1 || day > days)
        return;
    std::vector<int> spent = ReadData();
    // Days count from 1, so day 1 fills the first place. The amount replaces what stood there and
    // is not added to it.
    spent[size_t(day - 1)] = DiamondNum;
    MDebug::Log("num:" + join(spent, "_"));
    MPlayerPrefs::SetString(Seven_Day_Diamond_Num, join(spent, "_"));
}

void DiamondReturn::ClearData()
{
    for (const char *key :
         {Seven_Day_Diamond_Num, Login_Num_In_Activity, Last_Login_Date, Get_New_Year_Diamond_Return})
        MPlayerPrefs::DeleteKey(key);
}

int DiamondReturn::total()
{
    const std::vector<int> spent = ReadData();
    // Summed in 64 bits, since several days together can pass the range of int. Two days of
    // 1,500,000,000 make 3,000,000,000, which is cut to 2,147,483,647 before the share is taken.
    return shareOf(
        std::clamp<int64_t>(std::accumulate(spent.begin(), spent.end(), int64_t(0)), 0, INT32_MAX));
}

bool DiamondReturn::isClaimed()
{
    return MPlayerPrefs::GetInt(Get_New_Year_Diamond_Return) == 1;
}

void DiamondReturn::claim()
{
    if (!isDue())
        return toast("kqe_278");
    if (isClaimed())
        return toast("kqe_279");
    MPlayerPrefs::SetInt(Get_New_Year_Diamond_Return, 1);
    events::reward({{Currencies::Diamond, total(), 1}}, OUTPUTTYPE::不发送);
    events::onChange();
}

// --- Lucky bags

void LuckyBags::DailyAddBless()
{
    constexpr const char *Auto_Add_Bless = "autoab";
    if (stampFestivalDay(Auto_Add_Bless))
        events::grant({{token, 4}}, OUTPUTTYPE::不发送);
}

int LuckyBags::leftToday(const Kind &kind)
{
    // A stored count outside the range is pulled into it, so the result stays between 0 and
    // MaxOpenCount.
    return MaxOpenCount - std::clamp(MPlayerPrefs::GetInt(kind.counter), 0, MaxOpenCount);
}

void LuckyBags::open(const Kind &kind)
{
    constexpr int firstSpecialGift = 4024;
    if (leftToday(kind) == 0)
        return toast("kqe_281");
    if (!pay({{token, kind.price}}, {}, [] { toast("kqe_280"); }))
        return;
    // Written as the limit less what is left, plus one, which also mends a count out of range.
    // With 2 of 5 opened, 3 are left and 5 - 3 + 1 gives 3.
    MPlayerPrefs::SetInt(kind.counter, MaxOpenCount - leftToday(kind) + 1);

    int gift = kind.gift;
    // The first special bag draws from a gift of its own. ClearData() leaves this flag alone, so
    // that does not come again with the next day's counters.
    if (gift == special.gift && MPlayerPrefs::GetInt(First_Open_Special) == 0) {
        MPlayerPrefs::SetInt(First_Open_Special, 1);
        gift = firstSpecialGift;
    }
    const int awardId = GiftDataManager::GetGiftFromLuckBag(gift);
    MDebug::LogError("awardId:" + toText(awardId));
    // The amount comes from the same gift as the draw, after a possible swap for the first special
    // one.
    events::reward({{awardId, GiftDataManager::getGiftData(gift)->GoodLv_1.at(0), 1}}, OUTPUTTYPE::不发送);
    events::onChange();
}

void LuckyBags::ClearData()
{
    MPlayerPrefs::DeleteKey(special.counter);
    MPlayerPrefs::DeleteKey(normal.counter);
    events::onChange();
}

// --- Skins at half price

bool HalfPriceSkins::isOwned(int skinID)
{
    // The skin is used without a test for null, so the id must be one that HeroSkins can find.
    return HeroSkins::FindSkin(skinID)->isOwn;
}

void HalfPriceSkins::buy(int place)
{
    const int skin = DiscountSkinID[place];
    if (isOwned(skin))
        return toast("kqe_283");
    if (buyCount() >= most)
        return toast("kqe_285");
    // The festival is checked before paying, and an event that is over stops the purchase without
    // taking diamonds.
    if (Occasion::of("festival").tellIfOver() ||
        !pay({{Currencies::Diamond, SkinPrice[place]}}, PayPurpose::buying(skin),
             SupportOffer::forCurrency(Currencies::Diamond)))
        return;
    HeroSkins::BuySkin(skin);
    // The old count is the place for the new skin, so the id goes in before the count rises: the
    // first purchase fills place 0 and then sets the count to 1.
    Festivals::SetBuySkinID(skin, buyCount());
    Festivals::SetBuySkinCount(buyCount() + 1);
    toast("kqe_284");
}

// --- What was spent comes back

static constexpr const char *SAVE_CONSUME_DIAMOND = "nyf543s1d2f45wf12sd45fr4w53a3e4",
                            *SAVE_IS_GET = "ny23f455441fs21544f1s2d4f231";

int SpendingReturn::ConsumeDiamond()
{
    return std::max(0, preferences().getInt(SAVE_CONSUME_DIAMOND));
}

bool SpendingReturn::IsGet()
{
    return preferences().getInt(SAVE_IS_GET) == 1;
}

void SpendingReturn::CheckDiamond(int consumeNum)
{
    // The start belongs to the period and the end does not.
    if (events::now() < beginTime || events::now() >= endTime)
        return;
    preferences().setInt(SAVE_CONSUME_DIAMOND, daily::addCapped(ConsumeDiamond(), consumeNum));
    preferences().save();
    MDebug::LogError("记录钻石");
}

void SpendingReturn::claim()
{
    // Claiming opens only after the end has passed, when CheckDiamond() no longer adds anything,
    // so the amount is final.
    if (IsGet() || events::now() <= endTime)
        return;
    MDebug::LogError("返回钻石");
    preferences().setInt(SAVE_IS_GET, 1);
    preferences().save();
    events::reward({{Currencies::Diamond, ConsumeDiamond(), 1}});
    events::onChange();
}
