#pragma once
#include <string>

// Enciphers texts with a key that is drawn on first use and lies in the app's private folder, readable by its
// user alone. Both throw a runtime_error when the key can't be had or does not fit.
namespace WYKilnPlugin::KeyStore {
std::string seal(const std::string &clear); // gives Base64
std::string unseal(const std::string &sealed);
} // namespace WYKilnPlugin::KeyStore
