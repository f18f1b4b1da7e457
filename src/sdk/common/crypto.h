#pragma once
#include <string>
#include <string_view>

struct VOZAInterfaceUtils {
    static std::string GenerateChecksum(std::string_view text); // SHA-256, in lower-case hex
    static std::string getRndString(int length);                // of a to z and 0 to 9
};

// RSA with PKCS #1 v1.5 padding, block by block. Keys are XML: <RSAKeyValue><Modulus>...</Modulus>..., each
// number in Base64. A key or text that is of no use throws a std::runtime_error.
struct RSAUtils {
    static std::string RsaEncrypt(const std::string &publicKey, std::string_view text); // gives Base64
    static std::string RsaDecrypt(const std::string &privateKey, const std::string &base64);
};
