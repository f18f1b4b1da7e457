// What the union service answers to each request.
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/union.h"
#include "engine/text/numbers.h"
#include "features/pvp/pvp_data_manager.h"
#include "framework/text/text.h"
#include "framework/text/times.h"
#include "inventory/heroes/roster.h"
#include "stand_in/islanders/islanders.h"
#include "stand_in/union/neighbours.h"
#include "stand_in/union/union_records.h"
#include "stand_in/union/unions.h"
#include <algorithm>

namespace stand_in {

using namespace union_records;

// --- Finding, founding, joining and leaving

Json Unions::create()
{
    require(!unionOf(player), "union_refused_member");
    require(!named(arguments[0]), "union_refused_name");
    // A request still waiting elsewhere would otherwise be granted later to somebody who has a
    // union by then.
    kept.erase("request");
    return describedAlone(found(arguments[0], arguments[1], player));
}

Json Unions::all()
{
    Json list = Json::array();
    for (const Json &alliance : kept["unions"])
        list.push_back(described(alliance));
    // A neighbour that has a kept record was already listed from it above and is skipped here.
    for (int id = Neighbours::firstId; id < Neighbours::firstId + Neighbours::count; ++id)
        if (!entryWith(kept["unions"], "id", id))
            list.push_back(Neighbours::described(id));
    return list;
}

Json Unions::byName()
{
    const Json *alliance = named(arguments[0]);
    require(alliance, "union_refused_unknown");
    return describedAlone(*alliance);
}

Json Unions::byId()
{
    return describedAlone(asked());
}

Json Unions::ownId()
{
    const Json *alliance = unionOf(player);
    return {{"id", alliance ? optInt(*alliance, "id", 0) : 0}};
}

Json Unions::join()
{
    // Being a member already is the success the client asks for, so this comes before the refusal
    // of those who have a union.
    if (unionOf(player) == &asked()) // the request was granted meanwhile
        return ownId();
    require(!unionOf(player), "union_refused_member");
    // Somebody who left at noon is refused until noon of the next day.
    require(timeIn(kept, "left").addDays(1) <= now, "union_refused_soon");
    require(number(2) >= asked()["fighting_limit"], "union_refused_weak");
    require(int(asked()["members"].size()) < seatsOf(asked()), "union_refused_full");
    if (asked()["need_approve"] == 0) {
        admit(asked(), player);
        return ownId();
    }
    // Only one request is kept. Asking the same union again leaves its time alone, so the wait
    // does not begin anew; asking another union replaces it.
    if (optInt(optJson(kept, "request"), "id", 0) != number(0))
        kept["request"] = {{"id", number(0)}, {"time", now.text()}};
    return {};
}

// Serves both for leaving and for putting somebody else out; only the first sets the day's wait
// that join checks.
Json Unions::leave()
{
    const std::string &uid = arguments[1];
    const int post = memberOf(asked(), uid)["post"];
    // For another's removal the post asked of the player is the number just before the other's
    // own, and at most VicePresident's.
    Json &alliance = own(uid == player ? int(Ordinary) : std::min<int>(post - 1, VicePresident));
    // A president can go only as the last member, so that no union is left with people but no
    // president.
    require(post != President || alliance["members"].size() == 1, "union_refused_president");
    dropEntry(alliance["members"], uid);
    note(alliance, "news", uid == player ? "2-" + nameOf(uid) : "3-" + nameOf(uid) + '-' + nameOf(player));
    if (uid == player) {
        alliance.erase("applicant");
        kept.erase("request"); // would be granted within the 24 hours
        kept["left"] = now.text();
    }
    // A union goes with its last member. Erasing shifts the entries of the array, so alliance must
    // not be used after this.
    std::erase_if(kept["unions"].get_ref<Json::array_t &>(),
                  [](const Json &each) { return each.at("members").empty(); });
    return {};
}

// --- Members and their posts

Json Unions::members()
{
    return asked()["members"];
}

Json Unions::requests()
{
    return own(Ordinary)["requests"];
}

Json Unions::accept()
{
    require(entryWith(own(VicePresident)["requests"], "uid", arguments[1]) && !unionOf(arguments[1]),
            "union_refused_gone");
    admit(asked(), arguments[1]);
    return {};
}

Json Unions::refuse()
{
    dropEntry(own(VicePresident)["requests"], arguments[1]);
    return {};
}

Json Unions::changePost()
{
    Json &alliance = own(President), &member = memberOf(alliance, arguments[2]);
    const std::string name = nameOf(arguments[2]);
    // Presidents who changed their own post would leave the union without one.
    require(arguments[2] != player, "union_refused_right");
    if (number(1) == UnionManager::HandOver) {
        handOver(alliance, member);
        note(alliance, "news", "7-" + nameOf(player) + '-' + name);
    } else {
        // Any number but HandOver and Appoint lowers the member to Ordinary, even from Elite. With
        // 500 contributed, the next call of contribute makes such a member Elite again.
        const bool rises = number(1) == UnionManager::Appoint;
        member["post"] = rises ? VicePresident : Ordinary;
        note(alliance, "news", (rises ? "5-" : "6-") + name);
    }
    return {};
}

Json Unions::applyForPresidency()
{
    Json &alliance = own(Elite);
    const int contribution = memberOf(alliance, player)["contribution"];
    // With no applicant the mark is -1, so even a contribution of 0 is enough. Against an
    // applicant with 300 it takes 301, as a tie leaves the earlier one in place.
    const bool isFirst = optInt(optJson(alliance, "applicant"), "contribution", -1) < contribution;
    require(isFirst && timeIn(presidentOf(alliance), "enter_time").addDays(7) <= now, "union_refused_right");
    alliance["applicant"] = {
        {"uid", player}, {"name", nameOf(player)}, {"contribution", contribution}, {"time", now.text()}};
    note(alliance, "news", "8-" + nameOf(player));
    return {};
}

Json Unions::applicant()
{
    require(asked().contains("applicant"), "union_refused_gone");
    return asked()["applicant"];
}

// --- The union itself

Json Unions::upgrade()
{
    Json &alliance = own(VicePresident);
    const Json info = described(alliance);
    // The level named by the client must be the present one, so a request sent twice is refused
    // the second time and does not pay for two levels. At level 3 the price is 1800 money and 450
    // contribution.
    require(alliance["level"] == number(1) && alliance["money"] >= info["update_money"] &&
                alliance["contribution"] >= info["update_contribution"],
            "union_refused_poor");
    raise(alliance, "money", -info["update_money"].get<int>());
    raise(alliance, "contribution", -info["update_contribution"].get<int>());
    raise(alliance, "level", 1);
    return {};
}

Json Unions::addAsset()
{
    Json &alliance = own(Ordinary);
    // Contribution counts for both the union and the member and may bring a new post. Money goes
    // to the union alone, and other kinds are counted on the member under the name that was sent.
    if (arguments[1] == "contribution")
        contribute(alliance, memberOf(alliance, player), number(2));
    else
        raise(arguments[1] == "money" ? alliance : memberOf(alliance, player), arguments[1].c_str(),
              number(2));
    return {};
}

Json Unions::modify()
{
    const std::string &field = arguments[1];
    const Json content = ParseToJson(arguments[2]);
    const std::string value = optString(content, "value", "");
    Json &alliance = own(field == "discount" ? Ordinary : VicePresident);
    if (field == "discount") {
        // Each call adds 5 until 50, which the tenth reaches; later calls still count in the
        // player's times.
        alliance["discount"] = std::min(optInt(alliance, "discount", 0) + 5, 50);
        if (!entryWith(alliance["discount_info"], "uid", player))
            alliance["discount_info"].push_back({{"uid", player}, {"name", nameOf(player)}});
        raise(*entryWith(alliance["discount_info"], "uid", player), "times", 1);
    } else if (field == "prefix") {
        const int level = std::clamp(optInt(content, "index", 1), 1, int(DataManager::GropPrefixs.size()));
        alliance["prefix"][toText(level)] = value;
    } else if (field == "fighting" || field == "need_approve") {
        // These are kept as numbers because join compares them so. Text that is no number becomes
        // 0, which means no limit or no approval.
        alliance[field == "fighting" ? "fighting_limit" : field] = toInt(value).value_or(0);
    } else {
        alliance[field] = value;
    }
    if (field == "notice")
        note(alliance, "news", "4");
    return {};
}

Json Unions::enter()
{
    // enter_time is what applyForPresidency measures a president's absence by. Name and power are
    // copies in the member's entry, refreshed with each entering.
    memberOf(asked(), player)
        .update({{"enter_time", now.text()},
                 {"exit_time", ""},
                 {"role_name", nameOf(player)},
                 {"fighting", powerOf(player)}});
    return {};
}

Json Unions::exit()
{
    memberOf(asked(), player)["exit_time"] = now.text();
    return {};
}

Json Unions::avatars()
{
    // The player has no islander and is therefore left out.
    Json list = Json::array();
    for (const Json &member : asked()["members"])
        if (const Islander *islander = islanderOf(optString(member, "uid", "")))
            list.push_back(
                {{"uid", islander->uid}, {"role_name", islander->name}, {"role_id", islander->heroes.at(0)}});
    return list;
}

// --- News, messages, packets and cards

Json Unions::news()
{
    // A copy, since the kept lines need their full time for the next reading.
    Json lines = asked()["news"];
    for (Json &line : lines) { // is read as it comes
        const DateTime time = timeIn(line, "time");
        line["time"] = text("union_news_time", dayText(time), time.text().substr(11, 5));
    }
    return lines;
}

Json Unions::messages()
{
    // 0 stands for the world's messages, which belong to no union.
    return (number(0) ? asked() : kept["world"])["messages"];
}

Json Unions::addMessage()
{
    note(number(0) ? own(Ordinary) : kept["world"], "messages", arguments[1]);
    return {};
}

Json Unions::packets()
{
    dropOldPackets(own(Ordinary));
    Json ranks = Json::array();
    for (const Json &packet : asked()["packets"]) {
        if (!entryWith(ranks, "uid", packet["uid"]))
            ranks.push_back({{"uid", packet["uid"]}, {"name", packet["name"]}});
        // Each sender's packets are added up: diamond 10 with number 5 and diamond 20 with number
        // 3 make 110. The entry was added above if it was lacking, so the pointer is never null.
        raise(*entryWith(ranks, "uid", packet["uid"]), "count",
              optInt(packet, "diamond", 0) * optInt(packet, "number", 0));
    }
    // Stable, so senders with equal sums stay in the order of their first packets.
    std::ranges::stable_sort(ranks.get_ref<Json::array_t &>(), std::greater(),
                             [](const Json &rank) { return optInt(rank, "count", 0); });
    return {{"redPacks", asked()["packets"]}, {"ranks", ranks}};
}

// A share that was taken stays so, though the packet is gone since, or the player has left: its answer may
// have been lost.
Json Unions::grab()
{
    constexpr size_t remembered = 100; // one comes a day
    const std::string share = arguments[0] + ' ' + arguments[2];
    Json &shares = kept["shares"];
    // Looked up without own, which comes only after the check for shares already taken: a player
    // who has left must still get that answer.
    Json *alliance = entryWith(kept["unions"], "id", number(0));
    Json *packet = alliance ? entryWith((*alliance)["packets"], "time", arguments[2]) : nullptr;
    if (std::ranges::count(shares, Json(share)) || (packet && entryWith((*packet)["takers"], "uid", player)))
        throw Refusal{"union_packet_taken", unions::Reply::TakenBefore,
                      packet ? (*packet)["takers"] : Json()};
    own(Ordinary);
    require(packet, "union_refused_gone");
    if ((*packet)["remainNum"] < 1)
        throw Refusal{"union_packet_empty", unions::Reply::NothingLeft, (*packet)["takers"]};
    raise(*packet, "remainNum", -1);
    (*packet)["takers"].push_back({{"uid", player}, {"name", nameOf(player)}});
    shares.push_back(share);
    // The oldest share stands first and is forgotten when the 101st comes.
    if (shares.size() > remembered)
        shares.erase(0);
    return (*packet)["takers"];
}

Json Unions::card()
{
    const std::string &uid = arguments[0];
    const Islander *islander = islanderOf(uid);
    // After this a null islander can only mean the player, which the choices below rely on.
    require(islander || uid == player, "union_refused_gone");
    const Json *alliance = unionOf(uid);
    const PlayerData &mine = PlayerDataManager::Instance().Player;
    Json card = {{"uid", uid},
                 {"name", nameOf(uid)},
                 {"allianceName", alliance ? optString(*alliance, "name", "") : ""},
                 {"fight", powerOf(uid)},
                 {"likeNum", optInt(optJson(kept, "likes"), uid, 0)},
                 {"icon", islander ? islander->icon() : mine.icon},
                 {"vipLevel", islander ? islander->vip : mine.vipLevel},
                 {"rank", islander ? islander->grade() : PVPDataManager::rankgrade},
                 {"zor", {{"tids", Json::array()}, {"lvs", Json::array()}, {"sts", Json::array()}}}};
    // The three lists run in step: the same index in each is the same hero.
    const auto addHero = [&team = card["zor"]](int id, int level, int stars) {
        team["tids"].push_back(id);
        team["lvs"].push_back(level);
        team["sts"].push_back(stars);
    };
    if (islander) {
        for (const int hero : islander->heroes)
            addHero(hero, islander->heroLevel, islander->stars);
    } else {
        for (const auto &hero : HeroRoster::Instance().fightRoleList)
            if (hero)
                addHero(hero->RoleID, hero->Level, hero->Quality);
    }
    return card;
}

// Once a day for each player.
Json Unions::like()
{
    // The date is written before it is compared. A second like on one day finds the same date and
    // is refused with nothing changed; the first ever finds null, which differs from text.
    require(std::exchange(kept["liked"][arguments[0]], now.shortText()) != now.shortText(),
            "union_refused_liked");
    raise(kept["likes"], arguments[0].c_str(), 1);
    return {{"num", kept["likes"][arguments[0]]}};
}

Json Unions::chatServer()
{
    return {{"serverId", 1}};
}

} // namespace stand_in
