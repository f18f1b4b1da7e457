#pragma once
#include "data/tables/rows/fight_attribute.h"
#include "inventory/pay.h"
#include <optional>

struct HeroData;

// The steps by which the player makes a hero grow: who may take one, what it costs and what it brings. A step
// that can't be taken is refused before anything is paid.
struct HeroSteps {
    using Price = std::vector<ItemAmount>;

    static constexpr int mostStars = 6, firstBreakLevel = 60, highestLevel = 80;
    static constexpr int firstTiesLevel = 30, highestTieLevel = 10;

    // --- What a hero is

    static bool isSpecial(const HeroData &hero); // it has a mode of its own
    static bool takesExperience(const HeroData &hero);
    static bool takesCapsules(const HeroData &hero); // in place of chips
    static void followForm(HeroData &hero);          // one with forms is as far as the form that it wears
    static int openSkills(const HeroData &hero);
    static FightAttribute valuesAt(const HeroData &hero, int level, int stars); // with its skin's bonus

    // --- Levels and stars

    static bool canLearn(const HeroData &hero); // what the player holds would raise its level
    static int levelsForSale(const HeroData &hero);
    static std::string levelOrder(const HeroData &hero);        // "5003_10": who gets how many
    static std::string deliverLevels(const std::string &order); // gives the order for those that have to wait
    static int fragmentsOfVideo(const HeroData &hero);
    static int fragmentsToAdvance(const HeroData &hero);
    static Price advancePrice(const HeroData &hero);
    static bool advance(HeroData &hero, std::function<void()> onShort = {});
    static int starsByVolume(const HeroData &hero, int volume); // its own, when the volume is of no use
    static bool useVolume(HeroData &hero, int volume);

    // --- Breaking through

    struct Break {
        int exp;
        bool isThrough;
    };
    static bool canBreak(const HeroData &hero);
    static Price breakPrice(const HeroData &hero);
    static std::optional<Break> breakOnce(const HeroData &hero);

    // --- Ties. They open one after another, each once its partner has the stars for it.

    static int openTies(const HeroData &hero);
    static std::shared_ptr<HeroData> partnerOf(const HeroData &hero, int tie);
    static bool isPartnerReady(const HeroData &hero, int tie);
    static Price tiePrice(const HeroData &hero, int tie);
    static bool openTie(HeroData &hero, int tie);
    static bool payForTieLevel(const HeroData &hero, int tie);

    // --- Skins

    struct Promotion {
        int ticket, level;
    };
    static constexpr Promotion promotions[] = {{57, 15}, {58, 20}, {59, 25}};
    static bool promoteSkin(int skinId, Promotion promotion, std::function<void()> onShort = {});
};
