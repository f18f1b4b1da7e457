/*
 * Opens gift bags, sells items, swaps them for hero fragments and keeps the dates of the special
 * box. A bag passes the checks in open(), then the table of openers picks by its tag the function
 * that draws and grants the contents. After a successful draw the bag is removed or, if it is the
 * special box, marked as opened. That mark says nothing of its day, so ClearData must delete it
 * when a new one begins.
 */
#include "economy/backpack/backpack.h"
#include "data/clock/clock_rules.h"
#include "data/clock/time_data_manager.h"
#include "data/save/m_player_prefs.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/items.h"
#include "data/tables/rows/shops.h"
#include "framework/notice/notices.h"
#include "inventory/gifts/gift_data_manager.h"
#include "inventory/grants/grants.h"
#include "inventory/hero_lists.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "inventory/item_data_manager.h"
#include "inventory/pay.h"

// --- The special box

static constexpr int specialTag = 6, zecterTag = 3;

bool SpecialBox::isBox(const GiftData &bag)
{
    return bag.Tag == specialTag;
}

int SpecialBox::GetTamSVRemainTimes()
{
    constexpr int days = 100;
    const auto end = endSince(SAVE_TSV_REMAIN_TIMES, days);
    // Compares dates without their hours. The cap keeps a clock that was set back from giving more
    // than 100 days, and with no known end the full 100 count.
    return end ? std::min(days, (end->date() - TimeDataManager::NowTime().date()).days()) : days;
}

bool SpecialBox::GetTamSVTodayOpen()
{
    return MPlayerPrefs::GetString(SAVE_TSV_TODAY_OPEN, "notopen") == "open";
}

void SpecialBox::SaveTamSVRemianTimes()
{
    MPlayerPrefs::SetString(SAVE_TSV_REMAIN_TIMES, TimeDataManager::NowTime().shortText());
}

void SpecialBox::SaveTamSVTodayOpen()
{
    MPlayerPrefs::SetString(SAVE_TSV_TODAY_OPEN, "open");
}

void SpecialBox::ClearData()
{
    MPlayerPrefs::DeleteKey(SAVE_TSV_TODAY_OPEN);
}

// --- Gift bags

namespace {
using Gifts = GiftDataManager;
using Contents = std::optional<std::vector<GoodsInfo>>;

// The draw is a template argument, so each instance is a plain function that fits the table of
// openers. A failed draw is passed on as nothing.
template<auto draw> Contents grantPieces(int bag)
{
    const auto pieces = draw(bag);
    return pieces ? Contents(Grants::GetGoodsInfoList(*pieces)) : std::nullopt;
}

// Grants each drawn pair itself and lists it for the caller.
Contents grantGoods(const std::optional<Gifts::Goods> &drawn)
{
    if (!drawn)
        return {};
    std::vector<GoodsInfo> goods;
    for (const auto &[id, count] : *drawn) {
        Grants::AddAllData(id, count);
        goods.emplace_back(id, count);
    }
    return goods;
}

// A bag whose tag is missing here yields no contents, so open() leaves it shut.
constexpr std::pair<int, Contents (*)(int bag)> openersByTag[] = {
    {2, grantPieces<Gifts::CreateEquipmentGift>},
    {zecterTag, grantPieces<Gifts::CreateZecterGift>},
    {4, grantPieces<Gifts::CreateCardGift>},
    {specialTag, [](int) { return grantGoods(Gifts::GetTamsivarAward()); }},
    {7, [](int bag) { return grantGoods(Gifts::GetForlanGift(bag)); }},
    {8, [](int bag) { return grantGoods(Gifts::Goods{Gifts::GetCapsuleGift(bag).value()}); }},
    {10, [](int bag) { return grantGoods(Gifts::GetLuckyBagGift(bag)); }},
    {11, grantPieces<Gifts::CreateRuneGift>},
};
}

std::vector<Gifts::Gift> Backpack::bags()
{
    std::vector<Gifts::Gift> all = Gifts::Instance().giftLsit;
    if (GetTamSVRemainTimes() < 1)
        std::erase_if(all, [](const auto &bag) { return isBox(*bag); });
    return all;
}

Contents Backpack::open(std::shared_ptr<const GiftData> bag)
{
    // Stands before the draw, so a full backpack costs the player neither the bag nor the day's
    // opening.
    if (DataManager::Instance().getUsedPackageGrids() >= capacity) {
        toast("rvo_26");
        return {};
    }
    // Compares pointers: a bag that was already removed is no longer listed, and a second call for
    // it grants nothing.
    if (!std::ranges::count(bags(), bag) || (isBox(*bag) && GetTamSVTodayOpen()))
        return {};

    Contents goods;
    for (const auto &[tag, opener] : openersByTag)
        if (tag == bag->Tag)
            goods = opener(bag->ID);
    // The special box stays for its other days and is only marked; other bags are used up.
    if (!goods)
        toast("rvo_27");
    else if (isBox(*bag))
        SaveTamSVTodayOpen();
    else
        Gifts::Instance().RemoveFromPackage(bag);
    return goods;
}

// --- Props and fragments

std::vector<std::shared_ptr<HeroData>> Backpack::heroesFor(const ItemData &volume)
{
    HeroRoster::Heroes heroes = HeroRoster::Instance().roleList;
    std::erase_if(heroes, [&](const auto &hero) {
        // A NeedQuality of 0 accepts whoever is below the target: with a ToQuality of 5, qualities
        // up to 4 fit. Otherwise the quality must match exactly.
        const bool fits =
            volume.NeedQuality == 0 ? hero->Quality < volume.ToQuality : hero->Quality == volume.NeedQuality;
        return !hero->isOwn || !fits || HeroLists::canntUseZhiShengQuan.contains(baseIdOf(*hero));
    });
    return heroes;
}

bool Backpack::sell(const ItemData &item, int count)
{
    if (count < 1)
        return false;
    // Asked before the sale, since the sale can change the answer.
    const bool isHeld = canPay({{item.ItemID, count}});
    ItemDataManager::Instance().SellItem(item, count);
    return isHeld;
}

bool Backpack::swapForFragments(int item, int count, const HeroData &hero)
{
    // pay() comes last, so nothing is taken for a count below 1 or for a hero whose fragment is
    // not in the item table.
    if (count < 1 || !DataManager::Items.contains(hero.DebrisID) ||
        !pay({{item, count}}, PayPurpose::buying(hero.DebrisID)))
        return false;
    Grants::AddAllData(hero.DebrisID, count, OUTPUTTYPE::货币兑换);
    return true;
}
