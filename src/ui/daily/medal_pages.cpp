/*
 * Lets the player commit to a season's type, then shows that season's progress and pays out its
 * rewards. Choosing is two steps: Select marks an entry and redraws, and ConfirmSelect stores its
 * type once a pop-up is accepted. The season page keeps no copy of the record: it redraws from
 * MedalDataManager when shown and again at each change notice until it is hidden. Its rows must be
 * filled before the scroll jump and the milestone are worked out, since both count the cells.
 * Claims check the occasion and the reward again at the press.
 */
#include "ui/daily/medal_pages.h"
#include "data/clock/occasion.h"
#include "data/tables/rows/heroes.h"
#include "engine/ui/canvas.h"
#include "features/daily/medal/medal_rows.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "framework/notice/tips_window.h"
#include "framework/text/times.h"
#include "inventory/grants/grants.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/skins.h"
#include "shell/hub/displays.h"
#include "ui/kit/kit.h"

COMPONENT(ChoiseMedalTypePanel)
COMPONENT(MedalRewardItem)
COMPONENT(MedalPanel)

// --- The choice

void ChoiseMedalTypePanel::shown()
{
    openMedalPanelBtn->isIdle = true; // it binds for a season, so it shines only for who has chosen
    Refresh();
}

void ChoiseMedalTypePanel::Refresh()
{
    const HeroRoster &heroes = HeroRoster::Instance();
    // Cells follow the order of medalTypeConfigs, so the place of a cell is the index that Select
    // expects and also the number in the season's text key.
    content->fill<ItemCell>(medalTypeConfigs, [&](ItemCell &cell, const MedalTypeConfig &season, int i) {
        const auto skin = HeroSkins::FindSkin(season.skinID);
        cell.show(season.skinID);
        cell.caption->set(skin->LBackIcon());
        cell.setChosen(i == selectedConfigIndex);
        // The owned tag needs both the hero and the skin; having just one of them leaves the tag
        // empty.
        cell.setTag(heroes.IsOwnRole(season.skinID) && skin->isOwn ? text("medal_owned") : "");
        if (i == selectedConfigIndex) {
            selectHero->show(HubDisplays::GetRoleModel(skin->RoleModel));
            seasonName->set(text("medal_season_" + toText(i)));
        }
    });
}

void ChoiseMedalTypePanel::Select(int index)
{
    // The index is set before the redraw, because Refresh marks the cell and changes the model and
    // season name by comparing with it.
    selectedConfigIndex = index;
    openMedalPanelBtn->isIdle = false;
    Refresh();
}

void ChoiseMedalTypePanel::ConfirmSelect()
{
    // Uses at(), so an index outside the configured seasons throws instead of reading past the
    // list.
    const MedalTypeConfig &season = medalTypeConfigs.at(size_t(selectedConfigIndex));
    const auto skin = HeroSkins::FindSkin(season.skinID);
    // Goes on only if the skin's RoleID equals the season's skinID; otherwise the press ends here
    // without a pop-up.
    if (skin->RoleID != season.skinID)
        return;
    // The callback copies the type, so it needs neither this panel nor the config entry when the
    // player answers.
    TipsWindow::Instance().CreatPopWindow(
        text("vmpr_12") + text("medal_skin", skin->LRoleName(), skin->LBackIcon()), [type = season.Type] {
            // Checked at the moment of confirming: a type index other than zero stays, so a second
            // confirmation can't replace the season.
            if (!MedalDataManager::MedalActivityTypeIndex())
                MedalDataManager::SetType(type);
        });
}

// --- The season

void MedalRewardItem::UpdateInfo(const MedalReward &row)
{
    const MedalRecord &season = MedalDataManager::season();
    // Both tracks of a row share one received state, and each track passes the state from which it
    // counts as taken: Free for the normal rewards, Both for the advanced ones.
    const auto showTrack = [&](CellList &cells, const daily::Goods &goods, int received, bool isBought) {
        // A track has room for two goods here; a third in the list would not be drawn.
        cells.fill<ItemCell>(std::min<size_t>(goods.size(), 2), [&](ItemCell &cell, int i) {
            const bool isTaken = season.received(row.ID) >= received;
            // Goods already taken are shown as listed. Those still to come go through
            // insteadOfOwned, so the cell shows what would be given in place of something the
            // player has.
            const GoodsInfo gift = isTaken ? goods[size_t(i)] : Grants::insteadOfOwned(goods[size_t(i)]);
            cell.show(gift.Type, gift.Num);
            cell.setTicked(isTaken);
            if (const auto padlock = cell.object().find("Padlock"))
                padlock->setActive(!isBought);
            // Highlighted when the track is bought, the level is reached and this track is not yet
            // taken. At medal level 5 a row of level 5 qualifies, one of level 6 does not.
            cell.setChosen(isBought && row.level <= season.playerMedalLevel &&
                           season.received(row.ID) < received);
        });
    };
    levelText->set(toText(row.level) + text("vmpr_18"));
    levelText->setColor(row.level <= season.playerMedalLevel ? Theme::Gold : Theme::Text);
    get<Image>()->setSprite(MedalDataManager::canReceive(row) ? "accent" : "plate");
    showTrack(*normalReward, row.NormalMedalReward(), MedalRecord::Free, true);
    showTrack(*advancedReward, row.AdvancedMedalReward(), MedalRecord::Both, season.medalAdvanced());
    for (const CellList *track : {normalReward.get(), advancedReward.get()}) // what is still to come is pale
        track->object().getOrAdd<CanvasGroup>().setAlpha(row.level <= season.playerMedalLevel ? 1 : 0.75f);
    if (receiveBtn)
        receiveBtn->setActive(MedalDataManager::canReceive(row));
}

void MedalPanel::shown()
{
    // Registered under this panel, the same key that hidden() uses to drop it. UpdateInfos has to
    // fill the rows before the jump starts, as the jump limits its index by their count.
    changed.listen(*this, [this] { UpdateInfos(); });
    UpdateInfos();
    UpdateActivityInfo();
    start(JumpToCurrentReceivedIndex());
}

void MedalPanel::hidden()
{
    changed.forget(*this);
}

void MedalPanel::UpdateInfos()
{
    const MedalRecord &pass = season();
    const auto next = playerNextMedalReward();
    // The bar divides by the next reward's exp, so without one the method returns before it
    // changes anything, the row list included.
    if (!next)
        return;
    medalLevelText->set(toText(pass.playerMedalLevel));
    // With 30 exp held and 120 needed the bar stands at 0.25 and its text ends in 30/120.
    medalExpSlider->showPart(float(pass.playerMedalExp) / float(next->exp),
                             text("vmpr_14") + toText(pass.playerMedalExp) + "/" + toText(next->exp));
    lockPic->setActive(!pass.medalAdvanced());
    // Stays until the superior track is held; after the first paid track only its caption changes,
    // to the finer offer.
    upgradeMedalBtn->setActive(!pass.superAdvance);
    upgradeMedalBtn->find("Caption")->get<Text>()->set(
        text(pass.medalAdvanced() ? "medal_finer" : "medal_upgrade"));
    claimDot->setActive(hasBonusNotReceive());
    setReady(*receiveAllBtn, hasBonusNotReceive());
    medalScroll->fill<MedalRewardItem>(pass.medalRewardList(),
                                       [](MedalRewardItem &cell, const auto &row) { cell.UpdateInfo(*row); });
    // The milestone item lies outside the scroll's cells, so filling them doesn't refresh it.
    ShowMilestone();
}

void MedalPanel::UpdateActivityInfo()
{
    activityPic->setSprite(Sprite(medalInfo().photo1));
    activityText->set(text("medal_season_" + toText(medalInfo().info)));
    activityDurText->set(text("vmpr_17") + dayText(season().MedalStartTime) + " - " +
                         dayText(season().MedalEndTime()));
}

void MedalPanel::ShowMilestone()
{
    const auto rows = season().medalRewardList();
    const Rect view = medalScroll->rect().onCanvas();
    int last = 0;
    // Keeps the highest index whose left-to-right position lies before the right edge. With cells
    // at 0, 200, 400 and 600 and an edge at 500, last becomes 2. Without cells it stays 0, which
    // is why the rows are checked before at().
    for (int i = 0; i < medalScroll->count(); ++i)
        if (medalScroll->cell<Object>(i).position().x < view.right())
            last = i;
    if (!rows.empty())
        milestone->UpdateInfo(*rows.at(size_t(milestoneAfter(last))));
}

Routine MedalPanel::JumpToCurrentReceivedIndex()
{
    co_await seconds(0); // until the rows have their places
    // With no cells the count gives -1, which the test below turns into no scrolling; an index
    // past the end is held to the last cell.
    const int index = std::min(GetCurrentReceiveRewardIndex(), medalScroll->count() - 1);
    MDebug::Log(index);
    if (index >= 0)
        medalScroll->reveal(index);
    // Needed after the reveal, since the last row in sight may have moved.
    ShowMilestone();
}

void MedalPanel::BtnReceive(int index)
{
    if (Occasion::of("medal").tellIfOver())
        return;
    // The index is a place in the reward list. The claim is tested again here, so a press on a row
    // that is locked or already taken does nothing.
    if (const auto row = season().medalRewardList().at(size_t(index)); canReceive(*row))
        ReceiveBonus(GetBonusDataFromMedalReward(*row));
}

void MedalPanel::BtnReceiveAll()
{
    if (Occasion::of("medal").tellIfOver())
        return;
    if (!hasBonusNotReceive())
        return toast("medal_nothing");
    ReceiveAllReword();
    // The claim changes which row is current, so the list moves on to it.
    start(JumpToCurrentReceivedIndex());
}

// --- For developers

void MedalPanel::TestAddExp()
{
    if (HubState::AllowTestButton)
        AddMedalExp(100, false);
}

void MedalPanel::TestResetTask()
{
    if (HubState::AllowTestButton)
        ResetMedalTask();
}

void MedalPanel::TestClearAll()
{
    // Runs only through the confirm button; the cancel button gets no action.
    const auto clear = [] {
        ClearAllMedalData();
        TipsWindow::Instance().CreatTips("战令备份存档已清除!");
    };
    if (HubState::AllowTestButton)
        TipsWindow::Instance().CreatPopWindow("确认清除所有期战令数据？(该操作将清除所有战令备份数据!)",
                                              "确认", "取消", clear, nullptr);
}

void MedalPanel::Cleardata()
{
    if (HubState::AllowTestButton)
        TipsWindow::Instance().CreatPopWindow("确认选择重置已选择的勋章？", ClearMedalData);
}
