/*
 * Defines the tables of shops, gifts and prizes, picks month cards by type, and turns shop offers
 * into save texts and back. The tables marked onFirstUse are read when something first asks for
 * their rows, the others are meant to be read at the start.
 */
#include "data/tables/rows/shops.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/saved_numbers.h"
#include <fmt/format.h>

Table<const ShopData> DataManager::ShopSellDatas("Shop");
// The file is "Gift", but its rows are tagged "GiftBag", so both names are given.
TableById<const GiftData> DataManager::GiftBags("Gift", "GiftBag");
Table<const LegendExchange> DataManager::LegendExchangeDatas("LegendExchange");
Table<const DrawShop> DataManager::DrawShopData("DrawShop");
Table<const PrizeWheelData> DataManager::PrizeWheels("PrizeWheel");
Table<const VideoAds> DataManager::SpecialVideoAdsData("VideoAds", onFirstUse);
Table<const GiftBoxData> DataManager::giftBoxData("Box", onFirstUse);
Table<const MonthCardData> DataManager::monthCardInfo("MonthCard", onFirstUse);

// Keeps the order of the table and shares its rows; a type without cards gives an empty list.
LoadDatas::Rows<const MonthCardData> DataManager::GetMonthCardDataByType(int type)
{
    LoadDatas::Rows<const MonthCardData> cards;
    for (const auto &card : monthCardInfo)
        if (card->Type == type)
            cards.push_back(card);
    return cards;
}

std::string ShopData::ToString() const
{
    return fmt::format("{}_{}_{}_{}_{}_{}_{}_{}_{}_{}_{}_{}", ID, GiftID, GoodsID, ShopID, Num, Order,
                       PriceType, Price, BuyMax, BuyMaxDaily, AppearOdds, CoolingTime);
}

// The counterpart of ToString: positions 0 to 10 are numbers, position 11 is the text CoolingTime.
// A new field has to be added to both at the same place.
ShopData ShopData::Parse(const std::string &text)
{
    const auto n = savedNumbers<11>(text);
    const auto pieces = split(text, "_");
    return {n[0], n[1], n[2], n[3], n[4],  n[5],
            n[6], n[7], n[8], n[9], n[10], pieces.size() > 11 ? pieces[11] : ""};
}
