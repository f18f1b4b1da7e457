#include "data/clock/time_data_manager.h"
#include "data/tables/data_manager.h"
#include "economy/stamina/energys_manager.h"
#include "economy/vip/vip_tower_sys.h"
#include "engine/core/time.h"
#include "inventory/items_manager.h"
#include "support/game_tables.h"
#include "support/pass.h"

#include <gtest/gtest.h>

struct Stamina : testing::Test {
    const DateTime morning{2024, 1, 5, 8, 0, 0};

    Stamina() { readGameTables(); }
    // Saved with 90 of 100, and two minutes until the next point.
    EnergysManager &begin()
    {
        TimeDataManager::setNowTime(morning);
        EnergysManager &stamina = EnergysManager::Instance();
        ItemsManager::Instances().SetItems(AllItems::体力, 90);
        stamina.ShowTime = 120.7f;
        stamina.SaveEnergysInfo();
        return stamina;
    }
};

TEST_F(Stamina, CatchesUpWithTheClock)
{
    const struct {
        int away, gift, count;
        float showTime;
    } cases[] = {{100, 0, 90, 20},   {150, 0, 91, 270},        {1000, 0, 93, 200}, {2820, 0, 100, 120.7f},
                 {-500, 0, 90, 120}, {5000, 200, 290, 120.7f}, {100, 5, 95, 20}};
    DataManager::LoadOver = true;
    for (const auto &each : cases) {
        const EnergysManager &stamina = begin();
        ItemsManager::Instances().AddItems(AllItems::体力, each.gift);
        TimeDataManager::setNowTime(morning.addSeconds(each.away));
        EXPECT_EQ(stamina.GetEnergys(), each.count) << each.away;
        EXPECT_EQ(stamina.ShowTime, each.showTime) << each.away;
    }
}

TEST_F(Stamina, GrowsOnlyWhileTheClockIsTrusted)
{
    DataManager::LoadOver = true;
    EnergysManager &stamina = begin();
    TimeDataManager::isServerTime = false;
    Loop::frame(130);
    EXPECT_EQ(stamina.GetEnergys(), 90);
    TimeDataManager::isServerTime = true;
    Loop::frame(130);
    EXPECT_EQ(stamina.GetEnergys(), 91);

    stamina.ShowTime = 10;
    stamina.SaveEnergysInfo();
    Loop::pause(true);
    Loop::frame(60); // minimised, and the server goes on telling the time
    TimeDataManager::setNowTime(TimeDataManager::NowTime());
    Loop::frame(555);
    Loop::pause(false);
    EXPECT_EQ(stamina.GetEnergys(), 94);
    EXPECT_NEAR(stamina.ShowTime, 295, 0.01);

    bool refused = false;
    stamina.UseEnergys(
        95, [] { ADD_FAILURE(); }, [&] { refused = true; });
    EXPECT_TRUE(refused);
}

TEST_F(Stamina, VipLevelsRiseOneByOneAndRaiseItsMaximum)
{
    int rises = 0;
    VipTowerSys::OnVipUpgradeEvent.listen([&] { ++rises; });
    VipTowerSys::OnPaySuccess(VipTowerSys::GetVipInfo(2).totalMoney);
    EXPECT_EQ(rises, 2);

    VipTowerSys::OnPaySuccess(INT32_MAX);
    EXPECT_EQ(rises, 12);
    EXPECT_TRUE(VipTowerSys::GetVipBouns().autoFight && VipTowerSys::GetVipBouns().sweeping);
    EXPECT_GT(EnergysManager::GetMaxEnergys(), 100);
    EXPECT_FALSE(VipTowerSys::VipUpgrade(1));
}
