/*
 * Shows one skin of one hero at a time and lets the player browse, buy and wear skins. Picking a
 * hero, stepping to a neighbouring skin and wearing one all end in showSkin, which first sets
 * CurSkin and ShowSkinRole and then redraws the hero list, the skin and the buttons from them. The
 * previewed skin supplies looks and values, while ownership is read from the roster's hero, found
 * through heroOfSkin. A purchase redraws the buttons alone.
 */
#include "ui/gear/skins/skin_mail_manager.h"
#include "data/tables/rows/heroes.h"
#include "engine/tween/tween.h"
#include "features/daily/medal/medal_data_manager.h"
#include "framework/widgets/audio_manager.h"
#include "inventory/gear/materials.h"
#include "inventory/hero_lists.h"
#include "inventory/heroes/growth.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "inventory/heroes/skill_data_manager.h"
#include "inventory/heroes/skin_data_manager.h"
#include "inventory/heroes/skin_rules.h"
#include "inventory/heroes/skins.h"
#include "inventory/inventory_events.h"
#include "inventory/support_offer.h"
#include "shell/hub/displays.h"
#include "shell/hub/scene_changes.h"
#include "ui/heroes/hero_args.h"
#include "ui/heroes/hero_views.h"
#include "ui/kit/kit.h"

COMPONENT(SkinSkillRow)
WINDOW(SkinMailManager, SkinMallPanel)

// The heroes that have skins, the player's own first.
static HeroRoster::Heroes SkinRoleDataList()
{
    return *HeroRoster::Instance().ScreenRole(AttributeEnum::RoleSkin, 0);
}

static HeroRows::Hero heroOfSkin(const HeroData &skin)
{
    return HeroRoster::Instance().FindRoleInRolelist(skin);
}

// Searches the same list that fills the hero cells, so the result is also the position of a cell;
// -1 when the hero is not in it.
static int GetRolePosInRoleSkinList(const HeroData &skin)
{
    const auto heroes = SkinRoleDataList();
    const auto place = std::ranges::find(heroes, heroOfSkin(skin));
    return place == heroes.end() ? -1 : int(place - heroes.begin());
}

void SkinSkillRow::show(int skillId)
{
    const auto skill = SkillDataManager::CreateSkill(skillId);
    // Without a skill for the id the row keeps what it showed before.
    if (!skill)
        return;
    SkillIcon->setSprite(skill->Icon);
    SkillName->set(skill->LName());
    SkillType->set(HubDisplays::ShowSkillType(skill->SkillType));
    AttackType->setSprite(HubDisplays::SpriteOfAttackType[skill->AttackType]);
    // Only types 0 and 1 have their icon shown; any other value hides it.
    AttackType->setVisible(skill->AttackType == 0 || skill->AttackType == 1);
}

void SkinMailManager::_OnEnable()
{
    const int place = ShowSkinRole ? GetRolePosInRoleSkinList(*ShowSkinRole) : -1;
    // A visit from the hero window or the hero show keeps the hero given in ShowSkinRole.
    // Otherwise the list position decides, and max turns the -1 of an unknown hero into 0, the
    // first of the list.
    if (place >= 0 && (IsFromHeroPanel || IsFromHeroShowPanel))
        showSkin(*heroOfSkin(*ShowSkinRole),
                 SkinRules::FindSkinPos(ShowSkinRole.get(), ShowSkinRole->RoleID));
    else
        ClickShowRoleSkin(std::max(place, 0));
    // The flags count for one opening. Left set, they would steer the next visit from elsewhere
    // too.
    IsFromHeroPanel = IsFromHeroShowPanel = false;
    SkinRoleUIList->reveal(place);
    // A mail may bring heroes.
    whileShown(InventoryEvents::heroGrew, [this](auto...) { showSkin(*heroOfSkin(*ShowSkinRole), CurSkin); });
    // The action can be called at a later time, so it holds a Ref and tests it before drawing the
    // buttons.
    if (!MedalDataManager::BonusDataFromAction)
        MedalDataManager::BonusDataFromAction = [self = Ref(*this)] {
            if (self)
                self->ShowBuySkinButton();
        };
}

void SkinMailManager::_OnDisable()
{
    SupportOffer::IsShowDia = false;
    // _OnEnable fills this action only when it is empty, so it has to be emptied here for the next
    // opening to set its own.
    MedalDataManager::BonusDataFromAction = nullptr;
}

// --- What is shown

void SkinMailManager::showSkin(const HeroData &hero, int place)
{
    // Both values must be in place before the redraws: the list marks its chosen hero by
    // ShowSkinRole, and the arrows depend on CurSkin.
    CurSkin = place;
    ShowSkinRole = HeroSkins::PreviewSkin(hero, place);
    UpdateSkinRoleList();
    UpdateRoleSkin(*ShowSkinRole);
    SetBtnActive(*ShowSkinRole);
}

void SkinMailManager::UpdateSkinRoleList()
{
    SkinRoleUIList->fill<ItemCell>(SkinRoleDataList(), [](ItemCell &cell, const HeroRows::Hero &hero) {
        cell.show(hero->RoleID);
        cell.setGrey(!hero->isOwn);
        // The previewed skin may carry another RoleID than its hero, so the two are matched by
        // base id.
        cell.setChosen(baseIdOf(*hero) == baseIdOf(*ShowSkinRole));
    });
}

void SkinMailManager::UpdateRoleSkin(const HeroData &skin)
{
    // With three skins, place 0 offers only Right, place 1 both arrows and place 2 only Left,
    // because 2 + 1 is not below 3.
    Left->setActive(CurSkin > 0);
    Right->setActive(size_t(CurSkin) + 1 < skin.skins.size());
    showFigure(*RoleModel, skin);
    RoleStars->show(skin.Quality);
    AttackTypeIcon->show(skin);
    AttackTypeIcon->stars->hide();
    RoleName->set(skin.LRoleName());
    SkinName->set(skin.LBackIcon());
    SkinQyality->set(skinRarityText(skin.RoleID));
    SkinAbout->set(skin.LDescribe());

    // Computed for the preview's own level and stars. Fractions are cut off, not rounded: 120.9 is
    // shown as 120.
    FightAttribute stats = HeroGrowth::getRoleAttribute(skin, skin.Level, skin.Quality);
    for (float FightAttribute::*stat : FightAttribute::all)
        stats.*stat = std::trunc(stats.*stat);
    attributes->show(stats);
    if (HeroLists::IsHaveSkinBouns(skin.RoleID)) {
        // The bonus is written beside the first four lines only, so their order in the list
        // matters. A bonus of 0.5 reads as 50%.
        constexpr int raisedBySkins = 4;
        const float bonus = SkinDataManager::Instance().getSkinFulllAttributeBonus(skin.RoleID);
        for (int line = 0; line < raisedBySkins; ++line)
            attributes->lines().cell<StatLine>(line).setBonus("+(" + generalText(bonus * 100) + "%)");
    }
    showSkills(skin);
}

// Compares the skin's SkillBox with that of the hero's table row, found by base id, so that only
// skills the skin changes are listed. The row must exist, as it is used without a test.
void SkinMailManager::showSkills(const HeroData &skin)
{
    const std::vector<int> SkinSkillList =
        SkinRules::GetSkinDiffentSkill(HeroRows::FindRoleNotClone(baseIdOf(skin))->SkillBox, skin.SkillBox);
    // The first place never shows the count. At later places it stays visible even at zero, but
    // dimmed.
    SkinEffect->setVisible(CurSkin > 0);
    SkinEffect->set(text("rvo_221") + toText(SkinSkillList.size()));
    SkinEffect->setColor(SkinSkillList.empty() ? Theme::DimText : Theme::Gold);
    SkinSkillUIList->fill<SkinSkillRow>(SkinSkillList, [](SkinSkillRow &row, int id) { row.show(id); });
}

// Turns the single offer from SkinRules into what can be pressed or read. It is safe to repeat:
// each widget is switched on or off anew, so nothing stays from the skin shown before.
void SkinMailManager::SetBtnActive(const HeroData &skin)
{
    using enum SkinRules::SkinOffer;
    constexpr int quillansSkin = 5134;
    const auto hero = heroOfSkin(skin);
    const auto offer = SkinRules::offerOf(skin, *hero);
    HaveEqupmentSkin->setActive(offer == Worn && hero->isOwn);
    // A skin can be at hand while its hero is not owned. Then this note appears, and for Owned the
    // wear button is shown beside it but not ready.
    HaveNotSkin->setActive((offer == Worn || offer == Owned) && !hero->isOwn);
    BtnEqumentSkin->setActive(offer == Owned);
    setReady(*BtnEqumentSkin, hero->isOwn);
    tipForQuillan->setActive(offer == NotForSale && skin.RoleID == quillansSkin);
    notForSale->setActive(offer == NotForSale && skin.RoleID != quillansSkin);

    // The parent is switched, so that whatever surrounds the price goes with it.
    BtnBuySkin->object().parent()->setActive(offer == ForDiamonds);
    btnBuySkinForRanveil->object().parent()->setActive(offer == ForFragments);
    fragments->setVisible(offer == ForFragments);
    if (offer == ForDiamonds)
        BtnBuySkin->show(Currencies::Diamond, SkinRules::GetSkinMoney(skin));
    if (offer == ForFragments) {
        const int held = ItemsManager::Instances().GetItems(skin.SkinDebris),
                  needed = SkinRules::fragmentsOfSkin;
        btnBuySkinForRanveil->show(skin.SkinDebris, needed);
        btnBuySkinForRanveil->setReady(hero->isOwn);
        fragments->set(
            formatted("{0}/ <color={1}>{2}</color>", {needed, held < needed ? "red" : "green", held}));
    }
}

// Also reached through the medal action, at a time this window does not choose, hence the test for
// a skin.
void SkinMailManager::ShowBuySkinButton()
{
    if (ShowSkinRole)
        SetBtnActive(*ShowSkinRole);
}

// --- Looking around

void SkinMailManager::ClickShowRoleSkin(int index)
{
    if (const auto hero = pieceAt(SkinRoleDataList(), index))
        showSkin(*hero, SkinRules::FindSkinPos(hero.get(), hero->RoleID));
}

// The step is relative to CurSkin, and there is no wrapping: beyond either end pieceAt finds
// nothing and the view stays.
void SkinMailManager::ChangeShowRoleSkin(int step)
{
    if (pieceAt(ShowSkinRole->skins, CurSkin + step))
        showSkin(*heroOfSkin(*ShowSkinRole), CurSkin + step);
}

void SkinMailManager::ShowSkinSkill()
{
    IsFromHeroPanel = true; // the way back leads to this very skin
    SceneChanges::EnterSkillShow(*ShowSkinRole, int(PanelName::SkinMallPanel));
}

void SkinMailManager::ClickHideRoleList(Object *arrow)
{
    // Read before the switch, so it tells the old state: a list that was open is hidden and its
    // arrow turns to 90 degrees, otherwise to -90.
    const bool IsDown = RoleShow->isActive();
    RoleShow->setActive(!IsDown);
    Tween::rotateTo(*arrow->find("Icon"), {0, 0, IsDown ? 90.f : -90.f}, 0.2f);
}

// --- Buying and wearing

void SkinMailManager::bought()
{
    // The skin on show stays the same, but its offer has changed.
    ShowBuySkinButton();
    cheer(*RoleModel);
    AudioManager::Instance().PlayButton("treasure");
}

void SkinMailManager::ClickBuySkin()
{
    if (SkinRules::buyForDiamonds(*ShowSkinRole, SupportOffer::forCurrency(Currencies::Diamond)))
        bought();
}

void SkinMailManager::ClickBuySkinForRanveil()
{
    // Ownership is tested before anything is paid.
    if (!heroOfSkin(*ShowSkinRole)->isOwn)
        toast("rtlf_22");
    else if (SkinRules::buyForFragments(*ShowSkinRole, ShowSkinRole->RoleID))
        bought();
}

void SkinMailManager::ClickEqupmentSkin()
{
    if (!heroOfSkin(*ShowSkinRole)->isOwn)
        return toast("rtlf_22");
    // The hero returned by wearSkin also goes to the hero window's arguments, so both windows
    // speak of the same one. The cheer comes after showSkin, which puts up the figure.
    const auto hero = HerosPanelArgs::role = SkinRules::wearSkin(*ShowSkinRole);
    showSkin(*hero, CurSkin);
    cheer(*RoleModel);
}
