// The root element of a preference file tells which save it is, and holds a checksum of the whole text:
//
//     <preferences generation="412" checksum="5d1c09e2a7b3f480">
//
// Readers that know neither attribute pass over them. Either one marks a sealed file, so that damage to the
// other is noticed too.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

std::string openSeal(uint64_t generation); // the attributes, with room for the checksum
void closeSeal(std::string &xml);          // fills it in; a text without the attributes stays as it is

// None when the text was changed or cut. 0 for a document without a seal, of which only the form can be
// checked.
std::optional<uint64_t> generationOf(std::string_view xml);
