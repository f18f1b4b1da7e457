#include "features/hometown/home_save_data.h"

// Whatever was read is written as a sound save.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t *data, size_t size)
{
    const std::string written =
        HomeDataToString::StringToData({reinterpret_cast<const char *>(data), size}).ToString();
    bool isSound = false;
    if (HomeDataToString::StringToData(written, &isSound).ToString() != written || !isSound)
        __builtin_trap();
    return 0;
}
