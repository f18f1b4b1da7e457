#include "data/save/get_all_archive.h"
#include "data/save/save_data_manager.h"
#include "data/spare/ios_archive_manager.h"
#include "data/tables/load_datas.h"
#include "engine/store/files.h"
#include "engine/store/places.h"
#include "framework/core/state.h"
#include "support/publisher.h"
#include <gtest/gtest.h>

TEST(Copies, anAccountBringsItsArchive)
{
    Publisher publisher;
    publisher.android.servers.saveArchive({std::string(R"({"1":"Ann","2":"team","5099":"hero"})")});
    LoginState::isUserLoad = true;
    std::string heard;
    const auto ask = [&] {
        GetAllArchive::DownLoadArchive([&] { heard += "there "; }, [&] { heard += "none "; });
        for (int frame = 0; frame < 3; ++frame)
            Loop::frame(0.1f);
    };
    ask();
    EXPECT_EQ(SaveDataManager::GetGameArchiveDic("1"), "Ann");
    EXPECT_EQ(SaveDataManager::GetGameArchiveDic("5099"), "hero");
    EXPECT_FALSE(SaveDataManager::HasGameArchiveKey("2")); // what rivals see of the player
    publisher.android.script("answer getgameArchiveT {\"status\":1}");
    ask();
    EXPECT_EQ(heard, "there none ");
}

TEST(Copies, saveFilesGoIntoOneAndComeBack)
{
    const std::string folder = Places::privateFolder() + "/";
    LoadDatas::folder = Places::dataFolder();
    replaceFile(Places::dataFolder() + "/Shipped.bin", "{}");
    for (const auto &[name, content] : {std::pair{"Bag", R"({"a":1})"}, {"Damaged", "{"}, {"Shipped", "{}"}})
        replaceFile(folder + name + ".bin", content);
    IOSArchiveManager::ReadAllBin();
    EXPECT_EQ(readFile(IOSArchiveManager::GetIosArchivePath()), R"({"Bag":{"a":1}})");

    replaceFile(folder + "Bag.bin", "{}");
    IOSArchiveManager::WriteAllBin();
    EXPECT_EQ(readFile(folder + "Bag.bin"), R"({"a":1})");
    EXPECT_EQ(readFile(folder + "Damaged.bin"), "{");

    replaceFile(IOSArchiveManager::GetIosArchivePath(), R"({"../Bag":[],"/tmp/Bag":[]})");
    IOSArchiveManager::WriteAllBin();
    EXPECT_FALSE(readFile(Places::dataFolder() + "/Bag.bin"));
}
