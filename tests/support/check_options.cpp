// Part of every checked program; ASAN_OPTIONS overrules it. Undefined behaviour runs into an illegal
// instruction, which is to be told with its stack like any other fault. The search for leaks would misread
// the thread-local storage of a library that was loaded late, as libcurl is, and crash.
extern "C" const char *__asan_default_options()
{
    return "handle_sigill=1:intercept_tls_get_addr=0";
}
