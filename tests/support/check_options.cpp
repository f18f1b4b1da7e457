// Part of every checked program.
#include <atomic>
#include <cerrno>
#include <cstddef>
#include <cstdint>
#include <sys/mman.h>

// ASAN_OPTIONS overrules these. Undefined behaviour runs into an illegal instruction, which is to be told with
// its stack like any other fault. The search for leaks would misread the thread-local storage of a library that
// was loaded late, as libcurl is, and crash. Noting who allocated and freed each piece of memory would cost a
// sixth of a test's time: see docs/testing.md. Stacks of local variables that outlast their function are made
// by code that is compiled for them, which ours is not.
extern "C" const char *__asan_default_options()
{
    return "handle_sigill=1:intercept_tls_get_addr=0:malloc_context_size=1:quarantine_size_mb=64"
           ":detect_stack_use_after_return=0";
}

// What was freed is kept for a while, to find who still uses it. So a run takes fresh memory all the time, and a
// page fault for each 4 KB of it would be dear. The allocator maps 64 KB at a time for pieces of one size: these
// pages are asked for together, when the first piece in them is handed out.
extern "C" void __sanitizer_malloc_hook(const volatile void *piece, size_t)
{
    constexpr int chunkBits = 16, sizeBits = 36; // of an address: which chunk, and for which size of pieces
    static std::atomic<uintptr_t> newest[64];
    const uintptr_t chunk = uintptr_t(piece) >> chunkBits;
    std::atomic<uintptr_t> &known = newest[(uintptr_t(piece) >> sizeBits) % std::size(newest)];
    if (chunk <= known.load(std::memory_order_relaxed))
        return;
    known.store(chunk, std::memory_order_relaxed);
    const int before = errno;
    madvise(reinterpret_cast<void *>(chunk << chunkBits), size_t(1) << chunkBits, MADV_POPULATE_WRITE);
    errno = before;
}
extern "C" void __sanitizer_free_hook(const volatile void *) {}
