#pragma once
#include "engine/core/fields.h"
#include <string>
#include <utility>
#include <vector>

// Values, lists and records with FIELDS as JSON. Reading throws when the text is damaged; members that it
// lacks keep what they are.
void readJson(const std::string &json, const FieldType &type, void *value);
std::string writeJson(const FieldType &type, const void *value);

// The members of an object, each with its value still in JSON.
std::vector<std::pair<std::string, std::string>> jsonMembers(const std::string &json);
