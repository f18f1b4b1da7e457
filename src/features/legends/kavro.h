// Kavro's mode. Each of his stars is a form, and opens one more of five levels.
#pragma once
#include "inventory/pay.h"
#include <array>
#include <memory>

struct HeroData;

// A level can be won three times a day. The level select inherits this.
struct KavRoTries {
    static constexpr int levels = 5, mapBeginId = 500;
    static inline int selectId = 0;

    static int triesLeft(int level);
    static void ReduceRemainNum(int level);
    static void OnSuccess() { ReduceRemainNum(selectId); }

    static int ChangeQualityToTimes(); // the levels that are open
    static int GetAllRemainTimes();
    static bool CanShowRedpoint();
};

// Who has won a level stays away from it for the rest of the day. The entry window inherits this.
struct KavRoUsedHeroes {
    using Heroes = std::vector<std::shared_ptr<HeroData>>;
    static constexpr int stamina = 20;

    static int mapId() { return KavRoTries::mapBeginId + KavRoTries::selectId; }
    static std::vector<int> ReadCanntUseId(); // base ids, of the selected level
    static Heroes freshHeroes();
    static void SaveCanntUseRoleId(const Heroes &winners);
};

// Form 0 is the one that comes with his second star. The compound window inherits this.
struct KavRoForms {
    static constexpr int hero = 5025, count = 5, pyrelle = 2032;

    struct Recipe {
        std::array<int, 2> debrisId, fragmentsNeeded;
        int consumeMaterialNum;
        std::array<const char *, 2> modelName; // who lend their power
    };
    static const Recipe &recipeOf(int form);
    static std::vector<ItemAmount> priceOf(int form);
    static int skinOf(int form);

    static int kavroQuality(); // 0 without him
    static bool IsHaveCurrSkin(int form);
    static bool canWake(int form); // his stars allow it; they may also have come without their form
    static int finestForm();       // -1 without any
    static bool IsMaterialEnough(int form) { return canPay(priceOf(form)); }
    static bool compound(int form); // pays and grants
};
