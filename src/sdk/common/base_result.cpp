/*
 * Fills the common head of a service's answer, and hands a record's reader only what parses to an
 * object.
 */
#include "sdk/common/base_result.h"
#include <nlohmann/json.hpp>

void BaseResult::ParseFromJson(const Json &object)
{
    if (!object.is_object())
        return;
    ServerData = std::make_shared<Json>(object);
    // A missing status gives -1, unlike the 0 of a record that was never filled; neither counts as
    // Success().
    StatusCode = optInt(object, "status", -1);
    Msg = optString(object, "msg", "");
}

void ServerResultCall::readObject(const std::string &text, const std::function<void(const Json &)> &read)
{
    if (const Json object = ParseToJson(text); object.is_object())
        read(object);
}
