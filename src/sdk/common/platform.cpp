#include "sdk/common/platform.h"
#include "engine/device/device.h"
#include "sdk/common/sdk_host.h"
#include <optional>

static std::optional<SdkPlatform> chosen;

SdkPlatform sdkPlatform()
{
    if (!chosen) {
        const SdkHost *host = SdkHost::current();
        chosen = Device::isEditor()           ? SdkPlatform::Editor
                 : host && host->isDomestic() ? SdkPlatform::Domestic
                                              : SdkPlatform::Overseas;
    }
    return *chosen;
}

void chooseSdkPlatformAnew()
{
    chosen.reset();
}
