#pragma once
#include <span>

struct IdList {
    std::span<const int> ids;
    bool contains(int id) const;
};

// Heroes, skins and fragments to which a common rule does not apply. The hub inherits them.
struct HeroLists {
    static const IdList CANNT_USE_DEBRIS_ROLE;    // advance by their own fragments only
    static const IdList cannotUseUniversalDebris; // universal fragments never become theirs
    static const IdList canntSwap;                // neither in the backpack
    static const IdList canntUseZhiShengQuan;     // take no ticket for a direct promotion
    static const IdList canntUseMonthCardAndHeroSelect;
    static const IdList CANNT_CREAT_DEBRIS; // fragments that never come by chance
    static const IdList CannotGetExp;       // in battles
    static const IdList CannotGeAD;         // their window offers no advert
    static const IdList CantSkinUpdatesIds; // skins that gain no stars
    static const IdList noSkinBouns, notSellSkin, specialSkin;

    static bool IsSpecialSkin(int skinId) { return specialSkin.contains(skinId); }
    static bool IsSpecialADSkin(int skinId)
    {
        return !IsSpecialSkin(skinId) && !notSellSkin.contains(skinId);
    }
    static bool IsHaveSkinBouns(int roleId) { return !noSkinBouns.contains(roleId); }
};
