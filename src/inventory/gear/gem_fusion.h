#pragma once
#include "inventory/gear/power_gem_data_manager.h"
#include "inventory/slot_row.h"

// The three gems that the player picks to fuse. The fusion window inherits it.
struct GemFusion {
    using Gem = PowerGemDataManager::Gem;
    using Gems = PowerGemDataManager::Gems;

    SlotRow<SkinPowerGemData, 3> FusionPowerGemDic;

    void togglePick(const Gem &gem); // a fourth one is not taken
    void dropLostPicks();            // sold or set into a skin since they were picked
    bool pickAlike(const Gems &inOrder);

    int fusionPrice() const;        // in gold; 0 until there are three
    const char *whyNotFuse() const; // the key of what to tell the player; none: they fit
    Gem fuse();                     // none when nothing came of it; nothing is paid then
};
