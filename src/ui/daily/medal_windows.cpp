/*
 * Runs the pop-ups around the medal pass: weekly tasks, the paid tracks, packs of experience and
 * the review of rewards. The task, upgrade and review panels listen for changes while shown and
 * redraw from the season record, so a purchase or claim needs no redraw call of its own. The shop
 * and the list of best goods fill themselves once per opening. Purchases go through PayManager
 * with a callback that grants the track or the experience. Buttons pass a position, so the lists
 * must keep the order of the tables they are filled from.
 */
#include "ui/daily/medal_windows.h"
#include "data/clock/occasion.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "economy/purchases/pay_manager.h"
#include "features/daily/medal/medal_rows.h"
#include "inventory/goods_look.h"
#include "inventory/heroes/roster.h"
#include "shell/hub/displays.h"
#include "ui/daily/jumps.h"
#include "ui/daily/welfare_center_window.h"
#include "ui/heroes/hero_args.h"
#include "ui/kit/kit.h"

COMPONENT(MedalTaskItem)
COMPONENT(BonusShowItem)
COMPONENT(ReviewShowItem)
COMPONENT(MedalBonusShow_Window)
WINDOW(GetExpPanel, GetMedalExp_Window)
WINDOW(UpgradeMedalPanel, UpgradeMedal_Window)
WINDOW(MedalShop_Window, MedalShop_Window)
WINDOW(ReviewBonusPanel, ReviewBonus_Window)

// --- Tasks

void MedalTaskItem::UpdateInfo(const MedalTask &task)
{
    const int times = MedalDataManager::season().timesDone(task.id);
    const MedalTaskEventKey &deed = task.GetEventKey();
    picture->setSprite(deed.picture);
    taskDetail->set(text(task.describe));
    progress->show(times, task.week_time);
    taskExpText->set(toText(task.exp));
    // A task without a window is carried out by the button itself in BtnTask, hence the different
    // caption.
    btnText->set(text(deed.way == PanelName::Null ? "vmpr_39" : "vmpr_36"));
    // The button and the done mark exclude each other: with week_time 5, four times show the
    // button and five show the mark.
    gotoBtn->object().setActive(times < task.week_time);
    setReady(gotoBtn->object(), daily::isOpen(deed.way));
    done->setActive(times >= task.week_time);
}

void GetExpPanel::_OnEnable()
{
    whileShown(changed, [this] { UpdateInfos(); });
    UpdateInfos();
}

void GetExpPanel::UpdateInfos()
{
    const int gained = season().hadReceivedExp, limit = medalInfo().limit;
    // The floor of 1 keeps a limit of 0 from dividing by zero; the text still shows the real
    // limit. 300 of 1000 fills 0.3 of the bar.
    tip->showPart(float(gained) / float(std::max(limit, 1)),
                  formatted("{0}({1}/{2})", {text("vmpr_21"), gained, limit}));
    medalTaskScroll->fill<MedalTaskItem>(
        MedalTables::tasks, [](MedalTaskItem &cell, const auto &task) { cell.UpdateInfo(*task); });
}

void GetExpPanel::BtnTask(int index)
{
    if (Occasion::of("medal").tellIfOver())
        return;
    // The index isn't checked, so it must be the place of a cell filled from this same table.
    const MedalTask &task = *MedalTables::tasks[size_t(index)];
    const PanelName way = task.GetEventKey().way;
    if (way == PanelName::Null)
        return ExcuteTaskAction(task);
    // These three windows work on a hero. One already picked is kept; otherwise the first owned
    // hero is taken, and at(0) throws if the filter returns none.
    const bool isForHero = way == PanelName::EquipmentPanel || way == PanelName::SpecialEquipmentPanel ||
                           way == PanelName::BlessPanel;
    if (isForHero && !HerosPanelArgs::role)
        HerosPanelArgs::role = HeroRoster::Instance().ScreenRole(AttributeEnum::RoleIsOwn, 1)->at(0);
    // This pop-up closes first, and the jump starts from the welfare window beneath it rather than
    // from the panel just hidden.
    HidePanelSelf();
    daily::jump(*WelfareCenterWindow::Instance(), way);
}

// --- The paid tracks

// What comes at once is marked, unless that is all of it.
static void RefreshBonusShowInfo(const std::vector<MedalPerk> &entries, CellList &parent)
{
    // An empty list counts as all at once too, so it gets the medal_now heading.
    const bool isAllAtOnce = std::ranges::all_of(entries, &MedalPerk::comesAtOnce);
    // The heading is found by name next to the list, under the same parent, so the layout must
    // keep an object called Brings there.
    parent.object().parent()->find("Brings")->get<Text>()->set(
        text(isAllAtOnce ? "medal_now" : "medal_with_it"));
    parent.fill<ItemCell>(entries, [=](ItemCell &cell, const MedalPerk &perk) {
        cell.show(perk.goods.Type, perk.goods.Num);
        cell.setTag(perk.comesAtOnce && !isAllAtOnce ? text("medal_at_once") : "");
    });
}

void UpgradeMedalPanel::_OnEnable()
{
    whileShown(changed, [this] { UpdateInfos(); });
    UpdateInfos();
}

void UpgradeMedalPanel::UpdateInfos()
{
    RefreshBonusShowInfo(medalInfo().Reward1Array(), *normalBonusFream);
    // For each track the buy button and the purchased mark swap on one flag: medalAdvanced for the
    // first track, superAdvance for the second.
    advanceMedalBtn->setActive(!season().medalAdvanced());
    purchasedBtn1->setActive(season().medalAdvanced());
    advanceMedalPriceText->set(PayManager::priceOf(normalPayItem));

    RefreshBonusShowInfo(medalInfo().Reward2Array(), *advancedBonusFream);
    superAdvanceMedalBtn->setActive(!season().superAdvance);
    purchasedBtn2->setActive(season().superAdvance);
    // Read again at each redraw, because the item changes from 95006 to 95007 once the normal
    // track is bought, and the price with it.
    superAdvanceMedalPriceText->set(PayManager::priceOf(superPayItem()));
}

void UpgradeMedalPanel::BtnAdvance()
{
    PayManager::DealBuy(normalPayItem, 1, false, NormalAdvance);
}

void UpgradeMedalPanel::BtnSuperAdvance()
{
    // The item is picked at the press, by the same rule as the price shown, so both name the same
    // purchase.
    PayManager::DealBuy(superPayItem(), 1, false, SuperAdvance);
}

// --- Experience for sale

static constexpr struct {
    // The position in this table ties a pack to its offer on screen and to the type that
    // BuyMedalUp receives; reordering it changes what each button sells.
    int payItem, exp;
} medalPacks[] = {{7017, 200}, {7018, 600}, {7019, 1000}};

// Of the season, that so much experience leads up from here.
static int stepsFor(int exp)
{
    const MedalRecord &season = MedalDataManager::season();
    // Exp already held counts toward the next level. Holding 50 and adding 200, with rows of 100
    // each, leaves 150, 50 and then -50, so two steps. Rows at or below the current level are
    // skipped before anything is subtracted. The rows have to come in rising order of level for
    // this to hold.
    exp += season.playerMedalExp;
    int steps = 0;
    for (const auto &row : season.medalRewardList())
        if (row->level > season.playerMedalLevel && (exp -= row->exp) >= 0)
            ++steps;
    return steps;
}

void MedalShop_Window::_OnEnable()
{
    // The shorter of the two lists sets the end, so extra offers in the layout stay untouched.
    for (size_t i = 0; i < std::min(offers.size(), std::size(medalPacks)); ++i) {
        const std::string exp = text("medal_exp", medalPacks[i].exp);
        const int steps = stepsFor(medalPacks[i].exp);
        // The title names the levels gained, with the exp below it. If the pack reaches no level,
        // the exp moves up to the title and the lower line is hidden, so it isn't shown twice.
        offers[i].Title->set(steps > 0 ? text("medal_steps", steps) : exp);
        offers[i].amount->set(exp);
        offers[i].amount->setVisible(steps > 0);
        offers[i].Buy->set(PayManager::priceOf(medalPacks[i].payItem));
    }
}

void MedalShop_Window::BuyMedalUp(int type)
{
    HidePanelSelf();
    // The cast turns a negative type into a huge number, so one test refuses both ends of the
    // range. The window is closed by then in either case.
    if (size_t(type) >= std::size(medalPacks))
        return;
    if (MedalDataManager::season().playerMedalLevel == MedalRecord::topLevel)
        return toast("medal_top"); // it would add nothing
    // The exp is copied into the callback, which adds it as paid exp and then tells the player.
    PayManager::DealBuy(medalPacks[type].payItem, 1, false, [exp = medalPacks[type].exp] {
        MedalDataManager::AddPaidExp(exp);
        toast("kqe_284");
    });
}

// --- The review

void BonusShowItem::UpdateInfo(const MedalRewardData &line)
{
    goods->show(line.rewardTypeId);
    goods->setTicked(line.receivedCount >= line.amount);
    itemNameText->set(GoodsLook::named(line.rewardTypeId));
    // An amount of 0 is divided as 1, while the text gives the true counts.
    receivedProgressSlider->showPart(float(line.receivedCount) / float(std::max(line.amount, 1)),
                                     text("medal_have", line.receivedCount, line.amount));
}

void ReviewBonusPanel::_OnEnable()
{
    whileShown(changed, [this] { UpdateInfos(); });
    // Holders of a paid track start on tab 1, others on tab 0. This must come before UpdateInfos,
    // which reads the chosen tab to pick its lines.
    tracks->choose(season().medalAdvanced());
    // The first entry of the bonus list decides the figure, so the list may not be empty. If that
    // entry isn't in the Roles table the stand is left as it is.
    if (const auto skin = DataManager::Roles.find(medalInfo().BonusShowList().at(0).Type))
        wearer->show(HubDisplays::GetRoleModel(skin->RoleModel));
    UpdateInfos();
}

// Also among the panel's operations, so a change of tab can call it directly; it works from the
// tab chosen at that time.
void ReviewBonusPanel::UpdateInfos()
{
    medalIcon->setSprite(tracks->chosen() == 0 ? "gift" : "medal");
    content->fill<BonusShowItem>(
        ConfigMedalReviewData(tracks->chosen() == 0),
        [](BonusShowItem &cell, const MedalRewardData &line) { cell.UpdateInfo(line); });
    upgradeMedalBtn->setActive(!season().superAdvance);
    upgradeMedalBtn->find("Caption")->get<Text>()->set(
        text(season().medalAdvanced() ? "medal_finer" : "medal_upgrade"));
}

void ReviewShowItem::UpdateInfo(const GoodsInfo &goods)
{
    // Goods found in the Roles table appear as a figure, the rest as an icon. Both widgets are set
    // each time, so a cell used again for other goods doesn't keep the wrong one visible.
    const auto look = DataManager::Roles.find(goods.Type);
    itemIcon->show(goods.Type);
    itemIcon->setVisible(!look);
    figure->setVisible(look != nullptr);
    figure->show(look ? HubDisplays::GetRoleModel(look->RoleModel) : nullptr);
    itemNameText->set(GoodsLook::named(goods.Type));
    // A count of zero or less leaves the number blank.
    itemNumText->set(goods.Num > 0 ? text("medal_amount", goods.Num) : "");
}

void MedalBonusShow_Window::shown()
{
    bonusContent->fill<ReviewShowItem>(
        MedalDataManager::medalInfo().BonusShowList(),
        [](ReviewShowItem &line, const GoodsInfo &goods) { line.UpdateInfo(goods); });
}
