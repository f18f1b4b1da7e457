// What the ad configuration is made of.
#pragma once
#include "sdk/common/lenient_json.h"
#include <memory>
#include <optional>
#include <vector>

// A kind of ad, and the pool of the units that are played as such.
enum class AdType {
    Null = -1,
    AD, // between two screens
    Video,
    Banner,
    ScreenVideo,
    NativeModel,
    NatveRendering,
    OpenScreen,
    InformationFlow,
    FloatIcon,
};
std::string enumName(AdType type); // a value without a name as its number
std::string adName(AdType pool);   // as reports call it

// Where a banner or the floating icon stands.
struct AdPlacing {
    bool bottom = false;
    std::string bgColor{};
    std::optional<std::string> offsetX{}, offsetY{};
};

// One unit of one ad network.
struct AdDetail {
    std::string mAdPlat, mAdAppID, mAdAppKey, mAdUnitID;
    AdType mAdUnitType = AdType::AD, mPoolType = AdType::AD;
    int mAdUnitLimit = 0; // plays a day
    float mAdUnitECPM = 0;
    AdPlacing placing{};           // of its last show, as these
    int request = 0, position = 0; // 0: not shown yet

    std::string key() const { return mAdPlat + "_" + mAdUnitID; }
    std::string ToString() const;
    Json toJson(AdType poolType) const; // comes back in every event about the unit
};
using AdUnit = std::shared_ptr<AdDetail>;
using AdUnits = std::vector<AdUnit>;

void sortByEcpm(AdUnits &units); // who pays best comes first

// How often ads may come between two screens at one position.
struct AdCoverParam {
    int position = 0;
    int mPushRate = 0; // percent
    int maxPlayTimeOneDay = 0;

    static std::optional<AdCoverParam> Parse(const Json &json);
    std::string ToString() const;
};
