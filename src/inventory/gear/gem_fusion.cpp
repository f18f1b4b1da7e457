/*
 * Holds up to three picked gems, judges whether they fit together and fuses them for gold.
 * togglePick and pickAlike fill the slots, whyNotFuse checks them and fuse empties them once a gem
 * is made. The gem bag can change in the meantime, so dropLostPicks compares the slots with it.
 */
#include "inventory/gear/gem_fusion.h"
#include "data/tables/rows/gear.h"
#include "framework/core/m_debug.h"
#include "inventory/pay.h"

void GemFusion::togglePick(const Gem &gem)
{
    if (!FusionPowerGemDic.remove(gem))
        FusionPowerGemDic.put(gem);
}

void GemFusion::dropLostPicks()
{
    for (const Gem &pick : FusionPowerGemDic)
        if (pick && !std::ranges::count(PowerGemDataManager::Instance().skinPowerGemList, pick)) {
            MDebug::Log("不包含！");
            FusionPowerGemDic.remove(pick);
        }
}

// The lowest level first, and of that the lowest rarity.
bool GemFusion::pickAlike(const Gems &inOrder)
{
    // Three gems of level 1 and rarity 3 win over three of level 2 and rarity 1. Earlier picks are
    // lost, whatever comes of it.
    for (int level = 1; level <= 9; ++level)
        for (int rarity = 1; rarity <= 4; ++rarity) {
            FusionPowerGemDic.clear();
            for (const Gem &gem : inOrder)
                if (gem->Level == level && gem->Rarity == rarity)
                    FusionPowerGemDic.put(gem);
            if (FusionPowerGemDic.full())
                return true;
        }
    FusionPowerGemDic.clear();
    return false;
}

int GemFusion::fusionPrice() const
{
    const Gem &first = FusionPowerGemDic[0];
    return FusionPowerGemDic.full() ? PowerGemDataManager::getFusionPrice(first->Level, first->Rarity) : 0;
}

const char *GemFusion::whyNotFuse() const
{
    // Has to come first, because the comparison below reads each slot.
    if (!FusionPowerGemDic.full())
        return "kqe_348";
    const auto isLikeFirst = [&](const Gem &gem) {
        return gem->Level == FusionPowerGemDic[0]->Level && gem->Rarity == FusionPowerGemDic[0]->Rarity;
    };
    return std::ranges::all_of(FusionPowerGemDic, isLikeFirst) ? nullptr : "kqe_347";
}

// The gold is taken once it is certain that there is a gem for it. Short of gold, the ledger says so.
GemFusion::Gem GemFusion::fuse()
{
    if (whyNotFuse())
        return nullptr;
    // Worked out before the slots are cleared, as fusionPrice gives 0 for empty ones.
    const int price = fusionPrice();
    Gem made;
    if (canPay({{Currencies::Gold, price}})) {
        made = PowerGemDataManager::Instance().FusionPowerGem(
            {FusionPowerGemDic[0], FusionPowerGemDic[1], FusionPowerGemDic[2]});
        if (!made)
            return nullptr;
        FusionPowerGemDic.clear();
    }
    ItemsManager::Instances().UseItem(Currencies::Gold, price, {}, {}, true);
    return made;
}
