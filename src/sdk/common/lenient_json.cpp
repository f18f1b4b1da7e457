#include "sdk/common/lenient_json.h"

#include "engine/text/numbers.h"

#include <nlohmann/json.hpp>

// Deep enough for every service; writing a value back recurses once a level.
static constexpr int maxDepth = 200;

static const Json none;

static const Json &valueOf(const Json &object, std::string_view key)
{
    if (!object.is_object())
        return none;
    auto found = object.find(key);
    return found == object.end() ? none : *found;
}

static Json parse(std::string_view text)
{
    bool tooDeep = false;
    auto watchDepth = [&](int depth, Json::parse_event_t, Json &) {
        tooDeep = tooDeep || depth > maxDepth;
        return !tooDeep;
    };
    Json value = Json::parse(text, watchDepth, false);
    return tooDeep || value.is_discarded() ? Json() : value;
}

Json JsonHelper::ParseToJson(std::string_view text)
{
    Json value = parse(text);
    return value.is_object() ? value : Json();
}

Json JsonHelper::ParseToJsonList(std::string_view text)
{
    Json value = parse(text);
    return value.is_array() ? value : Json();
}

int JsonExtension::optInt(const Json &object, std::string_view key, int otherwise)
{
    return toInt(optString(object, key, "")).value_or(otherwise);
}

std::int64_t JsonExtension::optLong(const Json &object, std::string_view key, std::int64_t otherwise)
{
    return toLong(optString(object, key, "")).value_or(otherwise);
}

float JsonExtension::optFloat(const Json &object, std::string_view key, float otherwise)
{
    return toFloat(optString(object, key, "")).value_or(otherwise);
}

std::string JsonExtension::optString(const Json &object, std::string_view key, const std::string &otherwise)
{
    const Json &value = valueOf(object, key);
    return value.is_null() ? otherwise : textOf(value);
}

int statusOf(std::string_view answer, int otherwise)
{
    return optInt(ParseToJson(answer), "status", otherwise);
}

const Json &JsonExtension::optJson(const Json &object, std::string_view key)
{
    const Json &value = valueOf(object, key);
    return value.is_object() ? value : none;
}

const Json &JsonExtension::optArray(const Json &object, std::string_view key)
{
    const Json &value = valueOf(object, key);
    return value.is_array() ? value : none;
}

double asWritten(float price)
{
    return toDouble(shortestText(price)).value_or(0);
}

std::string textOf(const Json &value)
{
    if (value.is_string())
        return value.get<std::string>();
    if (value.is_number_float())
        return shortestText(value.get<double>());
    return value.dump(-1, ' ', false, Json::error_handler_t::replace);
}
