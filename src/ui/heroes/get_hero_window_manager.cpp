/*
 * Plays the entry of a new hero as a timed routine, then shows the details beside the figure.
 * _OnEnable starts reveal() for the inherited static role, so role and the target panel are set
 * before the window opens. BtnExit either swaps in the second hero and runs the same entry again,
 * or goes on to the target panel. IsPlayTeach holds the exit back until the routine hands over to
 * the lesson.
 */
#include "ui/heroes/get_hero_window_manager.h"
#include "data/save/tutorial_record.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "engine/tween/tween.h"
#include "framework/widgets/audio_manager.h"
#include "inventory/heroes/line_up.h"
#include "inventory/heroes/rows.h"
#include "shell/hub/displays.h"
#include "shell/hub/services.h"
#include "ui/kit/kit.h"
#include "windows/ui_manager_base.h"

WINDOW(GetHeroWindowManager, GetHero)

void GetHeroWindowManager::_OnEnable()
{
    // BtnExit calls this again while the window is open, so an earlier reveal may still be waiting
    // and would go on beside the new one.
    stopRoutines();
    if (!role || !isShown())
        return;
    start(reveal());
}

// The line-up stands around the new hero, who is left out of it.
void GetHeroWindowManager::gatherCrew()
{
    auto place = crew.begin();
    for (const auto &hero : LineUp::ToPlayRole)
        if (hero && baseIdOf(*hero) != baseIdOf(*role) && place != crew.end())
            (*place++)->show(HubDisplays::GetRoleModel(hero->RoleModel));
    // Stands without a mate are emptied, or they would keep a figure from an earlier reveal.
    for (; place != crew.end(); ++place)
        (*place)->show(nullptr);
}

Routine GetHeroWindowManager::reveal()
{
    constexpr float besideDetails = -290;
    HeroNatureParent->setActive(false);
    Model->setVisible(false);
    gatherCrew();
    // An older slide could still be pulling the scene aside while this one brings it back to 0.
    Tween::kill(*scene);
    Tween::moveToX(*scene, 0, 0.3f);
    for (const Ref<Object> &effect : CallEffect)
        effect->setActive(false);

    CallEffect.at(0)->setActive(true);
    co_await seconds(0.45f);

    CallEffect.at(1)->setActive(true);
    AudioManager::Instance().PlayButton("win");
    Model->setVisible(true);
    Model->show(HubDisplays::GetRoleModel(role->RoleModel));
    Model->play("Win");
    for (const Ref<ModelStand> &mate : crew)
        mate->play("Happy");
    co_await seconds(0.5f);

    HeroNatureParent->setActive(true);
    refresh();
    StarManager->flyIn();
    Tween::moveToX(*scene, besideDetails, 0.5f);
    co_await seconds(0.5f);

    // Reached about 0.45 + 0.5 + 0.5 = 1.45 seconds after the start. The flag is cleared before
    // the lesson starts, since BtnExit ignores presses while it is set.
    if (std::exchange(IsPlayTeach, false)) {
        UIManagerBase::Instances->CleanUIPanel(); // the way back leads to the menu, and the next lesson
        HubServices::ToPlayTutorial(12);
        TutorialRecord::SetTutorial("Teach12", 3);
    }
}

void GetHeroWindowManager::refresh()
{
    Name->set(role->LRoleName());
    Level->set(text("kqe_1") + toText(role->Level));
    StarManager->show(role->Quality);
    Tag->setSprite(HubDisplays::Tags[role->AttackType]);
    Race->set(HeroRows::GetRaceName(role->Species));
    GetDifficulty->set(HubDisplays::GetRoleQuality(role->Rarity));
    BackInfo->set(role->LDescribe());
    Skill->fill<ItemCell>(role->SkillBox, [](ItemCell &cell, int id) {
        const auto skill = DataManager::Skills.find(id);
        cell.object().setActive(bool(skill));
        if (skill)
            cell.show({skill->Icon, skill->LName() + "\n" + skill->LDescribe(), 1});
    });
}

void GetHeroWindowManager::BtnExit()
{
    constexpr int secondOfThePair = 5046;
    if (IsPlayTeach) // the lesson that begins in a moment asks for this very press
        return;
    // The flag is cleared as it is read, so the next press leaves. toPanelName is untouched until
    // then.
    if (std::exchange(ShowSecondHero, false)) {
        role = HeroRoster::Instance().FindRoleInRolelist(secondOfThePair);
        return _OnEnable();
    }
    ShowPanel(std::exchange(toPanelName, PanelName::TeamPanel));
}
