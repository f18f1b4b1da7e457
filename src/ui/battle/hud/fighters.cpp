// The HUD's portraits and bars: the player's heroes, the opponents of a duel, and bosses.
#include "combat/core/input/my_joystick_manager.h"
#include "combat/core/scene/player_manager.h"
#include "combat/ports/hub_port.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "engine/ui/canvas.h"
#include "engine/world/camera.h"
#include "framework/core/state.h"
#include "framework/widgets/audio_manager.h"
#include "inventory/heroes/rows.h"
#include "shell/hub/displays.h"
#include "ui/battle/hud/fighting_panel_manager.h"
#include "ui/kit/kit.h"

// --- Heroes

void FightingPanelManager::UpdateRolesBlood(int id, float CurrBoold, float TotalBlood)
{
    // As size_t a negative id becomes huge, so this one comparison turns away both ends.
    if (size_t(id) < HeroInfo.size())
        HeroInfo[size_t(id)].showHealth(CurrBoold, TotalBlood);
}

void FightingPanelManager::SetRoleHead(int roldId, const std::string &head)
{
    // The same index means the same hero in both lists; the smaller size guards against more
    // heroes than portraits, or fewer. The id given is a RoleID, not a place.
    for (size_t i = 0; i < std::min(FightRole.size(), HeroInfo.size()); ++i)
        if (FightRole[i]->RoleID == roldId)
            HeroInfo[i].showHead(head);
}

// The hero in control has the first and largest place.
void FightingPanelManager::RefreshRoleInfo(int id)
{
    constexpr float rest = 16; // seconds for the hero who leaves
    // currentID is still the hero who leaves. It must not change before both boxes are found.
    Object &comes = *HeroInfoBox.at(size_t(id)), &goes = *HeroInfoBox.at(size_t(currentID));
    // Kept before the boxes move, or both would end in the same place. If 2 comes in for 0, box 2
    // takes the first place and box 0 the one that 2 had.
    const Place first = goes.local();
    goes.setLocal(comes.local());
    comes.setLocal(first);

    SwitchSkillIcon(id);
    // exchange makes id the current hero and hands back the old one, who is barred: from 0 to 2,
    // hero 0 waits 16 seconds. Unbarring comes after this, so a call with the hero already in
    // control leaves him free.
    OpenHeroCDMask(std::exchange(currentID, id), rest);
    HeroInfo[size_t(id)].unbar();
    if (HubState::gameType == GameType::PVP)
        AddBuffShow(duelBuff, noCountdown, 1);
    SwapTip->setActive(false);
}

void FightingPanelManager::OpenHeroCDMask(int id, float CD)
{
    if (size_t(id) < HeroInfo.size())
        HeroInfo[size_t(id)].bar(CD);
}

void FightingPanelManager::closeMask()
{
    for (const _HeroInfo &hero : HeroInfo)
        hero.unbar();
}

void FightingPanelManager::OpenDisorderlyShow()
{
    // With no role drawn there is no show and no pause.
    if (!DisorderlyRole)
        return;
    DisorderlyRoleHead->setSprite(HubDisplays::GetSprite(DisorderlyRole->RoleIcon));
    DisorderlyRoleName->set(DisorderlyRole->LRoleName());
    DisorderlyUI->setActive(true);
    GameManager::Instance().gamestate = GameState::Pause;
    // Called by its name, so a renamed method needs this string changed too; the compiler won't
    // notice.
    invoke("CloseDisorderlyShow", 2);
}

void FightingPanelManager::CloseDisorderlyShow()
{
    DisorderlyUI->setActive(false);
    PlayerManager::Instance->CreatRandomRole();
}

// --- Opponents

void FightingPanelManager::UpdateEnemysBlood(int id, float CurrBoold, float TotalBlood)
{
    const _HeroInfo &opponent = PVPEnemyInfo.at(size_t(id));
    opponent.showHealth(CurrBoold, TotalBlood);
    // Set at each update, so the mask goes again if health rises above 0.
    opponent.EnemyDeadMask->setActive(CurrBoold <= 0);
}

void FightingPanelManager::showOpponentHead(int id, const std::string &head)
{
    PVPEnemyInfo.at(size_t(id)).showHead(head);
}

// --- Bosses

const BossBar *FightingPanelManager::barOf(int bossId) const
{
    // A boss's index in bossSlider is also the index of his bar. The result is null for a boss who
    // isn't listed and for one whose index lies beyond the bars, so callers must check it.
    const auto place = std::ranges::find(bossSlider, bossId);
    const auto index = size_t(place - bossSlider.begin());
    return place != bossSlider.end() && index < bossBars.size() ? &bossBars[index] : nullptr;
}

// A stage may send more bosses than there are bars, one after another.
void FightingPanelManager::OpenBossBlood(int bossId)
{
    // A listed boss keeps his place; a new one takes the first 0, and if there is none, one is
    // appended so that the find below succeeds. With 7 and 0 listed, boss 9 gets index 1; boss 4
    // after him gets index 2, and with two bars is listed but not drawn.
    if (std::ranges::count(bossSlider, bossId) == 0) {
        if (std::ranges::count(bossSlider, 0) == 0)
            bossSlider.push_back(0);
        *std::ranges::find(bossSlider, 0) = bossId;
    }
    const BossBar *bar = barOf(bossId);
    if (!bar)
        return;
    if (const auto boss = HeroRows::FindRoleNotClone(bossId))
        bar->show(*boss);
    bar->showHealth(1);
    bar->Self->setActive(true);
}

void FightingPanelManager::UpdateBossBoold(float CurrentBoold, float TotalBoold, int bossId)
{
    const BossBar *bar = barOf(bossId);
    // A total of 0 would be divided by below.
    if (!bar || !bar->Self->isActive() || TotalBoold <= 0)
        return;
    // With 30 of 120 left the bar stands at 0.25 and the music gets 0.75, so it heats up as the
    // boss weakens.
    bar->showHealth(CurrentBoold / TotalBoold);
    AudioManager::Instance().heatMusic(1 - CurrentBoold / TotalBoold);
}

void FightingPanelManager::CloseBossBlood(int bossId)
{
    // The bar is looked up by the boss's id, so it has to be hidden before the id gives way to 0,
    // which frees the place for the next boss.
    if (const BossBar *bar = barOf(bossId))
        bar->Self->setActive(false);
    std::ranges::replace(bossSlider, bossId, 0);
}

// They are placed for the battle's camera, and would hang in the air before another.
static void showLabelsOverHeads(bool shown)
{
    // Made transparent and not inactive, so the labels' objects stay active during the show.
    if (HubPort::UICamera)
        HubPort::UICamera->object().getOrAdd<CanvasGroup>().setAlpha(shown ? 1 : 0);
}

static std::string titleOf(const std::string &name)
{
    // Looks through the table by shown name, and the first match counts; a name that isn't there
    // gives an empty title.
    for (const auto &[id, hero] : DataManager::Roles)
        if (hero->LRoleName() == name)
            return hero->LBackIcon();
    return "";
}

void FightingPanelManager::OpenBossShow(const std::string &name)
{
    // Name and title are set before the check, so a second boss replaces the first one's text,
    // while the hiding, the hold and the music aren't started again.
    BossShowName->set(name);
    BossShowTitle->set(titleOf(name));
    if (BossShow->isActive()) // two bosses come together
        return;
    get<MyJoystickManager>()->AttackUp(); // no release reaches a hidden button
    FightUI->setActive(false);
    BuffParent->setActive(false);
    BossShow->setActive(true);
    SwapTip->setActive(false); // from here on it would lie on the boss
    showLabelsOverHeads(false);
    introduction.set(true);
    AudioManager::Instance().PlayBGM(AudioName::BOSS出场音效);
}

void FightingPanelManager::CloseBossShow()
{
    // Takes back what OpenBossShow did, but the swap tip stays hidden.
    BossShow->setActive(false);
    showLabelsOverHeads(true);
    FightUI->setActive(true);
    BuffParent->setActive(true);
    introduction.set(false);
    const bool isAbyss = HubState::gameType == GameType::渊魔兽挑战;
    AudioManager::Instance().PlayBGM(isAbyss ? AudioName::渊魔兽战 : AudioName::boss战1);
}
