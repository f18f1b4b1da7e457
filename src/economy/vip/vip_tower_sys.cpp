#include "economy/vip/vip_tower_sys.h"
#include "data/save/profile.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/vip.h"
#include "engine/text/dates.h"
#include "engine/text/delimited.h"
#include "framework/core/m_debug.h"
#include "framework/text/language_manager.h"
#include "sdk/domestic/l_qorvane.h"

Event<> VipTowerSys::upgrading, VipTowerSys::OnVipUpgradeEvent;

// --- The levels

std::optional<VipAward> VipAward::Parse(const std::string &text)
{
    const auto parts = split(text, "=");
    if (parts.size() < 2 || !toInt(parts[0]) || !toInt(parts[1]))
        return {};
    return VipAward{*toInt(parts[0]), *toInt(parts[1])};
}

std::vector<VipAward> VipAward::ParseList(const std::string &text)
{
    std::vector<VipAward> awards;
    for (const std::string &part : split(text, ","))
        if (const auto award = Parse(part))
            awards.push_back(*award);
    return awards;
}

static Privilege privilegeOf(const std::string &key)
{
    return key == "C_Vip_4283" ? Privilege::自动战斗 : key == "C_Vip_4284" ? Privilege::扫荡 : Privilege::无;
}

VipInfo::VipInfo(const VipXmlInfo &row)
    : vipId(row.vipId), totalMoney(row.totalMoney), vipName(row.vipName),
      describNew(withLineBreaks(row.describNew)), describOld(withLineBreaks(row.describOld)),
      awardValue(row.awardValue), freeAwardList(VipAward::ParseList(row.freeAwardList)),
      addEnergyCeiling(row.addEnergyCeiling), expMulitple(row.expMulitple), coinMulitple(row.coinMulitple),
      addEnergyTimes(row.addEnergyTimes), addPvpTimes(row.addPvpTimes),
      addCoinExchangeTimes(row.addCoinExchangeTimes), addSkinRefreshTimes(row.addSkinRefreshTimes),
      addPrivilege(privilegeOf(row.addPrivilege)), headBox(row.headBox), giftValue(row.giftValue),
      giftPrice(row.giftPrice), giftDiscount(row.giftDiscount),
      vipGiftList(VipAward::ParseList(row.vipGiftList)), addTownTimes(row.addTownTimes),
      addBigboss(row.addBigboss)
{
}

const std::vector<VipInfo> &VipTowerSys::VipList()
{
    static std::vector<VipInfo> vipList;
    if (vipList.empty())
        for (const auto &row : DataManager::vipXmlInfo)
            vipList.emplace_back(*row);
    return vipList;
}

const VipInfo &VipTowerSys::GetVipInfo(int ID)
{
    static const VipInfo none;
    return ID < 1 ? none : VipList().at(size_t(ID - 1));
}

int VipTowerSys::goldOfFight(int paid, int coins)
{
    return int(GetVipBouns().coinMulitple * float(paid) + float(coins));
}

int VipTowerSys::LevelWith(Privilege privilege)
{
    const auto &levels = VipList();
    return 1 + int(std::ranges::find(levels, privilege, &VipInfo::addPrivilege) - levels.begin());
}

VipBouns VipTowerSys::GetVipBouns()
{
    const auto has = [](Privilege privilege) { return VipLevel() >= LevelWith(privilege); };
    const VipInfo &now = GetCurrentVipInfo();
    return {now.addEnergyCeiling,     now.expMulitple,
            now.coinMulitple,         now.addEnergyTimes,
            now.addPvpTimes,          now.addCoinExchangeTimes,
            has(Privilege::自动战斗), has(Privilege::扫荡),
            now.addTownTimes,         now.addBigboss};
}

// --- The player's

int VipTowerSys::VipLevel()
{
    return std::clamp(PlayerDataManager::Instance().Player.vipLevel, 0, MAX_VIP_LEVEL);
}

int VipTowerSys::TotalPay()
{
    return PlayerDataManager::Instance().Player.totalPay;
}

void VipTowerSys::OnPaySuccess(int localDelta)
{
    const int total = int(std::min<int64_t>(int64_t(TotalPay()) + localDelta, INT32_MAX));
    MDebug::LogError(total);
    PlayerDataManager::Instance().SaveTotalPay(total, false);
    CheckUpgrade();
}

bool VipTowerSys::CheckUpgrade()
{
    if (VipLevel() == MAX_VIP_LEVEL)
        return false;
    while (VipLevel() < MAX_VIP_LEVEL && TotalPay() >= GetVipInfo(VipLevel() + 1).totalMoney)
        VipUpgrade(1);
    return true;
}

bool VipTowerSys::VipUpgrade(int deltaVip)
{
    upgrading();
    const bool canRise = VipLevel() < MAX_VIP_LEVEL;
    VipUpgradeToLevel(VipLevel() + deltaVip);
    return canRise;
}

void VipTowerSys::VipUpgradeToLevel(int toLevel)
{
    if (VipLevel() == MAX_VIP_LEVEL)
        return;
    PlayerDataManager::Instance().SaveVipLevel(std::clamp(toLevel, 0, MAX_VIP_LEVEL), false);
    OnVipUpgradeEvent();
}

void VipTowerSys::GetTotalPriceFormServer(DateTime startTime, DateTime endTime,
                                          std::function<void(const std::string &)> action)
{
    LQorvane::Instance()->GetTotelPriceFromServer(startTime, endTime, std::move(action));
}
