#include "combat/records/boss_ai.h"

COMPONENT(BossAISeriable)
COMPONENT(BossAITable)

LevelBossAI BossAISeriable::freshCopy() const
{
    LevelBossAI copy = bossAI;
    for (auto &step : copy.AI.Aidatas)
        step = step ? std::make_shared<AiData>(*step) : std::make_shared<AiData>();
    return copy;
}
