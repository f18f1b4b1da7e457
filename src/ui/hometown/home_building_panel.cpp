/*
 * Fills the panel inside a building and passes its presses on to the hometown manager behind
 * home(). HomeBuildingPanel::Refresh brings the state up to date, draws the header, then shows and
 * refreshes the one page that fits curHomeBuilding. The tower, furnace and cabin handlers change
 * the state and then signal refreshInterface, which the panel hears while shown, so the page is
 * drawn anew from the data. The airport page redraws its quest list itself. HomeReward_Window and
 * HomeTaskFail_Window get their content through static fields, which must be set before the window
 * is opened.
 */
#include "ui/hometown/home_building_panel.h"
#include "engine/core/log.h"
#include "engine/ui/canvas.h"
#include "features/hometown/hometown_data_manager.h"
#include "features/hometown/text_format_util.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "framework/notice/tips_window.h"
#include "framework/text/times.h"
#include "inventory/goods_look.h"
#include "ui/hometown/building_windows.h"
#include "ui/hometown/crew_windows.h"
#include "ui/hometown/island.h"
#include "ui/kit/kit.h"
#include "windows/ui_manager_base.h"

COMPONENT(HomeCCUnit)
COMPONENT(HomeSFUnit)
COMPONENT(BoxUnit)
COMPONENT(HomeRCUnit)
COMPONENT(TaskUnit)
COMPONENT(HomeAPUnit)
WINDOW(HomeBuildingPanel, HomeBuildingPanel)
WINDOW(HomeReward_Window, HomeReward_Window)

using hometown::home;

// Call this after the state has changed, not before: listeners read home() anew when the signal
// comes.
static void redrawHometown()
{
    HometownDataManager::refreshInterface();
}

// An id of 0 marks an empty place. itemNum runs parallel to itemId: ids {5, 0} with numbers {3, 0}
// give a cell with 3 of item 5 and an empty one. A filled place without a number makes at() throw.
static void showMadeGoods(CellList &cells, const TaskReward &made)
{
    cells.fill<ItemCell>(made.itemId, [&](ItemCell &cell, int id, int slot) {
        id ? cell.show(id, made.itemNum.at(size_t(slot))) : cell.showEmpty();
    });
}

// leastPart keeps a sliver of the bar visible at the start: with 0.02, work that is 0 done is
// drawn as 2%. The time beside it stays exact.
static void showWork(ProgressBar &bar, const hometown::Timed &work, float leastPart)
{
    bar.showPart(std::max(leastPart, work.part()), TextFormatUtil::SetTimeText(work.secondsLeft()));
}

void HomeBuildingPanel::_OnEnable()
{
    Refresh();
    // Done on opening only. The refreshes below leave it out, so a signal does not throw the
    // reader back to the top of the quests.
    airport->quests->reveal(0);
    whileShown(HometownDataManager::delayTimer, [this] { Refresh(); });
    whileShown(HometownDataManager::refreshInterface, [this] { Refresh(); });
}

void HomeBuildingPanel::Refresh()
{
    // Must come first, since the lines below and the pages read the state that this brings up to
    // date.
    home().catchUp();
    const HomeBuildingData &building = home().GetCurHomeBuildingData();
    topName->set(building.langueageName());
    buildingGrade->set(text("home_level", building.level, building.maxLv));
    buildingGrade->setVisible(building.type() != HomeBuildingType::指挥塔);
    fuel->set(home().TotalFuel());
    hometown::showEffects(*properties, building);
    const HomeTaskType next = building.nextStep();
    // Hidden when there is no next step, and also while home() reports an advance task for this
    // type of building.
    advance->setActive(next != HomeTaskType::无 && !home().HaveAdvanceTaskWithReturn(building.type()));
    advance->getBelow<Text>(true)->set(text(next == HomeTaskType::改造 ? "home_remake" : "home_upgrade"));
    hometown::showWhetherPaid(*advance, building);
    OpenBuildingWindow();
}

// The page of its kind.
void HomeBuildingPanel::OpenBuildingWindow()
{
    const HomeBuildingType type = home().curHomeBuilding;
    // Takes any unit type, as the four pages share no base with a Refresh. Only the shown page is
    // refreshed: the pages read the current building, so a hidden one would draw figures of a
    // building that is not its own.
    const auto offer = [](auto &unit, bool isShown) {
        unit->object().setActive(isShown);
        if (isShown)
            unit->Refresh();
    };
    offer(tower, type == HomeBuildingType::指挥塔);
    offer(furnace, type == HomeBuildingType::火花熔炉);
    offer(cabin, type == HomeBuildingType::核心舱);
    // Several building types share this page. The unit asks curHomeBuilding which of them it
    // stands for.
    offer(airport, hometown::isAirport(type));
}

void HomeBuildingPanel::BtnOfExitUpper()
{
    ShowPanel(PanelName::HomeCameraNearPanel);
    UIManagerBase::Instances->DeletePanel(PanelName::HomeBuildingPanel);
}

void HomeBuildingPanel::BtnOfAdvance()
{
    // This asks for the panel's removal, so the next line goes through the manager and touches no
    // member.
    BtnOfExitUpper();
    UIManagerBase::Instances->OpenPanel(PanelName::HomeAdvance_Window);
}

void HomeBuildingPanel::ReturnUpperPanel()
{
    if (HomeDisplayManager::Instance)
        HomeDisplayManager::Instance->CameraFarAway(PanelName::HomeBuildingPanel);
}

// --- The command tower

void HomeCCUnit::created()
{
    endEffect();
    // Screens narrower than 1.4 to 1, such as 4:3, get the small effect; 16:9 keeps its size. The
    // direct children are scaled one by one as well as the node itself.
    if (Canvas::screenSize().x / Canvas::screenSize().y < 1.4f) {
        MDebug::Log("非宽屏适配");
        normalEffect->setLocalScale({0.1f, 0.1f, 0.1f});
        for (Object *part : normalEffect->children())
            part->setLocalScale({0.1f, 0.1f, 0.1f});
    }
}

// What has nothing to give yet lies sunk in the paper, and tells when it will: no grey button asks for a
// press.
static void dressButton(const Object &button, bool isReady, const std::string &words = "")
{
    // Empty words leave the label as it is, which suits buttons whose text never changes here.
    if (!words.empty())
        button.getBelow<Text>(true)->set(words);
    const auto face = button.get<Image>();
    // The sprite itself remembers the state. A button that is not ready is always sunk; a ready
    // one is dressed only if it was sunk before, so a ready button with a face of its own keeps
    // it.
    if (!isReady || face->sprite() == "well") {
        face->setSprite(isReady ? "button-main" : "well");
        button.getBelow<Text>(true)->setColor(
            isReady ? Theme::buttonText(Theme::ButtonState::Idle, Theme::ButtonKind::Main) : Theme::Text);
    }
    // Outside the condition, so readiness is passed on even when the looks stay the same.
    setReady(button, isReady);
}

// Low while it has nothing to give.
static void burn(const Image &flame, bool isHigh)
{
    flame.object().setLocalScale(Vec3::One * (isHigh ? 1.f : 0.5f));
}

void HomeCCUnit::Refresh()
{
    RefreshFuel();
    ReFreshReward();
    // Less than one whole unit of fuel does not count, the same limit that RefreshFuel sets for
    // its button.
    burn(*flame, home().FuelPool().value >= 1 || home().GetBuildCCReward().hasItems());
}

void HomeCCUnit::RefreshFuel()
{
    constexpr unsigned yellow = 0xFFEB04;
    const HomeBuildingData &building = home().GetCurHomeBuildingData();
    // At least 1 an hour, because the waiting time below is divided by it.
    const float fuel = home().FuelPool().value, capacity = building.effect(hometown::PotCapacity),
                anHour = std::max(1.f, building.effect(hometown::FuelAnHour));
    // A capacity of 0 shows an empty pot instead of dividing by zero.
    pot->showPart(capacity > 0 ? fuel / capacity : 0,
                  TextFormatUtil::SetTextsWithColor({toText(int(fuel)), "/", toText(capacity)}, yellow, 0));
    const bool isReady = fuel >= 1;
    // Until a whole unit is there, the button tells when the pot will be full, not when the first
    // unit comes. With capacity 120, no fuel and 60 an hour that is 120 / 60 * 3600 = 7200
    // seconds.
    dressButton(*btnFuel, isReady,
                isReady ? text("home_collect_fuel")
                        : text("home_full_in", timeText(int64_t((capacity - fuel) / anHour * 3600))));
}

void HomeCCUnit::ReFreshReward()
{
    const TaskReward &made = home().GetBuildCCReward();
    showMadeGoods(*crates, made);
    // The first empty place is where the next crate lands. For ids {7, 0, 0} it is 1: place 1
    // shows "coming" and place 2 "free". With no empty place it equals the size, and neither mark
    // appears.
    const size_t next = size_t(std::ranges::find(made.itemId, 0) - made.itemId.begin());
    for (size_t place = 0; place < made.itemId.size(); ++place) {
        // The cell exists because showMadeGoods has just filled one for each id, so that call has
        // to stay ahead of this loop.
        const auto &cell = crates->cell<ItemCell>(int(place)).object();
        cell.find("coming")->setActive(place == next);
        cell.find("free")->setActive(place > next);
    }
    nextCrate->set(text("home_next_crate", TextFormatUtil::SetTimeText(home().secondsToNextCrate())));
    dressButton(*btnReward, made.hasItems());
}

void HomeCCUnit::BtnOfCollectFuel()
{
    // Remembered so that the effect can show the real difference in the total, whatever the pot
    // displayed.
    const int before = home().TotalFuel();
    if (home().CollectFuel())
        start(PlayEffect(home().TotalFuel() - before));
    redrawHometown();
}

// Runs beside the redraw, which does not wait for it. If the page is hidden within the two
// seconds, the lines after the wait are not reached, so hidden() calls endEffect too.
Routine HomeCCUnit::PlayEffect(int fuel)
{
    gained->set(text("home_fuel_gained", fuel));
    effect->setActive(true);
    co_await seconds(2);
    endEffect();
}

// Puts back the resting look. It also runs from created() and hidden(), where no effect need be
// playing; a repeated call changes nothing more.
void HomeCCUnit::endEffect()
{
    if (effect)
        effect->setActive(false);
    if (gained)
        gained->set(text("home_fuel"));
}

void HomeCCUnit::BtnOfGetReward()
{
    home().ClearCCReward();
    redrawHometown();
}

// --- The spark furnace

void HomeSFUnit::Refresh()
{
    const TaskReward &record = home().GetBuildSFReward();
    const HomeBuildingData &furnace = home().GetCurHomeBuildingData();
    // The furnace is cold, working or full. Full is tested apart from started, since a record may
    // be both, and full then wins.
    const bool isCold = !record.isStarted() && !record.isFull;
    showMadeGoods(*results, record);
    showSum(record);
    // Only a working furnace has a time left to show. Cold or full, the bar is empty and names the
    // furnace's running time instead.
    if (record.isStarted() && !record.isFull)
        showWork(*slider, record, 0.02f);
    else
        slider->showPart(0, furnace.GetPropetyInShow(furnace.type(), hometown::RunMinutes).second);
    burn(*flame, !isCold);
    const int owned = home().TotalFuel(), needed = home().GetSFUseFuel(furnace.level);
    fuel->showWords(formatted("{0}/{1}", {owned, needed}), "flame", owned < needed);
    dressButton(btnStart->object(), isCold);
    // Depends on the furnace being cold and on nothing else: a lack of fuel marks the cost above
    // but does not block the press.
    btnStart->setInteractable(isCold);
    dressButton(btnReward->object(), record.isFull);
    btnReward->setInteractable(record.isFull);
}

// The places mostly make the same: that is added up.
void HomeSFUnit::showSum(const TaskReward &made)
{
    // Finds the id that fills the most places; empty places count as 0, so they never beat a real
    // item, and on a tie the first one wins. Ids {4, 0, 4, 9} with numbers {2, 0, 3, 1} give item
    // 4 and, below, 2 + 3 = 5 together. With nothing made it is 0.
    const int most = made.itemId.empty() ? 0 : *std::ranges::max_element(made.itemId, {}, [&](int id) {
        return id ? std::ranges::count(made.itemId, id) : 0;
    });
    int together = 0;
    for (size_t place = 0; place < made.itemId.size(); ++place)
        if (made.itemId[place] == most)
            together += made.itemNum.at(place);
    // Shine, sum and cells come and go together, so the sum worked out for item 0 is never seen.
    shine->setActive(made.hasItems());
    sum->object().setActive(made.hasItems());
    results->object().setActive(made.hasItems());
    sum->set(GoodsLook::of(most).name + " ×" + toText(together));
    // The flame turns into the goods' icon once the run is full, and back into a flame otherwise.
    flame->setSprite(made.isFull && made.hasItems() ? GoodsLook::of(most).icon : "flame");
}

void HomeSFUnit::BtnOfStartPower()
{
    // The tip appears only if the furnace really started; the redraw follows either way.
    if (home().StartSFTimer())
        TipsWindow::Instance().CreatTips(text("home_75") + "\n" + text("home_76"));
    redrawHometown();
}

void HomeSFUnit::BtnOfGetReward()
{
    home().ClearSFReward();
    redrawHometown();
}

// --- The core cabin

void BoxUnit::show(const BuildCore &core)
{
    static constexpr std::array boxNames = {"home_58", "home_59", "home_60", "home_61", "home_62", "home_63"};
    const TaskReward &slot = home().GetBuildRCRewardForId(core.Id);
    const bool isOpen = home().isCoreOpen(core.Id);
    // Core ids count from 1 and the names from 0, so id 3 takes "home_60". An id outside 1 to 6
    // makes at() throw.
    boxName->set(text(boxNames.at(size_t(core.Id - 1))));
    boxImg->show(ItemCell::Look{.icon = core.PicName, .quality = core.Id});
    boxImg->object().parent()->setLocalScale(Vec3::One * (isOpen ? 1.f : 1.12f)); // it has more room
    // The id picks the item, so the picture stays the same from one refresh to the next. With 5
    // items, core 2 shows index 2 and core 5 wraps round to 0. The list must not be empty, as its
    // size is the divisor.
    const auto seen = size_t(core.Id) % core.ItemId.size();                       // something else in each
    vision->setSprite(GoodsLook::of(core.ItemId.at(seen)).icon);
    lock->setActive(!isOpen);
    get<Image>()->setSprite(isOpen ? "accent" : "quiet");
    // An open slot tells how long a run takes, a locked one the level it needs.
    terms->set(isOpen ? TextFormatUtil::SetTimeText(home().coreSeconds(core))
                      : text("home_core_opens", core.Lv));
    // The offer stays visible on a locked slot, while the start button also requires it to be
    // open.
    offer->setActive(!slot.isStarted());
    fuel->showWords(toText(core.Power), "flame", home().TotalFuel() < core.Power);
    startBtn->setActive(isOpen && !slot.isStarted());
    endBtn->object().setActive(slot.isStarted());
    dressButton(endBtn->object(), slot.hasItems());
    // The end button appears as soon as the slot is started, but takes a press only when there is
    // something to collect.
    endBtn->setInteractable(slot.hasItems());
    light->setActive(slot.isStarted());
    slider->object().setActive(slot.isStarted());
    showWork(*slider, slot, 0.04f);
}

void HomeRCUnit::Refresh()
{
    boxes->fill<BoxUnit>(home().GetBuildCores(),
                         [](BoxUnit &box, const BuildCore *core) { box.show(*core); });
}

void HomeRCUnit::StartRC(int index)
{
    // The cell index starts at 0 and core ids at 1, so the first cell starts core 1. This holds
    // only while GetBuildCores lists the cores in the order of their ids.
    home().StartRC(index + 1);
    redrawHometown();
}

void HomeRCUnit::EndRC(int index)
{
    home().ClearRCReward(index + 1);
    redrawHometown();
}

void HomeRCUnit::DisplayReward(int index)
{
    // Here the index is used as it is, because it looks up a place in the list and not an id.
    HomeReward_Window::OpenRewardWindow(*home().GetBuildCores().at(size_t(index)));
}

void HomeReward_Window::OpenRewardWindow(const BuildCore &core)
{
    // Copied into static fields before the window opens, since _OnEnable reads them from there.
    ItemIds = core.ItemId;
    ItemNums = core.ItemNum;
    orbPicture = core.PicName;
    UIManagerBase::Instances->OpenPanel(PanelName::HomeReward_Window);
}

std::vector<int> HomeReward_Window::GetMainItemIds()
{
    std::vector<int> mainList;
    // Looks at the first 12 entries only and keeps the first of each id, in order: {5, 5, 8}
    // becomes {5, 8}. Repeats use up entries, so the result can be shorter than 12.
    for (size_t i = 0; i < std::min<size_t>(12, ItemIds.size()); ++i)
        if (!std::ranges::count(mainList, ItemIds[i]))
            mainList.push_back(ItemIds[i]);
    return mainList;
}

void HomeReward_Window::_OnEnable()
{
    orb->setSprite(orbPicture);
    boxes->fill<ItemCell>(GetMainItemIds(), [](ItemCell &cell, int id) {
        // The list shown has no repeats, so its places no longer match ItemNums; the first place
        // of the id is looked up again. With ids {5, 5, 8} and numbers {1, 2, 3}, item 5 shows 1
        // and item 8 shows 3.
        const size_t place = size_t(std::ranges::find(ItemIds, id) - ItemIds.begin());
        const GoodsLook look = GoodsLook::of(id);
        cell.show({look.icon, look.name, look.quality, 0,
                   place < ItemNums.size() ? toText(ItemNums[place]) : ""}); // also of a single one
    });
}

// --- The airports

// A balloon is free again when the first crew is back and its prizes are collected.
static std::string whenBalloonIsFree()
{
    // Starts at a day, so a longer wait is given as a day. Crews with 600 and 240 seconds left
    // give 240; one that is already due gives 0, and the words ask to collect first.
    int soonest = TimeSpan::day;
    for (const AirPortTask &task : home().GetAirPortTasks(home().curHomeBuilding))
        if (task.isGoing())
            soonest = std::min(soonest, task.secondsLeft());
    return soonest > 0 ? text("home_balloon_back", timeText(soonest)) : text("home_collect_first");
}

void TaskUnit::show(const AirPortTask &task)
{
    // Dereferenced at once, so the task's id must belong to a known quest.
    const BuildQuest &quest = *home().GetBuildingQuestForID(task.id);
    // A task that is due still counts as going, so being away needs both tests.
    const bool isAway = task.isGoing() && !task.isDue();
    ID = task.id;
    static constexpr const char *badges[] = {"日常", "冒险", "试炼", "精英", "挑战", "罕见"};
    badge->object().setActive(quest.Quality > 0);
    // Qualities 1 to 6 map to indexes 0 to 5, so 3 takes the third badge. The clamp keeps 0 within
    // the array too, though its badge is hidden above.
    badge->setSprite(badges[std::clamp(quest.Quality, 1, 6) - 1]);
    kind->set(hometown::questQualityName(quest.Quality));
    questName->set(quest.I18N_QName());
    level->set(text("home_34") + " " + toText(quest.Level));
    terms->set(TextFormatUtil::SetTimeText(task.durationTime));
    // The frame is one step above the quest's quality, held within 1 to 6: quality 0 gives 1, and
    // both 5 and 6 give 6.
    picture->show(ItemCell::Look{
        .icon = quest.PicName, .name = quest.I18N_QName(), .quality = std::clamp(quest.Quality + 1, 1, 6)});
    quest.RewardPreview.empty() ? prize->showEmpty() : prize->show(quest.RewardPreview.front());
    lasts->setActive(!isAway);
    slider->object().setActive(isAway);
    working->setActive(isAway);
    showWork(*slider, task, 0);
    // The buttons follow the task's course: start before it sets off, speed-up while it is away,
    // end once it is due or done.
    startBtn->object().setActive(!task.isStarted() && !task.done);
    const bool canFly = home().hasFreeBalloon(home().curHomeBuilding);
    startBtn->object().getBelow<Text>(true)->set(canFly ? text("home_send") : whenBalloonIsFree());
    dressButton(startBtn->object(), canFly); // else it tells when
    startBtn->setInteractable(canFly);
    speedBtn->setActive(isAway);
    endBtn->object().setActive(task.isDue() || task.done);
    // A task that is done but not due keeps its end button in view without taking presses.
    endBtn->setInteractable(task.isDue());
}

void HomeAPUnit::shown()
{
    // Heard only while the page is shown; hidden() must forget each signal taken here.
    HometownDataManager::startAirPortTask.listen(*this, [this](int taskId) { OutRefresh(taskId); });
    HometownDataManager::changeBuildingEvent.listen(
        *this, [this](HomeBuildingType type) { BuildingLevelUpEvent(type); });
}

void HomeAPUnit::BuildingLevelUpEvent(HomeBuildingType type)
{
    // The signal comes for any building, and a change in another one leaves this list alone.
    if (type != home().curHomeBuilding)
        return;
    Log::info("升级后任务刷新！");
    RefreshTaskList();
}

void HomeAPUnit::hidden()
{
    HometownDataManager::startAirPortTask.forget(*this);
    HometownDataManager::changeBuildingEvent.forget(*this);
}

void HomeAPUnit::RefreshTaskList()
{
    Refresh();
    // After the fill, so that it acts on the new rows. Refresh alone keeps the reader's place.
    quests->reveal(0);
}

void HomeAPUnit::Refresh()
{
    quests->fill<TaskUnit>(home().todaysQuests(home().curHomeBuilding),
                           [](TaskUnit &entry, const AirPortTask &task) { entry.show(task); });
    // Counts down to midnight: at 22:00 it shows two hours.
    refreshTime->set(
        text("home_new_quests_in",
             TextFormatUtil::SetTimeText(TimeSpan::day - TimeUtility::TimeNow().timeOfDay().total)));
    redraw->show(Currencies::Diamond, HometownDataManager::redrawDiamonds);
}

void HomeAPUnit::StartBtn(int index)
{
    // The row gives only a place, so the quest's id is taken from the cell, where TaskUnit::show
    // stored it. home() is told of the quest before the window opens.
    home().StartExt(quests->cell<TaskUnit>(index).ID);
    UIManagerBase::Instances->OpenPanel(PanelName::HomeSelected_Window);
}

void HomeAPUnit::SpeedBtn(int index)
{
    HomeSpeedUp_Window::OpenSpeedUpWindow(HomeSpeedType::远征加速, quests->cell<TaskUnit>(index).ID);
}

void HomeAPUnit::EndBtn(int index)
{
    const int taskId = quests->cell<TaskUnit>(index).ID;
    const TaskRole *away = home().GetAirPortTaskRole(taskId);
    // Copied before the task is ended, because the record behind the pointer may not outlive that
    // call. Without a record the crew is empty.
    const std::vector<int> crew = away ? away->roles : std::vector<int>();
    if (home().EndAirPortTask(taskId) == HometownDataManager::QuestEnd::Failed) {
        HomeTaskFail_Window::crew = crew;
        UIManagerBase::Instances->OpenPanel(PanelName::HomeTaskFail_Window);
    }
    RefreshTaskList();
}

void HomeAPUnit::BtnOfReset()
{
    // The message appears only when the purchase went through; the list is drawn anew in both
    // cases.
    if (home().buyNewQuests(home().curHomeBuilding))
        toast("home_73");
    RefreshTaskList();
}

// --- For developers

void HomeCCUnit::BtnOfTestForTimeReduce()
{
    // Does nothing unless the test flag is set, like the other developer buttons below.
    if (HubState::AllowTestButton)
        home().skipAnHour(HomeBuildingType::指挥塔);
}

void HomeCCUnit::BtnOfTestForAddPower()
{
    if (HubState::AllowTestButton)
        home().SetTotalFuel(400);
}

void HomeSFUnit::BtnOfSpeedUpWorking()
{
    if (HubState::AllowTestButton)
        home().skipAnHour(HomeBuildingType::火花熔炉);
}
