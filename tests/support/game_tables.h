#pragma once

#include "data/tables/load_datas.h"
#include "data/tables/table.h"
#include "engine/core/log.h"

// The tables that the game comes with.
inline void readGameTables()
{
    const Log::Capture quiet;
    readTables(TableFile::all());
}
