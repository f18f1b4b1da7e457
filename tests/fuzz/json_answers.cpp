#include "features/events/activity_system.h"
#include "sdk/common/base_result.h"
#include "sdk/overseas/sdk_callback.h"
#include <nlohmann/json.hpp>

// An answer of a service: whatever it is, it can be read, and reads the same once it was written back.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t *data, size_t size)
{
    const std::string text(reinterpret_cast<const char *>(data), size);
    const Json answer = ParseToJson(text);
    BaseResult().ParseFromJson(answer);
    for (const auto &[key, value] : answer.items()) {
        optInt(answer, key, 0);
        optLong(answer, key, 0);
        optFloat(answer, key, 0);
        optJson(answer, key);
        readRewards(optArray(answer, key));
    }
    ActivitySystem::AnalyActivityJson(text);
    if (answer.is_object() && textOf(ParseToJson(textOf(answer))) != textOf(answer))
        __builtin_trap();
    return 0;
}
