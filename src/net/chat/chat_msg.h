// The records that chat clients exchange.
#pragma once
#include "net/wire/message.h"

std::optional<uint64_t> toUserId(std::string_view text);
std::string readWords(RAZid::DataStream &reader); // the beginning, when it is longer than anybody writes

struct ChatMsg : RAZid::IData {
    enum Type { Ordinary, Horn, Notice }; // in a private conversation, the horn is a red packet
    static constexpr auto SPLIT_CH = "|";

    int type = Ordinary;
    uint32_t cid = 0, eid = 0;
    uint64_t srcUserId = 0, dstUserId = 0;
    int srcLevel = 0, srcFace = 0, vip = 0;
    std::string srcIcon, srcName, msg, date, allyName;
    int allyLevel = 0; // the sender's VIP level travels here
    std::string birthday, constellation, signature, city;
    int charmValue = 0, familyRedpackId = 0;

    void Serialize(RAZid::DataStream &writer) const override { write(writer, true); }
    void Deserialize(RAZid::DataStream &reader) override { read(reader, true); }
    // The lines of a union's cache leave out its name.
    void WorldSerialize(RAZid::DataStream &writer) const { write(writer, false); }
    void WorldDeserialize(RAZid::DataStream &reader) { read(reader, false); }

    std::string ToString() const;
    static std::optional<ChatMsg> Parse(std::string_view text);

private:
    void write(RAZid::DataStream &writer, bool withUnion) const;
    void read(RAZid::DataStream &reader, bool withUnion);
};
