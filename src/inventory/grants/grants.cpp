/*
 * Hands rewards to the managers that keep them. Goods named by an id go through AddAllData, which
 * finds their range in grantRanges, calls its give function and then the owner entered for that
 * id, if there is one. Pieces that exist already go through the store overloads, picked by type.
 * Grants::give comes before AddAllData for callers that want an owned hero or skin swapped for its
 * fragments or price, and it returns what was really granted, which is the thing to show.
 */
#include "inventory/grants/grants.h"
#include "data/save/m_player_prefs.h"
#include "data/save/profile.h"
#include "data/tables/data_manager.h"
#include "data/tables/item_kinds.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/items.h"
#include "data/tables/rows/shops.h"
#include "engine/text/numbers.h"
#include "framework/core/m_debug.h"
#include "inventory/gear/card_data_manager.h"
#include "inventory/gear/equipment_data_manager.h"
#include "inventory/gear/power_gem_data_manager.h"
#include "inventory/gear/rune_data_manager.h"
#include "inventory/gear/zecter_data_manager.h"
#include "inventory/gifts/gift_data_manager.h"
#include "inventory/heroes/hero_steps.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "inventory/heroes/skin_rules.h"
#include "inventory/heroes/skins.h"
#include "inventory/pay.h"

std::map<int, std::function<void(int)>> Grants::owners;

// --- Pieces that are made already

static GoodsInfo store(const std::shared_ptr<HeroData> &hero, int)
{
    if (!HeroRoster::Instance().CheckRoleOwnOrNot(*hero)) {
        HeroRoster::Instance().RoleActivation(*hero, true);
        return {hero->RoleID, 1, hero->Quality};
    }
    // The clamp keeps the index inside the seven entries: quality 4 gives 150 fragments, and
    // anything above 6 gives 630.
    const int fragments = Grants::RoleDebrisOfQuality[std::clamp(hero->Quality, 0, 6)];
    const int fragment = SkinRules::fragmentOf(*hero);
    ItemsManager::Instances().AddItems(fragment, fragments);
    return {fragment, fragments};
}

static GoodsInfo store(const std::shared_ptr<const ItemData> &item, int count)
{
    ItemsManager::Instances().AddItems(item->ItemID, count);
    return {item->ItemID, count};
}

static GoodsInfo store(const std::shared_ptr<EquipmentData> &piece, int count)
{
    EquipmentDataManager::Instance().AddToPackage(piece);
    Grants::CheckEqu(piece);
    return {piece->ID, count, piece->Quality};
}

static GoodsInfo store(const std::shared_ptr<ZectersData> &zecter, int count)
{
    ZecterDataManager::Instance().Add(zecter);
    return {zecter->ID, count, zecter->Quality};
}

static GoodsInfo store(const std::shared_ptr<CardData> &card, int count)
{
    CardDataManager::Instance().AddCardToPackage(card);
    return {card->id, count, card->Quality};
}

static GoodsInfo store(const std::shared_ptr<RunesData> &rune, int count)
{
    RuneDataManager::Instance().AddToPackage(rune);
    return {rune->ID, count, rune->Quality};
}

static GoodsInfo store(const std::shared_ptr<const GiftData> &gift, int count)
{
    GiftDataManager::Instance().AddToPackage(gift);
    return {gift->ID, count};
}

template<class T> using ReadyMade = const std::vector<std::shared_ptr<T>> &;

template<class T>
std::vector<GoodsInfo> Grants::GetGoodsInfoList(ReadyMade<T> Other, const std::vector<int> &OtherNum)
{
    std::vector<GoodsInfo> got;
    // A null piece is passed over, but the index still moves on, so each piece keeps its own
    // number. Where numbers run out, 1 is shown.
    for (size_t i = 0; i < Other.size(); ++i)
        if (Other[i])
            got.push_back(store(Other[i], i < OtherNum.size() ? OtherNum[i] : 1));
    return got;
}

// The template's body is in this file, so each type that callers use has to be instantiated here.
// A new type needs a store overload above and a line here, or it will not link.
template std::vector<GoodsInfo> Grants::GetGoodsInfoList(ReadyMade<HeroData>, const std::vector<int> &);
template std::vector<GoodsInfo> Grants::GetGoodsInfoList(ReadyMade<ItemData>, const std::vector<int> &);
template std::vector<GoodsInfo> Grants::GetGoodsInfoList(ReadyMade<EquipmentData>, const std::vector<int> &);
template std::vector<GoodsInfo> Grants::GetGoodsInfoList(ReadyMade<ZectersData>, const std::vector<int> &);
template std::vector<GoodsInfo> Grants::GetGoodsInfoList(ReadyMade<CardData>, const std::vector<int> &);
template std::vector<GoodsInfo> Grants::GetGoodsInfoList(ReadyMade<RunesData>, const std::vector<int> &);
template std::vector<GoodsInfo> Grants::GetGoodsInfoList(ReadyMade<const GiftData>, const std::vector<int> &);

// --- Goods by their id

namespace {
// The arguments of AddAllData in one bundle. It gives all givers the same signature, so they fit
// in a table as plain function pointers, and each reads just the fields it needs.
struct Grant {
    int id, count;
    OUTPUTTYPE type;
    int quality;
    bool checkEqu;
};

// Both ends belong to the range. With pieceByPiece the giver runs once for each piece and need not
// look at the count; without it the giver runs once and has to deal with the count itself.
struct GrantRange {
    int first, last;
    void (*give)(const Grant &);
    bool pieceByPiece = false;
};
}

static void giveItems(const Grant &grant)
{
    ItemsManager::Instances().AddItems(grant.id, grant.count, grant.type);
}

static void giveRune(const Grant &grant)
{
    RuneDataManager::Instance().AddToPackage(RuneDataManager::CreateRune(grant.id));
}

static void giveCard(const Grant &grant)
{
    CardDataManager::Instance().AddCardToPackage(CardDataManager::CreateCard(grant.id, grant.quality, true));
}

static void giveGift(const Grant &grant)
{
    GiftDataManager::Instance().AddToPackage(GiftDataManager::CreateGiftData(grant.id));
}

// Hero 5052 has 6 stars whatever is asked for. For others a quality of 0 becomes 1 and 9 becomes
// 6, so the result is also a valid index into RoleDebrisOfQuality.
static int starsOf(int hero, int quality)
{
    constexpr int bornAtItsBest = 5052;
    return hero == bornAtItsBest ? 6 : std::clamp(quality, 1, 6);
}

static void giveHero(const Grant &grant)
{
    // The count is a level here: 0 gives level 1, and a number above highestLevel gives
    // highestLevel.
    HeroRoster::Instance().RoleActivation(grant.id, std::clamp(grant.count, 1, HeroSteps::highestLevel),
                                          starsOf(grant.id, grant.quality));
}

static void giveSkin(const Grant &grant)
{
    HeroSkins::BuySkin(grant.id);
}

static void giveEquipment(const Grant &grant)
{
    const auto piece = EquipmentDataManager::CreateEquipment(grant.id);
    EquipmentDataManager::Instance().AddToPackage(piece);
    if (grant.checkEqu)
        Grants::CheckEqu(piece);
}

static void giveZecter(const Grant &grant)
{
    ZecterDataManager::Instance().Add(ZecterDataManager::CreateZecterSpecified(grant.id, grant.quality));
}

static void givePowerGem(const Grant &grant)
{
    PowerGemDataManager::Instance().AddPowerGemToPackage(PowerGemDataManager::CreateNewPowerGem(grant.id));
}

static void giveGiftBox(const Grant &grant)
{
    // Box 7001 is entry 0 and 7009 is entry 8, so the range in grantRanges must not outgrow the
    // table.
    const GiftBoxData &box = *DataManager::giftBoxData[size_t(grant.id - 7001)];
    // Stops at the shorter of the two lists. The contents go through give() and not AddAllData, so
    // a hero or skin that the player owns is swapped for its fragments or price.
    for (size_t i = 0; i < std::min(box.Good.size(), box.GoodNum.size()); ++i)
        Grants::give({box.Good[i], box.GoodNum[i], 1}, OUTPUTTYPE::开礼包);
}

// The amount is a template argument because the table holds bare function pointers. The count of
// the grant plays no part.
template<int count> static void giveDiamonds(const Grant &grant)
{
    ItemsManager::Instances().AddItems(AllItems::钻石, count, grant.type);
}

static void giveThreeHeroes(const Grant &grant)
{
    // Each hero is judged alone: an owned one gives 150 of its fragments, another joins at level 1
    // with 4 stars. A player who owns 5016 alone gets 150 of item 2016 and two heroes.
    for (const auto &[hero, fragment] : {std::pair(5016, 2016), {5017, 2017}, {5015, 2015}})
        if (HeroRoster::Instance().IsOwnRole(hero))
            ItemsManager::Instances().AddItems(fragment, 150, grant.type);
        else
            HeroRoster::Instance().RoleActivation(hero, 1, 4);
}

static void giveHeadImage(const Grant &grant)
{
    // 90035 becomes index 0 and 90036 index 1, the numbers that HaveActivityHeadImage is asked
    // with.
    Grants::SaveActivityHeadImage(grant.id - 90035);
}

static void giveFinalForm(const Grant &)
{
    // The flag and the items come before the search for the form, so they are given even when it
    // is not found.
    MPlayerPrefs::SetInt("forlanfinalgift", 1);
    ItemsManager::Instances().AddItems(2032, 20000, OUTPUTTYPE::弗兰副本);
    HeroRoster &roster = HeroRoster::Instance();
    const auto hero = roster.FindRoleInRolelist(5040);
    const int form = SkinRules::FindSkinPos(hero.get(), 5140);
    if (form < 0)
        return;
    // The form has to be bought before its quality is raised, five times in a row.
    HeroSkins::BuySkin(*hero, form);
    for (int star = 0; star < 5; ++star)
        HeroSkins::SkinQualityUp(*hero, form);
}

static void giveLuck(const Grant &grant)
{
    ItemsManager::Instances().AddItems(88, grant.count);
}

// The ranges must not overlap, since AddAllData does not stop at the first match and would grant
// the goods twice. An id in a gap, such as 8000, gets nothing from this table.
static constexpr GrantRange grantRanges[] = {
    {0, 1000, giveItems},
    {1001, 2000, giveRune, true},
    {2001, 3000, giveItems},
    {3001, 4000, giveCard, true},
    {4001, 5000, giveGift, true},
    {5001, 5100, giveHero},
    {5101, 6000, giveSkin},
    {6001, 6500, giveEquipment, true},
    {6501, 7000, giveZecter, true},
    {7001, 7009, giveGiftBox},
    {15001, 15200, givePowerGem, true},
    {90001, 90001, giveDiamonds<200>}, // the two month cards
    {90002, 90002, giveDiamonds<300>},
    {90008, 90008, giveThreeHeroes},
    {90035, 90036, giveHeadImage},
    {90042, 90042, giveFinalForm},
    {100051, 100051, giveLuck},
};

static bool holds(const GrantRange &range, int id)
{
    return id >= range.first && id <= range.last;
}

bool Grants::canGive(int id)
{
    // An owner is enough, even for an id that no table has. Without one, the id needs both a table
    // entry and a range.
    return owners.contains(id) ||
           (EnumOfItems::exists(id) &&
            std::ranges::any_of(grantRanges, [id](const GrantRange &range) { return holds(range, id); }));
}

// Counts also come from gift codes and mails. No backpack holds more pieces, and none is made of an id that
// no table has.
static int piecesOf(const Grant &grant)
{
    // A count of 0 or less passes through, and the loop in AddAllData then does not run.
    return EnumOfItems::exists(grant.id) ? std::min(grant.count, DataManager::PackageCapacity) : 0;
}

void Grants::AddAllData(ItemId ID, int Num, OUTPUTTYPE type, int Quality, bool checkEqu)
{
    const Grant grant{ID, Num, type, Quality, checkEqu};
    // Three of rune 1001 call giveRune three times; three of item 5 call giveItems once with a
    // count of 3.
    for (const GrantRange &range : grantRanges)
        if (holds(range, ID))
            for (int left = range.pieceByPiece ? piecesOf(grant) : 1; left > 0; --left)
                range.give(grant);
    // The owner is called whether or not a range matched, and gets Num as it came, without the cap
    // of piecesOf.
    if (const auto owner = owners.find(ID); owner != owners.end())
        owner->second(Num);
    MDebug::Log("兑换" + toText(ID.id) + "成功");
}

void Grants::AddAllData(const std::vector<GoodsInfo> &list)
{
    // Owned heroes and skins are not swapped here. A list that may hold them goes through
    // asTheyCome first.
    for (const GoodsInfo &goods : list)
        AddAllData(goods.Type, goods.Num);
}

GoodsInfo Grants::insteadOfOwned(const GoodsInfo &goods)
{
    const HeroRoster &roster = HeroRoster::Instance();
    if (goods.Type <= HeroRows::lastHero) {
        const auto hero = roster.FindRoleInRolelist(goods.Type);
        // Counts by the quality that the reward names, not by the stars of the owned hero: quality
        // 3 gives 70 fragments.
        const int fragments = Grants::RoleDebrisOfQuality[starsOf(goods.Type, goods.Quality)];
        return hero && hero->isOwn ? GoodsInfo(SkinRules::fragmentOf(*hero), fragments) : goods;
    }
    const auto skin = HeroSkins::FindSkin(goods.Type);
    // A price of 0 stands for a skin that is not owned or has no price. Either way the goods stay
    // as they are.
    const int price = skin->isOwn ? SkinRules::GetSkinMoney(*skin) : 0;
    return price > 0 ? GoodsInfo(Currencies::Diamond, price) : goods;
}

std::vector<GoodsInfo> Grants::asTheyCome(std::vector<GoodsInfo> goods)
{
    // Nothing is granted in between, so each entry is judged by what the player owns now. A new
    // hero listed twice stays a hero both times.
    std::ranges::transform(goods, goods.begin(), insteadOfOwned);
    return goods;
}

GoodsInfo Grants::give(const GoodsInfo &goods, OUTPUTTYPE type, bool checkEqu)
{
    // Ownership has to be asked before the grant. Afterwards a new hero would count as owned and
    // be reported as fragments.
    const GoodsInfo got = insteadOfOwned(goods);
    AddAllData(got.Type, got.Num, type, std::max(got.Quality, 1), checkEqu);
    return got;
}

// --- Others

std::optional<GoodsInfo> Grants::UnLockHero(int HeroID, int skinStar)
{
    HeroRoster &roster = HeroRoster::Instance();
    if (!roster.IsOwnRole(HeroID)) {
        roster.RoleActivation(HeroID, 1, skinStar);
        return HeroID == 5010 ? std::optional(GoodsInfo(HeroID, 1)) : std::nullopt;
    }
    const auto &qualities = DataManager::RoleQualityDatas;
    int fragments = 0;
    // Adds up the Need of the first skinStar rows, so 3 stars cost rows 0, 1 and 2. More stars
    // than the table has rows count as all of them.
    for (int star = 0; star < std::min(skinStar, int(qualities.size())); ++star)
        fragments += qualities[size_t(star)]->Need;
    return GoodsInfo(SkinRules::fragmentOf(*roster.FindRoleInRolelist(HeroID)), fragments);
}

void Grants::SetPlayData(int ExpData, bool send)
{
    PlayerDataManager &profile = PlayerDataManager::Instance();
    constexpr int most = std::numeric_limits<int>::max();
    // Caps the gain at the room left in an int: with 10 left, a gain of 50 adds 10.
    profile.AddExp(std::min(ExpData, most - profile.Player.Exp), send); // a code may name any number
    // One gain may be worth several levels. At the highest level the loop must be left by the
    // return, as the experience may still be enough.
    while (profile.IsExpEnough()) {
        if (!profile.CanLevelIncreased())
            return MDebug::Log("玩家达到最大等级");
        profile.LevelUp(send);
    }
}

void Grants::CheckEqu(const std::shared_ptr<EquipmentData> &newEqu)
{
    MDebug::Log("检测装备_New");
    bool isBetter = false;
    EquipmentDataManager::CheckNewEqu(newEqu, isBetter);
}

void Grants::SaveActivityHeadImage(int index)
{
    // HaveActivityHeadImage builds the same key, "hahi0" for index 0, so the two have to change
    // together.
    MPlayerPrefs::SetInt("hahi" + toText(index), 1);
}

bool Grants::HaveActivityHeadImage(int index)
{
    return MPlayerPrefs::GetInt("hahi" + toText(index)) == 1;
}
