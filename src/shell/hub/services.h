#pragma once
#include "framework/core/state.h"
#include <functional>
#include <memory>

struct SkillData;

// Small things that many windows ask for. The hub inherits them.
struct HubServices {
    static inline bool CanClick = true;          // spare
    static inline bool showSkinDiscount = false; // after the advert for a skin
    static constexpr const char *attributeColor[] = {"", "#7FFF00", "#FF00FF", "#FFD700", "#FF4500"};

    // Of places that may be empty. A list without places is both.
    static bool IsListEmpty(const auto &list) { return countFilled(list) == 0; }
    static bool IsListFull(const auto &list) { return countFilled(list) == std::size(list); } // spare

    static bool IsAndroid();
    static bool IsiOS();
    static bool IsEditor();
    static bool isSpecialChannel(); // a carrier's
    static int LoadingParams();     // 1: the festive loading page
    static void ShowAdGiftWindow() { loadingParmas = 1; }
    static bool IsMonthCardDemo()
    {
        return HubState::CurrentLevel == 4 || HubState::CurrentLevel == 6 || HubState::CurrentLevel == 8;
    }
    static void OpenFinalMask(bool Open); // spare
    static void SetReturnButton(bool value);
    static void CreatTips(const std::string &Tips);
    static void OpenPopWindow(const std::string &content, std::function<void()> Sure,
                              std::function<void()> Cancel = nullptr);
    static void SendDeathLog(int Pass, int coins = -1); // -1: those picked up in this fight
    static void InitUTestDll();                         // spare
    static std::vector<std::shared_ptr<SkillData>> GetWorldBossHelpSkill(); // spare: none in any other fight

    // The pop-up of the day's activities, once in a run for each page whose rule the player meets.
    static void IsOpenActivityWindow(int pageId);
    static std::vector<std::string> activitySites; // of the activity list: "page_kind_threshold,..."

    // For features that lie above, or beside.
    static void ToPlayTutorial(int id);
    static Event<const std::string &> tutorialWanted; // the tutorial player begins the one of this name
    static void CheckAchievement();
    static Event<> achievementsDue;
    static Event<> reviveVideoDue; // a fight is left: a revive may still owe its video
    static bool IsFreeBuy() { return hasFreeSummon && hasFreeSummon(); }
    static inline bool (*hasFreeSummon)() = nullptr;

private:
    static size_t countFilled(const auto &list)
    {
        size_t filled = 0;
        for (const auto &place : list)
            filled += bool(place);
        return filled;
    }

    static inline int loadingParmas = 0;
};
