/*
 * Turns goods, heroes and achievements into texts of the save and back. The texts nest by
 * separator: a hero splits at ";" into sections, a section at "," into records, a goods record at
 * ":" into head and attributes, and "_" parts the innermost fields. Writers append to one string
 * through addHead and addJoined; parsers take the pieces in the same order through RecordReader,
 * so both sides must change together.
 */
#include "data/save/records.h"
#include "data/save/record_reader.h"

template<class Record>
static void addJoined(const std::vector<Record> &records, const char *separator, std::string &text)
{
    // The address, not the value, tells which record is first, so equal records still get their
    // separator. An empty list adds nothing.
    for (const Record &record : records) {
        if (&record != &records.front())
            text += separator;
        if constexpr (requires { record.addTo(text); })
            record.addTo(text);
        else
            text += record.ToString();
    }
}

template<class... Fields> static void addHead(std::string &text, const Fields &...fields)
{
    ((text += toText(fields), text += '_'), ...);
    // Drops the "_" after the last field. A call without fields would cut the caller's own text.
    text.pop_back();
}

template<class Record> static std::optional<Record> ifSound(const RecordReader &reader, Record record)
{
    // Ask only after the last piece was taken, since each read can still spoil the reader.
    return reader.sound() ? std::optional(std::move(record)) : std::nullopt;
}

// A damaged one spoils its record here, while AttributeSaveData::Parse makes the best of it.
static std::optional<AttributeSaveData> attribute(const std::string &text)
{
    // Empty text counts as a default attribute, not as damage.
    if (text.empty())
        return AttributeSaveData();
    RecordReader pieces(text, "_");
    AttributeSaveData data;
    data.ID = pieces.number();
    data.Value = pieces.decimal();
    return ifSound(pieces, data);
}

static std::optional<int> number(const std::string &text)
{
    return toInt(text);
}

// --- Goods

void GoodsSaveData::addTo(std::string &text) const
{
    addHead(text, ID, Num, Level, Quality, exp, BoolValue);
    text += SeparatorString::goodSaveData[0];
    addJoined(Attribute, SeparatorString::goodSaveData[1], text);
}

std::string GoodsSaveData::ToString() const
{
    std::string text;
    addTo(text);
    return text;
}

std::optional<GoodsSaveData> GoodsSaveData::Parse(const std::string &text)
{
    RecordReader parts(text, SeparatorString::goodSaveData[0]);
    // The head has a reader of its own, so both are asked at the end.
    // "6001_1_5_3_0_0:12_0.05=14_30" gives six head pieces and two attributes, 12 with 0.05 and 14
    // with 30. Without ":" the list is a missing piece, and the text is refused.
    RecordReader pieces(parts.text(), "_");
    GoodsSaveData data;
    for (int *field : {&data.ID, &data.Num, &data.Level, &data.Quality, &data.exp})
        *field = pieces.number();
    data.BoolValue = pieces.truth();
    data.Attribute = parts.list(SeparatorString::goodSaveData[1], attribute);
    return pieces.sound() ? ifSound(parts, std::move(data)) : std::nullopt;
}

// --- Heroes

std::string RoleSaveData::ToString() const
{
    const char *const end = SeparatorString::roleSaveData[0];
    const char *const between = SeparatorString::roleSaveData[1];
    std::string text;
    addHead(text, ID, Level, Quality, Exp, breakExp, isOwn, isNew, useSkinId, SkinLevel);
    addJoined(Equipments, between, text += end);
    addJoined(Runes, between, text += end);
    Zecter.addTo(text += end);
    addJoined(Skills, between, text += end);
    text += end + join(tiesLevel, "_") + end;
    addJoined(Cards, between, text);
    return text += end;
}

std::optional<RoleSaveData> RoleSaveData::Parse(const std::string &text)
{
    const char *const between = SeparatorString::roleSaveData[1];
    RecordReader sections(text, SeparatorString::roleSaveData[0]);
    RecordReader pieces(sections.text(), "_");
    RoleSaveData data;
    for (int *field : {&data.ID, &data.Level, &data.Quality, &data.Exp, &data.breakExp})
        *field = pieces.number();
    data.isOwn = pieces.truth();
    data.isNew = pieces.truth();
    data.useSkinId = pieces.number();
    // A head of eight pieces has no skin level and gets 1; an unreadable ninth still spoils the
    // hero.
    data.SkinLevel = pieces.left() ? pieces.number() : 1;

    data.Equipments = sections.list(between, GoodsSaveData::Parse);
    data.Runes = sections.list(between, GoodsSaveData::Parse);
    // Read as a list, so that an empty section is allowed and leaves the slot empty.
    if (const auto zecter = sections.list(between, GoodsSaveData::Parse); !zecter.empty())
        data.Zecter = zecter.front();
    data.Skills = sections.list(between, attribute);
    if (auto levels = sections.list("_", number); !levels.empty())
        data.tiesLevel = std::move(levels);
    // The last ";" of ToString makes an empty eighth section; seven mean that the text ends with
    // the cards.
    if (sections.size() == 7)
        data.Cards = sections.list(between, GoodsSaveData::Parse);
    return pieces.sound() ? ifSound(sections, std::move(data)) : std::nullopt;
}

// --- Achievements

// Truth is written in words here, and "1" is none.
static std::string word(bool value)
{
    return value ? "True" : "False";
}
static std::optional<bool> readWord(const std::string &text)
{
    // toBool would take the digits too, so they are refused before it is asked.
    return text == "1" || text == "0" ? std::nullopt : toBool(text);
}

std::string AchievementSaveData::ToString() const
{
    std::string text;
    addHead(text, ID, word(isReached), word(isAwardGet), word(isTeachFinish), word(isShow), passedTimes,
            intensifyTimes);
    return text;
}

std::optional<AchievementSaveData> AchievementSaveData::Parse(const std::string &text)
{
    RecordReader pieces(text, "_");
    AchievementSaveData data;
    data.ID = pieces.number();
    for (bool *field : {&data.isReached, &data.isAwardGet, &data.isTeachFinish, &data.isShow})
        *field = pieces.record(readWord);
    data.passedTimes = pieces.number();
    data.intensifyTimes = pieces.number();
    return ifSound(pieces, data);
}
