// What the union service answers to each request.
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/union.h"
#include "engine/text/numbers.h"
#include "framework/text/text.h"
#include "inventory/heroes/role_data_manager.h"
#include "stand_in/islanders/islanders.h"
#include "stand_in/union/guild_records.h"
#include "stand_in/union/guilds.h"
#include <algorithm>

using namespace guild_records;

// --- Finding, founding, joining and leaving

Json Guilds::create()
{
    require(!guildOf(player), "union_refused_member");
    require(!entryWith(kept["guilds"], "name", arguments[0]), "union_refused_name");
    // Founding a union withdraws a request still waiting elsewhere, as the player can belong to
    // one union at a time.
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

// Id 0 stands for no union. It cannot clash with a real one, since found raises lastId from 1000
// before using it and the first id is 1001.
Json Guilds::ownId()
{
    const Json *guild = guildOf(player);
    return {{"id", guild ? optInt(*guild, "id", 0) : 0}};
}

// An open union admits the player at once and answers with its id. One that needs approval only
// records the request and answers with nothing; decideApplications grants it on a later call.
Json Guilds::join()
{
    // Comparing addresses is enough, because both sides point into kept["guilds"]. The constructor
    // may have granted the request just before this line ran.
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
    // Asking the same union again keeps the first time, or each repeat would start the minute
    // anew. Asking another union replaces the request, so only one is ever pending.
    if (optInt(optJson(kept, "request"), "id", 0) != number(0))
        kept["request"] = {{"id", number(0)}, {"time", now.text()}};
    return {};
}

// Serves both for leaving and for dismissing, depending on whether the uid is the player's own.
Json Guilds::leave()
{
    const std::string &uid = arguments[1];
    const int post = memberOf(asked(), uid)["post"];
    // A lower number is a higher post. Whoever dismisses must stand at least one post above the
    // member, hence post - 1, and must be vice president or higher in any case.
    Json &guild = own(uid == player ? int(Ordinary) : std::min<int>(post - 1, VicePresident));
    // A president may go only as the last member; otherwise the post has to be handed over first.
    require(post != President || guild["members"].size() == 1, "union_refused_president");
    dropEntry(guild["members"], uid);
    note(guild, "news", uid == player ? "2-" + nameOf(uid) : "3-" + nameOf(uid) + '-' + nameOf(player));
    if (uid == player) {
        guild.erase("applicant");
        kept["left"] = now.text();
    }
    // A union without members is removed, which passDay relies on when it draws a sender. This has
    // to come last: erasing shifts the array, and the reference guild may no longer be used.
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
    // The applicant must still be on the list and must not have found a union since. The seats are
    // checked by admit, which also takes the request off the list.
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
        // Whatever is neither a handover nor an appointment counts as a dismissal from the post
        // and ends at Ordinary.
        const bool rises = number(1) == UnionManager::Appoint;
        member["post"] = rises ? VicePresident : Ordinary;
        note(guild, "news", (rises ? "5-" : "6-") + name);
    }
    return {};
}

Json Guilds::applyForPresidency()
{
    Json &guild = own(Elite);
    // One application at a time, and only when the president has not entered for seven days.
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
    // A copy, so the costs compared here are the ones deducted below, whatever the raises change
    // in the guild.
    const Json info = described(guild);
    // The caller names the level it wants to leave behind. A request sent twice is therefore
    // refused the second time, as the level has risen by then.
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
    // Contribution goes through contribute, which gets both the guild and the member. Money
    // belongs to the guild alone, and other assets are counted on the member.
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
        // Each call adds 5 up to 50: 45 becomes 50, and 50 stays. The player's count of times
        // below still rises at the limit.
        guild["discount"] = std::min(optInt(guild, "discount", 0) + 5, 50);
        if (!entryWith(guild["discount_info"], "uid", player))
            guild["discount_info"].push_back({{"uid", player}, {"name", nameOf(player)}});
        raise(*entryWith(guild["discount_info"], "uid", player), "times", 1);
    } else if (field == "prefix") {
        // Levels count from 1, and one out of range is moved to the nearest valid level. The key
        // is text because prefix is an object holding only the renamed titles.
        const int level = std::clamp(optInt(content, "index", 1), 1, int(DataManager::GropPrefixs.size()));
        guild["prefix"][toText(level)] = value;
    } else if (field == "fighting" || field == "need_approve") {
        // The request says fighting where the record says fighting_limit. Text that is not a
        // number becomes 0.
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
    // Members who are not islanders, such as the player, are left out.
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

// Id 0 selects the messages of the world instead of those of a union.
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
        // One line for each sender, adding up diamond times number over the packets: 100 x 5 and
        // 50 x 10 give 1000. The stable sort leaves equal senders in the order of their packets.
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
    // Packets have no id; the time of sending identifies them within the union.
    Json *packet = entryWith(own(Ordinary)["packets"], "time", arguments[2]);
    require(packet, "union_refused_gone");
    // Checked before the remaining number, so that someone who has a share learns that even when
    // the packet is empty. Both refusals carry the list of takers as data.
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
    // The three lists run in parallel: the same index in each describes the same hero.
    const auto addHero = [&team = card["zor"]](int id, int level, int stars) {
        team["tids"].push_back(id);
        team["lvs"].push_back(level);
        team["sts"].push_back(stars);
    };
    if (islander) {
        for (const int hero : islander->heroes)
            addHero(hero, islander->heroLevel, islander->stars);
        // Every 15 levels raise the rank by one, up to 4: level 44 gives 2, and 60 or more gives
        // 4.
        card.update({{"icon", islander->icon()},
                     {"vipLevel", islander->vip},
                     {"rank", std::min(islander->level / 15, 4)}});
    } else {
        // The player's heroes come from the running game, where a place in the list may be empty.
        for (const auto &hero : RoleDataManager::Instance().fightRoleList)
            if (hero)
                addHero(hero->RoleID, hero->Level, hero->Quality);
    }
    return card;
}

// Once a day for each player.
Json Guilds::like()
{
    // The exchange stores today and returns the day stored before, so a second like on the same
    // day finds today and is refused. A first like finds null, which differs from any date.
    require(std::exchange(kept["liked"][arguments[0]], now.shortText()) != now.shortText(),
            "union_refused_liked");
    raise(kept["likes"], arguments[0].c_str(), 1);
    return {{"num", kept["likes"][arguments[0]]}};
}

Json Guilds::chatServer()
{
    return {{"serverId", 1}};
}
