/*
 * Passes names and texts to the editor's test server for review and reduces the replies to a yes
 * or no, or to a list of reviewed items. All requests go through askReview, which answers with an
 * empty text when the request cannot be made, so the callback still hears of it.
 */
#include "sdk/spare/sensitivity_api.h"
#include "engine/device/device.h"
#include "engine/text/numbers.h"
#include "sdk/common/lenient_json.h"
#include "sdk/common/test_helper.h"

#include <nlohmann/json.hpp>

static void askReview(const char *name, const TestHelper::Data &data, const TestHelper::Answer &hear)
{
    if (!Device::isEditor() || !TestHelper::invoke(name, "RV", data, hear))
        hear("");
}

// Only status 1 counts as a yes.
static TestHelper::Answer asVerdict(SensitivityAPI::Done done)
{
    return [done](const std::string &answer) { done(statusOf(answer) == 1); };
}

void SensitivityAPI::modifyNickName(const std::string &nickname, Done done)
{
    askReview("modifyNickName", {{"nickname", nickname}}, asVerdict(done));
}

void SensitivityAPI::modifyAllianceName(const std::string &name, const std::string &allianceId, Done done)
{
    // The type is sent as the number's text, "2" for an alliance name.
    askReview("modifyName",
              {{"type", toText(int(SensitivityCheckType::公会名称))},
               {"content", name},
               {"alliance_id", allianceId}},
              asVerdict(done));
}

void SensitivityAPI::notifyAccepted(const std::string &content, Done done)
{
    askReview("notifyAccepted", {{"content", content}}, asVerdict(done));
}

void SensitivityAPI::getSensitivityResult(
    std::function<void(const std::vector<SensitivityCheckResultItem> &)> done)
{
    askReview("getSensitivityResult", {}, [done](const std::string &answer) {
        // Any other status leaves an empty value, so the caller gets an empty list.
        const Json all = statusOf(answer) == 1 ? ParseToJson(answer) : Json();
        std::vector<SensitivityCheckResultItem> items;
        for (const Json &item : optArray(all, "data")) {
            const auto result = toInt(optString(item, "is_sensitivity", "")),
                       type = toInt(optString(item, "type", ""));
            // Tests whether the numbers could be read, not their value: a result of "0" means
            // passed and is kept. Incomplete items are dropped.
            if (result && type && item.contains("content") && item.contains("msg"))
                items.push_back({textOf(item), optString(item, "content", ""), optString(item, "msg", ""),
                                 SensitivityCheckResult(*result), SensitivityCheckType(*type)});
        }
        done(items);
    });
}
