// What the small windows of the shell are told before they open. Each inherits its struct.
#pragma once
#include "engine/core/event.h"
#include <memory>

struct ItemData;

// SettingWindowManager's.
struct SettingArgs {
    static inline bool isShow = false; // the language can be chosen, for one showing
    static void OnShow(bool offersLanguage) { isShow = offersLanguage; }
};

// UseEnergyPowerManager's.
struct EnergyPowerArgs {
    static inline std::shared_ptr<const ItemData> EnergyPowerData; // the kind of potion
    static inline bool IsFromPackage = false;                      // the backpack opens it
    static inline Event<> drunkFromPackage;                        // and draws its list anew
};

// FiveStar's.
struct RatingRecord {
    static bool mayAskAgain(); // unasked; the main menu's button opens it at any time
};
