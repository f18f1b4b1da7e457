/*
 * Grants fixed sets of goods: a welcome set given once, and a developer's set that restores cards,
 * heroes and packs. Goods go through Grants with a type that says how they were obtained, while
 * heroes and cards go to their own managers. Where the player already owns a hero or skin, other
 * goods take its place.
 */
#include "shell/cover/cover_gifts.h"
#include "data/save/m_player_prefs.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/shops.h"
#include "economy/offers/skin_month_card.h"
#include "economy/purchases/charge_goods.h"
#include "economy/shop/value_packs.h"
#include "framework/core/state.h"
#include "framework/text/text.h"
#include "inventory/grants/gains.h"
#include "inventory/grants/grants.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/skins.h"
#include "inventory/items_manager.h"
#include "shell/hub/services.h"

void CoverGifts::VIPVersionRewards()
{
    // Only the key's presence counts, not its value.
    if (MPlayerPrefs::HasKey(ISFIRSTCOMING))
        return;
    // Pairs of goods and number: {1, 500} is 500 of goods 1.
    const std::vector<GoodsInfo> goodsInfos = {{16, 1}, {1, 500}, {2032, 1000}};
    Grants::AddAllData(goodsInfos);
    MPlayerPrefs::SetInt(ISFIRSTCOMING, 1);
    GainedGoods::SetGetWindowUI(goodsInfos);
}

// Goods count as a purchase unless the caller names another type.
static void giveBack(const std::vector<GoodsInfo> &goods, OUTPUTTYPE type = OUTPUTTYPE::充值)
{
    for (const GoodsInfo &each : goods)
        Grants::AddAllData(each.Type, each.Num, type);
}

static void tellReceived(const std::string &pack)
{
    HubServices::CreatTips(pack + text("zzkt_6"));
}

static void recoverCards()
{
    ChargeGoods::monthCardBought(0);
    HubServices::CreatTips(text("qy_r_02"));
    ChargeGoods::monthCardBought(1);
    HubServices::CreatTips(text("qy_r_03"));
    SkinMonthCard::SaveGot(false);
    giveBack({{1, 300}}, OUTPUTTYPE::不发送);
    tellReceived(text("mzu_25"));
}

static void recoverHeroes()
{
    HeroRoster &roster = HeroRoster::Instance();
    // An owned hero is replaced by its pieces, as many as the table gives for quality 1.
    if (roster.IsOwnRole(5010))
        giveBack({{2010, Grants::RoleDebrisOfQuality[1]}});
    else
        roster.RoleActivation(5010, 15, 2);
    giveBack({{1, 100}, {5, 20}, {18, 20}});
    tellReceived(text("mzu_197"));

    // An owned skin is replaced by 1000 of goods 1.
    const GoodsInfo skin = HeroSkins::FindSkin(5120)->isOwn ? GoodsInfo(1, 1000) : GoodsInfo(5120, 1);
    giveBack({{5018, 1}, skin, {8, 500}, {2032, 20000}, {2018, 290}});
    AllValuePromotionManager::RecordBuyGorthiaGift();
    tellReceived(text("fhx_27"));

    roster.RoleActivation(5036, 1, 1);
    tellReceived(text("rvo_246") + text("rvo_155"));
    roster.RoleActivation(5050, 1, 1);
    tellReceived(text("rv_pellan_6"));
}

static void recoverPacks()
{
    const GiftBoxData &box = *DataManager::giftBoxData[12];
    // Good and GoodNum run in parallel; at() throws if the numbers are fewer than the goods.
    for (size_t i = 0; i < box.Good.size(); ++i)
        Grants::AddAllData(box.Good[i], box.GoodNum.at(i), OUTPUTTYPE::开礼包);
    AllValuePromotionManager::RecordBuySkarnel();
    tellReceived(text("zzkt_2"));

    MPlayerPrefs::SetInt("forlanfinalgift", 1);
    ItemsManager::Instances().AddItems(2032, 20000, OUTPUTTYPE(25));
    giveBack({{5140, 1}});
    HubServices::CreatTips(text("qy_r_05"));
}

void CoverGifts::TestRecover()
{
    // The developer word "测试" among the gift codes sets this flag. No run is remembered, so each
    // call hands the goods out again.
    if (!HubState::AllowTestButton)
        return;
    recoverCards();
    recoverHeroes();
    recoverPacks();
}
