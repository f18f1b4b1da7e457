#pragma once
#include "engine/build_settings.h"
#include <string>

struct GoogleSymble {
    static inline bool isGoogle = BuildSettings::isForOverseasStore; // the build for the overseas store
};

struct Ipv6Util {
    enum ADDRESSFAM { IPv4, IPv6 };
    struct Address {
        std::string ip;
        ADDRESSFAM family = IPv4;
    };
    // The host's first address, or the host itself when it has none. Waits for the name service.
    static Address GetIPAddress(const std::string &host);
    static bool IsIPAddress(const std::string &text); // spare: four dotted numbers, anywhere in it
};
