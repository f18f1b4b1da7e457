#pragma once
#include "engine/text/dates.h"
#include <map>
#include <memory>
#include <vector>

struct MedalReward;

// The player's season of the medal pass.
struct MedalRecord {
    enum Received { Nothing, Free, Both };
    static constexpr int topLevel = 50;

    int playerMedalLevel = 0, playerMedalExp = 0; // the experience within the level
    bool normalAdvance = false, superAdvance = false;
    int hadReceivedExp = 0;         // from this week's tasks
    int MedalActivityTypeIndex = 0; // 0: none is chosen
    DateTime MedalStartTime;
    std::map<int, int> receivedProgress; // by the id of the reward's row
    std::map<int, int> reachedTimes;     // this week, by the id of the task
    int MedalActivityPhaseIndex = 0;

    bool medalAdvanced() const { return normalAdvance || superAdvance; }
    DateTime MedalEndTime() const { return MedalStartTime.date().addDays(70); } // its last day
    std::vector<std::shared_ptr<const MedalReward>> medalRewardList() const;    // of its type, by level
    int received(int rowId) const { return valueOf(receivedProgress, rowId); }
    int takeExp(); // all that has led to its level
    int timesDone(int taskId) const { return valueOf(reachedTimes, taskId); }

    std::string FormatMedalData() const; // empty while there is nothing to keep
    static std::optional<MedalRecord> AnalysisMedalSaveString(const std::string &text);

private:
    static int valueOf(const std::map<int, int> &values, int id)
    {
        return values.contains(id) ? values.at(id) : 0;
    }
    void ParseReceivedProgress(const std::string &text);
    void ParseTaskProgress(const std::string &text);
};
