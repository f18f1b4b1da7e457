/*
 * Sends a signed login request to the Java class or, in the editor, to a test function, and hands
 * the caller a result whose checksum was compared first. DoLogin makes a nonce that goes into the
 * request and is kept for the answer, since both checksums include it. Parse has to fill the
 * result before Valid, which builds its text from the parsed fields. After a success the account's
 * ids and the seed are kept in static fields.
 */
#include "sdk/domestic/game_login.h"
#include "engine/build_settings.h"
#include "engine/core/log.h"
#include "engine/text/utf8.h"
#include "sdk/bridge/common_api.h"
#include "sdk/bridge/java_class.h"
#include "sdk/bridge/result_receiver.h"
#include "sdk/common/crypto.h"
#include "sdk/common/game_context.h"
#include "sdk/common/platform.h"
#include "sdk/common/test_helper.h"
#include <nlohmann/json.hpp>

std::string VantheonAccountAPI::publicKey = BuildSettings::loginKey;

static std::string lengthOf(const std::string &text)
{
    // Counts characters, not bytes: two Chinese characters give "2", though they take six bytes in
    // UTF-8.
    return std::to_string(countCodePoints(text));
}

// --- The answer

bool LoginResult::Parse(const Json &json)
{
    ParseFromJson(json);
    // Set before the check below, so that it also holds for answers that end there.
    User.IsBlack = StatusCode == 1001;
    const Json &data = optJson(json, "data");
    if (!Success() || data.is_null())
        return false;

    const Json &user = optJson(data, "user");
    User.Uid = optString(user, "uid", "");
    User.NickName = optString(user, "nickname", "");
    User.RegTimeTs = optLong(user, "regTime", 0);
    User.LoginTimeTs = optLong(data, "time", 0);
    User.ServerId = optInt(user, "server_id", 0);
    User.PaySum = optFloat(user, "pay_sum", 0);
    User.ArchiveUploadCtrl = optInt(user, "archive_ctl", 0);

    const Json &address = optJson(data, "addr");
    Addr = {optString(address, "ip", ""), optInt(address, "port", 0)};
    ArchiveTime = optString(optJson(data, "archive"), "time", "");
    Aid = optInt(optJson(data, "account"), "aid", 0);
    RandomSeed = optString(data, "_s", "");
    SkipAdTs = optLong(data, "skip_ad_ts", 0);

    const Json &ext = optJson(data, "ext");
    Sig = optString(ext, "sig", "");
    // The minimum keeps the size from wrapping below zero: "abcd" becomes "ab", and a single
    // character becomes an empty text.
    Sig.resize(Sig.size() - std::min<size_t>(Sig.size(), 2)); // the last two are there to mislead
    skipSigCheck = optInt(ext, "igs", 0) == 1;
    return true;
}

void LoginResult::Valid(const std::string &nonce)
{
    // Whoever can forge an answer can forge this wish as well.
    if (!Success() || (skipSigCheck && VantheonAccountAPI::allowsUnsignedReplies))
        return;
    // The order of the parts belongs to the checksum and must stay as the service builds it. The
    // nonce ties the answer to this one request.
    const std::string text = User.Uid + std::to_string(User.ServerId) + std::to_string(Aid) +
                             std::to_string(User.RegTimeTs) + std::to_string(User.LoginTimeTs) + RandomSeed +
                             Addr.Addr + std::to_string(Addr.Port) + nonce;
    // The length stands before the text here but after it in the request: "abc" is summed as
    // "3abc" in the answer and as "abc3" in the request.
    if (VOZAInterfaceUtils::GenerateChecksum(lengthOf(text) + text) != Sig)
        FixStatusCode(badSignature);
}

// --- The request

static void shareCiphers()
{
    using API = VantheonAccountAPI;
    // Both lambdas read the static key when they are called, so a key that is changed later takes
    // effect without sharing them again.
    const API::Cipher seal = [](const std::string &text) {
        return RSAUtils::RsaEncrypt(API::publicKey, text);
    };
    const API::Cipher open = [](const std::string &text) {
        return RSAUtils::RsaDecrypt(API::privateKey, text);
    };
    GameContext::set("vt_v_en", seal);
    if (!API::privateKey.empty())
        GameContext::set("vt_v_de", open);
}

static std::string signedRequest(const std::string &nonce)
{
    const GameInfo &game = LCommonAPI::GetGameInfo();
    std::string text =
        std::to_string(game.versionCode) + game.channelId + std::to_string(game.AppId) + game.device + nonce;
    text += lengthOf(text);
    // Two random characters go before the checksum, while in the answer the extra two stand at its
    // end. The nonce itself travels encrypted.
    return textOf({{"sig", VOZAInterfaceUtils::getRndString(2) + VOZAInterfaceUtils::GenerateChecksum(text)},
                   {"_v", 2},
                   {"_n", RSAUtils::RsaEncrypt(VantheonAccountAPI::publicKey, nonce)}});
}

// Where nobody is there to ask, the caller hears of the failure at once.
static bool send(const std::string &request, const std::function<void(const LoginResult &)> &finish)
{
    // Runs only once there is somebody to call, so no receiver is created for an answer that can't
    // come.
    const auto receiver = [&] { return ResultReceiver::CreateCallback<LoginResult>("DoLogin", finish); };
    if (sdkPlatform() == SdkPlatform::Editor) {
        const std::string function = "LZorVantheonGame_Account.doGameLogin";
        return TestHelper::functions.contains(function) &&
               TestHelper::invokeBlock(function,
                                       {VOZA_Version::PLAT, request, receiver(), ResultReceiver::METHOD});
    }
    const JavaClass java("dad.ozeza.va.zero.user.astrlonHero.AccountAPI");
    if (java)
        java.call("accountLogin", request, receiver(), ResultReceiver::METHOD);
    // False when the class was not found, which makes DoLogin report the failure.
    return bool(java);
}

void VantheonAccountAPI::DoLogin(std::function<void(const LoginResult &)> callback)
{
    shareCiphers();
    const std::string nonce = VOZAInterfaceUtils::getRndString(6);
    // Nonce and callback are captured by value because the answer may come after DoLogin has
    // returned.
    const auto finish = [nonce, callback](const LoginResult &answer) {
        // The answer arrives as const, and Valid may change its status, so a copy is checked and
        // passed on.
        LoginResult result = answer;
        result.Valid(nonce);
        if (result.Success()) {
            UID = result.User.Uid;
            Aid = result.Aid;
            RandSeed = result.RandomSeed;
        }
        callback(result);
    };
    try {
        // True leaves the callback to finish. After false or an exception, the line at the end
        // calls it with a default result.
        if (send(signedRequest(nonce), finish))
            return;
    } catch (const std::exception &error) {
        Log::error(std::string("DoLogin: ") + error.what());
    }
    callback(LoginResult());
}
