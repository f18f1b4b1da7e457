/*
 * Fills the chosen tab with achievement rows, leads to where they are done and pays out their
 * rewards. Opening the window settles the tab and brings the states up to date, then refresh
 * redraws the dots and the list; a new day and each claim go through refresh as well. Single and
 * collective claims share one path, which marks and pays the rows before it shows the goods in
 * PopLayer. The buttons pass positions in AchDataList, so the list and its cells have to be filled
 * together.
 */
#include "ui/daily/achievement_manager.h"
#include "data/clock/time_data_manager.h"
#include "data/tables/rows/events.h"
#include "engine/text/amounts.h"
#include "features/daily/achievements/deeds.h"
#include "inventory/goods_look.h"
#include "inventory/goods_sum.h"
#include "ui/daily/jumps.h"
#include "ui/daily/task_row.h"
#include "ui/kit/kit.h"
#include "windows/ui_manager_base.h"

WINDOW(AchievementManager, AchievementPanel)

static daily::Goods awardsOf(const Achievement &row)
{
    daily::Goods goods = {{Currencies::Diamond, row.AwardDiamond},
                          {Currencies::Gold, row.AwardGold},
                          {row.AwardItemID, row.AwardItemNumber},
                          {Currencies::Energy, row.AwardVigor},
                          {daily::playerExp, row.AwardPlayerExp}};
    // Rewards a row does not give are dropped: with AwardGold 0 the gold entry goes, and with
    // AwardItemID 0 the item goes whatever its number.
    std::erase_if(goods, [](const GoodsInfo &each) { return !each.Type || each.Num < 1; });
    return goods;
}

static const char *pictureOf(const Achievement &row)
{
    switch (AchievementType(row.MissionType)) {
    case AchievementType::equipment:
        return "anvil";
    case AchievementType::role:
        return "helmet";
    case AchievementType::rune:
        return "crystal-ball";
    case AchievementType::card:
        return "card";
    case AchievementType::player:
        return "medal";
    case AchievementType::level:
        // A level achievement takes the picture of its Deed. Without one it ends at the map, like
        // the types not listed here.
        if (const Deed *deed = Deed::of(row.LevelType))
            return deed->picture;
        break;
    case AchievementType::daily:
        return "calendar";
    }
    return "map";
}

static bool canClaim(const AchievementManager::Row &row)
{
    return row->isReached && !row->isAwardGet;
}

void AchievementManager::_OnEnable()
{
    whileShown(TimeDataManager::newDay, [this] { refresh(); });
    PopLayer->setActive(false);
    // Comes before ChangedAchevement, so that the dots and rows are drawn from the states after
    // this check.
    CheckMissionAchievement();
    setShowComplete();
    // Reading the flag also clears it, so ButtonID counts for one opening. An announcement that
    // sets tab 2 and the flag opens tab 2; the next ordinary opening starts at tab 0 again.
    if (!std::exchange(IsFromAchievent, false))
        ButtonID = 0;
    ChangedAchevement(ButtonID);
}

// The tab is chosen first because UpdateAchieveList reads it back from ButtonLabel. The list is
// revealed from its first row only once it holds the new tab's rows.
void AchievementManager::ChangedAchevement(int tab)
{
    ButtonLabel->choose(tab);
    refresh();
    AchLabels->reveal(0);
}

void AchievementManager::refresh()
{
    ShowHintPoint();
    UpdateAchieveList();
}

void AchievementManager::ShowHintPoint()
{
    // The loop stops before journeyTag, so steps of the hero journey light no dot here. Tabs count
    // from 0, hence the subtraction; UpdateAchieveList adds dailyTag back.
    for (int tag = dailyTag; tag < journeyTag; ++tag)
        ButtonLabel->setDot(tag - dailyTag, CheckAch(false, tag));
}

void AchievementManager::UpdateAchieveList()
{
    AchDataList = ScreenAchieveList(ButtonLabel->chosen() + dailyTag);
    AchLabels->fill<TaskRow>(AchDataList, [](TaskRow &cell, const Row &row) {
        cell.show(row->LName(), row->LDescribe(), awardsOf(*row));
        cell.Sign->setSprite(pictureOf(*row));
        cell.showState(progressOf(*row), row->isReached, row->isAwardGet,
                       row->MissionType == int(AchievementType::level));
        const Deed *deed = Deed::of(row->LevelType);
        // A LevelType without a Deed leads nowhere, and goToLevelType returns false for it, so the
        // button stays closed just as it does behind a shut gate.
        cell.claim->setOpen(deed && daily::isOpen(deed->way));
    });
    showNextStep(*AchLabels, *CollectAll);
    // Claimed rows still count as reached: with 10 rows, 3 claimed and 1 waiting, the text gets 4
    // and 10.
    const auto reached = std::ranges::count_if(AchDataList, [](const Row &row) { return row->isReached; });
    won->set(text("feats_won", int(reached), int(AchDataList.size())));
}

void AchievementManager::BtnSatrtAch(int index)
{
    daily::goToLevelType(AchDataList.at(size_t(index))->LevelType);
}

void AchievementManager::BtnComplete(int index)
{
    claim({AchDataList.at(size_t(index))});
}

void AchievementManager::BtnCollectAll()
{
    claim(AchDataList);
}

// Rows that are not reached or already claimed are skipped, so BtnCollectAll can hand over the
// whole tab. It passes AchDataList itself, which refresh replaces, so rows must not be used after
// that call. If nothing was claimable, no pop-up appears, but the list is still redrawn.
void AchievementManager::claim(const Rows &rows)
{
    daily::Goods goods;
    for (const Row &row : rows)
        if (canClaim(row)) { // midnight may have opened it again
            setAwardGot(*row);
            AddAchievementAward(*row);
            std::ranges::move(awardsOf(*row), std::back_inserter(goods));
        }
    if (!goods.empty())
        showAwards(daily::summed(goods));
    refresh();
}

void AchievementManager::showAwards(const daily::Goods &goods)
{
    // These four ids take their names from the text table; for other ids GoodsLook supplies the
    // name.
    static const std::map<int, const char *> names = {{Currencies::Diamond, "home_71"},
                                                      {Currencies::Gold, "home_70"},
                                                      {Currencies::Energy, "pvp_98"},
                                                      {daily::playerExp, "pvp_99"}};
    PopLayer->setActive(true);
    awards->fill<ItemCell>(goods, [](ItemCell &cell, const GoodsInfo &each) {
        const int id = each.Type;
        cell.show(id);
        cell.caption->set(
            formatted("{0} X {1}", {names.contains(id) ? text(names.at(id)) : GoodsLook::of(id).name,
                                    amountText(each.Num)}));
    });
    awards->flyIn();
}

void AchievementManager::SureToGetAward()
{
    PopLayer->setActive(false);
    refresh();
}

void AchievementManager::Back()
{
    PopLayer->isActive() ? SureToGetAward() : UIManagerBase::Instances->leave(CurrentPanelName);
}
