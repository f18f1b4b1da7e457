/*
 * Runs three windows about the building that is looked at: the close-up, its next upgrade or
 * remake, and the speeding up of its work. They share their state through home(), above all
 * curHomeBuilding, and read it anew on each refresh. The advance window doesn't begin the work
 * itself: it hides and raises StartAdvanceTask, which the close-up hears only while it is shown.
 * New work and used speed-up items are announced through refreshInterface, so that open windows
 * redraw. The speed-up window takes its kind and quest from statics that are set before it opens.
 */
#include "ui/hometown/building_windows.h"
#include "data/tables/rows/items.h"
#include "economy/vip/vip_tower_sys.h"
#include "engine/text/amounts.h"
#include "features/hometown/hometown_data_manager.h"
#include "framework/core/state.h"
#include "inventory/goods_look.h"
#include "inventory/grants/grants.h"
#include "inventory/item_data_manager.h"
#include "inventory/items_manager.h"
#include "inventory/pay.h"
#include "ui/heroes/hero_views.h"
#include "ui/hometown/home_info_panel.h"
#include "ui/hometown/island.h"
#include "ui/kit/kit.h"
#include "windows/ui_manager_base.h"
#include "windows/views.h"

COMPONENT(HomeAdvanceData)
COMPONENT(HomeUpGrade_Window)
WINDOW(HomeCameraNearPanel, HomeCameraNearPanel)
WINDOW(HomeAdvance_Window, HomeAdvance_Window)
WINDOW(HomeSpeedUp_Window, HomeSpeedUp_Window)

using hometown::home;

void hometown::showEffects(CellList &facts, const HomeBuildingData &building)
{
    facts.fill<FactLine>(size_t(building.GetPorpCount()), [&](FactLine &fact, int slot) {
        const auto [name, value] = building.GetPropetyInShow(building.type(), slot);
        fact.show(name, value);
    });
}

// It is never grey, since it also leads to what is missing.
void hometown::showWhetherPaid(const Object &nextStep, const HomeBuildingData &building)
{
    // No cost at all counts as Short, just like a cost that can't be started yet.
    const std::optional<BuildAdvance> cost = BuildAdvance::of(building, building.nextStep());
    nextStep.get<GoldButton>()->means = cost && cost->canStart() ? GoldButton::Enough : GoldButton::Short;
}

// --- The close-up

void HomeCameraNearPanel::_OnEnable()
{
    Refresh();
    // The timer only moves the bar or ends the work. Texts, buttons and materials wait for the
    // events below.
    whileShown(HometownDataManager::delayTimer, [this] { SliderProcessing(); });
    whileShown(HometownDataManager::refreshInterface, [this] { Refresh(); });
    whileShown(ItemsManager::onAddItems, [this] { Refresh(); }); // what it takes may come meanwhile
    whileShown(HomeAdvance_Window::StartAdvanceTask, [this] { StartAdvanceTask(); });
}

void HomeCameraNearPanel::Refresh()
{
    CheckProcess(); // first: work whose time is up changes the building
    RefreshProperty();
}

void HomeCameraNearPanel::RefreshProperty()
{
    const HomeBuildingData &building = home().GetCurHomeBuildingData();
    const bool isLocked = home().isLocked(building.type());
    sign->show(building.type());
    // A locked building gives its name to the grade line, and the title takes a fixed text
    // instead.
    topName->set(isLocked ? text("home_18") : building.langueageName());
    buildDesc->set(building.langueageDesc());
    buildGrade->set(isLocked ? building.langueageName() : text("home_level", building.level, building.maxLv));
    unOpened->setActive(isLocked);
    norParent->setActive(!isLocked);
    access->setActive(!isLocked);
    targetBuildingLv->set(text("home_opens", building.tarLv));

    hometown::showEffects(*properties, building);
    showMaterials(building);
    needs->setActive(!isLocked);
}

void HomeCameraNearPanel::CheckProcess()
{
    // Null when no work is under way here. The step buttons and the progress are shown as
    // opposites of each other.
    const AdvanceTask *task = home().HaveAdvanceTaskWithReturn(home().curHomeBuilding);
    const HomeBuildingData &building = home().GetCurHomeBuildingData();
    const HomeTaskType next = building.nextStep();
    steps->setActive(!task);
    // At most one of the two is enabled, as next holds a single value. For any other value both
    // are off.
    levelup->setInteractable(next == HomeTaskType::升级);
    remake->setInteractable(next == HomeTaskType::改造);
    hometown::showWhetherPaid(levelup->object(), building);
    hometown::showWhetherPaid(remake->object(), building);
    speedUp->setActive(task);
    workProcess->setActive(task);
    if (task) {
        workingTips->set(task->I18N_taskType() + "...");
        // The bar starts at 4 percent at least: work at 0.01 gets a head start of 0.03, work at
        // 0.5 gets none. It is set here and not at each tick, so the bar goes on evenly from
        // there.
        headStart = std::max(0.f, 0.04f - task->part());
        // This may clear the task, so the pointer must not be used after it.
        SliderProcessing();
    }
}

// Those of the building's kind, and how many of them its next step takes.
void HomeCameraNearPanel::showMaterials(const HomeBuildingData &building)
{
    // The row tells which items to show, the cost which of them the next step takes and how many.
    const BuildBreak *row = home().GetBuildingBreak(building.id, building.changeLv);
    const std::optional<BuildAdvance> cost = BuildAdvance::of(building, building.nextStep());
    if (!row)
        return;
    items->fill<ItemCell>(row->ItemShow, [&](ItemCell &cell, int id) {
        // Without a cost this is an empty iterator that belongs to no vector. The next line tests
        // cost first, so it is never compared with end().
        const auto needed = cost ? std::ranges::find(cost->ItemId, id) : std::vector<int>::const_iterator();
        const bool isNeeded = cost && needed != cost->ItemId.end();
        // ItemId and ItemNum run in parallel: an id found at place 2 takes its amount from ItemNum
        // at place 2.
        isNeeded ? cell.showNeed(id, cost->ItemNum.at(size_t(needed - cost->ItemId.begin()))) : cell.show(id);
        if (!isNeeded && building.nextStep() == HomeTaskType::升级 && building.changeLv < building.breakMax)
            cell.setTag(text("kit_level", building.maxLv)); // when it is rebuilt
    });
}

// The bar never begins empty, and a full bar ends the work: who watches from the start waits a little less.
void HomeCameraNearPanel::SliderProcessing()
{
    const HomeBuildingType type = home().curHomeBuilding;
    // The timer ticks without any work too, so this is asked before the task is taken by
    // reference.
    if (!home().HaveAdvanceTask(type))
        return;
    const AdvanceTask &task = home().GetAdvanceTaskForType(type);
    // With a head start of 0.04 the sum reaches 1 when 96 percent of the time is over, and the
    // task is cleared then. The text beside the bar still tells the real seconds left.
    if (const float part = task.part() + headStart; part < 1)
        slider->showPart(part, TextFormatUtil::SetTimeText(task.secondsLeft()));
    else
        home().ClearAdvanceTask(type);
}

void HomeCameraNearPanel::StartAdvanceTask()
{
    // Only a task that was accepted is announced. A refused one changes nothing on the screen.
    if (home().AddAdvanceTask(home().curHomeBuilding, home().GetCurHomeBuildingData().nextStep()))
        HometownDataManager::refreshInterface();
}

void HomeCameraNearPanel::BtnOfSpeedUp()
{
    HomeSpeedUp_Window::OpenSpeedUpWindow(HomeSpeedType::建筑加速);
}

void HomeCameraNearPanel::BtnOfAccess()
{
    ShowPanel(PanelName::HomeBuildingPanel);
    // Comes last, since it takes away the very panel this method runs in.
    UIManagerBase::Instances->DeletePanel(PanelName::HomeCameraNearPanel);
}

void HomeCameraNearPanel::ReturnUpperPanel()
{
    // Without an island there is no camera to move, and the call does nothing.
    if (HomeDisplayManager::Instance)
        HomeDisplayManager::Instance->CameraFarAway(PanelName::HomeCameraNearPanel);
}

// --- The next step

void HomeAdvance_Window::_OnEnable()
{
    Refresh();
    whileShown(HometownDataManager::refreshInterface, [this] { Refresh(); });
    whileShown(ItemsManager::onAddItems, [this] { Refresh(); }); // what it takes may come meanwhile
}

void HomeAdvance_Window::Refresh()
{
    const HomeBuildingData &building = home().GetCurHomeBuildingData();
    const bool isRemake = !home().isLvlWindow();
    const std::optional<BuildAdvance> cost = BuildAdvance::of(building, building.nextStep());
    // With no cost there is no next step to draw, and the window is left as it was.
    if (!cost)
        return;
    topName->set(text(isRemake ? "home_remake" : "home_2"));
    isRemake ? SetBuildingBreakProp(building) : SetBuildingLevelProp(building);
    SetBuildingAdvanceData(*cost);
    // Building types count from 1 and the models from 0: type 3 stands at index 2.
    if (const Ref<HomeDisplayManager> island = HomeDisplayManager::Instance)
        SetModel(*site, &island->homeModels.at(size_t(building.type()) - 1)->object());
    // SetBuildingAdvanceData fills this line for both kinds of step, but it is seen only for a
    // remake.
    VIP->object().setActive(isRemake);
}

void HomeAdvance_Window::SetBuildingAdvanceData(const BuildAdvance &cost)
{
    const std::vector<ItemAmount> needed = cost.materials();
    showNeeds(*materials, needed);
    const int held = ItemsManager::Instances().GetItems(cost.PriceType);
    priceCount->show(text("home_5") + " " + text(cost.PriceType == Currencies::Gold ? "home_70" : "home_71"),
                     shortCount(held) + " / " + amountText(cost.Price));
    // The colour and the mark go by the currency alone, whereas the price below is ready only if
    // canStart() accepts the cost as a whole.
    priceCount->Value->setColor(held >= cost.Price ? Theme::Text : Theme::Bad);
    priceCount->object().find("Enough")->setActive(held >= cost.Price);
    price->show(cost.PriceType, cost.Price);
    price->setReady(cost.canStart());
    spendTime->set(TextFormatUtil::SetTimeText(home().TransferTimeToSeconds(cost.Time)));
    VIP->set(TextFormatUtil::SetLikeGoldText(VipTowerSys::VipLevel(), cost.VipLv));
}

// Only what changes is green.
static void showChange(FactLine &fact, const std::string &name, const std::string &now,
                       const std::string &then)
{
    fact.show(name, now);
    fact.set(now, then == now ? TextFormatUtil::SetTextWithColor(then, 0xFFFFFF) : then);
}

void HomeAdvance_Window::SetBuildingLevelProp(const HomeBuildingData &building)
{
    // A building made up just for the comparison, one level higher. The real one isn't touched.
    const HomeBuildingData next(building.type(), building.level + 1);
    remakeText->set(text("home_to_level", building.langueageName(), next.level));
    changes->fill<FactLine>(size_t(building.GetPorpCount()), [&](FactLine &fact, int slot) {
        const auto [name, value] = building.GetPropetyInShow(building.type(), slot);
        showChange(fact, name, value, next.GetPropetyInShow(building.type(), slot).second);
    });
}

void HomeAdvance_Window::SetBuildingBreakProp(const HomeBuildingData &building)
{
    // A remake keeps the level and moves changeLv on by one, so it is the name and the highest
    // level that are compared.
    const HomeBuildingData next(building.type(), building.level, building.changeLv + 1);
    remakeText->set(building.langueageName() + " >> " + next.langueageName());
    changes->fill<FactLine>(size_t(1), [&](FactLine &fact, int) {
        showChange(fact, text("home_72"), toText(building.maxLv), toText(next.maxLv));
    });
}

void HomeAdvance_Window::BtnOfOpenProcess()
{
    HidePanelSelf();
    StartAdvanceTask();
}

void HomeAdvance_Window::BtnOfTestAddMaterials()
{
    const HomeBuildingData &building = home().GetCurHomeBuildingData();
    const std::optional<BuildAdvance> cost = BuildAdvance::of(building, building.nextStep());
    // Gives nothing unless test buttons are allowed, and needs a cost to know what to give.
    if (!HubState::AllowTestButton || !cost)
        return;
    for (size_t i = 0; i < cost->ItemId.size(); ++i)
        Grants::AddAllData(cost->ItemId[i], cost->ItemNum.at(i));
    Grants::AddAllData(cost->PriceType, cost->Price);
    Refresh();
}

void HomeUpGrade_Window::created()
{
    // The fields hold keys, not captions. They are read once, so a key that is changed later has
    // no effect.
    topText->set(text(topTxt));
    needMaterialText->set(text(needMaterialTxt));
}

void HomeAdvanceData::TopName(const std::string &name)
{
    // A frame may do without this text; the call then does nothing.
    if (topName)
        topName->set(name);
}

void HomeAdvanceData::SecondName(const std::string &name)
{
    if (secondName)
        secondName->set(name);
}

// --- Speeding up

static int speedItemsOwned(int id)
{
    return ItemDataManager::Instance().getItemAmount(id);
}

void HomeSpeedUp_Window::OpenSpeedUpWindow(HomeSpeedType speedType, int quest)
{
    // Both have to be set before the panel opens, as _OnEnable reads sType to choose an item.
    sType = speedType;
    taskId = quest;
    UIManagerBase::Instances->OpenPanel(PanelName::HomeSpeedUp_Window);
}

void HomeSpeedUp_Window::_OnEnable()
{
    const std::vector<int> offered = home().GetSpeendList(sType);
    // The amount owned serves as the test, where anything but 0 is true: the first kind the player
    // owns is chosen, or place 0 if there is none. The list must not be empty, since OnClickItem
    // reads that place with at().
    const auto owned = std::ranges::find_if(offered, speedItemsOwned);
    OnClickItem(owned == offered.end() ? 0 : int(owned - offered.begin()));
    whileShown(HometownDataManager::delayTimer, [this] { Refresh(); });
}

void HomeSpeedUp_Window::OnClickItem(int place)
{
    selectedItemId = home().GetSpeendList(sType).at(size_t(place));
    // Pins the amount to 1 for a newly chosen item, before Refresh() opens the range up to what is
    // useful.
    amount->setRange(1, 1);
    Refresh();
}

void HomeSpeedUp_Window::Refresh()
{
    speedItems->fill<ItemCell>(home().GetSpeendList(sType), [this](ItemCell &cell, int id) {
        // An id without item data keeps its cell but is hidden, so places still match the list
        // that OnClickItem reads.
        cell.object().setActive(bool(ItemDataManager::getItemInfo(id)));
        cell.show(id, speedItemsOwned(id));
        cell.setGrey(speedItemsOwned(id) == 0);
        cell.setChosen(id == selectedItemId);
    });
    const hometown::Timed *task = home().workToSpeedUp(home().curHomeBuilding, sType, taskId);
    const auto item = ItemDataManager::getItemInfo(selectedItemId);
    // Value counts minutes. An item is worth one second at least, which keeps the division below
    // from dividing by zero.
    const int left = task ? task->secondsLeft() : 0, each = item ? std::max(1, item->Value * 60) : 1;
    // Rounded up: with 500 seconds left and 300 for each item, (500 + 299) / 300 gives 2, and a
    // third would be wasted. Without work left is 0, so useful is 0 too.
    const int useful = std::min(speedItemsOwned(selectedItemId), (left + each - 1) / each);
    amount->setRange(0, useful);
    // Two items of 300 seconds against 500 would give -100, which is held at 0. The button then
    // offers to finish and not just to speed up.
    const int then = std::max(0, left - amount->value() * each);
    countText->set(formatted("{0}/{1}", {amount->value(), speedItemsOwned(selectedItemId)}));
    chosenName->set(GoodsLook::of(selectedItemId).name);
    speedTime->set(TextFormatUtil::SetTimeText(amount->value() * each));
    lastTime->set(TextFormatUtil::SetTimeText(left), TextFormatUtil::SetTimeText(then));
    // Shows the time that would remain after use, so the bar shrinks as more items are picked. The
    // divisor is 1 at least, against a duration of 0.
    work->showPart(task ? float(then) / float(std::max(1, task->durationTime)) : 0);
    btnOk->setInteractable(amount->value() > 0);
    btnOk->object().getBelow<Text>(true)->set(text(then > 0 ? "home_speed_up" : "home_finish"));
}

void HomeSpeedUp_Window::BtnOfOk()
{
    // If the items can't be used, the window stays open with the choice as it was.
    if (!home().UsingSpeedUp(home().curHomeBuilding, sType, taskId, selectedItemId, amount->value()))
        return;
    HidePanelSelf();
    HometownDataManager::refreshInterface();
}

void HomeSpeedUp_Window::grantForTest(HomeSpeedType speedType)
{
    if (!HubState::AllowTestButton)
        return;
    for (const int id : home().GetSpeendList(speedType))
        Grants::AddAllData(id, 10);
    Refresh();
}
