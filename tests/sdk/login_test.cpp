#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/store/places.h"
#include "engine/text/encodings.h"
#include "sdk/domestic/game_login.h"
#include "sdk/spare/account_api.h"
#include "stand_in/device/android.h"
#include <gtest/gtest.h>
#include <nlohmann/json.hpp>
#include <openssl/core_names.h>
#include <openssl/evp.h>
#include <openssl/rsa.h>

static std::string reply(const std::string &ext, int status = 1)
{
    return R"({"status":)" + std::to_string(status) +
           R"(,"data":{"user":{"uid":"7","regTime":5,"server_id":1},"time":9,"addr":{"ip":"1.2.3.4","port":80},)"
           R"("account":{"aid":4},"_s":"seed","ext":)" +
           ext + "}}";
}

TEST(GameLogin, TakesOnlyWhatTheServiceSigned)
{
    // Of "24" and "71459seed1.2.3.480abc123", and two letters that mean nothing.
    const std::string signature =
        R"({"sig":"3ee0a84ea1e204e8be06b23f707e445251739ccee2c2c8cd265b736dfb3d5da2zz"})";
    const std::string forged = R"({"sig":"00","igs":0})", unsignedOne = R"({"igs":1})";
    const std::tuple<std::string, const char *, bool, int> cases[] = {
        // reply, nonce, are unsigned replies allowed?, status
        {reply(signature), "abc123", false, 1},
        {reply(signature), "abc124", false, LoginResult::badSignature},
        {reply(forged), "abc123", true, LoginResult::badSignature},
        {reply(unsignedOne), "abc123", false, LoginResult::badSignature},
        {reply(unsignedOne), "abc123", true, 1},
        {reply(signature, 1001), "abc123", false, 1001},
        {R"({"status":1})", "abc123", false, LoginResult::badSignature},
        {"no JSON", "abc123", false, 0},
    };
    for (const auto &[text, nonce, isUnsignedAllowed, status] : cases) {
        VantheonAccountAPI::allowsUnsignedReplies = isUnsignedAllowed;
        ServerResultCall::Call<LoginResult>(text, [&](LoginResult result) {
            result.Valid(nonce);
            EXPECT_EQ(result.StatusCode, status) << text;
            EXPECT_EQ(result.User.Uid, text.starts_with(R"({"status":1,"data")") ? "7" : "");
            EXPECT_EQ(result.User.IsBlack, status == 1001);
        });
    }
}

// A new pair of keys, as the login service has one: the private key holds the public one.
static std::string newKey()
{
    const std::pair<const char *, const char *> numbers[] = {{"Modulus", OSSL_PKEY_PARAM_RSA_N},
                                                             {"Exponent", OSSL_PKEY_PARAM_RSA_E},
                                                             {"D", OSSL_PKEY_PARAM_RSA_D}};
    EVP_PKEY *key = EVP_RSA_gen(1024);
    std::string xml = "<RSAKeyValue>";
    for (const auto &[name, parameter] : numbers) {
        BIGNUM *number = nullptr;
        EVP_PKEY_get_bn_param(key, parameter, &number);
        std::string bytes(size_t(BN_num_bytes(number)), '\0');
        BN_bn2bin(number, reinterpret_cast<unsigned char *>(bytes.data()));
        BN_free(number);
        xml += "<" + std::string(name) + ">" + toBase64(bytes) + "</" + name + ">";
    }
    EVP_PKEY_free(key);
    return xml + "</RSAKeyValue>";
}

TEST(GameLogin, GoesToTheServiceAndBack)
{
    stand_in::Android android(Places::privateFolder() + "/servers.json");
    android.servers.loginKey = VantheonAccountAPI::publicKey = newKey();
    const Log::Capture log;
    int status = 0;
    VantheonAccountAPI::DoLogin([&](const LoginResult &result) { status = result.StatusCode; });
    Loop::frame(0.1f), Loop::frame(0.1f);
    EXPECT_EQ(status, 1);
    EXPECT_NE(VantheonAccountAPI::UID, "");
    EXPECT_EQ(VantheonAccountAPI::RandSeed, "seed");
    EXPECT_EQ(log.text, "") << "key, signature and seed are for no log";
}

TEST(GameLogin, FailsAtOnceWithoutAPlatform)
{
    int status = 1;
    VantheonAccountAPI::DoLogin([&](const LoginResult &result) { status = result.StatusCode; });
    EXPECT_EQ(status, 0);
}

TEST(PlatformLogin, ReadsTheBlacklistedUserAndTheServers)
{
    const Json data =
        ParseToJson(R"({"servers":[{"id":"3","name":"east"},5],"select_map":{"a":["1",2],"b":1},)"
                    R"("last_login_server":{"id":0}})");
    const auto result = GamePlatLoginResult::Parse(1001, "black: 77", data);
    EXPECT_EQ(result.black_uid, "77");
    ASSERT_EQ(result.servers.size(), 2u);
    EXPECT_EQ(result.servers[0].id, 3);
    EXPECT_EQ(result.userMultiAccountMap.at("a"), (std::vector<std::string>{"1", "2"}));
    EXPECT_FALSE(result.userMultiAccountMap.contains("b"));
    EXPECT_FALSE(result.lastLoginServer);
}
