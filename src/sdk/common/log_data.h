#pragma once
#include <optional>

enum class LPayReason { 购买物品 = 1, 升级物品 = 4 };

// Why money or goods are spent: travels with every purchase and every consumption to the logs.
struct LogData {
    int pageName = -1; // the window from which it came
    int type = 0;      // an LPayReason
    int forItemId = 0;
    int itemCount = 0;

    // Without a page of its own it gets the topmost one.
    static LogData Get(int type, int forItemId, int count, int pageName);
    static bool IsNullOrEmpty(const std::optional<LogData> &data); // tells the log what is wrong with it
};
