/*
 * Turns the service's JSON replies into the models of the union windows. Each model's Parse hands
 * parse() a reader for the payload and, where needed, a rule for which statuses carry one. parse()
 * reads the status and message, then lets the reader walk the data through Value, which throws
 * Miss at the first thing that is absent or of the wrong form. Such a reply ends up as an empty
 * model with the status Malformed, so callers do not see half-read data. Text for display is
 * shortened on the way in.
 */
#include "features/union/replies.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/union.h"
#include "engine/text/delimited.h"
#include "engine/text/utf8.h"
#include "framework/core/m_debug.h"
#include "framework/notice/tips_window.h"
#include "framework/text/text.h"
#include "sdk/common/lenient_json.h"
#include <nlohmann/json.hpp>

namespace unions {
namespace {

constexpr size_t longestName = 24, longestText = 120;

// Ids and times go back to the service, and are compared with the player's own: they stay whole.
size_t longestOf(std::string_view key)
{
    return key.ends_with("id") || key.ends_with("Id") || key.ends_with("time") ? longestText : longestName;
}

// Cuts by code points and not by bytes, so a letter is not split: 24 Chinese characters stay whole
// although they take 72 bytes in UTF-8.
std::string showable(const std::string &outside, size_t longest = longestName)
{
    return plain(toUtf8(toCodePoints(outside).substr(0, longest)), "<>");
}

struct Miss {};

// A value of a reply. Asking it for what it does not have ends the reading of the whole reply.
struct Value {
    // Only a reference, so the JSON must outlive the Value. That is why texts parsed a second
    // time, such as the titles and buyers below, are first kept in a named variable.
    const Json &json;

    // Null counts as absent here, while operator[] passes it on and raw() then throws. A key
    // looked up in something that is not an object is simply absent.
    bool has(const char *key) const { return json.contains(key) && !json[key].is_null(); }
    Value operator[](const char *key) const { return json.contains(key) ? Value{json[key]} : throw Miss(); }

    std::string raw() const { return json.is_null() ? throw Miss() : textOf(json); }
    void to(int &number) const
    {
        const auto read = toInt(raw());
        number = read ? *read : throw Miss();
    }
    template<class Entry, class Read> void each(std::vector<Entry> &list, Read read) const
    {
        if (!json.is_array())
            throw Miss();
        for (const Json &element : json)
            read(Value{element}, list.emplace_back());
    }

    // These take pairs of a key and its field.
    void required(const char *key, auto &field, auto &...more) const
    {
        // The type of the field decides how it is read: strings are shortened by the limit for
        // their key, anything else is read as a number. The rest of the pairs follow by recursion,
        // so keys and fields must alternate.
        if constexpr (std::is_same_v<decltype(field), std::string &>)
            field = showable((*this)[key].raw(), longestOf(key));
        else
            (*this)[key].to(field);
        if constexpr (sizeof...(more) > 0)
            required(more...);
    }
    void optional(const char *key, auto &field, auto &...more) const
    {
        // An absent or null value leaves the field at its default, but one that is present and
        // unreadable still ends the reading.
        if (has(key))
            required(key, field);
        if constexpr (sizeof...(more) > 0)
            optional(more...);
    }
    // The key itself must be there; only its value may be null, which leaves the default.
    void nullable(const char *key, auto &field) const
    {
        if (!(*this)[key].json.is_null())
            required(key, field);
    }
};

bool onSuccess(int status)
{
    return status == 1;
}

// The models whose raw replies are written to the log before they are read.
template<class Model> constexpr bool isLogged =
    std::disjunction_v<std::is_same<Model, UnionJsonAll>, std::is_same<Model, UnionJsonSingle>,
                       std::is_same<Model, UnionIDinfo>, std::is_same<Model, URLbackInfo>,
                       std::is_same<Model, UnionApplyInfoList>, std::is_same<Model, UnionDynamicInfo>,
                       std::is_same<Model, UnionMembersJson>, std::is_same<Model, UnionerApply>>;

// The envelope, and for the statuses that have one the payload.
template<class Model>
Model parse(const std::string &reply, void (*read)(Value data, Model &), bool (*hasPayload)(int) = onSuccess)
{
    // An empty reply or one that is not JSON returns this untouched model, whose status is the
    // default and not Malformed.
    Model model;
    if (reply.empty())
        return model;
    if (isLogged<Model>)
        MDebug::Log(reply);
    const Json json = ParseToJson(reply);
    if (json.empty()) {
        MDebug::LogError("可能不是json或者没有内容，解析不成功");
        return model;
    }
    const auto status = toInt(optString(json, "status", ""));
    if (!status)
        MDebug::Log("没有status参数");
    // A missing or unreadable status becomes 0, which the rules for payloads then judge like any
    // other.
    model.status = status.value_or(0);
    try {
        if (const Value envelope{json}; envelope.has("msg"))
            model.msg = showable(envelope["msg"].raw(), longestText);
        // The data is looked up only when the status should have it, so a refusal without data is
        // still a well-formed reply with its message.
        if (hasPayload(model.status))
            read(Value{json}["data"], model);
    } catch (const Miss &) {
        // Clears what was read so far, the message included, before the status is set.
        model = {};
        model.status = Reply::Malformed;
    }
    return model;
}

// Gives a field's name as the key and the field itself, so KEY(id) becomes "id", to.id. It needs a
// variable named to, and renaming a field changes the key that is read.
#define KEY(field) #field, to.field

void readUnion(Value from, UnionInof &to)
{
    from.required(KEY(id), KEY(create_time), KEY(current_count), KEY(total_count), KEY(ownerId), KEY(level),
                  KEY(role_name), KEY(update_time));
    from.optional(KEY(icon), KEY(name), KEY(fighting_limit), KEY(need_approve));
    if (from.has("notice"))
        to.notice = showable(from["notice"].raw(), longestText);
}

void readWholeUnion(Value from, UnionInof &to)
{
    readUnion(from, to);
    // The name is optional in readUnion but must be there for the player's own union.
    from.required(KEY(name), KEY(money), KEY(update_contribution), KEY(update_money), KEY(daily_money),
                  KEY(contribution));
    from.optional(KEY(post), KEY(discount));

    // The titles come as JSON inside a text, keyed by level from "1". {"1":"A","2":"B"} puts A at
    // index 0, which is what GetPrefixByLevel expects. A gap in the numbers makes the whole reply
    // malformed.
    to.prefix = from["prefix"].raw();
    const Json titles = ParseToJson(to.prefix);
    for (size_t level = 1; level <= titles.size(); ++level)
        Value{titles}.required(toText(level).c_str(), to.Levelprefix.emplace_back());

    // Again a list inside a text, so it is parsed a second time; without buyers the list stays
    // empty.
    if (from.has("discount_info")) {
        const Json buyers = ParseToJsonList(from["discount_info"].raw());
        Value{buyers}.each(to.Discountinfo, [](Value buyer, DiscountInfo &info) {
            buyer.required("uid", info.uid, "name", info.name, "times", info.times);
        });
    }
}

void readMember(Value from, UnionMemberInfo &to)
{
    from.required(KEY(uid), KEY(leave_time), KEY(exit_time), KEY(contribution), KEY(week_contribution),
                  KEY(crystal), KEY(fighting), KEY(allianceId), KEY(post));
    from.nullable(KEY(role_name));
    from.nullable(KEY(enter_time));
}

void readApplicant(Value from, ApplyInfo &to)
{
    from.required(KEY(level), KEY(uid), KEY(fighting));
    from.nullable(KEY(name));
}

void readNews(Value from, Dynamicmsg &to)
{
    from.required(KEY(time));
    const std::string message = from["message"].raw();
    // The kind is the number before the first dash, or the whole message if there is none. "3-Ann"
    // gives kind 3, Ann as the person and the words of union_news_3; an unreadable number gives
    // kind 0 and no words.
    to.kind = toInt(message.substr(0, message.find('-'))).value_or(0);
    to.msg = Dynamicmsg::Parse(message);
    if (const auto parts = split(message, "-"); parts.size() > 1)
        to.who = showable(parts[1]);
}

void readEvent(Value from, EventInfo &to)
{
    from.required(KEY(id), KEY(time), KEY(type));
    to.message = showable(from["message"].raw(), longestText);
    // Works on the shortened message, so a name beyond the limit of 120 is already cut.
    to.realmsg = EventInfo::Parse(to.message);
}

void readPacket(Value from, PackInfo &to)
{
    from.required(KEY(uid), KEY(name), KEY(icon), KEY(redPackName), KEY(diamond), KEY(number), KEY(remainNum),
                  KEY(time));
}

void readSender(Value from, PackRank &to)
{
    from.required(KEY(uid), KEY(name), KEY(count));
}
void readGrabber(Value from, PackRank &to)
{
    from.required(KEY(uid), KEY(name));
}
void readAvatar(Value from, UnionModelInfo &to)
{
    from.required(KEY(role_name), KEY(uid), KEY(role_id));
}
void readNumber(Value from, int &to)
{
    from.to(to);
}

// "CODE-NAME-NAME" in the words of that code. Missing names are left empty.
std::string inWords(const std::string &message, const char *keys, int lastCode)
{
    auto parts = split(message, "-");
    // Makes sure that three parts exist whatever the message holds, so the accesses below stay in
    // range. "4-Ann" gets an empty third part, and parts after the third are dropped.
    parts.resize(3);
    const int code = toInt(parts[0]).value_or(0);
    return code < 1 || code > lastCode
               ? ""
               : text(keys + toText(code), showable(parts[1]), packetName(showable(parts[2])));
}

} // namespace

std::string packetName(const std::string &kind)
{
    // Only names listed in the table are translated; any other comes back as it is, so inWords can
    // pass its third part whatever it is.
    for (const auto &row : DataManager::GroupRedPackets)
        if (row->name == kind)
            return tableText(kind);
    return kind;
}

bool Reply::isGoodOrTold() const
{
    // A malformed reply returns false without a tip; other failures show the service's message, or
    // a general one if it sent none.
    if (!isGood() && status != Malformed)
        TipsWindow::Instance().CreatTips(msg.empty() ? text("union_no_answer") : msg);
    return isGood();
}

} // namespace unions

using unions::Value;

std::string Dynamicmsg::Parse(const std::string &message)
{
    return unions::inWords(message, "union_news_", 9);
}

std::string EventInfo::Parse(const std::string &message)
{
    return unions::inWords(message, "union_event_", 6);
}

UnionJsonAll UnionJsonAll::Parse(Text reply)
{
    return unions::parse<UnionJsonAll>(
        reply, [](Value data, auto &to) { data.each(to.infos, unions::readUnion); },
        [](int status) { return status != 0 && (status < 4001 || status > 4006); });
}

UnionJsonSingle UnionJsonSingle::Parse(Text reply)
{
    return unions::parse<UnionJsonSingle>(reply, [](Value data, auto &to) {
        data.nullable(KEY(pre_exit_time));
        unions::readWholeUnion(data["alliance"], to.info);
        // The service can send false in place of the member, which leaves the list empty.
        // Otherwise there is one record and not an array.
        if (data.has("members") && data["members"].raw() != "false")
            unions::readMember(data["members"], to.members.emplace_back());
    });
}

UnionIDinfo UnionIDinfo::Parse(Text reply)
{
    return unions::parse<UnionIDinfo>(reply, [](Value data, auto &to) { data.required(KEY(id)); });
}

URLbackInfo URLbackInfo::Parse(Text reply)
{
    // Only tells whether the data is an object; its content is not read. A reply without the key
    // is malformed.
    return unions::parse<URLbackInfo>(reply, [](Value data, auto &to) { to.data = data.json.is_object(); });
}

UnionApplyInfoList UnionApplyInfoList::Parse(Text reply)
{
    return unions::parse<UnionApplyInfoList>(
        reply, [](Value data, auto &to) { data.each(to.applyInfos, unions::readApplicant); },
        [](int status) { return status != 0; });
}

UnionDynamicInfo UnionDynamicInfo::Parse(Text reply)
{
    return unions::parse<UnionDynamicInfo>(
        reply, [](Value data, auto &to) { data.each(to.applyInfos, unions::readNews); },
        [](int) { return true; });
}

UnionMembersJson UnionMembersJson::Parse(Text reply)
{
    return unions::parse<UnionMembersJson>(
        reply, [](Value data, auto &to) { data.each(to.members, unions::readMember); });
}

UnionerApply UnionerApply::Parse(Text reply)
{
    return unions::parse<UnionerApply>(reply, [](Value data, auto &to) {
        data.required(KEY(name), KEY(uid), KEY(contribution), KEY(time));
    });
}

ChatInfo ChatInfo::Parse(Text reply)
{
    return unions::parse<ChatInfo>(reply, [](Value data, auto &to) {
        data.required(KEY(allianceName), KEY(uid), KEY(name), KEY(icon), KEY(fight), KEY(rank), KEY(likeNum));
        data.nullable(KEY(vipLevel));
        // All three lists must be present, though they may be empty; their elements are plain
        // numbers, read without keys.
        data["zor"]["sts"].each(to.sts, unions::readNumber);
        data["zor"]["tids"].each(to.tids, unions::readNumber);
        data["zor"]["lvs"].each(to.lvs, unions::readNumber);
    });
}

LikeInfo LikeInfo::Parse(Text reply)
{
    return unions::parse<LikeInfo>(reply, [](Value data, auto &to) { data.required(KEY(num)); });
}

ServerIdJson ServerIdJson::Parse(Text reply)
{
    return unions::parse<ServerIdJson>(reply, [](Value data, auto &to) { data.required(KEY(serverId)); });
}

RedPackJson RedPackJson::Parse(Text reply)
{
    return unions::parse<RedPackJson>(reply, [](Value data, auto &to) {
        data["redPacks"].each(to.packs, unions::readPacket);
        data["ranks"].each(to.ranks, unions::readSender);
    });
}

GetRedPackJson GetRedPackJson::Parse(Text reply)
{
    return unions::parse<GetRedPackJson>(
        reply, [](Value data, auto &to) { data.each(to.ranks, unions::readGrabber); },
        [](int status) { return status == 1 || status == NothingLeft || status == TakenBefore; });
}

EventInfoJson EventInfoJson::Parse(Text reply)
{
    return unions::parse<EventInfoJson>(
        reply, [](Value data, auto &to) { data.each(to.SysInfos, unions::readEvent); });
}

UnionModelJson UnionModelJson::Parse(Text reply)
{
    return unions::parse<UnionModelJson>(
        reply, [](Value data, auto &to) { data.each(to.infos, unions::readAvatar); });
}

#undef KEY
