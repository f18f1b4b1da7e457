#pragma once
#include "sdk/common/lenient_json.h"

#include <functional>
#include <vector>

// The reward of an opened box, on sale or not.
struct BoxItem {
    std::string ownerId, ownerNickName, rewardContent, boxType, boxId, status, biddingUserNickname,
        biddingUserID;
    int rewardNum = 1, itemType = 0, rarity = 0;
    int64_t openTime = 0, auctionTs = 0, countdownSeconds = 0, remain_seconds = 0;
    float price = 0, breakPrice = 0;

    static BoxItem parse(const Json &object);
};

// The publisher's boxes and their auction. Only the editor's test tools offer it; everywhere else each
// request gets an empty answer at once.
struct AuctionAPI {
    using Text = const std::string &;
    using Items = const std::vector<BoxItem> &;
    using Done = std::function<void(Text answer, int status, bool success)>;

    static void openBox(Text boxType, std::function<void(Text answer, int status, Items)> done);
    static void getOpendBoxRewardList(std::function<void(Text answer, Items)> done);
    static void getOpendBoxRewardToLoal(Text boxId, Done done);
    static void auctionOpendBoxReward(Text boxId, float price, float maxPrice, Done done);
    static void cancelAction(Text boxId, Done done);
    static void bidding(bool isBreakPrice, Text boxId, float price, Done done);
    static void getAuctionList(int type, int page, Text filter_type, Text filter_value,
                               std::function<void(Text answer, int counts, Items)> done);
    static void breakDownReward(Text boxId, Done done);
    static void getMyAuctionBids(std::function<void(Text answer, int status, int count, Items)> done);
};
