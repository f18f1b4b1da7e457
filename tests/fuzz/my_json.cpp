#include "net/json/simple_my_json.h"
#include <nlohmann/json.hpp>

using namespace WYKilnPlugin;

// Both forms are read or refused.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t *data, size_t size)
{
    const std::string_view bytes(reinterpret_cast<const char *>(data), size);
    try {
        SimpleMyJsonBinary::Write(SimpleMyJson::Parse(bytes).value_or(Json()));
    } catch (const std::runtime_error &) {
    }
    try {
        SimpleMyJson::ConvertToString(SimpleMyJsonBinary::Read(bytes));
    } catch (const std::runtime_error &) {
    }
    return 0;
}
