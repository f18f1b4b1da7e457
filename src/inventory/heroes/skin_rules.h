#pragma once
#include <vector>

struct HeroData;

// What the windows that show and sell skins ask. The hub inherits it.
struct SkinRules {
    static int GetSkinMoney(const HeroData &Skin); // in diamonds; -1 when it is not for sale
    static std::vector<int> GetRoleSkinList(const HeroData *role);
    static std::vector<int> GetRoleSkinList(int roleId);
    static int FindSkinPos(const HeroData *role, int curRoleSkinID); // -1 when it is none of the hero's
    // The skin's skills in the places where the hero has others.
    static std::vector<int> GetSkinDiffentSkill(const std::vector<int> &roleSkillBox,
                                                const std::vector<int> &skinSkillBox);
};
