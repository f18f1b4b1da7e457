#include "economy/purchases/lost_orders.h"
#include "data/clock/time_data_manager.h"
#include "data/save/m_player_prefs.h"
#include "data/save/save_data_manager.h"
#include "economy/purchases/orders.h"
#include "economy/purchases/pay_manager.h"
#include "economy/vip/vip_tower_sys.h"
#include "engine/core/log.h"
#include "engine/text/delimited.h"
#include "framework/core/m_debug.h"
#include "framework/notice/tips_window.h"
#include "framework/text/language_manager.h"
#include "inventory/goods_info.h"
#include "sdk/common/lenient_json.h"
#include "sdk/overseas/tvxsdk.h"
#include "sdk/pay/pay_config.h"
#include <nlohmann/json.hpp>

ChargeGoods::Tally LostOrders::award, DealFailedPay::award;
std::string LostOrders::tips, DealFailedPay::tips;

static constexpr const char *ordersKey = LostOrders::SAVE_MISSION_ORDERS;

// --- As they are stored

OrderStore OrderStore::parse(const std::string &text)
{
    constexpr int mostUnits = 999; // nobody has paid more often than that
    OrderStore store;
    for (const std::string &part : split(text, "+")) {
        const Json report = ParseToJson(part);
        store.isSound &= report.is_object();
        for (const auto &[product, count] : report.items()) {
            const int units = toInt(textOf(count)).value_or(mostUnits + 1);
            if (units > mostUnits || product.find('+') != product.npos) // that could not be stored again
                store.isSound = false;
            else if (units > 0)
                store.products.push_back({product, units});
        }
    }
    return store;
}

std::string OrderStore::format() const
{
    std::vector<std::string> reports;
    for (const Product &product : products)
        if (product.units > 0)
            reports.push_back(textOf(Json{{product.id, product.units}}));
    return join(reports, "+");
}

static void keep(const OrderStore &store)
{
    if (const std::string text = store.format(); text.empty())
        MPlayerPrefs::DeleteKey(ordersKey);
    else
        MPlayerPrefs::SetString(ordersKey, text);
}

// --- Their goods

static void restore(const Order &order, ChargeGoods::Tally &tally)
{
    const Delivery delivery(order);
    ChargeGoods::give(order, tally);
    const LChargeItem *charge = LPaymentConfigManager::GetCharge(order.charge);
    const int price = charge ? int(charge->money) : 0;
    VipTowerSys::OnPaySuccess(price);
    PayManager::charged(price);
}

static std::string summaryOf(const ChargeGoods::Tally &tally)
{
    std::string text;
    for (const auto &[id, count] : tally)
        if (const GoodsInfo goods(id, 0); !goods.IconName().empty()) // packs are no goods
            text += goods.TypeName() + '*' + toText(count) + '\n';
    return text;
}

// Tells what the charge brought besides goods, such as a pass or a card, by its name in the store.
static std::string restoreAndTell(const Order &order, ChargeGoods::Tally &tally)
{
    const std::string before = summaryOf(tally);
    restore(order, tally);
    const auto product = TVXSDK::getChargeDetailImmediate(order.charge);
    return product && (product->isMonth || summaryOf(tally) == before) ? product->mDescription + '\n' : "";
}

static void tellPlayer(const ChargeGoods::Tally &tally, const std::string &others, std::string &tips)
{
    tips = LanguageManager::GetText("kqe_364") + ":\n" + summaryOf(tally) + others;
    TipsWindow::Instance().CreatPopWindow(tips, nullptr);
}

static void replayOrders(int (*chargeOf)(const std::string &product), ChargeGoods::Tally &tally,
                         std::string &tips)
{
    const std::string text = MPlayerPrefs::GetString(ordersKey);
    MDebug::LogError("str" + text);
    if (text.empty())
        return MDebug::Log("str");
    OrderStore store = OrderStore::parse(text);
    if (!store.isSound) { // for the support; it costs the player none of the other orders
        MDebug::LogError("data");
        SaveDataManager::putAside(ordersKey, text);
    }
    keep(store);
    if (store.products.empty())
        return MDebug::Log("chargeIds");

    MDebug::Log("开始恢复物品");
    bool anyCame = false;
    std::string others;
    for (OrderStore::Product &product : store.products) {
        const int chargeId = chargeOf(product.id);
        MDebug::Log(chargeId);
        if (chargeId <= 0) { // stays, for a version that knows what it sells
            Log::warning("purchases: paid, but unknown here: " + product.id);
            continue;
        }
        while (product.units > 0) {
            --product.units;
            keep(store);
            if (Orders::keepForAnother(chargeId)) {
                Log::warning("purchases: charge " + toText(chargeId) +
                             " waits for the save that has paid it");
                continue;
            }
            others += restoreAndTell(Orders::lost(chargeId), tally);
            anyCame = true;
        }
    }
    MDebug::Log("完成恢复物品");
    if (anyCame)
        tellPlayer(tally, others, tips);
}

void LostOrders::takeReports()
{
    if (TVXSDK::OnTVXMissOrderEvent.isHeard())
        return;
    if (!TimeDataManager::isServerTime)
        return TimeDataManager::trusted.listen(takeReports);
    Orders::takeOverOlder();
    if (const auto kept = Orders::kept(); !kept.empty()) {
        std::string others;
        for (const Order &order : kept)
            others += restoreAndTell(order, award);
        tellPlayer(award, others, tips);
    }
    if (MPlayerPrefs::HasKey(ordersKey)) // what an earlier run did not get to
        AnalyStrData();
    TVXSDK::OnTVXMissOrderEvent.listen(GetOrders);
}

void LostOrders::givePostponed()
{
    for (const Order &order : Orders::postponed()) {
        const Delivery delivery(order);
        ChargeGoods::give(order, award);
    }
}

void LostOrders::GetOrders(const std::string &str)
{
    MDebug::Log("触发补单逻辑str=" + str);
    const std::string stored = MPlayerPrefs::GetString(ordersKey),
                      all = stored.empty() ? str : stored + '+' + str;
    MDebug::Log("触发补单逻辑str=" + all);
    MPlayerPrefs::SetString(ordersKey, all);
    AnalyStrData();
}

void LostOrders::AnalyStrData()
{
    replayOrders(TVXSDK::GetChargeIndexByProductId, award, tips);
}

void DealFailedPay::AnalyStrData()
{
    replayOrders([](const std::string &name) { return toInt(name).value_or(0); }, award, tips);
}

// A letter comes only once: the order is noted as kept, so that a save which lacks its goods gets them.
void DealFailedPay::GiveGoodsByChargeID(int chargeId)
{
    Order order = Orders::lost(chargeId, false);
    order.state = Order::Kept;
    const Delivery delivery(order);
    ChargeGoods::give(order, award);
}
