/*
 * Turns the device's texts about ads into events for the rest of the module. Each text is parsed
 * into an EventData; load, show and close news go straight on, while the results of a play pass
 * through played(), which ties them to a request in awaited and drops repeats. VideoEvents keeps
 * lasting counts in DataHelper and reports milestones to Firebase.
 */
#include "sdk/ads/load_events.h"
#include "sdk/ads/ad_platform.h"
#include "sdk/ads/ad_store.h"
#include <nlohmann/json.hpp>

EventData EventData::parse(const std::string &text)
{
    const Json json = ParseToJson(text);
    EventData data;
    // This is what ToJson sent along, so it says which show is meant; without it the unit stays
    // empty and the request 0.
    if (const Json &revert = optJson(json, "revert"); revert.is_object()) {
        data.channel = optString(revert, "channel", "");
        data.unit = optString(revert, "unit", "");
        data.type = AdType{optInt(revert, "unitType", -1)};
        data.poolType = AdType{optInt(revert, "pool", -1)};
        data.request = optInt(revert, "request", 0);
        data.position = optInt(revert, "position", 0);
    }
    data.code = optInt(json, "code", 0);
    data.message = optString(json, "msg", "");
    data.price = optFloat(json, "ecpm", 0);
    return data;
}

AdUnit EventData::configured() const
{
    return PushDataManager::findAdDetail(poolType, channel, unit);
}

std::string EventData::failure() const
{
    return toText(code) + "_" + message;
}

// --- The receiver

Event<bool, const EventData &> LoadEvents::LoadResultEvent;
Event<int, const EventData &> LoadEvents::ShowEvent, LoadEvents::CloseEvent;
Event<bool, int, const EventData &> LoadEvents::PlayResultEvent;
std::map<int, LoadEvents::Show> LoadEvents::awaited;

void LoadEvents::onStartShow(std::string text)
{
    const EventData data = EventData::parse(text);
    ShowEvent(data.position, data);
}

void LoadEvents::onClose(std::string text)
{
    const EventData data = EventData::parse(text);
    CloseEvent(data.position, data);
}

void LoadEvents::played(bool ok, const std::string &text)
{
    EventData data = EventData::parse(text);
    // Falls back on the unit's key. The map runs upwards and the loop does not stop, so the latest
    // show wins: with shows 4 and 7 of one unit waiting, an answer for 0 goes to 7.
    if (!awaited.contains(data.request)) // it may name the load, or an earlier show
        for (const auto &[request, show] : awaited)
            if (show.unit == data.channel + "_" + data.unit)
                data.request = request;
    // The position is the one that beginAd noted, not the device's. An answer with request 0 and
    // no show waiting is still passed on.
    if (const auto show = awaited.extract(data.request))
        data.position = show.mapped().position;
    else if (data.request != 0) // a repeated answer is no second play
        return;
    PlayResultEvent(ok, data.position, data);
}

void LoadEvents::appPaused(bool)
{
    DataHelper::save();
}

// --- Milestones

bool VideoEvents::isFirstDay()
{
    return (AdClock::deviceTime() - AdClock::FirstInitTime()).total <= TimeSpan::day;
}

static void sendAdMilestones(const std::string &name, int64_t count)
{
    // A count of 18 reports 3, 6 and 9. Callers count up first, so 0, which would match all four,
    // does not come.
    for (const int every : {3, 6, 9, 15})
        if (count % every == 0)
            PlatManager::CurrentPlat().SendFirebaseLog(name + toText(every), "");
}

void VideoEvents::sendEventLogs(AdType type)
{
    constexpr const char *videos = "VideoSuccessCount", *screens = "ScreenSuccessCount",
                         *likeWasSent = "__VideoLike__Send__";
    if (type == AdType::Video) {
        if (isFirstDay() && DataHelper::increase("video_success_times__") >= 3 &&
            DataHelper::GetInt(likeWasSent, 0) != 1) {
            // Marked before sending, so a report that throws is not tried again.
            DataHelper::SetInt(likeWasSent, 1);
            PlatManager::CurrentPlat().SendFirebaseLog("VideoLike", "");
        }
        sendAdMilestones("VideoCount_", DataHelper::increase(videos));
    } else if (type == AdType::AD) {
        DataHelper::increase(screens);
    } else {
        return;
    }
    // Added in 64 bits, since both counters can stand at the largest int.
    sendAdMilestones("AdCount_", int64_t(DataHelper::GetInt(videos, 0)) + DataHelper::GetInt(screens, 0));
}
