// The HUD's own buttons. Stick, attack and skills are MyJoystickManager's.
#include "combat/core/input/my_joystick_manager.h"
#include "combat/core/rules/fight.h"
#include "combat/core/scene/level_manager.h"
#include "combat/core/scene/player_manager.h"
#include "data/save/m_player_prefs.h"
#include "data/save/profile.h"
#include "economy/vip/vip_tower_sys.h"
#include "engine/ui/event_system.h"
#include "framework/core/state.h"
#include "framework/notice/notices.h"
#include "shell/hub/scene_changes.h"
#include "shell/hub/services.h"
#include "ui/battle/hud/fighting_panel_manager.h"
#include "windows/ui_manager_base.h"

// --- Heroes who fight by themselves

static constexpr const char *autoFightKey = "isAutomatic";

// Without the VIP bonus, scene 9 is still locked and scene 10 is free; with it the scene doesn't
// matter.
static bool isAutoFightLocked()
{
    return !VipTowerSys::GetVipBouns().autoFight && PlayerDataManager::Instance().Player.Scene <= 9;
}

// Tip and key are opposites. followKeys asks whether the key is shown, so hiding it also turns off
// the R key.
void FightingPanelManager::UpdateAutoFightTip()
{
    autoFightTip->setActive(isAutoFightLocked());
    autoKey->setActive(!isAutoFightLocked()); // a slip of the finger opens no offer
}

// Flag, sign and PlayerManager change together here. Nothing is saved, so callers who want the
// choice kept must store it themselves.
void FightingPanelManager::setAutomatic(bool on)
{
    isAutomatic = on;
    autoSign->setActive(on);
    PlayerManager::ChangeAutoMod(on);
}

void FightingPanelManager::InitAutoAttack()
{
    canAutoAttack = false;
    // A locked player starts with it off, but the saved choice stays untouched and counts again
    // once the lock is gone.
    setAutomatic(!isAutoFightLocked() && MPlayerPrefs::GetString(autoFightKey, "False") == "True");
}

void FightingPanelManager::BtnOfAutoAttack()
{
    // This way passes by the lock and leaves the saved choice alone.
    if (HubState::AllowTestButton)
        return setAutomatic(!isAutomatic);
    if (isAutoFightLocked())
        return HubServices::isSpecialChannel() ? toast("hud_auto_locked")
                                               : ShowPanel(PanelName::VipTwo_Window);
    setAutomatic(!isAutomatic);
    // Written after the switch, so the new state is stored. InitAutoAttack compares with exactly
    // these words.
    MPlayerPrefs::SetString(autoFightKey, isAutomatic ? "True" : "False");
}

// --- Steering

void FightingPanelManager::BtnOfChangeControl(bool beClick)
{
    // Each button leads to the other way of steering, so at most one is shown, and neither if the
    // player has no choice.
    PlayerManager::isClickMove = beClick;
    BtnJoystick->setActive(!beClick);
    BtnToJoystickON->setActive(offersControls && beClick);
    BtnToClickON->setActive(offersControls && !beClick);
}

void FightingPanelManager::SwitchRole(int id)
{
    if (id == currentID || HeroInfo.at(size_t(id)).isBarred() || !PlayerManager::Instance)
        return;
    PlayerManager::Instance->choseRole(id, false);
    // The first check ruled out equal ids, so they match here only if choseRole brought the hero
    // in and currentID moved on. A swap that didn't happen isn't noted.
    if (id == currentID) // nobody needs the tip any more
        MPlayerPrefs::SetInt(heroesSwapped, 1);
}

std::optional<int> FightingPanelManager::nextHero() const
{
    // Goes round from the hero in control: with three heroes and currentID 1 it tries 2, then 0.
    // The steps stop short of count, so he is not offered himself, and a line-up of one gives
    // nothing.
    const int count = int(std::min(FightRole.size(), HeroInfo.size()));
    for (int step = 1; step < count; ++step)
        if (const int next = (currentID + step) % count; !HeroInfo[size_t(next)].isBarred())
            return next;
    return {};
}

static bool isWalkingKeyHeld()
{
    static constexpr Key keys[] = {Key::W, Key::A, Key::S, Key::D, Key::Up, Key::Down, Key::Left, Key::Right};
    return std::ranges::any_of(keys, [](Key key) { return EventSystem::isHeld(key); });
}

void FightingPanelManager::followKeys()
{
    const std::optional<int> next = nextHero();
    swapKey->setActive(next.has_value());
    if (next) {
        const Vec3 at = swapKey->position();
        // Only the height follows the next hero's box; the hint keeps its own column.
        swapKey->setPosition({at.x, HeroInfoBox[size_t(*next)]->position().y, at.z});
        if (EventSystem::wentDown(Key::Tab))
            SwitchRole(*next);
    }
    // R works only while its hint is in sight, so not when locked, and not under a pop-up window.
    if (EventSystem::wentDown(Key::R) && autoKey->isShown() &&
        !UIManagerBase::Instances->JudgeHavePopUpWindow())
        BtnOfAutoAttack();
    // The keys work the stick, so they bring it back.
    if (PlayerManager::isClickMove && combat::isRunning() && isWalkingKeyHeld())
        BtnOfChangeControl(false);
}

void FightingPanelManager::TeachSkill1()
{
    MyJoystickManager::Instance->SetSkill(0);
}

// --- Ways out

void FightingPanelManager::ShowPause()
{
    // Outside a running fight the button does nothing.
    if (combat::isRunning())
        ShowPanel(PanelName::Setting_Window);
}

void FightingPanelManager::BtnOfExit()
{
    HidePanelSelf();
    SceneChanges::ExitLevel(false);
}

// --- For developers

void FightingPanelManager::TestSucc()
{
    if (HubState::AllowTestButton)
        SceneChanges::OpenSuccessPanel();
}

void FightingPanelManager::TestFail()
{
    if (HubState::AllowTestButton)
        SceneChanges::OpenFailPanel();
}

void FightingPanelManager::BtnOfOpenEnemyAttack()
{
    LevelManger::Instance->EnemyAct = !LevelManger::Instance->EnemyAct;
}
