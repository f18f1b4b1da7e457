#pragma once
#include "data/tables/load_datas.h"
#include <optional>
#include <span>

// A static table of the game: its file, and its rows once they were read. Rows stay where they are and are
// read-only (`const`), except where a manager keeps the player's progress on them. The tag of the rows is the
// file's name, unless another one is given.
class TableFile {
public:
    enum When { AtStart, OnFirstUse };

    const std::string name, tag;
    static std::span<const TableFile *const> all(); // of the whole game

    virtual ~TableFile();
    virtual void read() const = 0; // throws when the file is missing or damaged
    bool isRead() const { return wasRead; }

    // For those who check all tables alike. A table of numbers has neither fields nor rows.
    virtual const FieldTable &fields() const;
    virtual void eachRow(const std::function<void(const void *row)> &) const {}

protected:
    TableFile(const char *name, const char *tag, When when);
    void ready() const
    {
        if (when == OnFirstUse && !wasRead)
            read();
    }
    [[noreturn]] void noSuchRow(int id) const;

    const When when;
    mutable bool wasRead = false;
};

// Rows in the order of the file.
template<class M> class Table final : public TableFile {
public:
    explicit Table(const char *name, When when = AtStart) : Table(name, name, when) {}
    Table(const char *name, const char *tag, When when = AtStart) : TableFile(name, tag, when) {}

    const LoadDatas::Rows<M> &all() const { return ready(), rows; }
    auto begin() const { return all().begin(); }
    auto end() const { return all().end(); }
    size_t size() const { return all().size(); }
    bool empty() const { return all().empty(); }
    // By position from 0, which has to exist.
    const std::shared_ptr<M> &operator[](size_t position) const { return all().at(position); }
    // The first row with this value in a column, or none.
    template<class Column> std::shared_ptr<M> find(Column column, int value) const
    {
        for (const auto &row : all())
            if ((*row).*column == value)
                return row;
        return nullptr;
    }

    void read() const override
    {
        rows = LoadDatas::LoadData<M>(name, tag);
        wasRead = true;
    }
    const FieldTable &fields() const override { return fieldsOf<std::remove_const_t<M>>(); }
    void eachRow(const std::function<void(const void *)> &visit) const override
    {
        for (const auto &row : all())
            visit(row.get());
    }

private:
    mutable LoadDatas::Rows<M> rows;
};

// Rows by their id, also walked in the order of the file as pairs of id and row.
template<class M> class TableById final : public TableFile {
public:
    explicit TableById(const char *name, When when = AtStart) : TableById(name, name, when) {}
    TableById(const char *name, const char *tag, When when = AtStart) : TableFile(name, tag, when) {}

    const LoadDatas::RowsById<M> &all() const { return ready(), rows; }
    auto begin() const { return all().begin(); }
    auto end() const { return all().end(); }
    size_t size() const { return all().size(); }
    bool empty() const { return all().empty(); }
    bool contains(int id) const { return all().contains(id); }

    // The row of an id that may not exist: then none.
    std::shared_ptr<M> find(int id) const
    {
        const auto *row = all().find(id);
        return row ? *row : nullptr;
    }
    // The row of an id that has to exist.
    const std::shared_ptr<M> &at(int id) const
    {
        if (const auto *row = all().find(id))
            return *row;
        noSuchRow(id);
    }

    void read() const override
    {
        rows = LoadDatas::LoadDataToDic<M>(name, tag);
        wasRead = true;
    }
    const FieldTable &fields() const override { return fieldsOf<std::remove_const_t<M>>(); }
    void eachRow(const std::function<void(const void *)> &visit) const override
    {
        for (const auto &[id, row] : all())
            visit(row.get());
    }

private:
    mutable LoadDatas::RowsById<M> rows;
};

// One number for each level.
class LevelTable final : public TableFile {
public:
    LevelTable(const char *name, const char *level, const char *value)
        : TableFile(name, name, AtStart), level(level), value(value)
    {
    }

    size_t size() const { return values.size(); }
    std::optional<int> find(int level) const;
    int at(int level) const; // has to exist

    void read() const override;

private:
    const char *level, *value;
    mutable std::map<int, int> values;
};

// Reads tables on several threads: deciphering takes most of the time, and the files are independent. Throws
// what the first damaged one throws, when all others are read.
void readTables(std::span<const TableFile *const> tables);
