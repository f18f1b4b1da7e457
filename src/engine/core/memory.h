#pragma once

// The system hands out memory a page at a time, when it is first written, and that takes longer than all else
// in the opening of a window. Call this where the player waits anyway: it leaves the heap with room that is
// ready.
void keepMemoryReady();
