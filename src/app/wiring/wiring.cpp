#include "app/wiring/wiring.h"
#include "data/clock/time_data_manager.h"

static std::multimap<WiredFeature, Wiring::Action> &wiredFeatures()
{
    static std::multimap<WiredFeature, Wiring::Action> all;
    return all;
}

Wiring::Wiring(WiredFeature feature, Action wire)
{
    wiredFeatures().emplace(feature, wire);
}

static void AddInvoke()
{
    for (const auto &[place, reset] : Wiring::everyDay)
        TimeDataManager::ClearData.add(reset);
}

static void AddWeekClear()
{
    for (const auto &[place, reset] : Wiring::everyWeek)
        TimeDataManager::ClearDataEveryWeek.add(reset);
}

void Wiring::wireAll()
{
    for (const auto &[feature, wire] : wiredFeatures())
        wire();
    AddInvoke();
    AddWeekClear();
}
