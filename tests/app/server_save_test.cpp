#include "app/wiring/server_save.h"
#include "data/save/save_data_manager.h"
#include "support/publisher.h"
#include <gtest/gtest.h>

TEST(ServerSave, whatWasSentIsNotRecordedAgain)
{
    Publisher publisher;
    const auto send = [&](const char *device) {
        publisher.android.script(device);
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
    EXPECT_NE(publisher.android.servers.readArchive({std::string("5001")}).find("normal"), std::string::npos);
}
