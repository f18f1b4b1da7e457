/*
 * Puts ad units and cover rules into words for logs, units into JSON for events, and orders units
 * by what they pay.
 */
#include "sdk/ads/ad_detail.h"
#include "engine/text/numbers.h"
#include <algorithm>
#include <nlohmann/json.hpp>

std::string enumName(AdType type)
{
    static constexpr const char *names[] = {
        "Null",           "AD",         "Video",           "Banner",   "ScreenVideo", "NativeModel",
        "NatveRendering", "OpenScreen", "InformationFlow", "FloatIcon"};
    // The names must follow the order of the enum. Null is -1, hence the shift by one: Video is 1
    // and finds names[2].
    return type >= AdType::Null && type <= AdType::FloatIcon ? names[int(type) + 1] : toText(int(type));
}

std::string adName(AdType pool)
{
    static constexpr const char *names[] = {"ScreenAd",    "Video",        "Banner", "ScreenVideo",
                                            "NativeModel", "NativeRender", "OpenAd"};
    // This table starts at AD, which is 0, and needs no shift. Null, InformationFlow and FloatIcon
    // get the fallback.
    return pool >= AdType::AD && pool <= AdType::OpenScreen ? names[int(pool)] : "unkown";
}

std::string AdDetail::ToString() const
{
    return "广告平台[" + mAdPlat + "] 广告类型[" + enumName(mAdUnitType) + "] 广告ID[" + mAdAppID +
           "] 广告单元[" + mAdUnitID + "] 日上限[" + toText(mAdUnitLimit) + "] ECPM[" + toText(mAdUnitECPM) +
           "] ";
}

Json AdDetail::toJson(AdType poolType) const
{
    // The pool comes from the caller, not from mPoolType.
    return {{"channel", mAdPlat},    {"ecpm", asWritten(mAdUnitECPM)},
            {"limit", mAdUnitLimit}, {"unitType", int(mAdUnitType)},
            {"appId", mAdAppID},     {"appKey", mAdAppKey},
            {"unit", mAdUnitID},     {"pool", int(poolType)},
            {"request", request},    {"position", position}};
}

void sortByEcpm(AdUnits &units)
{
    // Stable, so units with equal eCPM keep the order they had. The values must not be NaN, which
    // has no place in an order.
    std::ranges::stable_sort(units, std::greater(), &AdDetail::mAdUnitECPM);
}

std::optional<AdCoverParam> AdCoverParam::Parse(const Json &json)
{
    // A rule without a numeric site is dropped, as it would belong to no position; a missing rate
    // or limit becomes 0.
    const auto site = toInt(optString(json, "site", ""));
    if (!site)
        return std::nullopt;
    return AdCoverParam{*site, optInt(json, "rate", 0), optInt(json, "limit", 0)};
}

std::string AdCoverParam::ToString() const
{
    return "位置[" + toText(position) + "] 概率[" + toText(mPushRate) + "] 日限定次数[" +
           toText(maxPlayTimeOneDay) + "] ";
}
