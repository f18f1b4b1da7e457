#pragma once
#include "engine/core/event.h"
#include "engine/core/fields.h"
#include <string>
#include <vector>

// The publisher's server checks a code, and the SDK grants its goods: sdk/domestic/gift_codes.cpp. What is left
// is to tell the player.
struct GiftCodes {
    enum class Desk { Cover, SignIn }; // where it was typed: they word two rewards differently

    static std::string summary(const std::string &reply, Desk desk);
    // Of one reward, "kind_id_count". Empty when that can't be read.
    static std::string AnalysisString(const std::string &str, bool &haveShopGift, Desk desk);
};

// Codes that are run on the device, for the game's developers: on their channels, or with their accounts.
struct DeveloperCodes {
    std::string prefix; // none: there are no such codes
    std::vector<std::string> channels, accounts;
    FIELDS(prefix, channels, accounts)

    bool takes(const std::string &cdkey, const std::string &channel, const std::string &uid) const;
    void UsePrivateCDKey(const std::string &cdkey) const;

    static inline Event<int /*0 to 2: the first ten, twenty, thirty*/> epicMissionsWanted;
};
