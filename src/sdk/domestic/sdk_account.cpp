/*
 * Builds accounts, either from a JSON text with defaults for what is absent, or for a login that
 * failed.
 */
#include "sdk/domestic/sdk_account.h"
#include "sdk/common/l_log.h"
#include "sdk/common/lenient_json.h"
#include <nlohmann/json.hpp>

std::optional<SDKAccount> SDKAccount::Parse(const std::string &text)
{
    // The text holds the whole save: only its size is worth a line.
    LLog::e("SDKAccount Parse >> " + std::to_string(text.size()));
    const Json json = ParseToJson(text);
    if (!json.is_object())
        return std::nullopt;

    SDKAccount account;
    account.uid = optString(json, "uid", "");
    account.nickname = optString(json, "nickname", "");
    account.archiveJson = optString(json, "archive", "");
    // -2 marks an absent type, apart from a 0 that the text really holds.
    account.userType = json.contains("userType") ? optInt(json, "userType", 0) : -2;
    account.isBlack = optInt(json, "is_black", 0);
    account.isUIDChanged = optInt(json, "changed", 0) == 1;
    return account;
}

SDKAccount SDKAccount::refused(int status)
{
    SDKAccount account;
    // 1 stands for a login, so a failure must not keep it: refused(1) gives -1, refused(5) gives
    // 5.
    account.loginStatus = status == 1 ? -1 : status;
    return account;
}
