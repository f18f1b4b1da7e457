#pragma once
#include "engine/core/event.h"
#include "sdk/common/lenient_json.h"
#include <optional>

class Picture;

// An activity on the publisher's web pages.
struct ActivityClass {
    std::string image, id;
    int type = 0, small_type = 0;
    std::string content, url, reward;
    std::string site; // where it comes up by itself: "page_kind_threshold,..."

    static std::optional<ActivityClass> Prase(const Json &jsonObject); // none when a key is missing
};

// Asks at the start and in each new language which there are, hears of later ones, and makes the addresses of
// their pages.
struct ActivitySystem {
    static inline std::vector<ActivityClass> activityList;
    static inline Event<> listed;

    static void GetGetActivityList();
    static void AnalyActivityJson(const std::string &json);
    static bool HaveActivity() { return !activityList.empty(); }

    // It holds the player's token: neither for logs nor for the screen.
    static std::string GetWebViewUrl(int index, int width, int height);
    static void GetUrlTexture2D(const std::string &url,
                                std::function<void(std::shared_ptr<const Picture>)> action);
    static inline std::shared_ptr<const Picture> (*drawn)(const std::string &url) =
        nullptr; // without the web

    // What the pages are told of the modes; each enters its own.
    static inline int (*towerFloor)() = nullptr, (*guardRuns)() = nullptr, (*prisonRuns)() = nullptr,
                      (*worldBossFights)() = nullptr;

private:
    static std::string progress();
};
