#include "engine/core/log.h"
#include "engine/store/places.h"
#include "sdk/ads/ad_helper.h"
#include "sdk/ads/l_ads_api.h"
#include "sdk/ads/load_events.h"
#include "sdk/ads/loader.h"
#include "sdk/bridge/java_class.h"
#include <cstdlib>
#include <nlohmann/json.hpp>

// A device that knows every ad network, or no unit would be read to its end.
struct AnyNetwork final : JavaSide {
    AnyNetwork()
    {
        char folder[] = "/tmp/lantern-islesXXXXXX";
        Places::useDataFolder(mkdtemp(folder));
        JavaClass::connect(this);
    }
    bool hasClass(const std::string &) const override { return true; }
    JavaValue call(const std::string &, const std::string &, JavaArguments) override { return true; }
};

// The text is tried as the configuration, and as the device's news of a unit.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t *data, size_t size)
{
    static AnyNetwork device;
    const Log::Capture quiet([](Log::Level, std::string_view) {});
    const std::string text(reinterpret_cast<const char *>(data), size);
    PushDataManager::mAdMap.clear();
    DataHelper::getMap().clear();
    AdHelper::ParseADConfig(ParseToJson(text));
    for (const auto &[pool, units] : PushDataManager::mAdMap) {
        for (const AdUnit &unit : Loader_ECPM(pool).getNextLoadItems())
            textOf(IPlat::ToJson(pool, *unit));
        LAdsAPI::getDisplayPosInfo(pool);
        LAdsAPI::checkCanShowEnter(pool, 1);
    }
    EventData::parse(text).configured();
    return 0;
}
