#include "sdk/overseas/ads.h"
#include "engine/text/numbers.h"
#include "sdk/common/lenient_json.h"
#include "sdk/overseas/payment.h"
#include <nlohmann/json.hpp>

std::shared_ptr<Push> Ads::push = std::make_shared<Push>();

// While testing, every ad counts as played, and none is shown.
template<class Value> static bool isTest(int position, const Push::Played<Value> &callback)
{
    if (Payment::test)
        callback(true, Push::typeOf(position), AdPlayResultCode::未知, 0);
    return Payment::test;
}

void Ads::ShowAdAndVideo(int position, const Push::Played<int> &callback)
{
    if (!isTest(position, callback))
        push->ShowAdAndVideo(position, callback);
}

void Ads::ShowAdAndVideoWithEcpm(int position, const Push::Played<float> &callback)
{
    if (!isTest(position, callback))
        push->ShowAdAndVideoWithEcpm(position, callback);
}

void Ads::ShowFloatIcon(int position, int x, int y, const Push::Played<int> &callback)
{
    if (!isTest(position, callback))
        push->ShowFloatIcon(position, std::to_string(x), std::to_string(y), callback);
}

std::vector<int> Ads::getVideoDisplayPosInfo()
{
    std::vector<int> positions;
    for (const Json &position : ParseToJsonList(push->getVideoPosInfo()))
        if (const auto number = toInt(textOf(position)))
            positions.push_back(*number);
    return positions;
}

std::optional<GameShowData> GameShowData::Parse(const std::string &text)
{
    const Json json = ParseToJson(text);
    const auto id = toInt(optString(json, "id", ""));
    if (!id)
        return std::nullopt;
    GameShowData game;
    game.id = *id;
    game.title = optString(json, "title", "");
    game.icon = optString(json, "icon", "");
    game.description = optString(json, "description", "");
    game.downloadUrl = optString(json, "download_link", "");
    game.img = optString(json, "img", "");
    game.banner = optString(json, "banner", "");
    game.packageName = optString(json, "url_scheme", "");
    game.isHorizontal = optInt(json, "screen", 0) == 1;
    return game;
}
