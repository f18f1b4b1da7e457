// All that the main menu has to know of the features. It includes none of them: each fills its own rows, in
// its file in app/wiring. A question without a row is answered with no, and a duty without one is passed
// over.
#pragma once
#include <functional>
#include <map>
#include <optional>
#include <string>

enum class MenuFact {
    // What is on offer: buttons, and pop-ups at the start
    FestivalRuns,
    HeroEventRuns,
    SevenDaysRun,
    RebateRuns,
    ActivitiesListed,
    DailyVideoGiftsLeft,
    HeroPacksLeft,
    HaveVideo,
    OpeningVideoPlayed,

    // What waits to be collected: red points
    GiftCenterDot,
    WelfareCenterDot,
    FreeSummon,
    DailyTaskDot,
    TeamDot,
    BackpackDot,
    FestivalDot,
    MeridianDot,
    VipDot,
    AchievementDot,
    HeroEventDot,
    SignInDot,
    RankingsDot,
    SevenDaysDot,

    // The hero journey
    JourneyGoesOn,
    JourneyHeroChosen,
    JourneyStepReached,
};

// What features do each time the menu is shown, in this order. What counts days also runs at midnight.
enum class MenuDuty {
    CountLoginDay,
    ReadMedals,
    CheckJourney,
    LuckyBagBlessing,
    DiamondReturnLogin,
    PushVideoGift,
    CheckMedalTime,
    SettleRequests,

    OpenSevenDays, // its button was pressed
};

struct MenuRows {
    using Action = std::function<void()>;

    static std::map<MenuFact, std::function<bool()>> facts;
    static std::map<MenuDuty, Action> duties;

    static inline int (*festival)() = nullptr; // the EnumFestival of the one that runs
    static inline void (*askMembership)(std::function<void(bool isBought)>) = nullptr;
    static inline void (*askSubscription)(std::function<void(bool runs)>) = nullptr;
    static inline void (*askUnionId)(std::function<void(const std::string &reply)>) = nullptr;
    static inline std::optional<int> (*unionIdOf)(const std::string &reply) = nullptr; // with status 1 only
    static inline std::string (*tutorialBuilding)() = nullptr; // the NameIn3D of the step that plays
    static inline void (*leaveChat)() = nullptr;

    static bool holds(MenuFact fact);
    static void run(MenuDuty duty);
};
