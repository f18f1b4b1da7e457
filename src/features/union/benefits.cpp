#include "features/union/benefits.h"
#include "data/clock/time_data_manager.h"
#include "data/save/m_player_prefs.h"
#include "data/save/save_data_manager.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/shops.h"
#include "engine/core/draws.h"
#include "engine/text/delimited.h"
#include "features/daily/achievements/achievement_data_manager.h"
#include "features/daily/achievements/achievement_record.h"
#include "framework/core/m_debug.h"
#include "framework/notice/notices.h"
#include "inventory/grants/gains.h"
#include "inventory/grants/grants.h"
#include "inventory/pay.h"
#include "inventory/support_offer.h"
#include <algorithm>

// --- Tasks

static int countOf(const char *prefix, int index)
{
    return MPlayerPrefs::GetInt(prefix + toText(index));
}

static void setCount(const char *prefix, int index, int count)
{
    MPlayerPrefs::SetInt(prefix + toText(index), count);
}

void UnionTasks::noteDeeds()
{
    const AchievementRecord &deeds = AchievementDataManager::counters();
    setCount(FinishUnionTaskNum, Visit, 1);
    if (deeds.FinishStoryModeTimesToday >= 5)
        setCount(FinishUnionTaskNum, Story, 1);
    if (deeds.EnterPVPTimesToday >= 3)
        setCount(FinishUnionTaskNum, Arena, 1);
}

bool UnionTasks::isExhausted(int task)
{
    return countOf(GetUnionTaskReward, task) >= DataManager::GroupTask[size_t(task)]->day_time;
}

bool UnionTasks::isClaimable(int task)
{
    return !isExhausted(task) && countOf(FinishUnionTaskNum, task) > countOf(GetUnionTaskReward, task);
}

int UnionTasks::DonateDiamondNum()
{
    return countOf(FinishUnionTaskNum, DiamondGift);
}

void UnionTasks::donate(int task)
{
    const GroupTaskData &row = *DataManager::GroupTask[size_t(task)];
    std::vector<ItemAmount> price = {{Currencies::Diamond, row.diamond}, {Currencies::Gold, row.gold}};
    std::erase_if(price, [](const ItemAmount &part) { return part.count <= 0; });
    if (isExhausted(task) || isClaimable(task) ||
        !pay(price, {}, SupportOffer::forCurrency(Currencies::Diamond)))
        return;
    setCount(FinishUnionTaskNum, task, countOf(FinishUnionTaskNum, task) + 1);
    toast("kqe_333");
}

void UnionTasks::claim(int task)
{
    if (!isClaimable(task))
        return;
    const GroupTaskData &row = *DataManager::GroupTask[size_t(task)];
    MPlayerPrefs::SetInt(GetContribution, contributionToday() + row.contribution);
    setCount(GetUnionTaskReward, task, countOf(GetUnionTaskReward, task) + 1);
    const int id = UnionMembership::MyUnionID;
    UnionManager::UpdateUnionData(id, UnionAssetType::money, row.money, unions::logReply);
    UnionManager::UpdateUnionData(id, UnionAssetType::contribution, row.contribution, unions::logReply);
    GainedGoods::SetGetWindowUI(
        std::vector{GoodsInfo(fundsItem, row.money), GoodsInfo(contributionItem, row.contribution)});
}

int UnionTasks::contributionToday()
{
    return MPlayerPrefs::GetInt(GetContribution);
}

bool UnionTasks::isTierReached(int tier)
{
    return contributionToday() >= DataManager::GroupTaskReward[size_t(tier)]->degree;
}

bool UnionTasks::isTierTaken(int tier)
{
    return countOf(getProgressReward, tier) != 0;
}

void UnionTasks::takeTier(int tier)
{
    if (!isTierReached(tier) || isTierTaken(tier))
        return;
    const GrouptaskRewardData &row = *DataManager::GroupTaskReward[size_t(tier)];
    setCount(getProgressReward, tier, 1);
    Grants::AddAllData(row.item, row.number);
    GainedGoods::SetGetWindowUI(row.item, row.number, 1);
}

bool UnionTasks::hasAnythingToCollect()
{
    noteDeeds();
    for (int tier = 0; tier < tiers; ++tier)
        if (isTierReached(tier) && !isTierTaken(tier))
            return true;
    for (int task = 0; task < Count; ++task)
        if (isClaimable(task))
            return true;
    return false;
}

void UnionTasks::ClearData()
{
    MPlayerPrefs::DeleteKey(GetContribution);
    for (int task = 0; task < Count; ++task)
        for (const char *prefix : {GetUnionTaskReward, FinishUnionTaskNum})
            MPlayerPrefs::DeleteKey(prefix + toText(task));
    for (int tier = 0; tier < tiers; ++tier)
        MPlayerPrefs::DeleteKey(getProgressReward + toText(tier));
}

// --- The shop

static void saveOffers(const char *entry, const UnionShop::Goods &offers)
{
    std::vector<std::string> records;
    for (const GroupShop &offer : offers)
        records.push_back(offer.ToString());
    SaveDataManager::SaveData(entry, join(records, ";"));
}

// The sound records of the entry; without any, the fresh ones.
static UnionShop::Goods loadOffers(const char *entry, UnionShop::Goods (*fresh)())
{
    UnionShop::Goods offers;
    if (const std::string saved = SaveDataManager::GetGameArchiveDic(entry); !saved.empty()) {
        for (const std::string &record : split(saved, ";"))
            offers.push_back(GroupShop::Parse(record));
        if (std::erase_if(offers,
                          [](const GroupShop &offer) { return offer.itemid <= 0 || offer.cost <= 0; })) {
            SaveDataManager::putAside(entry, saved);
            saveOffers(entry, offers);
        }
    }
    if (offers.empty())
        saveOffers(entry, offers = fresh());
    return offers;
}

// The entry says which Monday it was, for those who come on Mondays only.
void UnionShop::beginVisit()
{
    isBuyingGift = false;
    const int today = int(TimeDataManager::NowTime().toUnix() / TimeSpan::day);
    if (TimeDataManager::GetNowTime(TimeData::DayOfWeek) != 1) {
        MPlayerPrefs::DeleteKey(RefreshBigGift);
    } else if (MPlayerPrefs::GetInt(RefreshBigGift) != today) {
        SaveDataManager::SaveData(litmitgiftpurchaseNum, "");
        MPlayerPrefs::SetInt(RefreshBigGift, today);
    }
}

void UnionShop::takeDiscount(const UnionInof &info)
{
    GoodDiscount = float(100 - std::clamp(info.discount, 0, 99)) / 100;
}

UnionShop::Goods UnionShop::GetDailyGoodsData()
{
    return loadOffers(litmitPurchaseData, GetSellShopDataList);
}

GroupShop UnionShop::giftShop()
{
    const Goods gifts = loadOffers(litmitgiftpurchaseNum, [] {
        Goods rows = FindShopItemsByType(WeeklyGift);
        rows.resize(std::min<size_t>(rows.size(), 1));
        return rows;
    });
    return gifts.empty() ? GroupShop() : gifts.front();
}

std::vector<GoodsInfo> UnionShop::giftGoods()
{
    std::vector<GoodsInfo> goods;
    const auto addFirst = [&](const std::vector<int> &ids, const std::vector<int> &counts) {
        if (!ids.empty() && !counts.empty())
            goods.emplace_back(ids.front(), counts.front(), 1);
    };
    if (const auto bag = DataManager::GiftBags.find(giftShop().itemid)) {
        addFirst(bag->GoodID_1, bag->GoodLv_1);
        addFirst(bag->GoodID_2, bag->GoodLv_2);
        addFirst(bag->GoodID_3, bag->GoodLv_3);
    }
    return goods;
}

UnionShop::Goods UnionShop::GetSellShopDataList()
{
    Goods offers = FindShopItemsByType(Fixed), left = FindShopItemsByType(Drawn);
    offers.resize(std::min<size_t>(offers.size(), 8));
    for (int draw = 0; draw < 4 && !left.empty(); ++draw) {
        const auto drawn = left.begin() + Draws::below(0, int(left.size()));
        offers.push_back(*drawn);
        left.erase(drawn);
    }
    return offers;
}

UnionShop::Goods UnionShop::FindShopItemsByType(int type)
{
    Goods rows;
    for (const auto &row : DataManager::UnionGroupShopData)
        if (row->type == type)
            rows.push_back(*row);
    return rows;
}

std::optional<GroupShop> UnionShop::FindShopItemByID(int id)
{
    if (const auto row = DataManager::UnionGroupShopData.find(&GroupShop::id, id))
        return *row;
    MDebug::LogError("未找到! id:" + toText(id));
    return {};
}

bool UnionShop::MaxBuyNum(const GroupShop &record)
{
    if (record.type == WeeklyGift)
        return record.limit < 1;
    const Goods offers = GetDailyGoodsData();
    const auto offer = std::ranges::find(offers, record.id, &GroupShop::id);
    return offer == offers.end() || offer->limit < 1;
}

void UnionShop::RecordyetBuyNum(const GroupShop &record)
{
    const bool isGift = record.type == WeeklyGift;
    Goods offers = isGift ? Goods{giftShop()} : GetDailyGoodsData();
    if (const auto offer = std::ranges::find(offers, record.id, &GroupShop::id); offer != offers.end())
        --offer->limit;
    saveOffers(isGift ? litmitgiftpurchaseNum : litmitPurchaseData, offers);
    setCount(UnionTasks::FinishUnionTaskNum, UnionTasks::Purchase, 1);
}

// The service hears of it first, and raises the discount of the whole union.
void UnionShop::buyGift(unions::Done bought)
{
    if (!canPay({{Currencies::Diamond, giftShop().cost}}))
        return toast("kqe_338");
    if (std::exchange(isBuyingGift, true))
        return;
    const auto settle = [bought](const URLbackInfo &reply) {
        isBuyingGift = false;
        const GroupShop gift = giftShop();
        if (!reply.isGood() || MaxBuyNum(gift) ||
            !pay({{Currencies::Diamond, gift.cost}}, PayPurpose::buying(gift.itemid)))
            return;
        toast("kqe_284");
        if (GoodDiscount > 0.5f)
            GoodDiscount -= 0.05f;
        Grants::AddAllData(giftGoods());
        RecordyetBuyNum(gift);
        GainedGoods::SetGetWindowUI(giftGoods());
        UnionMembership::changed();
        bought();
    };
    UnionManager::ModifyUnionInfo(UnionMembership::MyUnionID, UnionModifyType::discount, "11111",
                                  unions::as<URLbackInfo>(settle));
}

void UnionShop::ClearData()
{
    SaveDataManager::SaveData(litmitPurchaseData, "");
}

void UnionShop::ResetTime()
{
    ClearData();
    SaveDataManager::SaveData(litmitgiftpurchaseNum, "");
}

// --- Red packets

static DateTime publishedAt(const PackInfo &packet)
{
    return DateTime::parse(packet.time).value_or(DateTime());
}

// The time enters the save in our own form only.
static std::string markOf(const char *prefix, const PackInfo &packet)
{
    return prefix + publishedAt(packet).text();
}

std::vector<PackInfo> UnionRedPackets::newestFirst(std::vector<PackInfo> packets)
{
    std::erase_if(packets,
                  [](const PackInfo &packet) { return !publishedAt(packet).isSet() || packet.diamond < 1; });
    std::ranges::stable_sort(packets, std::greater(), publishedAt);
    return packets;
}

DateTime UnionRedPackets::endOf(const PackInfo &packet)
{
    return publishedAt(packet).addDays(packet.remainNum < 1 ? 1 : 5);
}

bool UnionRedPackets::isRecivedRedPacket(const PackInfo &packet)
{
    return MPlayerPrefs::HasKey(markOf(REDPACKET_RECIVE, packet));
}

bool UnionRedPackets::isRecivedOrGrab(const PackInfo &packet)
{
    return isRecivedRedPacket(packet) || packet.remainNum < 1;
}

void UnionRedPackets::grab(const PackInfo &packet, std::function<void(const GetRedPackJson &)> opened)
{
    MDebug::Log("time:" + packet.time);
    // "Taken before" is all that the service says of a share whose answer was lost.
    const std::string unanswered = markOf("packetAsked", packet);
    const bool wasUnanswered = MPlayerPrefs::HasKey(unanswered);
    MPlayerPrefs::SetInt(unanswered, 1);
    const auto settle = [=](const GetRedPackJson &reply) {
        if (!reply.isGood() && reply.status != reply.NothingLeft && reply.status != reply.TakenBefore)
            return;
        MPlayerPrefs::DeleteKey(unanswered);
        const bool wasLost = wasUnanswered && reply.status == reply.TakenBefore;
        if (wasLost ? !isRecivedRedPacket(packet) : reply.isGood() && !isRecivedOrGrab(packet)) {
            ItemsManager::Instances().AddItems(Currencies::Diamond, packet.diamond);
            MPlayerPrefs::SetString(markOf(REDPACKET_RECIVE, packet), "time");
        }
        opened(reply);
    };
    UnionManager::ClickRedPack(UnionMembership::MyUnionID, packet.uid, packet.time,
                               unions::logged("红包信息：", unions::as<GetRedPackJson>(settle)));
}

void UnionRedPackets::thank(const PackInfo &packet, unions::Done delivered)
{
    constexpr int thanks = 5;
    if (MPlayerPrefs::HasKey(markOf(THANK, packet)))
        return toast("kqe_327");
    MPlayerPrefs::SetString(markOf(THANK, packet), "1");
    const auto GetThankInfo = [delivered](const URLbackInfo &reply) {
        if (!reply.isGood())
            return;
        toast("kqe_328");
        delivered();
    };
    UnionManager::AddSystemInfo(UnionMembership::MyUnionID, thanks, packet.name, packet.redPackName,
                                unions::as<URLbackInfo>(GetThankInfo));
}
