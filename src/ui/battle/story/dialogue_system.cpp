/*
 * Plays a story dialogue line by line while game time and the back key are held. A static call
 * makes the dialogue's object and hands it the stage's lines. A press moves an index on, and the
 * press after the last line ends in finish(), which lifts the holds, destroys the object and runs
 * the caller's callback. Without lines the same end is reached at once.
 */
#include "ui/battle/story/dialogue_system.h"
#include "data/tables/rows/maps.h"
#include "engine/core/resources.h"
#include "engine/ui/event_system.h"
#include "engine/world/animator.h"
#include "framework/core/m_debug.h"
#include "shell/hub/ui_game_manager.h"
#include "ui/kit/kit.h"

COMPONENT(DialogueSystem)

std::string DialogueSystem::getRoleName(const std::string &key)
{
    static constexpr std::pair<std::string_view, const char *> names[] = {
        {"gorthia", "C_BateH_318"}, {"ranveil", "C_BateH_312"},  {"pyrrox", "C_BateH_317"},
        {"dumarr", "C_BateH_316"},  {"kavro1", "C_BateH_303"},   {"ilvane", "C_BateH_301"},
        {"solvane", "C_BateH_313"}, {"umbravex", "C_BateH_302"}, {"kelbrin", "C_Her_1961"},
        {"velquen", "C_Her_1959"},  {"ashlark", "C_Her_1960"},   {"tovric", "C_Lotry_2696"},
    };
    for (const auto &[speaker, name] : names)
        if (speaker == key)
            return tableText(name);
    return "";
}

void DialogueSystem::PlayDialougue(int point, std::function<void()> end, int stage)
{
    // created() must have run by the time this returns, since it gives Instance the value used
    // below.
    Resources::make("DialogueSystem", UIGameManager::Instance().dialogueParent.get());
    Instance->BeginDialogue(stage, point, std::move(end));
}

void DialogueSystem::BeginDialogue(int id, int point, std::function<void()> end)
{
    MDebug::Log("对话8888");
    diaList = DialogueDataManager::getDialogueData(id, point);
    // Set before the check for an empty list, because finish() runs it on that path too.
    DiaOver = std::move(end);
    CurrentDialogue = 0;
    if (diaList.empty())
        return finish();
    isPlayingDialogue = true;
    time.set(true);
    backKey.set(true);
    EventSystem::select(BG.get());
    StartDialogue();
}

void DialogueSystem::frame()
{
    if (EventSystem::wentDown(Key::J))
        BtnOfNextDialoge();
}

// With three lines, BeginDialogue() shows 0, two presses show 1 and 2, and the third makes the
// index 3 and ends it.
void DialogueSystem::BtnOfNextDialoge()
{
    if (++CurrentDialogue < diaList.size())
        return StartDialogue();
    MDebug::Log("对话结束！");
    finish();
}

void DialogueSystem::StartDialogue()
{
    const DialogueData &line = *diaList[CurrentDialogue];
    DialogueContext->set(line.LDescribe());
    // Position 1 is the left and 2 the right; another value hides both.
    for (const auto &[position, speaker] : {std::pair(1, ModelLeft), std::pair(2, ModelRight)}) {
        speaker.Self->setActive(line.Position == position);
        if (line.Position == position)
            speaker.show(line);
    }
}

// Without a model of its own, a line is said by whoever stood there last.
void DialogueSystem::Speaker::show(const DialogueData &line) const
{
    if (line.Model != "null") {
        ModelName->set(getRoleName(line.Model));
        if (const Object *model = HubDisplays::GetDRoleModel(line.Model))
            Model->show(model);
        else
            MDebug::LogError("模型是空！");
    }
    // Looked up after the model is shown, so that the face is sought on whoever stands there now.
    if (const Ref<Animator> face = Model->holder->getBelow<Animator>())
        face->play(line.Icon == "无" ? "Idle" : line.Icon);
}

// All is put back first, so that an end that fails leaves nothing in the player's way.
void DialogueSystem::finish()
{
    isPlayingDialogue = false;
    time.set(false);
    backKey.set(false);
    object().setActive(false);
    object().destroy();
    // DiaOver is emptied before the call, so the callback runs once at most.
    if (const auto end = std::exchange(DiaOver, nullptr))
        end();
}
