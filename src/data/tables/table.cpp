/*
 * Keeps a list of all tables and reads them in parallel. Each table enters itself when it is
 * constructed and leaves when it is destroyed, so all() can be passed to readTables() without
 * naming any table.
 */
#include "data/tables/table.h"
#include <algorithm>
#include <atomic>
#include <exception>
#include <fmt/format.h>
#include <stdexcept>
#include <thread>

static std::vector<const TableFile *> &registry()
{
    // Tables are static objects of several source files, constructed in no fixed order between
    // them. A static inside the function exists as soon as the first one registers, and outlives
    // them all.
    static std::vector<const TableFile *> tables;
    return tables;
}

TableFile::TableFile(const char *name, const char *tag, When when) : name(name), tag(tag), when(when)
{
    registry().push_back(this);
}

TableFile::~TableFile()
{
    std::erase(registry(), this);
}

std::span<const TableFile *const> TableFile::all()
{
    return registry();
}

void TableFile::noSuchRow(int id) const
{
    throw std::out_of_range(fmt::format("{} has no row {}", name, id));
}

std::optional<int> LevelTable::find(int level) const
{
    const auto found = values.find(level);
    return found == values.end() ? std::optional<int>() : found->second;
}

// Does not read the file on demand, so the table has to be read before; a missing level throws.
int LevelTable::at(int level) const
{
    if (const auto value = find(level))
        return *value;
    noSuchRow(level);
}

void LevelTable::read() const
{
    values = LoadDatas::LoadSingleData(name, tag, level, value);
    wasRead = true;
}

const FieldTable &TableFile::fields() const
{
    static const FieldTable none;
    return none;
}

void readTables(std::span<const TableFile *const> tables)
{
    std::vector<std::exception_ptr> failures(tables.size());
    std::atomic<size_t> next = 0;
    // Each worker draws the next index from the counter, so no table is read twice. A failure goes
    // into the slot of its own table, which needs no lock.
    const auto work = [&] {
        for (size_t i; (i = next++) < tables.size();)
            try {
                tables[i]->read();
            } catch (...) {
                failures[i] = std::current_exception();
            }
    };
    {
        // hardware_concurrency() may return 0, hence the 1. The calling thread works as well, so
        // one fewer is started.
        const size_t threads =
            std::min<size_t>(std::max(1u, std::thread::hardware_concurrency()), tables.size());
        std::vector<std::jthread> others;
        for (size_t i = 1; i < threads; ++i)
            others.emplace_back(work);
        work();
    }
    // The block above has joined all threads, so the slots are final. The first failure in table
    // order is thrown, not the earliest in time.
    for (const auto &failure : failures)
        if (failure)
            std::rethrow_exception(failure);
}
