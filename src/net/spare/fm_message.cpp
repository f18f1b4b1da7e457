#include "net/spare/fm_message.h"
#include "engine/text/delimited.h"
#include "net/chat/chat_msg.h"

std::string FmMessage::ToString() const
{
    return join(std::vector{toText(srcId), toText(dstId), toText(int(type)), content, toText(msgState)},
                SPLIT_CH);
}

std::optional<FmMessage> FmMessage::Parse(std::string_view text)
{
    const auto fields = split(text, SPLIT_CH);
    if (fields.size() < 4)
        return {};
    const auto source = toUserId(fields[0]), destination = toUserId(fields[1]), type = toUserId(fields[2]),
               state = toUserId(fields.size() > 4 ? fields[4] : "0");
    if (!source || !destination || !type || *type > UINT8_MAX || !state)
        return {};
    return FmMessage{*source, *destination, uint8_t(*type), fields[3], *state};
}

void LoginMsg::Serialize(RAZid::DataStream &writer) const
{
    writer.WriteString16(name);
    writer.WriteInt32(level);
    writer.WriteString16(srcIcon);
}
