#include "framework/battle/game_manager.h"

#include "engine/device/device.h"
#include "engine/store/preferences.h"
#include "framework/battle/asset_bundles.h"
#include "framework/battle/resource_pool.h"

COMPONENT(GameManager)

void GameManager::created()
{
    object().keepAcrossScenes();
    if (isAssetbundlePool)
        AssetBundles::load();
    initPool();
    ChangeGameQuality();
}

void GameManager::initPool()
{
    if (isTest)
        ResourcePool::Instance().init();
}

void GameManager::QualitySet(int quilty)
{
    const bool isKnown = quilty == int(GameQuilty::High) || quilty == int(GameQuilty::Middle);
    Quilty = isKnown ? GameQuilty(quilty) : GameQuilty::Low;
}

static GameQuilty tierOfDevice()
{
    if (Device::memory < 2400)
        return GameQuilty::Low;
    if (Device::isAndroid() && Device::memory < 3500)
        return GameQuilty::Middle;
    return GameQuilty::High;
}

void GameManager::ChangeGameQuality()
{
    const char *const key = "GameQualityInt";
    if (!preferences().has(key)) {
        preferences().setInt(key, int(tierOfDevice()));
        preferences().save();
    }
    QualitySet(preferences().getInt(key));
}
