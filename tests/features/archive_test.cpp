/*
 * Drives cloud uploads and downloads against a scripted Android device. A test names the device's
 * reply with script(), starts the transfer, runs frames until the reply is in, then checks the
 * page, the counters and the saved entries. CloudArchive and SaveDataManager are static and keep
 * their state between the cases of one test, so the cases must run in the order written.
 */
#include "data/save/profile.h"
#include "data/save/save_data_manager.h"
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/store/places.h"
#include "features/archive/cloud_archive.h"
#include "stand_in/device/android.h"
#include <gmock/gmock.h>

namespace {

struct Archive : testing::Test {
    stand_in::Android android{Places::dataFolder() + "/servers.json"};

    static void answered()
    {
        for (int frame = 0; frame < 10; ++frame)
            Loop::frame(0.1f);
    }
};

} // namespace

TEST_F(Archive, aFailedUploadCostsNothing)
{
    PlayerDataManager::Instance().Player.vipLevel = 3;
    struct Case {
        const char *device;
        CloudArchive::Page page;
        int left;
        const char *logged = "";
    };
    // The cases share one count: the first upload leaves 2, both failures leave it at 2, and the
    // last brings it to 1.
    for (const Case &each :
         {Case{"normal upload", CloudArchive::Uploaded, 2},
          {"refuse upload", CloudArchive::UploadFailed, 2, "archive: upload failed: status 0 msg refused"},
          {"answer upload", CloudArchive::UploadFailed, 2, "archive: upload failed: no answer"},
          {"normal upload", CloudArchive::Uploaded, 1}}) {
        const Log::Capture log;
        android.script(each.device);
        CloudArchive::upload();
        EXPECT_TRUE(CloudArchive::isWaiting);
        answered();
        EXPECT_EQ(CloudArchive::page, each.page) << each.device;
        EXPECT_EQ(CloudArchive::remainUploadCount(), each.left) << each.device;
        EXPECT_THAT(log.text, testing::HasSubstr(each.logged));
    }
    CloudArchive::ClearData();
    EXPECT_EQ(CloudArchive::remainUploadCount(), 3);
    // Nothing has been uploaded since ClearData, so the 0 comes from vipLevel alone.
    PlayerDataManager::Instance().Player.vipLevel = 13;
    EXPECT_EQ(CloudArchive::remainUploadCount(), 0);
}

TEST_F(Archive, aDownloadEndsTheRunsOwnSave)
{
    struct Case {
        const char *device, *failure;
    };
    for (const Case &each : {Case{"normal getStatus", "-3"}, // nothing was stored yet
                             {"answer getStatus {\"status\":1,\"data\":{}}", "-404"},
                             {"answer getStatus", "-404"}}) {
        android.script(each.device);
        CloudArchive::download();
        // returnUpdate is set as soon as the download starts, and a failure must clear it again.
        EXPECT_TRUE(CloudArchive::returnUpdate);
        answered();
        EXPECT_EQ(CloudArchive::page, CloudArchive::DownloadFailed);
        EXPECT_EQ(CloudArchive::failure, each.failure) << each.device;
        EXPECT_FALSE(CloudArchive::returnUpdate);
    }
    android.script("normal getStatus");
    SaveDataManager::SaveData("5001", "old");
    CloudArchive::upload();
    answered();
    SaveDataManager::SaveData("5001", "new");
    CloudArchive::download();
    // The body saves once more after the frame that ends the wait, so a write after the restore
    // must be refused as well, or "newer" would replace "old".
    while (CloudArchive::isWaiting) { // the copy is there before the publisher has noted it
        Loop::frame(0.1f);
        SaveDataManager::SaveData("5001", "newer");
    }
    EXPECT_EQ(CloudArchive::page, CloudArchive::Downloaded);
    EXPECT_EQ(SaveDataManager::GetGameArchiveDic("5001"), "old");
}
