#pragma once
#include <string_view>

// Constants of the battle.
struct ConstData {
    static constexpr int DefaultLayer = 1, PlayerLayer = 256, GroundLayer = 512, EnemyLayer = 1024,
                         BoardLayer = 2048;
    static constexpr float RoleMaxSpeeY = 200;        // nothing falls faster
    static constexpr float RandomRoleFindRadius = 30; // a hero on its own looks for enemies so far
    static constexpr float RandomRoleToPlayer = 40;   // and beyond this for the nearest area

    // States of animators
    static constexpr std::string_view EnemyIdle = "Idle", EnemyFatalCatchControlled = "Controlled0",
                                      EnemySkillCatchControlled = "Controlled1", EnemyWakeUp = "WakeUp",
                                      EnemyNormalHurt = "NormalHurt",
                                      EnemyFatalCatchedHurt = "FatalCatchHurt",
                                      EnemySkillCatchedHurt = "SkillCatchHurt", EnemyFlyHurt = "FlyHurt",
                                      EnemyInFlyHurt = "InFlyHurt", EnemyRotHurt = "RotHurt",
                                      EnemyHeavyHurt = "HeavyHurt", PlayerFatalCatch = "CatchSkill",
                                      PlayerIdleAnima = "Idle", PlayerDeadAnima = "Dead";
    static constexpr std::string_view PlayerSkillAnima[] = {"Skill0", "Skill1", "Skill2"};
    static constexpr std::string_view PlayerSkillPre[] = {"PreSkill0", "PreSkill1", "PreSkill2"};
    static constexpr std::string_view RoleNames[] = {"Corvex", "Hestor"};
};
