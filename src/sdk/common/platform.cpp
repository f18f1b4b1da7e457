/*
 * Picks the platform and remembers it once a facade could be asked.
 */
#include "sdk/common/platform.h"
#include "engine/device/device.h"
#include "sdk/common/sdk_host.h"
#include <optional>

static std::optional<SdkPlatform> chosen;

SdkPlatform sdkPlatform()
{
    if (chosen)
        return *chosen;
    if (Device::isEditor())
        return SdkPlatform::Editor;
    const SdkHost *host = SdkHost::current();
    if (!host) // nothing is decided before the facade is there
        return SdkPlatform::Overseas;
    // Only this answer is stored; the one given without a facade is worked out anew next time.
    chosen = host->Is100100() ? SdkPlatform::Domestic : SdkPlatform::Overseas;
    return *chosen;
}

void chooseSdkPlatformAnew()
{
    chosen.reset();
}
