// The plan of a special boss: steps that it takes as its hit points fall.
#pragma once
#include "engine/core/component.h"
#include "engine/core/enum_names.h"

enum class BossAiTrgType { None = 0, HpTrg = 1 };
inline bool parseField(std::string_view text, BossAiTrgType &type)
{
    static constexpr std::string_view names[] = {"None", "HpTrg"};
    return parseName(names, text, type);
}
inline void formatField(BossAiTrgType type, std::string &out)
{
    formatField(int(type), out);
}

// One step. The boss uses it up: each return, stand and change of model happens once in a fight.
struct AiData {
    int argNum = 0; // applies at this percentage of the hit points and below
    std::vector<int> skills, skillcd;
    bool isReturnCenter = false;
    bool isChangeModel = false; // at the centre, so it needs the return too
    float SlientTime = 0;       // of standing there
    int BuffID = 0;
    int BuffTarget = 0; // 1 the boss, 2 all enemies, 4 the controlled hero
    int BuffLife = 0;
    bool isEnd = true;
    FIELDS(argNum, skills, skillcd, isReturnCenter, isChangeModel, SlientTime, BuffID, BuffTarget, BuffLife,
           isEnd)
};

struct BossAi {
    BossAiTrgType TrgType = BossAiTrgType::HpTrg;
    std::vector<std::shared_ptr<AiData>> Aidatas;
    FIELDS(TrgType, Aidatas)
};

struct LevelBossAI {
    int MapID = 0;
    BossAi AI;
    FIELDS(MapID, AI)
};

// What "BossSetting/AI/<stage>_ai" holds.
class BossAISeriable final : public Component {
public:
    LevelBossAI bossAI;

    LevelBossAI freshCopy() const; // with steps of its own
    FIELDS(bossAI)
};

// The plans of several stages in one asset.
class BossAITable final : public Component {
public:
    std::vector<LevelBossAI> bossAIs;
    FIELDS(bossAIs)
};
