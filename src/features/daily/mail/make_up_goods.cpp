// What a mail shows for the purchases that it makes up for. What it grants is the matter of ChargeGoods.
#include "economy/purchases/lost_orders.h"
#include "economy/vip/vip_tower_sys.h"
#include "features/daily/mail/mail_system.h"
#include "framework/core/m_debug.h"
#include "inventory/heroes/role_data_manager.h"
#include "sdk/pay/pay_config.h"

static const std::map<int, daily::Goods> shownForCharge = {
    {1, {{18, 40}, {19, 40}, {5, 40}, {2, 40000}}},
    {2, {{2032, 100}, {200, 40}, {6, 20}, {2, 100000}}},
    {3, {{1, 96}}},
    {4, {{2032, 1000}, {24, 20}, {8, 40}}},
    {6, {{2, 124800}}},
    {7, {{2, 189000}}},
    {9, {{1, 416}}},
    {11, {{2, 318000}}},
    {12, {{7, 200}, {8, 200}, {18, 200}, {19, 200}}},
    {13, {{2, 727600}}},
    {14, {{1, 1200}}},
    {16, {{1, 2176}}},
    {17, {{1, 1408}}},
    {18, {{2, 1382400}}},
    {19, {{1, 4096}}},
    {20, {{1, 2688}}},
    {21, {{1, 3682}}},
    {24, {{1, 6232}}},
    {25, {{1, 12416}}},
    {26, {{1, 18816}}},
    {27, {{1, 20736}}},
    {30, {{1, 13440}}},
    {32, {{16, 1}, {2, 300000}}},
    {33, {{15, 1}, {8, 80}}},
    {35, {{2032, 2500}, {24, 60}, {28, 60}}},
    {39,
     {{65, 7000},
      {66, 7000},
      {71, 7000},
      {72, 7000},
      {75, 4000},
      {76, 4000},
      {77, 4000},
      {69, 1200},
      {70, 1200}}},
    {101, {{2, 10000}, {9, 1}}},
};

static const std::map<int, int> packOfCharge = {
    {5, 90009}, {8, 90008}, {10, 90001}, {15, 90002}, {22, 7004},  {23, 7003},
    {28, 7001}, {29, 7002}, {34, 4015},  {37, 90037}, {38, 90038},
};

daily::Goods MailSystem::ShowGoodsByChargeID(int chargeId)
{
    if (chargeId >= 112 && chargeId <= 130)
        chargeId -= 100;
    if (constexpr int hero = 5010; chargeId == 5 && RoleDataManager::Instance().IsOwnRole(hero))
        return {{hero, 30}};
    if (packOfCharge.contains(chargeId))
        award = packOfCharge.at(chargeId);
    return shownForCharge.contains(chargeId) ? shownForCharge.at(chargeId) : daily::Goods();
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
