// Part of every checked program.
#include <atomic>
#include <cerrno>
#include <cstddef>
#include <cstdint>
#include <iterator>
#include <sanitizer/asan_interface.h>
#include <sys/mman.h>

// The tests have it. A leak is only told of with the function that asked for the memory; noting that takes
// a few thousand pages, and nobody searches elsewhere.
extern "C" [[gnu::weak]] const bool searchesForLeaks;

// ASAN_OPTIONS overrules these. Undefined behaviour runs into an illegal instruction, which is to be told
// with its stack like any other fault. The search for leaks would misread the thread-local storage of a
// library that was loaded late, as libcurl is, and crash. Noting who allocated and freed each piece of memory
// would cost a sixth of a test's time: see docs/testing.md. Stacks of local variables that outlast their
// function are made by code that is compiled for them, which ours is not.
#define OPTIONS                                                                                              \
    "handle_sigill=1:intercept_tls_get_addr=0:quarantine_size_mb=64:detect_stack_use_after_return=0"
extern "C" const char *__asan_default_options()
{
    return &searchesForLeaks ? OPTIONS ":malloc_context_size=2" : OPTIONS ":malloc_context_size=1";
}

// What was freed is kept for a while, to find who still uses it. So a run takes fresh memory all the time,
// and a page that faults by itself costs twice as much as one that was asked for together with others. The
// allocator maps 64 KB at a time for pieces of one size: we ask for them when the first piece in them is
// handed out, and for the shadow of the next ones, which tells what is valid there. Large pieces have pages
// of their own.
static constexpr uintptr_t chunk = 64 << 10, largePiece = 120 << 10, hugePiece = 16 << 20;
static std::atomic<uintptr_t> readyUpTo[64]; // by the size of pieces

static void askFor(uintptr_t from, uintptr_t to)
{
    constexpr uintptr_t page = 4 << 10;
    from &= ~(page - 1);
    madvise(reinterpret_cast<void *>(from), to - from, MADV_POPULATE_WRITE);
}

static void askForChunks(uintptr_t from, uintptr_t to)
{
    size_t scale = 0, offset = 0;
    __asan_get_shadow_mapping(&scale, &offset);
    askFor(from, to);
    askFor((from >> scale) + offset, ((to + chunk) >> scale) + offset);
}

extern "C" void __sanitizer_malloc_hook(const volatile void *piece, size_t size)
{
    constexpr int sizeBits = 36; // of an address: for which size of pieces
    const uintptr_t from = uintptr_t(piece), to = from + size;
    std::atomic<uintptr_t> &ready = readyUpTo[(from >> sizeBits) % std::size(readyUpTo)];
    const int before = errno;
    if (size >= largePiece) {
        if (size < hugePiece) // others are seldom filled
            askFor(from, to);
    } else if (to > ready.load(std::memory_order_relaxed)) {
        const uintptr_t end = (to + chunk - 1) & ~(chunk - 1);
        ready.store(end, std::memory_order_relaxed);
        askForChunks(from & ~(chunk - 1), end);
    }
    errno = before;
}
extern "C" void __sanitizer_free_hook(const volatile void *) {}
