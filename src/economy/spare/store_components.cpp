/*
 * Numbers a scene's charge ids for one store, and passes a device's answer about a reward on to
 * whoever set OnResult.
 */
#include "economy/spare/store_components.h"
#include "framework/core/m_debug.h"
#include "sdk/common/lenient_json.h"

COMPONENT(ChargeIDToIOS)
COMPONENT(GetAward)

void ChargeIDToIOS::shown()
{
    // The map is static, so numbers from an earlier showing have to go first.
    toIOSChargeID.clear();
    for (size_t i = 0; i < chargedID.size(); ++i)
        toIOSChargeID[chargedID[i]] = int(i) + 1;
}

void GetAward::onDoCheckResult(std::string data)
{
    MDebug::Log("onDoCheckResult:" + data, "OnResult:", bool(OnResult));
    if (!OnResult)
        return;
    MDebug::Log("obj:" + data);
    const bool isDue = statusOf(data) == 1;
    MDebug::Log(isDue ? "true" : "false");
    OnResult(isDue);
}
