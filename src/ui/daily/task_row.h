#pragma once
#include "engine/core/component.h"
#include "features/daily/common/rewards.h"
#include "ui/kit/fwd.h"

// How far `value` has come on a bar where goals stand in even steps, however far apart they are.
float partOfSteps(const std::vector<int> &goals, int value);
float partOfSteps(const auto &rows, auto goal, int value)
{
    std::vector<int> goals;
    for (const auto &row : rows)
        goals.push_back(std::invoke(goal, row));
    return partOfSteps(goals, value);
}

// A task with its progress, its rewards, and the button that leads to it or claims them.
class TaskRow final : public Component {
public:
    Ref<Text> heading, note, status;
    Ref<ProgressBar> bar;
    Ref<Image> Sign;
    Ref<CellList> rewards;
    Ref<TaskClaim> claim;
    FIELDS(heading, note, status, bar, Sign, rewards, claim)

    void show(const std::string &name, const std::string &about, const daily::Goods &goods);
    // Without a way there, an open task only says that it is open.
    void showState(daily::Goal goal, bool isReached, bool isClaimed, bool hasWay = true);
};

// In a list of tasks one that pays has the gold button, or else one that can be done.
void showNextStep(CellList &tasks);
void showNextStep(CellList &tasks, Object &collectAll); // which comes first where several pay
