/*
 * Answers one request to the union service from a JSON record that outlives it. The operation's
 * name selects a method, and a Guilds object is built for that single call. Its constructor first
 * brings the record up to date: it founds the islanders' unions if there are none, lets a new day
 * pass in each and settles applications that are due. The methods then change the record in place,
 * so nothing is written back separately, and a refusal does not undo what was changed before it.
 * Refusals travel as exceptions and become an answer with a status in one place.
 */
#include "stand_in/union/guilds.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/union.h"
#include "engine/core/draws.h"
#include "engine/core/time.h"
#include "engine/text/numbers.h"
#include "framework/text/text.h"
#include "stand_in/islanders/islanders.h"
#include "stand_in/union/guild_records.h"

using namespace guild_records;

static constexpr size_t unattached = 10; // the weakest islanders wait for the player's union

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
        // Checked before a Guilds is built, so an unknown operation leaves the record untouched.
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
    // Each union passes a day at most once per date, however many requests arrive. Several days
    // without a request count as one.
    for (Json &guild : kept["guilds"])
        if (timeIn(guild, "day") < now.date())
            passDay(guild);
    decideApplications();
}

// Replaces the whole record, so it may run only while there are no unions.
void Guilds::settleIslanders()
{
    constexpr const char *names[] = {"Lamplighters", "TeaAndTides", "NightFerry", "SaltSparrows",
                                     "BellRingers"};
    const auto &islanders = Islander::all();
    kept = {{"guilds", Json::array()}, {"lastId", 1000}, {"world", {{"messages", Json::array()}}}};
    for (int place = 0; place < int(std::size(names)); ++place) {
        // The islanders are dealt out in steps of five after the first ten: union 0 gets 10, 15,
        // 20 and so on, union 1 gets 11, 16, 21. The first of each becomes president.
        size_t next = unattached + size_t(place);
        Json &guild = found(names[place], guild::iconName(place * 2), islanders.at(next).uid);
        // For places 0 to 4 the levels are 1 to 5, approval is needed at 1 and 3, and the limits
        // are 0, 0, 2000, 2000 and 4000. This precedes the admissions because admit asks seatsOf
        // about the guild as it stands.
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
    // Eight days exceed the seven that applyForPresidency demands, and isAtSea makes passDay skip
    // this member, so the entry time is not renewed.
    presidentOf(kept["guilds"][2]).update({{"isAtSea", true}, {"enter_time", sailed}, {"exit_time", sailed}});
}

// The islanders work and come by, one sends a packet, and a few knock at the player's door.
void Guilds::passDay(Json &guild)
{
    // Compares the last day passed with this week's Monday, so it must precede the new value of
    // day. The minus binds before the remainder: Wednesday as 3 gives -9 % 7 = -2, and Monday as 1
    // gives 0.
    const bool isNewWeek = timeIn(guild, "day") < now.date().addDays(-(now.dayOfWeek() + 6) % 7);
    guild["day"] = now.shortText();
    for (Json &member : guild["members"]) {
        if (isNewWeek)
            member["week_contribution"] = 0;
        // The player's figures come from the player's own requests and are not made up here.
        if (member["uid"] == player || member.contains("isAtSea"))
            continue;
        contribute(guild, member, 10 * Draws::upTo(1, 6));
        raise(guild, "money", 60);
        const DateTime came = now.addSeconds(-Draws::upTo(1000, 40'000));
        member["enter_time"] = came.text();
        // An entry is at least 1000 seconds old, so an exit 900 seconds later still lies in the
        // past. A draw of 0 puts the exit before the entry instead, as if the member had not left
        // since.
        member["exit_time"] = came.addSeconds(Draws::upTo(0, 2) ? 900 : -900).text();
    }
    // The weekly reset applies only where the player presides; elsewhere the discount stands.
    if (isNewWeek && guild["ownerId"] == player)
        guild["discount"] = 0;

    std::erase_if(guild["packets"].get_ref<Json::array_t &>(),
                  [&](const Json &packet) { return timeIn(packet, "time").addDays(5) <= now; });
    // When the draw falls on the player, no packet is sent that day, since nothing may be sent in
    // the player's name.
    const Json &sender = guild["members"][size_t(Draws::below(0, int(guild["members"].size())))];
    if (sender["uid"] != player)
        publishPacket(guild, sender);

    if (guild["ownerId"] != player)
        return;
    // Goes through the unattached islanders from index 9 down to 0. Those who have a union, are
    // too weak or are already waiting do not count towards the three.
    for (size_t i = 0, knocked = 0; i < unattached && knocked < 3; ++i) {
        const Islander &islander = Islander::all().at(unattached - 1 - i);
        if (guildOf(islander.uid) || islander.power() < guild["fighting_limit"] ||
            entryWith(guild["requests"], "uid", islander.uid))
            continue;
        ++knocked;
        // The seats are checked here because admit would throw, and from within the constructor
        // that would refuse the player's unrelated request. With no seat free the islander waits
        // on the list.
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
    // At most number - 1 members take a share beforehand, so at least one is left for the player:
    // of 5 shares, no more than 4 are gone.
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
        // The request ends here even if it was not granted, because the union is gone or the
        // player has joined another.
        kept.erase("request");
    }
    Json *guild = guildOf(player);
    if (guild && guild->contains("applicant") && timeIn((*guild)["applicant"], "time").addDays(2) <= now) {
        // The player is the heir because applyForPresidency enters the player as applicant.
        // handOver erases the application, so this happens once.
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
    // The lists must exist before admit runs, as it adds to members and writes to news and
    // messages.
    for (const char *list : {"members", "requests", "news", "messages", "packets", "discount_info"})
        guild[list] = Json::array();
    guild["prefix"] = Json::object(); // only the titles that were renamed
    admit(guild, founder);
    // admit enters everyone as Ordinary, so the founder is promoted afterwards.
    guild["members"][0]["post"] = President;
    kept["guilds"].push_back(guild);
    // Returns the stored copy, not the local one. The reference holds only until the array of
    // guilds changes again.
    return kept["guilds"].back();
}

// Checks the seats but not whether the uid already has a union; callers must make sure of that,
// since guildOf stops at the first match.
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
    // The old president steps down first. Once the heir has the post and the ownership,
    // presidentOf could return the heir.
    presidentOf(guild)["post"] = Elite;
    heir["post"] = President;
    guild["ownerId"] = heir["uid"];
    guild.erase("applicant");
}

// The newest thirty stay, the newest first.
void Guilds::note(Json &guild, const char *list, const std::string &message)
{
    // Numbering continues from the newest line, which is at the front, so ids keep rising after
    // old lines are dropped. An empty list starts at 1.
    const int id = optInt(guild[list].empty() ? Json() : guild[list][0], "id", 0) + 1;
    Json &lines = guild[list];
    lines.insert(lines.begin(), Json{{"id", id}, {"type", 0}, {"time", now.text()}, {"message", message}});
    if (lines.size() > 30)
        lines.erase(30);
}

// Gives null for someone without a union. The pointer leads into kept, so changes through it last,
// but it must not be used after guilds are added or removed.
Json *Guilds::guildOf(const std::string &uid)
{
    for (Json &guild : kept["guilds"])
        if (entryWith(guild["members"], "uid", uid))
            return &guild;
    return nullptr;
}

// Text that is not a number counts as 0, which is no union's id.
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

// Returns the union named in the request if the player's post is high enough. As lower numbers
// rank higher, lowestPost is the largest number allowed.
Json &Guilds::own(int lowestPost)
{
    require(memberOf(asked(), player)["post"] <= lowestPost, "union_refused_right");
    return asked();
}
