/*
 * Previews hero skins and lets the player buy and wear them, with a small row component for each
 * skill a skin changes. The window declares no state of its own beyond its widgets: the skin on
 * show and its place come from the inherited page, which other windows can read and set too.
 * Handlers that change the view go through showSkin, and a purchase through bought.
 */
#pragma once
#include "inventory/gear_pages.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

// A skill that a skin has in place of its hero's.
class SkinSkillRow final : public Component {
public:
    Ref<Image> SkillIcon, AttackType;
    Ref<Text> SkillName, SkillType;
    FIELDS(SkillIcon, AttackType, SkillName, SkillType)

    void show(int skillId);
};

// The showroom: one skin of one hero, to be tried out, bought and worn. Opened by the hero window, the hero
// show and the shops.
class SkinMailManager final : public BasePanel<SkinMailManager>, public SkinMallPage {
public:
    Ref<ModelStand> RoleModel;
    Ref<Stars> RoleStars;
    Ref<ItemCell> AttackTypeIcon;
    Ref<Text> RoleName, SkinName, SkinQyality, SkinAbout, SkinEffect;
    Ref<CellList> SkinRoleUIList, SkinSkillUIList;
    Ref<StatList> attributes;
    Ref<Object> Left, Right, RoleShow, BtnEqumentSkin, HaveEqupmentSkin, HaveNotSkin, tipForQuillan,
        notForSale;
    // One is for diamonds and the other for fragments; SetBtnActive shows at most one of them.
    Ref<Cost> BtnBuySkin, btnBuySkinForRanveil;
    Ref<FactLine> fragments;
    FIELDS(RoleModel, RoleStars, AttackTypeIcon, RoleName, SkinName, SkinQyality, SkinAbout, SkinEffect,
           SkinRoleUIList, attributes, SkinSkillUIList, Left, Right, RoleShow, BtnEqumentSkin,
           HaveEqupmentSkin, HaveNotSkin, tipForQuillan, notForSale, BtnBuySkin, btnBuySkinForRanveil,
           fragments)

    void _OnEnable() override;
    void _OnDisable() override;
    void ShowBuySkinButton();

    // Takes a position in the hero list, whereas the next one takes a distance from the current
    // skin.
    void ClickShowRoleSkin(int index);
    void ChangeShowRoleSkin(int step);
    void ClickBuySkin();
    void ClickBuySkinForRanveil();
    void ClickEqupmentSkin();
    void ShowSkinSkill();
    void ClickHideRoleList(Object *arrow);
    OPERATIONS(ClickShowRoleSkin, ChangeShowRoleSkin, ClickBuySkin, ClickBuySkinForRanveil, ClickEqupmentSkin,
               ShowSkinSkill, ClickHideRoleList)

private:
    // The place counts within the hero's skins, from 0.
    void showSkin(const HeroData &hero, int place);
    void UpdateSkinRoleList();
    void UpdateRoleSkin(const HeroData &skin);
    void showSkills(const HeroData &skin);
    void SetBtnActive(const HeroData &skin);
    // Called only once a purchase has gone through.
    void bought();
};
