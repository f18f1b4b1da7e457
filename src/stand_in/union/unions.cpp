/*
 * Answers the client's union operations out of one JSON record, `kept`. answer() picks a method by
 * the operation's name and runs it on an object that lives for that request alone. The constructor
 * first brings the record up to date: it settles the unions on first use, pulls back stamps from
 * the future, lets a new day pass and decides what is due. Refusals travel as exceptions, from the
 * constructor too, and become an ordinary answer. A reference to a union holds only until found()
 * appends another, since that can move the whole list.
 */
#include "stand_in/union/unions.h"
#include "data/clock/periods.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/union.h"
#include "engine/core/draws.h"
#include "engine/core/time.h"
#include "engine/text/numbers.h"
#include "framework/text/text.h"
#include "stand_in/islanders/islanders.h"
#include "stand_in/union/neighbours.h"
#include "stand_in/union/union_records.h"

namespace stand_in {

using namespace union_records;

static constexpr size_t unattached = 10; // the weakest islanders wait for the player's union

// An unknown name is refused before the object is made, so it changes nothing in `kept`. For a
// known one the catching up is done first and stays in the record even if the operation then
// refuses.
std::string Unions::answer(Json &kept, const std::string &operation, const LAllianceInf::Arguments &arguments)
{
    static const std::map<std::string, Json (Unions::*)()> operations = {
        {"createAlliance", &Unions::create},
        {"getAllAlliance", &Unions::all},
        {"queryAllianceByName", &Unions::byName},
        {"queryAllianceById", &Unions::byId},
        {"queryUserAllianceId", &Unions::ownId},
        {"intentJoinAlliance", &Unions::join},
        {"leaveAlliance", &Unions::leave},
        {"getAllianceUsers", &Unions::members},
        {"getIntentJoinAllianceDatas", &Unions::requests},
        {"accessJoinAlliance", &Unions::accept},
        {"refuseJoinAlliance", &Unions::refuse},
        {"changeAlliancePosition", &Unions::changePost},
        {"intentAlliancePresident", &Unions::applyForPresidency},
        {"getIntentAlliancePresidentInfo", &Unions::applicant},
        {"upgradeAlliance", &Unions::upgrade},
        {"updateAllianceInfo", &Unions::addAsset},
        {"modifyAllianceInfo", &Unions::modify},
        {"uploadEnterGameStatus", &Unions::enter},
        {"uploadExitGameStaus", &Unions::exit},
        {"getAllianceOnlineInfo", &Unions::avatars},
        {"getAllianceDynamicInfo", &Unions::news},
        {"getAllianceSystemMessages", &Unions::messages},
        {"addAllianceSystemMessage", &Unions::addMessage},
        {"queryAllianceRedPackInfo", &Unions::packets},
        {"uploadOpenAllianceRedPack", &Unions::grab},
        {"queryRoleInfo", &Unions::card},
        {"uploadLikeSomeoneEvent", &Unions::like},
        {"queryChatServerId", &Unions::chatServer},
    };
    try {
        require(operations.contains(operation), "union_refused_right");
        return Servers::ok((Unions(kept, arguments).*operations.at(operation))());
    } catch (const Refusal &refusal) {
        return textOf({{"status", refusal.status},
                       {"msg", text(refusal.reason)},
                       {"data", refusal.data.is_null() ? Json::array() : refusal.data}});
    }
}

// --- What the islanders do

Unions::Unions(Json &kept, const LAllianceInf::Arguments &arguments)
    : kept(kept), arguments(arguments), now(DateTime::fromUnix(Clock::seconds()))
{
    if (!kept.contains("unions"))
        settleIslanders();
    // Before the days are looked at: a union's day that lay too far ahead has become yesterday, so
    // it passes in this same call. passDay() runs once per union, however many days were missed.
    bringStampsBack(kept);
    for (Json &alliance : kept["unions"])
        if (timeIn(alliance, "day") < now.date())
            passDay(alliance);
    decideApplications();
}

// Stamps ahead of now. Up to a day they come from further east: who waits from one on waits from now, and
// only a day and its packets, which come once, stand still. Beyond, the date was wrong, and nobody waits for
// it.
void Unions::bringStampsBack(Json &record)
{
    for (auto &entry : record.items()) {
        const std::string &key = entry.key();
        Json &value = entry.value();
        if (key == "packets") { // known by their times
            std::erase_if(value.get_ref<Json::array_t &>(),
                          [this](const Json &packet) { return timeIn(packet, "time") > now.addDays(1); });
        } else if (value.is_structured()) {
            bringStampsBack(value);
        } else if (key == "day" || key == "left" || key.ends_with("time")) {
            // With now at 10 May 12:00, a stamp of 20:00 that evening becomes 12:00, and one of 1
            // June becomes 9 May 12:00. A request to join from 1 June is then more than its minute
            // old and is decided at once.
            const DateTime stamp = timeIn(record, key.c_str());
            if (stamp > now.addDays(1))
                value = now.addDays(-1).text();
            else if (stamp > now && key != "day")
                value = now.text();
        }
    }
}

// Each union takes every fifth islander from its own start: place 2 is founded by islander 12 and
// admits 17, 22 and so on. Later places are harder to enter: levels run from 1 to 5, the fighting
// limits are 0, 0, 2000, 2000 and 4000.
void Unions::settleIslanders()
{
    constexpr const char *names[] = {"Lamplighters", "TeaAndTides", "NightFerry", "SaltSparrows",
                                     "BellRingers"};
    const auto &islanders = Islander::all();
    kept = {{"unions", Json::array()}, {"lastId", 1000}, {"world", {{"messages", Json::array()}}}};
    for (int place = 0; place < int(std::size(names)); ++place) {
        size_t next = unattached + size_t(place);
        Json &alliance = found(names[place], unions::iconName(place * 2), islanders.at(next).uid);
        alliance.update({{"level", 1 + place},
                         {"need_approve", place % 2},
                         {"fighting_limit", place / 2 * 2000},
                         {"discount", 5 * place},
                         {"noticeKey", "union_notice_" + toText(place)}});
        while ((next += std::size(names)) < islanders.size())
            admit(alliance, islanders[next].uid);
        alliance["members"].back()["post"] = VicePresident;
        for (Json &member : alliance["members"])
            raise(member, "contribution", Draws::upTo(0, 900) * (1 + place));
    }
    // One president stays away, so that there is a presidency to apply for.
    const std::string sailed = now.addDays(-8).text();
    // passDay() leaves out whoever has isAtSea, so these times are not renewed, and fillPosts()
    // lets an elite apply only under such a president.
    presidentOf(kept["unions"][2]).update({{"isAtSea", true}, {"enter_time", sailed}, {"exit_time", sailed}});
}

// Writes a neighbouring union into the record to stay. This must happen once per id, as found()
// appends without looking, so callers search the record first.
Json &Unions::settleNeighbours(int id)
{
    const Json line = Neighbours::described(id);
    Json &alliance = found(line["name"], line["icon"], line["ownerId"]);
    for (const char *key : {"id", "level", "need_approve", "fighting_limit"})
        alliance[key] = line[key];
    for (int place = 1; place < Neighbours::members(id); ++place)
        admit(alliance, Neighbours::member(id, place));
    alliance["members"].back()["post"] = VicePresident;
    for (Json &member : alliance["members"]) {
        // The owner was admitted under the number that found() drew from lastId, before the union
        // got its fixed id.
        member["allianceId"] = id;
        raise(member, "contribution", Draws::upTo(0, 900));
    }
    return alliance;
}

static std::string weekOf(DateTime day)
{
    return periods::weekOf(day).shortText();
}

// The islanders work and come by, one sends a packet, and a few knock at the player's door.
void Unions::passDay(Json &alliance)
{
    // Read before the day is overwritten: a record without a "week" gets it from the day it last
    // passed.
    const std::string week = weekOf(now), last = optString(alliance, "week", weekOf(timeIn(alliance, "day")));
    alliance["day"] = now.shortText();
    alliance["week"] = week;
    for (Json &member : alliance["members"]) {
        if (week != last)
            member["week_contribution"] = 0;
        if (member["uid"] == player || member.contains("isAtSea"))
            continue;
        contribute(alliance, member, 10 * Draws::upTo(1, 6));
        raise(alliance, "money", 60);
        // At least 1000 seconds ago, so that an exit 900 seconds later still lies in the past. A
        // draw of 0 puts the exit before the entry instead, and the member's last move is then an
        // arrival.
        const DateTime came = now.addSeconds(-Draws::upTo(1000, 40'000));
        member["enter_time"] = came.text();
        member["exit_time"] = came.addSeconds(Draws::upTo(0, 2) ? 900 : -900).text();
    }

    if (entryWith(alliance["members"], "uid", player))
        fillPosts(alliance);
    dropOldPackets(alliance);
    const Json &sender = alliance["members"][size_t(Draws::below(0, int(alliance["members"].size())))];
    if (sender["uid"] != player)
        publishPacket(alliance, sender);

    if (alliance["ownerId"] != player)
        return;
    // Starts at islander 9 and goes down, until three have knocked or none is left. Whoever has a
    // union, is too weak or already waits is passed over and doesn't count.
    for (size_t i = 0, knocked = 0; i < unattached && knocked < 3; ++i) {
        const Islander &islander = Islander::all().at(unattached - 1 - i);
        if (unionOf(islander.uid) || islander.power() < alliance["fighting_limit"] ||
            entryWith(alliance["requests"], "uid", islander.uid))
            continue;
        ++knocked;
        // The seats are counted here because admit() would throw on a full union, and from within
        // the constructor that would refuse whatever the client had asked. An open but full union
        // gets a request instead.
        if (alliance["need_approve"] == 0 && int(alliance["members"].size()) < seatsOf(alliance))
            admit(alliance, islander.uid);
        else
            alliance["requests"].push_back({{"uid", islander.uid},
                                            {"name", islander.name},
                                            {"level", islander.level},
                                            {"fighting", islander.power()}});
    }
}

// The president appoints a player who has given much. Where he stays away, an elite applies for his post.
void Unions::fillPosts(Json &alliance)
{
    constexpr int muchGiven = 1000;
    Json &own = memberOf(alliance, player);
    if (own["post"] == Elite && own["contribution"] >= muchGiven) {
        own["post"] = VicePresident;
        note(alliance, "news", "5-" + nameOf(player));
    }
    const Json *elite = entryWith(alliance["members"], "post", Elite);
    if (!presidentOf(alliance).contains("isAtSea") || alliance.contains("applicant") || !elite ||
        elite->at("uid") == player)
        return;
    // Copied, because `elite` points into the union and inserting the key below can move its
    // target. The right side is evaluated before that insertion, so its own reads still hold.
    const std::string name = nameOf(elite->at("uid"));
    alliance["applicant"] = {{"uid", elite->at("uid")},
                             {"name", name},
                             {"contribution", elite->at("contribution")},
                             {"time", now.text()}}; // the elite's record has moved
    note(alliance, "news", "8-" + name);
}

// When the client's countdown ends: an empty one goes sooner.
void Unions::dropOldPackets(Json &alliance)
{
    std::erase_if(alliance["packets"].get_ref<Json::array_t &>(), [&](const Json &packet) {
        return timeIn(packet, "time").addDays(packet["remainNum"] < 1 ? 1 : 5) <= now;
    });
}

// The id sets the second: union 1003 dates its packet 3 seconds back and union 1004 dates it 4
// back, though both may pass their day in the same call.
void Unions::publishPacket(Json &alliance, const Json &sender)
{
    // The client knows a packet by its second, so no two unions may share one.
    const DateTime time = now.addSeconds(-(alliance["id"].get<int>() % 1000));
    const int kind = Draws::below(0, int(DataManager::GroupRedPackets.size()));
    const GroupRedPacketData &row = *DataManager::GroupRedPackets[size_t(kind)];
    Json takers = Json::array();
    // Members are asked in list order and take a share on a draw of 1. At most number - 1 do, so a
    // packet of 10 keeps at least one share for the player, who is not among the takers.
    for (const Json &member : alliance["members"])
        if (member["uid"] != player && int(takers.size()) < row.number - 1 && Draws::upTo(0, 1))
            takers.push_back({{"uid", member["uid"]}, {"name", member["role_name"]}});
    alliance["packets"].push_back({{"uid", sender["uid"]},
                                   {"name", sender["role_name"]},
                                   {"icon", ""},
                                   {"redPackName", row.name},
                                   {"diamond", row.diamond},
                                   {"number", row.number},
                                   {"remainNum", row.number - int(takers.size())},
                                   {"time", time.text()},
                                   {"takers", takers}});
    note(alliance, "messages", toText(kind + 1) + '-' + nameOf(sender["uid"]) + '-' + row.name);
}

// A request to join is granted after a minute, the presidency after two days.
void Unions::decideApplications()
{
    if (kept.contains("request") && timeIn(kept["request"], "time").addSeconds(60) <= now) {
        const Json wanted = kept["request"]["id"];
        // Taken out before admit(), which throws when the union is full: otherwise the request
        // would stay and refuse later operations as well.
        kept.erase("request"); // also when the union is full by now
        if (Json *alliance = entryWith(kept["unions"], "id", wanted); alliance && !unionOf(player))
            admit(*alliance, player);
    }
    Json *alliance = unionOf(player);
    if (alliance && alliance->contains("applicant") &&
        timeIn((*alliance)["applicant"], "time").addDays(2) <= now) {
        // A copy, as handOver() erases the applicant and the news still needs the name.
        const std::string heir = (*alliance)["applicant"]["uid"];
        handOver(*alliance, memberOf(*alliance, heir));
        note(*alliance, "news", "9-" + nameOf(heir));
    }
}

// --- Common steps

Json &Unions::found(const std::string &name, const std::string &icon, const std::string &founder)
{
    raise(kept, "lastId", 1);
    Json alliance = {{"id", kept["lastId"]},
                     {"name", name},
                     {"icon", icon},
                     {"notice", ""},
                     {"level", 1},
                     {"ownerId", founder},
                     {"create_time", now.text()},
                     {"day", ""},
                     {"week", weekOf(now)},
                     {"need_approve", 1}};
    for (const char *count : {"money", "contribution", "fighting_limit", "discount"})
        alliance[count] = 0;
    // The lists exist from the start: dropOldPackets() takes "packets" as an array by get_ref,
    // which throws on null.
    for (const char *list : {"members", "requests", "news", "messages", "packets", "discount_info"})
        alliance[list] = Json::array();
    alliance["prefix"] = Json::object(); // only the titles that were renamed
    // admit() needs the lists made above and seats everybody as Ordinary, so the founder's post is
    // set afterwards.
    admit(alliance, founder);
    alliance["members"][0]["post"] = President;
    kept["unions"].push_back(alliance);
    return kept["unions"].back();
}

// Whether somebody already belongs to a union is for the caller to check. Name and fighting are
// noted as they are at this moment. Adding a member can move the others, so references to members
// taken before are void afterwards.
void Unions::admit(Json &alliance, const std::string &uid)
{
    require(int(alliance["members"].size()) < seatsOf(alliance), "union_refused_full");
    alliance["members"].push_back({{"uid", uid},
                                   {"role_name", nameOf(uid)},
                                   {"fighting", powerOf(uid)},
                                   {"allianceId", alliance["id"]},
                                   {"post", Ordinary},
                                   {"contribution", 0},
                                   {"week_contribution", 0},
                                   {"crystal", 0},
                                   {"leave_time", ""},
                                   {"exit_time", ""},
                                   {"enter_time", now.text()}});
    dropEntry(alliance["requests"], uid);
    note(alliance, "news", "1-" + nameOf(uid));
    note(alliance, "messages", "6-" + nameOf(uid) + '-' + optString(alliance, "name", ""));
}

void Unions::handOver(Json &alliance, Json &heir)
{
    // The old president is looked up before ownerId and the posts change. The applicant goes last,
    // because `heir` points into the union and erasing a key can move what it points to.
    presidentOf(alliance)["post"] = Elite;
    heir["post"] = President;
    alliance["ownerId"] = heir["uid"];
    alliance.erase("applicant");
}

// The newest thirty stay, the newest first.
void Unions::note(Json &alliance, const char *list, const std::string &message)
{
    const int id = optInt(alliance[list].empty() ? Json() : alliance[list][0], "id", 0) + 1;
    Json &lines = alliance[list];
    lines.insert(lines.begin(), Json{{"id", id}, {"type", 0}, {"time", now.text()}, {"message", message}});
    if (lines.size() > 30)
        lines.erase(30);
}

Json *Unions::unionOf(const std::string &uid)
{
    for (Json &alliance : kept["unions"])
        if (entryWith(alliance["members"], "uid", uid))
            return &alliance;
    return nullptr;
}

// A search by name can write: a neighbour's name, for which idOf() is not 0, settles that union.
Json *Unions::named(const std::string &name)
{
    if (Json *alliance = entryWith(kept["unions"], "name", name))
        return alliance;
    const int id = Neighbours::idOf(name);
    return id ? &settleNeighbours(id) : nullptr;
}

int Unions::number(size_t index) const
{
    return toInt(arguments.at(index)).value_or(0);
}

Json &Unions::asked()
{
    const int id = number(0);
    if (Json *alliance = entryWith(kept["unions"], "id", id))
        return *alliance;
    require(id >= Neighbours::firstId && id < Neighbours::firstId + Neighbours::count,
            "union_refused_unknown");
    return settleNeighbours(id);
}

Json &Unions::own(int lowestPost)
{
    // A lower number is the higher post, so the lowest one allowed lets in those above it too. The
    // second asked() finds the union that the first may have settled and adds nothing.
    require(memberOf(asked(), player)["post"] <= lowestPost, "union_refused_right");
    return asked();
}

} // namespace stand_in
