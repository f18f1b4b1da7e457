#pragma once

#include <cstdint>
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <string_view>

// Objects keep the order in which their keys came.
using Json = nlohmann::ordered_json;

// Readers for the answers of the publisher's services. Nothing here fails: a text that is
// no JSON object reads as null, and whatever is missing or of another kind gives the default.

inline namespace JsonHelper {
// The JSON object (or list) in the text, else null. One nested deeper than any real answer is refused.
Json ParseToJson(std::string_view text);
Json ParseToJsonList(std::string_view text);
}

inline namespace JsonExtension {
int optInt(const Json &object, std::string_view key, int otherwise);
std::int64_t optLong(const Json &object, std::string_view key, std::int64_t otherwise);
float optFloat(const Json &object, std::string_view key, float otherwise);
std::string optString(const Json &object, std::string_view key, const std::string &otherwise);

// The nested object or list under the key, else null. It lives as long as the outer object.
const Json &optJson(const Json &object, std::string_view key);
const Json &optArray(const Json &object, std::string_view key);
const Json &optJson(const Json &&object, std::string_view key) = delete;
const Json &optArray(const Json &&object, std::string_view key) = delete;
}

// Most answers tell by their "status" how it went.
int statusOf(std::string_view answer, int otherwise = 0);

// A price reaches a service as 4.99; the bare float would become 4.989999771118164.
double asWritten(float price);

// A text stays as it is, a number takes its shortest form, anything else is written as JSON.
std::string textOf(const Json &value);
