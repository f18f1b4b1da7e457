// Stands in for libcurl, and loads it with the first request: it brings forty further libraries along, and
// the player would wait for them before the first frame.
#define CURL_DISABLE_TYPECHECK
#include <cstdarg>
#include <curl/curl.h>
#include <dlfcn.h>
#include <stdexcept>

#undef curl_easy_setopt
#undef curl_easy_getinfo

template<class Function> static Function *find(Function &, const char *name)
{
    static void *const library = dlopen("libcurl.so.4", RTLD_NOW | RTLD_LOCAL);
    void *const found = library ? dlsym(library, name) : nullptr;
    if (!found)
        throw std::runtime_error(std::string("no web requests without libcurl: ") + dlerror());
    return reinterpret_cast<Function *>(found);
}
#define REAL(function) find(function, #function)

// Numbers and pointers are handed on alike: both fill one register.
static void *onlyArgument(va_list &arguments)
{
    void *const argument = va_arg(arguments, void *);
    va_end(arguments);
    return argument;
}

extern "C" {

CURL *curl_easy_init()
{
    return REAL(curl_easy_init)();
}

void curl_easy_cleanup(CURL *handle)
{
    REAL(curl_easy_cleanup)(handle);
}

CURLcode curl_easy_setopt(CURL *handle, CURLoption option, ...)
{
    va_list arguments;
    va_start(arguments, option);
    return REAL(curl_easy_setopt)(handle, option, onlyArgument(arguments));
}

CURLcode curl_easy_getinfo(CURL *handle, CURLINFO info, ...)
{
    va_list arguments;
    va_start(arguments, info);
    return REAL(curl_easy_getinfo)(handle, info, onlyArgument(arguments));
}

char *curl_easy_escape(CURL *handle, const char *text, int length)
{
    return REAL(curl_easy_escape)(handle, text, length);
}

const char *curl_easy_strerror(CURLcode code)
{
    return REAL(curl_easy_strerror)(code);
}

void curl_free(void *memory)
{
    REAL(curl_free)(memory);
}

CURLM *curl_multi_init()
{
    return REAL(curl_multi_init)();
}

CURLMcode curl_multi_add_handle(CURLM *all, CURL *handle)
{
    return REAL(curl_multi_add_handle)(all, handle);
}

CURLMcode curl_multi_remove_handle(CURLM *all, CURL *handle)
{
    return REAL(curl_multi_remove_handle)(all, handle);
}

CURLMcode curl_multi_perform(CURLM *all, int *running)
{
    return REAL(curl_multi_perform)(all, running);
}

CURLMsg *curl_multi_info_read(CURLM *all, int *left)
{
    return REAL(curl_multi_info_read)(all, left);
}
}
