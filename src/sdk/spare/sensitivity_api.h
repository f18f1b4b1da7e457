#pragma once
#include <functional>
#include <string>
#include <vector>

enum class SensitivityCheckType { NONE, 用户昵称, 公会名称 };
enum class SensitivityCheckResult { 审核通过, 审核未通过, 审核中 };

struct SensitivityCheckResultItem {
    std::string data, content, msg; // `data`: the item as it came
    SensitivityCheckResult is_sensitivity = SensitivityCheckResult::审核中;
    SensitivityCheckType type = SensitivityCheckType::NONE;
};

// The publisher's review of names that players choose. Only the editor's test server offers it; everywhere
// else each request fails at once.
struct SensitivityAPI {
    using Done = std::function<void(bool)>;
    static void modifyNickName(const std::string &nickname, Done done);
    static void modifyAllianceName(const std::string &name, const std::string &allianceId, Done done);
    static void
    getSensitivityResult(std::function<void(const std::vector<SensitivityCheckResultItem> &)> done);
    static void notifyAccepted(const std::string &content, Done done);
};
