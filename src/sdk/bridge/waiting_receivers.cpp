#include "sdk/bridge/waiting_receivers.h"
#include "engine/core/object.h"

void keepWaiting(Object &receiver)
{
    constexpr size_t plenty = 64; // far more than are ever answered late
    static std::vector<Ref<Object>> waiting;
    std::erase(waiting, nullptr);
    waiting.emplace_back(receiver);
    if (waiting.size() > plenty)
        waiting.front()->destroyNow();
}
