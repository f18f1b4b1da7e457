/*
 * Writes a small set of templates to disk and checks how ResourcePool hands out, reuses and drops
 * copies of them, and how GameManager settles the quality that decides between their variants. The
 * files are written once for the suite, before the pool is initialized, and each test ends by
 * resetting the pool and the game state. Each template carries an Effect that notes its path when
 * shown, which tells the tests what was really copied. The GameManager tests work without this
 * fixture, on the device values and the stored preference.
 */
#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "engine/device/device.h"
#include "engine/store/places.h"
#include "engine/store/preferences.h"
#include "framework/battle/asset_bundles.h"
#include "framework/battle/game_manager.h"
#include "framework/battle/resource_pool.h"
#include "support/pass.h"

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>

namespace {
std::string shownAs; // names of the templates whose copies came to be shown, in order
Vec3 shownAt;

struct Effect : Component {
    std::string look;
    // The position is noted during the call, which shows that a copy is in its place before it is
    // shown.
    void shown() override { shownAs += look + " ", shownAt = object().position(); }
    FIELDS(look)
};
COMPONENT(Effect)

class ResourcePoolTest : public testing::Test {
protected:
    ResourcePool &pool = ResourcePool::Instance();
    const Quat still;

    static void SetUpTestSuite()
    {
        // Has to come first, because write puts its files below this folder.
        Resources::folder = Places::dataFolder() + "/assets";
        // The names the pool knows. Free is left out on purpose, so that one test can ask for a
        // template outside the list.
        write("Prefab/PrefabName.txt", "Hit,Bolt,Enemy_a,Hit_low,Bolt_lowst\n");
        // The object is named after the file alone, but its look holds the whole path. This tells
        // Prefab/Bolt from the Bolt of the bundle, which has the same name.
        for (const char *path : {"Prefab/Hit", "Prefab/Bolt", "Prefab/Free", "lowPrefab/Hit_low",
                                 "lowst/Bolt_lowst", "Enemy/Enemy_a", "bundles/effect_prefab/Bolt"})
            write(std::string(path) + ".xml", "<object name=\"" +
                                                  std::filesystem::path(path).filename().string() +
                                                  "\"><Effect look=\"" + path + "\"/></object>");
        // The two bundles need each other, so loading them must cope with a circle.
        write("ResourceInfo.json", R"({"Version": 1, "bundles": {
            "effect_prefab": {"needs": ["low_prefab"], "prefabs": ["Bolt"]},
            "low_prefab": {"needs": ["effect_prefab"], "prefabs": []}}})");
        ResourcePool::Instance().init();
    }
    static void TearDownTestSuite() { Resources::folder = "assets"; }
    void SetUp() override
    {
        shownAs.clear();
        // Tests start from the plain variants below Prefab, and those that need another level set
        // it themselves.
        GameManager::Instance().Quilty = GameQuilty::High;
    }
    void TearDown() override
    {
        pool.restPool();
        GameManager::Instance().gamestate = GameState::Logic;
        GameManager::Instance().isAssetbundlePool = false;
    }
    static void write(const std::string &path, const std::string &text)
    {
        const std::filesystem::path file = Resources::folder + "/" + path;
        std::filesystem::create_directories(file.parent_path());
        std::ofstream(file) << text;
    }
    // Counts free copies as well as those in use. The name must be known to the pool.
    size_t copiesOf(const char *name) { return pool.find(name)->SpawnObjs.size(); }
};
} // namespace

TEST_F(ResourcePoolTest, handsOutFreeCopiesInRotation)
{
    const auto first = pool.Spawn("Hit", {1, 2, 3}, still);
    EXPECT_TRUE(first->isShown());
    EXPECT_EQ(first->position(), Vec3(1, 2, 3));
    EXPECT_EQ(shownAs, "Prefab/Hit ");
    // The first copy is still shown, so a second one has to be made.
    const auto second = pool.Spawn("Hit", {}, still);
    EXPECT_NE(first, second);

    // Hiding a copy is how it is given back. The next Spawn takes it again, and the count stays at
    // two.
    first->setActive(false);
    EXPECT_EQ(pool.Spawn("Hit", {}, still), first);
    EXPECT_EQ(copiesOf("Hit"), 2u);

    Object &bearer = Object::make("bearer"); // who goes takes the copy along
    first->setParent(&bearer);
    // The copy is now hidden through its parent only, and that counts as free too. To be seen
    // again it has to leave the hidden bearer.
    bearer.setActive(false);
    shownAs.clear();
    EXPECT_EQ(pool.Spawn("Hit", {}, still), first);
    EXPECT_EQ(shownAs, "Prefab/Hit ");

    // A destroyed copy must not be handed out. The first is in use, so a new one is made, and the
    // dead one no longer counts: two, not three.
    second->destroyNow();
    EXPECT_NE(pool.Spawn("Hit", {}, still), nullptr);
    EXPECT_EQ(copiesOf("Hit"), 2u);
}

TEST_F(ResourcePoolTest, servesTheVariantOfTheDevice)
{
    GameManager::Instance().Quilty = GameQuilty::Middle;
    pool.Spawn("Hit", {}, still);
    pool.Spawn("Bolt", {}, still);
    pool.restPool();
    GameManager::Instance().Quilty = GameQuilty::Low;
    pool.Spawn("Hit", {}, still);
    pool.Spawn("Bolt", {}, still);
    // Middle takes Hit_low, but Bolt has no such variant and falls back to the plain one. Low
    // takes Bolt_lowst, while Hit falls back to the plain template and not to Hit_low.
    EXPECT_EQ(shownAs, "lowPrefab/Hit_low Prefab/Bolt Prefab/Hit lowst/Bolt_lowst ");
}

TEST_F(ResourcePoolTest, takesTemplatesAsWellAsNames)
{
    const Ref<Object> enemy = Resources::pattern("Enemy/Enemy_a");
    pool.Spawn(enemy, {}, still, PoolType::Enemy);
    // A template passed directly is filed under its own name.
    EXPECT_EQ(copiesOf("Enemy_a"), 1u);
    pool.Spawn("Free", {1, 2, 3}, still); // not in the list of names: a plain copy
    EXPECT_EQ(shownAt, Vec3(1, 2, 3));
    EXPECT_EQ(shownAs, "Enemy/Enemy_a Prefab/Free ");

    const Log::Capture log;
    // An unknown name gives null and a line in the log, so callers have to expect null.
    EXPECT_EQ(pool.Spawn("Nowhere", {}, still), nullptr);
    EXPECT_NE(log.text, "");
}

TEST_F(ResourcePoolTest, loadsFromBundlesWhenTheGameRunsFromThem)
{
    AssetBundles::load();
    // With this switch on, the Bolt of the bundle is taken and not the one below Prefab.
    GameManager::Instance().isAssetbundlePool = true;
    pool.Spawn("Bolt", {}, still);
    EXPECT_EQ(shownAs, "bundles/effect_prefab/Bolt ");
}

TEST_F(ResourcePoolTest, dropsCopiesAfterTheirQuietTime)
{
    const auto one = pool.Spawn("Hit", {}, still), two = pool.Spawn("Hit", {}, still);
    const auto single = pool.Spawn("Bolt", {}, still);
    one->setActive(false);
    single->setActive(false);
    // Free time outside a fight does not count towards dropping copies.
    pass(30); // no fight yet
    GameManager::Instance().gamestate = GameState::GameRun;
    pass(30); // one is in use
    // Only now are both copies of Hit free. After 9 seconds they are still there, and after 21
    // both are gone. The only copy of Bolt stays, though it was free for all 51 seconds of the
    // fight.
    two->setActive(false);
    pass(9);
    EXPECT_EQ(copiesOf("Hit"), 2u);
    pass(12);
    EXPECT_EQ(copiesOf("Hit"), 0u);
    EXPECT_EQ(copiesOf("Bolt"), 1u);
}

TEST(GameManager, takesUnknownQualityAsLow)
{
    GameManager &manager = GameManager::Instance();
    const struct {
        int asked;
        // Only 1 and 2 stand for better levels here. Numbers outside the range, above or below,
        // give Low.
        GameQuilty given;
    } cases[] = {{2, GameQuilty::High}, {5, GameQuilty::Low}, {1, GameQuilty::Middle}, {-1, GameQuilty::Low}};
    for (const auto &[asked, given] : cases) {
        manager.QualitySet(asked);
        EXPECT_EQ(manager.Quilty, given) << asked;
    }
}

TEST(GameManager, choosesTheQualityThatFitsTheDevice)
{
    GameManager &manager = GameManager::Instance();
    // Memory on both sides of each limit: Android changes level at 2400 and 3500, while an iPhone
    // goes from Low straight to High at 2400.
    const struct {
        Device::Platform platform;
        int memory;
        GameQuilty fits;
    } cases[] = {
        {Device::Android, 2399, GameQuilty::Low},    {Device::Android, 2400, GameQuilty::Middle},
        {Device::Android, 3499, GameQuilty::Middle}, {Device::Android, 3500, GameQuilty::High},
        {Device::IPhone, 2399, GameQuilty::Low},     {Device::IPhone, 2400, GameQuilty::High},
    };
    for (const auto &each : cases) {
        Device::platform = each.platform, Device::memory = each.memory;
        // A stored choice wins over the device, so it has to go before each case.
        preferences().erase("GameQualityInt");
        manager.ChangeGameQuality();
        EXPECT_EQ(manager.Quilty, each.fits) << each.memory;
    }
    // The last case stored High. This memory alone would give Low, so the result shows that the
    // stored choice was used.
    Device::memory = 2399; // what was chosen once stays
    manager.ChangeGameQuality();
    EXPECT_EQ(manager.Quilty, GameQuilty::High);
    // The device values are global and outlive the test, so they are set to an ordinary device at
    // the end.
    Device::platform = Device::Android, Device::memory = 4096;
}
