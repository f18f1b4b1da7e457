/*
 * Carries purchases, subscription checks and product queries to the Java store and brings the
 * answers back to the game's callbacks. Most requests take one path: a charge index is looked up
 * in KLDPayConfig and turned into JSON, ask makes a receiver object, and send passes its name to
 * Java as the last argument. The answer, or a failure on the way, reaches the callback through
 * that receiver. A paid purchase is also added to the totals in the preferences and logged.
 * InitPayment has to run first, since it fills in the store that the calls share.
 */
#include "sdk/overseas/payment.h"
#include "engine/core/log.h"
#include "engine/store/preferences.h"
#include "engine/text/delimited.h"
#include "engine/text/numbers.h"
#include "sdk/bridge/java_call.h"
#include "sdk/bridge/result_receiver.h"
#include "sdk/common/l_log.h"
#include "sdk/common/lenient_json.h"
#include "sdk/common/scrambler.h"
#include "sdk/common/today.h"
#include "sdk/overseas/charge_config.h"
#include "sdk/overseas/overseas_logs.h"
#include "sdk/overseas/pay_receiver.h"
#include <nlohmann/json.hpp>

// Empty until InitPayment fills it in, and in the editor for good. Code below tests it to learn
// whether there is a store to ask.
static JavaClass store;
// Bound to store while that is still empty, so it refers to the object and finds the class that
// InitPayment assigns later.
static constexpr JavaCall<std::string(std::string)> GetChargeDetailImmediate{store,
                                                                             "getChargeDetailImmediate"};

// Purchases and subscription checks ask this first. What succeeds here never reaches settled, so
// it is neither added to the totals nor logged as a payment.
static bool succeedsAtOnce()
{
    return Payment::test || isInEditor();
}

void printNotImpl(const std::string &method)
{
    Log::error(method + "方法在平台(RV)没有实现");
}

void Payment::InitPayment()
{
    const KLDPayConfig *config = KLDPayConfig::getInstance();
    if (isInEditor())
        return;
    Log::info("Try init Payment");
    // Assigned before the configuration is checked, so the store can be called even when no
    // products were announced to it.
    store = JavaClass("dad.ozeza.va.zero.pay.Payment");
    if (!config)
        return Log::error("你需要在场景中挂载KLDPayConfig脚本，用来配置各种计费点的信息");
    Log::info("Try init Payment 1");
    const auto products = config->getAllNormalCharges();
    Log::info("Try init Payment 2");
    const auto subscriptions = config->getAllMonthCharges();
    Log::info("Try init Payment 3");
    store.call("setProducts", products, subscriptions);
    Log::info("Try init Payment 4");
}

// --- What is paid

static std::string totalKey()
{
    return LMD5Code::Encode("TotalPay_");
}

static std::string todayKey()
{
    // The day is part of the key, so a new day begins with a sum of its own and nothing has to be
    // reset at midnight.
    return LMD5Code::Encode("TodayPay_") + todaysName("-");
}

float Payment::TotalPay()
{
    return preferences().getFloat(totalKey());
}

float Payment::TodayPay()
{
    return preferences().getFloat(todayKey());
}

static void addToTotals(float price)
{
    // Both sums grow by the same price and are saved together: with 10 in all and 2 today, a
    // purchase of 5 leaves 15 and 7.
    for (const std::string &key : {totalKey(), todayKey()})
        preferences().setFloat(key, preferences().getFloat(key) + price);
    preferences().save();
}

// --- Purchases

static Json getPayDic(const RV_ChargeItem &item)
{
    const KLDPayConfig *config = KLDPayConfig::getInstance();
    // Index and price go as text and month as 0 or 1. ext is null unless the item carries one,
    // which tells a mere query from a purchase, where DoChargeWithExt sets it even when it is
    // empty.
    return {{"cId", toText(item.chargeIndex)},
            {"month", int(item.isMonth)},
            {"ext", item.ext ? Json(*item.ext) : Json()},
            {"type", config ? config->storeCode() : ""},
            {"code", item.chargeName},
            {"price", toText(item.chargeAmount)},
            {"name", item.chargeDesc}};
}

static std::string getPayData(const RV_ChargeItem &item)
{
    return textOf(getPayDic(item));
}

static Json payMaps(const Payment::Indexes &indexes)
{
    Json maps = Json::array();
    // Indexes that the configuration doesn't list are left out, so the array may be shorter than
    // the list asked for, or empty.
    for (int index : indexes)
        if (const auto item = KLDPayConfig::GetPayItem(index))
            maps.push_back(getPayDic(*item));
    return maps;
}

// The name of the pay receiver is the last argument.
template<class... Arguments>
static void send(Ref<KLDPayCallback> receiver, const std::string &method, const Arguments &...arguments)
{
    try {
        // Once the call has gone through, the return skips the failure at the end, and the
        // receiver is left to wait for Java's answer.
        if (store)
            return store.call(method, arguments..., receiver->name());
        printNotImpl(method); // there is no store
    } catch (const JavaError &error) {
        logFailedCall(method.c_str(), error);
    }
    // Reached with no store or after a failed call. The receiver gets the same kind of JSON that
    // the store would send, so the callback still runs and the receiver is removed. As msg isn't
    // empty, a purchase ends as Refused and not as Declined.
    receiver->OnFail(R"({"msg":"no store"})");
}

// Its receiver waits as long as the game runs: what is paid is delivered however late the answer comes.
template<class... Arguments> static void ask(const std::string &method, const std::string &tag,
                                             const KLDPayCallback::Answer &answer,
                                             const Arguments &...arguments)
{
    send(KLDPayCallback::createPayCallback(tag, answer), method, arguments...);
}

// A purchase that is paid counts, and is logged after the game has heard of it.
static KLDPayCallback::Answer settled(float price, int index, bool isBuyItem, int itemIdFor, int consumePath,
                                      const Payment::Done &callback)
{
    // Everything is captured by value, the callback too, because the answer may come long after
    // the caller has returned.
    return [=](const StoreAnswer &answer) {
        // A failure without a text means that the player declined; any text is the reason for a
        // refusal.
        if (!answer.isGood)
            return callback(answer.text.empty() ? PayEnd{PayEnd::Declined, "the player has said no"}
                                                : PayEnd{PayEnd::Refused, answer.text});
        // Counted before the callback, so a game that reads TotalPay or TodayPay there already
        // finds this purchase in it.
        addToTotals(price);
        callback({PayEnd::Paid});
        OverseasLogs::SendPaymentLog(isBuyItem, index, itemIdFor, consumePath);
    };
}

void Payment::DoChargeWithExt(int index, const std::string &ext, bool isBuyItem, int itemIdFor,
                              int consumePath, const Done &callback)
{
    // This comes before the lookup, so in a test even an index that isn't listed counts as paid.
    if (succeedsAtOnce())
        return callback({PayEnd::Paid});
    auto item = KLDPayConfig::GetPayItem(index);
    // The country is checked only when checkChargeCountryBySDK is on. The item is tested first,
    // which lets the reason below tell the two cases apart.
    if (!item || (checkChargeCountryBySDK && !canDoCharge())) {
        Log::error("不能触发计费");
        return callback(
            {PayEnd::Refused, item ? "it isn't sold in this country" : "payConfig.xml doesn't list it"});
    }
    // The item is a copy made for this purchase, so ext doesn't stay behind in the configuration.
    item->ext = ext;
    Log::info("s=" + getPayData(*item));
    ask("Buy", "DoCharge_" + toText(index),
        settled(item->chargeAmount, index, isBuyItem, itemIdFor, consumePath, callback), getPayData(*item),
        item->isMonth);
}

void Payment::upgardeChargeTo(int newIndex, int oldIndex, int itemIdFor, int consumePath,
                              const Done &callback)
{
    if (succeedsAtOnce())
        return callback({PayEnd::Paid});
    const auto now = KLDPayConfig::GetPayItem(newIndex), before = KLDPayConfig::GetPayItem(oldIndex);
    // Both charges are needed, for the difference in price and for the two JSON texts.
    if (!now || !before)
        return callback({PayEnd::Refused, "payConfig.xml doesn't list it"});
    Log::info("chargeNew=" + getPayData(*now));
    Log::info("chargeOld=" + getPayData(*before));
    // Only the difference is added to the totals: going from 5 to 8 adds 3. The payment log is
    // given the new index and looks up that charge's own price.
    const float difference = now->chargeAmount - before->chargeAmount;
    // Java gets the old subscription first and the new one second, the reverse of this function's
    // own parameters.
    ask("upgradeMonthCharge", "upgardeChargeTo_" + toText(newIndex) + '_' + toText(oldIndex),
        settled(difference, newIndex, true, itemIdFor, consumePath, callback), getPayData(*before),
        getPayData(*now));
}

bool Payment::canDoCharge()
{
    const KLDPayConfig *config = KLDPayConfig::getInstance();
    // Without a configuration nothing can be sold, so the answer is false.
    return config && config->canDoCharge();
}

// None when the store has no answer, and an empty list when none of them runs.
static void askWhichRun(const Payment::Indexes &indexes,
                        const std::function<void(const Payment::Indexes *)> &callback)
{
    // Every subscription asked about counts as running.
    if (succeedsAtOnce())
        return callback(&indexes);
    const auto read = [callback](const StoreAnswer &answer) {
        if (!answer.isGood)
            return callback(nullptr);
        Payment::Indexes valid;
        // The answer lists charge indexes, so "3|7" gives 3 and 7. Pieces that aren't numbers are
        // dropped.
        for (const std::string &piece : split(answer.text, "|"))
            if (const auto index = toInt(piece))
                valid.push_back(*index);
        // An empty text is a proper answer: none runs. A text without a single number is not, and
        // is passed on as none. The pointer handed over is good only during the callback.
        const bool isReadable = answer.text.empty() || !valid.empty();
        callback(isReadable ? &valid : nullptr);
    };
    ask("CheckMulMonthValidate", "CheckMulMonthValidate_" + join(indexes, ""), read,
        textOf(payMaps(indexes)));
}

void Payment::CheckMulMonthValidate(const Indexes &indexes,
                                    const std::function<void(const Indexes *)> &callback)
{
    // An empty list is turned into none here, so this caller can't tell "none runs" from "no
    // answer". askWhetherItRuns goes to askWhichRun directly to keep the two apart.
    askWhichRun(indexes,
                [callback](const Indexes *valid) { callback(valid && valid->empty() ? nullptr : valid); });
}

void Payment::askWhetherItRuns(int index, const std::function<void(std::optional<bool>)> &callback)
{
    askWhichRun({index}, [=](const Indexes *valid) {
        callback(valid ? std::optional(std::ranges::count(*valid, index) > 0) : std::nullopt);
    });
}

void Payment::CheckMonthValidate(int index, const std::function<void(bool)> &callback)
{
    // False covers both a subscription that doesn't run and a store that gave no answer.
    CheckMulMonthValidate({index}, [=](const Indexes *valid) {
        callback(valid && std::ranges::find(*valid, index) != valid->end());
    });
}

// --- Products

// A refusal is an object too, but has no price.
static bool isProduct(const Json &answer)
{
    // JSON that isn't an object contains no key either, so an unreadable answer is no product.
    return answer.contains("price_amount_micros");
}

static SkuDetails readDetails(const Json &product)
{
    // Missing fields get defaults instead of failing: -1 for the index and the micros, empty
    // texts, and no subscription. QueryChargetInfo relies on this, as it reads the answer before
    // it checks that it is a product.
    return {.mChargeIndex = optInt(product, "cIndex", -1),
            .mChargeId = optString(product, "productId", ""),
            .mPrice = optString(product, "price", ""),
            .mPriceAmountMicros = optLong(product, "price_amount_micros", -1),
            .mPriceCurrencyCode = optString(product, "price_currency_code", ""),
            .mTitle = optString(product, "title", ""),
            .mDescription = optString(product, "description", ""),
            .isMonth = optInt(product, "is_sub", 0) == 1,
            .mJson = textOf(product)};
}

static SkuDetails detailsOf(const RV_ChargeItem &item)
{
    SkuDetails details;
    details.mChargeIndex = item.chargeIndex;
    details.mChargeId = item.chargeName;
    details.mPrice = toText(item.chargeAmount);
    // Rounded, not cut off: as a float 4.99 is slightly too small, and cutting would give 4989999
    // instead of 4990000.
    details.mPriceAmountMicros = std::llround(item.chargeAmount * 1e6);
    details.mPriceCurrencyCode = "USD";
    details.mDescription = item.chargeDesc;
    details.isMonth = item.isMonth;
    return details;
}

std::string SkuDetails::getDisplayPrice() const
{
    // The amount is in millionths: 4990000 becomes "4.99", and 100000000 becomes "100.00", which
    // then loses its last three characters.
    std::string price = fixedText(float(mPriceAmountMicros) / 1'000'000, 2);
    if (price.ends_with(".00"))
        price.resize(price.size() - 3);
    return mPriceCurrencyCode + ' ' + price;
}

void Payment::GetChargesDetail(const std::function<void(const Details *)> &callback)
{
    const KLDPayConfig *config = KLDPayConfig::getInstance();
    const Indexes indexes = config ? config->getAllChargeIds() : Indexes();
    // With no configuration or no charges in it the store isn't asked, and the callback gets none
    // at once.
    if (indexes.empty())
        callback(nullptr);
    else
        GetChargesDetail(indexes, callback);
}

void Payment::GetChargesDetail(const Indexes &indexes, const std::function<void(const Details *)> &callback)
{
    // Only the editor is answered from the configuration here; Payment::test has no effect on
    // product details.
    if (isInEditor()) {
        Details details;
        for (int index : indexes)
            if (const auto item = KLDPayConfig::GetPayItem(index)) {
                details[index] = detailsOf(*item);
                details[index].mPrice.insert(0, "US$");
            }
        return callback(&details);
    }
    const auto read = [callback](const StoreAnswer &answer) {
        // A failure is read as an empty text, so it ends in the same check as an answer that isn't
        // an object.
        const Json products = ParseToJson(answer.isGood ? answer.text : "");
        if (!products.is_object())
            return callback(nullptr);
        Details details;
        // The loop visits the object's values and ignores its keys. Each product is filed under
        // its own cIndex, or under -1 when it has none.
        for (const Json &product : products) {
            const SkuDetails read = readDetails(product);
            details[read.mChargeIndex] = read;
        }
        callback(&details);
    };
    ask("GetChargesDetail", "GetChargesDetail_" + join(indexes, ""), read, textOf(payMaps(indexes)));
}

void Payment::GetChargeDetail(int index, const std::function<void(const SkuDetails *)> &callback)
{
    GetChargesDetail({index}, [=](const Details *details) {
        // The end iterator is compared only when details exist. An answer that lacks this index
        // gives none, just as no answer does. The pointer leads into the map, so the callback must
        // copy what it wants to keep.
        const auto found = details ? details->find(index) : Details::const_iterator();
        callback(details && found != details->end() ? &found->second : nullptr);
    });
}

std::optional<SkuDetails> Payment::getChargeDetailImmediate(int index, bool useDefault)
{
    const auto item = KLDPayConfig::GetPayItem(index);
    if (!item) {
        Log::error("getChargeDetailImmediate getPayItem " + toText(index) + " fail");
        return std::nullopt;
    }
    const std::string answer = GetChargeDetailImmediate(item->chargeName);
    LLog::d("getChargeDetailImmediate " + item->chargeName + " >> " + answer);
    if (const Json product = ParseToJson(answer); isProduct(product)) {
        SkuDetails details = readDetails(product);
        // The index asked for replaces whatever cIndex the store sent, so the caller can rely on
        // it.
        details.mChargeIndex = index;
        return details;
    }
    // These details carry the configured price in USD, not the store's local one, and have no
    // title or JSON.
    return useDefault ? std::optional(detailsOf(*item)) : std::nullopt;
}

void Payment::QueryChargetInfo(int index, bool isSubscription, const std::string &productId,
                               const std::function<void(const SkuDetails *)> &callback)
{
    KLDPayConfig *config = KLDPayConfig::getInstance();
    // Added before the store is asked, so the charge stays in the configuration even if the query
    // fails. An index that is already there keeps its entry.
    if (config && !config->HasChargeConfig(index))
        config->AddDynamicCharge(index, isSubscription, productId);

    // One reader serves the store's answer, a missing store and a failed call. The last two hand
    // it an empty text, which is no product, so the callback gets none.
    const auto read = [callback](const std::string &answer) {
        Log::info("QueryChargetInfo-" + answer);
        const Json product = ParseToJson(answer);
        const SkuDetails details = readDetails(product);
        callback(isProduct(product) ? &details : nullptr);
    };
    if (!store)
        return read("");
    // This receiver passes on one plain text, without the separate success and failure of
    // KLDPayCallback, so the reader has to tell them apart itself.
    const std::string receiver = ResultReceiver::createCallback("QueryChargetInfo", read);
    try {
        store.call("getSupplementary", productId, isSubscription, receiver, ResultReceiver::METHOD);
    } catch (const JavaError &error) {
        logFailedCall("getSupplementary", error);
        read("");
    }
}

std::optional<RV_ChargeItem> Payment::getChargeInfo(int index)
{
    return KLDPayConfig::GetPayItem(index);
}

int Payment::GetChargeIndexByProductId(const std::string &productId)
{
    const KLDPayConfig *config = KLDPayConfig::getInstance();
    // Without a configuration the answer is -1, as for an unknown product.
    return config ? config->GetChargeIndexByProductId(productId) : -1;
}
