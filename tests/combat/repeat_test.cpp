// What holds when real fights are played again and again.
#include "combat/arena.h"
#include "combat/core/actors/role_info.h"
#include "data/stages/map_data_manager.h"
#include "data/tables/rows/maps.h"
#include "engine/core/draws.h"
#include "framework/battle/resource_pool.h"
#include "framework/core/state.h"
#include "support/new_run.h"

#include <bit>
#include <malloc.h>
#include <sys/mman.h>

namespace {
// The third stage with the heroes and enemies that the game ships.
struct RealFight : Arena {
    void TestBody() override {}

    void begin(uint64_t seed)
    {
        ResourcePool::Instance().restPool();
        ResourcePool::Instance().Roles.clear();
        PlayerManager::ClearData();
        HubState::CurrentLevel = 3;
        lineUp({pim, 5002, 5003});
        Draws::seed(seed);
        play(MapDataManager::getMapData(3)->Scenes()[0]);
    }

    // A hand that steers for a moment, then lets the hero fight alone. Sums up where everybody was, and how
    // well.
    uint64_t fight(int frames)
    {
        uint64_t sum = 0;
        const auto take = [&](const RoleBase &actor) {
            const Vec3 at = actor.object().position();
            for (const float number : {at.x, at.y, at.z, actor.roleInfo->curHp})
                sum = (sum ^ std::bit_cast<uint32_t>(number)) * 0x100000001B3;
        };
        bool wasHurt = false;
        for (int frame = 0; frame < frames; ++frame) {
            if (frame < 30)
                hero().SetMove(0.3f, 1);
            if (frame == 30)
                PlayerManager::ChangeAutoMod(true);
            Loop::frame(0.02f);
            take(hero());
            for (const Ref<Enemy> &enemy : level().LevelEnemys)
                take(*enemy), wasHurt |= lost(*enemy) > 0;
        }
        PlayerManager::ChangeAutoMod(false);
        EXPECT_TRUE(wasHurt);
        return sum;
    }
};

size_t objectsAlive()
{
    size_t count = 0;
    for (std::vector<const Object *> open{&Scene::top(), &Scene::keptTop()}; !open.empty(); ++count) {
        const Object *object = open.back();
        open.pop_back();
        open.insert(open.end(), object->children().begin(), object->children().end());
    }
    return count;
}
} // namespace

TEST(RepeatedFights, theSameDrawsAndInputsGiveTheSameFight)
{
    constexpr uint64_t seeds[] = {7, 7, 8};
    void *shared = mmap(nullptr, sizeof seeds, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    auto *sums = static_cast<uint64_t *>(shared);
    for (size_t run = 0; run < std::size(seeds); ++run)
        inNewRun([&] {
            RealFight game;
            game.begin(seeds[run]);
            sums[run] = game.fight(750);
        });
    EXPECT_EQ(sums[0], sums[1]);
    EXPECT_NE(sums[0], sums[2]);
    munmap(shared, sizeof seeds);
}

// The workload hundred_fights does so at length, and through the whole game.
TEST(RepeatedFights, leaveNothingBehind)
{
    RealFight game;
    const auto afterFights = [&](int count) {
        for (; count > 0; --count)
            game.begin(7), game.fight(300);
        game.begin(7);
        return std::pair(objectsAlive(), mallinfo2().uordblks);
    };
    const auto [objects, bytes] = afterFights(2);
    const auto [laterObjects, laterBytes] = afterFights(3);
    EXPECT_EQ(laterObjects, objects);
    EXPECT_LE(laterBytes, bytes + 32'000);
}
