// libcurl, loaded with the first request: it brings forty further libraries along, and the player would wait
// for them before the first frame.
#pragma once
#include <curl/curl.h>

// The functions that the game uses, each with the type that the library declares.
class LateCurl {
    static void *find(const char *name);

public:
#define FUNCTION(name) decltype(&curl_##name) const name = decltype(&curl_##name)(find("curl_" #name));
    FUNCTION(easy_init)
    FUNCTION(easy_cleanup)
    FUNCTION(easy_setopt)
    FUNCTION(easy_getinfo)
    FUNCTION(easy_escape)
    FUNCTION(easy_strerror)
    FUNCTION(free)
    FUNCTION(multi_init)
    FUNCTION(multi_setopt)
    FUNCTION(multi_add_handle)
    FUNCTION(multi_remove_handle)
    FUNCTION(multi_perform)
    FUNCTION(multi_info_read)
#undef FUNCTION
};

const LateCurl &curl(); // throws when the library is not there
