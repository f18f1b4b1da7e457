#pragma once
#include "engine/text/dates.h"
#include <array>
#include <vector>

// What the player has done during one festival.
struct FestivalSaveRecord {
    static constexpr size_t tiers = 5;

    std::string lastActivityDateString; // the period for which it was begun

    std::vector<int> charge_isGotAward = std::vector<int>(tiers);
    int charge_totalPay = 0;
    int conCharge_chargeCount = -1; // days with a payment, less one
    DateTime conCharge_chargeDate;
    std::vector<int> conCharge_isGet = std::vector<int>(tiers);

    int diamondRotary_rotaryCount = 0;
    int openBox_tenTime = 0;

    DateTime loginTime;
    int Day = 0;
    std::vector<int> ReceivedList;

    int WishRest = 0;     // 1: today's free reshuffle is used
    int WishReceived = 0; // 1: the chosen wish has come true
    int WishSelectd = 0;
    DateTime WishTime;
    std::array<std::vector<int>, 3> Wishids; // on offer, for each tier

    int CakeNumber = 0; // stamina spent
    std::vector<int> CakeReceiveds;

    std::vector<int> buyTime; // today's purchases of each pack

    std::string ToString() const;
    // Older records end after the eighth field. Of a damaged one the sound fields are kept.
    static std::optional<FestivalSaveRecord> Parse(const std::string &text);
    bool operator==(const FestivalSaveRecord &) const = default;
};

// The skins that were bought at half price.
struct SummerSkinSaveRecord {
    int buySkinCount = 0;
    std::vector<int> buySkinArray{0, 0};

    std::string ToString() const;
    static std::optional<SummerSkinSaveRecord> Parse(const std::string &text);
};
