#include "stand_in/union/guilds.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/union.h"
#include "engine/core/draws.h"
#include "engine/core/time.h"
#include "engine/text/delimited.h"
#include "features/union/membership.h"
#include "framework/text/text.h"
#include "inventory/heroes/line_up.h"
#include "inventory/heroes/role_data_manager.h"
#include "stand_in/islanders/islanders.h"
#include "stand_in/publisher/servers.h"
#include <algorithm>
#include <nlohmann/json.hpp>

using enum guild::Post;

namespace {

struct Refusal {
    const char *reason; // the key of a text
    int status = UnionManager::STATE_CREAT_FAIL;
    Json data{};
};

const std::string player = Servers::uid;
constexpr size_t unattached = 10; // the weakest islanders wait for the player's union

void require(bool condition, const char *reason)
{
    if (!condition)
        throw Refusal{reason};
}

Json *entryWith(Json &list, const char *key, const Json &value)
{
    for (Json &entry : list)
        if (entry.at(key) == value)
            return &entry;
    return nullptr;
}

Json &memberOf(Json &guild, const std::string &uid)
{
    Json *member = entryWith(guild["members"], "uid", uid);
    require(member, "union_refused_gone");
    return *member;
}

Json &presidentOf(Json &guild)
{
    return memberOf(guild, guild["ownerId"]);
}

void dropEntry(Json &list, const std::string &uid)
{
    std::erase_if(list.get_ref<Json::array_t &>(), [&](const Json &entry) { return entry.at("uid") == uid; });
}

void raise(Json &record, const char *key, int more)
{
    record[key] = optInt(record, key, 0) + more;
}

DateTime timeIn(const Json &record, const char *key)
{
    return DateTime::parse(optString(record, key, "")).value_or(DateTime());
}

std::string nameOf(const std::string &uid)
{
    const Islander *islander = Islander::find(uid);
    const std::string &name = islander ? islander->name : PlayerDataManager::Instance().Player.PlayerName;
    return plain(toInt(name) ? text("menu_unnamed", name) : name, "-"); // who chose none has a number
}

int powerOf(const std::string &uid)
{
    const Islander *islander = Islander::find(uid);
    return islander ? islander->power() : LineUp::GetMaxTotalPower();
}

void contribute(Json &guild, Json &member, int amount)
{
    raise(guild, "contribution", amount);
    raise(member, "contribution", amount);
    raise(member, "week_contribution", amount);
    if (member["post"] == Ordinary && member["contribution"] >= 500)
        member["post"] = Elite;
}

int seatsOf(const Json &guild)
{
    return 8 + 2 * optInt(guild, "level", 1);
}

// A union as the client reads it.
Json described(const Json &guild)
{
    const int level = guild.at("level");
    Json info = {{"role_name", nameOf(guild.at("ownerId"))},
                 {"current_count", guild.at("members").size()},
                 {"total_count", seatsOf(guild)},
                 {"update_money", 200 * level * level},
                 {"update_contribution", 50 * level * level},
                 {"daily_money", 0},
                 {"update_time", guild.at("day")}};
    for (const char *key :
         {"id", "name", "icon", "notice", "level", "ownerId", "create_time", "money", "contribution",
          "need_approve", "fighting_limit", "discount", "discount_info", "prefix"})
        info[key] = guild.at(key);
    for (const auto &row : DataManager::GropPrefixs)
        info["prefix"].emplace(toText(row->level), tableText(row->prefix));
    if (guild.contains("noticeKey") && info["notice"] == "")
        info["notice"] = text(guild.at("noticeKey"));
    return info;
}

Json describedAlone(const Json &guild)
{
    return {{"alliance", described(guild)}, {"pre_exit_time", nullptr}, {"members", false}};
}

} // namespace

std::string Guilds::answer(Json &kept, const std::string &operation, const LAllianceInf::Arguments &arguments)
{
    static const std::map<std::string, Json (Guilds::*)()> operations = {
        {"createAlliance", &Guilds::create},
        {"getAllAlliance", &Guilds::all},
        {"queryAllianceByName", &Guilds::byName},
        {"queryAllianceById", &Guilds::byId},
        {"queryUserAllianceId", &Guilds::ownId},
        {"intentJoinAlliance", &Guilds::join},
        {"leaveAlliance", &Guilds::leave},
        {"getAllianceUsers", &Guilds::members},
        {"getIntentJoinAllianceDatas", &Guilds::requests},
        {"accessJoinAlliance", &Guilds::accept},
        {"refuseJoinAlliance", &Guilds::refuse},
        {"changeAlliancePosition", &Guilds::changePost},
        {"intentAlliancePresident", &Guilds::applyForPresidency},
        {"getIntentAlliancePresidentInfo", &Guilds::applicant},
        {"upgradeAlliance", &Guilds::upgrade},
        {"updateAllianceInfo", &Guilds::addAsset},
        {"modifyAllianceInfo", &Guilds::modify},
        {"uploadEnterGameStatus", &Guilds::enter},
        {"uploadExitGameStaus", &Guilds::exit},
        {"getAllianceOnlineInfo", &Guilds::avatars},
        {"getAllianceDynamicInfo", &Guilds::news},
        {"getAllianceSystemMessages", &Guilds::messages},
        {"addAllianceSystemMessage", &Guilds::addMessage},
        {"queryAllianceRedPackInfo", &Guilds::packets},
        {"uploadOpenAllianceRedPack", &Guilds::grab},
        {"queryRoleInfo", &Guilds::card},
        {"uploadLikeSomeoneEvent", &Guilds::like},
        {"queryChatServerId", &Guilds::chatServer},
    };
    try {
        require(operations.contains(operation), "union_refused_right");
        return Servers::ok((Guilds(kept, arguments).*operations.at(operation))());
    } catch (const Refusal &refusal) {
        return textOf({{"status", refusal.status},
                       {"msg", text(refusal.reason)},
                       {"data", refusal.data.is_null() ? Json::array() : refusal.data}});
    }
}

// --- What the islanders do

Guilds::Guilds(Json &kept, const LAllianceInf::Arguments &arguments)
    : kept(kept), arguments(arguments), now(DateTime::fromUnix(Clock::seconds()))
{
    if (!kept.contains("guilds"))
        settleIslanders();
    for (Json &guild : kept["guilds"])
        if (timeIn(guild, "day") < now.date())
            passDay(guild);
    decideApplications();
}

void Guilds::settleIslanders()
{
    constexpr const char *names[] = {"Lamplighters", "TeaAndTides", "NightFerry", "SaltSparrows",
                                     "BellRingers"};
    const auto &islanders = Islander::all();
    kept = {{"guilds", Json::array()}, {"lastId", 1000}, {"world", {{"messages", Json::array()}}}};
    for (int place = 0; place < int(std::size(names)); ++place) {
        size_t next = unattached + size_t(place);
        Json &guild = found(names[place], guild::iconName(place * 2), islanders.at(next).uid);
        guild.update({{"level", 1 + place},
                      {"need_approve", place % 2},
                      {"fighting_limit", place / 2 * 2000},
                      {"discount", 5 * place},
                      {"noticeKey", "union_notice_" + toText(place)}});
        while ((next += std::size(names)) < islanders.size())
            admit(guild, islanders[next].uid);
        guild["members"].back()["post"] = VicePresident;
        for (Json &member : guild["members"])
            raise(member, "contribution", Draws::upTo(0, 900) * (1 + place));
    }
    // One president stays away, so that there is a presidency to apply for.
    const std::string sailed = now.addDays(-8).text();
    presidentOf(kept["guilds"][2]).update({{"isAtSea", true}, {"enter_time", sailed}, {"exit_time", sailed}});
}

// The islanders work and come by, one sends a packet, and a few knock at the player's door.
void Guilds::passDay(Json &guild)
{
    const bool isNewWeek = timeIn(guild, "day") < now.date().addDays(-(now.dayOfWeek() + 6) % 7);
    guild["day"] = now.shortText();
    for (Json &member : guild["members"]) {
        if (isNewWeek)
            member["week_contribution"] = 0;
        if (member["uid"] == player || member.contains("isAtSea"))
            continue;
        contribute(guild, member, 10 * Draws::upTo(1, 6));
        raise(guild, "money", 60);
        const DateTime came = now.addSeconds(-Draws::upTo(1000, 40'000));
        member["enter_time"] = came.text();
        member["exit_time"] = came.addSeconds(Draws::upTo(0, 2) ? 900 : -900).text();
    }
    if (isNewWeek && guild["ownerId"] == player)
        guild["discount"] = 0;

    std::erase_if(guild["packets"].get_ref<Json::array_t &>(),
                  [&](const Json &packet) { return timeIn(packet, "time").addDays(5) <= now; });
    const Json &sender = guild["members"][size_t(Draws::below(0, int(guild["members"].size())))];
    if (sender["uid"] != player)
        publishPacket(guild, sender);

    if (guild["ownerId"] != player)
        return;
    for (size_t i = 0, knocked = 0; i < unattached && knocked < 3; ++i) {
        const Islander &islander = Islander::all().at(unattached - 1 - i);
        if (guildOf(islander.uid) || islander.power() < guild["fighting_limit"] ||
            entryWith(guild["requests"], "uid", islander.uid))
            continue;
        ++knocked;
        if (guild["need_approve"] == 0 && int(guild["members"].size()) < seatsOf(guild))
            admit(guild, islander.uid);
        else
            guild["requests"].push_back({{"uid", islander.uid},
                                         {"name", islander.name},
                                         {"level", islander.level},
                                         {"fighting", islander.power()}});
    }
}

void Guilds::publishPacket(Json &guild, const Json &sender)
{
    const int kind = Draws::below(0, int(DataManager::GroupRedPackets.size()));
    const GroupRedPacketData &row = *DataManager::GroupRedPackets[size_t(kind)];
    Json takers = Json::array();
    for (const Json &member : guild["members"])
        if (member["uid"] != player && int(takers.size()) < row.number - 1 && Draws::upTo(0, 1))
            takers.push_back({{"uid", member["uid"]}, {"name", member["role_name"]}});
    guild["packets"].push_back({{"uid", sender["uid"]},
                                {"name", sender["role_name"]},
                                {"icon", ""},
                                {"redPackName", row.name},
                                {"diamond", row.diamond},
                                {"number", row.number},
                                {"remainNum", row.number - int(takers.size())},
                                {"time", now.text()},
                                {"takers", takers}});
    note(guild, "messages", toText(kind + 1) + '-' + nameOf(sender["uid"]) + '-' + row.name);
}

// A request to join is granted after a minute, the presidency after two days.
void Guilds::decideApplications()
{
    if (kept.contains("request") && timeIn(kept["request"], "time").addSeconds(60) <= now) {
        if (Json *guild = entryWith(kept["guilds"], "id", kept["request"]["id"]); guild && !guildOf(player))
            admit(*guild, player);
        kept.erase("request");
    }
    Json *guild = guildOf(player);
    if (guild && guild->contains("applicant") && timeIn((*guild)["applicant"], "time").addDays(2) <= now) {
        handOver(*guild, memberOf(*guild, player));
        note(*guild, "news", "9-" + nameOf(player));
    }
}

// --- Common steps

Json &Guilds::found(const std::string &name, const std::string &icon, const std::string &founder)
{
    raise(kept, "lastId", 1);
    Json guild = {{"id", kept["lastId"]},
                  {"name", name},
                  {"icon", icon},
                  {"notice", ""},
                  {"level", 1},
                  {"ownerId", founder},
                  {"create_time", now.text()},
                  {"day", ""},
                  {"need_approve", 1}};
    for (const char *count : {"money", "contribution", "fighting_limit", "discount"})
        guild[count] = 0;
    for (const char *list : {"members", "requests", "news", "messages", "packets", "discount_info"})
        guild[list] = Json::array();
    guild["prefix"] = Json::object(); // only the titles that were renamed
    admit(guild, founder);
    guild["members"][0]["post"] = President;
    kept["guilds"].push_back(guild);
    return kept["guilds"].back();
}

void Guilds::admit(Json &guild, const std::string &uid)
{
    require(int(guild["members"].size()) < seatsOf(guild), "union_refused_full");
    guild["members"].push_back({{"uid", uid},
                                {"role_name", nameOf(uid)},
                                {"fighting", powerOf(uid)},
                                {"allianceId", guild["id"]},
                                {"post", Ordinary},
                                {"contribution", 0},
                                {"week_contribution", 0},
                                {"crystal", 0},
                                {"leave_time", ""},
                                {"exit_time", ""},
                                {"enter_time", now.text()}});
    dropEntry(guild["requests"], uid);
    note(guild, "news", "1-" + nameOf(uid));
    note(guild, "messages", "6-" + nameOf(uid) + '-' + optString(guild, "name", ""));
}

void Guilds::handOver(Json &guild, Json &heir)
{
    presidentOf(guild)["post"] = Elite;
    heir["post"] = President;
    guild["ownerId"] = heir["uid"];
    guild.erase("applicant");
}

// The newest thirty stay, the newest first.
void Guilds::note(Json &guild, const char *list, const std::string &message)
{
    const int id = optInt(guild[list].empty() ? Json() : guild[list][0], "id", 0) + 1;
    Json &lines = guild[list];
    lines.insert(lines.begin(), Json{{"id", id}, {"type", 0}, {"time", now.text()}, {"message", message}});
    if (lines.size() > 30)
        lines.erase(30);
}

Json *Guilds::guildOf(const std::string &uid)
{
    for (Json &guild : kept["guilds"])
        if (entryWith(guild["members"], "uid", uid))
            return &guild;
    return nullptr;
}

int Guilds::number(size_t index) const
{
    return toInt(arguments.at(index)).value_or(0);
}

Json &Guilds::asked()
{
    Json *guild = entryWith(kept["guilds"], "id", number(0));
    require(guild, "union_refused_unknown");
    return *guild;
}

Json &Guilds::own(int lowestPost)
{
    require(memberOf(asked(), player)["post"] <= lowestPost, "union_refused_right");
    return asked();
}

// --- Finding, founding, joining and leaving

Json Guilds::create()
{
    require(!guildOf(player), "union_refused_member");
    require(!entryWith(kept["guilds"], "name", arguments[0]), "union_refused_name");
    kept.erase("request");
    return describedAlone(found(arguments[0], arguments[1], player));
}

Json Guilds::all()
{
    Json list = Json::array();
    for (const Json &guild : kept["guilds"])
        list.push_back(described(guild));
    return list;
}

Json Guilds::byName()
{
    const Json *guild = entryWith(kept["guilds"], "name", arguments[0]);
    require(guild, "union_refused_unknown");
    return describedAlone(*guild);
}

Json Guilds::byId()
{
    return describedAlone(asked());
}

Json Guilds::ownId()
{
    const Json *guild = guildOf(player);
    return {{"id", guild ? optInt(*guild, "id", 0) : 0}};
}

Json Guilds::join()
{
    if (guildOf(player) == &asked()) // the request was granted meanwhile
        return ownId();
    require(!guildOf(player), "union_refused_member");
    require(timeIn(kept, "left").addDays(1) <= now, "union_refused_soon");
    require(number(2) >= asked()["fighting_limit"], "union_refused_weak");
    require(int(asked()["members"].size()) < seatsOf(asked()), "union_refused_full");
    if (asked()["need_approve"] == 0) {
        admit(asked(), player);
        return ownId();
    }
    if (optInt(optJson(kept, "request"), "id", 0) != number(0))
        kept["request"] = {{"id", number(0)}, {"time", now.text()}};
    return {};
}

Json Guilds::leave()
{
    const std::string &uid = arguments[1];
    const int post = memberOf(asked(), uid)["post"];
    Json &guild = own(uid == player ? int(Ordinary) : std::min<int>(post - 1, VicePresident));
    require(post != President || guild["members"].size() == 1, "union_refused_president");
    dropEntry(guild["members"], uid);
    note(guild, "news", uid == player ? "2-" + nameOf(uid) : "3-" + nameOf(uid) + '-' + nameOf(player));
    if (uid == player) {
        guild.erase("applicant");
        kept["left"] = now.text();
    }
    std::erase_if(kept["guilds"].get_ref<Json::array_t &>(),
                  [](const Json &each) { return each.at("members").empty(); });
    return {};
}

// --- Members and their posts

Json Guilds::members()
{
    return asked()["members"];
}

Json Guilds::requests()
{
    return own(Ordinary)["requests"];
}

Json Guilds::accept()
{
    require(entryWith(own(VicePresident)["requests"], "uid", arguments[1]) && !guildOf(arguments[1]),
            "union_refused_gone");
    admit(asked(), arguments[1]);
    return {};
}

Json Guilds::refuse()
{
    dropEntry(own(VicePresident)["requests"], arguments[1]);
    return {};
}

Json Guilds::changePost()
{
    Json &guild = own(President), &member = memberOf(guild, arguments[2]);
    const std::string name = nameOf(arguments[2]);
    require(arguments[2] != player, "union_refused_right");
    if (number(1) == UnionManager::HandOver) {
        handOver(guild, member);
        note(guild, "news", "7-" + nameOf(player) + '-' + name);
    } else {
        const bool rises = number(1) == UnionManager::Appoint;
        member["post"] = rises ? VicePresident : Ordinary;
        note(guild, "news", (rises ? "5-" : "6-") + name);
    }
    return {};
}

Json Guilds::applyForPresidency()
{
    Json &guild = own(Elite);
    require(!guild.contains("applicant") && timeIn(presidentOf(guild), "enter_time").addDays(7) <= now,
            "union_refused_right");
    const int contribution = memberOf(guild, player)["contribution"];
    guild["applicant"] = {
        {"uid", player}, {"name", nameOf(player)}, {"contribution", contribution}, {"time", now.text()}};
    note(guild, "news", "8-" + nameOf(player));
    return {};
}

Json Guilds::applicant()
{
    require(asked().contains("applicant"), "union_refused_gone");
    return asked()["applicant"];
}

// --- The union itself

Json Guilds::upgrade()
{
    Json &guild = own(VicePresident);
    const Json info = described(guild);
    require(guild["level"] == number(1) && guild["money"] >= info["update_money"] &&
                guild["contribution"] >= info["update_contribution"],
            "union_refused_poor");
    raise(guild, "money", -info["update_money"].get<int>());
    raise(guild, "contribution", -info["update_contribution"].get<int>());
    raise(guild, "level", 1);
    return {};
}

Json Guilds::addAsset()
{
    Json &guild = own(Ordinary);
    if (arguments[1] == "contribution")
        contribute(guild, memberOf(guild, player), number(2));
    else
        raise(arguments[1] == "money" ? guild : memberOf(guild, player), arguments[1].c_str(), number(2));
    return {};
}

Json Guilds::modify()
{
    const std::string &field = arguments[1];
    const Json content = ParseToJson(arguments[2]);
    const std::string value = optString(content, "value", "");
    Json &guild = own(field == "discount" ? Ordinary : VicePresident);
    if (field == "discount") {
        guild["discount"] = std::min(optInt(guild, "discount", 0) + 5, 50);
        if (!entryWith(guild["discount_info"], "uid", player))
            guild["discount_info"].push_back({{"uid", player}, {"name", nameOf(player)}});
        raise(*entryWith(guild["discount_info"], "uid", player), "times", 1);
    } else if (field == "prefix") {
        const int level = std::clamp(optInt(content, "index", 1), 1, int(DataManager::GropPrefixs.size()));
        guild["prefix"][toText(level)] = value;
    } else if (field == "fighting" || field == "need_approve") {
        guild[field == "fighting" ? "fighting_limit" : field] = toInt(value).value_or(0);
    } else {
        guild[field] = value;
    }
    if (field == "notice")
        note(guild, "news", "4");
    return {};
}

Json Guilds::enter()
{
    memberOf(asked(), player)
        .update({{"enter_time", now.text()},
                 {"exit_time", ""},
                 {"role_name", nameOf(player)},
                 {"fighting", powerOf(player)}});
    return {};
}

Json Guilds::exit()
{
    memberOf(asked(), player)["exit_time"] = now.text();
    return {};
}

Json Guilds::avatars()
{
    Json list = Json::array();
    for (const Json &member : asked()["members"])
        if (const Islander *islander = Islander::find(optString(member, "uid", "")))
            list.push_back(
                {{"uid", islander->uid}, {"role_name", islander->name}, {"role_id", islander->heroes.at(0)}});
    return list;
}

// --- News, messages, packets and cards

Json Guilds::news()
{
    return asked()["news"];
}

Json Guilds::messages()
{
    return (number(0) ? asked() : kept["world"])["messages"];
}

Json Guilds::addMessage()
{
    note(number(0) ? own(Ordinary) : kept["world"], "messages", arguments[1]);
    return {};
}

Json Guilds::packets()
{
    Json ranks = Json::array();
    for (const Json &packet : own(Ordinary)["packets"]) {
        if (!entryWith(ranks, "uid", packet["uid"]))
            ranks.push_back({{"uid", packet["uid"]}, {"name", packet["name"]}});
        raise(*entryWith(ranks, "uid", packet["uid"]), "count",
              optInt(packet, "diamond", 0) * optInt(packet, "number", 0));
    }
    std::ranges::stable_sort(ranks.get_ref<Json::array_t &>(), std::greater(),
                             [](const Json &rank) { return optInt(rank, "count", 0); });
    return {{"redPacks", asked()["packets"]}, {"ranks", ranks}};
}

Json Guilds::grab()
{
    Json *packet = entryWith(own(Ordinary)["packets"], "time", arguments[2]);
    require(packet, "union_refused_gone");
    if (entryWith((*packet)["takers"], "uid", player))
        throw Refusal{"union_packet_taken", guild::Reply::TakenBefore, (*packet)["takers"]};
    if ((*packet)["remainNum"] < 1)
        throw Refusal{"union_packet_empty", guild::Reply::NothingLeft, (*packet)["takers"]};
    raise(*packet, "remainNum", -1);
    (*packet)["takers"].push_back({{"uid", player}, {"name", nameOf(player)}});
    return (*packet)["takers"];
}

Json Guilds::card()
{
    const std::string &uid = arguments[0];
    const Islander *islander = Islander::find(uid);
    require(islander || uid == player, "union_refused_gone");
    const Json *guild = guildOf(uid);
    Json card = {{"uid", uid},
                 {"name", nameOf(uid)},
                 {"allianceName", guild ? optString(*guild, "name", "") : ""},
                 {"fight", powerOf(uid)},
                 {"likeNum", optInt(optJson(kept, "likes"), uid, 0)},
                 {"icon", ""},
                 {"vipLevel", nullptr},
                 {"rank", 0},
                 {"zor", {{"tids", Json::array()}, {"lvs", Json::array()}, {"sts", Json::array()}}}};
    const auto addHero = [&team = card["zor"]](int id, int level, int stars) {
        team["tids"].push_back(id);
        team["lvs"].push_back(level);
        team["sts"].push_back(stars);
    };
    if (islander) {
        for (const int hero : islander->heroes)
            addHero(hero, islander->heroLevel, islander->stars);
        card.update({{"icon", islander->icon()},
                     {"vipLevel", islander->vip},
                     {"rank", std::min(islander->level / 15, 4)}});
    } else {
        for (const auto &hero : RoleDataManager::Instance().fightRoleList)
            if (hero)
                addHero(hero->RoleID, hero->Level, hero->Quality);
    }
    return card;
}

// Once a day for each player.
Json Guilds::like()
{
    require(std::exchange(kept["liked"][arguments[0]], now.shortText()) != now.shortText(),
            "union_refused_liked");
    raise(kept["likes"], arguments[0].c_str(), 1);
    return {{"num", kept["likes"][arguments[0]]}};
}

Json Guilds::chatServer()
{
    return {{"serverId", 1}};
}
