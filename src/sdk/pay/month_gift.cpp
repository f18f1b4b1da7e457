/*
 * Works out which month gift the device's card can buy, when to offer it before another charge,
 * and what buying or claiming it changes. The state is kept in saved player values under keys that
 * carry the kind of gift; MonthGiftStatus reads them, and the price, visibility and offer
 * decisions build on its answer. LPayment asks IsNeedShowMonthGiftUI and then opens the game's
 * window, while buying goes back through LPayment::StartBuyCharge and ends in claim. The game has
 * to set charge ids and call Initialize first, or no offer is made.
 */
#include "sdk/pay/month_gift.h"
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/text/dates.h"
#include "engine/text/delimited.h"
#include "engine/ui/text.h"
#include "sdk/common/l_log.h"
#include "sdk/common/lenient_json.h"
#include "sdk/common/platform.h"
#include "sdk/common/player_utils.h"
#include "sdk/common/sdk_host.h"
#include "sdk/common/server_params.h"
#include "sdk/common/today.h"
#include "sdk/pay/l_payment.h"
#include <algorithm>
#include <map>

using Type = MonthGiftTypeEnum;
using Status = MonthGiftStatusType;

static std::map<Type, std::vector<int>> chargeIdMaps; // one id for each price level
static LMonthGiftManager::Result OnMonthGiftRewardCallback;
static std::function<void(const MonthGiftCallbackParam &)> OnMonthGiftUIShowCallback;
static std::function<void(const MonthGiftCallOriChargeParam &)> mCallOriChargeCallback;
static std::vector<Ref<Text>> monthGiftBtnTexts;
static std::vector<Ref<Object>> monthGiftBtns;

// --- What is remembered, apart for each kind of gift

static const char *nameOf(Type type)
{
    // These names are indexed by the enum's value and begin the saved keys, so changing one loses
    // sight of what was saved under it.
    static constexpr const char *names[] = {"无", "电信", "联通", "移动"};
    return names[int(type)];
}

static std::string stored(const std::string &what)
{
    // The kind is looked up at each call, so after a change to another carrier's card the same
    // question reads a different record.
    return nameOf(LMonthGiftManager::MonthGiftType()) + what;
}

static const std::string claimCount = "monty_gift_get_total_count"; // -1: never subscribed
static const std::string boughtLevel = "__month_gift_price_type_";
static const std::string statusFromServer = "_monty_vip_values__";

static std::string claimedToday()
{
    return "monty_gift_set_get_day" + todaysName();
}

static void SetMontyGiftGet()
{
    // The -1 of a player who never subscribed is raised to 0 first, so the first claim gives 1 and
    // not 0; a count of 4 gives 5.
    LPlayerUtils::Save(stored(claimCount), std::max(LPlayerUtils::GetInt(stored(claimCount), -1), 0) + 1);
    LPlayerUtils::Save(stored("monty_gift_last_get_day"), DateTime::fromUnix(Clock::seconds()).shortText());
    LPlayerUtils::Save(stored(claimedToday()), 1);
}

// A purchase saves its level with status 1, an end saves level -1 with status 2. The -1 alone
// makes MonthGiftStatus answer 未订购, whatever the claim count says.
static void remember(int level, int status)
{
    LPlayerUtils::Save(stored(boughtLevel), level);
    LPlayerUtils::Save(stored(statusFromServer), status);
}

int LMonthGiftManager::AlreadyBuyMontyGiftPriceType()
{
    return LPlayerUtils::GetInt(stored(boughtLevel), -1);
}

int LMonthGiftManager::VIPStatusFromServer()
{
    return LPlayerUtils::GetInt(stored(statusFromServer), -1);
}

// --- Which gift, and at which price

static Type typeOfCard()
{
    const auto payment = LPayment::Instance();
    if (!payment)
        return Type::无;
    // A build for one carrier sells nothing to the cards of another.
    const Ref<LPaymentSDK> card = payment->paySDK;
    const bool isCM = LChannelID::IsCM(), isCU = LChannelID::IsCU(), isCT = LChannelID::IsCT();
    if (LChannelID::IsCMMM())
        return Type::无;
    // A CT card gives 电信 in a build where neither IsCM() nor IsCU() holds. Where one of them does,
    // the card falls through to the tests below.
    if (card->IsCTCard() && !isCM && !isCU)
        return Type::电信;
    if (card->IsCUCard() && !isCM && !isCT)
        return Type::联通;
    if (card->IsCMCard() && !isCT && !isCU)
        return Type::移动;
    return Type::无;
}

Type LMonthGiftManager::MonthGiftType()
{
    const Type type = typeOfCard();
    LLog::d(std::string("type=") + nameOf(type));
    return type;
}

void LMonthGiftManager::SetMonthGiftChargeId(Type type, int chargeId)
{
    // The position in the list is the price level, so the order of these calls matters. The
    // overload that takes a vector replaces the whole list.
    chargeIdMaps[type].push_back(chargeId);
}

void LMonthGiftManager::SetMonthGiftChargeId(Type type, std::vector<int> chargeIds)
{
    chargeIdMaps[type] = std::move(chargeIds);
}

int LMonthGiftManager::MonthGiftPriceUse()
{
    // A subscriber stays at the level that was bought, even if the server's parameter changes
    // later. For others a missing or negative parameter means level 0.
    const int bought = AlreadyBuyMontyGiftPriceType();
    if (bought >= 0 && GetIsMonthGiftHasBuy())
        return bought;
    return std::max(LBaseData::GetServerParamI("MonthGiftPriceUse", -1), 0);
}

int LMonthGiftManager::GetMonthGiftChargeId(Type type, int index)
{
    const std::vector<int> &ids = chargeIdMaps[type];
    if (ids.empty())
        return -1;
    // A level beyond the list falls back to its last id: with ids {101, 102}, level 5 gives 102.
    // MonthGiftPriceUse() is never negative, so the cast cannot wrap.
    const size_t level = size_t(index < 0 ? MonthGiftPriceUse() : index);
    return ids[std::min(level, ids.size() - 1)];
}

bool LMonthGiftManager::IsMonthGiftCharge(int chargeId)
{
    // Looks through the ids of all kinds, not just the one that fits the card in the device.
    return std::ranges::any_of(
        chargeIdMaps, [chargeId](const auto &type) { return std::ranges::count(type.second, chargeId) > 0; });
}

// --- Status

bool LMonthGiftManager::GetHasMonthGift()
{
    const Type type = MonthGiftType();
    if (type == Type::无)
        return false;
    // 电信 needs no permission from the server. The other kinds need the parameter, except that a
    // player who has already bought keeps the gift after it is switched off.
    const bool isOpen = type == Type::电信 || LBaseData::GetServerParamB("IsShowCMMonthlyGift", false);
    return (isOpen || GetIsMonthGiftHasBuy()) && GetMonthGiftChargeId(type, -1) > 0;
}

Status LMonthGiftManager::MonthGiftStatus()
{
    const Type type = MonthGiftType();
    const int times = LPlayerUtils::GetInt(stored(claimCount), -1);
    // With 电信 a count of 31 is no longer live and the platform is asked again; with 联通 or 移动 the
    // same count stays live. A count of 0 or -1 leads to the platform for any kind.
    const bool isLive = times >= 1 && (times < 31 || type == Type::联通 || type == Type::移动);
    if (!isLive) {
        const auto payment = LPayment::Instance();
        if (!payment || !payment->paySDK->MonthlyStatus())
            return Status::未订购;
        // This query also writes: when the platform confirms the subscription, the count starts
        // over at 0, and the next claim makes it 1.
        LPlayerUtils::Save(stored(claimCount), 0);
    }
    // Neither the count nor the platform's word is enough without a saved price level. Initialize
    // removes that level when the server reports the end.
    if (AlreadyBuyMontyGiftPriceType() < 0) {
        LLog::d("本地判断为已订购，经过服务器验证改成未订购");
        return Status::未订购;
    }
    const bool isClaimed = LPlayerUtils::GetInt(stored(claimedToday()), 0) == 1;
    return isClaimed ? Status::已领取 : Status::可领取;
}

int LMonthGiftManager::GetMonthGiftGetTimes()
{
    const int times = LPlayerUtils::GetInt(stored(claimCount), -1);
    // The count was read before MonthGiftStatus could save its 0, so the old -1 of a confirmed
    // subscriber is corrected here.
    return times < 0 && GetIsMonthGiftHasBuy() ? 0 : times;
}

void LMonthGiftManager::SetMonthGiftHasGetTimes(Type type, int times)
{
    // The key is built from the given type instead of stored(), so the count can be set for a kind
    // whose card is not in the device.
    LPlayerUtils::Save(nameOf(type) + claimCount, times);
}

void LMonthGiftManager::Initialize(Result reward, std::function<void(const MonthGiftCallbackParam &)> showUI)
{
    OnMonthGiftRewardCallback = std::move(reward);
    OnMonthGiftUIShowCallback = std::move(showUI);
    if (!GetIsMonthGiftHasBuy() || !SdkHost::current())
        return;
    SdkHost::current()->ValidateVIPStatus([](bool, const std::string &answer) {
        constexpr int ended = 2;
        // Other answers leave the saved values as they are, so the subscription goes on until the
        // server states its end.
        if (statusOf(answer) == ended)
            remember(-1, ended);
    });
}

// Should the player be offered the gift before this charge? The reason against it helps whoever tests a
// build.
static std::string reasonNotToOffer(float money)
{
    if (!OnMonthGiftUIShowCallback)
        return "没有调用包月初始化逻辑 MonthGiftManager.Initialize";
    const Type type = LMonthGiftManager::MonthGiftType();
    const int giftCharge = LMonthGiftManager::GetMonthGiftChargeId(type, -1);
    // GetHasMonthGift gives a plain no, so the cause is worked out again: no kind, no charge id,
    // or else the server's switch.
    if (!LMonthGiftManager::GetHasMonthGift())
        return type == Type::无  ? "当前包没有包月礼包"
               : giftCharge <= 0 ? "没有设置包月礼包计费点ID:MonthGiftManager.SetMonthGiftChargeId"
                                 : "服务器没有控制开启";
    if (LMonthGiftManager::GetIsMonthGiftHasBuy())
        return "包月礼包已经超过购买了";
    if (!LPaymentConfigManager::GetCharge(giftCharge))
        return "配置表没有配置包月计费点Id:" + std::to_string(giftCharge);

    std::string range = LBaseData::GetServerParamS("monthGiftPriceRange", "");
    const std::string fullWidth = "，";
    // A range may be typed with full-width commas. "6，30" becomes "6,30" and offers the gift for
    // prices from 6 to 30, both included; a single "6" fits that price alone.
    for (size_t at; (at = range.find(fullWidth)) != std::string::npos;)
        range.replace(at, fullWidth.size(), ",");
    const auto bounds = split(range, ",");
    const float low = toFloat(bounds[0]).value_or(0);
    const float high = bounds.size() > 1 ? toFloat(bounds[1]).value_or(0) : low;
    if (low <= money && money <= high)
        return "";
    return "价格不在" + toText(low) + " - " + toText(high) + " 之间，不需要展示包月礼包";
}

bool LMonthGiftManager::IsNeedShowMonthGiftUI(const LChargeItem &charge)
{
    // BuyMonthGift starts its charge with checkMonth set, so without this test the gift would be
    // offered before itself.
    if (charge.skipMonth || IsMonthGiftCharge(charge.cId))
        return false;
    const std::string reason = reasonNotToOffer(charge.money);
    // Logged as an error even when the offer is allowed, so that a tester sees the decision either
    // way.
    if (sdkPlatform() == SdkPlatform::Editor || LChannelID::IsTest())
        Log::error(reason.empty() ? "可以开启包月礼包逻辑" : reason);
    return reason.empty();
}

// --- Buying and claiming

static void tell(const LMonthGiftManager::Result &listener, bool success, bool purchased)
{
    if (listener)
        listener(success, purchased);
}

static void refresh();

// Today's reward goes through the game; without it there is nothing to claim.
static void claim(const LMonthGiftManager::Result &callback, bool purchased)
{
    if (OnMonthGiftRewardCallback) {
        // Saved first, so that refresh shows the gift as claimed and the game's reward handler
        // already finds today's claim recorded.
        SetMontyGiftGet();
        refresh();
        OnMonthGiftRewardCallback(true, purchased);
    }
    tell(callback, true, purchased);
}

static void BuyMonthGift(const LMonthGiftManager::Result &callback)
{
    const auto settle = [callback](const PayResult &result, int, int) {
        if (result.code == PayResultCode::计费成功) {
            // The level has to be saved before claim, because without it MonthGiftStatus would
            // still answer 未订购 when the labels are refreshed.
            remember(LMonthGiftManager::MonthGiftPriceUse(), 1);
            claim(callback, true);
        } else {
            // With success false, purchased only tells that buying was tried; a second claim on
            // the same day reports false for both.
            tell(OnMonthGiftRewardCallback, false, true);
            tell(callback, false, true);
        }
    };
    if (!SdkHost::isOnline()) {
        SdkHost::showTip("网络未连接，无法进行购买");
        // Goes through settle so that the game and the caller hear of the failure, although no
        // charge was begun.
        settle({PayResultCode::计费失败, "无网络连接"}, -1, -1);
        return;
    }
    const int chargeId = LMonthGiftManager::GetMonthGiftChargeId(LMonthGiftManager::MonthGiftType(), -1);
    // No goods are passed, since the reward comes through claim. If another charge is just
    // starting, begin answers 计费中, and settle reports that as a failure.
    LPayment::Instance()->StartBuyCharge(chargeId, settle, {},
                                         LogData::Get(int(LPayReason::购买物品), -111, 1, -1), true);
}

void LMonthGiftManager::OnBuyMonthGiftButtonClick(Result callback)
{
    switch (MonthGiftStatus()) {
    case Status::未订购:
        BuyMonthGift(callback);
        break;
    case Status::可领取:
        claim(callback, false);
        break;
    case Status::已领取:
        SdkHost::showTip("今天已经领取过了");
        tell(OnMonthGiftRewardCallback, false, false);
        tell(callback, false, false);
        break;
    }
}

void LMonthGiftManager::CallGameMonthUI(const MonthGiftCallbackParam &offer)
{
    // The callback must be set. LPayment comes here only after IsNeedShowMonthGiftUI, which
    // answers false without it.
    OnMonthGiftUIShowCallback(offer);
}

void LMonthGiftManager::Register_CancelMontyCharge_ConfirmOriCharge_Callback(
    std::function<void(const MonthGiftCallOriChargeParam &)> callback)
{
    mCallOriChargeCallback = std::move(callback);
}

void LMonthGiftManager::CallBuyOriChargeConfirm(Type type, const LChargeItem &oriCInfo,
                                                const LChargeItem &monthCInfo,
                                                std::function<void(bool)> callback)
{
    // A game that registered no question lets the original charge go on at once.
    if (mCallOriChargeCallback)
        mCallOriChargeCallback({oriCInfo, monthCInfo, type, std::move(callback)});
    else
        callback(true);
}

// --- What the game shows of it

static void refresh()
{
    // In the order of MonthGiftStatusType, whose value is the index.
    static constexpr const char *captions[] = {"立即订购", "可领取", "已领取"};
    // Entries that have become null are dropped before the loops below use them.
    std::erase(monthGiftBtnTexts, nullptr);
    std::erase(monthGiftBtns, nullptr);
    for (const auto &label : monthGiftBtnTexts)
        label->set(captions[int(LMonthGiftManager::MonthGiftStatus())]);
    for (const auto &button : monthGiftBtns)
        button->setActive(LMonthGiftManager::GetHasMonthGift());
}

template<class Widget> static void add(std::vector<Ref<Widget>> &to, const Ref<Widget> &widget)
{
    // An empty or already listed widget is not added, but the refresh still runs and brings the
    // listed ones up to date.
    if (widget && std::ranges::count(to, widget) == 0)
        to.push_back(widget);
    refresh();
}

void LMonthGiftManager::AddMonthGiftUIText(Ref<Text> btnText)
{
    add(monthGiftBtnTexts, btnText);
}

void LMonthGiftManager::AddMonthGiftUIButton(Ref<Object> monthGiftBtnObj)
{
    add(monthGiftBtns, monthGiftBtnObj);
}

void LMonthGiftManager::RemoveMonthGiftUIText(Ref<Text> btnText)
{
    // No refresh follows, so the label keeps the text it had last.
    std::erase(monthGiftBtnTexts, btnText);
}

void LMonthGiftManager::RemoveMonthGiftUIButton(Ref<Object> monthGiftBtnObj)
{
    std::erase(monthGiftBtns, monthGiftBtnObj);
}
