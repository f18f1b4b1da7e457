#pragma once
#include <string>
#include <string_view>

// A table as it is shipped: an object stream that holds one text, which is the enciphered XML.
std::string packTable(std::string_view xml);
// The XML in UTF-16, as the XML reader takes it. Throws when the file is damaged.
std::string unpackTable(std::string file);
