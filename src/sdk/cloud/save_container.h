#pragma once
#include "engine/text/ordered_map.h"
#include <optional>
#include <string>

// The files of a save, by the key under which the publisher's side knows each of them.
using SavedFiles = OrderedMap<std::string, std::string>;

// All files as one: a readable header that names each with its length, then their bytes back to back.
std::string zipFile(const SavedFiles &files);
std::optional<SavedFiles> unZipFile(const std::string &container); // none when it is damaged
