#pragma once

#include "engine/store/files.h"
#include "engine/store/preferences.h"

#include <gtest/gtest.h>

#include <cstdio>
#include <functional>
#include <sys/wait.h>
#include <unistd.h>

// Plays a part of a scenario as a run of its own: a process that starts as fresh as this one is, on the data
// that the runs before it kept. So the test itself must leave the game alone and do everything in such parts.
inline void inNewRun(const std::function<void()> &part)
{
    std::fflush(nullptr);
    const pid_t run = fork();
    if (run == 0) {
        try {
            part();
        } catch (const std::exception &error) { // or this process would go on with the tests of its parent
            ADD_FAILURE() << error.what();
        }
        finishSaving();
        std::fflush(nullptr);
        _exit(testing::Test::HasFailure());
    }
    int result = 0;
    waitpid(run, &result, 0);
    EXPECT_EQ(result, 0) << "a run failed; see above";
}
