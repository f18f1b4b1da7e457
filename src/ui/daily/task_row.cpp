#include "ui/daily/task_row.h"
#include "ui/kit/kit.h"

COMPONENT(TaskRow)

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
