/*
 * Makes up forty unions and their people by arithmetic on the id, so the same id gives the same
 * title, level, seats and names each time and none of it has to be stored. A member's uid is the
 * union's id times 100 plus a place, which find takes apart again. The titles and the lookups work
 * only for the forty ids from firstId on.
 */
#include "stand_in/union/neighbours.h"
#include "engine/core/time.h"
#include "engine/text/dates.h"
#include "engine/text/numbers.h"
#include "features/union/membership.h"
#include "stand_in/union/union_records.h"

namespace stand_in {

static constexpr const char *waters[] = {"Kelp",  "Gull", "Coral",   "Moon",
                                         "Storm", "Reef", "Harbour", "Silver"},
                            *crews[] = {"Company", "Watch", "Choir", "Club", "Post"},
                            *tempers[] = {"Old", "Merry", "Quiet", "Salty", "Young", "Lucky", "Drowsy"},
                            *names[] = {"Bess", "Finn", "Odo", "Marla", "Tam",
                                        "Ives", "Nell", "Gus", "Wilma"};

static int levelOf(int id)
{
    return 1 + id % 4;
}

static std::string titleOf(int id)
{
    // Eight waters for each of five crews make exactly forty titles, none twice, so idOf can go
    // back from title to id: 2010 has place 9 and is GullWatch.
    const size_t place = size_t(id - Neighbours::firstId);
    return std::string(waters[place % std::size(waters)]) + crews[place / std::size(waters)];
}

int Neighbours::members(int id)
{
    // Outside the full ones the count runs from 3 to two below the seats: 2001 has level 2, 12
    // seats and 3 + 14007 % 8 = 10 members.
    const int seats = union_records::seatsOf({{"level", levelOf(id)}});
    return id % 6 == 0 ? seats : 3 + id * 7 % (seats - 4); // every sixth is full
}

std::string Neighbours::member(int id, int place)
{
    return toText(id * 100 + place);
}

int Neighbours::idOf(const std::string &name)
{
    for (int id = firstId; id < firstId + count; ++id)
        if (titleOf(id) == name)
            return id;
    return 0;
}

Json Neighbours::described(int id)
{
    const std::string day = DateTime::fromUnix(Clock::seconds()).shortText();
    return {{"id", id},
            {"name", titleOf(id)},
            {"icon", unions::iconName(id % unions::iconCount)},
            {"level", levelOf(id)},
            {"ownerId", member(id, 0)},
            {"role_name", find(member(id, 0))->name},
            {"create_time", day},
            {"update_time", day},
            {"current_count", members(id)},
            {"total_count", union_records::seatsOf({{"level", levelOf(id)}})},
            {"need_approve", int(id % 3 == 0)},
            {"fighting_limit", id % 5 * 1000}};
}

const Islander *Neighbours::find(const std::string &uid)
{
    static std::map<std::string, Islander> met;
    // Text that is no number becomes 0 and so belongs to no union.
    const int number = toInt(uid).value_or(0), id = number / 100;
    if (id < firstId || id >= firstId + count)
        return nullptr;
    if (!met.contains(uid)) {
        const auto &islanders = Islander::all();
        Islander person = islanders[size_t(number) * 7 % islanders.size()];
        person.uid = uid;
        person.name = std::string(tempers[size_t(number) % std::size(tempers)]) + ' ' +
                      names[size_t(number) % std::size(names)];
        met[uid] = person;
    }
    // A map's entries stay where they are when others are added, so the pointer remains good.
    return &met[uid];
}

} // namespace stand_in
