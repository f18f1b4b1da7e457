#pragma once
#include "engine/core/component.h"
#include "engine/core/event.h"
#include "sdk/ads/ad_detail.h"
#include <map>

// What the device says of a unit. Nonsense reads as news of a unit that nobody knows.
struct EventData {
    std::string channel, unit, message;
    AdType type = AdType::AD, poolType = AdType::AD;
    int request = 0, position = 0; // of the show
    int code = 0;
    float price = 0;

    static EventData parse(const std::string &text);
    AdUnit configured() const;
    std::string failure() const;
};

// Hears from the device all that happens to ads. Events may come more than once.
class LoadEvents final : public Component {
public:
    using Data = const EventData &;
    static Event<bool /*ok*/, Data> LoadResultEvent;
    static Event<int /*position*/, Data> ShowEvent, CloseEvent;
    static Event<bool /*ok*/, int /*position*/, Data> PlayResultEvent;

    struct Show {
        std::string unit; // its key
        int position;
    };
    static std::map<int, Show> awaited; // by request: what has not been played to the end

    void onLoadSuccess(std::string text) { LoadResultEvent(true, EventData::parse(text)); }
    void onLoadFail(std::string text) { LoadResultEvent(false, EventData::parse(text)); }
    void onStartShow(std::string text);
    void onClose(std::string text);
    void onPlaySuccess(std::string text) { played(true, text); }
    void onPlayFail(std::string text) { played(false, text); }
    OPERATIONS(onLoadSuccess, onLoadFail, onStartShow, onClose, onPlaySuccess, onPlayFail)

    void appPaused(bool) override;

private:
    static void played(bool ok, const std::string &text);
};

// Tells the analytics when the player has watched a round number of ads.
struct VideoEvents {
    static void sendEventLogs(AdType type);
    static bool isFirstDay();
};
