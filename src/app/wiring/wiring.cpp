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
    for (const auto &[place, begin] : Wiring::everyDay)
        TimeDataManager::ClearData.add(begin);
}

void Wiring::wireAll()
{
    for (const auto &[feature, wire] : wiredFeatures())
        wire();
    AddInvoke();
}
