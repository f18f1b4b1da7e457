#pragma once
#include <string>
#include <string_view>

// A name from the code as a player reads it: "BtnBuyEnergy" and "buyEnergyButton" become "Buy energy".
std::string readable(std::string_view identifier);
