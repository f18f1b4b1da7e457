/*
 * Small trials that are started by hand and mostly write their outcome to the log.
 * OnGotServerItemReward goes further: it turns a server's reply into goods, adds them to what the
 * player has and shows them in a window.
 */
#include "app/dev/m_test.h"
#include "data/save/profile.h"
#include "economy/vip/vip_tower_sys.h"
#include "engine/store/preferences.h"
#include "engine/text/delimited.h"
#include "framework/core/state.h"
#include "inventory/grants/gains.h"
#include "inventory/grants/grants.h"
#include "sdk/common/lenient_json.h"
#include <nlohmann/json.hpp>

COMPONENT(MTest)

void MTest::firstFrame()
{
    data = {100, {99, 98}};
    for (const Data2 &each : {data, newData})
        MDebug::LogError(each.c, each.data.a, each.data.b);
    MDebug::LogError(data1.a, data1.b);
}

void MTest::OnGotServerItemReward(std::string serverData)
{
    if (!HubState::AllowTestButton)
        return;
    MDebug::Log("获取到服务器的奖励信息:" + serverData);
    PlayerDataManager &profile = PlayerDataManager::Instance();
    const Json reply = ParseToJson(serverData);
    std::vector<GoodsInfo> got;
    for (const Json &entry : optArray(reply, "data")) {
        const auto parts = split(textOf(entry), "_");
        // An entry such as "1_205_3" becomes 3 pieces of goods 205. A leading "3" adds no goods
        // but sets the current level to the highest scene; other entries with fewer than three
        // parts are passed over.
        if (parts[0] == "3")
            profile.setCurrentMaxLevel(profile.Player.MaxScene);
        else if (parts.size() >= 3)
            got.emplace_back(toInt(parts[1]).value_or(-1), toInt(parts[2]).value_or(0), 1);
    }
    Grants::AddAllData(got);
    GainedGoods::SetGetWindowUI(got);
}

void MTest::vipInfo()
{
    for (const VipInfo &level : VipTowerSys::VipList())
        MDebug::Log(level.vipId, level.vipName, level.totalMoney, level.describNew);
}

void MTest::testminijson()
{
    const tes blank;
    MDebug::Log(preferences().getString("name"), blank.a, blank.b, blank.c);
}

void MTest::test33()
{
    HeroAttribute first, second;
    first.ActPoints = 100;
    second.ActPoints = 80;
    MDebug::Log(first.ActPoints, second.ActPoints);
}

void MTest::TestClass()
{
    auto a = std::make_shared<AT>(99);
    // Both b and c hold the first object. Giving a new one to a does not move them, so the log
    // says false.
    const auto c = a, b = c;
    a = std::make_shared<AT>();
    MDebug::Log(b == a);
}

void MTest::destroy()
{
    // The name can still be read on the next line because destroy() takes effect only at the
    // frame's end.
    h->destroy();
    MDebug::Log(h->name());
}
