#include "engine/core/memory.h"
#include <cstdlib>
#include <malloc.h>
#include <sys/mman.h>
#include <unistd.h>

void keepMemoryReady()
{
    constexpr size_t Room = 24 << 20;
    // Pictures come from the heap too, and what is freed stays there. A checking allocator has no such
    // settings.
    if (!mallopt(M_MMAP_THRESHOLD, Room + (1 << 20)) || !mallopt(M_TRIM_THRESHOLD, 2 * Room))
        return;
    void *room = std::aligned_alloc(size_t(getpagesize()), Room);
    if (room)
        madvise(room, Room, MADV_POPULATE_WRITE);
    std::free(room);
}
