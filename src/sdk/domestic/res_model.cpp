/*
 * Turns the server's answer about resource versions into an LResModel, and keeps the raw text
 * beside the parsed list.
 */
#include "sdk/domestic/res_model.h"
#include "sdk/common/lenient_json.h"
#include <nlohmann/json.hpp>
#include <stdexcept>

std::optional<LResModel> LResModel::parse(const std::string &answer)
{
    const Json json = ParseToJson(answer);
    if (!json.is_object())
        return std::nullopt;

    LResModel result{optInt(json, "status", 0), answer, {}};
    for (const Json &item : optArray(json, "data")) {
        // An answer that is no object gives nullopt, but a bad entry throws, so callers must
        // handle both.
        if (!item.is_object())
            throw std::runtime_error("a resource version is no object");
        result.models.push_back(
            {optString(item, "name", ""), optString(item, "version", ""), optString(item, "url", "")});
    }
    return result;
}
