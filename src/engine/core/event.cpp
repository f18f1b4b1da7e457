#include "engine/core/event.h"
#include "engine/core/log.h"

void reportFailedListener(const std::exception &error)
{
    Log::error(std::string("a listener failed: ") + error.what());
}
