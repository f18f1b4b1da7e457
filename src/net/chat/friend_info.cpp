/*
 * Builds the profile of a private chat partner from a conversation, from fixed values, or from a
 * map of texts. The first two start from the struct's defaults and set a few fields, while loading
 * from a map overwrites an existing profile. The id is held as text throughout and becomes a
 * number when asked for.
 */
#include "net/chat/friend_info.h"
#include "engine/device/device.h"
#include "engine/text/numbers.h"
#include "net/chat/chat_manager.h"

// The fallback serves a missing key only. A key with an empty value yields "", which is why Load
// tests birthday and city once more.
static std::string GetOrDefault(const FriendInfo::User &user, const char *key, const char *otherwise = "")
{
    const auto found = user.find(key);
    return found == user.end() ? otherwise : found->second;
}

FriendInfo FriendInfo::FromChatMsgData(const ChatMsgData &cmd)
{
    FriendInfo partner;
    partner.id = std::to_string(cmd.otherId);
    partner.name = cmd.name;
    partner.face = cmd.face;
    partner.vip = cmd.vip;
    partner.level = cmd.level;
    return partner;
}

// Its Uid() is 0, as for an unreadable id, so `isNpc` is what tells it apart.
FriendInfo FriendInfo::GetNPCInfo()
{
    FriendInfo keeper;
    keeper.id = "0";
    keeper.name = "Lantern Keeper";
    keeper.vip = 3;
    keeper.level = 99;
    keeper.status = keeper.shopstatus = 1;
    keeper.online = keeper.isNpc = true;
    return keeper;
}

// Fields that are not set here, such as `online`, `cid` and `canSteal`, keep what they held
// before.
void FriendInfo::Load(const User &user)
{
    // A missing key and a value that is no number both give 0.
    const auto number = [&](const char *key) { return toInt(GetOrDefault(user, key)).value_or(0); };
    id = GetOrDefault(user, "id", "-1");
    name = GetOrDefault(user, "name", "null");
    sex = number("sex");
    face = number("face");
    vip = number("vip");
    level = number("level");
    faceType = number("faceType");
    const std::string npc = GetOrDefault(user, "isNpc");
    // The flag may come as a word or as a number: "true", "True" and "1" all count, "0" does not.
    isNpc = npc == "true" || npc == "True" || number("isNpc") != 0;
    faceName = GetOrDefault(user, "faceData");
    status = number("status");
    shopstatus = number("shopStatus");
    charm = number("charm");
    birthday = GetOrDefault(user, "birthday");
    if (birthday.empty())
        birthday = "1900-1-1";
    city = GetOrDefault(user, "city");
    if (city.empty())
        city = Device::language() == "zh" ? "地球" : "Earth";
    suit = GetOrDefault(user, "constellation");
    sign = GetOrDefault(user, "sign");
    skillStr = GetOrDefault(user, "skill");
    partSuit = GetOrDefault(user, "partSuit");
}

uint64_t FriendInfo::Uid() const
{
    return toUserId(id).value_or(0);
}
