/*
 * Makes SHA-256 checksums and random strings, and encrypts and decrypts with RSA through OpenSSL.
 * For RSA each call builds its key anew from XML in readKey, sets up a context for one direction
 * and lets inBlocks run that step over the input piece by piece. Failures go through check, which
 * throws; the OpenSSL objects sit in owning pointers, so they are released on that path too.
 */
#include "sdk/common/crypto.h"
#include "engine/text/encodings.h"
#include <memory>
#include <openssl/core_names.h>
#include <openssl/evp.h>
#include <openssl/param_build.h>
#include <openssl/rsa.h>
#include <pugixml.hpp>
#include <random>
#include <stdexcept>

std::string VOZAInterfaceUtils::GenerateChecksum(std::string_view text)
{
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    EVP_Digest(text.data(), text.size(), digest, &size, EVP_sha256(), nullptr);
    // The digest is 32 raw bytes, which become 64 characters.
    return toHex({reinterpret_cast<const char *>(digest), size});
}

std::string VOZAInterfaceUtils::getRndString(int length)
{
    constexpr std::string_view letters = "abcdefghijklmnopqrstuvwxyz0123456789";
    std::string text;
    std::random_device dice; // not the game's, whose throws follow from the time of its start
    // Both ends belong to the range, hence the - 1: 36 characters have the places 0 to 35.
    std::uniform_int_distribution<size_t> place(0, letters.size() - 1);
    for (int i = 0; i < length; ++i)
        text += letters[place(dice)];
    return text;
}

// --- RSA

template<auto release> struct Release {
    template<class T> void operator()(T *held) const { release(held); }
};
// The releasing function is part of the type, so the pointer carries no deleter of its own to be
// set or forgotten.
template<class T, auto release> using Held = std::unique_ptr<T, Release<release>>;
using Key = Held<EVP_PKEY, EVP_PKEY_free>;
using Context = Held<EVP_PKEY_CTX, EVP_PKEY_CTX_free>;

static void check(bool worked, const char *what)
{
    if (!worked)
        throw std::runtime_error(std::string("RSA: ") + what);
}

static Key readKey(const std::string &xml, bool isPrivate)
{
    static constexpr struct {
        const char *element, *parameter;
        bool isPrivate;
    } parts[] = {
        {"Modulus", OSSL_PKEY_PARAM_RSA_N, false},
        {"Exponent", OSSL_PKEY_PARAM_RSA_E, false},
        {"D", OSSL_PKEY_PARAM_RSA_D, true},
    };
    pugi::xml_document document;
    check(document.load_string(xml.c_str()), "the key is no XML");

    const Held<OSSL_PARAM_BLD, OSSL_PARAM_BLD_free> build(OSSL_PARAM_BLD_new());
    std::vector<Held<BIGNUM, BN_clear_free>> numbers; // the builder only refers to them
    for (const auto &part : parts) {
        // A public key takes only the modulus and the exponent, even when the XML also holds D.
        if (part.isPrivate && !isPrivate)
            continue;
        const auto bytes = fromBase64(document.document_element().child_value(part.element));
        check(bytes && !bytes->empty(), "the key lacks a number");
        // The bytes are read with the most significant first. BN_clear_free wipes each number when
        // it is released, which matters for D.
        numbers.emplace_back(
            BN_bin2bn(reinterpret_cast<const unsigned char *>(bytes->data()), int(bytes->size()), nullptr));
        OSSL_PARAM_BLD_push_BN(build.get(), part.parameter, numbers.back().get());
    }
    const Held<OSSL_PARAM, OSSL_PARAM_free> parameters(OSSL_PARAM_BLD_to_param(build.get()));
    const Context context(EVP_PKEY_CTX_new_from_name(nullptr, "RSA", nullptr));
    EVP_PKEY *key = nullptr;
    EVP_PKEY_fromdata_init(context.get());
    check(EVP_PKEY_fromdata(context.get(), &key, isPrivate ? EVP_PKEY_KEYPAIR : EVP_PKEY_PUBLIC_KEY,
                            parameters.get()) > 0,
          "the key is of no use");
    // OpenSSL allocated the key in the call above; from here the returned Key owns it.
    return Key(key);
}

using Step = int (*)(EVP_PKEY_CTX *, unsigned char *, size_t *, const unsigned char *, size_t);

static std::string inBlocks(EVP_PKEY_CTX *context, Step step, size_t keySize, size_t blockSize,
                            std::string_view input)
{
    // The padding can be set only on a context that was initialised for its operation, so both
    // callers do that before they come here.
    EVP_PKEY_CTX_set_rsa_padding(context, RSA_PKCS1_PADDING);
    std::string output, block(keySize, '\0');
    for (size_t from = 0; from < input.size(); from += blockSize) {
        const std::string_view part = input.substr(from, blockSize);
        // Goes in as the room in the block and comes out as the bytes written, so it has to be set
        // again for every piece.
        size_t size = keySize;
        check(step(context, reinterpret_cast<unsigned char *>(block.data()), &size,
                   reinterpret_cast<const unsigned char *>(part.data()), part.size()) > 0,
              "the text does not fit the key");
        output.append(block, 0, size);
    }
    return output;
}

std::string RSAUtils::RsaEncrypt(const std::string &publicKey, std::string_view text)
{
    const Key key = readKey(publicKey, false);
    const Context context(EVP_PKEY_CTX_new(key.get(), nullptr));
    EVP_PKEY_encrypt_init(context.get());
    const size_t size = EVP_PKEY_get_size(key.get());
    // This padding takes at least 11 bytes of each block. A key of 2048 bits has 256 bytes and
    // leaves 245 for text: 300 bytes are cut into 245 and 55 and become 512 before Base64.
    return toBase64(inBlocks(context.get(), EVP_PKEY_encrypt, size, size - 11, text));
}

std::string RSAUtils::RsaDecrypt(const std::string &privateKey, const std::string &base64)
{
    const Key key = readKey(privateKey, true);
    const Context context(EVP_PKEY_CTX_new(key.get(), nullptr));
    EVP_PKEY_decrypt_init(context.get());
    const size_t size = EVP_PKEY_get_size(key.get());
    // Each encrypted block is as long as the key, so here the pieces are of full size: 512 bytes
    // are read as two of 256 and give back 245 and 55.
    return inBlocks(context.get(), EVP_PKEY_decrypt, size, size, fromBase64(base64).value_or(""));
}
