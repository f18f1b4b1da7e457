#include "engine/core/memory.h"
#include <cstdint>
#include <malloc.h>
#include <memory>
#include <sys/mman.h>

static constexpr size_t Page = 4096;

void useLargePages(void *memory, size_t bytes)
{
    constexpr size_t LargePage = 2 << 20;
    const size_t before = -reinterpret_cast<uintptr_t>(memory) & (Page - 1);
    if (bytes >= LargePage)
        madvise(static_cast<char *>(memory) + before, bytes - before, MADV_HUGEPAGE);
}

void keepMemoryReady()
{
    constexpr size_t Room = (32 << 20) - Page;
    // Pictures come from the heap too, and what is freed stays. A checking allocator has no such settings.
    if (!mallopt(M_MMAP_THRESHOLD, Room + Page) || !mallopt(M_TRIM_THRESHOLD, 3 * Room))
        return;
    const auto room = std::make_unique_for_overwrite<char[]>(Room);
    useLargePages(room.get(), Room);
    for (size_t at = 0; at < Room; at += Page)
        static_cast<volatile char &>(room[at]) = 0;
}
