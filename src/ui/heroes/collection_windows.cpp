/*
 * Fills the collection of heroes and the page of a single one. A tab filters roleList into
 * newList, and a click on a portrait puts the hero at that place into HeroShowArgs and opens the
 * page. The page's arrows walk through the same static newList, so the tab's filter and order
 * carry over to it. There ClickShowSkin keeps the form on view in CurSkin, which the skill demo
 * and the way to the hero rely on, and leaves it in SkinMallPage as well.
 */
#include "ui/heroes/collection_windows.h"
#include "data/tables/rows/heroes.h"
#include "framework/text/my_extend_script.h"
#include "inventory/gear_pages.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "inventory/heroes/skill_data_manager.h"
#include "inventory/heroes/skills.h"
#include "inventory/heroes/skins.h"
#include "shell/hub/displays.h"
#include "shell/hub/scene_changes.h"
#include "shell/main_menu/start_pop_ups.h"
#include "ui/heroes/hero_views.h"
#include "ui/kit/kit.h"
#include "windows/page_jumps.h"

WINDOW(HerosMapPanel, HerosMapPanel)
WINDOW(HeroShowManager, HeroShowPanel)

// --- The collection

void HerosMapPanel::Refresh()
{
    roleList = HeroRoster::Instance().getShowRoleList();
    gathered->show(std::ranges::count(roleList, true, &HeroData::isOwn), std::ssize(roleList));
    // The flag is read and cleared in one step, so a pending update leads back to the full list
    // once. Otherwise the tab chosen last is kept.
    BtnSelectPanel(std::exchange(IsNeedUpdate, false) ? allTab : tab);
}

void HerosMapPanel::BtnSelectPanel(int chosen)
{
    tab = chosen;
    // allTab is 4 but its button is the first, so the others move up by one: ownedTab 0 becomes
    // button 1, and attack type 3 becomes button 4.
    tabs->choose(tab == allTab ? 0 : tab + 1); // "All" stands first
    const auto kind = tab == ownedTab ? AttributeEnum::RoleIsOwn : AttributeEnum::RoleAttackType;
    // For the tabs between, the tab number is itself the attack type to filter by, so renumbering
    // the tabs would change what they show.
    newList = tab == allTab ? roleList : *HeroRoster::ScreenShowRole(roleList, kind, tab);
    MapHeroInfo->fill<Object>(newList, [](Object &place, const auto &hero) {
        const int id = hero->RoleID;
        const Ref<ItemCell> cell = place.getBelow<ItemCell>(true);
        cell->show(id);
        cell->icon->setMaterial(hero->isOwn ? "" : "grey");
        cell->setTag(id == 5010 ? text("hero_new_skin") : id == 5061 || id == 5062 ? text("hero_new") : "");
    });
    MapHeroInfo->flyIn();
    // An empty tab gives a null model and an empty name, so the first element is read only when
    // there is one.
    foremost->show(newList.empty() ? nullptr : HubDisplays::GetRoleModel(newList[0]->RoleModel));
    foremostName->set(newList.empty() ? "" : newList[0]->LRoleName());
}

void HerosMapPanel::BtnOfClickIcon(int index)
{
    // The index counts within newList, from which the cells were filled in the same order.
    // Refilling the list without the cells would open the wrong hero.
    HeroShowArgs::role = newList.at(size_t(index));
    ShowPanel(PanelName::HeroShowPanel);
}

// --- One hero

void HeroShowManager::ClickShowSkin(int index)
{
    HeroRoster &heroes = HeroRoster::Instance();
    // Ownership is read from the roster's entry and not from role. A hero the roster doesn't find
    // leaves the page as it was.
    const auto hero = role ? heroes.FindRoleInRolelist(role->RoleID) : nullptr;
    if (!hero)
        return;
    const auto isOwned = [&](int form) {
        // Form 0 is the hero itself and counts as owned with the hero; the other forms are skins,
        // each with its own flag.
        return form == 0 ? hero->isOwn : HeroSkins::FindSkin(role->skins[size_t(form)])->isOwn;
    };
    HeroShowUIList->fill<ItemCell>(role->skins, [&](ItemCell &cell, int id, int form) {
        const auto skin = HeroSkins::FindSkin(id);
        cell.show({skin->RoleIcon, skin->LBackIcon(), skin->SkinRarity + 1});
        cell.setChosen(form == index);
    });
    // The member CurSkin holds the data of the form, while SkinMallPage::CurSkin holds its index.
    // The member has to be set before showForm reads it.
    SkinMallPage::ShowSkinRole = CurSkin = HeroSkins::PreviewSkin(*hero, index);
    SkinMallPage::CurSkin = index;
    showForm(*CurSkin);
    CurSkinIsHave->set(text(isOwned(index) ? "rvo_192" : "rvo_193"));
    CurSkinIsHave->setColor(isOwned(index) ? Theme::Good : Theme::DimText);
    // With a single entry there is only the hero's own form, so there is no skin to buy.
    BtnBuySkin->setActive(role->skins.size() != 1);
}

void HeroShowManager::showForm(const HeroData &form)
{
    static constexpr const char *attackTypes[] = {"rvo_217", "rvo_214", "rvo_215", "rvo_216"};
    showFigure(*ModelInfo, form);
    RoleName->set(role->LRoleName());
    // The form's caption comes from LBackIcon, while RoleName keeps the name of the hero whichever
    // form is chosen.
    Name->set(form.LBackIcon());
    SkinQyality->set(skinRarityText(form.RoleID));
    Level->set(text("kqe_1") + toText(form.Level));
    Star->show(form.Quality, 6);
    Tag->setSprite(HubDisplays::Tags[form.AttackType]);
    if (size_t(form.AttackType) < std::size(attackTypes))
        MaxPower->set(text(attackTypes[form.AttackType]));
    Race->set(HeroRows::GetRaceName(form.Species));
    GetDiffcultValue->set(HubDisplays::GetRoleQuality(form.Rarity));
    Describ->set(form.LDescribe());

    auto skills = HeroSkills::getRoleSkills(form);
    // The swap goes by fixed places and therefore comes before the empty ones are erased, which
    // would shift them. It needs a list of at least six.
    std::swap(skills[3], skills[5]); // the passive one comes last
    std::erase(skills, nullptr);
    Skills->fill<ItemCell>(skills, [](ItemCell &cell, const auto &skill) {
        cell.show({skill->Icon, skill->LName(), 1});
    });
    firstSkill->set(!skills.empty()
                        ? formatted("<color=#FFD86B>{0}</color>  {1}",
                                    {skills[0]->LName(), SkillDataManager::getSkillDescribe(*skills[0])})
                        : "");
}

void HeroShowManager::ClickCangerRole(Object *button)
{
    const auto &saveRoleList = HerosMapPanel::newList;
    const int count = int(saveRoleList.size()), CurIndex = MyExtendScript::IndexOf(saveRoleList, role);
    if (CurIndex < 0)
        return;
    // Going left adds count - 1 instead of subtracting 1, so the sum never turns negative. Of 5
    // heroes, left from 0 gives 4 % 5 = 4, and right from 4 gives 5 % 5 = 0.
    role = saveRoleList[size_t((CurIndex + (button->name() == "BtnRight" ? 1 : count - 1)) % count)];
    // Back to form 0, because a form's index means nothing for another hero.
    ClickShowSkin(0);
}

void HeroShowManager::BtnOfShowGetWay()
{
    using enum PanelName;
    constexpr int forlan = 5040, lastForm = 5140;
    if (!role)
        return;
    // The choice goes by the base ID. Three heroes have windows of their own, 5038 to 5043 go on
    // to the fusion below, and the rest get the list of fragment sources.
    const int id = baseIdOf(*role);
    if (id == 5025)
        return ShowPanel(KavRoMainPanel);
    if (id == 5036)
        return role->isOwn ? ShowPanel(TamsivarMainPanel) : StartPopUp<ActivityTamsivar_Window>::openAlone();
    if (id == 5050)
        return ShowPanel(role->isOwn ? PellanMainPanel : ActivityPellan_Window);
    if (id < 5038 || id > 5043) {
        HerosDebrisArgs::role = role;
        return ShowPanel(HerosDebris_Window);
    }

    // Forlan, and those who are fused with him.
    if (!HeroRoster::Instance().IsOwnRole(forlan))
        return StartPopUp<ActivityForlan_Window>::openAlone();
    // Here the form on view decides, not the hero: the last form leads to its gift instead of the
    // fusion.
    if (CurSkin->RoleID == lastForm)
        return ShowPanel(ForlanFinalGiftPanel);
    ForlanFuseArgs::OnShow(id);
    ShowPanel(ForlanFusePanel);
}

void HeroShowManager::BtnOfShowSKill()
{
    if (!CurSkin)
        return;
    SendPageJumpManager::SendPageJump("试玩场景");
    SceneChanges::EnterSkillShow(*CurSkin);
}

void HeroShowManager::BtnOfShowSKillScene()
{
    // The form on view is already in SkinMallPage through ClickShowSkin, so only the origin is
    // added here.
    SkinMallPage::IsFromHeroShowPanel = true;
    ShowPanel(PanelName::SkinMallPanel);
}
