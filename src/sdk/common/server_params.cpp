/*
 * Looks up the servers' parameters and turns their texts into the wanted type. The four typed
 * getters share one template, which picks the source by platform and falls back to the caller's
 * default. The channel tests compare the facade's channel id with fixed lists.
 */
#include "sdk/common/server_params.h"
#include "engine/text/numbers.h"
#include "sdk/common/platform.h"
#include "sdk/common/sdk_host.h"
#include <algorithm>

bool ServerParam::read(const std::string &text, bool otherwise)
{
    // "2" gives true, "0" and "-3" give false, and a text that is no whole number gives the
    // default.
    const auto number = toInt(text);
    return number ? *number > 0 : otherwise;
}

int ServerParam::read(const std::string &text, int otherwise)
{
    return toInt(text).value_or(otherwise);
}

float ServerParam::read(const std::string &text, float otherwise)
{
    return toFloat(text).value_or(otherwise);
}

std::string ServerParam::read(const std::string &text, const std::string &otherwise)
{
    return text.empty() ? otherwise : text;
}

// The member pointer selects the overseas getter of the same type, so overseas values arrive
// converted. On the other platforms the value is a text that ServerParam::read converts.
template<class Value, class Getter>
static Value param(const std::string &key, const Value &otherwise, Getter ofItsType)
{
    const IServerData *overseas = LBaseData::overseas;
    if (sdkPlatform() == SdkPlatform::Overseas)
        return overseas ? (overseas->*ofItsType)(key, otherwise) : otherwise;

    const auto found = LBaseData::serverDynamicData.find(key);
    const bool known = found != LBaseData::serverDynamicData.end();
    // An empty text counts as missing here, so the domestic platform goes on to ask the overseas
    // source.
    if (known && !found->second.empty())
        return ServerParam::read(found->second, otherwise);
    if (sdkPlatform() == SdkPlatform::Domestic && overseas)
        return ServerParam::read(overseas->GetStringParam(key, ""), otherwise);
    // The editor shows an empty text as it is.
    if constexpr (std::is_same_v<Value, std::string>)
        return known ? "" : otherwise;
    return otherwise;
}

bool LBaseData::GetServerParamB(const std::string &key, bool otherwise)
{
    return param(key, otherwise, &IServerData::GetBoolParam);
}

int LBaseData::GetServerParamI(const std::string &key, int otherwise)
{
    return param(key, otherwise, &IServerData::GetIntParam);
}

float LBaseData::GetServerParamF(const std::string &key, float otherwise)
{
    return param(key, otherwise, &IServerData::GetFloatParam);
}

std::string LBaseData::GetServerParamS(const std::string &key, const std::string &otherwise)
{
    return param(key, otherwise, &IServerData::GetStringParam);
}

// --- Channels

std::string LChannelID::Current()
{
    SdkHost *host = SdkHost::current();
    return host ? host->getChannelID() : "";
}

bool ChannelTest::operator()() const
{
    // A test with fewer than four ids fills its other places with empty texts. An unknown channel
    // is empty too and would match them without the first check.
    const std::string current = LChannelID::Current();
    return !current.empty() && std::ranges::find(ids, current) != std::end(ids);
}
