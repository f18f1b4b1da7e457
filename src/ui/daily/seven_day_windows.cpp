/*
 * Runs the seven-day event: daily tasks earn points, and points unlock rewards along a bar. The
 * panel turns the chosen day into a task list, sends the player to where a task is done, and hands
 * claims to SevenDayDataManager. Progress notices and paid deliveries reach it while it is shown.
 * The tables give the order of tasks, rewards and boxes, so the positions passed by buttons index
 * the same lists that filled the cells. A separate window sells points, and an announcement leads
 * into the panel or on to the next announcement.
 */
#include "ui/daily/seven_day_windows.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/events.h"
#include "data/tables/rows/shops.h"
#include "economy/purchases/pay_manager.h"
#include "inventory/grants/grants.h"
#include "inventory/heroes/roster.h"
#include "inventory/pay.h"
#include "inventory/window_pages.h"
#include "shell/hub/loading_pages.h"
#include "shell/hub/ui_game_manager.h"
#include "shell/main_menu/menu_gates.h"
#include "ui/daily/jumps.h"
#include "ui/daily/task_row.h"
#include "ui/heroes/hero_args.h"
#include "ui/kit/kit.h"
#include "ui/main_menu/main_panel_manager.h"
#include "windows/ui_manager_base.h"

COMPONENT(SevenDayRewardItem)
COMPONENT(SevenDayChargeItem)
COMPONENT(SevenDayActivityWindow)
WINDOW(SevenDayPanel, SevenDayPanel)
WINDOW(BuySevenDayExpWindow, BuySevenDayExp_Window)

void SevenDayRewardItem::UpdateInfos(const SevenDayReward &reward)
{
    // A received reward is shown as listed; one still to come shows what insteadOfOwned would give
    // in its place.
    const GoodsInfo listed = SevenDayDataManager::ItemDatas(reward),
                    gift = reward.IsReceived ? listed : Grants::insteadOfOwned(listed);
    goods->show(gift.Type, gift.Num);
    const bool isDue = SevenDayDataManager::CanReceive(reward);
    goods->setChosen(isDue);
    goods->setTicked(reward.IsReceived);
    scoreText->set(toText(reward.AwardSeven));
    scoreText->setVisible(!isDue); // its place is the button's then
    // While the reward is due, the score moves from its own label to the goods' tag, so the
    // label's text must be set before this line.
    goods->setTag(isDue ? scoreText->text() : "");
    Collect->object().setActive(isDue);
    Collect->means = GoldButton::Free;
    // Compares addresses, not values: the last reward is enlarged only if the caller passes the
    // table's own entry. A copy would never match.
    const bool isGrand = &reward == &*DataManager::SevenDayRewards.all().back();
    goods->object().setLocalScale(isGrand ? Vec3{1.12f, 1.12f, 1} : Vec3{1, 1, 1});
}

// --- The week

void SevenDayPanel::_Awake()
{
    SetFirstEnter();
    // Days count from 1 and tabs from 0, so on day 3 this picks tab 2. An index that is already
    // zero or more is kept.
    if (selectDayIndex < 0)
        selectDayIndex = CurDay() - 1;
}

void SevenDayPanel::_OnEnable()
{
    // Comes before the listeners and the drawing, so the first redraw already includes hero tasks
    // completed here.
    CompleteHeroTask(); // levels are gained without a word
    whileShown(onTaskProgressChange, [this](const SevenDayTask *task) { OnTaskProgressChange(task); });
    // A delivery names no task, so the handler gets null.
    whileShown(PayManager::delivered, [this] { OnTaskProgressChange(nullptr); }); // one may ask for payments
    UpdateInfos();
}

void SevenDayPanel::frame()
{
    // Set again every frame so that the countdown keeps moving while the panel is open.
    RemainTimeText->set(ActivityRemainTimeString());
}

namespace {
struct TaskPlace {
    PanelName window = PanelName::Null; // where it is done
    const char *picture = "map";
};
}

// Picks the window and picture for a task by its kind: gear by EquType, stages by MapType, the
// rest by Type. A stage with MapType 3 leads to WPyrelleTowerPanel with the lighthouse. The place
// in each table is the number in the task, so entries can't be moved, and the empty ones hold
// their numbers.
static TaskPlace placeOf(const SevenDayTask &task)
{
    using enum PanelName;
    static constexpr TaskPlace byMapType[] = {{},
                                              {TollgatePanel, "sailboat"},
                                              {PvpSelectPanel, "boxing-glove"},
                                              {WPyrelleTowerPanel, "lighthouse"},
                                              {WPrisonPanel, "chain"},
                                              {PvpSelectPanel, "trophy"},
                                              {UniverseChaseOrdersPanel, "comet"},
                                              {WPolicePanel, "shield"},
                                              {WorldBossReadyPanel, "octopus"},
                                              {SparkSelectPanel, "flame"}};
    static constexpr TaskPlace byType[] = {{},
                                           {},
                                           {},
                                           {WShopPanel, "coins"},
                                           {Null, "flag"},
                                           {Null, "house"},
                                           {ChargePanel_Window, "gem"},
                                           {TeamPanel, "helmet"}};
    static constexpr PanelName byEquType[] = {Null,
                                              EquipmentPanel,
                                              EquipmentPanel,
                                              SpecialEquipmentPanel,
                                              SpecialEquipmentPanel,
                                              ScienceTechnologyPanel,
                                              ScienceTechnologyPanel,
                                              BlessPanel,
                                              BlessPanel,
                                              EquipmentPanel};
    const auto at = []<class Entry, size_t count>(const Entry(&list)[count], int i) {
        // A negative number becomes huge in the cast, so it falls outside like one that is too
        // large. Both give a default entry, which for a TaskPlace is no window and the map
        // picture.
        return size_t(i) < count ? list[i] : Entry();
    };

    if (task.Type == int(SevenDayTaskType::Gear))
        return {at(byEquType, task.EquType), "hammer"};
    return task.Type == int(SevenDayTaskType::Stage) ? at(byMapType, task.MapType) : at(byType, task.Type);
}

// Union and home tasks don't go through daily::jump in PanelJump, so they are judged by menu
// progress, and progress equal to the threshold is still closed.
static bool hasOpened(const SevenDayTask &task)
{
    switch (SevenDayTaskType(task.Type)) {
    case SevenDayTaskType::Union:
        return MenuGates::progress() > opensAbove::unions;
    case SevenDayTaskType::Hometown:
        return MenuGates::progress() > opensAbove::airport;
    default:
        return daily::isOpen(placeOf(task).window);
    }
}

// Takes the task handle that the list holds, so that copy_if can use it directly.
static bool canReceive(const SevenDayDataManager::Task &task)
{
    return SevenDayDataManager::CanReceive(*task);
}

void SevenDayPanel::UpdateInfos()
{
    UpdateSevenDayBtns();
    UpdateTasks();
    UpdateExpNum();
    UpdateRewardItems();
}

void SevenDayPanel::UpdateTasks()
{
    // The list is kept as a member because the row buttons later look up their task in it by
    // position; the rows and this list must be filled together.
    sevenDayTasks = GetTasks(selectDayIndex + 1);
    TasksScroll->fill<TaskRow>(sevenDayTasks, [](TaskRow &cell, const Task &task) {
        cell.show(text(task->Describe), "", daily::goodsOf(task->Item, task->ItemNum));
        cell.Sign->setSprite(placeOf(*task).picture);
        cell.showState({curCompleteTimes(*task), task->Target}, IsCompleted(*task), task->IsReceived);
        cell.claim->setOpen(hasOpened(*task));
    });
    showNextStep(*TasksScroll, *CollectAll);
}

void SevenDayPanel::UpdateExpNum()
{
    ExpNumText->set(toText(CurExp()));
    // Measured against the last reward's score, so the table must have an entry and end with the
    // highest. At 60 points of 120 the bar is half full.
    ExpProgressBar->showPart(float(CurExp()) / float(DataManager::SevenDayRewards.all().back()->AwardSeven));
}

void SevenDayPanel::UpdateRewardItems()
{
    std::vector<int> thresholds;
    for (const auto &reward : DataManager::SevenDayRewards)
        thresholds.push_back(reward->AwardSeven);
    // Marks sit by score on the same scale as the bar. The index passed on is the place in the
    // reward table, and BtnReceiveReward relies on it too.
    ExpProgressBar->fillMarks<SevenDayRewardItem>(
        thresholds, thresholds.back(),
        [](SevenDayRewardItem &mark, int i) { mark.UpdateInfos(*DataManager::SevenDayRewards[size_t(i)]); });
}

void SevenDayPanel::UpdateSevenDayBtns()
{
    SevenDayBtns->choose(selectDayIndex);
    // Day numbers are one above tab positions here. On day 3, days 4 and later show the lock.
    for (int day = 1; day <= days; ++day) {
        SevenDayBtns->tab(day - 1).find("Lock")->setActive(day > CurDay());
        SevenDayBtns->setDot(day - 1, isTaskDue(day));
    }
}

void SevenDayPanel::SelectDay(int index)
{
    // The index counts from 0 and CurDay from 1: on day 3, index 2 is accepted and index 3 is
    // refused.
    if (index < CurDay())
        selectDayIndex = index;
    else
        toast("week_day_locked");
    // Also runs after a refusal, which sets the tabs back to the day still selected.
    UpdateInfos();
}

void SevenDayPanel::BtnReceive(int index)
{
    // Tested again at the press, so a row that isn't due does nothing.
    if (const Task task = sevenDayTasks.at(size_t(index)); CanReceive(*task))
        ReceiveTaskReward(task);
}

void SevenDayPanel::BtnCollectAll()
{
    std::vector<Task> ready;
    // Gathers the due tasks of the chosen day's list, not those of the other days, and claims them
    // in one call.
    std::ranges::copy_if(sevenDayTasks, std::back_inserter(ready), canReceive);
    ReceiveTaskRewards(ready);
}

void SevenDayPanel::BtnReceiveReward(int index)
{
    if (SevenDayReward &reward = *DataManager::SevenDayRewards[size_t(index)]; CanReceive(reward))
        ReceiveReward(reward);
    else
        ExpProgressBar->marks->cell<SevenDayRewardItem>(index).goods->TellName();
}

void SevenDayPanel::TestAddCompleteTimes(int index)
{
    // Large targets advance by a tenth and others by one: 250 gains 25 per press, 100 gains 1.
    if (const Task task = sevenDayTasks.at(size_t(index)); HubState::AllowTestButton)
        AddTaskCompleteTimes(*task, task->Target > 100 ? task->Target / 10 : 1);
}

// --- To where a task is done

void SevenDayPanel::BtnGoto(int index)
{
    PanelJump(*sevenDayTasks.at(size_t(index)));
}

// Four ways out: the union scene by way of the main panel, a plain window jump, a notice that the
// home is closed, or loading the home scene.
void SevenDayPanel::PanelJump(const SevenDayTask &task)
{
    const auto type = SevenDayTaskType(task.Type);
    if (type == SevenDayTaskType::Union) {
        InterfaceJump(PanelName::MainPanel);
        MainPanelManager::Instance()->BtnOfOpenUnionScene();
    } else if (type != SevenDayTaskType::Hometown) {
        const PanelName way = placeOf(task).window;
        // Replaces the hero on all three pages with the first owned one, even if another was
        // picked. The science window is left out of this.
        if (type == SevenDayTaskType::Gear && way != PanelName::ScienceTechnologyPanel)
            HerosPanelArgs::role = EquipmentPage::role = BlessPage::role =
                HeroRoster::Instance().ScreenRole(AttributeEnum::RoleIsOwn, 1)->front();
        daily::jump(*this, way);
    } else if (MenuGates::progress() <= opensAbove::airport) {
        // The notice number is set before the window opens.
        CueNotOpenPage::ShowID = 1;
        ShowPanel(PanelName::CueNotOpen_Window);
    } else if (!std::exchange(UIManagerBase::IsInCoroutine, true)) {
        // Started on the game manager rather than on this panel, since the routine goes on across
        // a scene change and hides the panel itself.
        UIGameManager::Instance().start(OpenHomeScene());
    }
}

Routine SevenDayPanel::OpenHomeScene()
{
    // The cover goes up before the load begins, and the panels are swapped only once the scene is
    // there.
    SceneChanges::SetCover_MainMask(true);
    co_await loadScene("jiayuan");
    UIManagerBase::IsInCoroutine = false;
    UIManagerBase::Instances->HidePanel(PanelName::SevenDayPanel);
    UIManagerBase::Instances->OpenPanel(PanelName::HomeDisplayPanel);
}

// --- Experience for sale

static const GiftBoxData &weekBox(int id)
{
    if (const auto box = DataManager::giftBoxData.find(&GiftBoxData::ID, id))
        return *box;
    // A box ID missing from the table stops with an error, as the callers take a reference and
    // have no empty case.
    throw std::runtime_error("no gift box " + toText(id));
}

void SevenDayChargeItem::Init(const GiftBoxData &box)
{
    chargeItemName->set(box.LInfo());
    items->showGoods(box.Good, box.GoodNum);
    priceText->set(PayManager::priceOf(box.ID));
}

void BuySevenDayExpWindow::_OnEnable()
{
    static constexpr const char *pictures[] = {"scroll", "book", "books"};
    ChargeItemsParent->fill<SevenDayChargeItem>(BoxIDs, [](SevenDayChargeItem &offer, int id, int place) {
        offer.Init(weekBox(id));
        // Pictures repeat after three offers, so a fourth would get the scroll again.
        offer.picture->setSprite(pictures[size_t(place) % std::size(pictures)]);
        // Marks the third offer, tied to the number of pictures and not to the number of boxes;
        // with two boxes none is marked.
        offer.best->setActive(size_t(place) + 1 == std::size(pictures));
    });
}

void BuySevenDayExpWindow::BtnCharge(int index)
{
    // The place of the cell is the place in BoxIDs, and at() throws on one outside it.
    sellOffer(SevenDayDataManager::expOffer(BoxIDs.at(size_t(index))),
              [](const OfferReceipt &) { toast("week_bought"); });
}

// --- The announcement

void SevenDayActivityWindow::shown()
{
    std::vector<GoodsInfo> goods;
    for (const auto &reward : DataManager::SevenDayRewards)
        goods.push_back(SevenDayDataManager::ItemDatas(*reward));
    // Leaves the final reward out of this row. The table must hold at least one entry, since
    // pop_back on an empty list is undefined.
    goods.pop_back();
    prizes->showGoods(goods);
}

void SevenDayActivityWindow::BtnOfOpenSevenDay()
{
    object().setActive(false);
    SevenDayDataManager::OpenSevenDayPanel();
}

void SevenDayActivityWindow::Close()
{
    object().setActive(false);
    // Closing passes the turn to the next announcement, whereas opening the event does not.
    MainPanelManager::OpenNextActivityWindow();
}
