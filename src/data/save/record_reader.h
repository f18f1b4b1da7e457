#pragma once
#include "engine/text/dates.h"
#include "engine/text/delimited.h"
#include <optional>

// Reads the pieces of a save record in their order. One that is missing or does not read as its type spoils
// the whole record, which is asked once, at the end:
//
//     RecordReader pieces(text, "_");
//     record.ID = pieces.number();
//     record.isOwn = pieces.truth();
//     return pieces.sound() ? std::optional(record) : std::nullopt;
class RecordReader {
public:
    RecordReader(std::string_view text, std::string_view separator) : pieces(split(text, separator)) {}

    std::string text() { return next < pieces.size() ? pieces[next++] : (isSound = false, std::string()); }
    int number() { return sound(toInt(text())); }
    float decimal() { return sound(toFloat(text())); }
    bool truth() { return sound(toBool(text())); } // "1", "0", "True" or "False"
    DateTime date() { return sound(DateTime::parse(text())); }
    std::vector<int> numbers(std::string_view separator)
    {
        return list<int>(separator, [](const std::string &piece) { return toInt(piece); });
    }
    // A piece that is a record of its own, or a list of them; an empty list has no pieces.
    template<class Record> Record record(std::optional<Record> (*parse)(const std::string &))
    {
        return sound(parse(text()));
    }
    template<class Record>
    std::vector<Record> list(std::string_view separator, std::optional<Record> (*parse)(const std::string &))
    {
        std::vector<Record> records;
        if (const std::string all = text(); !all.empty())
            for (const std::string &piece : split(all, separator))
                records.push_back(sound(parse(piece)));
        return records;
    }

    size_t size() const { return pieces.size(); }
    size_t left() const { return pieces.size() - next; }
    bool sound() const { return isSound; }

private:
    template<class T> T sound(std::optional<T> value)
    {
        isSound = isSound && value;
        return value ? std::move(*value) : T();
    }

    std::vector<std::string> pieces;
    size_t next = 0;
    bool isSound = true;
};
