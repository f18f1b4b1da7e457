/*
 * Runs what a union offers its members: daily tasks with contribution tiers, a shop and red
 * packets. Counters, offers and marks are kept locally, while funds, discounts and packets belong
 * to the service. Task gifts, weekly gifts and packet shares are noted as open requests before
 * they are sent, and striking the note off is what lets an answer take effect once. After a lost
 * answer, the service's own figures or its reply to a second request tell whether the first one
 * arrived.
 */
#include "features/union/benefits.h"
#include "data/clock/periods.h"
#include "data/clock/time_data_manager.h"
#include "data/save/m_player_prefs.h"
#include "data/save/record_reader.h"
#include "data/save/save_data_manager.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/shops.h"
#include "engine/core/draws.h"
#include "engine/store/preferences.h"
#include "engine/text/delimited.h"
#include "features/daily/achievements/achievement_data_manager.h"
#include "framework/core/m_debug.h"
#include "framework/notice/notices.h"
#include "inventory/grants/gains.h"
#include "inventory/grants/grants.h"
#include "inventory/pay.h"
#include "inventory/support_offer.h"
#include "sdk/common/open_requests.h"
#include <algorithm>

// --- What members give

namespace {
// What a task brings to the funds and to the player's contribution. His figure before it, which nobody else
// raises, tells whether it has arrived when no answer came.
struct Gift {
    int unionId = 0, money = 0, contribution = 0;
    int before = -1; // until it is sent

    // The order of the fields is the saved format, and Parse() has to read them in the same order.
    std::string ToString() const { return join(std::array{unionId, money, contribution, before}, "_"); }
    static Gift Parse(const std::string &text)
    {
        RecordReader parts(text, "_");
        // The braces matter: they guarantee that the four reads happen from left to right.
        Gift gift{parts.number(), parts.number(), parts.number(), parts.number()};
        // Such a note holds the amount second and the asset type third, so the amount moves to the
        // contribution and the money becomes 0.
        if (gift.contribution == int(UnionAssetType::contribution)) // older versions had a note for each
            gift.contribution = std::exchange(gift.money, 0);
        return gift;
    }
};
} // namespace

static OpenRequests gifts("gift", false);

static void sendOldest();

// A gift that the player's own union refuses is sent again later; any other union's refusal is final. The
// preference knows the own union before its page was opened.
static bool isOwnUnion(int unionId)
{
    return preferences().getInt(UnionMembership::UNIONID) == unionId;
}

static void deliver(const std::string &id, const Gift &gift)
{
    const auto settled = [id, unionId = gift.unionId](const URLbackInfo &reply) {
        // Silence, or a refusal by the player's own union, keeps the note for another try. The
        // next gift is sent only by the answer that strikes this one off.
        const bool isSettled = reply.isGood() || (!reply.saysNothing() && !isOwnUnion(unionId));
        if (isSettled && gifts.strikeOff(id))
            sendOldest();
    };
    // Written again under the same id before anything is sent, now with the figure before it, so
    // that a later round can compare.
    gifts.note(id, gift.ToString());
    gifts.ask({id}, [gift, settled] {
        // When both parts are sent, only the answer about the contribution settles the gift, and
        // the one about the money is just logged. With money alone, that answer settles it.
        const bool isBoth = gift.money > 0 && gift.contribution > 0;
        if (gift.money > 0)
            UnionManager::UpdateUnionData(gift.unionId, UnionAssetType::money, gift.money,
                                          isBoth ? unions::logReply : unions::as<URLbackInfo>(settled));
        if (gift.contribution > 0)
            UnionManager::UpdateUnionData(gift.unionId, UnionAssetType::contribution, gift.contribution,
                                          unions::as<URLbackInfo>(settled));
    });
}

// One after the other: two on the way could not be told apart by the figure.
static void sendOldest()
{
    // Takes the first open note, asks for the members of its union and lets the answer decide:
    // strike off, wait, or send. Each gift that is settled starts the next round, until none is
    // left.
    const auto open = gifts.all();
    if (open.empty())
        return;
    static int asked = 0; // only the answer to the latest question counts
    const int unionId = Gift::Parse(open.front().what).unionId;
    const auto decide = [unionId, nth = ++asked](const UnionMembersJson &reply) {
        // Read again, because the list may have changed while the question was out.
        const auto open = gifts.all();
        if (reply.saysNothing() || open.empty() || nth != asked)
            return;
        const auto &[id, what] = open.front();
        Gift gift = Gift::Parse(what);
        // The first note may by now belong to another union, about which this reply says nothing.
        if (gift.unionId != unionId)
            return;
        if (!reply.isGood()) { // one that is gone takes nothing, and must not hold up what the next one gets
            // The note stays if the preference knows no union, or if the one that refused is the
            // player's own.
            if (!isOwnUnion(0) && !isOwnUnion(unionId) && gifts.strikeOff(id))
                sendOldest();
            return;
        }
        const auto own = UnionMembership::FindUnionMemberByID(unions::ownUid(), reply.members);
        // A player who is not among the members counts as having contributed 0.
        const int now = own ? own->contribution : 0;
        // A negative figure means never sent. With 120 before and a gift of 30, a figure of 150 or
        // more shows that it arrived, so it is struck off and not sent twice.
        if (gift.before >= 0 && now >= gift.before + gift.contribution) {
            gifts.strikeOff(id);
            return sendOldest();
        }
        const auto overdue = gifts.overdue();
        if (gift.before >= 0 && (overdue.empty() || overdue.front().id != id))
            return; // its answer may still come
        // Each sending starts from the present figure, so a repeated one is measured anew.
        gift.before = now;
        deliver(id, gift);
    };
    UnionManager::GetUnionMembers(unionId, unions::as<UnionMembersJson>(decide));
}

void UnionTasks::settleGifts()
{
    sendOldest();
}

// --- Tasks

static int countOf(const char *prefix, int index)
{
    return MPlayerPrefs::GetInt(prefix + toText(index));
}

static void setCount(const char *prefix, int index, int count)
{
    MPlayerPrefs::SetInt(prefix + toText(index), count);
}

// Saves know them by their places, so a new one goes to the end.
std::span<const UnionTasks::Kind> UnionTasks::kinds()
{
    using enum PanelName;
    static constexpr Kind kinds[] = {
        {"castle"},
        {"map", TollgatePanel, Deed::Story, 5},
        {"swords", PvpSelectPanel, Deed::Arena, 3},
        {"stall"},
        {"coins"},
        {"gem"},
    };
    return kinds;
}

void UnionTasks::noteDeeds()
{
    // Only kinds with a number of times depend on these counters: the map task is done once
    // today's story count reaches 5. Counts are set to 1, not raised, so calling this again adds
    // nothing.
    const AchievementRecord &deeds = AchievementDataManager::counters();
    setCount(FinishUnionTaskNum, Visit, 1);
    for (int task = 0; task < std::ssize(kinds()); ++task)
        if (const Kind &kind = kinds()[size_t(task)];
            kind.times && deeds.timesOf(kind.deed).today >= kind.times)
            setCount(FinishUnionTaskNum, task, 1);
}

bool UnionTasks::isExhausted(int task)
{
    // The same index picks the saved count and the table row, so the table must follow the order
    // of kinds().
    return countOf(GetUnionTaskReward, task) >= DataManager::GroupTask[size_t(task)]->day_time;
}

bool UnionTasks::isClaimable(int task)
{
    // Finished and claimed are counted apart. With 2 finished, 1 claimed and 3 allowed a day, one
    // can be claimed; after the third claim nothing can.
    return !isExhausted(task) && countOf(FinishUnionTaskNum, task) > countOf(GetUnionTaskReward, task);
}

int UnionTasks::DonateDiamondNum()
{
    return countOf(FinishUnionTaskNum, DiamondGift);
}

static std::vector<ItemAmount> priceOf(const GroupTaskData &row)
{
    return {{Currencies::Diamond, row.diamond}, {Currencies::Gold, row.gold}};
}

static void noteGift(int unionId, const GroupTaskData &row)
{
    gifts.note(OpenRequests::newId(), Gift{unionId, row.money, row.contribution}.ToString());
}

void UnionTasks::donate(int task)
{
    // A donation that is not claimed yet blocks the next one. Paying is the last condition, so a
    // refused donation costs nothing.
    if (isExhausted(task) || isClaimable(task) ||
        !pay(priceOf(*DataManager::GroupTask[size_t(task)]), {},
             SupportOffer::forCurrency(Currencies::Diamond)))
        return;
    setCount(FinishUnionTaskNum, task, countOf(FinishUnionTaskNum, task) + 1);
    toast("kqe_333");
}

void UnionTasks::claim(int task)
{
    if (!isClaimable(task))
        return;
    const GroupTaskData &row = *DataManager::GroupTask[size_t(task)];
    // The contribution counts towards the tiers at once, whether or not the union has received its
    // share.
    MPlayerPrefs::SetInt(GetContribution, contributionToday() + row.contribution);
    setCount(GetUnionTaskReward, task, countOf(GetUnionTaskReward, task) + 1);
    // Noted with the union of this moment, so the gift still goes there if the player moves on.
    noteGift(UnionMembership::MyUnionID, row);
    // Sends the oldest open gift, which may be an earlier one than this; the others follow as each
    // is settled.
    sendOldest();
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
    // Marked before the grant, so whatever the grant sets off already finds the tier taken.
    setCount(getProgressReward, tier, 1);
    Grants::AddAllData(row.item, row.number);
    GainedGoods::SetGetWindowUI(row.item, row.number, 1);
}

bool UnionTasks::hasAnythingToCollect()
{
    // Deeds done elsewhere do not touch the task counts, so they are brought up to date before
    // anything is judged.
    noteDeeds();
    for (int tier = 0; tier < int(DataManager::GroupTaskReward.size()); ++tier)
        if (isTierReached(tier) && !isTierTaken(tier))
            return true;
    for (int task = 0; task < std::ssize(kinds()); ++task)
        if (isClaimable(task))
            return true;
    return false;
}

// What was paid for reaches the union, though nobody has claimed it.
void UnionTasks::ClearData()
{
    const int unionId = preferences().getInt(UnionMembership::UNIONID);
    // Has to come before the counts are deleted below, since isClaimable() reads them. The gifts
    // are only noted here; settleGifts() sends them later.
    for (const int task : {GoldGift, DiamondGift})
        if (unionId > 0 && isClaimable(task))
            noteGift(unionId, *DataManager::GroupTask[size_t(task)]);
    MPlayerPrefs::DeleteKey(GetContribution);
    for (int task = 0; task < std::ssize(kinds()); ++task)
        for (const char *prefix : {GetUnionTaskReward, FinishUnionTaskNum})
            MPlayerPrefs::DeleteKey(prefix + toText(task));
    for (int tier = 0; tier < int(DataManager::GroupTaskReward.size()); ++tier)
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
        // A record without a valid item or cost is dropped. The whole old text is put aside first,
        // then the rest is saved in its place.
        if (std::erase_if(offers,
                          [](const GroupShop &offer) { return offer.itemid <= 0 || offer.cost <= 0; })) {
            SaveDataManager::putAside(entry, saved);
            saveOffers(entry, offers);
        }
    }
    // Also reached when no record was sound. Saving the fresh offers at once keeps a random draw
    // the same on later calls, until the entry is emptied.
    if (offers.empty())
        saveOffers(entry, offers = fresh());
    return offers;
}

// Mondays bring a new gift. The entry holds the date, for those who come on Mondays only.
void UnionShop::beginVisit()
{
    // The number of the day, so last Monday's differs from today's by 7 and does not pass for it.
    const int today = int(TimeDataManager::NowTime().toUnix() / TimeSpan::day);
    if (TimeDataManager::GetNowTime(TimeData::DayOfWeek) != 1) {
        MPlayerPrefs::DeleteKey(RefreshBigGift);
    } else if (MPlayerPrefs::GetInt(RefreshBigGift) != today) {
        SaveDataManager::SaveData(litmitgiftpurchaseNum, "");
        MPlayerPrefs::SetInt(RefreshBigGift, today);
    }
}

float UnionShop::GoodDiscount()
{
    const auto &info = UnionMembership::unionInfo;
    // A discount of 15 gives a factor of 0.85. The upper bound of 99 keeps a price from becoming
    // zero or negative, and without union data the full price holds.
    return info ? float(100 - std::clamp(info->discount, 0, 99)) / 100 : 1;
}

UnionShop::Goods UnionShop::GetDailyGoodsData()
{
    return loadOffers(litmitPurchaseData, GetSellShopDataList);
}

GroupShop UnionShop::giftShop()
{
    const Goods gifts = loadOffers(litmitgiftpurchaseNum, [] {
        Goods rows = FindShopItemsByType(WeeklyGift);
        // Never more than there are: resizing an empty list to 1 would add a blank offer.
        rows.resize(std::min<size_t>(rows.size(), 1));
        return rows;
    });
    return gifts.empty() ? GroupShop() : gifts.front();
}

std::vector<GoodsInfo> UnionShop::giftGoods()
{
    std::vector<GoodsInfo> goods;
    // Takes only the first entry of each pair of lists, and nothing if either is empty.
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
    // The smaller number is needed because resizing to 8 outright would fill a short list with
    // blank offers.
    offers.resize(std::min<size_t>(offers.size(), 8));
    for (int draw = 0; draw < 4 && !left.empty(); ++draw) {
        const auto drawn = left.begin() + Draws::below(0, int(left.size()));
        // Copied before the erase, which makes the iterator invalid. Erasing keeps a row from
        // being drawn twice, so at most 4 different ones join the fixed 8.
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
    // A gift is judged by the record passed in, which therefore has to come fresh from giftShop().
    // Other goods are looked up in the saved offers, and one that is not there counts as sold out.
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
    // The limit is what may still be bought, so it goes down. Only the saved offer changes; the
    // caller's record keeps its old number.
    if (const auto offer = std::ranges::find(offers, record.id, &GroupShop::id); offer != offers.end())
        --offer->limit;
    saveOffers(isGift ? litmitgiftpurchaseNum : litmitPurchaseData, offers);
    // Any purchase completes the shopping task for the day; being set to 1, it counts once.
    setCount(UnionTasks::FinishUnionTaskNum, UnionTasks::Purchase, 1);
}

// By union, with the number of gifts that the player had bought there before, and the day: last week's leaves
// this week's to be had. Older versions did not note it.
static OpenRequests giftsAsked("union_gift");

static bool isGiftUnderWay(const std::string &unionId)
{
    const auto overdue = giftsAsked.overdue();
    // An overdue request no longer blocks the button, so the next press can find out what became
    // of it.
    return giftsAsked.has(unionId) &&
           std::ranges::find(overdue, unionId, &OpenRequests::Note::id) == overdue.end();
}

static void deliverGift(const std::string &unionId, DateTime ordered)
{
    const GroupShop gift = UnionShop::giftShop();
    const bool isThisWeeks = periods::weekOf(ordered) == periods::weekOf(TimeDataManager::NowTime());
    // The order matters. Striking the note off first stops a second answer before anything is
    // paid, then the limit is checked, and the diamonds go last. A gift ordered in an earlier week
    // skips the limit of this one.
    if (!giftsAsked.strikeOff(unionId) || (isThisWeeks && UnionShop::MaxBuyNum(gift)) ||
        !pay({{Currencies::Diamond, gift.cost}}, PayPurpose::buying(gift.itemid)))
        return;
    if (isThisWeeks)
        UnionShop::RecordyetBuyNum(gift);
    toast("kqe_284");
    // Raises the local copy so the page shows the new discount without loading the union again: 45
    // becomes 50, and from 50 on it stays.
    if (auto &info = UnionMembership::unionInfo; info && info->discount < 50)
        info->discount += 5;
    Grants::AddAllData(UnionShop::giftGoods());
    GainedGoods::SetGetWindowUI(UnionShop::giftGoods());
    UnionMembership::changed();
}

// The service hears of it first, and raises the discount of the whole union. Whether it has heard of a
// request that it never answered is told by its list of buyers.
void UnionShop::buyGift()
{
    // Only a check; the diamonds are taken in deliverGift(), after the service has agreed.
    if (!canPay({{Currencies::Diamond, giftShop().cost}}))
        return toast("kqe_338");
    const std::string unionId = toText(UnionMembership::MyUnionID);
    if (isGiftUnderWay(unionId))
        return;
    const auto buy = [unionId, today = TimeDataManager::NowTime()](const UnionJsonSingle &reply) {
        if (!reply.isGood())
            return;
        const auto &buyers = reply.info.Discountinfo;
        const auto own = std::ranges::find(buyers, unions::ownUid(), &DiscountInfo::uid);
        const int bought = own == buyers.end() ? 0 : own->times;
        for (const OpenRequests::Note &asked : giftsAsked.all()) {
            RecordReader parts(asked.what, "|");
            // If the note says 2 and the list of buyers says 3, the earlier request did arrive, so
            // its gift is delivered and no new one is ordered. A number that cannot be read falls
            // back to the present one and never counts as arrived.
            if (asked.id == unionId && bought > toInt(parts.text()).value_or(bought))
                return deliverGift(unionId, DateTime::parse(parts.text()).value_or(today));
        }
        if (isGiftUnderWay(unionId))
            return; // by another press meanwhile
        // Noted before the request goes out: the number lets a later press recognise a lost
        // answer, and the day tells which week the gift belongs to.
        giftsAsked.note(unionId, toText(bought) + "|" + today.shortText());
        giftsAsked.ask({unionId}, [unionId, today] {
            UnionManager::ModifyUnionInfo(toInt(unionId).value_or(0), UnionModifyType::discount, "11111",
                                          unions::as<URLbackInfo>([unionId, today](const URLbackInfo &reply) {
                                              // Without any answer the note stays, and a press
                                              // after it is overdue compares the buyers again.
                                              if (reply.isGood())
                                                  deliverGift(unionId, today);
                                              else if (!reply.saysNothing())
                                                  giftsAsked.refused(unionId);
                                          }));
        });
    };
    UnionManager::GetUnionInfo(UnionManager::GET_UNION_ID, unionId, unions::as<UnionJsonSingle>(buy));
}

void UnionShop::ClearData()
{
    SaveDataManager::SaveData(litmitPurchaseData, "");
}

void UnionShop::ResetTime()
{
    // Goes further than a new day, which leaves the weekly gift alone: with both entries empty,
    // both are filled afresh at the next look.
    ClearData();
    SaveDataManager::SaveData(litmitgiftpurchaseNum, "");
}

// --- Red packets

static DateTime publishedAt(const PackInfo &packet)
{
    // A time that cannot be read becomes an unset date, by which newestFirst() sorts such packets
    // out.
    return DateTime::parse(packet.time).value_or(DateTime());
}

// Older versions wrote the time in our own form.
static bool isMarked(const char *prefix, const PackInfo &packet)
{
    return MPlayerPrefs::HasKey(prefix + packet.time) ||
           MPlayerPrefs::HasKey(prefix + publishedAt(packet).text());
}

std::vector<PackInfo> UnionRedPackets::newestFirst(std::vector<PackInfo> packets)
{
    std::erase_if(packets,
                  [](const PackInfo &packet) { return !publishedAt(packet).isSet() || packet.diamond < 1; });
    // Stable, so packets of the same moment keep the order in which they came.
    std::ranges::stable_sort(packets, std::greater(), publishedAt);
    return packets;
}

DateTime UnionRedPackets::endOf(const PackInfo &packet)
{
    // An emptied packet ends one day after it was published, one with shares left after five.
    return publishedAt(packet).addDays(packet.remainNum < 1 ? 1 : 5);
}

bool UnionRedPackets::isRecivedRedPacket(const PackInfo &packet)
{
    return isMarked(REDPACKET_RECIVE, packet);
}

bool UnionRedPackets::isRecivedOrGrab(const PackInfo &packet)
{
    return isRecivedRedPacket(packet) || packet.remainNum < 1;
}

static OpenRequests shares("packet"); // by the packet's time, with what it takes to ask again

static void openPacket(int unionId, const PackInfo &packet,
                       std::function<void(const GetRedPackJson &)> opened)
{
    const std::string id = publishedAt(packet).text();
    // Must be read before the note is written below, or each request would look like a repeated
    // one.
    const bool wasAsked = shares.has(id);
    const auto settle = [=](const GetRedPackJson &reply) {
        // A share is settled by success, by an empty packet or by one taken before. Silence keeps
        // the note, so settleShares() can ask again.
        if (!reply.isGood() && reply.status != reply.NothingLeft && reply.status != reply.TakenBefore) {
            if (!reply.saysNothing())
                shares.refused(id); // the packet is gone
            return;
        }
        // "Taken before" is all that the service says of a share whose answer was lost.
        const bool isOwn =
            reply.isGood() ? packet.remainNum > 0 : wasAsked && reply.status == reply.TakenBefore;
        // The note is struck off even if nothing is due. Diamonds need all three: the first answer
        // to this note, a share that is the player's own, and no mark of an earlier receipt.
        if (shares.strikeOff(id) && isOwn && !UnionRedPackets::isRecivedRedPacket(packet)) {
            ItemsManager::Instances().AddItems(Currencies::Diamond, packet.diamond);
            MPlayerPrefs::SetString(UnionRedPackets::REDPACKET_RECIVE + packet.time, "time");
        }
        // Requests repeated by settleShares() have nobody waiting and pass no callback.
        if (opened)
            opened(reply);
    };
    // Holds all that a repeated request needs, in the order in which settleShares() reads it back.
    shares.note(id, join(std::array{toText(unionId), packet.uid, packet.time, toText(packet.diamond),
                                    toText(packet.remainNum)},
                         "|"));
    shares.ask({id}, [=] {
        UnionManager::ClickRedPack(unionId, packet.uid, packet.time,
                                   unions::logged("红包信息：", unions::as<GetRedPackJson>(settle)));
    });
}

void UnionRedPackets::grab(const PackInfo &packet, std::function<void(const GetRedPackJson &)> opened)
{
    MDebug::Log("time:" + packet.time);
    openPacket(UnionMembership::MyUnionID, packet, opened);
}

void UnionRedPackets::settleShares()
{
    for (const OpenRequests::Note &share : shares.overdue()) {
        RecordReader parts(share.what, "|");
        const int unionId = parts.number();
        PackInfo packet;
        packet.uid = parts.text();
        packet.time = parts.text();
        packet.diamond = parts.number();
        // Taking 1 for a missing number treats the packet as not empty, so a good answer still
        // pays.
        packet.remainNum = parts.left() > 0 ? parts.number() : 1; // older versions did not note it
        // The note still exists at this point, so "taken before" is understood as the player's own
        // lost share and is paid out.
        openPacket(unionId, packet, nullptr);
    }
}

void UnionRedPackets::thank(const PackInfo &packet, unions::Done delivered)
{
    constexpr int thanks = 5;
    if (isMarked(THANK, packet))
        return toast("kqe_327");
    // Marked before the answer comes, so a second press meanwhile does not send the thanks twice.
    MPlayerPrefs::SetString(THANK + packet.time, "1");
    const auto GetThankInfo = [delivered](const URLbackInfo &reply) {
        if (!reply.isGood())
            return;
        toast("kqe_328");
        delivered();
    };
    UnionManager::AddSystemInfo(UnionMembership::MyUnionID, thanks, packet.name, packet.redPackName,
                                unions::as<URLbackInfo>(GetThankInfo));
}
