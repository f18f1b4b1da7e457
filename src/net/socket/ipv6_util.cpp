#include "net/socket/ipv6_util.h"
#include "engine/core/log.h"

#include <netdb.h>

Ipv6Util::Address Ipv6Util::GetIPAddress(const std::string &host)
{
    addrinfo *found = nullptr;
    char ip[NI_MAXHOST];
    int error = getaddrinfo(host.c_str(), nullptr, nullptr, &found);
    const std::unique_ptr<addrinfo, void (*)(addrinfo *)> owner(found, freeaddrinfo);
    if (!error)
        error = getnameinfo(found->ai_addr, found->ai_addrlen, ip, sizeof ip, nullptr, 0, NI_NUMERICHOST);
    if (error) {
        Log::info(std::string("GetIPAddress error: ") + gai_strerror(error));
        return {host};
    }
    const Address first{ip, found->ai_family == AF_INET6 ? IPv6 : IPv4};
    Log::info(std::string("==========>>>>>>>>>> ") + (first.family == IPv6 ? "Get ipv6" : "Use ipv4") +
              " ipAddress: " + first.ip);
    return first;
}

bool Ipv6Util::IsIPAddress(const std::string &text)
{
    int numbers = 0; // in a row, with a dot behind each
    std::string word;
    for (const char letter : text + ' ') {
        if (std::isalnum(uint8_t(letter)) || letter == '_') {
            word += letter;
            continue;
        }
        const bool isNumber =
            !word.empty() && word.size() <= 3 && word.find_first_not_of("0123456789") == word.npos;
        if (isNumber && numbers == 3)
            return true;
        numbers = isNumber && letter == '.' ? numbers + 1 : 0;
        word.clear();
    }
    return false;
}
