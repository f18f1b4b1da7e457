/*
 * Carries a real-money purchase from the request to the delivery. RVDealBuy turns away what can't
 * be sold, opens an order, waits until it is saved and only then asks the store; the answer
 * reaches a closure that closes the order or delivers. Purchases started by the servers come in
 * through openDiscount, which keeps an order in the same way. Both paths meet in OnPaySuccess,
 * which tells the counters before the seller. The list of today's charge ids is kept apart from
 * this, as one string in MPlayerPrefs.
 */
#include "economy/purchases/pay_manager.h"
#include "data/clock/occasion.h"
#include "data/save/m_player_prefs.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/vip.h"
#include "economy/purchases/charge_goods.h"
#include "economy/purchases/orders.h"
#include "economy/vip/vip_tower_sys.h"
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/core/time.h"
#include "engine/store/once_saved.h"
#include "engine/text/delimited.h"
#include "framework/core/back_hold.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "framework/notice/notices.h"
#include "framework/text/my_extend_script.h"
#include "framework/widgets/do_sth.h"
#include "inventory/grants/gains.h"
#include "sdk/common/log_page.h"
#include "sdk/common/sdk_host.h"
#include "sdk/overseas/tvxsdk.h"
#include "sdk/pay/l_payment.h"
#include "sdk/pay/pay_config.h"

Event<int> PayManager::charged, PayManager::paidToday;
Event<> PayManager::delivered;

static constexpr const char *SAVE_TODAY_PAY_ID = "stpid";

namespace {
// Holds the game while the store is asked.
class StoreWait {
public:
    StoreWait() { cover(true); }
    // Both the store's answer and the timer call this, in either order. The exchange lets only the
    // first call lift the cover, so a late one can't switch off an overlay that something else has
    // since put up.
    bool end() // false when it had ended
    {
        time.set(false);
        backKey.set(false);
        const bool wasOn = std::exchange(isOn, false);
        if (wasOn)
            cover(false);
        return wasOn;
    }

private:
    static void cover(bool isWaiting)
    {
        const Ref<Object> overlay = HubState::SweepLoad;
        if (!overlay)
            return;
        // DoSth is switched while the overlay is off, and is enabled again at the end of the wait
        // because sweeps use the same overlay.
        overlay->setActive(false);
        if (auto turning = overlay->get<DoSth>()) // its end would start a sweep
            turning->setEnabled(!isWaiting);
        overlay->setActive(isWaiting);
    }
    TimeHold time{true};
    BackHold backKey{true};
    bool isOn = true;
};
}

static void logFailure(int chargeId, const std::string &why)
{
    Log::warning("purchases: charge " + toText(chargeId) + ": " + why);
}

void PayManager::DealBuy(ItemId item, int buyCount, bool, Action paySuccess, Action payFail)
{
    RVDealBuy(item, buyCount, std::move(paySuccess), std::move(payFail));
}

void PayManager::RVDealBuy(ItemId item, int buyCount, Action PaySuccess, Action PayFail,
                           const std::string &purpose)
{
    const auto offer = LPaymentConfigManager::GetPayConfigItem(item, buyCount, DealPayReason::购买);
    // 0 stands for a missing offer, so that the network check can log something before the offer
    // itself is tested.
    const int chargeId = offer ? offer->chargeId : 0;
    if (!SdkHost::isOnline()) {
        logFailure(chargeId, "there is no network");
        return toast("kqe_286");
    }
    MDebug::LogError("计费点ID:" + toText(chargeId));
    if (!offer) {
        Log::warning("purchases: payConfig.xml doesn't sell " + toText(buyCount) + " of item " +
                     toText(int(item)));
        toast("purchase_refused");
        if (PayFail)
            PayFail();
        return;
    }
    // This exit and the next one, like the one for the network, return without PayFail. They also
    // come before Orders::begin, so a purchase turned away here leaves no order behind.
    if (Orders::isInTheWay(chargeId)) {
        logFailure(chargeId, "the store hasn't answered the last order");
        return toast("purchase_open");
    }
    if (const Occasion *occasion = Occasion::ofCharge(chargeId); occasion && occasion->tellIfOver())
        return logFailure(chargeId, "its days are over");

    // Shared because the answer and the timer each keep a copy; the cover goes up right here.
    const auto wait = std::make_shared<StoreWait>();
    // Orders::begin runs now, while the closure is being made, and not when the answer comes. The
    // order therefore exists before onceSaved is called below.
    const auto answered = [=, order = Orders::begin(chargeId, "", purpose)](PayEnd end) {
        MDebug::Log("购买状态：" + ValueText(bool(end)).text);
        // Comes before the check of the order, so the game is released even if there is nothing
        // left to deliver.
        wait->end();
        if (!Orders::isAwaited(order)) // a report of the store has brought it
            return;
        if (!end) {
            logFailure(chargeId, end.reason);
            end.how == PayEnd::Declined ? Orders::declined(order) : Orders::refused(order);
            return PayFail ? PayFail() : void();
        }
        // Lives until the closure returns and so spans the counters, the seller's callback and the
        // closing event.
        const Delivery delivery(order);
        OnPaySuccess(chargeId, PaySuccess);
    };
    // A store that keeps silent does not hold the game for ever. Its late answer still counts.
    constexpr double patience = 60;
    // Only the wait ends here; the order is left alone. If the store answers after 70 seconds, the
    // game has been free since 60, end() returns false, and an order still awaited is delivered as
    // usual.
    Loop::postAfter(patience, [=] {
        if (wait->end())
            logFailure(chargeId, "the store keeps silent");
    });
    // The store is asked only once the order is on disk, so a paid order is still known after a
    // crash. A failed save goes through the same closure, which lifts the cover, refuses the order
    // and runs PayFail. The page is read now, as another may be on top by the time the save is
    // done.
    onceSaved([=, page = LLogPageManager::Instance().TopPageId()](bool isOnDisk) {
        if (isOnDisk)
            TVXSDK::DoCharge(chargeId, true, item, page, answered);
        else
            answered({PayEnd::Refused, "the disk doesn't take the order"});
    });
}

std::string PayManager::priceOf(ItemId item, int buyCount)
{
    const auto offer = LPaymentConfigManager::GetPayConfigItem(item, buyCount, DealPayReason::购买);
    const auto product = offer ? TVXSDK::getChargeDetailImmediate(offer->chargeId) : std::nullopt;
    return product ? product->getDisplayPrice() : "";
}

void PayManager::OnPaySuccess(int chargeId, const Action &PaySuccess)
{
    // A charge without a row in the table yields 0, and the events still fire with that amount.
    // The order matters: the counters are up to date when PaySuccess runs, and delivered comes
    // last so that its listeners see the goods.
    const int amount = GetVipExp(chargeId);
    MDebug::LogError(formatted("计费名称:{0}   获得{1}vip经验", {chargeId, amount}));
    charged(amount);
    VipTowerSys::OnPaySuccess(amount);
    SaveTodayPay(amount);
    if (PaySuccess)
        PaySuccess();
    delivered();
}

std::function<void(const PayResult &)> PayManager::openDiscount(int chargeId, const std::string &goods)
{
    // The order begins when openDiscount is called, not when the result arrives. The result is
    // ignored if the order is no longer awaited by then.
    return [order = Orders::begin(chargeId, goods)](const PayResult &result) {
        if (!Orders::isAwaited(order))
            return;
        if (result.code != PayResultCode::计费成功) {
            logFailure(order.charge, result.message);
            return result.isDeclined ? Orders::declined(order) : Orders::refused(order);
        }
        const Delivery delivery(order);
        ChargeGoods::Tally tally;
        // The callback runs inside OnPaySuccess, so the tally is complete when the loop below
        // reads it.
        OnPaySuccess(order.charge, [&] { ChargeGoods::give(order, tally); });
        std::vector<GoodsInfo> gains;
        for (const auto &[id, count] : tally)
            if (const GoodsInfo goods(id, int(count)); !goods.IconName().empty()) // packs are no goods
                gains.push_back(goods);
        if (!gains.empty())
            GainedGoods::SetGetWindowUI(gains);
    };
}

int PayManager::GetVipExp(int chargeId)
{
    const auto row = DataManager::vipExps.find(&VipExp::ID, chargeId);
    return row ? row->Exp : 0;
}

void PayManager::SaveTodayPay(int delta)
{
    paidToday(delta);
    HubState::getVip = true;
}

// --- Today's purchases

void PayManager::SaveTodayPayId(int id)
{
    std::vector<int> todayPayIds = ReadTodayPayIds();
    // An id is kept once, at the place of its first purchase: with "7|9" stored, 9 changes nothing
    // and 12 gives "7|9|12".
    if (!std::ranges::count(todayPayIds, id))
        todayPayIds.push_back(id);
    MPlayerPrefs::SetString(SAVE_TODAY_PAY_ID, join(todayPayIds, "|"));
}

std::vector<int> PayManager::ReadTodayPayIds()
{
    return MyExtendScript::ToIntArray(MPlayerPrefs::GetString(SAVE_TODAY_PAY_ID), "|");
}

std::string PayManager::GetTodayPayIds()
{
    return MPlayerPrefs::GetString(SAVE_TODAY_PAY_ID, "0");
}

void PayManager::ClearData()
{
    MPlayerPrefs::DeleteKey(SAVE_TODAY_PAY_ID);
}
