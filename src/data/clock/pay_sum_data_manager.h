#pragma once
#include "framework/core/single_mono.h"

// What the player had paid in all when an activity began, so that it counts only what came after.
class PaySumDataManager final : public SingleMono<PaySumDataManager> {
public:
    static constexpr const char *PAY_RECORD = "ActivityPayRecords";

    // The activity begins with the first question.
    static int getPaySum(const std::string &activity);
    static void RecordPay(const std::string &activity, int pay, int oldpay);
    static void ReadData();
    static void SaveData();
    static void ClearData(); // of the save: this run goes on with what it knows

    void created() override { ReadData(); }
};
