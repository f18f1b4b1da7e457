#pragma once
#include <cstddef>

// The system hands out memory a page at a time, when it is first written, and that takes longer than all else
// in the opening of a window. Call this where the player waits anyway: it leaves the heap with room that is
// ready.
void keepMemoryReady();
// Large pages come hundreds of small ones at a time. For memory that is about to be written as a whole; some
// systems have none.
void useLargePages(void *memory, size_t bytes);
