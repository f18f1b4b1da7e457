#include "ui/daily/task_row.h"
#include "ui/kit/kit.h"

COMPONENT(TaskRow)

float partOfSteps(const std::vector<int> &goals, int value)
{
    float steps = 0;
    for (int from = 0; const int goal : goals) {
        steps += clamp(float(value - from) / float(std::max(goal - from, 1)), 0, 1);
        from = goal;
    }
    return goals.empty() ? 0 : steps / float(goals.size());
}

void TaskRow::show(const std::string &name, const std::string &about, const daily::Goods &goods)
{
    heading->set(name);
    note->set(about);
    note->object().setActive(!about.empty());
    rewards->showGoods(goods);
}

void TaskRow::showState(daily::Goal goal, bool isReached, bool isClaimed, bool hasWay)
{
    object().get<Image>()->setSprite(isReached && !isClaimed ? "accent" : "plate");
    bar->object().setActive(!isClaimed && goal.target > 0);
    bar->show(std::min(goal.current, goal.target), goal.target);
    claim->show(isReached, isClaimed);
    claim->object().setActive(isReached || isClaimed || hasWay);
    status->object().setActive(!isReached && !isClaimed && !hasWay);
}

void showNextStep(CellList &tasks)
{
    for (int i = 0; i < tasks.count(); ++i)
        setMeans(*tasks.cell<TaskRow>(i).claim->Go, GoldButton::Best);
}

void showNextStep(CellList &tasks, Object &collectAll)
{
    showNextStep(tasks);
    int paying = 0;
    for (int i = 0; i < tasks.count(); ++i)
        paying += tasks.cell<TaskRow>(i).claim->Collect->isActive();
    collectAll.setActive(paying > 1);
    setMeans(collectAll, GoldButton::Free);
}
