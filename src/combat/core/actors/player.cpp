#include "combat/core/actors/player.h"
#include "combat/core/actors/enemy.h"
#include "combat/core/actors/surroundings.h"
#include "combat/core/scene/area_manager.h"
#include "combat/core/states/casting.h"
#include "combat/core/states/player_states.h"
#include "data/tables/rows/heroes.h"
#include "engine/core/resources.h"
#include "engine/core/time.h"
#include "engine/world/collider.h"
#include "engine/world/figure.h"
#include "engine/world/navigation.h"
#include "inventory/heroes/roster.h"

COMPONENT(Player)

bool Player::ownsHud() const
{
    return isControlled() && !PlayerManager::Instance->IsTest;
}

// --- Coming and going

void Player::shown()
{
    takeParts();
    transtime = 0;
    buffLists.clear();
    for (BuffCdRecord &record : buffRecords)
        record.curBuffCD = -1;
    if (isInit) {
        for (const auto &skill : roleInfo->skills)
            skill->curIndexTime = 0, skill->curSeverlID = 0;
        PassiveInit();
        switchToBrotherSkills();
        combat::setActive(roleInfo->disableEffectOnShow, false);
    }
    if (ski.empty())
        collectRenderers();
}

void Player::switchToBrotherSkills()
{
    for (int slot = 0; slot < int(roleInfo->skills.size()); ++slot) {
        if (!roleInfo->skill(slot).isBrotherSkill)
            continue;
        roleInfo->skill(slot).curBrother = GetBrotherSkill();
        MDebug::Log(" roleInfo.skills[i].curBrother:", roleInfo->skill(slot).curBrother);
        ChangeToBro(slot);
        if (const Skill &skill = roleInfo->skill(slot); ownsHud())
            hud().ChangeSkillIcon(slot, combat::variantId(skill, skill.curBrother));
    }
}

static Object *makeHiddenMark(const std::string &path)
{
    Object *mark = Resources::make(path);
    combat::show(mark, false);
    return mark;
}

void Player::firstFrame()
{
    showDir = makeHiddenMark("ZuoBiao");
    clickShow = makeHiddenMark("DianJiMoShi_Loop");
    navY = combat::groundHeight();
    orignScale = animator->object().localScale();
    roleInfo->angentSpeed = autoAgent->speed;
    isGravity = true;
    if (roleInfo->shadow)
        showdowY = roleInfo->shadow->position().y;

    if (!roleInfo->isClone)
        InitData();
    collectRenderers(); // only now is it settled which of its models it wears
    createStateMachine();

    showTeamRing();
    roleInfo->CritHitNum = roleInfo->DamageNum = "redHitNum";
    takeSlowEffect();
    isDead = false;
    if (!roleInfo->isClone && !PlayerManager::willShow && !isRandomRole)
        takeSavedHp();
}

void Player::stateMachineInit()
{
    const bool isGuide = combat::isLevel(LevelType::Guide);
    const bool makesEntrance =
        combat::isPvpLevel() ? !roleInfo->isClone : !isGuide && PlayerManager::willShow && isControlled();
    if (makesEntrance) {
        if (!combat::isPvpLevel())
            combat::show(showDir);
        enter<PlayerShow>();
        return combat::setGameState(GameState::Show);
    }

    enter<PlayerIdle>();
    if (combat::isPvpLevel())
        return;
    if (isControlled() && isGuide) {
        combat::setGameState(GameState::Show);
    } else if (isControlled()) {
        if (const CameraManager *rig = CameraManager::getInstance(); rig && rig->CameraAnima)
            rig->CameraAnima->setEnabled(false);
        combat::setGameState(GameState::GameRun);
        PlayerManager::Instance->RandomRoleEnter(false);
        combat::show(showDir);
    } else if (roleInfo->isClone) {
        automatic = true;
    } else if (isGuide || (!PlayerManager::willShow && !isRandomRole)) {
        object().setActive(false);
    }
}

void Player::showTeamRing()
{
    if (!combat::isLevel(LevelType::MultiPvP) || roleInfo->isClone)
        return;
    if ((MultiPvpTag = Resources::make(isControlled() ? "GuangHuan_huang" : "GuangHuan_lv")))
        MultiPvpTag->setPosition(position());
}

// In the further scenes of a stage it has what the last one left.
void Player::takeSavedHp()
{
    if (const auto owned = HeroRoster::Instance().FindRoleInRolelist(roleInfo->RoleID)) {
        roleInfo->curHp = owned->CurrentHP;
        isDead = roleInfo->curHp <= 0;
    }
}

void Player::hidden()
{
    if (!roleInfo || !animator || !LevelManger::Instance) // the scene is being taken down
        return;
    BuffClear();
    effectClear(); // or what its last skill has shown would act anew when it comes back
    if (roleInfo->isTrans)
        leaveForm();
    Restmaterial();
}

void Player::leaveForm()
{
    transtime = 0;
    roleInfo->isTrans = false;
    Restmaterial();
    if (std::exchange(roleInfo->restScale, false))
        animator->object().setLocalScale(orignScale);
    showPlainButtons();
}

void Player::destroyed()
{
    for (const Ref<Object> &mark : {showDir, clickShow, MultiPvpTag})
        if (mark)
            mark->destroy();
}

void Player::leaveForLoading()
{
    Target = nullptr;
    for (const Ref<Object> &effect : std::exchange(curEffectPointShow, {}))
        if (effect)
            effect->destroyNow();
    object().setActive(false);
}

void Player::leaveForWin()
{
    combat::show(MultiPvpTag, false);
    if (isAssistant)
        object().setActive(false);
}

// --- A frame

void Player::frame()
{
    const GameState game = combat::gameState();
    if (game == GameState::Loading)
        return leaveForLoading();
    if (game != GameState::Win && stateType == PlayerStateType::Idle && isDead && roleInfo->curHp < 0)
        isDead = false, roleInfo->curHp = 1;
    if (game != GameState::GameRun && !isControlled() && stateType != PlayerStateType::Show)
        return autoAgent->stop();

    keepShadowOnGround();
    if (game == GameState::Win)
        leaveForWin();
    if (roleInfo->isClone && cloneParent && cloneParent->isDead)
        return object().setActive(false);
    keepAboveFloor();
    sampleAnimation();
    if (PlayerManager::isClickMove && isControlled())
        ClickMove();
    if (Target && !hasLivingTarget() && stateType != PlayerStateType::Skill)
        Target = nullptr;
    isOnGround();
    if (readsKeysItself())
        getKey();
    Move();
    if (stateType != PlayerStateType::Skill)
        explodeMove();
    if (stateType != PlayerStateType::Show) {
        if (combat::gameState() != GameState::Pause)
            BuffUpdate(), BuffCdUpdate(), RobotUpdate();
        if (combat::isRunning())
            SkillCdUpdate();
    }
    roleInfo->summonRadioCD += Time::delta;
    invincible -= Time::delta;
    escapCD += Time::delta;
    showHp();

    if (isFsmAct)
        playerStateMachine.SMUpdate();
    countTransformation();
    if (automatic && stateType != PlayerStateType::Skill && SkillCDjudge() && !willDoSkill &&
        choseNextSkill())
        willDoSkill = true;
}

// The target, else the first enemy, else the way out.
static const Object *worthPointingAt(const Player &hero)
{
    if (hero.Target)
        return &hero.Target->object();
    const LevelManger &level = *LevelManger::Instance;
    if (level.isPvp())
        return nullptr;
    if (!level.LevelEnemys.empty())
        return level.LevelEnemys.front() ? &level.LevelEnemys.front()->object() : nullptr;
    const Object *door = level.curArea ? level.curArea->TransDoor.get() : nullptr;
    return door && door->isShown() ? door : nullptr;
}

void Player::placeMarks()
{
    Figure *figure = animator->object().get<Figure>();
    if (figure)
        figure->isBeacon = isControlled();
    const Vec3 seen = position() + Figure::asideOf(figure); // where a blow holds or throws him
    if (MultiPvpTag)
        MultiPvpTag->setPosition({seen.x, MultiPvpTag->position().y, seen.z});
    if (!showDir)
        return;
    showDir->setPosition({seen.x, position().y, seen.z});
    const Object *goal = worthPointingAt(*this);
    if (goal)
        combat::face(*showDir, goal->position());
    if (!goal || !figure)
        return;
    figure->watch(goal->position() + Figure::asideOf(goal->getBelow<Figure>())); // his blows go there, too
    if (constexpr float near = 30; goal->get<Enemy>() && distance(goal->position(), position()) < near)
        figure->guard();
}

void Player::react(combat::Reaction reaction)
{
    if (isDead && stateType == PlayerStateType::Dead)
        return;
    switch (reaction) {
    case combat::Reaction::Idle:
        return enter<PlayerIdle>();
    case combat::Reaction::Run:
        return enter<PlayerRun>();
    case combat::Reaction::Hurt:
        return enter<PlayerHurt>();
    case combat::Reaction::Dizzy:
        return enter<PlayerDizzy>();
    case combat::Reaction::Frozen:
        return enter<PlayerFrozen>();
    case combat::Reaction::Dead:
        return enter<PlayerDead>();
    }
}

// --- Moving

void Player::Move()
{
    if (!isGround)
        rise(Vec3::Up * (isGravity ? accelerate() : 0));
}

void Player::RunMove()
{
    RunMove(roleInfo->mvoeSpeed);
}

void Player::ConstSpeedMove()
{
    moveControl->move(Vec3(0, curSpeedY, curForceZ) * Time::delta);
}

void Player::resetReach()
{
    attackRadius = float(roleInfo->attack(0).attackRadius);
}

// --- Cooldowns

void Player::SkillCdUpdate()
{
    playhitsoundCd -= Time::delta;
    curskillCD -= Time::delta;
    for (int slot = 0; slot < int(roleInfo->skills.size()); ++slot) {
        Skill &skill = roleInfo->skill(slot);
        if (skill.isSeveralID && skill.curIndexTime > 0 && skill.curSeverlID < int(skill.skillIDs.size()))
            countStageWindow(slot);
        else
            countCooldown(skill);
    }
}

// The time in which the next stage may be cast; when it is over, the skill is back at its first.
void Player::countStageWindow(int slot)
{
    Skill &skill = roleInfo->skill(slot);
    skill.curIndexTime -= Time::delta;
    const bool isOver = skill.curIndexTime <= 0;
    if (isOver)
        skill.curSeverlID = 0;
    if (!ownsHud())
        return;
    if (!isOver)
        return hud().UpdateCDBlue(slot, skill.curIndexTime / skill.IndexTime);
    hud().ChangeSkillIcon(slot, skill.skillIDs[0]);
    hud().OpenCDMask(skill.skillIDs[0], combat::heroCooldown(skill));
    hud().CloseCDBlue(slot);
}

void Player::countCooldown(Skill &skill)
{
    skill.curCDtime -= Time::delta;
    if (!ownsHud())
        return;
    if (skill.curCDtime > 0)
        return hud().UpdateCDMask(combat::buttonId(skill), skill.curCDtime);
    hud().CloseCDMask(combat::buttonId(skill));
    skill.auToskill = true;
}

// --- Other forms

void Player::countTransformation()
{
    using enum PlayerStateType;
    if (!roleInfo->isTrans || transtime <= roleInfo->Transtime || isHeldStill() || isStunned()) {
        transtime += Time::delta;
        return;
    }
    if (stateType != Idle && stateType != Run && stateType != Attack)
        return;
    endTransformedLooks();
    enter<PlayerIdle>();
    showPlainButtons();
}

void Player::showPlainButtons()
{
    const bool changesIcons = std::exchange(roleInfo->resticon, false);
    if (!ownsHud())
        return;
    hud().OpenSkill5();
    for (int slot = 0; changesIcons && slot < int(roleInfo->skills.size()); ++slot)
        hud().ChangeSkillIcon(slot, roleInfo->skill(slot).skillId);
}

void Player::RobotUpdate()
{
    if (!isRobot || stateType == PlayerStateType::Win) // or the winners would be called together again
        return;
    if (curRobotTime <= 0)
        return RobotRest();
    curRobotTime -= Time::delta;
    if (ownsHud()) {
        hud().ShowTankUI();
        hud().showRobotTime(curRobotTime / RobotTime);
    }
}

void Player::RobotRest()
{
    isRobot = false;
    const Skill &form = roleInfo->skill(RoleInfo::formSlot);
    combat::wearRobotModel(*this, form, 0);
    const auto switchBack = [this](int slot) {
        roleInfo->skill(slot).curBrother = 0;
        ChangeToBro(slot);
    };
    switchBack(RoleInfo::formSlot);
    std::ranges::for_each(form.robotSkillId, switchBack);

    if (ownsHud()) {
        RobotCloseUI();
        for (const int slot : {0, 1, 2, RoleInfo::formSlot})
            hud().ChangeSkillIcon(slot,
                                  combat::variantId(roleInfo->skill(slot), roleInfo->skill(slot).curBrother));
    }
    if (stateType == PlayerStateType::Dead)
        play("Dead");
    else
        enter<PlayerIdle>();
    combat::spawn(roleInfo->robotPrefab, position());
}

void Player::showRobotButtons() const
{
    if (!ownsHud())
        return;
    const int count = int(roleInfo->skill(RoleInfo::formSlot).robotSkillId.size());
    for (int slot = 0; slot < count; ++slot)
        hud().ChangeSkillIcon(slot,
                              combat::variantId(roleInfo->skill(slot), roleInfo->skill(slot).curBrother));
    for (int slot = 0; slot < int(roleInfo->skills.size()); ++slot)
        hud().CloseSkillId(slot);
    for (int slot = 0; slot < count; ++slot)
        hud().OpenSkillId(slot);
    hud().showAttackButton(false);
}

void Player::RobotCloseUI()
{
    if (PlayerManager::Instance->IsTest)
        return;
    for (int slot = 0; slot < int(roleInfo->skills.size()); ++slot)
        hud().OpenSkillId(slot);
    hud().CloseTankUI();
    hud().showAttackButton(true);
}

// --- What it shows

// Of a quick series the first blow alone lights him up, or he would flicker.
void Player::flashAt(float lost)
{
    constexpr float least = 0.15f, whole = 0.03f; // of his health
    const Figure *figure = this->figure();
    if (!figure || !figure->isReeling())
        start(flashFor(0.18f, clamp(lost / whole, least, 1)));
}

void Player::showHp()
{
    if (combat::isLevel(LevelType::TestMod) || !combat::isRunning() || !isControlled())
        return;
    comboUpdate();
    for (const Ref<Player> &hero : PlayerManager::Instance->roleList) // a blast reaches those in reserve, too
        if (hero && hero->isInit)
            hud().UpdateRolesBlood(hero->MutilPVPid, hero->roleInfo->curHp, hero->roleInfo->HP);
}

void Player::comboAdd()
{
    if (combat::isLevel(LevelType::TestMod))
        return;
    comboTime = 1;
    hud().UpdateCombo(++comboCount);
}

void Player::comboUpdate()
{
    if (comboTime > 0) {
        comboTime -= Time::delta;
    } else {
        comboCount = 0;
        hud().CloseCombo();
    }
}

void Player::showBlood(bool isshow)
{
    if (!combat::battleCameraIsOn())
        return;
    if (isshow && Camera::main())
        showHeadBar();
    else
        hideHeadBar();
}
