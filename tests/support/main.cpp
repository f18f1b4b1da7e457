#include "engine/store/places.h"
#include "engine/store/preferences.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <sys/wait.h>
#include <unistd.h>

// Runs each of several tests in a process of its own, so that none sees what another one left.
class OwnProcesses : public testing::EmptyTestEventListener {
public:
    explicit OwnProcesses(std::string program) : program(std::move(program)) {}

private:
    void OnTestProgramStart(const testing::UnitTest &tests) override
    {
        if (tests.test_to_run_count() < 2)
            return;
        std::string failed;
        for (int i = 0; i < tests.total_test_suite_count(); ++i) {
            const testing::TestSuite &suite = *tests.GetTestSuite(i);
            for (int k = 0; k < suite.total_test_count(); ++k) {
                const std::string name = std::string(suite.name()) + '.' + suite.GetTestInfo(k)->name();
                if (suite.GetTestInfo(k)->should_run() && !passes(name))
                    failed += "    " + name + '\n';
            }
        }
        std::printf("\n%d tests, %s\n%s", tests.test_to_run_count(),
                    failed.empty() ? "all passed" : "of which failed:", failed.c_str());
        std::fflush(stdout);
        std::filesystem::remove_all(testing::TempDir());
        _exit(!failed.empty());
    }
    bool passes(const std::string &test) const
    {
        std::fflush(nullptr);
        const pid_t process = fork();
        if (process == 0) {
            execl("/proc/self/exe", program.c_str(), ("--gtest_filter=" + test).c_str(), nullptr);
            _exit(1);
        }
        int result = 1;
        waitpid(process, &result, 0);
        return result == 0;
    }

    const std::string program;
};

// Every test keeps its saves and other files in a folder of its own, since many run at once.
int main(int count, char **arguments)
{
    testing::InitGoogleTest(&count, arguments);
    testing::UnitTest::GetInstance()->listeners().Append(new OwnProcesses(arguments[0]));
    char folder[] = "/tmp/game-testXXXXXX";
    if (!mkdtemp(folder))
        return 1;
    setenv("TEST_TMPDIR", folder, 1); // testing::TempDir()
    Places::useDataFolder(folder + std::string("/saves"));
    const int result = RUN_ALL_TESTS();
    preferences().flush(); // waits for all files
    std::filesystem::remove_all(folder);
    return result;
}
