/*
 * Sends box and auction requests to the editor's test helper and turns each JSON reply into typed
 * arguments for the caller's callback. Every public method hands its name, its arguments as text,
 * the callback and a small teller to askAuction. The reply comes back through one closure there,
 * which parses it once and lets the teller pick out status, counts and items. Nothing is kept
 * between requests.
 */
#include "sdk/spare/auction_api.h"
#include "engine/device/device.h"
#include "engine/text/numbers.h"
#include "sdk/bridge/result_receiver.h"
#include "sdk/common/test_helper.h"

#include <nlohmann/json.hpp>

// The reward count falls back to 1, so an entry without "item_num" still stands for one reward;
// other numbers fall back to 0 and texts to empty.
BoxItem BoxItem::parse(const Json &object)
{
    BoxItem item;
    item.ownerId = optString(object, "uid", "");
    item.ownerNickName = optString(object, "nickname", "");
    item.rewardNum = optInt(object, "item_num", 1);
    item.rewardContent = optString(object, "item_value", "");
    item.itemType = optInt(object, "item_type", 0);
    item.boxType = optString(object, "box_type", "");
    item.openTime = optLong(object, "ts", 0);
    item.boxId = optString(object, "hash_code", "");
    item.status = optString(object, "status", "");
    item.rarity = optInt(object, "rarity", 0);
    item.auctionTs = optLong(object, "on_shelf_ts", 0);
    item.price = optFloat(object, "price", 0);
    item.breakPrice = optFloat(object, "break_price", 0);
    item.countdownSeconds = optInt(object, "countdown_seconds", 0);
    item.biddingUserNickname = optString(object, "offer_making_nickname", "");
    item.biddingUserID = optString(object, "offer_making_uid", "");
    item.remain_seconds = optLong(object, "remain_seconds", 0);
    return item;
}

// Keeps the order of the reply.
static std::vector<BoxItem> boxItemsIn(const Json &object, std::string_view key)
{
    std::vector<BoxItem> items;
    for (const Json &element : optArray(object, key))
        items.push_back(BoxItem::parse(element));
    return items;
}

// `tell` gets the answer as text and as read, unless nobody wants to be told.
template<class Callback, class Tell> static void askAuction(const std::string &method,
                                                            std::vector<std::string> arguments, Callback done,
                                                            Tell tell, const char *tag = nullptr)
{
    // Captures by value, since the answer may come after askAuction has returned. An empty
    // callback skips the parsing too.
    const auto hear = [=](const std::string &answer) {
        if (done)
            tell(done, answer, ParseToJson(answer));
    };
    // The helper lists its functions by full name: "openBox" becomes "VOZA_Auction.openBox".
    const std::string function = "VOZA_Auction." + method;
    // Here the callback runs before the request method returns, so callers must be ready for it by
    // then.
    if (!Device::isEditor() || !TestHelper::functions.contains(function))
        return hear("");
    // The order counts: the request's own arguments, then the name of the callback, then the
    // receiver's method. The callback is tagged with the request's name unless a tag is given.
    arguments.push_back(ResultReceiver::createCallback(tag ? tag : method, hear));
    arguments.push_back(ResultReceiver::METHOD);
    TestHelper::invokeBlock(function, arguments);
}

// Only status 1 is a success; a reply without a status counts as 0 and so as a failure.
static void tellStatus(const AuctionAPI::Done &done, const std::string &answer, const Json &read)
{
    const int status = optInt(read, "status", 0);
    done(answer, status, status == 1);
}

void AuctionAPI::openBox(Text boxType, std::function<void(Text, int, Items)> done)
{
    askAuction("openBox", {boxType}, done, [](auto &tell, Text answer, const Json &read) {
        tell(answer, optInt(read, "status", 0), boxItemsIn(read, "data"));
    });
}

void AuctionAPI::getOpendBoxRewardList(std::function<void(Text, Items)> done)
{
    askAuction("getOpendBoxRewardList", {}, done,
               [](auto &tell, Text answer, const Json &read) { tell(answer, boxItemsIn(read, "data")); });
}

void AuctionAPI::getOpendBoxRewardToLoal(Text boxId, Done done)
{
    // The callback's tag differs from the name of the function called, hence the extra argument.
    askAuction("getOpendBoxRewardToLoal", {boxId}, done, tellStatus, "getOpendBoxReward");
}

void AuctionAPI::auctionOpendBoxReward(Text boxId, float price, float maxPrice, Done done)
{
    askAuction("auctionOpendBoxReward", {boxId, toText(price), toText(maxPrice)}, done, tellStatus);
}

void AuctionAPI::cancelAction(Text boxId, Done done)
{
    askAuction("cancelAction", {boxId}, done, tellStatus);
}

void AuctionAPI::bidding(bool isBreakPrice, Text boxId, float price, Done done)
{
    // The flag travels as text, ahead of the box and the price.
    askAuction("bidding", {toText(isBreakPrice), boxId, toText(price)}, done, tellStatus);
}

void AuctionAPI::getAuctionList(int type, int page, Text filter_type, Text filter_value,
                                std::function<void(Text, int, Items)> done)
{
    askAuction("getAuctionList", {toText(type), toText(page), filter_type, filter_value}, done,
               [](auto &tell, Text answer, const Json &read) {
                   // The list lies one level deeper here than for openBox: "data" is an object
                   // that holds "counts" and "list".
                   const Json &data = optJson(read, "data");
                   tell(answer, optInt(data, "counts", 0), boxItemsIn(data, "list"));
               });
}

void AuctionAPI::breakDownReward(Text boxId, Done done)
{
    askAuction("breakDownReward", {boxId}, done, tellStatus);
}

void AuctionAPI::getMyAuctionBids(std::function<void(Text, int, int, Items)> done)
{
    askAuction("getMyAuctionBids", {}, done, [](auto &tell, Text answer, const Json &read) {
        const Json &data = optJson(read, "data");
        // The status stands at the top of the reply, but the count lies inside "data", as "count"
        // and not "counts".
        tell(answer, optInt(read, "status", 0), optInt(data, "count", 0), boxItemsIn(data, "list"));
    });
}
