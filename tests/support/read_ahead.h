#pragma once

#include <map>
#include <string>

// What the tests of a file all need is read once, before they are forked off.
inline std::multimap<std::string, void (*)()> &readAhead()
{
    static std::multimap<std::string, void (*)()> byFile;
    return byFile;
}
