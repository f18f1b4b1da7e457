// What the device's side tells the facade: discounts, its own dialogs, accounts and limits.
#include "engine/core/log.h"
#include "engine/store/once_saved.h"
#include "engine/text/delimited.h"
#include "sdk/common/lenient_json.h"
#include "sdk/common/voza_control.h"
#include "sdk/common/voza_inf.h"
#include "sdk/domestic/l_qorvane.h"
#include "sdk/domestic/sdk_account.h"
#include "sdk/items/items.h"
#include "sdk/pay/l_payment.h"
#include <nlohmann/json.hpp>

// Adds the row through which the answer to an unnumbered relay comes back to hear. The test must
// agree with the one in ask: a relay that waits in the map but has no row here would never be
// answered. As nth is a template argument, the handler needs no capture.
template<size_t nth> void LQorvane::addRelay(std::vector<Operation> &rows)
{
    if constexpr (!QorRelays[nth].isNumbered)
        rows.push_back({QorRelays[nth].operation, std::string(), [](Component &on, const Argument &answer) {
                            static_cast<LQorvane &>(on).hear(QorRelays[nth].request,
                                                             std::get<std::string>(answer));
                        }});
}

std::span<const Operation> LQorvane::operations() const
{
    using Self = LQorvane;
    // Built on the first call and kept for the rest of the run, so the returned span stays valid.
    static const std::vector<Operation> all = []<size_t... nth>(std::index_sequence<nth...>)
    {
        // Several message names lead to one method: three to giveUserReward and two to
        // LoginSucceeded. The names are what the device's side sends, so they can't follow a
        // renamed method.
        std::vector<Operation> rows{operation<Self, &Self::giveUserReward>("giveUserReward"),
                                    operation<Self, &Self::giveUserReward>("addUserItem"),
                                    operation<Self, &Self::giveUserReward>("AddItem"),
                                    operation<Self, &Self::LoginSucceeded>("LoginQHSuccess"),
                                    operation<Self, &Self::LoginSucceeded>("LoginAZSuccess"),
                                    FOR_EACH(OPERATION_ROW, reduceUserItems, discount, IsCanDoCharge,
                                             SDKDialogShow, CertificatioinCallback, OnGuestPlayTimeLimit,
                                             JumpActivity, OnUIDChanged, LeShiLoginStatus,
                                             GetNeverReadMailNum)};
        (addRelay<nth>(rows), ...);
        return rows;
    }
    (std::make_index_sequence<std::size(QorRelays)>());
    return all;
}

// --- Discounts: a purchase that the servers start, with goods of their own on top

static void answerOnce(const std::shared_ptr<std::function<void(bool)>> &caller, bool result)
{
    // The function is emptied before it is called, so a second answer, even one made from inside
    // the callback, finds nothing. After FeedBackPayResult(true), a purchase that ends in failure
    // is no longer heard.
    if (caller && *caller)
        std::exchange(*caller, {})(result);
}

// Shared by the three ways to begin a discount. A text that is no object throws; one without a
// chargeId starts nothing, and nobody is called back.
void LQorvane::startDiscount(const std::string &data, PayAction onPayResult, DiscountCaller caller)
{
    const Json json = ParseToJson(data);
    if (!json.is_object())
        throw std::runtime_error("a discount that is no object");
    if (!json.contains("chargeId"))
        return;
    const int chargeId = toInt(textOf(json["chargeId"])).value();
    // A caller with its own onPayResult also sees to the goods itself. Otherwise the handler built
    // here settles them.
    if (!onPayResult) {
        const std::string goods = optString(json, "data", "");
        // bookDiscount is called right here, before the purchase starts, and what it returns takes
        // over the end. Without it, goods are granted only after a successful payment.
        const auto settle =
            bookDiscount ? bookDiscount(chargeId, goods) : [this, goods](const PayResult &result) {
                if (result.code == PayResultCode::计费成功 && !goods.empty())
                    grantDiscount(goods);
            };
        onPayResult = [caller, settle](const PayResult &result, int, int) {
            // Settled first, so the goods are dealt with by the time the caller hears the result.
            settle(result);
            answerOnce(caller, result.code == PayResultCode::计费成功);
        };
    }
    // No money is asked for until the save is on disk. If writing fails, the purchase never
    // starts, but onPayResult still hears a failure, so a booking made above gets its end.
    onceSaved([chargeId, onPayResult](bool isOnDisk) {
        const LogData why = LogData::Get(int(LPayReason::购买物品), -1, -1, -2);
        if (isOnDisk)
            LPayment::Instance()->StartBuyCharge(chargeId, onPayResult, {}, why, true);
        else
            onPayResult({PayResultCode::计费失败, "存档写入失败"}, chargeId, 4);
    });
}

// For "1_5_2,3_0_4,1_7" the last entry is dropped as too short and the other two are applied. The
// game is then told of "1_5_2" alone.
void LQorvane::grantDiscount(const std::string &goods)
{
    std::vector<std::string> entries = split(goods, ",");
    std::erase_if(entries, [](const std::string &entry) { return split(entry, "_").size() < 3; });
    ParseReward(entries);
    // Stages and levels have come by now. The game takes goods only from a reward of the servers.
    std::erase_if(entries, [](const std::string &entry) { return !entry.starts_with("1_"); });
    // Built in the shape of a servers' reward and handed straight to the game. Going through
    // giveUserReward would apply the items a second time.
    if (mInf && !entries.empty())
        mInf->OnGotServerItemReward(textOf({{"status", 1}, {"data", entries}}));
}

void LQorvane::discount(const std::string &data)
{
    startDiscount(data, {}, {});
}

// The given handler hears the end of the purchase, and no goods are granted here.
void LQorvane::DealDiscount(const std::string &data, PayAction onPayResult)
{
    startDiscount(data, std::move(onPayResult), {});
}

// The purchase and the facade share this callback, and whichever ends first answers it. A later
// call replaces only the facade's share; the earlier purchase still holds its own.
void LQorvane::CallDiscount(const std::string &data, std::function<void(bool)> callback)
{
    latestDiscount = std::make_shared<std::function<void(bool)>>(std::move(callback));
    startDiscount(data, {}, latestDiscount);
}

// Without an earlier CallDiscount there is no callback, and answerOnce ignores the result.
void LQorvane::FeedBackPayResult(bool result)
{
    answerOnce(latestDiscount, result);
}

void LQorvane::IsCanDoCharge(const std::string &data)
{
    VOZAControl::getQor().IsCanDoCharge(data);
}

// --- The device's own dialogs, limits and accounts

void LQorvane::SDKDialogShow(const std::string &state)
{
    static int _dialogCount = 0; // of those that are open
    Log::info("SDKDialogShow >> " + state);
    const bool isShown = state == "1";
    // "1" opens and any other text closes. After "1", "1", "0" the listeners have heard the counts
    // 1, 2 and 1.
    _dialogCount += isShown ? 1 : -1;
    OnSDKDialogShowEvent2(isShown, _dialogCount);
}

void LQorvane::CertificatioinCallback(const std::string &data)
{
    // The text holds the player's real name and identity number: none of it goes to the log.
    Log::info("CertificatioinCallback >> ");
    const Json json = ParseToJson(data);
    // Missing fields go out as empty texts and age 0. A text that is no object is dropped.
    if (json.is_object())
        OnRealNameCallbackForVersion(optString(json, "username", ""), optString(json, "sfcard", ""),
                                     optInt(json, "age", 0));
}

void LQorvane::OnGuestPlayTimeLimit(const std::string &limit)
{
    Log::info("OnGuestPlayTimeLimit>>>");
    if (OnGuestPlayTimeLimitEvent.isHeard())
        Log::info("call>>>");
    // An empty limit is still announced to those who listen now, and only then withdrawn, so that
    // it does not wait for later listeners.
    OnGuestPlayTimeLimitEvent(limit);
    if (limit.empty())
        OnGuestPlayTimeLimitEvent.withdraw();
}

void LQorvane::OnUIDChanged(const std::string &data)
{
    if (OnAccountChangedListener.empty())
        return;
    const Json json = ParseToJson(data);
    if (!json.is_object())
        throw std::runtime_error("an account change that is no object");
    // "old" and "new" are themselves texts that hold an account, so each is parsed once more.
    // Either may yield none and goes out as null. The pointers are good only while the event runs.
    const auto before = SDKAccount::Parse(optString(json, "old", ""));
    const auto now = SDKAccount::Parse(optString(json, "new", ""));
    OnAccountChangedListener(before ? &*before : nullptr, now ? &*now : nullptr);
}

void LQorvane::LeShiLoginStatus(const std::string &status)
{
    // Only a text that reads as 1 is a success. One that is no number compares unequal and reports
    // false.
    OnChannelLoginListener(toInt(status) == 1);
}

void LQorvane::LoginSucceeded()
{
    OnChannelLoginListener(true);
}

void LQorvane::OnChannelLoginResult(bool isLoginSuccess)
{
    OnChannelLoginListener(isLoginSuccess);
}

void LQorvane::JumpActivity(const std::string &url)
{
    OnActivityJumpEvent(url);
}
