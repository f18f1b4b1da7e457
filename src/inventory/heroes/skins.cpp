// The skins of the heroes. An entry of the skin list is a whole hero: when a hero changes into a skin, that
// entry takes its place in the roster, with all that the hero has and wears.
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "engine/text/numbers.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "inventory/hero_lists.h"
#include "inventory/heroes/role_data_manager.h"
#include "inventory/heroes/skill_data_manager.h"
#include "inventory/heroes/skin_data_manager.h"
#include "inventory/inventory_events.h"
#include "inventory/save_datas.h"
#include "inventory/stats.h"

COMPONENT(SkinDataManager)

using Hero = RoleDataManager::Hero;
using Heroes = RoleDataManager::Heroes;

static Hero found(const Heroes &skins, int id)
{
    const auto skin = std::ranges::find(skins, id, &HeroData::RoleID);
    return skin == skins.end() ? nullptr : *skin;
}

static int skinIdAt(const HeroData &role, int index)
{
    return index >= 0 && size_t(index) < role.skins.size() ? role.skins[size_t(index)] : 0;
}

Hero RoleDataManager::FindSkin(int id) const
{
    const Hero skin = found(skinList, id);
    return skin ? skin : std::make_shared<HeroData>();
}

Hero RoleDataManager::FindLevelSkin(int id) const
{
    const Hero skin = found(skinLevelList, id);
    if (!skin)
        MDebug::LogError("cound not Find!!!" + toText(id));
    return skin;
}

Hero RoleDataManager::FindSkinInfo(int id) const
{
    const Hero form = found(SkinInfoLsit, id);
    if (!form)
        MDebug::LogError("cound not Find!!!");
    return form;
}

Heroes RoleDataManager::GetSkinByType(int rarity) const
{
    Heroes skins;
    for (const Hero &skin : skinList)
        if (skin->SkinRarity == rarity)
            skins.push_back(skin);
    return skins;
}

bool RoleDataManager::IsSpecialSkin(int skinId)
{
    return HeroLists::specialSkin.contains(skinId);
}

std::vector<int> RoleDataManager::GetNoBuySkinList(const HeroData &role) const
{
    std::vector<int> skins;
    for (size_t i = 1; i < role.skins.size(); ++i)
        if (!FindSkin(role.skins[i])->isOwn && !IsSpecialSkin(role.skins[i]))
            skins.push_back(role.skins[i]);
    return skins;
}

// --- Winning and raising skins

Hero RoleDataManager::BuySkin(const HeroData &role, int index)
{
    const Hero skin = FindSkin(skinIdAt(role, index));
    if (skin->isOwn) // a form that the player has already keeps what it has reached
        return skin;
    skin->isOwn = true;
    SaveDatas::Instance().SaveSkinList();
    if (hasForms(role))
        keepForm(*skin);
    return skin;
}

Hero RoleDataManager::BuySkin(int id)
{
    const Hero skin = FindSkin(id);
    if (skin->isOwn)
        return nullptr;
    skin->isOwn = true;
    skin->Level = skin->Quality = 1;
    skin->RoleExp = skin->breakExp = 0;
    SaveDatas::Instance().SaveSkinList();
    return skin;
}

void RoleDataManager::UpgradeSkin(int id, int level)
{
    const Hero skin = FindLevelSkin(id);
    if (!skin)
        return;
    skin->SkinLevel = level == -1 ? skin->SkinLevel + 1 : level;
    SaveDatas::Instance().SaveSkinLeveList();

    const Hero role = FindRoleInRolelist(id);
    if (!role || role->RoleID != id)
        return;
    showGrowth(*role);
    role->SetLastPower();
    const bool isInLineUp = std::ranges::any_of(HubState::ToPlayRoleID,
                                                [&](int hero) { return FindRoleInRolelist(hero) == role; });
    InventoryEvents::powerChanged(isInLineUp ? nullptr : role.get());
}

void RoleDataManager::SkinQualityUp(HeroData &role, int index)
{
    if (const Hero form = hasForms(role) ? FindSkinInfo(skinIdAt(role, index)) : nullptr) {
        form->Quality = std::min(form->Quality + 1, 6);
        if (form->RoleID == role.RoleID) // or else the form that is worn would get the star too
            role.Quality = form->Quality;
        MDebug::LogError(toText(form->Quality) + ':' + toText(role.Quality));
        SaveDatas::Instance().SaveSkinInfo();
    }
    showGrowth(role);
    addSkinSkill(role, index);
    if (role.isOwn) // forms can be fused before the hero is
        SaveDatas::Instance().SaveRole(role);
}

// --- Changing skins

void RoleDataManager::changeAttribute(HeroData &skin, const HeroData &role, int index)
{
    MDebug::LogError(toText(skin.RoleID) + "==" + toText(role.RoleID));
    const Hero form = hasForms(role) ? FindSkinInfo(skin.RoleID) : nullptr;
    const HeroData &grown = form ? *form : role;
    skin.Level = grown.Level;
    skin.Quality = grown.Quality;
    skin.RoleExp = grown.RoleExp;
    skin.breakExp = grown.breakExp;
    const FightAttribute stats = getRoleAttribute(skin, skin.Level, skin.Quality);
    for (const auto &column : statColumns<HeroData>)
        skin.*column.value = stats.*column.stat;
    setMainStats(skin, stats,
                 1 + SkinDataManager::Instance().getSkinFulllAttributeBonus(skinIdAt(role, index)));

    // The same slots, not copies: whoever still holds the hero in its old skin puts gear on both.
    skin.equipments = role.equipments;
    skin.rune = role.rune;
    skin.zecter = role.zecter;
    skin.tiesLevel = role.tiesLevel;

    for (size_t slot = 0; slot < SkillSlot::shown; ++slot) {
        const auto known = role.ownSkills[slot];
        skin.ownSkills[slot] = known ? SkillDataManager::CreateSkill(skillOfSlot(skin, slot)) : nullptr;
        if (skin.ownSkills[slot])
            skin.ownSkills[slot]->Level = known->Level;
    }
    if (form) // it may have got its stars before the hero was there
        addSkill(skin);
    skin.ownSkills[SkillSlot::zecter] =
        role.ownSkills[SkillSlot::zecter]; // none, too: the skin may have been worn before
}

Hero RoleDataManager::PreviewSkin(const HeroData &role, int index)
{
    const Hero skin = FindSkin(skinIdAt(role, index));
    // What the hero wears already is the hero itself, which a preview must not set back.
    if (skin->RoleID && skin != FindRoleInRolelist(*skin))
        changeAttribute(*skin, role, index);
    return skin;
}

void RoleDataManager::ChangeSkin(const HeroData &shown, int index)
{
    MDebug::Log(index);
    const Hero skin = FindSkin(skinIdAt(shown, index));
    const auto place =
        std::ranges::find(roleList, baseIdOf(shown), [](const Hero &role) { return baseIdOf(*role); });
    if (!skin->isOwn || place == roleList.end() || !(*place)->isOwn)
        return;
    const Hero role = *place; // windows hand over a preview, which may lag behind
    changeAttribute(*skin, *role, index);
    skin->cards = role->cards;
    skin->skinEquipmentDic = role->skinEquipmentDic;
    skin->currentPower = role->currentPower; // not that of the day when the skin was taken off
    *place = skin;
    save(*skin);
}

// --- The bonus

int SkinDataManager::getSkinLevel(int skinId) const
{
    const Hero skin = RoleDataManager::Instance().FindLevelSkin(skinId);
    return skin ? skin->SkinLevel : 0;
}

int SkinDataManager::getSkinRarity(int skinId)
{
    const auto row = RoleDataManager::FindRoleNotClone(skinId);
    return row ? row->SkinRarity : 0;
}

std::shared_ptr<const SkinLevelData> SkinDataManager::FindSkin(int skinId, int level)
{
    const int rarity = getSkinRarity(skinId);
    for (const auto &row : DataManager::SkinLevel)
        if (row->Rarity == rarity && row->LV == level)
            return row;
    MDebug::LogError("返回为空");
    return nullptr;
}

static float toThousandths(float value)
{
    return toFloat(fixedText(value, 3)).value_or(0);
}

float SkinDataManager::getSkinValue(int skinId, int level)
{
    const auto row = FindSkin(skinId, level);
    return row ? toThousandths(float(row->Value) / 10000) : 0;
}

float SkinDataManager::getSkinRarityValue(int skinId) const
{
    const float byRarity[] = {ordinary, ordinary, excellence, epic, legend};
    const int rarity = getSkinRarity(skinId);
    return rarity >= 0 && rarity <= 4 ? byRarity[rarity] : ordinary;
}

float SkinDataManager::getSkinFulllAttributeBonus(int skinId) const
{
    return getSkinFullAttributeBonusWithLevel(skinId, getSkinLevel(skinId));
}

float SkinDataManager::getSkinFullAttributeBonusWithLevel(int skinId, int level) const
{
    return toThousandths(getSkinValue(skinId, level) + getSkinRarityValue(skinId));
}
