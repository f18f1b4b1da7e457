/*
 * Keeps the progress and the claims of a hero event in one saved record and hands out the goods.
 * heroEvent() is the way to that record: it first drops what is left from an earlier run of the
 * event, then loads the saved text if that is due. Methods that change the record call
 * saveHeroEvent() afterwards, which stores it and announces the change. Fights raise the task
 * counts, claimed tasks yield points, and the points unlock rewards. HeroTargetManager stands
 * apart, with a list of claimed targets in an entry of its own.
 */
#include "features/events/hero_event.h"
#include "data/clock/occasion.h"
#include "data/save/m_player_prefs.h"
#include "data/save/record_reader.h"
#include "data/save/saved.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/gear.h"
#include "data/tables/rows/heroes.h"
#include "features/events/event_offers.h"
#include "framework/core/m_debug.h"
#include "framework/notice/notices.h"
#include "inventory/gear/equipment_data_manager.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "inventory/heroes/skin_data_manager.h"
#include "inventory/heroes/skins.h"
#include "inventory/window_pages.h"
#include "sdk/domestic/l_qorvane.h"
#include <algorithm>

// --- The record

std::string HeroEventRecord::ToString() const
{
    std::vector<std::string> progress;
    for (const auto &[id, count] : heroTaskTimeDics)
        progress.push_back(toText(id) + "," + toText(count));
    // Dashes part the six fields, so a negative number would add a field and Parse would refuse
    // the text. For example, 0-1-3_4-1,2_2,5-1- means that the 648 flag is set, targets 3 and 4
    // are claimed, task 1 was done twice and task 2 five times, task 1 is claimed and no reward
    // is.
    return join(std::vector{toText(KavroGift_328), toText(KavroGift_648), join(heroTargetIds, "_"),
                            join(progress, "_"), join(heroTaskIds, "_"), join(NoReceiveIds, "_")},
                "-");
}

std::optional<HeroEventRecord> HeroEventRecord::Parse(const std::string &text)
{
    RecordReader fields(text, "-");
    if (fields.size() != 6)
        return std::nullopt;
    HeroEventRecord record;
    record.KavroGift_328 = fields.number();
    record.KavroGift_648 = fields.number();
    record.heroTargetIds = events::numbersOf(fields.text(), "_");
    // An entry that is not exactly an id and a count is skipped, while the others are kept.
    for (const std::string &task : split(fields.text(), "_"))
        if (const auto pair = events::numbersOf(task, ","); pair.size() == 2)
            record.heroTaskTimeDics[pair[0]] = pair[1];
    record.heroTaskIds = events::numbersOf(fields.text(), "_");
    record.NoReceiveIds = events::numbersOf(fields.text(), "_");
    return record;
}

static constexpr const char *New6ServerParam = "Xendrel", *HERO_LumivaneKEY = "HERO_LumivaneKEY";
static constexpr const char *HERO_morvessaKEY = "HERO_morvessa_KEY"; // of the edition before
static Saved<HeroEventRecord> savedHeroEvent(HERO_LumivaneKEY, SavedEntry::Preference);

// The event comes again every few weeks, and then begins anew. One that is only moved goes on.
static void forgetLastTime()
{
    constexpr const char *heldUntil = HeroKavroManager::heldUntil;
    const DateTime begin = HeroKavroManager::period.BeginTime, end = HeroKavroManager::period.EndTime;
    const std::string noted = MPlayerPrefs::GetString(heldUntil);
    if (!end.isSet() || noted == end.shortText())
        return;
    // The record is dropped only if the new period begins after the noted end. With 10 May noted,
    // a period from 1 to 12 May keeps it and one from 1 June clears it. A note that cannot be read
    // as a date clears nothing.
    if (const auto last = DateTime::parse(noted); last && begin > *last) {
        // The stored text is emptied as well as the loaded copy, or the next load would bring the
        // old claims back.
        MPlayerPrefs::SetString(HERO_LumivaneKEY, "");
        savedHeroEvent.forget();
    }
    MPlayerPrefs::SetString(heldUntil, end.shortText());
}

// The result refers to the saved record itself, so a change made through it has to be followed by
// saveHeroEvent().
static HeroEventRecord &heroEvent()
{
    forgetLastTime();
    if (savedHeroEvent.readIfDue()) {
        if (MPlayerPrefs::HasKey(HERO_morvessaKEY))
            MPlayerPrefs::DeleteKey(HERO_morvessaKEY);
        // Adding zero makes a missing entry and leaves a count that was loaded as it is.
        for (const auto &task : DataManager::HeroTaskDatas)
            savedHeroEvent->heroTaskTimeDics[task->ID] += 0; // each has its entry
    }
    return *savedHeroEvent;
}

static void saveHeroEvent()
{
    // Stored before the change is announced, so listeners find the new state already saved.
    savedHeroEvent.save();
    events::onChange();
}

bool HeroKavroManager::IsOpenActivity()
{
    period.GetServerParam(New6ServerParam);
    return period.holdsNow();
}

static const Occasion heroOccasion("heroEvent", HeroKavroManager::IsOpenActivity, "events_over", {66, 67});

// What can be claimed, then what is still to do, then what is done with.
template<class Rows> static Rows inOrderOfUrgency(Rows rows)
{
    // A claimed row is usually complete too, so the claim is tested first. The sort is stable and
    // keeps the table's order among equals: a claimed row, an unfinished one and a claimable one
    // come out in reverse.
    std::ranges::stable_sort(rows, {}, [](const auto &row) {
        return HeroKavroManager::IsReceive(*row) ? 2 : HeroKavroManager::IsComplete(*row) ? 0 : 1;
    });
    return rows;
}

template<class Rows> static bool isAnyDue(const Rows &rows)
{
    return std::ranges::any_of(rows, [](const auto &row) { return HeroKavroManager::isDue(*row); });
}

static bool mayClaimOnline()
{
    const bool isOnline = LQorvane::Instance()->IsHaveInternet();
    if (!isOnline)
        toast("events_offline");
    return isOnline;
}

// Equipment is shown in the quality of its row.
static events::Goods inTheirQuality(events::Goods goods)
{
    constexpr int firstEquipment = 6001, lastEquipment = 6500;
    // Both ends of the range count as equipment. Goods outside it, or without a row, keep the
    // quality they came with.
    for (GoodsInfo &each : goods)
        if (each.Type >= firstEquipment && each.Type <= lastEquipment)
            if (const auto row = EquipmentDataManager::getEquipmentData(each.Type))
                each.Quality = row->Quality;
    return goods;
}

// --- Targets

events::Goods HeroKavroManager::GetGoodsInfos(const HerotargetData &target)
{
    return inTheirQuality(daily::goodsOf(target.Item, target.Number));
}

bool HeroKavroManager::IsComplete(const HerotargetData &target)
{
    constexpr int owning = 1, lastHeroId = 5100;
    // The id decides where to look: 5100 is still a hero in the roster, 5101 is a skin.
    const bool isSkin = target.HeroID > lastHeroId;
    const HeroRoster &roster = HeroRoster::Instance();
    const auto wanted =
        isSkin ? HeroSkins::FindSkin(target.HeroID) : roster.FindRoleInRolelist(target.HeroID);
    if (!wanted || !wanted->isOwn)
        return false;
    // For a target of type 1 owning is enough. The others compare the level of the skin or hero,
    // so a target of level 30 fails at 29 and holds at 30.
    return target.Type == owning || (isSkin ? SkinDataManager::Instance().getSkinLevel(target.HeroID)
                                            : int(wanted->Level)) >= target.Level;
}

bool HeroKavroManager::IsReceive(const HerotargetData &target)
{
    return events::holds(heroEvent().heroTargetIds, target.ID);
}

std::vector<HeroKavroManager::Target> HeroKavroManager::GetSortList()
{
    std::vector<Target> targets(DataManager::HeroTargetLists.begin(), DataManager::HeroTargetLists.end());
    // The last target is taken off before sorting, since afterwards it could stand anywhere.
    if (!targets.empty())
        targets.pop_back();
    return inOrderOfUrgency(targets);
}

void HeroKavroManager::ReceiveItems(const HerotargetData &target)
{
    if (!mayClaimOnline() || !IsComplete(target))
        return;
    if (IsReceive(target))
        return MDebug::LogError("数据错误ID为" + toText(target.ID) + "改任务奖励已被领取");
    // The claim is noted before the goods are given, so whatever asks during the reward already
    // sees the target as claimed.
    heroEvent().heroTargetIds.push_back(target.ID);
    events::reward(GetGoodsInfos(target), OUTPUTTYPE::不发送);
    saveHeroEvent();
}

bool HeroKavroManager::IsHaveCanReceiveTarget()
{
    // Looks through the whole table, so the last target counts here although GetSortList() leaves
    // it out.
    return isAnyDue(DataManager::HeroTargetLists);
}

// --- Tasks

HeroKavroManager::Task HeroKavroManager::GetHeroTaskDataByID(int id)
{
    return DataManager::HeroTaskDatas.find(&HeroTaskData::ID, id);
}

void HeroKavroManager::CompleteHeroTask(HerotaskType kind,
                                        const std::vector<std::shared_ptr<HeroData>> &heroes, int count,
                                        bool isTest)
{
    // The kinds count from 0 and the rows from 1: PrisonWithHero is 3 and finds row 4.
    const Task task = GetHeroTaskDataByID(int(kind) + 1);
    if (!task || !IsOpenActivity() || IsComplete(*task))
        return;
    const auto isWanted = [&](const auto &fighter) { // whatever he wears
        return fighter && (fighter->RoleID == task->Skin || baseIdOf(*fighter) == task->Skin);
    };
    // A fight reported without heroes counts only for a task that names none, and a fight with
    // heroes needs the named one among them. A test skips this check, but not those for the event
    // and for a finished task.
    if (!isTest && !(heroes.empty() ? task->Skin == 0 : std::ranges::any_of(heroes, isWanted)))
        return;
    // The count stops at the goal: with 4 of 5 done, a report of 3 more gives 5.
    heroEvent().heroTaskTimeDics[task->ID] = std::min(task->Time, CompleteTime(*task) + count);
    saveHeroEvent();
}

int HeroKavroManager::CompleteTime(const HeroTaskData &task)
{
    return heroEvent().heroTaskTimeDics[task.ID];
}

bool HeroKavroManager::IsReceive(const HeroTaskData &task)
{
    return events::holds(heroEvent().heroTaskIds, task.ID);
}

std::vector<HeroKavroManager::Task> HeroKavroManager::GetSortTaskList()
{
    return inOrderOfUrgency(
        std::vector<Task>(DataManager::HeroTaskDatas.begin(), DataManager::HeroTaskDatas.end()));
}

void HeroKavroManager::ReceiveData(const HeroTaskData &task)
{
    if (!isDue(task))
        return;
    // No goods are given and no sum is stored. The points follow from this list, through
    // CompletePoint().
    heroEvent().heroTaskIds.push_back(task.ID);
    saveHeroEvent();
}

int HeroKavroManager::AllPoint()
{
    return events::totalWeight(DataManager::HeroTaskDatas, [](const Task &task) { return task->Point; });
}

int HeroKavroManager::CompletePoint()
{
    // A finished task adds nothing until it is claimed. With tasks of 10, 20 and 30 points and the
    // first and last claimed, the sum is 40.
    return events::totalWeight(DataManager::HeroTaskDatas,
                               [](const Task &task) { return IsReceive(*task) ? task->Point : 0; });
}

bool HeroKavroManager::IsReceive(const HeroTaskRewardData &reward)
{
    // Despite its name, the list holds the rewards that have been claimed.
    return events::holds(heroEvent().NoReceiveIds, reward.ID);
}

void HeroKavroManager::ReceiveRewardData(const HeroTaskRewardData &reward)
{
    if (!mayClaimOnline() || !IsComplete(reward))
        return;
    if (IsReceive(reward))
        return MDebug::LogError("次id为" + toText(reward.ID) + "的奖励已被领取过");
    heroEvent().NoReceiveIds.push_back(reward.ID);
    events::reward(inTheirQuality({{reward.Item, reward.Number, 1}}), OUTPUTTYPE::不发送);
    saveHeroEvent();
}

bool HeroKavroManager::isHaveCanReceiveTaskData()
{
    return isAnyDue(DataManager::HeroTaskDatas) || isAnyDue(DataManager::HeroTaskRewardDatas);
}

// --- Packs

static void sellHeroGift(const Offer &offer)
{
    // The page is marked as outdated before the change is announced, so a redraw that follows
    // finds the mark.
    sellOffer(offer, [](const OfferReceipt &) {
        HerosMapPage::IsNeedUpdate = true;
        events::onChange();
    });
}

void HeroKavroManager::Buy648Gift()
{
    sellHeroGift(EventOffers::gift648());
}

void HeroKavroManager::Buy328Gift()
{
    sellHeroGift(EventOffers::gift328());
}

void HeroKavroManager::SetKavro648Gift()
{
    heroEvent().KavroGift_648 = 1;
    saveHeroEvent();
}

void HeroKavroManager::SetKavro328Gift()
{
    heroEvent().KavroGift_328 = 1;
    saveHeroEvent();
}

bool HeroKavroManager::IsBuyKavroGift648()
{
    return heroEvent().KavroGift_648 == 1;
}

bool HeroKavroManager::IsBuyKavroGift328()
{
    return heroEvent().KavroGift_328 == 1;
}

// --- The earlier layout

static constexpr const char *HEROTARGET_NORECIVE = "HEROTARGETNORECIVE";

std::vector<int> HeroTargetManager::NoReceiveIds()
{
    // This entry is separate from the event's record, and forgetLastTime() does not clear it.
    return events::numbersOf(MPlayerPrefs::GetString(HEROTARGET_NORECIVE), "_");
}

void HeroTargetManager::ReceiveItems(const HerotargetData &target)
{
    // Only a repeated claim is refused here. Whether the target is complete is for the caller to
    // ask first.
    std::vector<int> claimed = NoReceiveIds();
    if (events::holds(claimed, target.ID))
        return;
    claimed.push_back(target.ID);
    MPlayerPrefs::SetString(HEROTARGET_NORECIVE, join(claimed, "_"));
    events::reward(HeroKavroManager::GetGoodsInfos(target), OUTPUTTYPE::不发送);
}
