// The HUD's share of the first fight. GuideManager says what is taught when.
#include "combat/core/scene/area_manager.h"
#include "combat/core/scene/level_manager.h"
#include "data/save/tutorial_record.h"
#include "shell/hub/scene_changes.h"
#include "ui/battle/hud/fighting_panel_manager.h"
#include "ui/battle/story/dialogue_system.h"
#include "ui/kit/kit.h"

void FightingPanelManager::beginTutorial()
{
    TutorialRecord::SetTutorial("FirstCG", 1);
    CurrentDialogueID = 0;
    CtrlSkillUI(0);
    FightUI->setActive(false);
    DialogueSystem::PlayDialougue(DialogueSystem::BeforeFight,
                                  [self = Ref<FightingPanelManager>(this)] { self->InitTutorial(); });
}

void FightingPanelManager::InitTutorial()
{
    FightUI->setActive(true);
    TutorialParent->setActive(true);
    Caption->setActive(false);
    CtrlSkillUI(0);
    OpenEffect(true, 6);
}

void FightingPanelManager::OpenDialogue(bool isOpen)
{
    static constexpr const char *dialogue[] = {"hud_guide_walk", "hud_guide_attack", "hud_guide_skill",
                                               "hud_guide_ultimate"};
    const bool hasLine = isOpen && size_t(CurrentDialogueID) < std::size(dialogue);
    DialogueBox->setActive(false);
    if (!hasLine)
        return;
    DialogueText->set(text(dialogue[CurrentDialogueID++]));
    DialogueBox->setActive(true);
}

void FightingPanelManager::OpenEffect(bool isOpen, int ID)
{
    const std::pair<int, Ref<Object>> highlights[] = {
        {0, AttackEffect}, {1, Skill1Effect}, {5, Skill5Effect}, {6, JoystickEffect}};
    for (const auto &[id, highlight] : highlights)
        if (id == ID)
            highlight->setActive(isOpen);
}

// The winner asks for this in every frame, also while the loading page comes.
void FightingPanelManager::SkipTutorial()
{
    if (DialogueSystem::isPlayingDialogue || std::exchange(isTutorialOver, true))
        return;
    if (LevelManger::Instance && LevelManger::Instance->curArea)
        LevelManger::Instance->curArea->isCreat = false;
    DialogueSystem::PlayDialougue(DialogueSystem::AfterFight, [] {
        SceneChanges::ExitLevel(false, nullptr, PanelName::SelectDefaultRole);
    });
}
