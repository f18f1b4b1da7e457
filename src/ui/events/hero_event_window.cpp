/*
 * Runs the event around one hero: the window shows its dates and picks the tab, while the page
 * classes play the film, sell two packs and give rewards for targets and tasks. Each page draws
 * itself anew in refresh, from the tables and from the state that HeroKavroManager keeps. Clicks
 * return as row numbers and are looked up in the same sorted list that was drawn, so the drawn
 * order and the list must agree.
 */
#include "ui/events/hero_event_window.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "engine/media/video_player.h"
#include "features/events/event_offers.h"
#include "features/events/hero_event.h"
#include "framework/widgets/audio_manager.h"
#include "inventory/goods_look.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "shell/hub/displays.h"
#include "ui/daily/jumps.h"
#include "ui/daily/task_row.h"
#include "ui/events/event_kit.h"
#include "ui/heroes/hero_args.h"
#include "ui/kit/kit.h"
#include "ui/offers/offer_card.h"
#include "ui/settings/setting_window_manager.h"

WINDOW(HeroActivityPanel, HeroActivityPanel)

// "2024/05/01"
static std::string yearFirst(DateTime day)
{
    // Takes the first five characters of the short form as month and day, so "05/01" is put behind
    // "2024/".
    return toText(day.year()) + "/" + day.shortText().substr(0, 5);
}

void HeroActivityPanel::_OnEnable()
{
    whileShown(events::onChange, [this] { RefreshRedpoint(); });
    const events::Period &period = HeroKavroManager::period;
    // The period ends at the start of the day after the last one, so one day is taken off for the
    // reader: an end on 2024/05/08 is shown as 2024/05/07. The countdown below still runs to the
    // true end.
    RemainTime->set(yearFirst(period.BeginTime) + "-" + yearFirst(period.EndTime.addDays(-1)));
    left->runUntil(period.EndTime);
    ChoiceXn(GetInXnIndex);
}

void HeroActivityPanel::ChoiceXn(int index)
{
    // The tab is stored before the dots are refreshed, because they depend on which tab is open.
    allXnButtons->choose(GetInXnIndex = index);
    RefreshRedpoint();
}

void HeroActivityPanel::RefreshRedpoint()
{
    // The open tab gets no dot, as the player already sees what can be claimed there.
    allXnButtons->setDot(Targets, GetInXnIndex != Targets && HeroKavroManager::IsHaveCanReceiveTarget());
    allXnButtons->setDot(Tasks, GetInXnIndex != Tasks && HeroKavroManager::isHaveCanReceiveTaskData());
}

// --- Its pages

// A film of the hero in his finest coat, played by his own figure until the player stops it.
class XnDisplay final : public EventPage {
public:
    Ref<ModelStand> stand;
    Ref<VideoPlayer> videoPlayer;
    Ref<Text> heroName;
    Ref<Image> Stopobj;
    Ref<CellList> prizes;
    FIELDS(stand, videoPlayer, heroName, Stopobj, prizes)

    void shown() override
    {
        EventPage::shown();
        // Redraws when the sound setting changes, since refresh takes the film's volume from it.
        // The callback holds this page, so hidden has to drop it again.
        SettingWindowManager::controlgamesound.listen(*this, [this] { refresh(); });
    }
    void hidden() override
    {
        SettingWindowManager::controlgamesound.forget(*this);
        // Undoes the silence that refresh may have set while the music was off.
        videoPlayer->volume = 1;
        // The turn repeats without end, so it must be stopped here or it would go on behind the
        // hidden page.
        turning.kill();
        EventPage::hidden();
    }
    void StopButtonClick()
    {
        // The state outlasts hiding: a film that the player stopped still counts as stopped when
        // the page returns.
        isStop = !isStop;
        isStop ? videoPlayer->pause() : videoPlayer->play();
        refresh();
    }
    OPERATIONS(StopButtonClick)

private:
    void refresh() override
    {
        // The hero comes from the last row of the target table, which therefore must not be empty.
        const auto grandest = HeroRows::FindRoleNotClone(DataManager::HeroTargetLists.all().back()->HeroID);
        // The model is loaded once only; refresh also runs for a mere change of sound or a pause.
        if (!stand->model())
            stand->show(HubDisplays::GetRoleModel(grandest->RoleModel));
        heroName->set(grandest->LRoleName());
        prizes->fill<ItemCell>(DataManager::HeroTaskRewardDatas, [](ItemCell &cell, const auto &reward) {
            cell.show(reward->Item, reward->Number);
        });
        videoPlayer->volume = AudioManager::MusicControl ? 1 : 0;
        Stopobj->setSprite(isStop ? "play" : "pause");
        // The picture is visible only while the film is stopped, so a running film is not covered.
        Stopobj->setVisible(isStop);
        // Kills the old turn first, or each refresh would add another to the same holder. A
        // stopped film then simply starts no new one.
        turning.kill();
        if (!isStop)
            turning = Tween::rotateTo(*stand->holder, {0, 360, 0}, 14, RotateMode::LocalAxisAdd)
                          .ease(Ease::Linear)
                          .loops(-1);
    }

    Tween turning;
    bool isStop = false;
};
COMPONENT(XnDisplay)

// Fragments may take the place of the hero, beside others of his.
static std::vector<GoodsInfo> summedUp(const std::vector<GoodsInfo> &goods)
{
    // Adds up entries of the same type and keeps the order in which types first appear: 10 of A, 1
    // of B and 5 of A become 15 of A and 1 of B.
    std::vector<GoodsInfo> sums;
    for (const GoodsInfo &each : goods) {
        const auto same = std::ranges::find(sums, each.Type, &GoodsInfo::Type);
        if (same == sums.end())
            sums.push_back(each);
        else
            same->Num += each.Num;
    }
    return sums;
}

// One page for both packs. The offer and the purchase are template arguments, so each class below
// is bound to its pair when it is compiled, and the two must belong together.
template<Offer (*gift)(), void (*buy)()> class ArmorPage : public EventPage {
public:
    Ref<OfferCard> card;
    FIELDS(card)

    void OnBuyBtnClick() { buy(); }
    OPERATIONS(OnBuyBtnClick)

private:
    void refresh() override
    {
        card->show(gift());
        // Comes after show, so that the goods as they stand now, with equal ones merged, replace
        // those of the plain offer.
        card->showGoods(summedUp(gift().goodsNow()));
        card->showHeroes({HeroKavroManager::hero});
    }
};
class ActivateArmor final : public ArmorPage<EventOffers::gift648, HeroKavroManager::Buy648Gift> {};
class HybridArmor final : public ArmorPage<EventOffers::gift328, HeroKavroManager::Buy328Gift> {};
COMPONENT(ActivateArmor)
COMPONENT(HybridArmor)

class HerotargetPanel final : public EventPage, public HeroKavroManager {
public:
    Ref<CellList> herotargetItems;
    Ref<TaskRow> grandTarget;
    FIELDS(herotargetItems, grandTarget)

    void BtnOnReceiveBtnClick(int row) { ReceiveItems(*GetSortList().at(size_t(row))); }
    void BtnOnGotoBtnClick(int row) { goTo(*GetSortList().at(size_t(row))); }
    void ReceiveGrand() { ReceiveItems(grand()); }
    void GotoGrand() { goTo(grand()); }
    OPERATIONS(BtnOnReceiveBtnClick, BtnOnGotoBtnClick, ReceiveGrand, GotoGrand)

private:
    // The last row of the table is the grand target; it has its own row on the page and its own
    // pair of handlers.
    static const HerotargetData &grand() { return *DataManager::HeroTargetLists.all().back(); }

    // Levels are a way to go; the rest is done at one stroke.
    static daily::Goal progressOf(const HerotargetData &target)
    {
        // A target of level 60 shows 45 of 60 for an owned hero at 45, and 0 of 60 for one not
        // owned. Level 1 targets, and heroes missing from the roster, get the empty goal.
        const auto wanted = HeroRoster::Instance().FindRoleInRolelist(target.HeroID);
        return target.Level > 1 && wanted ? daily::Goal{wanted->isOwn ? wanted->Level : 0, target.Level}
                                          : daily::Goal();
    }
    static void show(TaskRow &row, const HerotargetData &target)
    {
        row.show(target.LDescribe(), "", GetGoodsInfos(target));
        row.showState(progressOf(target), IsComplete(target), IsReceive(target));
        row.Sign->setSprite(target.Level > 1 ? Sprite("medal") : GoodsLook::of(target.HeroID).icon);
    }
    void refresh() override
    {
        herotargetItems->fill<TaskRow>(GetSortList(),
                                       [](TaskRow &row, const Target &target) { show(row, *target); });
        showNextStep(*herotargetItems);
        show(*grandTarget, grand());
        // Runs after the row has been shown, since that is what fills its rewards.
        for (int prize = 0; prize < grandTarget->rewards->count(); ++prize) // they shine
            grandTarget->rewards->cell<ItemCell>(prize).setChosen(true);
    }
    static void goTo(const HerotargetData &target)
    {
        const auto wanted = HeroRoster::Instance().FindRoleInRolelist(target.HeroID);
        // Only an owned hero can be raised, and targets of type 1 are not about raising; both
        // other cases lead to the team panel.
        const bool isToRaise = target.Type != 1 && wanted && wanted->isOwn;
        // Set before the jump, so that the hero panel finds its hero when it opens.
        if (isToRaise)
            HerosPanelArgs::role = wanted;
        daily::jump(*HeroActivityPanel::Instance(), isToRaise ? PanelName::HerosPanel : PanelName::TeamPanel);
    }
};
COMPONENT(HerotargetPanel)

class HerotargetTask final : public EventPage, public HeroKavroManager {
public:
    Ref<CellList> herotargetTaskItems;
    Ref<ProgressBar> PointSlider;
    Ref<Text> CurPoints;
    FIELDS(herotargetTaskItems, PointSlider, CurPoints)

    void ReceiveBtnClick(int row) { ReceiveData(*GetSortTaskList().at(size_t(row))); }
    void GotoBtnOnClick(int row)
    {
        // A task without a place does nothing here.
        if (const auto place = placeOf(*GetSortTaskList().at(size_t(row))))
            daily::jump(*HeroActivityPanel::Instance(), place->window);
    }
    void BtnClick(int mark)
    {
        const HeroTaskRewardData &reward = *DataManager::HeroTaskRewardDatas[size_t(mark)];
        // A prize that is not due, be it too early or already taken, only tells its name.
        isDue(reward) ? ReceiveRewardData(reward) : PointSlider->marks->cell<ItemCell>(mark).TellName();
    }
    void TestBtn(int row)
    {
        // Each press adds a fifth of the task, rounded up so that small tasks move too: 12 gives 3
        // and 1 gives 1. Five presses are thus enough for any task.
        if (const Task task = GetSortTaskList().at(size_t(row)); mayTest())
            CompleteHeroTask(HerotaskType(task->ID - 1), {}, (task->Time + 4) / 5, true);
    }
    OPERATIONS(ReceiveBtnClick, GotoBtnOnClick, BtnClick, TestBtn)

private:
    struct Place {
        HerotaskType first; // of the tasks that are done there: most come twice, once with the hero
        PanelName window;
        const char *picture;
    };

    static const Place *placeOf(const HeroTaskData &task)
    {
        using enum HerotaskType;
        using enum PanelName;
        // Must stay sorted by the first task type, because the search below is a binary one.
        static constexpr Place places[] = {
            {Story, TollgatePanel, "sailboat"},        {Prison, WPrisonPanel, "chain"},
            {WorldBoss, BossSelectPanel, "octopus"},   {Guard, WPolicePanel, "shield"},
            {Tower, WPyrelleTowerPanel, "lighthouse"}, {Arena, PvpSelectPanel, "boxing-glove"},
            {TeamArena, PvpSelectPanel, "trophy"},     {Chase, UniverseChaseOrdersPanel, "comet"}};
        // Task IDs count from 1 and the types from 0. The search finds the first place that begins
        // after this type, and the one before it is the answer; so with places beginning at 2 and
        // 4, type 3 belongs to the first. A type before all places has none.
        const auto next = std::ranges::upper_bound(places, HerotaskType(task.ID - 1), {}, &Place::first);
        return next == std::begin(places) ? nullptr : next - 1;
    }

    void refresh() override
    {
        RefreshList();
        RefreshPoints();
        RefreshRewardList();
    }

    void RefreshList()
    {
        herotargetTaskItems->fill<TaskRow>(GetSortTaskList(), [](TaskRow &row, const Task &task) {
            row.show(task->LDescribe(), "+" + toText(task->Point) + text("pvp_21"), {});
            row.showState({CompleteTime(*task), task->Time}, IsComplete(*task), IsReceive(*task));
            // Without a place, the sign and the openness of the button are left as the row has
            // them. A task tied to a skin shows that skin instead of the place's picture.
            if (const auto place = placeOf(*task)) {
                row.Sign->setSprite(task->Skin ? GoodsLook::of(task->Skin).icon : Sprite(place->picture));
                row.claim->setOpen(daily::isOpen(place->window));
            }
        });
        showNextStep(*herotargetTaskItems);
    }

    void RefreshPoints() { CurPoints->set(toText(CompletePoint()) + text("pvp_21")); }

    void RefreshRewardList()
    {
        // For prizes at 20 and 50 points and 80 in all, the steps are 10, 20, 35, 50 and 80, and
        // the marks 2 and 4. A mark is the number of steps up to its prize, which puts the prizes
        // at even distances whatever their points.
        std::vector<int> steps, marks; // two steps to each prize, and one on to all points that there are
        for (int from = 0; const auto &reward : DataManager::HeroTaskRewardDatas) {
            steps.insert(steps.end(), {(from + reward->PointNeed) / 2, reward->PointNeed});
            marks.push_back(int(steps.size()));
            from = reward->PointNeed;
        }
        steps.push_back(AllPoint());
        // The number of prizes reached is also the index of the next one, provided that the table
        // rises by points. With 30 points in the example it is 1, so the second prize is drawn
        // larger; when all are reached, none is.
        const auto next = std::ranges::count_if(DataManager::HeroTaskRewardDatas, [](const auto &reward) {
            return reward->PointNeed <= CompletePoint();
        });
        PointSlider->showPart(partOfSteps(steps, CompletePoint()));
        PointSlider->fillMarks<ItemCell>(marks, int(steps.size()), [=](ItemCell &cell, int mark) {
            const HeroTaskRewardData &reward = *DataManager::HeroTaskRewardDatas[size_t(mark)];
            cell.show(reward.Item, reward.Number);
            const float size = mark == next ? 1.2f : 1;
            cell.object().setLocalScale({size, size, 1});
            cell.setTag(toText(reward.PointNeed));
            cell.setDot(isDue(reward));
            cell.setTicked(IsReceive(reward));
            // The last prize stays highlighted until it has been received.
            cell.setChosen(size_t(mark) + 1 == DataManager::HeroTaskRewardDatas.size() && !IsReceive(reward));
        });
    }
};
COMPONENT(HerotargetTask)
