/*
 * Each skin is a full HeroData record, and changing skins moves the hero's progress onto that
 * record and puts it in the hero's place in the roster. Three roster lists are used: skinList for
 * owning and wearing, skinLevelList for levels, and SkinInfoLsit for the progress of forms. A
 * value set in one list has to be carried to another by hand, as keepForm and changeAttribute do.
 * Purchases and upgrades are saved at once, while a preview changes a record without saving.
 * SkinDataManager turns level and rarity into the bonus that changeAttribute applies to the main
 * stats.
 */
#include "inventory/heroes/skins.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "engine/text/numbers.h"
#include "framework/core/m_debug.h"
#include "inventory/hero_lists.h"
#include "inventory/heroes/growth.h"
#include "inventory/heroes/power_news.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "inventory/heroes/skill_data_manager.h"
#include "inventory/heroes/skills.h"
#include "inventory/heroes/skin_data_manager.h"
#include "inventory/save_datas.h"
#include "inventory/stats.h"

COMPONENT(SkinDataManager)

using Hero = HeroRows::Hero;
using Heroes = HeroRoster::Heroes;

static Hero found(const Heroes &skins, int id)
{
    const auto skin = std::ranges::find(skins, id, &HeroData::RoleID);
    // The pointer is the list's own, so whoever changes the record changes the roster.
    return skin == skins.end() ? nullptr : *skin;
}

static int skinIdAt(const HeroData &hero, int index)
{
    // An index outside the list, such as the -1 of a failed search, becomes id 0.
    return index >= 0 && size_t(index) < hero.skins.size() ? hero.skins[size_t(index)] : 0;
}

Hero HeroSkins::FindSkin(int id)
{
    const Hero skin = found(HeroRoster::Instance().skinList, id);
    // An unknown id gives an empty record instead of null, so callers can read it without a test.
    // It belongs to no list, so anything written to it is lost.
    return skin ? skin : std::make_shared<HeroData>();
}

Hero HeroSkins::FindLevelSkin(int id)
{
    const Hero skin = found(HeroRoster::Instance().skinLevelList, id);
    if (!skin)
        MDebug::LogError("cound not Find!!!" + toText(id));
    // Null is possible here, unlike with FindSkin, so callers have to test.
    return skin;
}

Hero HeroSkins::FindSkinInfo(int id)
{
    const Hero form = found(HeroRoster::Instance().SkinInfoLsit, id);
    if (!form)
        MDebug::LogError("cound not Find!!!");
    return form;
}

Heroes HeroSkins::GetSkinByType(int rarity)
{
    Heroes skins;
    for (const Hero &skin : HeroRoster::Instance().skinList)
        if (skin->SkinRarity == rarity)
            skins.push_back(skin);
    return skins;
}

bool HeroSkins::IsSpecialSkin(int skinId)
{
    return HeroLists::specialSkin.contains(skinId);
}

std::vector<int> HeroSkins::GetNoBuySkinList(const HeroData &hero)
{
    std::vector<int> skins;
    // Starts at 1 because place 0 is the hero's first look, which is not bought.
    for (size_t i = 1; i < hero.skins.size(); ++i)
        if (!FindSkin(hero.skins[i])->isOwn && !IsSpecialSkin(hero.skins[i]))
            skins.push_back(hero.skins[i]);
    return skins;
}

void HeroSkins::keepForm(const HeroData &hero)
{
    const Hero form = FindSkinInfo(hero.RoleID);
    if (!form)
        return;
    // changeAttribute reads these four values back when the form is put on again. Without this
    // copy, a hero that has grown would return to the form's older progress.
    form->Level = hero.Level;
    form->RoleExp = hero.RoleExp;
    form->breakExp = hero.breakExp;
    form->Quality = hero.Quality;
    SaveDatas::Instance().SaveSkinInfo();
}

// --- Winning and raising skins

Hero HeroSkins::BuySkin(const HeroData &hero, int index)
{
    const Hero skin = FindSkin(skinIdAt(hero, index));
    if (skin->isOwn) // a form that the player has already keeps what it has reached
        return skin;
    skin->isOwn = true;
    SaveDatas::Instance().SaveSkinList();
    // Gives the new form its starting progress from the skin's record, which is looked up by the
    // skin's id and not by that of the hero who buys.
    if (hasForms(hero))
        keepForm(*skin);
    return skin;
}

Hero HeroSkins::BuySkin(int id)
{
    const Hero skin = FindSkin(id);
    // Null tells the caller that the skin was owned already; the other BuySkin returns the record
    // in that case.
    if (skin->isOwn)
        return nullptr;
    skin->isOwn = true;
    skin->Level = skin->Quality = 1;
    skin->RoleExp = skin->breakExp = 0;
    SaveDatas::Instance().SaveSkinList();
    return skin;
}

void HeroSkins::UpgradeSkin(int id, int level)
{
    const Hero skin = FindLevelSkin(id);
    if (!skin)
        return;
    // -1 means one level more, and any other number is set as it is. No upper limit is applied
    // here, so the caller must keep to it.
    skin->SkinLevel = level == -1 ? skin->SkinLevel + 1 : level;
    SaveDatas::Instance().SaveSkinLeveList();

    const Hero hero = HeroRoster::Instance().FindRoleInRolelist(id);
    // The lookup may find the hero in another skin. Then the raised skin adds nothing to its
    // present stats, and there is no new power to show.
    if (!hero || hero->RoleID != id)
        return;
    HeroGrowth::showGrowth(*hero);
    hero->SetLastPower();
    PowerNews::ShowPower(hero.get());
}

void HeroSkins::SkinQualityUp(HeroData &hero, int index)
{
    if (const Hero form = hasForms(hero) ? FindSkinInfo(skinIdAt(hero, index)) : nullptr) {
        // A form's quality stops at 6. For a hero without forms this block is skipped, and the
        // hero's quality stays as the caller set it.
        form->Quality = std::min(form->Quality + 1, 6);
        if (form->RoleID == hero.RoleID) // or else the form that is worn would get the star too
            hero.Quality = form->Quality;
        MDebug::LogError(toText(form->Quality) + ':' + toText(hero.Quality));
        SaveDatas::Instance().SaveSkinInfo();
    }
    HeroGrowth::showGrowth(hero);
    // Has to follow the rise, because slots open by the form's new quality: going from 2 to 3
    // fills slot 2.
    addSkinSkill(hero, index);
    if (hero.isOwn) // forms can be fused before the hero is
        SaveDatas::Instance().SaveRole(hero);
}

// --- Changing skins

void HeroSkins::changeAttribute(HeroData &skin, const HeroData &hero, int index)
{
    MDebug::LogError(toText(skin.RoleID) + "==" + toText(hero.RoleID));
    const Hero form = hasForms(hero) ? FindSkinInfo(skin.RoleID) : nullptr;
    // A form brings its own progress, while an ordinary skin takes over that of the hero.
    const HeroData &grown = form ? *form : hero;
    skin.Level = grown.Level;
    skin.Quality = grown.Quality;
    skin.RoleExp = grown.RoleExp;
    skin.breakExp = grown.breakExp;
    // Computed from the skin's record, so level and quality must have been set on it before.
    const FightAttribute stats = HeroGrowth::getRoleAttribute(skin, skin.Level, skin.Quality);
    for (const auto &column : statColumns<HeroData>)
        skin.*column.value = stats.*column.stat;
    // Comes after the loop, which writes the plain values and would undo the bonus. A bonus of
    // 0.105 makes the factor 1.105.
    setMainStats(skin, stats,
                 1 + SkinDataManager::Instance().getSkinFulllAttributeBonus(skinIdAt(hero, index)));

    // The same slots, not copies: whoever still holds the hero in its old skin puts gear on both.
    skin.equipments = hero.equipments;
    skin.rune = hero.rune;
    skin.zecter = hero.zecter;
    skin.tiesLevel = hero.tiesLevel;

    for (size_t slot = 0; slot < SkillSlot::shown; ++slot) {
        // The skin gets the skill of its own SkillBox at the level the hero had in the same slot:
        // level 4 in slot 1 stays level 4 there. Holding the old skill keeps its level readable
        // even when skin and hero are the same record.
        const auto known = hero.ownSkills[slot];
        skin.ownSkills[slot] =
            known ? SkillDataManager::CreateSkill(HeroSkills::skillOfSlot(skin, slot)) : nullptr;
        if (skin.ownSkills[slot])
            skin.ownSkills[slot]->Level = known->Level;
    }
    if (form) // it may have got its stars before the hero was there
        HeroSkills::addSkill(skin);
    skin.ownSkills[SkillSlot::zecter] =
        hero.ownSkills[SkillSlot::zecter]; // none, too: the skin may have been worn before
}

Hero HeroSkins::PreviewSkin(const HeroData &hero, int index)
{
    // This is the record in skinList itself, so a preview overwrites its stats and skills. An
    // empty record is returned unchanged.
    const Hero skin = FindSkin(skinIdAt(hero, index));
    // What the hero wears already is the hero itself, which a preview must not set back.
    if (skin->RoleID && skin != HeroRoster::Instance().FindRoleInRolelist(*skin))
        changeAttribute(*skin, hero, index);
    return skin;
}

void HeroSkins::ChangeSkin(const HeroData &shown, int index)
{
    MDebug::Log(index);
    const Hero skin = FindSkin(skinIdAt(shown, index));
    HeroRoster &roster = HeroRoster::Instance();
    // Searched by base id, since the hero in the roster may be wearing any of its skins.
    const auto place =
        std::ranges::find(roster.roleList, baseIdOf(shown), [](const Hero &each) { return baseIdOf(*each); });
    if (!skin->isOwn || place == roster.roleList.end() || !(*place)->isOwn)
        return;
    const Hero hero = *place; // windows hand over a preview, which may lag behind
    // The index was resolved in the skins of shown but is used again on the roster's hero for the
    // bonus, so both must list their skins in the same order.
    changeAttribute(*skin, *hero, index);
    // changeAttribute leaves these three out, so without these lines the hero would lose them with
    // the change.
    skin->cards = hero->cards;
    skin->skinEquipmentDic = hero->skinEquipmentDic;
    skin->currentPower = hero->currentPower; // the power that the player was told last
    *place = skin;
    roster.save(*skin);
}

// --- The bonus

int SkinDataManager::getSkinLevel(int skinId) const
{
    const Hero skin = HeroSkins::FindLevelSkin(skinId);
    // A skin without a level record counts as level 0.
    return skin ? skin->SkinLevel : 0;
}

int SkinDataManager::getSkinRarity(int skinId)
{
    const auto row = HeroRows::FindRoleNotClone(skinId);
    return row ? row->SkinRarity : 0;
}

std::shared_ptr<const SkinLevelData> SkinDataManager::FindSkin(int skinId, int level)
{
    const int rarity = getSkinRarity(skinId);
    // The table is keyed by rarity and level, not by skin, so skins of one rarity share their
    // rows.
    for (const auto &row : DataManager::SkinLevel)
        if (row->Rarity == rarity && row->LV == level)
            return row;
    MDebug::LogError("返回为空");
    return nullptr;
}

static float toThousandths(float value)
{
    // Goes through text with three decimals to drop the small errors of float sums: 0.10499999
    // becomes 0.105. Text that cannot be read back gives 0.
    return toFloat(fixedText(value, 3)).value_or(0);
}

float SkinDataManager::getSkinValue(int skinId, int level)
{
    const auto row = FindSkin(skinId, level);
    // The table counts in ten-thousandths, so 250 becomes 0.025. A level without a row adds
    // nothing.
    return row ? toThousandths(float(row->Value) / 10000) : 0;
}

float SkinDataManager::getSkinRarityValue(int skinId) const
{
    // Rarities 0 and 1 share the ordinary value, as does one outside the table. Built on each call
    // because the values are members that can be changed.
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
    // Rounded again because adding two rounded floats can bring new errors: 0.025 for the level
    // and 0.08 for rarity 2 give 0.105.
    return toThousandths(getSkinValue(skinId, level) + getSkinRarityValue(skinId));
}
