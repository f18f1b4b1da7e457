/*
 * Parses one reply as each of the union models in turn and checks the texts that windows show from
 * it. A model is read through read(), which checks its message, and the texts inside it then go
 * through check(), which traps on a long text or a tag. Most inputs fit no model well, so the
 * parsers also have to cope with replies meant for another one.
 */
#include "engine/text/delimited.h"
#include "features/union/replies.h"

namespace {

// Traps if one of the texts is over 500 bytes or holds a "<"; exactly 500 still passes.
void check(const auto &...shown)
{
    if (((shown.size() > 500 || shown.find('<') != std::string::npos) || ...))
        __builtin_trap();
}

template<class Model> Model read(const std::string &reply)
{
    const Model model = Model::Parse(reply);
    check(model.msg);
    return model;
}

void checkUnion(const UnionInof &info)
{
    check(info.name, info.role_name, info.ownerId, info.icon, info.notice);
    for (const std::string &title : info.Levelprefix)
        check(title);
    for (const DiscountInfo &buyer : info.Discountinfo)
        check(buyer.name);
}

// The news colours its names; no other tag may stand in it.
std::string uncoloured(const std::string &line)
{
    // Splitting at a tag and joining with nothing removes it wherever it stands:
    // "<color=#EEAE04FF>Ann</color> left" becomes "Ann left". A tag of another colour keeps its
    // "<" and is caught by check().
    return join(split(join(split(line, "<color=#EEAE04FF>"), ""), "</color>"), "");
}

} // namespace

// No reply ends the game, or brings a tag or an endless text into a window, whichever model reads it.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t *data, size_t size)
{
    const std::string text(reinterpret_cast<const char *>(data), size);
    read<UnionIDinfo>(text);
    read<URLbackInfo>(text);
    read<LikeInfo>(text);
    read<ServerIdJson>(text);

    checkUnion(read<UnionJsonSingle>(text).info);
    // The list is a member of the returned model, which the range loop keeps alive until it ends.
    for (const UnionInof &info : read<UnionJsonAll>(text).infos)
        checkUnion(info);
    for (const UnionMemberInfo &member : read<UnionMembersJson>(text).members)
        check(member.role_name, member.uid);
    for (const ApplyInfo &request : read<UnionApplyInfoList>(text).applyInfos)
        check(request.name);
    for (const UnionModelInfo &avatar : read<UnionModelJson>(text).infos)
        check(avatar.role_name);
    for (const Dynamicmsg &line : read<UnionDynamicInfo>(text).applyInfos)
        check(line.time, uncoloured(line.msg));
    for (const EventInfo &event : read<EventInfoJson>(text).SysInfos)
        check(event.message, event.realmsg, event.time);

    const auto packets = read<RedPackJson>(text);
    for (const PackInfo &packet : packets.packs)
        check(packet.name, packet.redPackName);
    for (const auto &ranks : {packets.ranks, read<GetRedPackJson>(text).ranks})
        for (const PackRank &rank : ranks)
            check(rank.name);

    const auto applicant = read<UnionerApply>(text);
    const auto card = read<ChatInfo>(text);
    check(applicant.name, applicant.uid, card.name, card.uid, card.allianceName, card.icon);
    return 0;
}
