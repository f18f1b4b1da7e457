#pragma once
#include <string>

class DateTime;

// Dates as the publisher's services write and read them.
std::string serviceTime(const DateTime &time); // "2026-01-05 08:30:00"
std::string serviceDay(const DateTime &day);   // "20260105"
