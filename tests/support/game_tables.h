#pragma once

#include "data/tables/load_datas.h"
#include "data/tables/table.h"
#include "engine/core/log.h"
#include "support/read_ahead.h"

// The tables that the game comes with.
inline void readGameTables()
{
    const Log::Capture quiet;
    std::vector<const TableFile *> missing;
    std::ranges::remove_copy_if(TableFile::all(), std::back_inserter(missing), &TableFile::isRead);
    readTables(missing);
}

static const bool gameTablesAreReadAhead = readAhead().emplace(__BASE_FILE__, readGameTables).second;
