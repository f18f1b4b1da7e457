// The course of a special boss: hits move it on through its plan, and a step may call it to the centre, where
// it stands or changes its model.
#include "combat/core/actors/player.h"
#include "combat/core/actors/surroundings.h"
#include "combat/core/rules/set_up.h"
#include "combat/core/scene/summon_manager.h"
#include "combat/core/states/casting.h"
#include "combat/core/states/enemy_states.h"
#include "engine/core/log.h"
#include "engine/core/time.h"

using namespace combat;

void Enemy::SettingBossAI()
{
    const LevelManger &level = *LevelManger::Instance;
    // Bosses without a plan driven by hit points leave here, with their skills untouched.
    if (!level.isSpeciaBoss || !level.BossAI || level.BossAI->AI.TrgType != BossAiTrgType::HpTrg)
        return;
    const auto &steps = level.BossAI->AI.Aidatas;
    if (steps.empty())
        return;
    // The first call takes up step 0 and then goes on, so one heavy first hit can already reach a
    // later step.
    if (!std::exchange(isInitAI, true)) {
        ai = steps[0];
        curSkills = ai->skills;
    }

    // The last step that was reached, but none past a change of model.
    const int percent = int(roleInfo->curHp / roleInfo->HP * 100);
    int reached = 0;
    // With argNums 100, 70, 40 and 20, where 40 changes the model, a boss at 15 percent stops at
    // index 2. The fraction is cut off, so 70.9 percent already reaches the step at 70.
    for (size_t i = 0; i < steps.size(); ++i)
        if (steps[i]->argNum >= percent) {
            reached = int(i);
            if (steps[i]->isChangeModel)
                break;
        }
    // A step is never taken twice or backwards. While the current step still has its change of
    // model ahead, further hits do not move the plan; castModelChange clears the flag and so opens
    // the way to later steps.
    if (reached <= curBossAI || steps[size_t(curBossAI)]->isChangeModel)
        return;

    curBossAI = reached;
    ai = steps[size_t(reached)];
    learnStep(*this);
}

static void handOutStepBuff(Enemy &boss)
{
    const AiData &step = *boss.ai;
    const auto give = [&](RoleBase &to) {
        giveBuff(to, step.BuffID, float(step.BuffLife), boss.roleInfo->attckNum);
    };
    // A target other than these three gives the buff to nobody.
    if (step.BuffTarget == ToSelf)
        give(boss);
    else if (step.BuffTarget == ToOpponent && PlayerManager::curPlayer)
        give(*PlayerManager::curPlayer);
    else if (step.BuffTarget == ToOwnSide)
        for (RoleBase &enemy : Targets(Group::Enemies))
            give(enemy);
}

static void takeCentre(Enemy &boss)
{
    boss.navigate(false);
    if (const Ref<Object> &centre = LevelManger::Instance->SceneCenter)
        boss.object().setRotation(centre->rotation());
    boss.nochangeState = boss.PhysicsMov = false;
    boss.damagNohurt = true;
}

static void releaseSummons()
{
    if (SummonManager::Instance)
        SummonManager::Instance->bossReachedCenter();
}

static void castModelChange(Enemy &boss)
{
    boss.nochangeState = true; // the step's own buff does not stun it
    boss.CurSkill = RoleInfo::formSlot;
    // ai is the plan's own step, so clearing the flags here also tells SettingBossAI that the
    // change is done.
    boss.ai->isChangeModel = boss.ai->isReturnCenter = false;
    handOutStepBuff(boss);
    // This lowers nochangeState again, so it has to come after the buff has been handed out.
    takeCentre(boss);
    boss.enter<EnemySkill>();
}

void BossStandSkillState::arriveAtCentre(Enemy &boss)
{
    // A step that changes the model goes straight to the skill, without the stand and its camera.
    // The summons are released here because that path does not pass through Enter.
    if (!boss.ai->isChangeModel)
        return boss.enter<BossStandSkillState>();
    releaseSummons();
    castModelChange(boss);
    boss.WillStand = true;
}

// The level manager ends the pause with the camera's animation.
static void playBossCamera()
{
    const Ref<Object> &camera = LevelManger::Instance->bossCamera;
    Animator *moves = camera ? camera->getBelow<Animator>(true) : nullptr;
    // Leaving before the pause matters: without the camera's animation nothing would end it.
    if (!moves || !moves->has(BossStandSkillState::BossChange))
        return Log::warning("the scene has no boss camera with the state \"BOSS change\"");
    camera->setActive(true);
    moves->play(BossStandSkillState::BossChange);
    setGameState(GameState::Pause);
}

void BossStandSkillState::Enter(Enemy &enemy)
{
    enemy.effectPoints.clear();
    releaseSummons();
    playBossCamera();
    enemy.state = EnemyStateType::StandSkill;
    takeCentre(enemy);

    const EffectPoint &looks = enemy.roleInfo->StandSkillEffects;
    setActive(looks.effectShow, true);
    // Effects of an earlier stand are forgotten first; the new ones are kept so that Execute can
    // switch them off.
    effects.clear();
    for (const Effect &effect : looks.effectIns)
        effects.emplace_back(
            spawn(effect.effectName, effect.effect, enemy.position(), enemy.object().rotation()));
    enemy.play(BossStand);
    handOutStepBuff(enemy);
}

void BossStandSkillState::Execute(Enemy &enemy)
{
    if (enemy.hasEnded(BossStand))
        enemy.play(Stand);
    AiData &step = *enemy.ai;
    // The time is counted down in the step itself, so it is spent once: another stand on the same
    // step would not wait again.
    if (step.SlientTime > 0) {
        step.SlientTime -= Time::delta;
        return;
    }
    // The stand also lasts until the boss camera is switched off, even when the step's own time is
    // over.
    if (const Ref<Object> &camera = LevelManger::Instance->bossCamera; camera && camera->isActive())
        return;
    step.isReturnCenter = false;
    // Undoes what takeCentre set on entering; a change of model stops the movement again through
    // the same function.
    enemy.PhysicsMov = true;
    setActive(effects, false);
    if (step.isChangeModel)
        castModelChange(enemy);
    else
        enemy.enter<EnemyIdleState>();
}

void BossStandSkillState::Exit(Enemy &enemy)
{
    enemy.play(Stand);
    enemy.enter<EnemyIdleState>();
}
