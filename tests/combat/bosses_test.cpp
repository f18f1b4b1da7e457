// Every boss of the story and of the modes, with the plan of its stage.
#include "combat/arena.h"
#include "combat/core/scene/placing.h"
#include "combat/core/states/enemy_states.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "engine/core/resources.h"
#include "engine/core/scene.h"
#include "engine/world/effects.h"
#include "framework/battle/resource_pool.h"
#include "framework/core/state.h"
#include "inventory/heroes/role_data_manager.h"

static const auto bossesAreReadAhead = readAhead().emplace(__BASE_FILE__, Arena::readHeroesAhead);

namespace {

class Bosses : public Arena {
protected:
    Bosses() { ResourcePool::Instance().Roles.clear(); }

    // By stage; without a plan the same one is met only once.
    static std::vector<std::pair<int, EnemyWave>> all()
    {
        std::vector<std::pair<int, EnemyWave>> bosses;
        std::set<int> met;
        for (const auto &[place, waves] : ConfigData::Instance().SceneInfoData)
            for (const AllWaves &wave : waves)
                for (const EnemyWave &entry : wave.waves)
                    if (const int stage = std::stoi(place);
                        entry.isBoss && (met.insert(entry.ID).second || hasPlan(stage)))
                        bosses.emplace_back(stage, entry);
        return bosses;
    }
    static std::string planOf(int stage) { return "BossSetting/AI/" + std::to_string(stage) + "_ai"; }
    static bool hasPlan(int stage) { return Resources::has(planOf(stage) + ".xml"); }

    Enemy &meet(int stage, const EnemyWave &entry)
    {
        HubState::CurrentLevel = stage;
        enter();
        level().isSpeciaBoss = hasPlan(stage);
        if (level().isSpeciaBoss)
            level().BossAI = std::make_shared<LevelBossAI>(
                Resources::pattern(planOf(stage))->get<BossAISeriable>()->freshCopy());
        RoleInfo &info = placeActor(*actorTemplate(entry.enemy), {0, 0, 14}, {});
        info.roleType = EnumRoleType::Boss;
        info.RoleID = entry.ID, info.level = entry.level, info.slv = entry.Slv;
        info.Init();
        level().EnemyAct = true;
        return *info.get<Enemy>();
    }

    // With a blow or a skill, for which it comes as near as it has to.
    static bool beginsToStrike(const Enemy &boss)
    {
        constexpr float patience = 10;
        EnemyStateType before = boss.state;
        bool begins = false;
        return passUntil(
            [&] {
                const bool isNew = std::exchange(before, boss.state) != boss.state;
                return begins |= isNew && (boss.state == EnemyStateType::NormalAttack ||
                                           boss.state == EnemyStateType::Skill);
            },
            patience);
    }
};

} // namespace

// Twice at each, since what it does there may be the last.
TEST_F(Bosses, ActUntilTheyFall)
{
    for (const auto &[stage, entry] : all()) {
        Enemy &boss = meet(stage, entry);
        hero().roleInfo->HP = hero().roleInfo->curHp = 1e9f;
        for (const int percent : {95, 95, 60, 60, 45, 45, 25, 25, 8, 8}) {
            boss.roleInfo->curHp = boss.roleInfo->HP * float(percent) / 100;
            boss.SettingBossAI();
            ASSERT_TRUE(beginsToStrike(boss))
                << boss.name() << " of stage " << stage << " at " << percent << " %";
        }
    }
}

// With their plain blows alone.
TEST_F(Bosses, ReachWhoRunsInCirclesAroundThem)
{
    constexpr float radius = 20, speed = 30, step = 0.02f, patience = 8;
    for (const auto &[stage, entry] : all()) {
        Enemy &boss = meet(stage, entry);
        if (hasPlan(stage) || boss.roleInfo->attack(0).isAncher)
            continue;
        passUntil([&] { return boss.state != EnemyStateType::Show; });
        boss.curSkills.clear();
        hero().roleInfo->missRadio = -100;
        float way = 0;
        EXPECT_TRUE(passUntil(
            [&] {
                way += speed * step / radius;
                hero().object().setPosition(Vec3(std::sin(way), 0, std::cos(way)) * radius);
                return lost(hero()) > 0;
            },
            patience))
            << boss.name() << " of stage " << stage;
    }
}

// --- Where their skills strike

namespace {

constexpr float bodySize = 2.5f, step = 0.5f; // beside a mark is who doesn't touch it any more

// Red and violet ground, and the amber that goes with somebody.
bool isThreat(const GroundMark &mark)
{
    const Color color = mark.material.color;
    return (color.r > 140 && color.g < 85 && (color.b < 85 || color.b > 200)) ||
           (color.r == 0xFF && color.g == 0xB0);
}

bool isMarked(Vec3 place, float body)
{
    return std::ranges::any_of(Scene::findAll<GroundMark>(), [&](const GroundMark *mark) {
        return isThreat(*mark) && mark->covers(place, body);
    });
}

std::vector<Vec3> besideTheMarks()
{
    std::vector<Vec3> places;
    for (int turn = 0; turn < 360; turn += 90) {
        const Vec3 way = Quat::around(Vec3::Up, float(turn)) * Vec3::Forward;
        Vec3 place;
        while (isMarked(place, bodySize + step))
            place += way;
        places.push_back(place);
    }
    return places;
}

} // namespace

class BossSkills : public Bosses {
protected:
    struct Cast {
        int stage;
        EnemyWave boss;
        int slot;
        bool isTransformed;
    };

    // The rows of bosses stand for patterns, so that each is played once in each form.
    static std::vector<Cast> casts()
    {
        std::vector<Cast> found;
        std::set<std::tuple<int, bool>> played;
        for (const auto &[stage, entry] : all()) {
            const RoleInfo &info = *actorTemplate(entry.enemy)->get<RoleInfo>();
            const bool transforms = std::ranges::any_of(
                info.skills, [](const auto &skill) { return skill->skillId == blazesUp; });
            for (int slot = 0; slot < RoleInfo::skillsPerModel; ++slot)
                for (const bool isTransformed : {false, true})
                    if ((!isTransformed || (transforms && slot < RoleInfo::formSlot)) &&
                        played.insert({info.skills[size_t(slot)]->skillId, isTransformed}).second)
                        found.push_back({stage, entry, slot, isTransformed});
        }
        return found;
    }

    // A hero stands before the boss, or leaves for that place as soon as he has seen the mark. For how long
    // was he marked when the skill first struck him? None if it didn't.
    std::optional<float> markedWhenStruck(const Cast &cast, std::optional<Vec3> place = {})
    {
        constexpr float frame = 0.02f, sees = 0.3f, settles = 0.6f, speed = 30;
        Enemy &boss = meet(cast.stage, cast.boss);
        passUntil([&] { return boss.state == EnemyStateType::Show; });
        passUntil([&] { return boss.state != EnemyStateType::Show; });
        level().EnemyAct = false;
        boss.roleInfo->isTrans = cast.isTransformed, boss.roleInfo->Transtime = 1000;
        boss.CurSkill = cast.slot;
        const Skill &skill = boss.currentSkill();
        const float reach = skill.damageR > 0 ? std::min(skill.damageR - 1, float(skill.skillRadius))
                                              : float(skill.skillRadius);
        boss.object().setPosition({0, 0, std::min(14.f, reach - 2)});
        boss.Target = &hero();
        for (const auto &each : boss.roleInfo->skills)
            each->damage = 1e4f;
        hero().roleInfo->HP = hero().roleInfo->curHp = 1e6f;
        hero().roleInfo->missRadio = -100;
        boss.enter<EnemySkill>();

        float marked = 0, since = 0;
        beside.clear();
        for (float quiet = 0; quiet < settles; quiet += frame) {
            Loop::frame(frame);
            if (lost(hero()) > 0)
                return marked;
            const bool isThreatened = std::ranges::any_of(
                Scene::findAll<GroundMark>(), [](const GroundMark *mark) { return isThreat(*mark); });
            if (isThreatened || boss.isIn<EnemySkill>())
                quiet = 0;
            since += isThreatened ? frame : 0;
            if (since > sees && beside.empty())
                beside = besideTheMarks();
            if (since > sees && place) {
                const Vec3 way = *place - hero().position();
                hero().object().setPosition(hero().position() +
                                            normalized(way) * std::min(way.length(), speed * frame));
            }
            marked = isMarked(hero().position(), bodySize) ? marked + frame : 0;
        }
        return std::nullopt;
    }

    static constexpr int blazesUp = 2052;
    std::vector<Vec3> beside; // the marks of the latest cast
};

TEST_F(BossSkills, StrikeWhoHadTheTimeToLeaveTheirMarkAndNobodyBesideIt)
{
    constexpr float enough = 0.75f;
    for (const Cast &cast : casts()) {
        SCOPED_TRACE(cast.boss.enemy + " " + std::to_string(cast.slot) + (cast.isTransformed ? "*" : ""));
        const auto whoStays = markedWhenStruck(cast);
        EXPECT_GE(whoStays.value_or(0), enough);
        for (const Vec3 place : std::vector(beside))
            EXPECT_GE(markedWhenStruck(cast, place).value_or(enough), enough) << place.x << ' ' << place.z;
    }
}
