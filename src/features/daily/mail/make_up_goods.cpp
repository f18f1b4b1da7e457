// The purchases that a mail makes up for. It shows and grants by the one table of ChargeGoods.
#include "economy/purchases/lost_orders.h"
#include "economy/vip/vip_tower_sys.h"
#include "features/daily/mail/mail_system.h"
#include "framework/core/m_debug.h"
#include "sdk/pay/pay_config.h"

daily::Goods MailSystem::ShowGoodsByChargeID(int chargeId)
{
    const auto [goods, pack] = ChargeGoods::preview(chargeId);
    if (pack != 0)
        award = pack;
    return goods;
}

daily::Goods MailSystem::AnalyStrData(const std::string &value, bool grant)
{
    award = 0;
    const auto charges = chargesOf(value);
    MDebug::Log(charges ? "解析出物品" : value.empty() ? "str" : "chargeIds");
    daily::Goods shown;
    for (const int chargeId : charges.value_or(std::vector<int>())) {
        if (!grant) {
            std::ranges::copy(ShowGoodsByChargeID(chargeId), std::back_inserter(shown));
            continue;
        }
        DealFailedPay::GiveGoodsByChargeID(chargeId);
        if (const LChargeItem *charge = LPaymentConfigManager::GetCharge(chargeId))
            VipTowerSys::OnPaySuccess(int(charge->money));
    }
    return shown;
}
