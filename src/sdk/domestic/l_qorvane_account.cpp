// The player's account: name, logins, membership and what was paid.
#include "engine/core/log.h"
#include "engine/device/device.h"
#include "engine/text/dates.h"
#include "engine/text/numbers.h"
#include "sdk/common/lenient_json.h"
#include "sdk/common/player_utils.h"
#include "sdk/common/service_dates.h"
#include "sdk/common/voza_control.h"
#include "sdk/domestic/l_qorvane.h"
#include "sdk/domestic/sdk_account.h"
#include <nlohmann/json.hpp>

// A key of saved data: under another text, players who have changed their name would count as
// unchanged.
static const std::string nicknameChanged = "is_user_nickname_has_modify___-1111";

std::string LQorvane::UID()
{
    return text(QorOp::getUID);
}

std::string LQorvane::NickName()
{
    return text(QorOp::GetNickName);
}

std::string LQorvane::getChannelID()
{
    return text(QorOp::getChannelID);
}

// Reads the mark that UpdateNickName leaves after an accepted change. No mark counts as no change.
bool LQorvane::IsNicknameMofifed() const
{
    return LPlayerUtils::GetInt(nicknameChanged, 0) == 1;
}

// Has the servers judge the name, and sets the mark only when they accept it. Without a network
// the caller gets its refusal at once and nothing is sent.
void LQorvane::UpdateNickName(const std::string &nickName, const std::string &phoneNum, Outcome callback)
{
    if (!IsHaveInternet()) {
        showTip("网络无连接!");
        callback(false, "网络无连接");
        return;
    }
    const auto decide = [callback](const std::string &answer) {
        Log::info("IsNameOK___" + answer);
        const Json json = ParseToJson(answer);
        // 1 accepts and 0 means a forbidden word, which has its own tip. Anything else, including
        // an answer without a status (-1), is a plain failure for the caller.
        const int status = optInt(json, "status", -1);
        if (status == 0)
            showTip("用户名带有敏感词，请重新输入！");
        if (status == 1) {
            LPlayerUtils::Save(nicknameChanged, 1);
            if (Device::isEditor() && json.contains("nickname"))
                LPlayerUtils::Save("nickname", optString(json, "nickname", ""));
        }
        if (callback)
            callback(status == 1, answer);
    };
    ask(QorOp::UpdateNickName, decide, {nickName, phoneNum});
}

// Goes to the platform directly, as showLoginUI does, because the answer is an account and ask
// only carries texts.
void LQorvane::doInit(int logType, AccountAnswer callback)
{
    VOZAControl::getQor().doInit(logType, callback);
}

void LQorvane::showLoginUI(AccountAnswer callback)
{
    VOZAControl::getQor().showLoginUI(callback);
}

// An answer may hold the account's whole save, which is no one's business but the caller's.
static LQorvane::Answer loginDecoder(const char *request,
                                     std::function<void(int, const std::string &)> callback)
{
    // Keeps the bare pointer to the request's name, so callers must pass a text that outlives the
    // answer, such as a literal. The log gets the status alone, the callback the whole answer.
    return [request, callback](const std::string &answer) {
        const int status = statusOf(answer);
        Log::info(std::string(request) + " Result >>> " + std::to_string(status));
        if (callback)
            callback(status, answer);
    };
}

void LQorvane::doPlatLogin(int logType, std::function<void(int, const std::string &)> callback)
{
    ask(QorOp::doPlatLogin, loginDecoder("doPlatLogin", std::move(callback)), {logType});
}

void LQorvane::doAutoPlatLogin(int lastLgType, std::function<void(int, const std::string &)> callback)
{
    ask(QorOp::doAutoPlatLogin, loginDecoder("doAutoPlatLogin", std::move(callback)), {lastLgType});
}

void LQorvane::doGameServerLogin(const std::string &serverId, const std::string &guid, AccountAnswer callback)
{
    const auto decode = [callback](const std::string &answer) {
        // The answer is either a bare number, which is a refusal, or the text of an account. "-3"
        // becomes an account refused with -3, and only such a number is written to the log in
        // full.
        const auto refusal = toInt(answer);
        Log::info("doGameServerLogin Result >>> " + (refusal ? answer : "account"));
        auto account = refusal ? SDKAccount::refused(*refusal) : SDKAccount::Parse(answer);
        // Marks only an account that was really parsed. A refused one keeps the status that
        // refused gave it.
        if (account && !refusal)
            account->loginStatus = 1;
        // The account lives in this lambda, so the pointer is good only during the call, and a
        // caller that needs it longer must copy it. It is null when the text holds no account.
        if (callback)
            callback(account ? &*account : nullptr);
    };
    ask(QorOp::doGameServerLogin, decode, {serverId, guid});
}

void LQorvane::ValidateVIPStatus(Outcome callback)
{
    Log::error("本地获取当前是VIP状态，前往服务器验证");
    ask(QorOp::ValidateVIPStatus, [callback](const std::string &answer) {
        Log::error("OnGotValidateVIPStatusData:" + answer);
        const Json json = ParseToJson(answer);
        // Only status 2 denies the membership: 0 and 1 both report true. An answer without a
        // status decides nothing, and the callback is not called.
        if (callback && json.contains("status"))
            callback(optInt(json, "status", 0) != 2, answer);
    });
}

// The editor gets a fixed sum at once, without a request.
void LQorvane::GetTotelPriceFromServer(DateTime start, DateTime end, Answer callback)
{
    if (Device::isEditor()) {
        callback("10");
        return;
    }
    const auto decode = [callback](const std::string &answer) {
        const Json json = ParseToJson(answer);
        // From {"data":{"date_sum_pay":"25"}} the caller gets "25". If either level is missing it
        // gets an empty text, which has to be told apart from a sum of zero.
        const std::string sum = optString(optJson(json, "data"), "date_sum_pay", "");
        Log::error("OnGotTotelPriceFromServer:" + answer);
        Log::error("OnGotTotelPriceFromServer result:" + sum);
        if (callback)
            callback(sum);
    };
    // Both ends of the period go out in the form that serviceDay gives them.
    ask(QorOp::GetTotelPriceFromServer, decode, {serviceDay(start), serviceDay(end)});
}

void LQorvane::onGameLoginResultForVersion(const std::string &name)
{
    tell(QorOp::onGameLoginResultForVersion, {JavaActivity(), name});
}

void LQorvane::setUserCertificationInfo(const std::string &name, bool isRealName, int age, int gameTime)
{
    tell(QorOp::setUserCertificationInfo, {name, isRealName, age, gameTime});
}

int LQorvane::getGameTime()
{
    return number(QorOp::getGameTime);
}
