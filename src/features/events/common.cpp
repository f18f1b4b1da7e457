/*
 * Helpers that events share: periods told by the server, lists of numbers in text, and the
 * granting of goods. A Period keeps the text it was read from beside its dates, and reward is
 * grant plus the window that shows the goods.
 */
#include "features/events/common.h"
#include "data/clock/time_data_manager.h"
#include "engine/text/delimited.h"
#include "features/daily/medal/medal_data_manager.h"
#include "framework/core/m_debug.h"
#include "inventory/grants/gains.h"
#include "inventory/grants/grants.h"
#include "inventory/items_manager.h"
#include "sdk/common/server_params.h"

namespace events {

Period Period::parse(const std::string &text)
{
    const auto ends = split(text, "/");
    const DateTime begin = dateOf(ends[0]), end = dateOf(ends.size() > 1 ? ends[1] : "");
    // The text is kept even when the dates are refused, so GetServerParam knows it again and does
    // not parse it twice.
    return begin.isSet() && begin < end ? Period{text, begin, end} : Period{text, {}, {}};
}

void Period::GetServerParam(const std::string &name)
{
    const std::string told = LBaseData::GetServerParamS(name, "");
    if (told.empty() || told == TimeString)
        return;
    MDebug::Log(told);
    *this = parse(told);
}

bool Period::holdsNow() const
{
    return TimeDataManager::IsInTimeInterval(now(), BeginTime, EndTime);
}

DateTime now()
{
    return TimeDataManager::NowTime();
}

DateTime dateOf(const std::string &text)
{
    return DateTime::parse(text).value_or(DateTime());
}

std::vector<int> numbersOf(const std::string &text, const char *separator)
{
    std::vector<int> numbers;
    // An empty text gives an empty list. A piece that is no number keeps its place: "3,x,5" gives
    // 3, 0, 5.
    if (!text.empty())
        for (const std::string &piece : split(text, separator))
            numbers.push_back(toInt(piece).value_or(0));
    return numbers;
}

void grant(const Goods &goods, OUTPUTTYPE source)
{
    for (const GoodsInfo &each : goods)
        Grants::AddAllData(each.Type, each.Num, source);
    // Once, after all goods are in.
    MedalDataManager::runRewardActions();
}

void reward(const Goods &goods, OUTPUTTYPE source)
{
    grant(goods, source);
    GainedGoods::SetGetWindowUI(goods);
}

int held(int item)
{
    return ItemsManager::Instances().GetItems(item);
}

}
