/*
 * Keeps the player's gift packs and draws what comes out of them. Packs are saved as bare ids and
 * looked up again in the gift table when read. For a draw, giftFor() checks that the pack has the
 * wanted tag, poolsOf() lays its three groups of columns out as pools, and each generator decides
 * which pools to draw from and how to turn ids into pieces or counts. A pack with the wrong tag
 * gives an empty optional; summons and the Tamsivar award look their pack up directly, without the
 * tag check.
 */
#include "data/save/careful_reading.h"
#include "data/save/save_key.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/shops.h"
#include "engine/text/delimited.h"
#include "framework/core/m_debug.h"
#include "inventory/gear/card_data_manager.h"
#include "inventory/gear/equipment_data_manager.h"
#include "inventory/gear/rune_data_manager.h"
#include "inventory/gear/zecter_data_manager.h"
#include "inventory/gifts/gift_data_manager.h"
#include "inventory/heroes/rows.h"
#include "inventory/items_manager.h"
#include "inventory/odds.h"
#include "inventory/save_datas.h"

COMPONENT(GiftDataManager)

using Gift = GiftDataManager::Gift;
using Good = GiftDataManager::Good;
using Goods = GiftDataManager::Goods;

// Which generator a pack is for.
enum GiftTag { Heroes = 1, Equipments, Zecters, Cards, Tamsivar = 6, Forlan, Capsule, LuckyBag = 10, Runes };

// --- The player's packs

void GiftDataManager::created()
{
    giftLsit = SaveDatas::Instance().ReadGiftData();
}

Gift GiftDataManager::getGiftData(int id)
{
    return DataManager::GiftBags.find(id);
}

void GiftDataManager::SortGiftList()
{
    std::ranges::stable_sort(giftLsit, {}, &GiftData::ID);
}

void GiftDataManager::AddToPackage(const Gift &gift)
{
    if (!gift)
        return;
    giftLsit.push_back(gift);
    SortGiftList();
    SaveDatas::Instance().SaveGiftList();
    ItemsManager::onAddItems(); // the backpack shows them, too
}

void GiftDataManager::RemoveFromPackage(const Gift &gift)
{
    // Compares pointers and drops one entry, so a pack owned twice stays once. RemoveTamsivarBox()
    // passes null when no box is left, and then nothing is erased.
    if (const auto place = std::ranges::find(giftLsit, gift); place != giftLsit.end())
        giftLsit.erase(place);
    SaveDatas::Instance().SaveGiftList();
}

void GiftDataManager::RemoveTamsivarBox()
{
    const auto box = std::ranges::find(giftLsit, int(Tamsivar), &GiftData::Tag);
    RemoveFromPackage(box == giftLsit.end() ? nullptr : *box);
}

void SaveDatas::SaveGiftList(Given<const GiftData> gifts)
{
    // Two packs 4015 and one 4026 become 4015_4015_4026.
    std::vector<int> ids;
    for (const Gift &gift : gifts ? *gifts : GiftDataManager::Instance().giftLsit)
        ids.push_back(gift->ID);
    SaveDataManager::SaveData(SaveKey::GiftSaving, join(ids, "_"));
}

SaveDatas::List<const GiftData> SaveDatas::ReadGiftData()
{
    static constexpr const char *oldNames[] = {"GiftSaving", "9a45ef121fa"};
    // The old names are tried only while no id has been found.
    std::vector<int> ids = readRecords(SaveKey::GiftSaving, "_", toInt);
    for (const char *name : oldNames)
        if (ids.empty())
            ids = readOldSave<std::vector<int>>(name);

    List<const GiftData> gifts;
    for (const int id : ids)
        if (const Gift gift = GiftDataManager::getGiftData(id))
            gifts.push_back(gift);
    for (const char *name : oldNames)
        if (SaveDataManager::HasKey(name)) { // or opened packs would come back at the next start
            // Written before the old key is deleted, so that the packs are in one of the two
            // places throughout.
            SaveGiftList(&gifts);
            SaveDataManager::DeleteKey(name);
        }
    return gifts;
}

// --- Draws

// What may come out of a pack: how many of the ids, and for all or for each of them a quality or a count. A
// pool that lacks what is drawn throws, so that a damaged pack gives nothing and stays the player's.
struct Pool {
    // References into the gift: a pool must not outlive the pack it was made from.
    const std::vector<int> &ids;
    int count;
    const std::vector<int> &values;

    int value() const { return values.at(0); }
    template<class Take> void drawAll(const Take &take) const // with the place of each id
    {
        // Each draw is from the full pool, so an id can come out more than once.
        for (int i = 0; i < count; ++i)
            take(size_t(Draws::below(0, int(ids.size()))));
    }
    void drawInto(Goods &goods) const
    {
        drawAll([&](size_t place) { goods.emplace_back(ids.at(place), value()); });
    }
    void drawWithOwnCounts(Goods &goods) const
    {
        // With ids 11 and 12 and values 5 and 20, place 1 gives 20 of item 12.
        drawAll([&](size_t place) { goods.emplace_back(ids.at(place), values.at(place)); });
    }
};

static std::array<Pool, 3> poolsOf(const GiftData &gift)
{
    return {Pool{gift.GoodID_1, gift.GoodNum_1, gift.GoodLv_1},
            Pool{gift.GoodID_2, gift.GoodNum_2, gift.GoodLv_2},
            Pool{gift.GoodID_3, gift.GoodNum_3, gift.GoodLv_3}};
}

static Gift giftFor(GiftTag tag, int id)
{
    const Gift gift = GiftDataManager::getGiftData(id);
    if (gift && gift->Tag == tag)
        return gift;
    MDebug::Log("错误的TAG");
    return nullptr;
}

// --- Heroes and their gear

GiftDataManager::Drawn<HeroData> GiftDataManager::CreateRoleGift(int id)
{
    const Gift gift = giftFor(Heroes, id);
    if (!gift)
        return {};
    std::vector<std::shared_ptr<HeroData>> heroes;
    const auto pools = poolsOf(*gift);
    // Iterated by reference over a named array, since the first pool is recognised by its address.
    for (const Pool &pool : pools)
        pool.drawAll([&](size_t place) {
            const auto hero = HeroRows::CreateRole(pool.ids.at(place));
            // An id that makes no hero is passed over, so fewer may come out than were drawn.
            if (!hero)
                return;
            // Later pools give one quality to all their heroes. In the first it is drawn from
            // GoodChance when that has several shares; otherwise, or if the place is negative, the
            // hero keeps the quality it was made with.
            if (&pool != &pools[0])
                hero->Quality = pool.value();
            else if (gift->GoodChance.size() > 1) // the stars are drawn, too
                if (const int chosen = placeInShares(Draws::below(0, 100), gift->GoodChance); chosen >= 0)
                    hero->Quality = pool.values.at(size_t(chosen));
            heroes.push_back(hero);
        });
    std::ranges::sort(heroes, {}, [](const auto &hero) { return std::pair(-hero->Quality, hero->RoleID); });
    return heroes;
}

// The first pool gives nothing when the pack has several values for it in `single`.
template<class Piece, class Make> static GiftDataManager::Drawn<Piece>
drawnPieces(const Gift &gift, std::vector<int> GiftData::*single, const Make &make)
{
    if (!gift)
        return {};
    // Null pieces are kept here; CreateZecterGift() looks for them.
    std::vector<std::shared_ptr<Piece>> pieces;
    const auto pools = poolsOf(*gift);
    for (const Pool &pool : pools)
        if (&pool != &pools[0] || ((*gift).*single).size() <= 1)
            pool.drawAll([&](size_t place) { pieces.push_back(make(pool.ids.at(place), pool)); });
    return pieces;
}

GiftDataManager::Drawn<EquipmentData> GiftDataManager::CreateEquipmentGift(int id)
{
    return drawnPieces<EquipmentData>(
        giftFor(Equipments, id), &GiftData::GoodLv_1,
        [](int piece, const Pool &) { return EquipmentDataManager::CreateEquipment(piece); });
}

GiftDataManager::Drawn<RunesData> GiftDataManager::CreateRuneGift(int id)
{
    return drawnPieces<RunesData>(giftFor(Runes, id), &GiftData::GoodLv_1,
                                  [](int rune, const Pool &) { return RuneDataManager::CreateRune(rune); });
}

GiftDataManager::Drawn<CardData> GiftDataManager::CreateCardGift(int id)
{
    // Cards look at GoodChance instead of GoodLv_1 to decide whether the first pool is skipped.
    return drawnPieces<CardData>(giftFor(Cards, id), &GiftData::GoodChance, [](int card, const Pool &pool) {
        return CardDataManager::CreateCard(card, pool.value(), true);
    });
}

// All or none: the window tells the player that the pack can't be opened.
GiftDataManager::Drawn<ZectersData> GiftDataManager::CreateZecterGift(int id)
{
    // A pool without values throws out_of_range in value(), and a zecter without a row comes back
    // null; both give none instead of a partial result.
    try {
        auto zecters = drawnPieces<ZectersData>(
            giftFor(Zecters, id), &GiftData::GoodLv_1, [](int zecter, const Pool &pool) {
                return ZecterDataManager::CreateZecterSpecified(zecter, pool.value(), true);
            });
        if (zecters && std::ranges::count(*zecters, nullptr))
            zecters.reset();
        return zecters;
    } catch (const std::out_of_range &) {
        return {};
    }
}

// --- Other goods

GiftDataManager::Goods GiftDataManager::GetTamsivarAward()
{
    constexpr int box = 4015, pyrelle = 2032;
    const Gift gift = DataManager::GiftBags.at(box);
    const auto pools = poolsOf(*gift);
    // Ninety of the 101 numbers from 0 to 100 choose the first pool.
    const Pool &pool = pools[Draws::below(0, 101) < 90 ? 0 : 1];
    // One place serves for the id and its count, so both columns must line up.
    const size_t place = size_t(Draws::below(0, int(pool.ids.size())));
    return {{pyrelle, gift->Jinpo}, {pool.ids.at(place), pool.values.at(place)}};
}

std::optional<Goods> GiftDataManager::GetForlanGift(int id)
{
    const Gift gift = giftFor(Forlan, id);
    if (!gift)
        return {};
    Goods goods;
    for (const Pool &pool : poolsOf(*gift))
        pool.drawInto(goods);
    return goods;
}

std::optional<Good> GiftDataManager::GetCapsuleGift(int id)
{
    const Gift gift = giftFor(Capsule, id);
    if (!gift)
        return {};
    // The blank entry makes back() valid even when the chosen pool has a count of 0.
    Goods goods{{0, 0}};
    // A chance of 30 lets 0 to 29 choose the first pool.
    poolsOf(*gift)[Draws::below(0, 100) < gift->GoodChance.at(0) ? 0 : 1].drawInto(goods);
    return goods.back(); // the last one holds
}

std::optional<Goods> GiftDataManager::GetLuckyBagGift(int id)
{
    const Gift gift = giftFor(LuckyBag, id);
    if (!gift)
        return {};
    Goods goods;
    // The first pool gives one common count, the second a count for each id. Only packs 4026 and
    // 4027 use the third, each in one of these two ways.
    const auto [first, second, third] = poolsOf(*gift);
    first.drawInto(goods);
    second.drawWithOwnCounts(goods);
    if (id == 4026)
        third.drawInto(goods);
    else if (id == 4027)
        third.drawWithOwnCounts(goods);
    return goods;
}

std::vector<int> GiftDataManager::GetPreviewGoods(int id)
{
    // Each positive id once, in table order: 5, 0, 5, 7 becomes 5, 7.
    std::vector<int> goods;
    for (const int good : DataManager::GiftBags.at(id)->GoodID_3)
        if (good > 0 && !std::ranges::count(goods, good))
            goods.push_back(good);
    return goods;
}

// --- Summons

int GiftDataManager::GetRoleOfOnceMeridianCall(int id)
{
    const Gift gift = DataManager::GiftBags.at(id);
    // The chance itself is included: 0 still gives the first pool 1 of 101, and 100 gives it all.
    return anyOf(Draws::below(0, 101) <= gift->GoodChance.at(0) ? gift->GoodID_1 : gift->GoodID_2);
}

std::vector<int> GiftDataManager::GetRoleOfTenMeridianCall(int id)
{
    std::vector<int> called;
    const Gift gift = DataManager::GiftBags.at(id);
    for (const Pool &pool : poolsOf(*gift))
        pool.drawAll([&](size_t place) { called.push_back(pool.ids.at(place)); });
    return called;
}
