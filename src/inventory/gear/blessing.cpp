/*
 * Sells runes: payment comes first, then the RuneDataManager draws one and it goes into the bag.
 * forVideo takes no payment, so forDiamonds can pay and then share its draw.
 */
#include "inventory/gear/blessing.h"
#include "inventory/pay.h"

static bool payBlessing(int currency, const std::string &name, const std::function<void()> &onShort)
{
    constexpr int logId = 100002;
    // Room is asked for before paying, so a full bag costs nothing and doesn't call onShort.
    return RuneDataManager::Instance().HasPlaceOrNot() &&
           pay({{currency, RuneDataManager::getBlessPrice(name)}}, PayPurpose::buying(logId), onShort);
}

static RuneBlessing::Rune intoBag(const RuneBlessing::Rune &rune)
{
    RuneDataManager::Instance().AddToPackage(rune);
    return rune;
}

RuneBlessing::Rune RuneBlessing::forGold(std::function<void()> onShort)
{
    return payBlessing(Currencies::Gold, "Gold", onShort) ? intoBag(RuneDataManager::BlessProduceRune())
                                                          : nullptr;
}

RuneBlessing::Rune RuneBlessing::forDiamonds(std::function<void()> onShort)
{
    return payBlessing(Currencies::Diamond, "Diamond", onShort) ? forVideo() : nullptr;
}

RuneBlessing::Rune RuneBlessing::forVideo()
{
    return intoBag(RuneDataManager::BlessByDiamond());
}
