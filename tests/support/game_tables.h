/*
 * Reads the game's tables with the log kept quiet, skipping those already read, so that calling it
 * again costs little.
 */
#pragma once

#include "data/tables/load_datas.h"
#include "data/tables/table.h"
#include "engine/core/log.h"
#include "support/read_ahead.h"

// The tables that the game comes with.
inline void readGameTables()
{
    const Log::Capture quiet;
    for (const TableFile *table : TableFile::all())
        if (!table->isRead())
            table->read();
}

// __BASE_FILE__ is the source being compiled, not this header, so the entry belongs to the test
// that includes it.
static const auto gameTablesAreReadAhead = readAhead().emplace(__BASE_FILE__, readGameTables);
