/*
 * Puts a chat line into two forms: a binary stream and text with separators. Neither names its
 * fields, so writer and reader must keep the same order. The forms differ in content: the text
 * carries the receiver and the profile fields but no date, while the stream has the date and
 * leaves those out.
 */
#include "net/chat/chat_msg.h"
#include "engine/text/beginning.h"
#include "engine/text/delimited.h"

#include <charconv>

// The whole text must be a decimal number: "12a", "-5", an empty text and values beyond 64 bits
// all give none.
std::optional<uint64_t> toUserId(std::string_view text)
{
    uint64_t id = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), id);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(id) : std::nullopt;
}

std::string readWords(RAZid::DataStream &reader)
{
    return std::string(beginning(reader.ReadString16(), Outside::text));
}

void ChatMsg::write(RAZid::DataStream &writer, bool withUnion) const
{
    writer.WriteInt32(type);
    writer.WriteUInt64(srcUserId);
    writer.WriteInt32(srcLevel);
    writer.WriteString16(srcIcon);
    writer.WriteString16(srcName);
    writer.WriteString16(msg);
    // The stream doesn't tell whether the name is in it. A reader with the other setting would
    // take the level's byte for the start of a text.
    if (withUnion)
        writer.WriteString16(allyName);
    // One byte travels, so only levels from 0 to 255 arrive unchanged.
    writer.WriteByte(uint8_t(allyLevel));
    writer.WriteString16(date);
}

void ChatMsg::read(RAZid::DataStream &reader, bool withUnion)
{
    type = reader.ReadInt32();
    srcUserId = reader.ReadUInt64();
    srcLevel = reader.ReadInt32();
    srcIcon = readWords(reader);
    srcName = readWords(reader);
    msg = readWords(reader);
    if (withUnion)
        allyName = readWords(reader);
    allyLevel = reader.ReadByte();
    date = readWords(reader);
}

std::string ChatMsg::ToString() const
{
    std::vector fields{toText(type),       toText(srcUserId), toText(dstUserId), toText(srcLevel),
                       toText(srcFace),    srcIcon,           srcName,           msg,
                       toText(vip),        allyName,          toText(allyLevel), birthday,
                       toText(charmValue), constellation,     signature,         city};
    // A separator within a field would shift all fields after it in Parse, so each text goes
    // through plain first.
    for (std::string &field : fields)
        field = plain(field, SPLIT_CH);
    return join(fields, SPLIT_CH);
}

std::optional<ChatMsg> ChatMsg::Parse(std::string_view text)
{
    const auto fields = split(text, SPLIT_CH);
    // Lines may end after 9, 11 or 16 fields. Lengths between count as the shorter form: with 10
    // fields the union's name is ignored.
    if (fields.size() < 9)
        return {};
    bool isSound = true;
    // Remembers a failure and reads on with 0; one bad number makes Parse reject the whole line at
    // the end.
    const auto number = [&](auto read) {
        isSound = isSound && read;
        return read.value_or(0);
    };
    ChatMsg line;
    line.type = number(toInt(fields[0]));
    line.srcUserId = number(toUserId(fields[1]));
    line.dstUserId = number(toUserId(fields[2]));
    line.srcLevel = number(toInt(fields[3]));
    line.srcFace = number(toInt(fields[4]));
    line.srcIcon = fields[5];
    line.srcName = fields[6];
    line.msg = fields[7];
    line.vip = number(toInt(fields[8]));
    if (fields.size() >= 11) {
        line.allyName = fields[9];
        line.allyLevel = number(toInt(fields[10]));
    }
    if (fields.size() >= 16) {
        line.birthday = fields[11];
        line.charmValue = number(toInt(fields[12]));
        line.constellation = fields[13];
        line.signature = fields[14];
        line.city = fields[15];
    }
    return isSound ? std::optional(line) : std::nullopt;
}
