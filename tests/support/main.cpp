#include "engine/store/places.h"
#include "engine/store/preferences.h"
#include "support/read_ahead.h"

#include <gtest/gtest.h>

#include <cstdio>
#include <filesystem>
#include <sys/wait.h>
#include <unistd.h>

// Only checked builds have these. The search for leaks marks what it finds in use, and each test's process
// would copy all that it shares with the one it was forked off. So it leaves out what was there before the
// tests.
extern "C" {
[[gnu::weak]] void __lsan_disable();
[[gnu::weak]] void __lsan_enable();
[[gnu::weak]] void __lsan_do_leak_check();
[[gnu::weak]] int __lsan_do_recoverable_leak_check();
extern const bool searchesForLeaks; // see check_options.cpp
}
const bool searchesForLeaks = true;

[[gnu::constructor(101)]] static void beginWithoutSearchForLeaks() // before the first global object
{
    if (__lsan_disable)
        __lsan_disable();
}

// Runs each test in a process and a data folder of its own, so that none sees what another one left. Several
// are forked off, since a program takes longer to start than most of its tests.
class OwnProcesses : public testing::EmptyTestEventListener {
public:
    explicit OwnProcesses(std::string file) : file(std::move(file)) {}

private:
    void OnTestProgramStart(const testing::UnitTest &tests) override
    {
        folder = std::filesystem::temp_directory_path() / "game-testXXXXXX";
        if (!mkdtemp(folder.data()))
            throw std::runtime_error("no place for the test's files");
        setenv("TEST_TMPDIR", folder.c_str(), 1); // testing::TempDir()
        if (tests.test_to_run_count() > 1) {
            const bool passed = passAll(tests);
            std::filesystem::remove_all(folder);
            _exit(passed ? 0 : 1);
        }
        if (__lsan_enable)
            __lsan_enable();
        Places::useDataFolder(folder + "/saves");
    }

    void OnTestProgramEnd(const testing::UnitTest &) override
    {
        preferences().flush(); // waits for all files
        std::filesystem::remove_all(folder);
    }

    bool passAll(const testing::UnitTest &tests) const
    {
        for (const auto &[user, read] : readAhead())
            if (!file.empty() && user.ends_with(file))
                read();
        if (__lsan_do_recoverable_leak_check)
            __lsan_do_recoverable_leak_check(); // touches what each of them will have to look through
        int passed = 0, failed = 0;
        for (int i = 0; i < tests.total_test_suite_count(); ++i) {
            const testing::TestSuite &suite = *tests.GetTestSuite(i);
            for (int k = 0; k < suite.total_test_count(); ++k) {
                const testing::TestInfo &test = *suite.GetTestInfo(k);
                if (!test.should_run() || !std::string_view(test.file()).ends_with(file))
                    continue;
                const bool isFirst = passed + failed == 0;
                ++(passes(std::string(suite.name()) + '.' + test.name(), isFirst) ? passed : failed);
            }
        }
        std::printf("%d tests passed, %d failed\n", passed, failed);
        std::fflush(stdout);
        return passed > 0 && failed == 0;
    }

    // What a test prints is of interest when it fails. To tear everything down would copy it, too: one test
    // does it for all.
    static bool passes(const std::string &test, bool tearsDown)
    {
        std::fflush(nullptr);
        const std::unique_ptr<std::FILE, int (*)(std::FILE *)> said(std::tmpfile(), std::fclose);
        const pid_t process = fork();
        if (process == 0) {
            dup2(fileno(said.get()), STDOUT_FILENO);
            dup2(fileno(said.get()), STDERR_FILENO);
            GTEST_FLAG_SET(filter, test);
            const int failed = RUN_ALL_TESTS();
            if (tearsDown)
                std::exit(failed);
            std::fflush(nullptr);
            // A thread that is only just starting holds memory that seems to be lost. What is lost stays so.
            if (__lsan_do_recoverable_leak_check && __lsan_do_recoverable_leak_check()) {
                usleep(200'000);
                __lsan_do_leak_check(); // ends the process
            }
            _exit(failed);
        }
        int result = 1;
        waitpid(process, &result, 0);
        std::printf("%s %s\n", result == 0 ? "passed" : "FAILED", test.c_str());
        std::rewind(said.get());
        for (int c; result != 0 && (c = std::getc(said.get())) != EOF;)
            std::putchar(c);
        return result == 0;
    }

    const std::string file; // whose tests are wanted
    std::string folder;
};

// With the path of a file below `tests`, only its tests are run.
int main(int count, char **arguments)
{
    testing::InitGoogleTest(&count, arguments);
    const std::string file = count > 1 ? std::string("tests/") + arguments[1] : "";
    testing::UnitTest::GetInstance()->listeners().Append(new OwnProcesses(file));
    return RUN_ALL_TESTS();
}
