#include "app/server_save.h"
#include "data/save/save_data_manager.h"
#include "engine/core/loop.h"
#include "engine/core/scene.h"
#include "engine/store/places.h"
#include "sdk/bridge/android_stand_in/android.h"
#include "sdk/domestic/l_qorvane.h"
#include <gtest/gtest.h>

TEST(ServerSave, WhatWasSentIsNotRecordedAgain)
{
    Android android(Places::dataFolder() + "/servers.json");
    Object &host = Object::make(SdkHost::ObjectName);
    host.setActive(false);
    host.add<LQorvane>().appId = 100100;
    host.setActive(true);
    Loop::frame(0.1f);
    const auto send = [&](const char *device) {
        android.script(device);
        SaveDataManager::SaveData("5001", device);
        ServerSaveManager::RecordSeverData(ServerSaveManager::SendDataCache);
        for (int frame = 0; frame < 3; ++frame)
            Loop::frame(0.1f);
    };
    send("refuse gameArchiveT");
    EXPECT_FALSE(ServerSaveManager::isSend);
    EXPECT_TRUE(ServerSaveManager::SendDataCache.contains("5001"));
    send("normal gameArchiveT");
    EXPECT_TRUE(ServerSaveManager::SendDataCache.empty());
    SaveDataManager::SaveData("5001", "later");
    EXPECT_TRUE(ServerSaveManager::SendDataCache.empty());
    EXPECT_EQ(SaveDataManager::GetGameArchiveDic("5001"), "later");
    EXPECT_NE(android.servers.readArchive({std::string("5001")}).find("normal"), std::string::npos);
}
