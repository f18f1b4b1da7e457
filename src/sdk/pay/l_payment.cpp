/*
 * Carries a purchase from the player's request to its recorded outcome. begin turns away a request
 * that comes too soon after another, the month gift may step in between, and then a shared Charge
 * goes to the pay platform. The platform's callback enters hear, which passes the result to
 * settle; settle counts the money, and answer grants the goods and calls the caller back. Results
 * that come as messages through LJavaInterface name no charge, so they are applied to `sent`, the
 * last one announced. The settled flag inside the shared Charge lets just the first result count,
 * whichever road it took.
 */
#include "sdk/pay/l_payment.h"
#include "engine/core/log.h"
#include "engine/core/mistakes.h"
#include "engine/core/scene.h"
#include "engine/core/time.h"
#include "engine/text/numbers.h"
#include "sdk/common/l_log.h"
#include "sdk/common/lenient_json.h"
#include "sdk/common/platform.h"
#include "sdk/common/player_utils.h"
#include "sdk/common/sdk_host.h"
#include "sdk/common/today.h"
#include "sdk/pay/month_gift.h"
#include <nlohmann/json.hpp>

COMPONENT(LPaymentSDK)
COMPONENT(LJavaInterface)
COMPONENT(LPayment)

Event<bool, int> LPayment::onPayTriggerEvent;

static constexpr double startingTime = 3; // real seconds
// Filled by created() or by the search in Instance(); while it is empty, Instance() searches the
// scenes again.
static Ref<LPayment> registered;

bool LPaymentSDK::IsCUCard()
{
    return sdkPlatform() == SdkPlatform::Editor ? mIsCUCardPC : GetPhoneCardSymbol() == "CU";
}

int LPaymentSDK::curChargeId() const
{
    Log::info("GET ChargeId: " + std::to_string(_curChargeId));
    return _curChargeId;
}

void LPaymentSDK::announce(int chargeId)
{
    // The event fires before the id is stored, so a listener that asks curChargeId() still gets
    // the previous charge.
    LPayment::onPayTriggerEvent(true, chargeId);
    Log::info("SET ChargeId: " + std::to_string(chargeId));
    _curChargeId = chargeId;
}

void LPaymentSDK::startPayment(int chargeId, const std::string &ext)
{
    // This road goes past begin, so a charge that is just starting does not block it. With no
    // callback in the Charge, settle counts the money but raises no onPayEvent.
    LPayment::Charge charge{chargeId};
    if (!ext.empty())
        charge.ext = textOf({{"payload", ext}});
    LPayment::Instance()->sendToPlatform(std::make_shared<LPayment::Charge>(std::move(charge)));
}

void LPaymentSDK::StartLargePayment(int chargeId, const std::string &channel)
{
    LPayment::Instance()->sendLargeToPlatform(std::make_shared<LPayment::Charge>(LPayment::Charge{chargeId}),
                                              channel);
}

void LPaymentSDK::setPayLogEvent(const std::string &tag, const std::string &value)
{
    try {
        VOZAControl::getPay().setPayLogEvent(tag, value);
    } catch (const std::exception &) {
        // no charge fails for its log
    }
}

void LPaymentSDK::startSubscribePayment(int chargeId)
{
    announce(chargeId);
    VOZAControl::getPay().startSubscribePayment(chargeId);
}

void LJavaInterface::created()
{
    self = this;
    object().keepAcrossScenes();
}

void LJavaInterface::handleResult(std::string result)
{
    Log::info("handleResult|||||||||||||||| : " + result);
    // Text that is no number becomes PAYMENT_NORESULT, which settle treats like any other code but
    // PAYMENT_SUCCESS: nothing was paid.
    OnPayResultHandle(toInt(result).value_or(PAYMENT_NORESULT), -1, -1);
}

Ref<LPayment> LPayment::Instance()
{
    if (!registered)
        registered = Scene::find<LPayment>();
    return registered;
}

void LPayment::created()
{
    // Set before the early return, so that a second LPayment has its paySDK too. That second one
    // does not listen to OnInit, which keeps it from initializing the platform again.
    paySDK = object().getOrAdd<LPaymentSDK>();
    if (registered && registered != this)
        return;
    registered = this;
    SdkHost::OnInit.listen(*this, [this] {
        LPaymentConfigManager::Initialize();
        paySDK->initPaymentSDK();
    });
}

void LPayment::firstFrame()
{
    // LJavaInterface sets self in its own created(), so listening waits for the first frame
    // instead of depending on which component is created first.
    if (LJavaInterface::self)
        LJavaInterface::self->OnPayResultHandle.listen(
            *this, [this](int code, int, int) { OnPayHandleResult(code); });
}

// --- What was paid

static const std::string totalPay = "L_Pay_TotalPay";

static std::string todayPay()
{
    // The day is part of the key, so the sum starts from 0 on a new day without any reset.
    return "L_Pay_TodayPay_" + todaysName();
}

static std::string successTimes(int chargeId)
{
    return "pay_success_times_" + std::to_string(chargeId);
}

float LPayment::TotalPay()
{
    return LPlayerUtils::GetFloat(totalPay, 0);
}

float LPayment::TodayPay()
{
    return LPlayerUtils::GetFloat(todayPay(), 0);
}

int LPayment::GetPaySuccessTimes(int chargeId)
{
    return LPlayerUtils::GetInt(successTimes(chargeId), 0);
}

void LPayment::SetTotalPay(float money)
{
    LPlayerUtils::Save(totalPay, money);
}

void LPayment::SetTodayPay(float money)
{
    LPlayerUtils::Save(todayPay(), money);
}

void LPayment::SetPaySuccessTimes(int chargeId)
{
    LPlayerUtils::Save(successTimes(chargeId), GetPaySuccessTimes(chargeId) + 1);
}

// --- Start of a charge

bool LPayment::isPaying()
{
    // A start at 10.0 still blocks at 12.9 and is dropped at 13.0. Because of this expiry, a
    // charge whose result never comes cannot block the later ones for good.
    if (lastPayTime && Time::sinceStart - *lastPayTime >= startingTime) {
        Log::info("TotalSeconds: " + toText(Time::sinceStart - *lastPayTime));
        lastPayTime.reset();
    }
    return lastPayTime.has_value();
}

void LPayment::SetIsPaying(bool isPaying)
{
    Log::info("isPaying >>> " + toText(isPaying));
    lastPayTime = isPaying ? std::optional(Time::sinceStart) : std::nullopt;
}

LPayment::Pending LPayment::begin(int chargeId, Callback callback, std::optional<LPayItem> payItem,
                                  std::optional<LogData> logData)
{
    // A refusal leaves lastPayTime alone, so it does not lengthen the wait. The null result tells
    // the calling method to stop, since the caller has had its answer.
    if (isPaying()) {
        if (callback)
            callback({PayResultCode::计费中,
                      "当前有其他计费点正在调用中，调用的计费点为：" + std::to_string(paySDK->curChargeId())},
                     -1, -1);
        return nullptr;
    }
    SetIsPaying(true);
    // Missing log data is only logged; the charge goes on, and sendToPlatform puts in a default.
    if (LogData::IsNullOrEmpty(logData))
        LLog::e("当前次调用计费没有传递日志数据不规范，请检查输出LOG！！！");
    return std::make_shared<Charge>(
        Charge{chargeId, std::move(callback), std::move(payItem), std::move(logData)});
}

void LPayment::StartBuyCharge(int chargeId, Callback callback, std::optional<LPayItem> payItem,
                              std::optional<LogData> logData, bool checkMonth)
{
    const Pending pending = begin(chargeId, std::move(callback), std::move(payItem), std::move(logData));
    if (!pending)
        return;
    // A charge without configuration is not refused: it skips the offer and goes straight to the
    // platform, and settle counts its price as 0.
    const LChargeItem *config = LPaymentConfigManager::GetCharge(chargeId);
    if (config && checkMonth && LMonthGiftManager::IsNeedShowMonthGiftUI(*config))
        ShowMonthGiftUI(pending, *config);
    else
        sendToPlatform(pending);
}

void LPayment::StartLargePayment(int chargeId, Callback onPayResult, std::optional<LogData> logData,
                                 const std::string &channel)
{
    if (const Pending pending = begin(chargeId, std::move(onPayResult), {}, std::move(logData)))
        sendLargeToPlatform(pending, channel);
}

void LPayment::sendLargeToPlatform(const Pending &charge, const std::string &channel)
{
    announce(charge);
    Log::info("large: " + std::to_string(charge->id));
    // The callback holds its own reference to the charge, so a later charge that replaces `sent`
    // does not change whose result this is.
    VOZAControl::getPay().StartLargePayment(charge->id, channel,
                                            [charge](int code) { Instance()->hear(charge, code); });
}

void LPayment::announce(const Pending &charge)
{
    // Both records are made before the platform is called, so a result that arrives during that
    // call already finds its charge.
    sent = charge;
    paySDK->announce(charge->id);
}

void LPayment::sendToPlatform(const Pending &charge)
{
    announce(charge);
    // The default is for the platform alone. charge->why stays empty, and onPayEvent passes it on
    // that way.
    const LogData why = charge->why.value_or(LogData::Get(int(LPayReason::购买物品), -1, -1, -1));
    VOZAControl::getPay().startPayment(charge->id, charge->ext, why,
                                       [charge](int code) { Instance()->hear(charge, code); });
}

// --- The month gift may come first. Bought now, it covers the charge that the player asked for.

// A window may report the same choice twice: the player pays once.
static std::function<void(bool)> once(std::function<void(bool)> choose)
{
    // std::function can be copied, so the flag is shared between the copies. It is set before
    // choose runs, which also stops a repeat that comes from inside choose.
    return [choose = std::move(choose), isChosen = std::make_shared<bool>(false)](bool choice) {
        if (!std::exchange(*isChosen, true))
            choose(choice);
    };
}

void LPayment::ShowMonthGiftUI(const Pending &charge, const LChargeItem &config)
{
    // Captured by value, because the window may answer long after this method has returned.
    const auto choose = [charge, config](bool buysGift) {
        if (!buysGift) {
            Instance()->confirmCharge(charge, config);
            return;
        }
        // Without this, a gift bought within three seconds of the first request would be refused
        // by begin as 计费中.
        Instance()->SetIsPaying(false); // the gift is a charge of its own
        LMonthGiftManager::OnBuyMonthGiftButtonClick([charge, config](bool success, bool purchased) {
            // A gift that was merely claimed, not bought now, does not cover the charge, so the
            // player is asked about it as after a failure. A bought gift marks the charge as
            // settled and goes directly to answer: the goods are granted, but the price is not
            // added to the totals, since the gift's own charge has counted its money.
            if (!success || !purchased)
                Instance()->confirmCharge(charge, config);
            else if (!std::exchange(charge->settled, true))
                Instance()->answer(*charge, PAYMENT_SUCCESS);
        });
    };
    MonthGiftCallbackParam offer;
    offer.chargeId = config.cId;
    offer.isGiftCharge = config.isGift;
    offer.title = SdkHost::translate(config.desc);
    offer.param = config.param;
    offer.pageId = charge->why ? charge->why->pageName : -1;
    offer.monthPriceType = LMonthGiftManager::MonthGiftPriceUse();
    offer.giftType = LMonthGiftManager::MonthGiftType();
    offer.OnPlayerCallback = once(choose);
    LMonthGiftManager::CallGameMonthUI(offer);
}

void LPayment::confirmCharge(const Pending &charge, const LChargeItem &config)
{
    Log::info("l continue");
    const MonthGiftTypeEnum type = LMonthGiftManager::MonthGiftType();
    LChargeItem gift;
    gift.cId = LMonthGiftManager::GetMonthGiftChargeId(type, -1);
    // If the gift has no configuration, the question still gets an item with its id and otherwise
    // default values.
    if (const LChargeItem *configured = LPaymentConfigManager::GetCharge(gift.cId))
        gift = *configured;
    // A refusal ends the charge as failed instead of dropping it, so the caller is called back and
    // lastPayTime is cleared.
    const auto confirm = [charge](bool goesOn) {
        if (goesOn)
            Instance()->sendToPlatform(charge);
        else
            Instance()->settle(charge, PAYMENT_FAILED);
    };
    LMonthGiftManager::CallBuyOriChargeConfirm(type, config, gift, once(confirm));
}

// --- The result

// Whatever goes wrong on the way, the money is counted, the goods are granted and the caller hears of it.
template<class Step> static std::string attempt(const Step &step)
{
    try {
        step();
        return "";
    } catch (const std::exception &error) {
        Mistakes::report(std::string("a charge's result: ") + error.what());
        // An empty text means success to the caller, so an exception without a message is returned
        // as "err".
        return *error.what() ? error.what() : "err";
    }
}

void LPayment::OnPayHandleResult(int resultCode)
{
    // A result before the first announced charge has nothing to apply to and is dropped.
    if (sent)
        settle(sent, resultCode);
}

// Others hear each result, too. It names no charge, so while they do, this one is the last that was sent.
void LPayment::hear(const Pending &charge, int code)
{
    settle(charge, code);
    if (!LJavaInterface::self)
        return;
    const Pending last = std::exchange(sent, charge);
    // Listeners get PAYMENT_CANCEL as 0 and other codes unchanged. LPayment listens here as well;
    // its call ends in settle, which stops because this charge is already settled.
    LJavaInterface::self->handleResult(std::to_string(code == PAYMENT_CANCEL ? 0 : code));
    // A listener may have started another charge meanwhile; that one is then the last sent and
    // must stay so.
    if (sent == charge)
        sent = last;
}

void LPayment::settle(const Pending &charge, int code)
{
    // Platforms may repeat themselves; money counts once.
    if (std::exchange(charge->settled, true))
        return;
    const int id = charge->id;
    const bool paid = code == PAYMENT_SUCCESS;
    const LChargeItem *config = LPaymentConfigManager::GetCharge(id);
    const float price = config ? config->money : 0;
    Log::info("OnPayHandleResult___" + std::to_string(code) + "__" + std::to_string(id));

    setPayLogEvent("charge_id", std::to_string(id));
    // Wrapped, so that a listener that throws cannot keep the money from being counted.
    attempt([&] { onPayTriggerEvent(false, id); });
    if (paid) {
        // Counted before answer, so the caller's callback reads the new sums: with a price of 6
        // and a total of 10, TotalPay() already gives 16 there.
        SetTotalPay(TotalPay() + price);
        SetTodayPay(TodayPay() + price);
        SetPaySuccessTimes(id);
    }
    answer(*charge, code);
    if (charge->callback)
        onPayEvent(paid, id, price, charge->why);
}

void LPayment::answer(const Charge &charge, int code)
{
    const bool paid = code == PAYMENT_SUCCESS;
    if (paid && charge.item)
        attempt([&] { charge.item->GiveReward(); });
    // Cleared before the callback, so the caller may start its next charge from inside it without
    // being refused.
    SetIsPaying(false);

    setPayLogEvent("callback", charge.callback ? "1" : "0");
    if (!charge.callback)
        return;
    const std::string point = "计费点" + std::to_string(charge.id);
    // Whatever is not a success is reported as 计费失败; isDeclined sets the player's own cancellation
    // apart.
    const PayResult result =
        paid ? PayResult{PayResultCode::计费成功, point + "支付成功"}
             : PayResult{PayResultCode::计费失败, point + "支付失败", code == PAYMENT_CANCEL};
    // The tags leave a trail around the game's code: call_game1 before it, then call_game2 or
    // call_game_err, then call_game3. A trail that ends at call_game1 means that the callback did
    // not return.
    setPayLogEvent("call_game1", "1");
    const std::string error = attempt([&] { charge.callback(result, charge.id, 4); });
    if (error.empty())
        setPayLogEvent("call_game2", "2");
    else
        setPayLogEvent("call_game_err", error);
    setPayLogEvent("call_game3", "3");
}
