// What the features leave for a fight to read. As with HubState, each owner inherits its struct.
#pragma once
#include "data/tables/rows/fight_attribute.h"

#include <array>
#include <functional>
#include <map>
#include <memory>
#include <vector>

struct HeroData;
struct SkillData;

// One hero of another player.
struct PVPEnemyData {
    std::shared_ptr<HeroData> roleData; // none: the place is empty
    FightAttribute fightAttribute;
    std::vector<std::shared_ptr<SkillData>> cardSkill;
};

// The arena's, PVPDataManager's.
struct PvpState {
    static inline std::array<PVPEnemyData, 3> EnemyData;

    // The place of the opponent with that hero; the first, with a line in the log, when none has it.
    static int GetPVPEnemyID(int roleId);
};

// The team fight's, MultiPVPManager's.
struct MultiPvpState {
    static inline std::map<int, float> MutliPvPHp; // what the heroes have kept, by their first skin
};

// The month card trial's, MonthCardDemoManager's.
struct HeroTrialState {
    static inline bool IsTryHero = false;
    static inline std::function<void()> function_1; // run once, after the line-up was replaced
};

// The skin trial's, AdsSkinManager's.
struct SkinTrialState {
    static inline bool IsTryRole_Ads = false;
    static inline std::function<void()> PlayEndFunction;   // the HUD takes the new line-up
    static inline std::function<void()> PlayEndFunction_2; // run once, after the line-up was replaced
};

enum class GuideType { JoystickMove = 0, Attack, Skill0, Skill4, Pause };

// The first fight's, GuideManager's.
struct GuideState {
    static inline GuideType guideType = GuideType::JoystickMove;
};

// The world boss's hero choice.
struct WorldBossHelp {
    static inline std::vector<std::shared_ptr<SkillData>> helpSkills;
};
