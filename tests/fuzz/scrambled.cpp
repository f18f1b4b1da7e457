#include "sdk/common/scrambler.h"

// Any text can be unscrambled, and every scrambled one comes back as it was.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t *data, size_t size)
{
    const std::string text(reinterpret_cast<const char *>(data), size);
    LMD5Code::Decode(text);
    if (LMD5Code::Decode(LMD5Code::Encode(text)) != text)
        __builtin_trap();
    return 0;
}
