/*
 * Asks whether to sweep a stage once or several times, and then shows what the sweeps brought. The
 * question and the results share the stage, kind, mode and loot through the statics of Sweeps, so
 * these must be set before a window opens and draws them. Question, sweep and video each pass
 * through openBehindSpinner, whose one routine also keeps a second request out. After the spinner
 * the results window opens and takes a run forward by itself, step by step, drawing everything
 * anew after each.
 */
#include "ui/stages/sweep_windows.h"
#include "combat/core/scene/player_manager.h"
#include "data/clock/time_data_manager.h"
#include "data/stages/map_data_manager.h"
#include "data/tables/rows/maps.h"
#include "engine/ui/layout.h"
#include "features/stages/story.h"
#include "framework/battle/game_manager.h"
#include "framework/core/m_debug.h"
#include "framework/notice/tips_window.h"
#include "inventory/goods_sum.h"
#include "inventory/stages/stage_drops.h"
#include "inventory/window_pages.h"
#include "shell/hub/ui_game_manager.h"
#include "ui/kit/kit.h"
#include "ui/stages/input_hold.h"
#include "windows/ui_manager_base.h"

COMPONENT(SweepPrice)
COMPONENT(SweepRow)
WINDOW(WarningSweepmanager, WarningSweep_Window)
WINDOW(SweepResultsManager, SweepResults_Window)

static std::string sweepTitle(bool isElite)
{
    return text(isElite ? "pyt_125" : "pyt_124");
}

static std::string sweptStageName()
{
    const auto &stage = Sweeps::SweepMapData;
    return stage ? stage->MapChapter + "  " + stage->LMapName() : "";
}

// Whether something is lacking. If so, the player is told what.
static bool lacks(Sweeps::Lack lack)
{
    // A missing ticket can be had in the shop, so that answer offers the way there; the other
    // lacks get a short notice. In each case true means that the caller must not go on.
    if (lack == Sweeps::Lack::Ticket)
        confirm("pyt_123", [] { ShopPage::leaveFor(ShopPage::Packs, Sweeps::ticket); });
    else if (lack != Sweeps::Lack::None)
        toast(lack == Sweeps::Lack::Energy ? "pyt_55" : "pyt_29");
    return lack != Sweeps::Lack::None;
}

// --- The question

void SweepPrice::show(const std::string &words, int sweeps)
{
    caption->set(words);
    energy->show(Currencies::Energy, sweeps * Sweeps::energy);
    tickets->show(Sweeps::ticket, sweeps);
    setReady(object(), Sweeps::nextRun() > 0); // last: the prices change its look, too
}

void SweepPrice::showRun()
{
    // With 7 sweeps possible the button names and prices 7. With 0 it shows the price of one, and
    // show() still makes it look not ready, because it asks nextRun() itself.
    const int sweeps = std::max(1, Sweeps::nextRun()); // without any left, a press tells that
    show(text("sweep_run", sweeps), sweeps);
}

// The boss's fragments come first, while there are any today.
static std::vector<GoodsInfo> goodsToFind(const MapData &stage)
{
    std::vector<GoodsInfo> goods = StageDrops::possibleDrops(stage);
    // The boss's fragments may be among the possible drops already. They are taken out first, so
    // that they are not listed twice, and stay out when no drops remain today.
    std::erase_if(goods, [&](const GoodsInfo &found) { return int(found.Type) == stage.DropDebrisID; });
    if (MapDataManager::getDropTimes(stage, HubState::tollgateMode) > 0)
        goods.emplace(goods.begin(), stage.DropDebrisID, 0);
    return goods;
}

void WarningSweepmanager::_OnEnable()
{
    sweepNumTxt->set(sweepTitle(Story::isElite()));
    stageName->set(sweptStageName());
    if (!Sweeps::SweepMapData)
        return;
    One->show(text("sweep_once"), 1);
    Ten->showRun();
    whileShown(TimeDataManager::newDay, [this] { Ten->showRun(); });
    finds->showGoods(goodsToFind(*Sweeps::SweepMapData));
}

void WarningSweepmanager::ClickOneSweep()
{
    MDebug::Log("扫荡一次");
    // The question closes only when the sweep was accepted. After a refusal it stays, and the
    // player may choose the other button.
    if (SweepResultsManager::sweep(SweepKind::One))
        HidePanelSelf();
}

void WarningSweepmanager::ClickTenSweep()
{
    MDebug::Log("扫荡十次");
    if (SweepResultsManager::sweep(SweepKind::Ten)) {
        MDebug::Log("前一界面一键十级");
        HidePanelSelf();
    }
}

// --- The results

void SweepRow::show(const Sweeps::Loot &loot)
{
    const size_t finds = loot.goods.size();
    // Two cells follow the goods: with 3 finds, cells 0 to 2 are goods, 3 is the experience and 4
    // the gold. So even a sweep without finds fills two cells.
    goods->fill<ItemCell>(finds + 2, [&](ItemCell &cell, size_t index) {
        if (index < finds)
            cell.show(loot.goods[index].Type, loot.goods[index].Num, loot.goods[index].Quality);
        else if (index == finds)
            cell.show(
                {HubDisplays::_ConsumablesIcon[4], text("sweep_experience"), 1, 0, toText(loot.experience)});
        else
            cell.show(Currencies::Gold, loot.gold);
    });
}

static Sweeps::Loot sumOf(const std::vector<Sweeps::Loot> &sweeps)
{
    Sweeps::Loot sum;
    for (const Sweeps::Loot &loot : sweeps) {
        sum.experience += loot.experience, sum.gold += loot.gold;
        sum.goods.insert(sum.goods.end(), loot.goods.begin(), loot.goods.end());
    }
    sum.goods = summed(sum.goods);
    return sum;
}

// Runs from a request until its window has been opened. While it does, ask(), sweep() and
// sweepForVideo() open nothing more.
static RunningRoutine spinning;

static Routine spin()
{
    const InputHold hold(HubState::SweepLoad);
    co_await unscaledSeconds(0.4f);
}

static Routine spinBefore(std::function<void()> next)
{
    // The wait is a routine of its own so that its InputHold has ended before next() opens a
    // window; otherwise that window would come up under the cover.
    co_await spin();
    next();
}

static void openBehindSpinner(std::function<void()> open)
{
    spinning =
        UIGameManager::Instance().start(spinBefore(std::move(open))); // the window that asked may close
}

void WarningSweepmanager::ask(std::shared_ptr<const MapData> stage)
{
    if (spinning)
        return;
    // The lambda holds its own share of the stage, which thus outlives the spinner. OnShow comes
    // before OpenPanel, since _OnEnable reads SweepMapData.
    openBehindSpinner([stage] {
        OnShow(stage);
        UIManagerBase::Instances->OpenPanel(PanelName::WarningSweep_Window);
    });
}

bool SweepResultsManager::sweep(SweepKind wanted)
{
    // lacks() stands last because it speaks to the player: a second press during the spinner is
    // dropped without a word.
    if (spinning || !SweepMapData || lacks(lack()))
        return false;
    // The sweep begins only after the spinner. What was there at the press may be gone by then, so
    // the answer of begin() is checked again, and the results open only if nothing lacks.
    openBehindSpinner([wanted] {
        if (!lacks(begin(wanted, PlayerManager::coins)))
            UIManagerBase::Instances->OpenPanel(PanelName::SweepResults_Window);
    });
    return true;
}

void SweepResultsManager::sweepForVideo(const std::shared_ptr<const MapData> &stage, TOLLGATE_MODE of)
{
    const auto question = WarningSweepmanager::Instance();
    const bool isBusy = HubState::isInGame || GameManager::Instance().isLoading || spinning ||
                        (Self && Self->isShown()) || (question && question->isShown());
    // The player has watched the video, so the free sweep is made in any case. Being busy only
    // ends the method before it overwrites the stage and loot that an open window may be showing.
    const Loot found = sweepFree(*stage, of, isBusy ? 0 : PlayerManager::coins);
    if (isBusy)
        return;
    HubState::IsSweep = true; // the notice of better gear leads out of its window
    SweepMapData = stage;
    kind = SweepKind::Video;
    mode = of;
    loot = {found};
    openBehindSpinner([] { UIManagerBase::Instances->OpenPanel(PanelName::SweepResults_Window); });
}

// In up to three rows of the same length, smaller where they are many.
static void fitIn(CellList &goods)
{
    constexpr float room = 560, gap = 14;
    const int count = goods.count(), rows = count > 8 ? 3 : count > 4 ? 2 : 1;
    auto &grid = *goods.get<GridLayout>();
    grid.columns = (count + rows - 1) / rows;
    // A row of n cells has n - 1 gaps, hence the gap added to the room. Ten goods make 3 rows of
    // 4, where 129.5 would fit but 112 is the limit; four make one row at 129.5; six make 2 rows
    // of 3 at the limit of 146.
    const float size = std::min(rows > 2 ? 112.f : 146.f, (room + gap) / float(grid.columns) - gap);
    grid.cellSize = {size, size};
}

void SweepResultsManager::_OnEnable()
{
    // Chosen before the first refresh, which reads it: a run opens with its single sweeps,
    // anything else with the sum.
    views->choose(kind == SweepKind::Ten ? 1 : 0);
    whileShown(TimeDataManager::newDay, [this] { refresh(); });
    refresh();
    if (kind == SweepKind::Ten)
        start(run());
    else
        SweepOneParents->goods->flyIn();
}

void SweepResultsManager::_OnDisable()
{
    Sweeps::end();
    TipsWindow::Instance().OpenEquWindow(false);
}

void SweepResultsManager::refresh()
{
    const bool isRun = kind == SweepKind::Ten;
    sweepNumTxt->set(sweepTitle(mode == TOLLGATE_MODE::精英));
    SweepChapterName->set(sweptStageName());
    ticketsLeft->showOwned(ticket);

    // Before a first sweep is in, an empty loot is shown, because back() must not be called on an
    // empty list. The cells have to be filled before fitIn counts them.
    SweepOneParents->show(isRun ? sumOf(loot) : loot.empty() ? Loot() : loot.back());
    fitIn(*SweepOneParents->goods);
    // While a run goes on its rows are shown whatever tab is chosen, and the tabs are hidden.
    // Afterwards the tab decides.
    const bool showsEach = isRun && (IsSweepIng || views->chosen() == 1);
    SweepOneParents->object().setActive(!showsEach);
    SweepTenPatents->setVisible(showsEach);
    views->setVisible(isRun && !IsSweepIng);
    SweepTenPatents->fill<SweepRow>(isRun ? loot.size() : 0, [](SweepRow &row, int index) {
        row.number->set(index + 1);
        row.show(loot[size_t(index)]);
    });

    further->setActive(kind != SweepKind::Video);
    LoadMask->setActive(IsSweepIng);
    sweepOneButton->show(text("sweep_once"), 1);
    sweepOneButton->object().setActive(!IsSweepIng);
    sweepTenButton->showRun();
    sweepTenButton->object().setActive(!IsSweepIng);
}

Routine SweepResultsManager::run()
{
    while (IsSweepIng) {
        co_await seconds(0.8f);
        if (!ClickSweepTen())
            break;
    }
}

bool SweepResultsManager::ClickSweepTen()
{
    // refresh() also follows a step that failed, so that the mask, tabs and buttons agree with
    // IsSweepIng before the run is left.
    const bool isShort = lacks(next(PlayerManager::coins));
    refresh();
    if (isShort)
        return false;
    const int last = SweepTenPatents->count() - 1;
    SweepTenPatents->cell<SweepRow>(last).goods->flyIn();
    SweepTenPatents->reveal(last);
    return true;
}

void SweepResultsManager::OnPointDown(int cell)
{
    SweepOneParents->goods->cell<ItemCell>(cell).hold();
}

void SweepResultsManager::OnPointUp(int)
{
    ItemCell::letGo();
}

void SweepResultsManager::again(SweepKind wanted)
{
    // The window closes only for a sweep that was accepted; a run that is still going, or a lack,
    // leaves it as it is.
    if (IsSweepIng || !sweep(wanted))
        return;
    if (wanted == SweepKind::Ten)
        MDebug::Log("当前界面一键十级");
    HidePanelSelf();
}
