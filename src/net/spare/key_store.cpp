/*
 * Turns a clear text into Base64 and back under one key kept in a file. Both directions run
 * through the same routine, which fetches the key on each call, so a text unseals only while the
 * file holds the key it was sealed with. Nonce and tag travel in front of the enciphered bytes.
 */
#include "net/spare/key_store.h"
#include "engine/store/files.h"
#include "engine/store/places.h"
#include "engine/text/encodings.h"

#include <memory>
#include <openssl/evp.h>
#include <openssl/rand.h>
#include <stdexcept>

// AES-256-GCM. A sealed text is the nonce, the tag, then the enciphered bytes.
namespace WYKilnPlugin::KeyStore {
constexpr int keySize = 32, nonceSize = 12, tagSize = 16;

static void require(bool worked, const char *otherwise)
{
    if (!worked)
        throw std::runtime_error(std::string("key store: ") + otherwise);
}

static unsigned char *bytesOf(std::string &text)
{
    return reinterpret_cast<unsigned char *>(text.data());
}

static std::string randomBytes(int count)
{
    std::string drawn(size_t(count), 0);
    require(RAND_bytes(bytesOf(drawn), count) == 1, "no random numbers");
    return drawn;
}

static std::string appKey()
{
    const std::string file = Places::privateFolder() + "/app.key";
    // A file of another size counts as no key: a new one is drawn over it, and texts sealed before
    // no longer unseal.
    if (const auto kept = readKeptFile(file); kept && kept->size() == keySize)
        return *kept;
    const std::string key = randomBytes(keySize);
    // Saved before it is used, so that nothing gets sealed with a key that is then lost.
    require(replaceFile(file, key), "the key cannot be saved");
    return key;
}

// Sealing fills the tag in, unsealing checks it.
static std::string cipher(bool sealing, std::string nonce, std::string &tag, std::string text)
{
    const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX *)> held(EVP_CIPHER_CTX_new(),
                                                                           EVP_CIPHER_CTX_free);
    EVP_CIPHER_CTX *const run = held.get();
    std::string key = appKey();
    int size = 0;
    // The order matters: unsealing must set the tag before the final step, which checks it, and
    // sealing can read it only after that step. GCM keeps the length, so the text is worked on in
    // place.
    require(run &&
                EVP_CipherInit_ex(run, EVP_aes_256_gcm(), nullptr, bytesOf(key), bytesOf(nonce), sealing) &&
                EVP_CipherUpdate(run, bytesOf(text), &size, bytesOf(text), int(text.size())) &&
                (sealing || EVP_CIPHER_CTX_ctrl(run, EVP_CTRL_GCM_SET_TAG, tagSize, tag.data())) &&
                EVP_CipherFinal_ex(run, bytesOf(text) + size, &size) &&
                (!sealing || EVP_CIPHER_CTX_ctrl(run, EVP_CTRL_GCM_GET_TAG, tagSize, tag.data())),
            "the key does not fit");
    return text;
}

std::string seal(const std::string &clear)
{
    // A new nonce for each text, since GCM must not see one twice under the same key.
    std::string nonce = randomBytes(nonceSize), tag(tagSize, 0);
    const std::string text = cipher(true, nonce, tag, clear);
    return toBase64(nonce + tag + text);
}

std::string unseal(const std::string &sealed)
{
    const std::string bytes = fromBase64(sealed).value_or("");
    // The least is 12 + 16 = 28 bytes, which is a sealed empty text. Input that isn't Base64
    // becomes empty and stops here too.
    require(bytes.size() >= nonceSize + tagSize, "no sealed text");
    std::string tag = bytes.substr(nonceSize, tagSize);
    return cipher(false, bytes.substr(0, nonceSize), tag, bytes.substr(nonceSize + tagSize));
}
} // namespace WYKilnPlugin::KeyStore
