#pragma once
#include "framework/core/single_mono.h"
#include "net/chat/chat_msg.h"

#include <array>

// The rooms and the one outgoing message of the chat's older fronts.
class NewChatManager final : public SingleMono<NewChatManager> {
public:
    static constexpr std::array<std::string_view, 8> faceNames{"bqjx", "bqsx", "bqjy", "bqsb",
                                                               "bqbq", "bqfh", "bqgl", "bqsmm"};
    static size_t ParseFaceIndex(std::string_view text); // "[表情]#3" is the third; the first when in doubt
    static std::string_view getBaseFaceName(std::string_view msg) { return faceNames[ParseFaceIndex(msg)]; }

    static void EnterFamilyChat(); // only for a member of a union
    static void TryEnterWorldChatRoom();

    ChatMsg &playerChatMsg(); // what a sender does not fill keeps its last value

private:
    std::optional<ChatMsg> _chatMsg;
};

// Samples of a message body: two numbers and a text that count on. No message has them.
template<int first> struct SampleChatBody : RAZid::IData {
    void Serialize(RAZid::DataStream &writer) const override
    {
        writer.WriteInt32(first);
        writer.WriteInt32(first + 1);
        writer.WriteString16(std::to_string(first + 2));
    }
    void Deserialize(RAZid::DataStream &reader) override
    {
        reader.ReadInt32();
        reader.ReadInt32();
        reader.ReadString16();
    }
};
using TestChatMsg = SampleChatBody<1>;
using TestChatBroadcastMsg = SampleChatBody<4>;
