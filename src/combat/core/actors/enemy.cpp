/*
 * Runs an opponent from its entrance until it is hidden again. Showing the object resets it and
 * enters it in the level; the first frame then records scale, materials and drops. A running frame
 * checks death, target, ground and distances before gravity, buffs and timers, and steps the state
 * machine after them, so that states act on values of the same frame. Targets come from the roster
 * of `PlayerManager`, compared through `distanceToRole`. TreeMonster shares the distances and the
 * state machine but puts its own first frame and frame in place of these.
 */
#include "combat/core/actors/enemy.h"
#include "combat/core/actors/player.h"
#include "combat/core/actors/surroundings.h"
#include "combat/core/rules/labels.h"
#include "combat/core/scene/pvp_manager.h"
#include "combat/core/scene/summon_manager.h"
#include "combat/core/states/enemy_states.h"
#include "engine/core/resources.h"
#include "engine/core/time.h"
#include "engine/world/collider.h"
#include "engine/world/figure.h"
#include "engine/world/navigation.h"
#include "framework/battle/template_source.h"

COMPONENT(Enemy)
COMPONENT(TreeMonster)

// --- Coming and going

void Enemy::shown()
{
    // A pooled object still carries these from its last life, so they are reset before anything
    // reads them.
    isDead = isGround = isInitAI = false;
    isGravity = true;
    orignPt = position();
    // Has to come before a state is entered and before firstFrame(), which uses the animator and
    // the agent without a check.
    takeParts();
    // One that comes out of the pool again makes its entrance, but not an opponent who takes over.
    if (enemyStateMachine.CurrentState() && !(combat::isPvpLevel() && PvPManager::PvpRole))
        enter<EnemyShow>();
    // Trees and clones stay off the level's list of enemies.
    if (!isTree() && !roleInfo->isClone && LevelManger::Instance)
        LevelManger::Instance->AddEnemyInList(*this);
    object().layer = Layer::Enemy;
}

// A hero on the other side looks like a foe, and as a boss is twice the size.
static void dressHeroAsFoe(Enemy &boss)
{
    // A model whose world scale is already 1.01 or more is not doubled.
    const bool grows = !combat::isPvpLevel() && boss.animator->object().world().scale.x < 1.01f;
    for (Figure *figure : boss.object().getAllBelow<Figure>(true)) {
        figure->isFoe = true;
        if (grows)
            figure->object().setLocalScale(Vec3::One * 2);
    }
}

void Enemy::firstFrame()
{
    // Comes before `orignScale` is read, so that if the animator's object is doubled,
    // restoreScale() later returns to the doubled size.
    if (isBoss())
        dressHeroAsFoe(*this);
    orignScale = animator->object().localScale();
    roleInfo->angentSpeed = autoAgent->speed;
    isDead = false;
    createStateMachine();

    navY = combat::groundHeight();
    areaTarget = position();
    collectRenderers();
    roleInfo->bloodPrefab = "EnemyBoold";
    takeDrops();
    takeSlowEffect();
    // keepShadowOnGround() sets the shadow back to this height, so it stays down while its owner
    // is in the air.
    if (roleInfo->shadow)
        showdowY = roleInfo->shadow->position().y;
    // Comes after the common values because it replaces the `bloodPrefab` set above, which
    // showBossTag() spawns from.
    if (isBoss())
        dressAsBoss();
}

void Enemy::createStateMachine()
{
    // A clone skips the entrance and starts in idle.
    if (roleInfo->isClone)
        enter<EnemyIdleState>();
    else
        enter<EnemyShow>();
}

void Enemy::takeDrops()
{
    roleInfo->coinPrefab = coinPrefab = TemplateSource::Full.load("Coin");
    bossDrop = Resources::pattern("Hun_HongSe");
}

void Enemy::dressAsBoss()
{
    roleInfo->bloodPrefab = "BossBoold";
    if (combat::isLevel(LevelType::MultiPvP)) {
        if (!roleInfo->isClone && (MultiPvpTag = Resources::make("GuangHuan_hong")))
            MultiPvpTag->setPosition(position());
        return;
    }
    // In a PVP level the halo goes to the one opponent who is `PvpRole`. Special boss levels also
    // start the summoning, and other levels go straight to the halo.
    if (combat::isLevel(LevelType::PVP)) {
        if (PvPManager::PvpRole != this)
            return;
    } else if (combat::isSpecialBossLevel() && SummonManager::Instance) {
        SummonManager::Instance->isStart = true;
    }
    bossGuanghuan = Resources::make("bossGuanghuan", &object());
}

void Enemy::hidden()
{
    distanceToRole.clear();
    showbloodtimne = -1;
    if (LevelManger::Instance) {
        LevelManger::Instance->RemoveEnemy(*this);
        if (!combat::isPvpLevel()) // an opponent in reserve keeps its passives
            BuffClear();
    }
    if (roleInfo) {
        // Health is filled on leaving, so that the next life does not begin at 0 and die in its
        // first frame.
        roleInfo->curHp = roleInfo->HP;
        effectClear(); // or its next life would begin with them
        combat::show(roleInfo->dead.warning, false);
    }
    // Takes off ice, gold or a flash, which would otherwise still be worn when the object is shown
    // again.
    Restmaterial();
    hideHeadBar();
    hideBossTag();
}

// --- A frame

void Enemy::frame()
{
    if (combat::gameState() == GameState::Loading) {
        Target = nullptr;
        curEffectPointShow.clear();
        return object().setActive(false);
    }
    // A clone leaves with its parent's death, and also as soon as the fight is not running, so it
    // does not wait out a pause.
    if (roleInfo->isClone && ((cloneParent && cloneParent->isDead) || !combat::isRunning()))
        return object().setActive(false);
    if (restsWhileGameStands())
        return;

    if (MultiPvpTag)
        MultiPvpTag->setPosition({position().x, navY, position().z});
    keepShadowOnGround();
    // Health is tested here in each running frame, so a loss of health leads to death whatever
    // caused it. The state test keeps EnemyDead from being entered anew in the next frame.
    if (roleInfo->curHp <= 0 && !roleInfo->isClone && state != EnemyStateType::Dead)
        enter<EnemyDead>();
    keepAboveFloor();
    watchTarget();
    testGround();
    sampleAnimation();
    getDistance();
    applyGravity();
    if (state != EnemyStateType::Skill && !nochangeState)
        explodeMove();
    if (state != EnemyStateType::Show) {
        // While the fight stands, this is reached by a dead enemy or one in StandSkill. Their
        // buffs run on unless the game is in Pause, whereas cooldowns need a running fight.
        if (combat::gameState() != GameState::Pause)
            BuffUpdate(), BuffCdUpdate();
        if (combat::isRunning())
            countDown();
    }
    invincible -= Time::delta;

    if (isFsmAct)
        enemyStateMachine.SMUpdate();
    if (isBoss() && (state == EnemyStateType::Run || state == EnemyStateType::Walk))
        soundSteps("heavy step", 0.6f);
    countTransformation();
    showBars();
    isBoss() ? letHeroBeSeen() : showBesideHero();
    // Comes last, so a target dropped by watchTarget() is replaced in the same frame, from
    // distances already recorded.
    if (!Target)
        FindNearstEnemy();
}

// An entrance, a death and a boss's stand go on through a pause.
bool Enemy::restsWhileGameStands()
{
    using enum EnemyStateType;
    if (combat::isRunning() || state == Dead || state == Show || state == StandSkill)
        return false;
    showBlood(false);
    if (isBoss() && !combat::isPvpLevel())
        showBossTag(false);
    if (state == NormalAttack || state == Hurt)
        enter<EnemyIdleState>();
    else if (state == Skill)
        animator->speed = 0; // or it would strike as soon as the heroes can move again
    autoAgent->stop();
    return true;
}

void Enemy::watchTarget()
{
    // Without a target, `distance` keeps its last value, so it means something only together with
    // `Target`.
    if (Target)
        distance = ::distance(position(), Target->position());
    if (combat::gameState() == GameState::Win) {
        Target = nullptr;
        if (const Ref<Object> &camera = LevelManger::Instance->winCamera; camera && camera->isActive())
            object().setActive(false);
    }
    if (Target && !Target->object().isShown())
        Target = nullptr;
}

void Enemy::applyGravity()
{
    // Standing on the ground clears the speed. With gravity off, a fighter still going up is
    // slowed until its speed reaches 0 or less, and then hangs at that height.
    if (isGround && curSpeedY <= 0)
        curSpeedY = 0;
    else
        rise(object().up() * (isGravity || curSpeedY > 0 ? accelerate() : 0));
}

void Enemy::countDown()
{
    // The timers run on below 0, and ready means 0 or less, as in AttacckCDjudge(). `escapCD`
    // counts the other way, up from its last reset.
    for (const auto &skill : roleInfo->skills)
        skill->curCDtime -= Time::delta;
    for (float *timer : {&playhitsoundCd, &curskillCD, &curattackCD, &showbloodtimne})
        *timer -= Time::delta;
    escapCD += Time::delta;
}

void Enemy::countTransformation()
{
    // Once the time is over, the form lasts until the state is one of those numbered up to Run:
    // Idle, NormalAttack or Run. A skill or a hurt is thus finished first. The order of
    // EnemyStateType matters here.
    if (!roleInfo->isTrans || transtime <= roleInfo->Transtime) {
        transtime += Time::delta;
    } else if (state <= EnemyStateType::Run) {
        endTransformedLooks();
        enter<EnemyIdleState>();
    }
}

void Enemy::react(combat::Reaction reaction)
{
    // Keeps a late hit or a wearing-off buff from pulling a dead enemy out of its death.
    if (isDead && state == EnemyStateType::Dead)
        return;
    switch (reaction) {
    case combat::Reaction::Idle:
        return enter<EnemyIdleState>();
    case combat::Reaction::Run:
        return enter<EnemyRunState>();
    case combat::Reaction::Hurt:
        return enter<EnemyHurt>();
    case combat::Reaction::Dizzy:
        return enter<EnemyDizzy>();
    case combat::Reaction::Frozen:
        return enter<EnemyFrozen>();
    case combat::Reaction::Dead:
        return enter<EnemyDead>();
    }
}

int Enemy::getSkillIndex(int skillId) const
{
    const SkillSlots &slots = roleInfo->isTrans ? roleInfo->transSkills : roleInfo->skills;
    for (size_t i = 0; i < slots.size(); ++i)
        if (slots[i]->skillId == skillId)
            return int(i);
    // An id that is not found gives 0, the same answer as for the first slot.
    return 0;
}

// --- The target

std::optional<float> HeroDistances::find(const RoleBase *hero) const
{
    // A null hero matches no entry, so to() gives `OutOfReach` when there is no target.
    for (const auto &[whose, distance] : all)
        if (hero && whose == hero)
            return distance;
    return std::nullopt;
}

void HeroDistances::set(const RoleBase &hero, float distance)
{
    // Overwrites the hero's entry or appends one, which keeps the list at one entry per hero.
    for (auto &[whose, recorded] : all)
        if (whose == &hero) {
            recorded = distance;
            return;
        }
    all.emplace_back(hero, distance);
}

float Enemy::targetDistance() const
{
    return distanceToRole.to(Target.get());
}

void Enemy::getDistance()
{
    const auto record = [this, here = position()](const Ref<Player> &hero) {
        // A hidden hero keeps an entry at 100000: beyond the heroes on the field, yet below
        // `OutOfReach`, which stands for not recorded.
        if (hero)
            distanceToRole.set(*hero, hero->object().isShown() ? ::distance(here, hero->position()) : 100000);
    };
    const PlayerManager &roster = *PlayerManager::Instance;
    std::ranges::for_each(roster.roleList, record);
    // FindNearstEnemy() does not look at this hero or the clones, but targetDistance() needs their
    // entries when one of them is the target.
    record(roster.curRadomRole);
    std::ranges::for_each(roster.clones, record);
}

void Enemy::FindNearstEnemy()
{
    for (const Ref<Player> &hero : PlayerManager::Instance->roleList) {
        if (!hero)
            continue;
        const bool isThere = hero->object().isShown();
        const std::optional<float> recorded = distanceToRole.find(hero.get());
        // Without a target the first shown hero is taken, near or not, and the rest of the list
        // may then improve on him. With a target recorded at 9, a living, shown hero recorded at 5
        // takes over, unless his `nochangeState` is set.
        if (!Target) {
            if (isThere)
                Target = *hero;
        } else if (!recorded) {
            // A hero without an entry is measured now and first compared at the next call.
            distanceToRole.set(*hero, ::distance(position(), hero->position()));
        } else if (*recorded < targetDistance() && !hero->isDead && isThere && !hero->nochangeState) {
            Target = *hero;
        }
    }
}

// --- Moving

void Enemy::AddForce(Vec3 dir, bool IsAtt)
{
    // Attack pushes bounce off an enemy with `neverHurt`; pushes that are not from an attack still
    // count.
    if (!IsAtt || !roleInfo->neverHurt)
        Fighter::AddForce(dir);
}

void Enemy::DoForceMove(bool isLocal)
{
    // An enemy with `neverHurt` slides just during its own skill or attack, so its lunges still
    // carry it.
    if (!roleInfo->neverHurt || state == EnemyStateType::Skill || state == EnemyStateType::NormalAttack)
        Fighter::DoForceMove(isLocal);
}

void Enemy::MoveBack()
{
    moveAhead(-roleInfo->walkSpeed);
}

void Enemy::DomoveY(float speed)
{
    moveControl->move(object().up() * (speed * Time::delta));
}

// --- Looks

void Enemy::flash()
{
    // A flash would cover the ice, so a frozen enemy shows none.
    if (state != EnemyStateType::Frozen)
        start(flashFor(0.12f));
}

void Enemy::clearHurtEffect()
{
    combat::setActive(saveHurtEffectList, false);
    saveHurtEffectList.clear();
}

void Enemy::letHeroBeSeen()
{
    constexpr float halfSeen = 0.5f, pace = 3, breadth = 6;
    const Camera *camera = Camera::main();
    const Ref<Player> &hero = PlayerManager::curPlayer;
    if (!camera || !hero)
        return;
    const Vec3 toEye = camera->object().position() - hero->position();
    const Vec3 ahead = normalized(combat::flat(toEye)), offset = combat::flat(position() - hero->position());
    // `nearer` is how far the boss stands from the hero toward the camera, and `lineOfSight` how
    // high the view to the hero passes there. With the eye 20 up and 20 away, a boss 5 nearer is
    // passed at height 5 and hides the hero if his head is higher than that.
    const float nearer = dot(offset, ahead), lineOfSight = nearer * toEye.y / combat::flat(toEye).length();
    const bool isIntroduced = combat::gameState() == GameState::Pause; // by a camera of his own
    const bool hidesHero = !isIntroduced && nearer > 0 && cross(offset, ahead).length() < breadth &&
                           lineOfSight < head->position().y - position().y;
    const float before = solidity;
    solidity = clamp(solidity + (hidesHero ? -pace : pace) * Time::delta, halfSeen, 1);
    // The earlier value is tested too, so that the step which reaches 1 still writes full alpha.
    // After that the materials are left alone.
    if (solidity == 1 && before == 1)
        return;
    for (const Ref<Renderer> &renderer : ski)
        if (renderer)
            renderer->material.color = renderer->material.color.withAlpha(solidity);
}

// Who is right behind the hero would be hidden by him. Only his picture steps out: where he stands, and
// whom he reaches, is as before.
void Enemy::showBesideHero()
{
    constexpr float breadth = 5.5f, depth = 10;
    const Camera *camera = Camera::main();
    const Ref<Player> &hero = PlayerManager::curPlayer;
    if (!camera || !hero || (position() - hero->position()).squared() > depth * depth)
        return;
    const Vec3 away = normalized(combat::flat(hero->position() - camera->object().position()));
    const Vec3 aside = cross(Vec3::Up, away), offset = position() - hero->position();
    const float behind = dot(offset, away), side = dot(offset, aside);
    Figure *figure = this->figure();
    if (!figure || behind < 0 || std::abs(side) > breadth)
        return;
    const float taken = std::abs(side) < 1 ? dot(figure->aside(), aside) : side; // or he would change sides
    // Eases the step in and out with depth. At 1 behind the part is 0.5, at 4 it is 1, and at 8.5
    // it is 0.5 again. With a side of 1.5 and a part of 0.5, the picture moves (5.5 - 1.5) * 0.5 =
    // 2 aside.
    const float part = std::min({1.f, behind / 2, (depth - behind) / 3});
    figure->stepAside(aside * std::copysign((breadth - std::abs(side)) * part, taken));
}

static void makeTransparent(Material &material)
{
    // Lowering alpha shows nothing while a material is drawn as opaque, so blending is switched on
    // and depth writing off first.
    material.shader = "Standard";
    material.queue = 3000;
    material.color = material.color.withAlpha(1);
    for (const auto &[name, value] :
         {std::pair{"_Mode", 2.f}, {"_SrcBlend", 5}, {"_DstBlend", 10}, {"_ZWrite", 0}})
        material.set(name, value);
    material.setKeyword("_ALPHATEST_ON", false);
    material.setKeyword("_ALPHABLEND_ON", true);
    material.setKeyword("_ALPHAPREMULTIPLY_ON", false);
}

void Enemy::DeadBlade()
{
    // The fade should start from the enemy's own materials, not from ice or a flash worn at that
    // moment.
    Restmaterial();
    for (const Ref<Renderer> &renderer : ski)
        if (renderer)
            makeTransparent(renderer->material);
    // An enemy that is hidden before it has faded may be lent out again by the pool, and must not go on
    // fading then.
    Tween::run(*this, 0.8f, [this](float part) {
        if (!isShown())
            return Tween::kill(*this);
        for (const Ref<Renderer> &renderer : ski)
            if (renderer)
                renderer->material.color = renderer->material.color.withAlpha(1 - part);
    }).onEnd([this] { object().setActive(false); });
}

void Enemy::showBars()
{
    const bool isFighting = state != EnemyStateType::Dead && state != EnemyStateType::Show;
    const bool isClone = roleInfo->isClone;
    if (combat::isPvpLevel()) {
        // In these levels health goes to the bars of the HUD, found by `MutilPVPid`, and nothing
        // hangs over the head.
        if (isFighting && !isClone)
            hud().UpdateEnemysBlood(MutilPVPid, roleInfo->curHp, roleInfo->HP);
    } else if (isFighting) {
        showBlood(showbloodtimne > 0);
        if (isBoss() && !isClone)
            showBossTag(combat::isRunning()); // it would hang in the air before another camera
    } else if (isBoss()) {
        showBossTag(false);
        // Reached in the entrance as well as in death, so the boss bar reads 0 during both.
        if (!isClone)
            hud().UpdateBossBoold(0, std::trunc(roleInfo->HP), roleInfo->RoleID);
    }
}

// Each of a special boss's two models runs through the whole bar.
float Enemy::bossBarValue() const
{
    const RoleInfo &info = *roleInfo;
    if (!combat::isSpecialBossLevel() || info.ModelCount <= 0)
        return info.curHp;
    // With HP 1000, the first model at 800 shows 1000 - 2 * 200 = 600 and is empty at 500. The
    // second model then starts at 2 * 500 = 1000. The max() holds the bar at 0 if a blow takes the
    // first model below half.
    return std::max(0.f, info.curModel == 0 ? info.HP - 2 * (info.HP - info.curHp) : 2 * info.curHp);
}

void Enemy::showBlood(bool isshow)
{
    if (combat::isLevel(LevelType::TestMod))
        return;
    // Three cases: ordinary enemies carry a bar over the head, a boss uses the HUD, and a boss's
    // clone gets none.
    if (!isshow || !combat::battleCameraIsOn())
        hideHeadBar();
    else if (!isBoss())
        showHeadBar();
    else if (!roleInfo->isClone)
        hud().UpdateBossBoold(std::trunc(bossBarValue()), std::trunc(roleInfo->HP), roleInfo->RoleID);
}

void Enemy::showBossTag(bool isshow)
{
    // While the battle camera is off, a tag already there is neither moved nor hidden.
    if (combat::isLevel(LevelType::TestMod) || !combat::battleCameraIsOn())
        return;
    if (!isshow || !Camera::main())
        hideBossTag();
    else if (bossTag)
        combat::placeOverHead(*bossTag, *head);
    else if ((bossTag = combat::spawn(roleInfo->bloodPrefab, {})))
        combat::hangOverHead(*bossTag, *head);
}

void Enemy::hideBossTag()
{
    // Emptying the reference as well makes the next showBossTag() spawn a tag instead of moving
    // the hidden one.
    combat::show(std::exchange(bossTag, {}), false);
}

// --- The tree monster

void TreeMonster::shown()
{
    // Entered in `standing` here because Enemy::shown() leaves trees off the level's list;
    // hidden() takes it out again.
    Enemy::shown();
    standing.emplace_back(*this);
}

void TreeMonster::hidden()
{
    std::erase(standing, this);
    Enemy::hidden();
}

void TreeMonster::firstFrame()
{
    // Does not call Enemy::firstFrame(), so a tree has no entrance, drops or recorded materials.
    // `isGround` is set by hand because its frame has no ground test.
    attackRadius = float(roleInfo->attack(0).attackRadius);
    isGround = true;
    enter<TreeSleep>();
}

void TreeMonster::frame()
{
    // The whole tree rests while the fight stands. Of the timers just `curattackCD` runs, and
    // there is no gravity, buff or death check in this frame.
    if (!combat::isRunning())
        return;
    sampleAnimation();
    getDistance();
    curattackCD -= Time::delta;
    enemyStateMachine.SMUpdate();
}
