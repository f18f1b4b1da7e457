/*
 * Sends account requests to the test helper in the editor and turns its JSON answers into login
 * results. Elsewhere the two game logins report code 0 at once, and the other requests do nothing.
 * For a login, `ask` creates a receiver, decodes the status and message common to both answers,
 * and leaves the rest to a reader given by the caller. The remaining requests pass on a callback
 * name chosen by their caller, so their answers are not decoded here.
 */
#include "sdk/spare/account_api.h"
#include "engine/core/log.h"
#include "sdk/bridge/result_receiver.h"
#include "sdk/common/platform.h"
#include "sdk/common/test_helper.h"
#include <nlohmann/json.hpp>

std::optional<GameServeritem> GameServeritem::Parse(const Json &json)
{
    if (!json.is_object())
        return std::nullopt;
    return GameServeritem{optInt(json, "id", 0), optString(json, "name", ""), optInt(json, "status", 0)};
}

GamePlatLoginResult GamePlatLoginResult::Parse(int status, const std::string &message, const Json &json)
{
    GamePlatLoginResult result;
    result.status = status;
    if (status == 1001) {
        // "...: user id"
        const size_t colon = message.find(':');
        // The id is what follows the first colon, without blanks at either end: "blocked: 42 "
        // gives "42". Having no colon and having only blanks behind it both end as npos, so one
        // test catches the two.
        const size_t from = colon == std::string::npos ? colon : message.find_first_not_of(" \t", colon + 1);
        if (from == std::string::npos)
            Log::error("no user id in: " + message);
        else
            result.black_uid = message.substr(from, message.find_last_not_of(" \t") - from + 1);
    }
    for (const auto &[key, value] : optJson(json, "map").items())
        result.userAccountMap[key] = textOf(value);
    for (const auto &[key, accounts] : optJson(json, "select_map").items())
        if (accounts.is_array())
            for (const Json &account : accounts)
                result.userMultiAccountMap[key].push_back(textOf(account));
    for (const Json &server : optArray(json, "servers"))
        result.servers.push_back(GameServeritem::Parse(server).value_or(GameServeritem()));
    const auto last = GameServeritem::Parse(optJson(json, "last_login_server"));
    // A server without a positive id counts as no last login.
    if (last && last->id > 0)
        result.lastLoginServer = last;
    return result;
}

GameServerLoginResult GameServerLoginResult::Parse(const Json &user)
{
    GameServerLoginResult result;
    result.uid = optString(user, "uid", "");
    result.nickname = optString(user, "nickname", "");
    result.Aid = optInt(user, "aid", 0);
    result.PaySum = optFloat(user, "pay_sum", 0);
    result.ArchiveUploadCtrl = optInt(user, "archive_ctl", 0);
    result.regTime = optLong(user, "regTime", 0);
    result.serverTime = optLong(user, "time", 0);
    const Json &archive = optJson(user, "archive");
    // "0" stands for an archive without a time; without an archive object the member keeps its own
    // default.
    if (archive.is_object())
        result.archiveTime = optString(archive, "time", "0");
    return result;
}

static void askTestBuild(const std::string &function, const std::vector<std::string> &arguments)
{
    // On other platforms the request is dropped without notice, which is why `ask` reports that
    // case itself before it gets here.
    if (sdkPlatform() == SdkPlatform::Editor)
        TestHelper::invokeBlock("VOZA_Account." + function, arguments);
}

// What comes back is read by `read(code, message, json)`.
template<class Result, class Read> static void ask(const std::string &function,
                                                   std::vector<std::string> arguments, const char *notHere,
                                                   const AccountAPI::Action<Result> &action, const Read &read)
{
    if (sdkPlatform() != SdkPlatform::Editor) {
        // This runs before `ask` returns, so the action can be called while the caller is still
        // inside its login request.
        action(0, notHere, nullptr);
        return;
    }
    // Everything is captured by copy, because the answer can arrive after `ask` and its arguments
    // are gone.
    const auto decode = [function, action, read](const std::string &answer) {
        Log::info("call game: " + function);
        if (answer.empty())
            return action(-1, "服务器获取数据失败", nullptr);
        const Json json = ParseToJson(answer);
        if (!json.is_object())
            return action(-2, "服务器数据解析失败", nullptr);
        const int code = optInt(json, "status", 0);
        const std::string message = optString(json, "msg", "0");
        const std::optional<Result> result = read(code, message, json);
        // The pointer is to a local, valid only while the action runs; it is null when the reader
        // found no result.
        action(code, message, result ? &*result : nullptr);
    };
    // The receiver's name goes last, behind the request's own arguments: server id, guid, receiver
    // for a server login.
    arguments.push_back(ResultReceiver::createCallback(function, decode));
    askTestBuild(function, arguments);
}

void AccountAPI::doGameLogin(Action<GamePlatLoginResult> action)
{
    const auto read = [](int code, const std::string &message, const Json &json) {
        // A result is made whatever the status, since code 1001 delivers the user id through it.
        return std::optional(GamePlatLoginResult::Parse(code, message, optJson(json, "data")));
    };
    ask("doGameLogin", {}, "not impl", action, read);
}

void AccountAPI::doGameServerLogin(const std::string &serverId, const std::string &guid,
                                   Action<GameServerLoginResult> action)
{
    const auto read = [](int, const std::string &, const Json &json) -> std::optional<GameServerLoginResult> {
        const Json &data = optJson(json, "data");
        // Without a user the action still hears the code and message, but gets a null result.
        if (!data.contains("user"))
            return std::nullopt;
        auto result = GameServerLoginResult::Parse(optJson(data, "user"));
        // "guest_bind" stands beside "data" and not inside the user, so Parse cannot see it and it
        // is added here.
        result.isGuestBindMode = optInt(json, "guest_bind", 0) == 1;
        const Json &chat = optJson(data, "addr"), &pvp = optJson(data, "pvp");
        result.socketHost = optString(chat, "ip", "");
        result.socketPort = optInt(chat, "port", 0);
        result.pvpSocketHost = optString(pvp, "ip", "");
        result.pvpSocketPort = optInt(pvp, "port", 0);
        return result;
    };
    ask("doGameServerLogin", {serverId, guid}, "", action, read);
}

void AccountAPI::switchAccount(const std::string &name, const std::string &password)
{
    askTestBuild("switchAccount", {name, password});
}

void AccountAPI::doGuestGameLogin(const std::string &callbackname)
{
    askTestBuild("doGuestGameLogin", {callbackname});
}

void AccountAPI::doGuestGameServerLogin(const std::string &serverId, const std::string &guid,
                                        const std::string &callbackname)
{
    // The helper's name for this differs from the method's own, so renaming the method must not
    // change the string.
    askTestBuild("doGameServerGuestLogin", {serverId, guid, callbackname});
}

void AccountAPI::doBindUserAccount(const std::string &serverId, const std::string &guid,
                                   const std::string &callbackname)
{
    askTestBuild("doGuestBind", {serverId, guid, callbackname});
}
