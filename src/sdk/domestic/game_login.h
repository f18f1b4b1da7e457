#pragma once
#include "sdk/common/base_result.h"
#include <functional>

struct UserInfo {
    std::string Uid, NickName;
    std::int64_t RegTimeTs = 0, LoginTimeTs = 0;
    int ServerId = 0;
    bool IsBlack = false;
    float PaySum = 0;
    int ArchiveUploadCtrl = 0;
};

struct SocketAddr {
    std::string Addr;
    int Port = 0;
};

// The signed answer of the game service. Only a success has more than its status.
struct LoginResult : BaseResult {
    static constexpr int badSignature = -120001;

    UserInfo User;
    SocketAddr Addr; // of the chat
    std::string ArchiveTime;
    int Aid = 0;
    std::string RandomSeed;
    std::int64_t SkipAdTs = 0;

    bool Parse(const Json &json);
    // Refuses a success that the service did not sign for this nonce.
    void Valid(const std::string &nonce);

private:
    std::string Sig;
    bool skipSigCheck = false;
};

// Logs the player's game account in with the publisher's game service.
class VantheonAccountAPI {
public:
    // How the other services seal and open texts: with the login's keys. GameContext has them as "vt_v_en"
    // and, where there is a private key, "vt_v_de".
    using Cipher = std::function<std::string(const std::string &)>;

    static std::string publicKey;         // the service's RSA key, in XML: a setting of the build
    static inline std::string privateKey; // only where the game has to open what was sealed for the service
    static inline bool allowsUnsignedReplies = false; // for test servers

    // Of the account that is logged in
    static inline std::string UID;
    static inline std::int64_t Aid = 0;
    static inline std::string RandSeed;

    static void DoLogin(std::function<void(const LoginResult &)> callback);
};
