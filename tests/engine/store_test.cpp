#include "engine/core/log.h"
#include "engine/store/files.h"
#include "engine/store/places.h"
#include "engine/store/preferences.h"

#include <gtest/gtest.h>

#include <csignal>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <random>
#include <sys/wait.h>
#include <unistd.h>

class Store : public testing::Test {
protected:
    Store()
    {
        char name[] = "/tmp/storeXXXXXX";
        folder = mkdtemp(name);
        file = folder + "/preferences.xml";
    }
    ~Store() override { std::filesystem::remove_all(folder); }

    std::string folder, file;
};

TEST_F(Store, keepsTypedEntries)
{
    {
        Preferences store(file);
        store.setInt("level", 7);
        store.setFloat("volume", 0.1f);
        store.setString("名 <%25>", "a&b \"小\"\n");
        store.setInt("gone", 1);
        store.erase("gone");
        EXPECT_TRUE(store.flush());
        store.setInt("level", 8); // never saved
    }
    const Preferences store(file);
    EXPECT_EQ(store.getInt("level"), 7);
    EXPECT_EQ(store.getFloat("volume"), 0.1f);
    EXPECT_EQ(store.getString("名 <%25>"), "a&b \"小\"\n");
    EXPECT_EQ(store.getInt("名 <%25>", 5), 0) << "a text asked as a number";
    EXPECT_EQ(store.getInt("gone", 5), 5);
}

TEST_F(Store, savesOfOneFrameGoTogether)
{
    Preferences store(file);
    store.setInt("gold", 0);
    store.save();
    store.setInt("sword", 1);
    EXPECT_EQ(readFile(file), std::nullopt);
    store.endFrame();
    EXPECT_EQ(Preferences(file).getInt("sword"), 1);
}

TEST_F(Store, damagedFileIsPutAsideAndTheOlderOneRead)
{
    Preferences store(file);
    for (int level : {1, 2}) {
        store.setInt("level", level);
        store.flush();
    }
    std::filesystem::resize_file(file, std::filesystem::file_size(file) - 5);
    const std::string damaged = *readFile(file);

    Log::Capture log;
    EXPECT_EQ(Preferences(file).getInt("level"), 1);
    EXPECT_NE(log.text.find("preferences.xml is damaged"), std::string::npos) << log.text;
    EXPECT_EQ(readFile(file + ".damaged"), damaged);
}

TEST_F(Store, failedWriteIsNotReportedAsDone)
{
    Log::Capture log;
    EXPECT_FALSE(replaceFile(folder + "/missing/file", "x"));
    EXPECT_TRUE(replaceFile(file, "x"));
}

// A process that saves numbers without end, and tells which of them are durable.
class Saver {
public:
    explicit Saver(std::string file) : file(std::move(file)) {}

    void start()
    {
        int ends[2];
        ASSERT_EQ(pipe(ends), 0);
        process = fork();
        if (process == 0)
            saveUntilKilled(ends[1]);
        close(ends[1]);
        told = ends[0];
        ASSERT_EQ(read(told, &durable, sizeof durable), sizeof durable); // the first save is through
    }

    void killAndCheck()
    {
        kill(process, SIGKILL);
        waitpid(process, nullptr, 0);
        while (read(told, &durable, sizeof durable) == sizeof durable) {
        }
        close(told);

        Log::Capture log;
        const Preferences store(file);
        const int found = store.getInt("last");
        ASSERT_EQ(log.text, "");
        ASSERT_EQ(store.getInt("first"), found);
        ASSERT_TRUE(found == durable || found == durable + 1) << found << " after " << durable;
        durable = found;
    }

private:
    [[noreturn]] void saveUntilKilled(int tell)
    {
        Preferences store(file);
        for (int number = durable + 1;; ++number) {
            store.setInt("first", number);
            store.setString("filling", std::string(size_t(number % 50) * 500, 'x'));
            store.setInt("last", number);
            if (!store.flush() || write(tell, &number, sizeof number) != sizeof number)
                _exit(1);
        }
    }

    std::string file;
    int durable = 0;
    pid_t process = 0;
    int told = -1;
};

// A thousand kills in all; in eight tests, which run side by side.
class KilledStore : public Store, public testing::WithParamInterface<unsigned> {};

TEST_P(KilledStore, isTheOldOrTheNewSave)
{
    Saver saver(file);
    std::minstd_rand random(GetParam());
    for (int kills = 0; kills < 125 && !HasFatalFailure(); ++kills) {
        saver.start();
        usleep(random() % 4000);
        saver.killAndCheck();
    }
}
INSTANTIATE_TEST_SUITE_P(Eight, KilledStore, testing::Range(1u, 9u));

TEST(Places, oneGameAtATimeUsesADataFolder)
{
    EXPECT_EXIT(Places::useDataFolder(Places::dataFolder()), testing::ExitedWithCode(1), "already running");
}
