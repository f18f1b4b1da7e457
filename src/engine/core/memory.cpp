#include "engine/core/memory.h"
#include <malloc.h>
#include <memory>

void keepMemoryReady()
{
    constexpr int Room = 24 << 20, Page = 4096;
    // Pictures come from the heap too, and what is freed stays. A checking allocator has no such settings.
    if (!mallopt(M_MMAP_THRESHOLD, Room + Page) || !mallopt(M_TRIM_THRESHOLD, 3 * Room))
        return;
    const auto room = std::make_unique_for_overwrite<char[]>(Room);
    for (int at = 0; at < Room; at += Page)
        static_cast<volatile char &>(room[at]) = 0;
}
