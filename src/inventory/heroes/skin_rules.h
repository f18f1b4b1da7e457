#pragma once
#include <functional>
#include <memory>
#include <vector>

struct HeroData;

// What the windows that show and sell skins ask. The hub inherits it.
struct SkinRules {
    static int GetSkinMoney(const HeroData &Skin); // in diamonds; -1 when it is not for sale
    static std::vector<int> GetRoleSkinList(const HeroData *hero);
    static std::vector<int> GetRoleSkinList(int roleId);
    static int FindSkinPos(const HeroData *hero, int curRoleSkinID); // -1 when it is none of the hero's
    // The skin's skills in the places where the hero has others.
    static std::vector<int> GetSkinDiffentSkill(const std::vector<int> &roleSkillBox,
                                                const std::vector<int> &skinSkillBox);

    static int fragmentOf(const HeroData &hero); // those that call the hero, whichever skin or form it wears

    static constexpr int maxSkinLevel = 25, levelsOfStar = 5, fragmentsOfSkin = 300;

    // What the player can do with a skin of this hero. One for diamonds is also to be had for video points.
    enum class SkinOffer { Worn, Owned, ForFragments, ForDiamonds, NotForSale };
    static SkinOffer offerOf(const HeroData &skin, const HeroData &hero);
    static int videoPoints();
    static void earnVideoPoint();
    static int priceInVideoPoints(const HeroData &skin);

    // Each refuses a skin that is not offered so.
    static bool buyForDiamonds(const HeroData &skin, std::function<void()> onShort = {});
    static bool buyForVideoPoints(const HeroData &skin);
    static bool buyForFragments(const HeroData &skin, int logId = 0);
    // Also in the line-up. The hero's record from now on is returned.
    static std::shared_ptr<HeroData> wearSkin(const HeroData &skin);
};
