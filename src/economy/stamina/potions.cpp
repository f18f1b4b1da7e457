/*
 * Turns potions into stamina within a daily allowance set by the VIP level. drink takes the
 * potions, counts them for the day and then adds the stamina; refuseMore is for a player whose
 * allowance is used up.
 */
#include "economy/stamina/potions.h"
#include "data/clock/daily.h"
#include "data/tables/rows/items.h"
#include "economy/stamina/energys_manager.h"
#include "economy/vip/vip_tower_sys.h"
#include "framework/core/m_debug.h"
#include "framework/notice/notices.h"
#include "inventory/pay.h"
#include "windows/ui_manager_base.h"

static constexpr DailyCounter potionsDrunk("useene");

int StaminaPotions::RemainTimes()
{
    return std::max(0, VipTowerSys::GetVipBouns().addEnergyTimes - potionsDrunk.today());
}

bool StaminaPotions::drink(const ItemData &potion, int count)
{
    const int stamina = count * potion.Value;
    // The count is tested before pay runs, so a refused request takes no potion.
    if (count < 1 || count > RemainTimes() ||
        !pay({{potion.ItemID, count}}, {}, [] { MDebug::Log("使用失败"); }))
        return false;
    MDebug::Log("使用成功添加体力");
    potionsDrunk.add(count);
    EnergysManager::Instance().AddEnergys(stamina);
    return true;
}

void StaminaPotions::refuseMore()
{
    // At the highest allowance a higher level can't help, so the way to the charge window isn't
    // offered.
    const int most = VipTowerSys::GetVipInfo(VipTowerSys::MAX_VIP_LEVEL).addEnergyTimes;
    if (VipTowerSys::GetVipBouns().addEnergyTimes >= most)
        toast("rvo_24");
    else
        confirm("rvo_25", [] { UIManagerBase::Instances->OpenPanel(PanelName::ChargePanel_Window); });
}

void StaminaPotions::ClearData()
{
    potionsDrunk.erase();
}
