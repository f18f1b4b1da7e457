#include "inventory/heroes/skin_rules.h"
#include "data/tables/rows/heroes.h"
#include "framework/text/my_extend_script.h"
#include "inventory/hero_lists.h"
#include "inventory/heroes/role_data_manager.h"

int SkinRules::GetSkinMoney(const HeroData &Skin)
{
    if (!HeroLists::IsSpecialADSkin(Skin.RoleID))
        return -1;
    if (Skin.skins.size() < 2)
        return 0;
    return Skin.SkinRarity == 2 ? 500 : Skin.SkinRarity == 3 ? 750 : 1000;
}

std::vector<int> SkinRules::GetRoleSkinList(const HeroData *role)
{
    return role ? role->skins : std::vector<int>();
}

std::vector<int> SkinRules::GetRoleSkinList(int roleId)
{
    return GetRoleSkinList(RoleDataManager::FindRoleNotClone(roleId).get());
}

int SkinRules::FindSkinPos(const HeroData *role, int curRoleSkinID)
{
    return role ? MyExtendScript::IndexOf(role->skins, curRoleSkinID) : -1;
}

std::vector<int> SkinRules::GetSkinDiffentSkill(const std::vector<int> &roleSkillBox,
                                                const std::vector<int> &skinSkillBox)
{
    std::vector<int> different;
    for (size_t i = 0; i < std::min(roleSkillBox.size(), skinSkillBox.size()); ++i)
        if (skinSkillBox[i] != roleSkillBox[i])
            different.push_back(skinSkillBox[i]);
    return different;
}
