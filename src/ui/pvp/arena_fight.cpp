/*
 * Presents a team fight's opening and the result of both kinds of arena fight. MultiPvpShowInfo
 * fills the two sides through the same Side::show, and MultiPvpTimedown counts through its numbers
 * before it calls whoever waits in onStart. PVPEndPanelManager puts up the models once, then draws
 * points for a duel or remaining health for a team, and draws them again when the duel's result is
 * corrected. Which of the two it is follows from HubState::gameType.
 */
#include "ui/pvp/arena_fight.h"
#include "combat/core/actors/role_info.h"
#include "combat/core/scene/player_manager.h"
#include "data/save/profile.h"
#include "data/tables/rows/heroes.h"
#include "economy/vip/vip_tower_sys.h"
#include "engine/store/preferences.h"
#include "engine/tween/tween.h"
#include "engine/world/animator.h"
#include "features/pvp/duel.h"
#include "features/pvp/multi_pvp_manager.h"
#include "framework/core/state.h"
#include "framework/widgets/audio_manager.h"
#include "inventory/heroes/roster.h"
#include "inventory/logs/send_data.h"
#include "shell/hub/displays.h"
#include "shell/hub/scene_changes.h"
#include "shell/hub/services.h"
#include "ui/kit/kit.h"
#include "ui/pvp/player_views.h"
#include "ui/shell/shell_args.h"
#include "windows/ui_manager_base.h"
#include "windows/views.h"

COMPONENT(MultiPvpShowInfo)
COMPONENT(MultiPvpTimedown)
WINDOW(PVPEndPanelManager, PVPEndPanel)

// --- The opening

void MultiPvpShowInfo::Side::show(const std::vector<std::shared_ptr<HeroData>> &team)
{
    // A place in the team may be empty. It keeps its stand, and model, texts and stars are
    // cleared, so nothing of an earlier hero is left on it.
    Heroes->fill<ModelStand>(team, [](ModelStand &stand, const auto &hero) {
        stand.show(hero ? HubDisplays::GetRoleModel(hero->RoleModel) : nullptr);
        stand.object().find("Card/RoleName")->get<Text>()->set(hero ? hero->LRoleName() : "");
        stand.object().find("Card/Standing/Level")->get<Text>()->set(hero ? pvp::levelText(hero->Level) : "");
        stand.object().find("Card/Standing/Star")->get<Stars>()->show(hero ? hero->Quality : 0);
    });
    Power->set(PVPDataManager::GetTotalPower(team));
}

void MultiPvpShowInfo::shown()
{
    Mine.Name->set(PlayerDataManager::Instance().Player.PlayerName);
    Mine.Head->show(PlayerDataManager::Instance().Player.icon, VipTowerSys::VipLevel());
    Mine.show(HeroRoster::Instance().fightRoleList);

    const MultiPVPManager &arena = MultiPVPManager::Instance();
    Theirs.Name->set(arena.EnemyName);
    Theirs.Head->show(arena.EnemyHead, arena.EnemyVip);
    std::vector<std::shared_ptr<HeroData>> opponents;
    for (const PVPEnemyData &enemy : PvpState::EnemyData)
        opponents.push_back(enemy.roleData);
    Theirs.show(opponents);
}

Routine MultiPvpTimedown::countDown()
{
    // Each number stands for 0.75 seconds, so four of them take 3 seconds before GameStart. The
    // last one sounds the toll in place of the click.
    for (size_t i = 0; i < Nums.size(); ++i) {
        ShowNum(int(i));
        AudioManager::Instance().PlayButton(i + 1 < Nums.size() ? "click" : "toll");
        co_await unscaledSeconds(0.75f);
    }
    GameStart();
}

// Switches every number, so that just one is seen; an index outside the list hides them all.
void MultiPvpTimedown::ShowNum(int i)
{
    for (size_t each = 0; each < Nums.size(); ++each)
        Nums[each]->setActive(int(each) == i);
}

void MultiPvpTimedown::GameStart()
{
    // Needs at least one number in the list, since back() has nothing to return from an empty
    // vector.
    Nums.back()->setActive(false);
    object().setActive(false);
    // The listeners are called after the countdown is hidden, and receive its object.
    for (const Call &call : onStart)
        call(object());
}

// --- The end

static bool wasTeamFight()
{
    return HubState::gameType == GameType::MultiPvp;
}

// The first versions counted fights on the device, and asked nobody who had fought there.
static bool mayAskToRate()
{
    return HubServices::IsAndroid() && RatingRecord::mayAskAgain() && !TutorialState::TutorialPlaying &&
           preferences().getInt("EnterPVPTimesTotal") < 1;
}

void PVPEndPanelManager::_OnEnable()
{
    SendData::SendDatas(20);
    AudioManager::Instance().PlayButton(isWin ? "win" : "loss");
    // Kept out of refresh, so that a corrected score does not put up the models and start their
    // animation anew.
    showLeader();
    refresh();
    whileShown(ArenaDuel::corrected, [this] { refresh(); });
    pvp::showAdvert(wasTeamFight() ? 8 : 6);
    if (isWin && mayAskToRate())
        UIManagerBase::Instances->greetWith(PanelName::FiveStar_Window);
}

void PVPEndPanelManager::showLeader()
{
    const auto &team = HeroRoster::Instance().fightRoleList;
    // Gives no model for a place beyond the end of the team or for an empty one, and the stand is
    // then cleared.
    const auto modelOf = [&](size_t place) {
        return place < team.size() && team[place] ? HubDisplays::GetRoleModel(team[place]->RoleModel)
                                                  : nullptr;
    };
    leader->show(modelOf(0));
    // Place 0 is the leader, so crew[0] shows place 1. After a duel the crew stands are emptied.
    for (size_t i = 0; i < crew.size(); ++i)
        crew[i]->show(wasTeamFight() ? modelOf(i + 1) : nullptr);
    // The animators are looked up after the leader's model has been shown, as they are sought
    // below his stand. The crew is not animated here.
    for (Animator *animator : leader->object().getAllBelow<Animator>(true))
        animator->play(isWin ? "Win" : "Dizzy");
}

void PVPEndPanelManager::refresh()
{
    WinTitle->setActive(isWin);
    LoseTitle->setActive(!isWin);
    object().find("Stage/Light")->setActive(isWin);
    PVPUI->setActive(!wasTeamFight());
    MultiPVPUI->setActive(wasTeamFight());
    wasTeamFight() ? showSurvivors() : showPoints();
}

void PVPEndPanelManager::showPoints()
{
    // Only a win needs a sign written; the minus of a loss comes with the negative number.
    const std::string sign = isWin ? "+" : "", change = '(' + sign + toText(ArenaDuel::score) + ')';
    // The duel's change is added to the rank score held: with 1200 points and a change of -15 it
    // reads 1185, with (-15) behind it.
    TotalScore->set(toText(pvp::points(OpponentChoice::myRankInfo.score) + ArenaDuel::score) +
                    "<size=46><color=" + (isWin ? "#12692A" : "#A8201A") + '>' + change + "</color></size>");
    GetScore->set(change);
    GetScore->setColor(isWin ? Theme::Text : Theme::Bad);
    GetScore->object().setLocalScale(Vec3::One * (isWin ? 1 : 0.7f)); // a loss is told in a lower voice
    // A correction can come while the text is fading or already gone. Stopping the old fade and
    // restoring the alpha lets the new number be seen for its full 1.8 seconds, then fade in half
    // a second.
    Tween::kill(*GetScore);
    GetScore->setAlpha(1);
    Tween::fadeTo(*GetScore, 0, 0.5f).delay(1.8f); // the sum goes on to tell it
    comfort->setActive(!isWin);
    grade->setSprite(HubDisplays::RankSign(OpponentChoice::myRankInfo.level));
    WinningStreakScore->set(sign + toText(isWin ? ArenaDuel::winStreakScoreAdd : 0));
}

void PVPEndPanelManager::showSurvivors()
{
    const auto &team = MultiPVPManager::MulToPlayRole;
    const auto states = MultiPVPManager::GetMultiHeros(team);
    const auto fighters = PlayerManager::fighters();
    // The states have to follow the order of the team, because the place of a state is used as the
    // index of its hero. That hero is dereferenced, so it must not be null.
    roles->fill<MultiPvpHero>(states, [&](MultiPvpHero &cell, const MultiHeroData &state, int place) {
        cell.show(*team[size_t(place)], state);
        // The bar is set by the fighter in the scene, if there is one with this ID. His HP is cut
        // to a whole number and taken as 1 at least, which rules out division by zero: 150 left of
        // 300.7 gives 150 / 300, half a bar.
        if (const auto fighter = fighters.find(state.ID); fighter != fighters.end())
            cell.Hp->showPart(state.HP / std::max(1.f, std::trunc(fighter->second->HP)));
    });
}

void PVPEndPanelManager::BtnExit()
{
    // A team fight names its arena window as the panel to go to; a duel names none.
    SceneChanges::ExitLevel(false, nullptr, wasTeamFight() ? PanelName::MultiPvp : PanelName::Null);
}
