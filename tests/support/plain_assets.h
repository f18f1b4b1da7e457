#pragma once

#include "engine/core/resources.h"
#include "support/game_tables.h"
#include "support/lay_over.h"

#include <gtest/gtest.h>

// The game's assets, and plain actors and scenes over them.
inline const std::string &plainAssets()
{
    static const std::string folder = [] {
        const std::string both = testing::TempDir() + "assets";
        layOver("tests/combat/assets", "assets", both);
        return both;
    }();
    return folder;
}

// For what the tests of a file all load from there. Returns what the log says about it.
inline std::string readPlainAssets(const std::vector<std::string> &templates)
{
    const Log::Capture log;
    const std::string before = std::exchange(Resources::folder, plainAssets());
    for (const std::string &name : templates)
        Resources::keep(name);
    Resources::folder = before;
    return log.text;
}
