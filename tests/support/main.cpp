#include "engine/store/places.h"
#include "engine/store/preferences.h"
#include "support/read_ahead.h"

#include <gtest/gtest.h>

#include <cstdio>
#include <filesystem>
#include <sys/wait.h>
#include <unistd.h>

// Runs each test in a process and a data folder of its own, so that none sees what another one left. Several
// are forked off, since a program takes longer to start than most of its tests.
class OwnProcesses : public testing::EmptyTestEventListener {
public:
    explicit OwnProcesses(std::string file) : file(std::move(file)) {}

private:
    void OnTestProgramStart(const testing::UnitTest &tests) override
    {
        if (tests.test_to_run_count() > 1)
            _exit(passAll(tests) ? 0 : 1);
        folder = std::filesystem::temp_directory_path() / "game-testXXXXXX";
        if (!mkdtemp(folder.data()))
            throw std::runtime_error("no place for the test's files");
        setenv("TEST_TMPDIR", folder.c_str(), 1); // testing::TempDir()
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
        int passed = 0, failed = 0;
        for (int i = 0; i < tests.total_test_suite_count(); ++i) {
            const testing::TestSuite &suite = *tests.GetTestSuite(i);
            for (int k = 0; k < suite.total_test_count(); ++k) {
                const testing::TestInfo &test = *suite.GetTestInfo(k);
                if (test.should_run() && std::string_view(test.file()).ends_with(file))
                    ++(passes(std::string(suite.name()) + '.' + test.name()) ? passed : failed);
            }
        }
        std::printf("%d tests passed, %d failed\n", passed, failed);
        std::fflush(stdout);
        return passed > 0 && failed == 0;
    }

    // What a test prints is of interest when it fails.
    static bool passes(const std::string &test)
    {
        std::fflush(nullptr);
        const std::unique_ptr<std::FILE, int (*)(std::FILE *)> said(std::tmpfile(), std::fclose);
        const pid_t process = fork();
        if (process == 0) {
            dup2(fileno(said.get()), STDOUT_FILENO);
            dup2(fileno(said.get()), STDERR_FILENO);
            GTEST_FLAG_SET(filter, test);
            std::exit(RUN_ALL_TESTS());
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
