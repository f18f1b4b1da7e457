#include "stand_in/islanders/islanders.h"
#include "data/tables/rows/heroes.h"
#include "engine/core/resources.h"
#include "engine/text/delimited.h"
#include "features/pvp/replies.h"
#include "inventory/heroes/growth.h"
#include "inventory/heroes/rows.h"
#include <algorithm>
#include <nlohmann/json.hpp>
#include <pugixml.hpp>

namespace stand_in {

static Islander islanderOf(pugi::xml_node row)
{
    const auto number = [&](const char *name) { return row.attribute(name).as_int(); };
    std::vector<int> heroes;
    for (const std::string &id : split(row.attribute("heroes").value(), ","))
        heroes.push_back(toInt(id).value_or(HeroRows::firstHero));
    return {.uid = row.attribute("uid").value(),
            .name = row.attribute("name").value(),
            .level = number("level"),
            .vip = number("vip"),
            .diamonds = number("diamonds"),
            .heroes = heroes,
            .heroLevel = number("heroLevel"),
            .stars = number("stars"),
            .gear = number("gear")};
}

const std::vector<Islander> &Islander::all()
{
    static const std::vector<Islander> everybody = [] {
        pugi::xml_document file;
        file.load_string(Resources::text("stand_in/Islanders").value_or("").c_str());
        std::vector<Islander> read;
        for (const pugi::xml_node row : file.document_element().children("islander"))
            read.push_back(islanderOf(row));
        return read;
    }();
    return everybody;
}

const Islander *Islander::find(std::string_view uid)
{
    const auto found = std::ranges::find(all(), uid, &Islander::uid);
    return found == all().end() ? nullptr : &*found;
}

std::string Islander::icon() const
{
    const auto leader = HeroRows::FindRoleNotClone(heroes.at(0));
    return leader ? leader->RoleIcon : "";
}

int Islander::grade() const
{
    const Islander *ranked = find(uid);
    return ranked ? int(ranked - all().data()) * pvp::grades / int(all().size())
                  : std::min(level / 12, pvp::grades - 1);
}

PlayerData Islander::profile() const
{
    PlayerData player;
    player.PlayerName = name;
    player.icon = icon();
    player.Level = level;
    player.Scene = std::min(2 * level, player.MaxScene);
    player.vipLevel = vip;
    player.totalPower = power();
    return player;
}

// All that its power is reckoned from.
static RoleSaveData withoutSkills(const Islander &islander, size_t place)
{
    const int gear = islander.gear, heroLevel = islander.heroLevel;
    RoleSaveData record;
    const auto row = HeroRows::FindRoleNotClone(islander.heroes.at(place));
    if (!row)
        return record;
    record.ID = baseIdOf(*row);
    record.useSkinId = row->RoleID;
    record.Level = heroLevel;
    record.Quality = islander.stars;
    record.SkinLevel = 1;
    record.isOwn = true;
    record.Skills.resize(HeroData().ownSkills.size());

    // The tables number pieces and runes by quality: two for each part of the body, and eight runes.
    const auto piece = [&](int id, int pieceLevel) {
        return GoodsSaveData{id, 1, pieceLevel, gear, 0, false, {}};
    };
    for (int part = 0; gear > 0 && part < 4; ++part)
        record.Equipments.push_back(piece(6001 + 10 * gear + 2 * part + int(place % 2), islander.level));
    for (int rune = 1001 + 10 * (gear - 1); const int opensAt : HeroGrowth::runeHoleLevels)
        if (gear > 2 && heroLevel >= opensAt)
            record.Runes.push_back(piece(rune++, gear));
    return record;
}

RoleSaveData Islander::hero(size_t place) const
{
    RoleSaveData record = withoutSkills(*this, place);
    if (const auto grown = HeroRows::CreateRole(heroes.at(place), stars, heroLevel))
        for (size_t slot = 0; slot < record.Skills.size(); ++slot)
            if (const auto &skill = grown->ownSkills[slot])
                record.Skills[slot] = {skill->ID, float(1 + heroLevel / 4)};
    return record;
}

int Islander::powerOf(size_t place) const
{
    const auto fighter = HeroRows::CreatRoleFromRoleSave(withoutSkills(*this, place));
    return fighter ? fighter->CalculatePower() : 0;
}

int Islander::power() const
{
    return powerOf(0) + powerOf(1) + powerOf(2);
}

Json Islander::team() const
{
    PvpData line;
    for (size_t place = 0; place < pvp::teamSize; ++place) {
        line.baseIds[place] = withoutSkills(*this, place).ID;
        line.roleIds[place] = heroes.at(place);
    }
    line.roleLvs.fill(heroLevel);
    line.roleStars.fill(stars);
    line.power = power();
    return line.toJson(1);
}

Json Islander::heroRecords() const
{
    Json records;
    for (size_t place = 0; place < heroes.size(); ++place) {
        const RoleSaveData record = hero(place);
        records[toText(record.ID)] = record.ToString();
    }
    return records;
}

Islander Islander::grownTo(int leastHeroLevel) const
{
    Islander grown = *this;
    grown.heroLevel = std::max(heroLevel, leastHeroLevel);
    grown.stars =
        std::max(stars, std::min(grown.heroLevel / 10 - 1, 4)); // fewer would not let them get there
    return grown;
}

} // namespace stand_in
