#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/draw/parallel.h"
#include "engine/store/files.h"
#include "engine/store/log_file.h"
#include "engine/store/places.h"
#include "engine/store/preferences.h"

#include <gtest/gtest.h>

#include <csignal>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <random>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

class Store : public testing::Test {
protected:
    Store()
    {
        folder = testing::TempDir() + "storeXXXXXX";
        mkdtemp(folder.data());
        file = folder + "/preferences.xml";
    }
    ~Store() override { std::filesystem::remove_all(folder); }

    void saveLevels(int last) const
    {
        Preferences store(file);
        for (int level = 1; level <= last; ++level) {
            store.setInt("level", level);
            store.flush();
        }
    }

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

TEST_F(Store, everyFlippedBitAndEveryCutIsNoticed)
{
    saveLevels(3);
    const std::string whole = *readFile(file);
    const Log::Capture quiet;
    const auto expectOlderSave = [&](const std::string &damaged) {
        std::ofstream(file) << damaged;
        const Preferences store(file);
        EXPECT_TRUE(store.isFallback()) << damaged;
        EXPECT_EQ(store.getInt("level"), 2) << damaged;
        EXPECT_EQ(readFile(file + ".damaged"), damaged);
        std::filesystem::remove(file + ".damaged");
    };
    for (size_t at = 0; at < whole.size(); ++at) {
        expectOlderSave(whole.substr(0, at));
        for (int bit = 0; bit < 8; ++bit) {
            std::string flipped = whole;
            flipped[at] ^= char(1 << bit);
            expectOlderSave(flipped);
        }
    }
}

TEST_F(Store, theNewestWholeVersionIsRead)
{
    std::vector<std::string> saves = {"<map><int name='level' value='9'/></map>"}; // without a seal
    for (int level = 1; level <= 3; ++level) {
        Preferences store(file);
        store.setInt("level", level);
        store.flush();
        saves.push_back(*readFile(file));
    }
    struct Case {
        std::string own, older, fresh;
        int level;
        bool isTold;
    };
    const Case cases[] = {
        {saves[2], saves[1], saves[3], 3, false}, // killed before the fresh one took its place
        {saves[3], saves[1], saves[2], 3, false}, // killed while it did
        {saves[3], "<", "<", 3, false},
        {"<", saves[1], saves[2], 2, true},
        {"<", "<", saves[1], 1, true},
        {"<", "<", "<", 0, true},
        {saves[0], saves[3], saves[2], 9, false},
    };
    const Log::Capture quiet;
    for (const auto &[own, older, fresh, level, isTold] : cases) {
        std::ofstream(file) << own;
        std::ofstream(file + ".old") << older;
        std::ofstream(file + ".new") << fresh;
        Preferences store(file);
        EXPECT_EQ(store.getInt("level"), level);
        EXPECT_EQ(store.isFallback(), isTold) << level;
        store.setInt("level", 10);
        store.flush();
        EXPECT_EQ(Preferences(file).getInt("level"), 10) << "the save after " << level;
    }
}

TEST_F(Store, whatNeverEndsIsDamaged)
{
    const Log::Capture quiet;
    for (const char *endless : {"/dev/zero", "pipe"}) {
        saveLevels(3);
        std::filesystem::remove(file);
        mkfifo((folder + "/pipe").c_str(), 0600);
        std::filesystem::create_symlink(endless, file);
        EXPECT_EQ(Preferences(file).getInt("level"), 2) << endless;
    }
}

TEST_F(Store, unreadableIsNotAbsent)
{
    saveLevels(3);
    const auto older = readFile(file + ".old"), fresh = readFile(file + ".new");
    std::filesystem::rename(file, folder + "/away");
    std::filesystem::create_directory(file); // opens, and fails to read

    const Log::Capture quiet;
    Preferences store(file);
    EXPECT_NE(store.readingTrouble(), "");
    EXPECT_FALSE(store.flush());
    store.endFrame();
    EXPECT_EQ(readFile(file + ".old"), older);
    EXPECT_EQ(readFile(file + ".new"), fresh);

    std::filesystem::remove(file);
    std::filesystem::rename(folder + "/away", file);
    store.reload();
    EXPECT_EQ(store.readingTrouble(), "");
    EXPECT_EQ(store.getInt("level"), 3);
}

// A folder from elsewhere may hold links and pipes.
TEST_F(Store, nothingOutsideTheFolderIsWrittenTo)
{
    const std::string letter = folder + "/letter", log = Places::dataFolder() + "/log.txt";
    std::ofstream(letter) << "Dear Ann";
    std::filesystem::create_hard_link(letter, file + ".new");
    std::filesystem::remove(log);
    std::filesystem::create_symlink(letter, log);
    EXPECT_TRUE(replaceFile(file, "x"));
    {
        const LogFile open;
        Log::warning("y");
    }
    EXPECT_EQ(readFile(letter), "Dear Ann");
    EXPECT_EQ(readFile(log), "warning: y\n");

    std::filesystem::remove(file + ".new");
    mkfifo((file + ".new").c_str(), 0600);
    EXPECT_TRUE(replaceFile(file, "z"));

    std::filesystem::create_symlink(folder, Places::dataFolder() + "/files");
    EXPECT_FALSE(std::filesystem::is_symlink(Places::privateFolder()));
}

TEST_F(Store, refusedSaveIsTriedAgain)
{
    const Log::Capture quiet;
    Preferences store(file);
    const auto refuse = [&](int level) {
        std::filesystem::create_directory(file + ".new");
        store.setInt("level", level);
        store.save();
        store.endFrame();
        EXPECT_FALSE(finishWriting());
        EXPECT_NE(writingTrouble(), "");
        std::filesystem::remove(file + ".new");
    };
    refuse(1);
    Loop::frame(5);
    EXPECT_EQ(Preferences(file).getInt("level"), 1);
    EXPECT_EQ(writingTrouble(), "");

    refuse(2);
    EXPECT_TRUE(finishWriting()) << "at the end of the run";
    EXPECT_EQ(Preferences(file).getInt("level"), 2);
}

TEST_F(Store, refusedChangeIsTakenBack)
{
    saveLevels(1);
    const Log::Capture quiet;
    Preferences store(file);
    std::filesystem::create_directory(file + ".new");
    EXPECT_FALSE(store.changeAsWhole([&] { store.setInt("level", 50); }));
    EXPECT_EQ(store.getInt("level"), 1);
    std::filesystem::remove(file + ".new");
    store.endFrame();
    EXPECT_EQ(Preferences(file).getInt("level"), 1);
}

TEST_F(Store, failedWriteIsNotReportedAsDone)
{
    Log::Capture log;
    EXPECT_FALSE(replaceFile(folder + "/missing/file", "x"));
    EXPECT_TRUE(replaceFile(file, "x"));
}

TEST_F(Store, writesAndDrawsWhenNoThreadIsGranted)
{
    pthread_attr_t usual, impossible;
    ASSERT_EQ(pthread_getattr_default_np(&usual), 0);
    pthread_attr_init(&impossible);
    pthread_attr_setstacksize(&impossible, size_t(1) << 50);
    ASSERT_EQ(pthread_setattr_default_np(&impossible), 0);
    replaceFileSoon(file, "x");
    int drawn = 0;
    inParallel(10, 10'000'000, [&](size_t) { ++drawn; });
    pthread_setattr_default_np(&usual);
    EXPECT_EQ(readFile(file), "x");
    EXPECT_EQ(drawn, 10);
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

// A thousand kills in all.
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

TEST(Places, aFolderThatCannotBeMadeIsNamed)
{
    EXPECT_EXIT(Places::useDataFolder("/dev/null/saves"), testing::ExitedWithCode(1),
                "cannot make .*/dev/null/saves");
}

TEST(LogFile, tellsOfTheLastMomentsBeforeACrash)
{
    const auto crash = [] {
        const LogFile log;
        Log::warning("last words");
        std::abort();
    };
    EXPECT_EXIT(crash(), testing::KilledBySignal(SIGABRT), "");
    LogFile(); // the next run
    const std::string log = readFile(Places::dataFolder() + "/log.txt.old").value_or("");
    EXPECT_TRUE(log.starts_with("warning: last words\nerror: the game crashed")) << log;
}
