#pragma once
#include <cstdint>
#include <string>

// As the player reads it: "10,368". Four digits need no comma.
std::string amountText(std::int64_t amount);
std::string withCommas(std::string digits); // the same for what is no longer a number
