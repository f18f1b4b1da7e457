// A damaged template may leave gaps, but never harm.
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/core/object.h"
#include "engine/core/template_reader.h"

extern "C" int LLVMFuzzerTestOneInput(const unsigned char *bytes, size_t size)
{
    const Log::Capture quiet([](Log::Level, std::string_view) {});
    if (Object *pattern = readTemplate("fuzz", std::string(reinterpret_cast<const char *>(bytes), size))) {
        // The copy goes first, while its pattern still exists. A refused template gives null and
        // skips both.
        pattern->copy().destroyNow();
        pattern->destroyNow();
    }
    // One frame runs even after a refusal, so that work left over for the loop is done within this
    // input.
    Loop::frame(1.f / 60);
    return 0;
}
