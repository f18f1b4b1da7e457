#pragma once

#include <optional>
#include <string>
#include <string_view>

// Bytes as texts. The readers skip line breaks and blanks, and give nothing for any other foreign letter.
std::string toBase64(std::string_view bytes);
std::optional<std::string> fromBase64(std::string text);

std::string toHex(std::string_view bytes); // lower case
std::optional<std::string> fromHex(std::string_view text);

// Every byte but letters, digits and "-_.~" as "%25" writes "%". The reader leaves what is no escape.
std::string toUrlText(std::string_view text);
std::string fromUrlText(std::string_view text);
