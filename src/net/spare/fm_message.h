// Two records of the chat server that the game has no use for at present.
#pragma once
#include "net/wire/message.h"

struct FmMessage {
    enum Type : uint8_t {
        MSG_TYPE_FRIEND = 1,
        MSG_TYPE_CHAT,
        MSG_TYPE_MONEY_TREE,
        MSG_TYPE_SYSTEM_REWARD,
        MSG_TYPE_FAMILY_APPLY,
        MSG_TYPE_FAMILY_INVITE,
        MSG_TYPE_FAMILY_SELFEXIT,
        MSG_TYPE_FAMILY_FORCEEXIT,
        MSG_TYPE_FAMILY_PROMOTION,
        MSG_TYPE_FAMILY_DEMOTION,
        MSG_TYPE_RANK,
        MSG_TYPE_FAMILY_INVITE_RESULT,
    };
    static constexpr auto SPLIT_CH = "#", CONTENT_SPLIT_CH = "|";

    uint64_t srcId = 0, dstId = 0;
    uint8_t type = 0;
    std::string content;
    uint64_t msgState = 0;

    std::string ToString() const;
    static std::optional<FmMessage> Parse(std::string_view text);
};

struct LoginMsg : RAZid::IData {
    std::string name;
    int level = 0;
    std::string srcIcon;

    void Serialize(RAZid::DataStream &writer) const override;
    void Deserialize(RAZid::DataStream &) override {} // it is only ever sent
    std::string ToString() const { return name + "|" + std::to_string(level) + "|" + srcIcon; }
};
