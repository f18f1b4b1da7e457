/*
 * Runs the windows of the event dungeons and their pages in the welfare centre. _OnEnable sets
 * what stays the same while the window is open, and RefreshUI redraws the rest from the event:
 * counts, finds, prices and the recommended level. Entering stores the chosen level in the shared
 * EventDungeon before the sweep panel opens. Buying goes through the event too, and then draws
 * everything anew.
 */
#include "ui/legends/dungeon_windows.h"
#include "data/clock/time_data_manager.h"
#include "data/stages/map_data_manager.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/maps.h"
#include "engine/ui/gold_button.h"
#include "features/daily/welfare/welfare.h"
#include "features/stages/entry_modes.h"
#include "framework/core/state.h"
#include "inventory/goods_look.h"
#include "inventory/grants/gains.h"
#include "inventory/heroes/line_up.h"
#include "inventory/pay.h"
#include "sdk/domestic/l_qorvane.h"
#include "shell/hub/foe_face.h"
#include "ui/kit/kit.h"
#include "ui/legends/legend_views.h"
#include "windows/base_panel.h"

COMPONENT(DungeonLevelCard)
COMPONENT(DungeonWare)
COMPONENT(VelloraActivity)
COMPONENT(QuenadraActivity)
WINDOW(VelloraLevelChooseManager, VelloraLevelChoosePanel)
WINDOW(QuenadraLevelManager, QuenadraLevelChoosePanel)

void DungeonWindow::_OnEnable()
{
    const EntryRow::Level &first = StageEntry::rowOf(dungeon.tollType).levels.front();
    showOnStand(*view.host, first.boss);
    view.about->set(MapDataManager::getMapData(first.map)->LMapDescribe());
    // The window opens on its levels, even if it was left with the shop open.
    ButtonOfCloseShop();
    whileShown(TimeDataManager::newDay, [this] { RefreshUI(); });
    RefreshUI();
}

// A count of 0 is the same as 1 here, so a find without a count matches a single one.
static bool holds(const std::vector<ItemAmount> &finds, ItemAmount find)
{
    return std::ranges::any_of(finds, [=](ItemAmount each) {
        return int(each.item) == int(find.item) && std::max(each.count, 1) == std::max(find.count, 1);
    });
}

// Takes out what every level holds, which is told once. What is left grows from one to the next.
static std::vector<ItemAmount> takeCommon(std::vector<std::vector<ItemAmount>> &levels)
{
    // Needs at least one level. From {A, B} and {A, B, C} it returns {A, B} and leaves {} and {C}.
    // The same item in another count is another find and stays with its level.
    std::vector<ItemAmount> common = levels.front();
    std::erase_if(common, [&](ItemAmount find) {
        return !std::ranges::all_of(levels, [&](const auto &finds) { return holds(finds, find); });
    });
    for (auto &finds : levels)
        std::erase_if(finds, [&](ItemAmount find) { return holds(common, find); });
    return common;
}

void DungeonWindow::RefreshUI()
{
    // One name for each level by its index, so a dungeon may have three levels at most.
    static constexpr const char *difficulties[] = {"pyt_35", "pyt_36", "pyt_37"};
    view.remainTime->runUntil(dungeon.endTime);
    view.goldNum->showOwned(dungeon.coin);
    view.purse->showOwned(dungeon.coin);

    std::vector<int> maps;
    std::vector<std::vector<ItemAmount>> finds;
    for (const EntryRow::Level &level : StageEntry::rowOf(dungeon.tollType).levels) {
        maps.push_back(level.map);
        finds.push_back(findsOf(*MapDataManager::getMapData(level.map)));
    }
    // takeCommon also shortens the lists in finds, so it must run before the cards below show what
    // is left in them.
    showFinds(*view.common, takeCommon(finds));
    const size_t next = hardestWithin(LineUp::GetTotalPower(), maps);
    // Asked once for all cards; the list needs an entry for each level, since at() throws beyond
    // its end.
    const EventDungeon::Counts counts = dungeon.GetRemainEnterCount();
    view.levels->fill<DungeonLevelCard>(
        StageEntry::rowOf(dungeon.tollType).levels,
        [&](DungeonLevelCard &card, const EntryRow::Level &level, int index) {
            const auto map = MapDataManager::getMapData(level.map);
            // Tells the last level by its address, so the card must get a reference into the
            // table's own list and not a copy.
            const bool isHardest = &level == &StageEntry::rowOf(dungeon.tollType).levels.back();
            const Sprite face =
                isHardest ? foeFace(*DataManager::Roles.at(level.boss)) : GoodsLook::of(level.boss).icon;
            card.boss->show({face, map->LMapName(), 3 + index, 0, "", toText(level.level)});
            card.levelName->set(text(difficulties[index]));
            card.stars->show(level.stars, 6);
            card.remainTimes->set(text("legend_tries", counts.at(size_t(index))));
            // The level that suits the team's power gets the strongest button and the mark, both
            // by the same index.
            card.enter->means = size_t(index) == next ? GoldButton::Best : GoldButton::Enough;
            setReady(card.enter->object(), dungeon.isOpen() && counts.at(size_t(index)) > 0);
            card.fits->setActive(size_t(index) == next);
            showFinds(*card.finds, finds[size_t(index)]);
            // The three cards come to 0.8, 1 and 1.2 of the full size.
            card.finds->object().setLocalScale(Vec3::One *
                                               (0.8f + 0.2f * float(index))); // so the prize grows
        });
    view.wares->fill<DungeonWare>(vshopCells,
                                  [this](DungeonWare &ware, const VelloraShopCard &card, int index) {
                                      const bool leads = index == 0; // with the host's fragments
                                      ware.Lit->setActive(leads);
                                      ware.CellSprite->show(card.id, card.num);
                                      ware.CellName->set(GoodsLook::of(card.id).name);
                                      ware.CellPrice->show(dungeon.coin, card.cellPriceNum);
                                      // Comes after the price is shown and leaves a button that is
                                      // marked Short as it is; another one in the first place is
                                      // raised to Best.
                                      if (leads && ware.buy->means != GoldButton::Short)
                                          ware.buy->means = GoldButton::Best;
                                  });
}

void DungeonWindow::ButtonOfEnterBattle(int index)
{
    // Set even when no try is left and the call ends with a toast.
    dungeon.currentSelectedLevel = index;
    if (dungeon.GetRemainEnterCount().at(size_t(index)) < 1)
        return toast("qy_activity_01");
    StageEntry::OnShow(dungeon.tollType);
    ShowPanel(PanelName::WSweepPanel);
}

void DungeonWindow::ButtonOfBuy(int index)
{
    const VelloraShopCard &card = vshopCells.at(size_t(index));
    if (dungeon.BuyIt(card))
        GainedGoods::SetGetWindowUI(card.id, card.num);
    // Runs after a failed purchase too; the window of gained goods opens just after a successful
    // one.
    RefreshUI();
}

void DungeonWindow::ReturnButton()
{
    // From the shop the way back leads to the levels, and from there to the main panel.
    view.VShop->isActive() ? ButtonOfCloseShop() : ShowPanel(PanelName::MainPanel);
}

void DungeonWindow::TestButton()
{
    if (HubState::AllowTestButton)
        ItemsManager::Instances().AddItems(dungeon.coin, 10);
}

// The next event may begin while the page is open. Who stands before a fight of the last one has missed it.
void DungeonActivity::created()
{
    // An answer that comes while the page is hidden is passed over.
    LQorvane::OnGotPackageListData.listen(*this, [this] {
        if (isShown())
            Welfare::GetActivityTime();
    });
}

// One fewer from midnight on, not from a second later.
void DungeonActivity::frame()
{
    // With exactly 24 hours left, the second taken off leaves 23:59:59, which is 0 whole days and
    // shows as 1. Without it the page would show 2 at midnight and 1 a second later.
    const TimeSpan left = dungeon.endTime.addSeconds(-1) - TimeDataManager::NowTime();
    remainDay->set(text("dungeon_days", left.days() + 1));
}
