// Part of every checked program; ASAN_OPTIONS overrules it. Undefined behaviour runs into an illegal
// instruction, which is to be told with its stack like any other fault.
extern "C" const char *__asan_default_options()
{
    return "handle_sigill=1";
}
