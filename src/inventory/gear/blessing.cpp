#include "inventory/gear/blessing.h"
#include "inventory/pay.h"

static bool payBlessing(int currency, const std::string &name, const std::function<void()> &onShort)
{
    constexpr int logId = 100002;
    return RuneDataManager::Instance().HasPlaceOrNot() &&
           pay({{currency, RuneDataManager::getBlessPrice(name)}}, Purpose::buying(logId), onShort);
}

static Blessing::Rune intoBag(const Blessing::Rune &rune)
{
    RuneDataManager::Instance().AddToPackage(rune);
    return rune;
}

Blessing::Rune Blessing::forGold(std::function<void()> onShort)
{
    return payBlessing(Currencies::Gold, "Gold", onShort) ? intoBag(RuneDataManager::BlessProduceRune())
                                                          : nullptr;
}

Blessing::Rune Blessing::forDiamonds(std::function<void()> onShort)
{
    return payBlessing(Currencies::Diamond, "Diamond", onShort) ? forVideo() : nullptr;
}

Blessing::Rune Blessing::forVideo()
{
    return intoBag(RuneDataManager::BlessByDiamond());
}
