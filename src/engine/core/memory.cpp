#include "engine/core/memory.h"
#include <cstdint>
#include <malloc.h>
#include <memory>
#include <sys/mman.h>

void keepMemoryReady()
{
    constexpr int Page = 4096, Room = (32 << 20) - Page;
    // Pictures come from the heap too, and what is freed stays. A checking allocator has no such settings.
    if (!mallopt(M_MMAP_THRESHOLD, Room + Page) || !mallopt(M_TRIM_THRESHOLD, 3 * Room))
        return;
    const auto room = std::make_unique_for_overwrite<char[]>(Room);
    // Large pages come hundreds of small ones at a time. Some systems have none.
    char *const firstPage = room.get() + (-reinterpret_cast<uintptr_t>(room.get()) & (Page - 1));
    madvise(firstPage, Room - Page, MADV_HUGEPAGE);
    for (int at = 0; at < Room; at += Page)
        static_cast<volatile char &>(room[at]) = 0;
}
