#include "economy/vip/vip_gifts.h"
#include "data/clock/daily.h"
#include "data/save/record_reader.h"
#include "data/save/save_data_manager.h"
#include "data/save/saved.h"
#include "engine/core/draws.h"
#include "framework/notice/notices.h"
#include "inventory/grants/gains.h"
#include "inventory/grants/grants.h"
#include "inventory/heroes/rows.h"
#include "inventory/pay.h"

// --- The packs' record

std::optional<VipPrivilegeSaveRecord> VipPrivilegeSaveRecord::Parse(const std::string &text)
{
    RecordReader pieces(text, ",");
    VipPrivilegeSaveRecord record{pieces.numbers("_"), pieces.numbers("_")};
    record.gotFree.resize(VipTowerSys::MAX_VIP_LEVEL);
    record.gotGift.resize(VipTowerSys::MAX_VIP_LEVEL);
    if (!pieces.sound())
        SaveDataManager::putAside(VipPacks::SAVE_VIP_DATA, text);
    return record;
}

std::string VipPrivilegeSaveRecord::ToString() const
{
    return join(gotFree, "_") + ',' + join(gotGift, "_");
}

static Saved<VipPrivilegeSaveRecord> vipPacksSave(VipPacks::SAVE_VIP_DATA);

// Older versions kept a preference for each pack.
static VipPrivilegeSaveRecord &takenPacks()
{
    VipPrivilegeSaveRecord &record = *vipPacksSave;
    if (!record.gotFree.empty())
        return record;
    for (int level = 1; level <= VipTowerSys::MAX_VIP_LEVEL; ++level) {
        record.gotFree.push_back(MPlayerPrefs::GetString("gotFreeAward" + toText(level)) == "GotIt");
        record.gotGift.push_back(MPlayerPrefs::GetString("buyPrivilegeGift" + toText(level)) == "GotIt");
    }
    vipPacksSave.save();
    return record;
}

bool VipPacks::IsGotFreeAward(int vipLevel)
{
    return takenPacks().gotFree.at(size_t(vipLevel - 1)) == 1;
}

bool VipPacks::IsBuyPrivilegeGift(int vipLevel)
{
    return takenPacks().gotGift.at(size_t(vipLevel - 1)) == 1;
}

void VipPacks::SaveGotFreeAward(int vipLevel)
{
    takenPacks().gotFree.at(size_t(vipLevel - 1)) = 1;
    vipPacksSave.save();
}

void VipPacks::SaveBuyGift(int vipLevel)
{
    takenPacks().gotGift.at(size_t(vipLevel - 1)) = 1;
    vipPacksSave.save();
}

bool VipPacks::freePackWaits(int fromLevel, int toLevel)
{
    for (int level = fromLevel; level <= std::min(toLevel, VipTowerSys::VipLevel()); ++level)
        if (!IsGotFreeAward(level))
            return true;
    return false;
}

// --- Their goods

std::vector<GoodsInfo> VipPacks::goodsOf(const std::vector<VipAward> &awards)
{
    std::vector<GoodsInfo> goods;
    for (const VipAward &award : awards)
        goods.emplace_back(award.itemId, award.itemCount, 1);
    return goods;
}

std::vector<GoodsInfo> VipPacks::goodsToCome(const std::vector<VipAward> &awards)
{
    return Grants::asTheyCome(goodsOf(awards));
}

VipPacks::Taken VipPacks::SetAward(const std::vector<VipAward> &awards)
{
    constexpr int heroLevel = 15;
    Taken taken;
    for (GoodsInfo goods : goodsOf(awards)) {
        const bool isHero = goods.Type >= HeroRows::firstHero && goods.Type <= HeroRows::lastHero;
        if (isHero)
            goods.Num = heroLevel;
        if (const GoodsInfo got = Grants::give(goods, OUTPUTTYPE::vip特权); isHero && got.Type == goods.Type)
            taken.heroes.push_back(got.Type);
        else
            taken.goods.push_back(got);
    }
    return taken;
}

std::optional<VipPacks::Taken> VipPacks::takeFreePack(int vipLevel)
{
    if (VipTowerSys::VipLevel() < vipLevel || IsGotFreeAward(vipLevel))
        return {};
    SaveGotFreeAward(vipLevel);
    return SetAward(VipTowerSys::GetVipInfo(vipLevel).freeAwardList);
}

std::optional<VipPacks::Taken> VipPacks::buyPack(int vipLevel)
{
    const VipInfo &level = VipTowerSys::GetVipInfo(vipLevel);
    if (VipTowerSys::VipLevel() < vipLevel || IsBuyPrivilegeGift(vipLevel) ||
        !pay({{Currencies::Diamond, level.giftPrice}}, PayPurpose::buying(level.vipId)))
        return {};
    SaveBuyGift(vipLevel);
    return SetAward(level.vipGiftList);
}

// --- The exchange

static constexpr DailyCounter coinExchanges(CoinExchange::SAVE_TODAY_REMAIN_TIME);

int CoinExchange::remainExchangeTimes()
{
    return coinExchanges.today();
}

void CoinExchange::ClearData()
{
    coinExchanges.set(VipTowerSys::GetCurrentVipInfo().addCoinExchangeTimes);
}

int CoinExchange::CalculateCoinNum()
{
    int band = 0;
    for (int drawn = Draws::below(0, 100); (drawn -= probRandom[band]) > 0;)
        ++band;
    return int(Draws::between(2, float(band + 3)) * BASE_COIN_NUM);
}

void CoinExchange::exchange()
{
    if (remainExchangeTimes() <= 0) {
        if (VipTowerSys::VipLevel() < VipTowerSys::MAX_VIP_LEVEL)
            toast("pvp_107");
        return;
    }
    if (!pay({{Currencies::Diamond, diamondPrice}}, PayPurpose::buying(Currencies::Gold)))
        return;
    coinExchanges.use();
    const int gold = CalculateCoinNum();
    Grants::AddAllData(Currencies::Gold, gold, OUTPUTTYPE::货币兑换);
    GainedGoods::SetGetWindowUI(Currencies::Gold, gold, 1);
}
