#pragma once
#include <optional>
#include <string>

// A player's account with the publisher.
struct SDKAccount {
    static constexpr int USER_CACHE = -1, USER_GUEST = 1, USER_ACCOUNT = 2, USER_THIRD = 3;

    std::string uid;
    std::string nickname;
    int userType = 0;
    bool isUIDChanged = false;
    std::string archiveJson; // the account's copy of the save
    int isBlack = 0;
    int loginStatus = -1; // 1 after a login

    static std::optional<SDKAccount> Parse(const std::string &text);
    // What is left of a login that failed with this status.
    static SDKAccount refused(int status);
};
