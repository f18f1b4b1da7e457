#include "app/wiring/wiring.h"
#include "data/clock/time_data_manager.h"

static std::multimap<Feature, Wiring::Action> &wiredFeatures()
{
    static std::multimap<Feature, Wiring::Action> all;
    return all;
}

Wiring::Wiring(Feature feature, Action wire)
{
    wiredFeatures().emplace(feature, wire);
}

void Wiring::wireAll()
{
    for (const auto &[feature, wire] : wiredFeatures())
        wire();
    for (const auto &[place, reset] : everyDay)
        TimeDataManager::ClearData.add(reset);
    for (const auto &[place, reset] : everyWeek)
        TimeDataManager::ClearDataEveryWeek.add(reset);
}
