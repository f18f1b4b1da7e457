// A hero's cast. The slot holds the numbers; `CurSkillData` is the record that plays, which is another one in
// the transformed form.
#include "combat/core/actors/surroundings.h"
#include "combat/core/states/casting.h"
#include "combat/core/states/player_states.h"
#include "engine/core/time.h"
#include "engine/world/collider.h"

using namespace combat;

// Carries a hero's cast from the choice of a record to the state that follows it. Enter picks the
// record with its variant or stage, starts the cooldown and fills the hero's point lists; Execute
// plays those lists against the animation time, lets the stick move the hero or end a part, and
// goes on once the animation is over. CurSkillData can be replaced on the way by a variant, a next
// stage or the robot form, so references to it are taken again afterwards. curSeverlID and
// auToskill carry a series from one cast to the next.
static const std::string variantParameter = "CurSkillIndex"; // tells the animator the variant or stage

// --- Which record is cast

static void castSlotRecord(Player &hero)
{
    hero.CurSkillData = hero.roleInfo->skills[size_t(hero.CurSkill)];
}

// An alternating skill may take another slot along to its next variant.
static void alternateOtherSlot(Player &hero, int slot)
{
    Skill &other = hero.roleInfo->skill(slot);
    if (other.skillIDs.empty())
        return;
    // With three skillIDs the variant goes 0, 1, 2, 0. The empty list is turned away before this,
    // as the modulo would divide by zero.
    other.curBrother = (other.curBrother + 1) % int(other.skillIDs.size());
    if (slot >= int(hero.curSkills.size()) && !PlayerManager::Instance->IsTest)
        return;
    hero.ChangeToBro(slot);
    if (hero.ownsHud())
        for (const int button : {hero.CurSkill, slot})
            hud().ChangeSkillIcon(
                button, variantId(hero.roleInfo->skill(button), hero.roleInfo->skill(button).curBrother));
}

static void chooseVariant(Player &hero)
{
    Skill &skill = *hero.CurSkillData;
    const bool hasVariants = !skill.skillIDs.empty();
    const bool byLineUp = hasVariants && !skill.isRobotSkill && !skill.isSeveralID && !skill.ChangeOtherskill;
    if (byLineUp)
        hero.ChangeToBro(hero.CurSkill);
    if (byLineUp || skill.isBrotherSkill)
        hero.animator->set(variantParameter, float(skill.curBrother));
    if (!skill.ChangeOtherskill || !hasVariants)
        return;

    // nextBrother runs one step ahead. With three variants and nextBrother at 2, this cast plays
    // variant 2 and leaves 0 for the next one.
    skill.curBrother = skill.nextBrother;
    skill.nextBrother = (skill.nextBrother + 1) % int(skill.skillIDs.size());
    hero.ChangeToBro(hero.CurSkill);
    // ChangeToBro may have put another record into the slot, so it is fetched again before
    // curBrother and changeSkillID are read.
    castSlotRecord(hero);
    hero.animator->set(variantParameter, float(hero.CurSkillData->curBrother));
    if (hero.CurSkillData->changeSkillID >= 0)
        alternateOtherSlot(hero, hero.CurSkillData->changeSkillID);
}

// The cooldown of a series begins with its first stage, and goes with it from record to record.
static void takeNextHeroStage(Player &hero, float cooldown)
{
    Skill &before = *hero.CurSkillData;
    // Stages that follow by themselves begin anew after one that was cut short.
    const bool goesOn = !before.canSkillMove || hero.stateType == PlayerStateType::Skill;
    // showCooldown sets the counter back after the last stage, but it runs only for the hero who
    // owns the HUD. For the others the end of the list is caught here.
    if (!goesOn || before.curSeverlID >= int(before.skillIDs.size()))
        before.curSeverlID = 0;
    // A cooldown of 12 is written at stage 0. At stage 1 a set auToskill leaves curCDtime as it
    // is, so the series does not start its cooldown over.
    if (!before.auToskill || hero.currentSkill().curSeverlID == 0)
        before.curCDtime = cooldown;
    before.curTime = float(Time::game);
    const int stage = before.curSeverlID;

    hero.changeSkillIndex(hero.CurSkill);
    castSlotRecord(hero);
    Skill &skill = *hero.CurSkillData;
    skill.auToskill = before.auToskill;
    if (skill.auToskill)
        skill.curCDtime = before.curCDtime;
    hero.animator->set(variantParameter, float(stage));
    skill.IndexTime = stageWindow(skill, stage);
    // What follows by itself can't come too late.
    skill.curIndexTime = skill.canSkillMove ? -1 : skill.IndexTime;
    // From here on the counter names the stage to come: 1 while stage 0 plays, and 3 while the
    // last of three plays.
    skill.curSeverlID = stage + 1;
    if (hero.ownsHud())
        hud().ChangeSkillIcon(hero.CurSkill, variantId(skill, skill.curSeverlID));
}

static void startHeroCooldown(Player &hero)
{
    // Worked out first, because takeNextHeroStage swaps CurSkillData for the record of the next
    // stage.
    const float cooldown = heroCooldown(*hero.CurSkillData, hero.roleInfo->CDnumber);
    if (hero.CurSkillData->isSeveralID)
        takeNextHeroStage(hero, cooldown);
    else
        hero.CurSkillData->curCDtime = cooldown;
    // In the transformed form the played record is not the slot's, which would otherwise keep its
    // old cooldown.
    hero.currentSkill().curCDtime = hero.CurSkillData->curCDtime;
}

// The button shows the time for the next stage, or the cooldown when no more can be cast by hand.
static void showCooldown(Player &hero, Skill &skill)
{
    if (!skill.isSeveralID)
        return hud().OpenCDMask(buttonId(skill), heroCooldown(skill));
    MDebug::Log("open cd:", hero.currentSkill().curSeverlID);
    // With three skillIDs the counter is 1 after the first cast, so the blue window opens for the
    // next stage. After the third it is 3, so the mask shows the cooldown and the counter returns
    // to 0.
    const bool wasLast = skill.curSeverlID >= int(skill.skillIDs.size());
    if (!wasLast && !skill.canSkillMove)
        return hud().OpenCDBlue(hero.CurSkill);

    hud().CloseCDBlue(hero.CurSkill);
    hud().OpenCDMask(buttonId(skill), skill.curCDtime);
    skill.curIndexTime = -1;
    // Without auToskill, endHeroAnimation starts no further stage and the next cast writes a fresh
    // cooldown. Enter sets the flag just before this runs, so the two must stay in that order.
    if (wasLast || skill.curSeverlID == 3)
        skill.auToskill = false;
    if (wasLast) {
        MDebug::Log("open cd");
        skill.curSeverlID = 0;
    }
}

// --- The timeline

static void queueSegment(Player &hero, const SkillAnimation &segment, int times)
{
    // Damage and effect points are queued with the repeat count, the other lists without it.
    hero.rotationPoints.append(segment.rotationPoints);
    hero.audioPoints.append(segment.audioPoints);
    hero.moveMents.append(segment.moveMents);
    hero.damagePoints.append(segment.damagePoints, times);
    hero.effectPoints.append(segment.effectPoints, times);
    hero.cameraeffectPoints.append(segment.cameraEffectPoints);
}

static void queueCast(Player &hero, Skill &played)
{
    clearStrikePoints(hero);
    hero.cameraeffectPoints.clear();
    hero.scalePoints.clear();
    const bool isTransformed = hero.roleInfo->isTrans;
    // A segment brings its own points, so nothing of the record's own lists is queued beside it.
    // The transformed form ignores segments and is queued for a single pass.
    if (const SkillAnimation *segment = segmentOf(played); segment && !isTransformed) {
        takeSegment(played, *segment);
        MDebug::Log(loopCount(played, played));
        return queueSegment(hero, *segment, loopCount(played, played));
    }
    queueStrikePoints(hero, played, isTransformed ? 1 : loopCount(played, played));
    if (!isTransformed) {
        hero.audioPoints.append(played.audioPoints);
        hero.scalePoints.append(played.scalePoints);
    }
    if (movesCamera(hero))
        hero.cameraeffectPoints.append(played.cameraEffectPoints);
}

static void advanceSegment(Player &hero, Skill &played)
{
    // Callers check hasNextSegment first, since the segment fetched after this step is used
    // without a null check.
    ++played.curMultiAnima;
    const SkillAnimation &segment = *segmentOf(played);
    playSegmentAnimation(hero, played);
    played.isLoop = segment.isLoop;
    takeMoveWindow(played, segment);
    clearStrikePoints(hero);
    hero.cameraeffectPoints.clear();
    queueSegment(hero, segment, loopCount(played, segment));
}

void PlayerSkill::Enter(Player &hero)
{
    RoleInfo &info = *hero.roleInfo;
    const auto index = size_t(hero.CurSkill);
    // A negative slot turns into a huge index and is caught here as well. willDoSkill has to go,
    // or PlayerRun would try the same cast again on arrival.
    if (index >= info.skills.size())
        return hero.willDoSkill = false, hero.enter<PlayerIdle>();
    hero.CurSkillData =
        (info.isTrans && index < info.transSkills.size() ? info.transSkills : info.skills)[index];
    hero.SkillHurtAddBase = 100;
    chooseVariant(hero);
    startHeroCooldown(hero);
    // Taken only now, as the two calls before may have put other records in place.
    Skill &played = *hero.CurSkillData, &slot = hero.currentSkill();

    hero.curEffectPointShow.clear();
    hero.willDoSkill = false;
    hero.CurAttack = 0;
    hero.curskillCD = 2;
    hero.resetReach();
    protectBy(hero, slot);
    played.auToskill = true;
    played.curMultiAnima = 0;
    if (hero.ownsHud())
        showCooldown(hero, played);

    rollCastPassives(hero);
    // Made anew for each cast, because the buff roll at a damage point may drop it.
    hero.data = std::make_shared<ConditionData>();
    hero.data->buff = played.buffProperties;
    payHp(hero, slot);
    applyEntryEffects(hero, slot);

    // Must come after startHeroCooldown, which reads the previous state to tell whether a series
    // goes on or was cut short.
    hero.stateType = PlayerStateType::Skill;
    hero.AddForce({});
    if (slot.NeedTarget && hero.Target) {
        hero.faceTarget();
        // The centre for orbit is fixed once, at the start, so a target that walks away does not
        // drag the circle along.
        if (slot.AutoRotate)
            slot.worldPoint = slot.Point ? slot.Point->position() : hero.Target->position();
    }
    setActive(slot.enterSkillObj, true);
    played.SkillSpeed = 1;
    // Stays off during the cast; PlayerIdle, PlayerHurt and goOnAfterCast turn it on again.
    hero.isGravity = false;
    queueCast(hero, played);
    playSkillAnimation(hero, played);
    hero.stopMove = false;
    applyStacks(hero, played);
    if (played.canSkillMove && hero.Target)
        played.targetPosition = hero.Target->object();
}

void PlayerSkill::Exit(Player &hero)
{
    setActive(hero.currentSkill().enterSkillObj, false);
    hero.animator->speed = 1;
}

// --- Moving while casting

static bool isSteering(const Player &hero)
{
    return hero._dir != Vec2{};
}

static void orbit(Player &hero, const Skill &slot)
{
    const Vec3 offset = flat(hero.position() - slot.worldPoint);
    // The move is the turned offset minus the present one, which keeps the distance to the centre.
    // A quarter turn of an offset of 2 along x ends at 2 along z, so the hero moves by both.
    hero.moveControl->move(Quat::around(Vec3::Up, -slot.AutoSpeed * Time::delta) * offset - offset);
    face(hero.object(), slot.worldPoint);
}

static void moveInWindow(Player &hero, const Skill &played)
{
    // Steering overrides the stop distance, so the player can still push the hero past it.
    const bool hasArrived = !isSteering(hero) && played.stopTotarget && hero.Target &&
                            hero.GetTargetDistance(*hero.Target) < played.stopdistance;
    if (!hasArrived)
        hero.RunMove(played.moveSpeedInSkill);
    // While a handler is set the rest is skipped, so the turn to the target happens just when the
    // handler is bound, not in every frame.
    if (hero.TouchMoveAct)
        return;
    if (hero.currentSkill().TowardsTarget)
        hero.faceTarget();
    MDebug::Log("Move");
    hero.TouchMoveAct = [&hero](Vec2 dir) { hero.turnTo({dir.x, hero.object().forward().y, dir.y}, 2); };
}

// The stick moves the hero during a second stage, or ends what loops. True: the cast went on to its next
// part.
static bool answerStick(Player &hero, Skill &played)
{
    const Skill &slot = hero.currentSkill();
    // The counter is one ahead of the playing stage, so 2 stands for the stage with index 1.
    if (played.canSkillMove && played.curSeverlID == 2) {
        if (slot.isLoop && isSteering(hero)) {
            hero.hideTimelineEffects();
            hero.enter<PlayerSkill>();
            return true;
        }
        // The direction is normalised, so a light push is as fast as a full one: a speed of 4 and
        // a frame of 0.02 seconds give 0.08.
        hero.moveControl->move(normalized({hero._dir.x, 0, hero._dir.y}) *
                               (played.skillMoveSpeed * Time::delta));
        if (hero.Target && slot.LookTarget && played.targetPosition)
            face(hero.object(), played.targetPosition->position());
    }
    if (!hasNextSegment(played) || !segmentOf(played)->TouchEndSkill || !isSteering(hero))
        return false;
    MDebug::Log("end skikkl");
    hero.hideTimelineEffects();
    advanceSegment(hero, played);
    return true;
}

// --- The robot form

static void becomeRobot(Player &hero, Skill &played)
{
    // The slots change first, so that castSlotRecord then finds the robot's record. The points are
    // appended and not queued afresh, as the timeline is already running.
    switchToRobotSkills(hero, played);
    hero.showRobotButtons();
    const Skill &robot = goOnAsRobot(hero, played);
    castSlotRecord(hero);
    const Points &part = runningPart(robot);
    if (segmentOf(robot))
        MDebug::Log(loopCount(robot, part));
    hero.audioPoints.append(part.audioPoints, loopCount(robot, part));
    if (segmentOf(robot) || movesCamera(hero))
        hero.cameraeffectPoints.append(part.cameraEffectPoints, loopCount(robot, part));
}

// --- The end

static void goOnAfterCast(Player &hero)
{
    const float toTarget = hero.Target ? distance(hero.position(), hero.Target->position()) : 0;
    if (hero.Target && !hero.skillList.empty() &&
        toTarget < float(hero.roleInfo->skill(hero.skillList[0]).skillRadius)) {
        // Read before the list is emptied. The whole queue goes, not just the skill that is cast
        // now.
        hero.CurSkill = hero.skillList[0];
        hero.skillList.clear();
        return hero.enter<PlayerSkill>();
    }
    hero.isGravity = true;
    if (hero.willmove)
        return hero.enter<PlayerRun>();
    if (hero.hasLivingTarget() && toTarget < hero.attackRadius) {
        hero.skillList.clear();
        return hero.enter<PlayerNormalAttack>();
    }
    if (!hero.hasLivingTarget()) {
        hero.Target = nullptr;
        hero.FindNearstEnemy(false);
    }
    // Set before PlayerRun is entered, which chooses between the Rush and Run animations by it.
    hero.autoNav = bool(hero.Target);
    if (!hero.Target)
        return hero.enter<PlayerIdle>();
    hero.navigate(true);
    hero.enter<PlayerRun>();
}

static void endHeroAnimation(Player &hero, Skill &played)
{
    // The parameter holds the stage index, so stages 0 and 1 may lead on by themselves and stage 2
    // may not.
    if (played.canSkillMove && hero.animator->get(variantParameter) < 2 && played.auToskill)
        return hero.enter<PlayerSkill>();
    // Needs CurSkill, so it comes before the slot is set back to 0. A queue that holds the skill
    // just cast is dropped, or goOnAfterCast could cast it again.
    if (std::ranges::count(hero.skillList, hero.CurSkill))
        hero.skillList.clear();
    const bool isPlain = !played.isSeveralID && !hero.isRobot;
    if (isPlain && hasNextSegment(played))
        return advanceSegment(hero, played);
    if (isPlain)
        played.curMultiAnima = hero.CurSkill = 0;

    if (hero.isAssistant)
        return hero.dismissAssistant();
    if (isPlain && isRunning())
        return goOnAfterCast(hero);
    hero.skillList.clear(); // a skill would be wasted on a boss who introduces itself
    hero.enter<PlayerIdle>();
}

void PlayerSkill::Execute(Player &hero)
{
    Skill &played = *hero.CurSkillData;
    const Skill &slot = hero.currentSkill();
    const float time = hero.animaInfo.time;
    const bool isTransformed = hero.roleInfo->isTrans;
    hero.animator->speed = played.AnimationSpeedCure.at(time) * float(isTransformed ? 1 : played.SkillSpeed);
    if (waitsForAnimation(hero, played))
        return;

    carryCaster(hero, played);
    if (slot.AutoRotate && time > slot.Autostart && time < slot.AutoEnd)
        orbit(hero, slot);
    if (isInMoveWindow(played, time))
        moveInWindow(hero, played);
    stopPushAfter(hero, (isTransformed ? playedSkill(hero) : played).stopXZmoveTime);

    playMoves(hero, loopsOf(slot, &Points::moveMents));
    playSounds(hero);
    playTurns(hero);
    playSkillDamage(hero, played);
    playSkillEffects(hero, played);
    playScales(hero);
    // The world boss level plays no camera effects, and the rig may be absent.
    hero.cameraeffectPoints.play(time, [](const CameraEffectPoint &point) {
        if (CameraManager *rig = CameraManager::getInstance(); rig && !isLevel(LevelType::WorldBoss))
            rig->play(point);
    });

    // A hit may have come back on the caster.
    if (hero.stateType != PlayerStateType::Skill || answerStick(hero, played))
        return;
    if (becomesRobot(hero, played))
        becomeRobot(hero, played);
    // Fetched again, since becomeRobot may have replaced the record that `played` refers to.
    if (Skill &now = *hero.CurSkillData; !hero.roleInfo->isTrans) {
        if (time > runningPart(now).animaEnd)
            endHeroAnimation(hero, now);
    } else if (time > now.animaEnd) {
        hero.isAssistant ? hero.dismissAssistant() : hero.enter<PlayerIdle>();
    }
}
