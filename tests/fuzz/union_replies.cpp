#include "features/union/replies.h"

// No reply ends the game, or brings a tag or an endless text into a window.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t *data, size_t size)
{
    const std::string text(reinterpret_cast<const char *>(data), size);
    const auto check = [](const std::string &shown) {
        if (shown.size() > 500 || shown.find('<') != std::string::npos)
            __builtin_trap();
    };
    const UnionJsonSingle single = UnionJsonSingle::Parse(text);
    for (const std::string &shown :
         {single.msg, single.info.name, single.info.notice, ChatInfo::Parse(text).name})
        check(shown);
    for (const UnionMemberInfo &member : UnionMembersJson::Parse(text).members)
        check(member.role_name);
    for (const PackInfo &packet : RedPackJson::Parse(text).packs)
        check(packet.name);
    return 0;
}
