#pragma once
#include "inventory/output_type.h"
#include "sdk/common/log_data.h"

// Tells the publisher where the goods that matter come from, where they go, and how fights end.
struct LogManager {
    static void SendOutputGoods(OUTPUTTYPE type, int itemId, int outputNum);
    static void SendConsumeLog(int itemId, int forItemId, LPayReason reason, int num, int afterLevel);
    // The fight cost `revieveCount` of the item `itemsCosts`; `result` is 1 for a win.
    static void SendPlayLog(int itemsCosts, int revieveCount, int result, int gameLevel);
};
