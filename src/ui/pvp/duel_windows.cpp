/*
 * Leads the player from the choice of an arena over the ladder to an opponent and into the duel.
 * The ladder and the opponent window work alike: they draw what they hold, raise the waiting
 * window, ask the server, and draw again when the reply is accepted. Both open PVPBuyChallengeNum
 * when no tries are left, handing it a callback that redraws them. The number of tries is read
 * anew from PVPDataManager at each drawing, and a new day triggers one.
 */
#include "ui/pvp/duel_windows.h"
#include "data/clock/time_data_manager.h"
#include "data/tables/rows/heroes.h"
#include "engine/text/amounts.h"
#include "engine/ui/gold_button.h"
#include "features/pvp/rankings.h"
#include "framework/notice/tips_window.h"
#include "inventory/heroes/line_up.h"
#include "inventory/items_manager.h"
#include "inventory/logs/send_data.h"
#include "shell/hub/displays.h"
#include "shell/hub/scene_changes.h"
#include "ui/kit/kit.h"
#include "ui/pvp/player_views.h"
#include "windows/page_jumps.h"
#include "windows/progress_gates.h"

WINDOW(PvpSelectPanelManager, PvpSelectPanel)
COMPONENT(PVPBuyChallengeNum)
WINDOW(PVPMainPanelManager, PVPMainPanel)
WINDOW(PVPReadyFightManager, PVPReadyFightPanel)

// --- The choice of the arena

void PvpSelectPanelManager::_OnEnable()
{
    SendData::SendDatas(100);
    SendRankInfo::SendRankData(RANK_TYPE::diamond_sum,
                               ItemsManager::Instances().GetItems(Currencies::Diamond));
    SendRankInfo::SendRankData(RANK_TYPE::diamond_weekly_consume, ItemsManager::GetWeeklyDiamondConsume());

    const auto pose = [](ModelStand &stand, const auto &hero) {
        stand.show(hero ? HubDisplays::GetRoleModel(hero->RoleModel) : nullptr);
    };
    // The line-up must have a first place, or at() throws; the place itself may be empty, and then
    // no model is shown.
    pose(*champion, LineUp::ToPlayRole.at(0));
    three->fill<ModelStand>(LineUp::ToPlayRole, pose);
    // Run at once and again on a new day, so the number of tries and the look of the button change
    // together.
    const auto showTries = [this] {
        const int tries = PVPDataManager::ReadChallengeNum();
        triesLeft->set(text("pvp_tries", tries));
        Duels->means = tries > 0 ? GoldButton::Best : GoldButton::Enough;
    };
    showTries();
    whileShown(TimeDataManager::newDay, showTries);
}

// Id 0 is the duel, any other the team arena. CheckTime returns true when the way is barred, and
// then the ladder stays shut.
void PvpSelectPanelManager::BtnOfSeletPVP(int id)
{
    if (id != 0)
        ShowPanel(PanelName::MultiPvp);
    else if (!ArenaWeek::CheckTime())
        ShowPanel(PanelName::PVPMainPanel);
}

// --- More challenges

void PVPBuyChallengeNum::OnShow(std::function<void()> bought)
{
    // When nothing more can be bought, the window does not open and the callback is dropped.
    if (isSoldOut())
        return toast("kqe_316");
    m_Buy = std::move(bought);
    object().setActive(true);
}

void PVPBuyChallengeNum::shown()
{
    gain->set("+" + toText(challengesSold));
    // The last number is what may still be bought today: with 5 purchases a day and 2 made, it
    // says 3.
    describTxt->set(text("pvp_buy_about", challengesSold, everyDayBuyTimes() - yetBuyTimes()));
    price->show(Currencies::Diamond, EVERY_BUY_ADD_DIAMONDS);
}

void PVPBuyChallengeNum::BtnBuy()
{
    // A press that arrives after the window has gone is ignored. If buy() fails, the window stays
    // and the callback is not run.
    if (!isShown() || !buy())
        return;
    BtnCancel();
    m_Buy();
}

// --- The ladder

void PVPMainPanelManager::_OnEnable()
{
    whileShown(TimeDataManager::newDay, [this] { refresh(); });
    RequestServerRankList();
    // The ladder is asked for a second time when this check calls back, so the first request need
    // not wait for it.
    PVPDataManager::CheckNotUpload(answer([this] { RequestServerRankList(); }));
    pvp::showAdvert(5);
}

void PVPMainPanelManager::RequestServerRankList()
{
    // Shows the list already held while the reply is on its way.
    refresh();
    pvp::OpenWattingWindow(true);
    PVPDataManager::getPvpRank(10, answer([this](const std::string &reply) { DealServerRankList(reply); }));
}

void PVPMainPanelManager::DealServerRankList(const std::string &reply)
{
    const auto ranking = ServerJsonArray::accepted(reply);
    // The reply may name another grade than the one held here. With 2 held and 3 in the reply, 3
    // is stored and the ladder is asked for again; the next reply that says 3 goes through. The
    // waiting window is taken down only after this, so it stays up over the repeat.
    if (ranking && ranking->myInfo.level != PVPDataManager::rankgrade) {
        PVPDataManager::rankgrade = ranking->myInfo.level;
        return RequestServerRankList();
    }
    pvp::OpenWattingWindow(false);
    // After a failure the former list and ranks are left as they were.
    if (!ranking)
        return pvp::showFailure(pvp::accountFailure());

    rankList = ranking->topTen();
    myInfo = ranking->myInfo;
    totalCount = ranking->count;
    refresh();
}

void PVPMainPanelManager::refresh()
{
    PlayerInfo->fill<PVPPlayerInfo>(rankList, [](PVPPlayerInfo &row, const UserData &user) {
        row.show(user, user.rank,
                 pvp::levelText(user.baseData.Level) + "  " + text("pvp_70") + ' ' +
                     amountText(user.pvpData.power),
                 toText(pvp::points(user.score)));
    });
    const auto &leader = LineUp::ToPlayRole.at(0);
    champion->show(leader ? HubDisplays::GetRoleModel(leader->RoleModel) : nullptr);
    InitMyRankInfo();
    SetLastRankInfo();
    RemainningChallgeNum->set(text("pvp_tries", PVPDataManager::ReadChallengeNum()));
}

void PVPMainPanelManager::InitMyRankInfo()
{
    rankBG->setSprite("gradeflag" + toText(myInfo.level));
    MyCurrRankInfo->show(PVPDataManager::ownEntry({}, myInfo));
    // No fights yet in this season, but a rank from the last one.
    NewSeason->setActive(myInfo.total == 0 && myInfo.lastRank >= 1);
    // Replaces the rank that show has just written, so it has to come after it. Rank 5 of 200 adds
    // 2.50%. Without a rank or a total the plain entry stays, and nothing is divided by zero.
    if (myInfo.rank > 0 && totalCount > 0)
        MyCurrRankInfo->Rank->set(text("pvp_72", myInfo.rank) + "<size=20>(" +
                                  fixedText(float(myInfo.rank) / float(totalCount) * 100, 2) + "%)</size>");
}

void PVPMainPanelManager::SetLastRankInfo()
{
    // A last rank of 0 means that there was none. Returning early then keeps 0 from being turned
    // into an award tier below.
    const bool tookPart = myInfo.lastRank >= 1;
    notJoinTip->setActive(!tookPart);
    lastAward->setActive(tookPart);
    if (!tookPart)
        return;
    lastRankText->set(HubDisplays::RankDescrib(myInfo.lastLevel) + ", " + text("pvp_72", myInfo.lastRank) +
                      ", " + toText(pvp::points(myInfo.lastScore)));
    diamondNumText->set(PVPDataManager::PVPAward[myInfo.lastLevel][PVPDataManager::tierOf(myInfo.lastRank)]);
}

void PVPMainPanelManager::RankInfoBtn(int i)
{
    // The card's player is set before its window opens. The index must belong to a row of the
    // list, or at() throws.
    PlayerCardArgs::gameData = rankList.at(size_t(i));
    ShowPanel(PanelName::PVPPlayerInfo_Window);
}

void PVPMainPanelManager::BtnReady()
{
    if (!SdkHost::isOnline())
        return TipsWindow::Instance().CreatTips(text("pvp_74") + "!");
    if (ArenaWeek::CheckTime())
        return;
    // Buying tries does not lead on by itself: the window is redrawn, and the player presses
    // again.
    if (PVPDataManager::ReadChallengeNum() < 1)
        return buyChallengeWindow->OnShow([this] { refresh(); });
    ShowPanel(PanelName::PVPReadyFightPanel);
}

// --- The opponent

void PVPReadyFightManager::_OnEnable()
{
    whileShown(TimeDataManager::newDay, [this] { refresh(); });
    RequestSeverUserList();
}

void PVPReadyFightManager::RequestSeverUserList()
{
    // Assigning through the base resets the OpponentChoice part alone and leaves the window's own
    // fields as they are. The refresh that follows then draws no opponent of an earlier visit.
    static_cast<OpponentChoice &>(*this) = {};
    refresh();
    pvp::OpenWattingWindow(true);
    PVPDataManager::GetPvpUserList(answer([this](const std::string &reply) { DealServerUserList(reply); }));
}

void PVPReadyFightManager::DealServerUserList(const std::string &reply)
{
    pvp::OpenWattingWindow(false);
    // If the candidates are refused there is nobody to choose from, so the failure message is
    // given a callback that leaves the window.
    if (takeCandidates(reply))
        refresh();
    else
        pvp::showFailure(pvp::serviceFailure(pvp::candidatesErrorCode), answer([this] { BaseReturn(); }));
}

void PVPReadyFightManager::refresh()
{
    InitMyInfo();
    InitFindEnemy();
    RemainningChallengeNum->set(text("pvp_tries", PVPDataManager::ReadChallengeNum()));
}

static std::string pointsOf(int score)
{
    return text("pvp_30") + ' ' + toText(pvp::points(score));
}

void PVPReadyFightManager::InitMyInfo()
{
    MySide->show(PVPDataManager::ownEntry(LineUp::ToPlayRole, myRankInfo));
    myScore->set(pointsOf(myRankInfo.score));
}

void PVPReadyFightManager::InitFindEnemy()
{
    // Without an opponent his side is hidden and SetEnemyInfo is skipped, since it needs one to
    // refer to. The price in gold is shown in both cases.
    EnemyInfo->object().setActive(opponent() != nullptr);
    if (opponent())
        SetEnemyInfo(*opponent());
    GoldValue->show(Currencies::Gold, NeedGold());
    CalculateScore();
}

void PVPReadyFightManager::SetEnemyInfo(const UserData &enemy)
{
    EnemyInfo->show(enemy);
    enemyScore->set(pointsOf(enemy.score));
}

void PVPReadyFightManager::CalculateScore()
{
    // Both stakes stay blank until there is an opponent. The plus is written for a win only; a
    // loss brings its own sign.
    WinScore->set(opponent() ? "+" + toText(scoreAtStake(true)) : "");
    FailScore->set(opponent() ? toText(scoreAtStake(false)) : "");
}

void PVPReadyFightManager::BtnOfFindEnemy()
{
    // Once a fight has been asked for, the opponent may not change, because the reply belongs to
    // the one whose uid was sent.
    if (!yetClick && changeOpponent())
        refresh();
}

void PVPReadyFightManager::BtnOfFight()
{
    if (yetClick || !opponent() || !ArenaWeek::isOpenToAccount())
        return;
    // An incomplete line-up stops here with a question; no try is checked and no request is sent.
    if (!isLineUpFull())
        return confirm("pvp_85");
    if (PVPDataManager::ReadChallengeNum() < 1)
        return buyChallengeWindow->OnShow([this] { refresh(); });

    // Set before the request goes out, so a second press cannot send another while the reply is
    // awaited.
    yetClick = true;
    pvp::OpenWattingWindow(true);
    ArenaDuel::challenge();
    PVPDataManager::GetPvpUserData(opponent()->uid,
                                   answer([this](const std::string &reply) { DealServerUserData(reply); }));
}

void PVPReadyFightManager::DealServerUserData(const std::string &reply)
{
    pvp::OpenWattingWindow(false);
    // If the duel cannot begin, the buttons are freed for another attempt. On success yetClick
    // stays set, since the scene is about to change.
    if (!ArenaDuel::begin(reply, *this)) {
        yetClick = false;
        return pvp::showFailure(pvp::serviceFailure(pvp::rivalErrorCode));
    }
    SendPageJumpManager::SendPageJump("PVP战斗场景");
    SceneChanges::EnterLevel("PVP", GameType::PVP, true);
}
