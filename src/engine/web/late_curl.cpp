/*
 * Opens libcurl on the first call of curl() and looks up its functions by name, throwing when one
 * cannot be found.
 */
#include "engine/web/late_curl.h"
#include <dlfcn.h>
#include <stdexcept>

void *LateCurl::find(const char *name)
{
    static void *const library = dlopen("libcurl.so.4", RTLD_NOW | RTLD_LOCAL);
    void *const found = library ? dlsym(library, name) : nullptr;
    if (!found)
        throw std::runtime_error(std::string("no web requests without libcurl's ") + name);
    return found;
}

const LateCurl &curl()
{
    static const LateCurl loaded;
    return loaded;
}
