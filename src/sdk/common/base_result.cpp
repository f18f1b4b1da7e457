#include "sdk/common/base_result.h"

void BaseResult::ParseFromJson(const Json &object)
{
    if (!object.is_object())
        return;
    ServerData = object;
    StatusCode = optInt(object, "status", -1);
    Msg = optString(object, "msg", "");
}
