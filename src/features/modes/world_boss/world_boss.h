#pragma once
#include "data/stages/fight_setup.h"
#include "features/modes/common/mode_team.h"

struct BossInfo;

// The world boss: one for each weekday, at three difficulties. Only a win takes one of the day's tries, and
// the first at each boss and difficulty earns an award. WorldBossRedyPanel inherits this.
struct WorldBoss {
    static constexpr const char *SAVE_WB_DATA = "34";
    static constexpr int weekdays = 7, difficulties = 3, triesADay = 5, mondaysRow = 1201;

    static inline int todayIndex = 0; // from Monday. It stays while its window is open, also past midnight
    static inline int currentPos = 0; // the difficulty

    static bool isClosed(); // by the publisher: then the choice of the mode does not lead there
    static void chooseDay(int weekday);
    static const BossInfo &bossOf(int weekday);
    static const BossInfo &bossInfo(); // the row of the chosen day and difficulty

    static int remainNum();
    static int todayFightNum(); // 1: a fight was won today
    static bool doFirstPass();
    static bool gotFirstAward();
    static const char *takeFirstAward(); // or why not

    static void OnSuccess();
    static void ClearData();
    static void ReadOldData();
};

// Who goes: three fighters who have not won yet today, and up to five supporters, who each lend them a skill.
// WorldSelectHeroPanel inherits this.
struct WorldBossTeam : WorldBossHelp {
    using Hero = ModeTeam::Hero;
    static constexpr const char *SAVE_YET_USE_HERO = "worldB";
    static constexpr int difficult[] = {40, 50, 60}; // the level that a hero needs
    static constexpr size_t mostHelpers = 5;

    static inline int difficultValue = 0, mapId = 0;
    static inline ModeTeam useRoleId;
    static inline std::vector<Hero> helpHero;

    static void OnShow(int difficulty, int map);
    static void clearPicks();
    static std::vector<Hero> canUseHeroList();
    static std::vector<int> yetUseRoleId();

    static bool hasWonToday(const HeroData &hero);
    static bool helps(const HeroData &hero);
    static const char *whyNotFight(const HeroData &hero);
    static const char *toggleHelper(const Hero &hero); // or why not
    static const char *whyNotStart();

    static int lentSkillOf(const HeroData &hero); // 0: none
    static std::vector<std::shared_ptr<SkillData>> GetHelpSkillData();

    static void OnSuccess();
    static void ClearData();                      // a new day
    static void ReadOldData() { yetUseRoleId(); } // reading moves it into the archive
};
