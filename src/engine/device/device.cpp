/*
 * Asks the system for the host name and a device identifier, each worked out once per run and then
 * kept, and hands web addresses to SDL.
 */
#include "engine/device/device.h"
#include "engine/text/encodings.h"
#include <SDL2/SDL_misc.h>
#include <fstream>
#include <openssl/evp.h>
#include <unistd.h>

const std::string &Device::name()
{
    static const std::string name = [] {
        // All zeros, and gethostname gets one byte less, so a name that is cut short still ends in
        // zero.
        char host[64] = "";
        gethostname(host, sizeof host - 1);
        return std::string(host);
    }();
    return name;
}

const std::string &Device::identifier()
{
    static const std::string identifier = [] {
        // The system's own identifier is nobody's business: only its digest leaves this function.
        std::string machine;
        std::getline(std::ifstream("/etc/machine-id"), machine);
        machine += "/game/" + name();
        unsigned char digest[EVP_MAX_MD_SIZE];
        EVP_Digest(machine.data(), machine.size(), digest, nullptr, EVP_sha256(), nullptr);
        // The first 16 of the digest's 32 bytes.
        return toHex({reinterpret_cast<const char *>(digest), 16});
    }();
    return identifier;
}

void Device::openWebPage(const std::string &address)
{
    SDL_OpenURL(address.c_str());
}
