/*
 * Lets the player pick a travelling companion, then guides him through the steps of the journey.
 * The first window previews a candidate and, once the choice is accepted, hands the hero to the
 * GetHero window. The second reads the current step in UpdateMissionUI; StartMission hides it and
 * leads to the place or lesson, and CompleteMission claims the reward and loads the next step.
 * Target windows are told what to show through static fields, which have to be set before the
 * jump.
 */
#include "ui/daily/hero_journey_windows.h"
#include "data/save/tutorial_record.h"
#include "data/tables/rows/events.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/skills.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/skill_data_manager.h"
#include "inventory/stages/fight_state.h"
#include "inventory/window_pages.h"
#include "shell/hub/displays.h"
#include "shell/hub/services.h"
#include "ui/daily/jumps.h"
#include "ui/heroes/get_hero_args.h"
#include "ui/heroes/hero_args.h"
#include "ui/kit/kit.h"
#include "ui/main_menu/main_panel_manager.h"
#include "windows/ui_manager_base.h"

WINDOW(HerosJourneyManager, HerosJourneyPanel)
WINDOW(HerosJourneyWindowManger, HerosJourney_Window)

// --- The choice

std::shared_ptr<HeroData> HerosJourneyManager::candidate(int index)
{
    // The index is not checked, and callers use the hero without a null test: it has to lie within
    // ChoiceHeroID, and the roster has to know all of these heroes.
    return HeroRoster::Instance().FindRoleInRolelist(ChoiceHeroID[index]);
}

void HerosJourneyManager::_OnEnable()
{
    ShowChoicedHero(CurRolePos);
    // ShowChoicedHero passes true to offerChosen when Choose is inactive, so this call with false
    // has to come after it to have the last word on opening.
    offerChosen(*Choose, *Ask, false);
}

void HerosJourneyManager::ShowChoicedHero(int index)
{
    // Compared before CurRolePos is overwritten, or a change of hero would go unnoticed. Pressing
    // the same candidate again while Choose is active changes nothing here.
    if (index != CurRolePos || !Choose->isActive())
        offerChosen(*Choose, *Ask, true);
    // With three candidates an index of 5 becomes 2, and -1 becomes 0, which keeps candidate
    // within its array.
    CurRolePos = std::clamp(index, 0, int(std::size(ChoiceHeroID)) - 1);
    candidates->fill<ItemCell>(std::size(ChoiceHeroID), [this](ItemCell &cell, int i) {
        cell.show(candidate(i));
        cell.setChosen(i == CurRolePos);
        cell.setTag(candidate(i)->isOwn ? text("rvo_192") : ""); // who comes along anyway is no new hero
    });

    const HeroData &hero = *candidate(CurRolePos);
    ModelParent->show(HubDisplays::GetRoleModel(hero.RoleModel));
    heroName->set(hero.LRoleName());
    heroLevel->set(text("qy_journey_03") + ": " + toText(hero.Level));
    attackType->setSprite(HubDisplays::Tags[hero.AttackType]);
    fightType->set(text("journey_style_" + toText(hero.AttackType)));
    heroStars->show(hero.Quality);
    getDiffect->set(text("journey_hard"));
    maxFightAble->set("1350");
    heroBg->set(hero.LDescribe());
    // At most four skills are shown, and a skill id without base info gets an empty cell instead
    // of being read.
    heroSkillIcon->fill<ItemCell>(std::min<size_t>(hero.Skill.size(), 4), [&](ItemCell &cell, int i) {
        const auto skill = SkillDataManager::GetSkillBaseInfo(hero.Skill[size_t(i)]);
        skill ? cell.show({Sprite(skill->Icon), skill->LName() + "\n" + skill->LDescribe(), 1})
              : cell.showEmpty();
    });
}

void HerosJourneyManager::BthChoiceHero()
{
    MDebug::Log("点击选择");
    const auto hero = candidate(CurRolePos);
    // A refused choice ends here with a message, before the hero is handed over or a window
    // opened.
    if (!AchievementDataManager::chooseJourneyHero(*hero))
        return toast("journey_chosen");
    GetHeroArgs::role = hero;
    ShowPanel(PanelName::GetHero);
    UIManagerBase::Instances->CleanUIPanel(); // nobody chooses twice: the way back leads to the menu
}

// --- The step

void HerosJourneyWindowManger::frame()
{
    if (!MainPanelManager::IsExistence)
        HidePanelSelf();
}

void HerosJourneyWindowManger::UpdateMissionUI()
{
    MissionData = getCurrentHeroJourney();
    // This also runs from _OnEnable, so the hiding is delayed by 0 instead of happening in the
    // midst of being shown.
    if (!MissionData)
        return DelayAction(0, [this] { HidePanelSelf(); });
    // Comes before isReached is read below, so that the buttons follow the state after the check.
    CheckHeroJourney();
    const Achievement &step = *MissionData;
    MDebug::Log("当前任务" + step.LName());
    MissionName->set(step.LName());
    MissionDes->set(step.LDescribe());

    const GoodsInfo reward = rewardOfStep(step);
    MissionAward->show(reward.Type, reward.Num);
    const daily::Goal goal = progressOfStep(step);
    // Steps with a lesson, and goals whose target is 0, show no progress bar.
    MissionProgressSlider->object().setActive(goal.target > 0 && !step.Teach);
    MissionProgressSlider->show(goal.current, goal.target);
    const auto hero = SelecteRole();
    companion->show(hero ? HubDisplays::GetRoleModel(hero->RoleModel) : nullptr);
    BtnStart->setActive(!step.isReached);
    CompleteHint->setActive(step.isReached);
}

// The menu leads to the journey until the player has done something here.
static void endJourneyLesson()
{
    if (TutorialState::TutorialPlaying)
        TutorialRecord::SetTutorial("teach22", 2);
}

void HerosJourneyWindowManger::StartMission(int tutorialFlag)
{
    // The step is held in a local copy, so that goTo still has it after the panel is hidden. With
    // no current step the press does nothing.
    if (const Row step = MissionData) {
        MDebug::Log("开始任务" + toText(step->MissionType));
        endJourneyLesson();
        HidePanelSelf();
        tutorialFlag ? HubServices::ToPlayTutorial(4) : goTo(*step);
    }
}

void HerosJourneyWindowManger::goTo(Achievement &step)
{
    // The hero goes into the page's static field before the jump, so that the window finds him
    // there when it opens.
    const auto openFor = [](std::shared_ptr<HeroData> &hero, PanelName window) {
        hero = SelecteRole();
        MainPanelManager::Instance()->InterfaceJump(window);
    };
    switch (step.MissionType) {
    case Strengthen:
        return openFor(EquipmentPage::role, PanelName::EquipmentPanel);
    case GrowHero:
        return openFor(HerosPanelArgs::role, PanelName::HerosPanel);
    case Bless:
        BlessPage::leadsToAltar = true;
        return openFor(BlessPage::role, PanelName::BlessPanel);
    case RaiseCard:
        return MainPanelManager::Instance()->InterfaceJump(PanelName::ScienceTechnologyPanel);
    case WinStage:
        // A stage with an unfinished lesson falls through to it. With Teach 3 the first press
        // marks the lesson finished and plays tutorial 2; the next press finds isTeachFinish set
        // and jumps to the stage.
        if (!step.Teach || step.isTeachFinish)
            return Jump(step);
        [[fallthrough]];
    case Lesson:
        step.isTeachFinish = true;
        // The first lesson has no tutorial to play here: it only records teach22 as 2. For the
        // others the number passed on is Teach - 1.
        if (step.MissionType == Lesson && step.Teach == 1)
            return TutorialRecord::SetTutorial("teach22", 2);
        return HubServices::ToPlayTutorial(step.Teach - 1);
    }
}

void HerosJourneyWindowManger::Jump(const Achievement &step)
{
    MDebug::Log("跳转界面类型" + toText(step.LevelType));
    // Only story steps name a stage. It is stored before goToLevelType opens the window, and other
    // types leave the stored stage as it was.
    if (step.LevelType == Deed::Story) {
        HubState::CurrentLevel = step.LevelID;
        StageSelectState::CurrentGateID = -1; // on the map of that stage
    }
    if (!daily::goToLevelType(step.LevelType))
        MDebug::Log("跳转错误");
}

void HerosJourneyWindowManger::CompleteMission()
{
    MDebug::Log("完成任务");
    if (!claimStep())
        return;
    endJourneyLesson();
    // A successful claim moves the journey on, so the window either closes at its end or reads the
    // next step. A failed claim returns above and leaves everything as shown.
    IsEndJoureny() ? HidePanelSelf() : UpdateMissionUI();
    MainPanelManager::ShowJourenyHint();
}

void HerosJourneyWindowManger::GetAchimeventSuccess()
{
    if (!HubState::AllowTestButton || !MissionData)
        return;
    // Both flags are set by hand, without claimStep, so this path pays no reward.
    MissionData->isReached = MissionData->isAwardGet = true;
    UpdateMissionUI();
}
