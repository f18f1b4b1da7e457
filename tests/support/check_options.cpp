// Part of every checked program; ASAN_OPTIONS overrules it. Undefined behaviour runs into an illegal
// instruction, which is to be told with its stack like any other fault. The search for leaks would misread
// the thread-local storage of a library that was loaded late, as libcurl is, and crash. What was freed is
// kept for a while, to find who still uses it: the usual 256 MB would cost each test a third of its time.
// Noting who allocated and freed each piece of memory would cost a sixth: see docs/testing.md.
extern "C" const char *__asan_default_options()
{
    return "handle_sigill=1:intercept_tls_get_addr=0:quarantine_size_mb=32:malloc_context_size=1";
}
