/*
 * Runs the windows in which a hero gains new forms and fights for the material they cost. The main
 * window hands a form to the compound window through KavRoCompoundArgs; that window plays an
 * animation, whose end calls back CloseAnim, and only there is the form made. The level window
 * keeps its choice in the shared selectId, which the entry window reads for the reward and the
 * tries. Drawing is kept apart from opening where items, a new day or a changed team can alter
 * what is shown.
 */
#include "ui/legends/kavro_windows.h"
#include "data/clock/time_data_manager.h"
#include "data/save/tutorial_record.h"
#include "data/stages/map_data_manager.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/maps.h"
#include "data/tables/rows/skills.h"
#include "economy/stamina/energys_manager.h"
#include "engine/core/resources.h"
#include "engine/ui/gold_button.h"
#include "engine/world/animator.h"
#include "framework/widgets/audio_manager.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/skills.h"
#include "inventory/heroes/skins.h"
#include "inventory/window_pages.h"
#include "ui/heroes/hero_views.h"
#include "ui/kit/kit.h"
#include "ui/legends/legend_views.h"
#include "ui/modes/mode_fight.h"
#include "ui/stages/entry_views.h"
#include "ui/stages/hero_picker.h"
#include "windows/ui_manager_base.h"

// In WINDOW the second name is the one ShowPanel is called with, and it may differ from the class,
// as KavRoLevelSelect does from KavRoLevelSelectManager.
COMPONENT(KavRoCompoundAnimManager)
COMPONENT(KavRoLevelInfo)
WINDOW(KavRoMainPanelManager, KavRoMainPanel)
WINDOW(KavRoCompoundManager, KavRoCompoundPanel)
WINDOW(KavRoLevelSelectManager, KavRoLevelSelect)
WINDOW(KavRoEnterLevelPanel, KavRoEnterLevelPanel)

static constexpr int pyrelleOfLevel[KavRoTries::levels] = {20, 100, 300, 600, 1000};

// --- The main window

void KavRoMainPanelManager::_OnEnable()
{
    const int quality = kavroQuality();
    // A negative finestForm means that there is no form yet, so the plain hero stands there.
    showOnStand(*stand, finestForm() < 0 ? hero : skinOf(finestForm()));
    // The scale has one star more than there are forms: with five forms it is 6, the same as form
    // + 2 gives for the last of them below.
    stars->show(quality, count + 1);
    redPoint->setActive(quality == 0);
    challengeMask->setActive(quality == 0);
    setReady(*Challenge, quality > 0);
    forms->fill<ItemCell>(count, [=](ItemCell &cell, int form) {
        const HeroData &skin = *DataManager::Roles.at(skinOf(form));
        cell.show({skin.RoleIcon, skin.LBackIcon(), form + 2, form + 2});
        cell.setTicked(IsHaveCurrSkin(form));
        cell.setLocked(form >= quality);
        cell.setChosen(canWake(form));
        // The frame says that the form can be woken, the dot that its materials are there as well.
        cell.setDot(canWake(form) && IsMaterialEnough(form));
        cell.object().find("Follows")->setActive(form > 0); // one life leads to the next
    });
    // Called at every opening; its own checks make it act only once.
    BtnOfTeach();
}

void KavRoMainPanelManager::BtnOfTeach()
{
    // At quality 0 nothing is recorded, so the lesson waits for the first opening with a higher
    // quality. The record is written before the lesson is asked for, so a later opening does not
    // ask again.
    if (TutorialRecord::IsCompleteTutorial(SAVE_TEACH) || !kavroQuality())
        return;
    TutorialRecord::SetTutorial(SAVE_TEACH, 1);
    HubServices::tutorialWanted("teachKavro");
}

void KavRoMainPanelManager::BtnOfKavroOrigin()
{
    VipPrivilegePage::OnShow(1);
    ShowPanel(PanelName::VipPrivilegeShow_Window);
}

void KavRoMainPanelManager::BtnOfDrakBlade()
{
    if (!kavroQuality())
        return toast("vmpr_96");
    // WSweepPanel serves several modes, so the mode has to be set before it opens.
    EntryState::tollType = EntryMode::Narvok;
    ShowPanel(PanelName::WSweepPanel);
}

void KavRoMainPanelManager::BtnOfChallenge()
{
    kavroQuality() ? ShowPanel(PanelName::KavRoLevelSelect) : BtnOfKavRoCompoundTips();
}

void KavRoMainPanelManager::BtnOfToKavRoCompound(int form)
{
    // Quality counts the unlocked forms: at 2, forms 0 and 1 open their page, while form 2 and
    // those above only bring the tip.
    if (form >= kavroQuality())
        return BtnOfKavRoCompoundTips();
    // The form must be stored first, since the page reads kavroCompoundId as soon as it is
    // enabled.
    KavRoCompoundArgs::OnShow(form);
    ShowPanel(PanelName::KavRoCompoundPanel);
}

void KavRoMainPanelManager::BtnOfKavRoCompoundTips()
{
    toast("kqe_297");
}

// --- A form

void KavRoCompoundManager::_OnEnable()
{
    // The index may come from another form with more skills, so the telling starts again at the
    // first.
    toldSkill = 0;
    modelLParent->show(HubDisplays::GetSRoleModel(recipeOf(kavroCompoundId).modelName[0]));
    modelRParent->show(HubDisplays::GetSRoleModel(recipeOf(kavroCompoundId).modelName[1]));
    showOnStand(*stand, skinOf(kavroCompoundId));
    // Only the needs and buttons depend on the bag, so the two lenders and the new form on their
    // stands are not drawn again.
    whileShown(ItemsManager::onAddItems, [this] { RefreshUI(); });
    RefreshUI();
}

void KavRoCompoundManager::RefreshUI()
{
    const HeroData &skin = *DataManager::Roles.at(skinOf(kavroCompoundId));
    formName->set(skin.LBackIcon());
    showNeeds(*materials, priceOf(kavroCompoundId));
    notGetParent->setActive(!IsHaveCurrSkin(kavroCompoundId));
    gotParent->setActive(IsHaveCurrSkin(kavroCompoundId));
    setReady(*Compound, canWake(kavroCompoundId) && IsMaterialEnough(kavroCompoundId));

    auto known = HeroSkills::getRoleSkills(skin);
    // The cells dereference each skill, so empty places must go first. Only the local copy
    // shrinks, and toldSkill counts within this shortened list.
    std::erase(known, nullptr);
    skills->fill<ItemCell>(known, [this](ItemCell &cell, const auto &skill, int index) {
        cell.show({skill->Icon, skill->LName(), 1});
        cell.setChosen(index == toldSkill);
        if (index == toldSkill)
            SkillDec->set(text("kavro_skill", skill->LName(), skill->LDescribe()));
    });
}

void KavRoCompoundManager::PointDownShowSkillInfo(int index)
{
    toldSkill = index;
    RefreshUI();
}

void KavRoCompoundManager::BtnOfCompound()
{
    // The same two conditions that make the button ready are tested again, to choose the answer: a
    // form that cannot be woken gets the main window's tip, and one that merely lacks materials
    // gets another.
    if (!canWake(kavroCompoundId) || !IsMaterialEnough(kavroCompoundId))
        return toast(canWake(kavroCompoundId) ? "rvo_260" : "kqe_297");
    AudioManager::Instance().StopSecondBGM();
    AudioManager::Instance().StopBGM(); // until the next window brings its own
    // Forms count from 0 but the animation panels from 1: form 0 loads KavRo3dPanel1. It is placed
    // below animatorPanelParent, and so below this window, which OnAnimaEnd relies on.
    const auto kavroAnimatorPanel =
        Resources::make("legends/KavRo3dPanel" + toText(kavroCompoundId + 1), animatorPanelParent.get());
    kavroAnimatorPanel->get<KavRoCompoundAnimManager>()->play(kavroCompoundId);
}

// Only now is the form paid for: who has left before keeps the materials.
void KavRoCompoundManager::CloseAnim()
{
    // If the form is not made, no hero is presented and this window stays open.
    if (!compound(kavroCompoundId))
        return;
    const auto kavro = HeroRoster::Instance().FindRoleInRolelist(hero);
    presentHero(HeroSkins::PreviewSkin(*kavro, kavroCompoundId + 1), PanelName::KavRoMainPanel);
    // Comes last, because it removes the window whose method is still running; the hero's window
    // already knows that KavRoMainPanel follows.
    UIManagerBase::Instances->DeletePanel(PanelName::KavRoCompoundPanel);
}

void KavRoCompoundManager::BtnOfAddDebris()
{
    if (HubState::AllowTestButton)
        for (const ItemAmount &material : priceOf(kavroCompoundId))
            Grants::AddAllData(material.item, material.count);
}

void KavRoCompoundAnimManager::play(int form)
{
    const KavRoForms::Recipe &recipe = KavRoForms::recipeOf(form);
    leftHero->show(HubDisplays::GetSRoleModel(recipe.modelName[0]));
    rightHero->show(HubDisplays::GetSRoleModel(recipe.modelName[1]));
    showOnStand(*newForm, KavRoForms::skinOf(form));
    formName->set(DataManager::Roles.at(KavRoForms::skinOf(form))->LBackIcon());
    for (const Ref<Image> &image : signs)
        image->setSprite(sign);
    // Started last, when the stands, the name and the signs are already those of this form. The
    // two debris ids only supply the icons that fly together.
    get<FusionShow>()->play(recipe.debrisId[0], recipe.debrisId[1]);
}

void KavRoCompoundAnimManager::OpenRingAnima()
{
    get<FusionShow>()->left->hide();
    get<FusionShow>()->right->hide();
    ringAnima->object().setActive(true);
    ringAnima->play("Open");
}

void KavRoCompoundAnimManager::OnAnimaEnd()
{
    // The animation is put away before CloseAnim, which may open the hero's window. The manager is
    // found by climbing the parents, so this object must stay below it.
    object().setActive(false);
    object().getAbove<KavRoCompoundManager>()->CloseAnim();
}

// --- The levels

void KavRoLevelSelectManager::_OnEnable()
{
    whileShown(TimeDataManager::newDay, [this] { refresh(); });
    refresh();
}

void KavRoLevelSelectManager::refresh()
{
    levelInfo->fill<KavRoLevelInfo>(levels, [](KavRoLevelInfo &tile, int level) {
        const auto map = MapDataManager::getMapData(mapBeginId + level);
        // With ChangeQualityToTimes at 3, levels 0 to 2 are open and show their tries; level 3 is
        // locked and shows the text for level 4, as players count from 1.
        const bool isOpen = level < ChangeQualityToTimes();
        moveView(*tile.object().find("Stage"), level);
        showOnStand(*tile.boss, map->BossID.at(0));
        // The boss may have no row among the heroes; the map's name then takes the place of his.
        const auto boss = DataManager::Roles.find(map->BossID.at(0));
        tile.level->set(level + 1);
        tile.foe->set(boss ? boss->LRoleName() : map->LMapName());
        tile.output->showWords('+' + toText(pyrelleOfLevel[level]),
                               HubDisplays::GetSprite(KavRoForms::pyrelle));
        tile.remainNum->set(isOpen ? text("legend_tries", triesLeft(level)) : text("kavro_opens", level + 1));
        tile.lockImage->setActive(!isOpen);
        lift(tile.object(), level == selectId);
    });
}

void KavRoLevelSelectManager::BtnOfSelect(int level)
{
    // Tested before selectId changes, so a press cannot select a closed level.
    if (level >= ChangeQualityToTimes())
        return toast("rvo_272");
    // The exchange stores the new level and returns the old one. With selectId 1, a press on 3
    // gets 1 back and only redraws; the next press on 3 gets 3 back and goes on to the tries.
    // BtnOfEnter passes selectId itself and so goes straight on.
    if (std::exchange(selectId, level) != level)
        return refresh();
    if (triesLeft(level) < 1)
        return toast("rvo_273");
    ShowPanel(PanelName::KavRoEnterLevelPanel);
}

void KavRoEnterLevelPanel::_OnEnable()
{
    // Each opening starts with an empty team, whatever was picked for an earlier level.
    beselectRoleList.clear();
    whileShown(picker->changed,
               [this](const ModeTeam::Team &team) { beselectRoleList.set(team), refresh(); });
    whileShown(TimeDataManager::newDay, [this] { refresh(); });
    refresh();
}

void KavRoEnterLevelPanel::refresh()
{
    const auto mapData = MapDataManager::getMapData(mapId());
    levelName->set(mapData->LMapName());
    showOnStand(*foe, mapData->BossID.at(0));
    std::vector<ItemAmount> finds = findsOf(*mapData);
    std::erase_if(finds, [](ItemAmount find) { return int(find.item) == KavRoForms::pyrelle; }); // told above
    showFinds(*dropItems, finds);
    // selectId serves as an index from 0 here: the third level, 2, gives +300.
    output->showWords('+' + toText(pyrelleOfLevel[KavRoTries::selectId]),
                      HubDisplays::GetSprite(KavRoForms::pyrelle));
    price->show(Currencies::Energy, stamina);
    remainNum->set(text("legend_tries", KavRoTries::triesLeft(KavRoTries::selectId)));
    picker->show(beselectRoleList.heroes(), freshHeroes());
    // Follows picker->show, so that without tries this is the last word on the button, whoever is
    // picked.
    if (KavRoTries::triesLeft(KavRoTries::selectId) < 1)
        setReady(*picker->sure, false);
    const ModeTeam::Team team = beselectRoleList.heroes();
    const bool isStrong = showPowers(team, mapData->power, *teamPower, *advised);
    // Short only when the team is too weak and still has an empty place. Three heroes who are too
    // weak count as Enough, since nobody can be added.
    Start->means = isStrong || !std::ranges::count(team, nullptr) ? GoldButton::Enough : GoldButton::Short;
}

void KavRoEnterLevelPanel::BtnOfFight()
{
    if (KavRoTries::triesLeft(KavRoTries::selectId) < 1) // the last win has led back here
        return toast("rvo_273");
    Heroes team = beselectRoleList.heroes();
    // Empty places are dropped from this list alone, so that a team without heroes can be told by
    // empty().
    std::erase(team, nullptr);
    if (team.empty())
        return toast("rvo_275");
    // The picked team is cleared only on the way into the fight; `team` is a list of its own and
    // still holds the heroes then. When the energy is refused, the other callback just shows a
    // toast and the choice stays.
    const auto enter = [&] {
        beselectRoleList.clear(); // a second press pays nothing
        enterModeFight(RewardMode::Kavro, mapId(), team);
    };
    EnergysManager::Instance().UseEnergys(stamina, enter, [] { toast("pyt_55"); });
}
