#pragma once
#include <functional>
#include <optional>
#include <string>

// What all saved records have in common: where they lie, and that they can be read anew.
class SavedEntry {
public:
    enum Store { Archive, Preference }; // an entry of its own, or a text of MPlayerPrefs

    SavedEntry(const SavedEntry &) = delete;
    SavedEntry &operator=(const SavedEntry &) = delete;

    void forget() { isRead = false; } // the next use reads it again
    std::string load() const;         // the text that was saved last
    static void forgetAll();          // after the archive was replaced
    // The key of a record in use that would be another one when saved and read again; "" when there is none.
    // One of them may be so by its nature.
    static std::string firstUnfaithful(std::string_view apartFrom);

protected:
    SavedEntry(std::string key, Store store);
    ~SavedEntry();
    void store(const std::string &text) const;
    void putAside(const std::string &text) const;

    bool isRead = false;

private:
    virtual bool readsBack() const = 0;

    const std::string key;
    const Store where;
    SavedEntry *next; // of the chain of all records
};

// A feature's record in the save. It is read on first use and saved as a whole:
//
//     static Saved<SkinShop> shop("36");
//     shop->left -= 1;
//     shop.save();
//
// The record has Parse() and ToString(), unless other functions are named.
template<class Record> class Saved final : public SavedEntry {
public:
    using Parse = std::optional<Record> (*)(const std::string &);
    using Format = std::string (*)(const Record &);

    explicit Saved(std::string key, Store store = Archive)
        : Saved(
              std::move(key), Record::Parse, [](const Record &record) { return record.ToString(); }, store)
    {
    }
    Saved(std::string key, Parse parse, Format format, Store store = Archive)
        : SavedEntry(std::move(key), store), parse(parse), format(format)
    {
    }

    // True when it was read just now: for owners that have more to do then, such as catching up with the
    // date.
    bool readIfDue()
    {
        if (isRead)
            return false;
        isRead = true;
        record = read(load());
        return true;
    }

    Record &operator*() { return readIfDue(), record; }
    Record *operator->() { return &**this; }

    void save() { store(format(**this)); }

    Record read(const std::string &text) const
    {
        if (text.empty())
            return Record();
        if (auto found = parse(text))
            return std::move(*found);
        putAside(text);
        return Record();
    }

private:
    bool readsBack() const override
    {
        const std::string text = format(record);
        const auto again = parse(text);
        return text.empty() || (again && format(*again) == text);
    }

    const Parse parse;
    const Format format;
    Record record;
};
