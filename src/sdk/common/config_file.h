#pragma once
#include "engine/core/fields.h"
#include <functional>
#include <string>
#include <vector>

// The SDK's configurations are XML documents, plain or scrambled. A newer copy in the app's own folder goes
// before the one that was shipped as "data/<name>"; when it turns out to be damaged it is thrown away.

// Fills a record for each element below the root. `add` gives the next record, and its fields. False when
// there is no such configuration, or none that can be read.
bool loadConfig(const std::string &name, const std::function<void *()> &add, const FieldTable &fields);

template<class Record> std::vector<Record> loadConfig(const std::string &name)
{
    std::vector<Record> records;
    loadConfig(
        name, [&]() -> void * { return &records.emplace_back(); }, fieldsOf<Record>());
    return records;
}
