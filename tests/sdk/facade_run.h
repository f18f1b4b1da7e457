#pragma once
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/core/resources.h"
#include "engine/core/scene.h"
#include "engine/core/time.h"
#include "engine/device/device.h"
#include "engine/store/places.h"
#include "engine/store/preferences.h"
#include "sdk/common/platform.h"
#include "sdk/common/voza_inf.h"
#include "sdk/domestic/l_qorvane.h"
#include "sdk/overseas/charge_config.h"
#include "sdk/pay/l_payment.h"
#include "sdk/pay/voza_manager.h"
#include "stand_in/device/android.h"
#include <gtest/gtest.h>

// A run of the game's SDK on a device, with an empty preference store.
class FacadeRun : public testing::Test {
protected:
    // The game's side writes down what it is told.
    struct Game final : VOZAInf {
        std::string heard;

        void ShowAlertTip(const std::string &tip) override { heard += "tip " + tip + ";"; }
        std::string getPackageData() override { return "2_5_1,"; }
        bool ChangeItemCount(int id, int count, bool) override
        {
            heard += "item " + std::to_string(id) + " " + std::to_string(count) + ";";
            return true;
        }
        void UpgradeItem(int id, int levels, bool) override
        {
            heard += "upgrade " + std::to_string(id) + " " + std::to_string(levels) + ";";
        }
        int GetGameLevel(bool) override { return 10; }
        void OpenLevel(int count, LOpenLevelType type) override
        {
            heard += "open " + std::to_string(count) + " " + std::to_string(int(type)) + ";";
        }
        void OnConfirmBuyCurrenty(int, int, int, float, std::function<void(bool)>) override {}
        void OnGotServerItemReward(const std::string &) override { heard += "reward;"; }
    };

    explicit FacadeRun(int appId = 100100, Device::Platform platform = Device::Android)
    {
        Device::platform = platform;
        chooseSdkPlatformAnew();
        preferences().clear();
        Clock::set(1'700'000'000); // from here on it keeps time with the frames
        Resources::folder = "tests/sdk/assets";
        Object &sdk = Object::make(SdkHost::ObjectName);
        sdk.setActive(false);
        sdk.add<VOZAManager>();
        sdk.add<KLDPayConfig>().RVPayItems = {{3, false, "gems", "gems_3", "", 6, 0},
                                              {4, false, "gold", "gold_4", "", 30, 0},
                                              {9, true, "month", "month_9", "", 10, 0}};
        sdk.add<LPayment>();
        sdk.add<LJavaInterface>();
        facade = sdk.add<LQorvane>();
        facade->appId = appId;
        facade->RegisterSDKInf(game);
        sdk.setActive(true);
        frames(3);
        said();
        calls();
    }
    ~FacadeRun() override
    {
        for (Object *top : {&Scene::top(), &Scene::keptTop()})
            while (top->childCount())
                top->child(0)->destroyNow();
        Loop::frame(0);
        Device::online = true;
        Device::platform = Device::Android;
        Resources::folder = "assets";
    }

    static void frames(int count)
    {
        for (int i = 0; i < count; ++i)
            Loop::frame(0.1f);
    }
    std::string said() { return std::exchange(game->heard, {}); }
    std::string calls()
    {
        std::string all;
        for (const std::string &call : std::exchange(android.calls, {}))
            all += call + "\n";
        return all;
    }

    Log::Capture log;
    stand_in::Android android{Places::privateFolder() + "/servers.json"};
    std::shared_ptr<Game> game = std::make_shared<Game>();
    Ref<LQorvane> facade;
};
