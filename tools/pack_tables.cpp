// Turns the readable tables into the files that the game reads. The texts lie by feature, and become the two
// translation tables. What is sold for money counts for as much as it costs, so the table VipExp is made of
// the prices. In the table Hero a skin's row says only what differs from its hero's, and "Skill" names places
// of the "SkillBox".
//
//     pack_tables OUTPUT_FOLDER tables TABLE.xml...
//     pack_tables OUTPUT_FOLDER texts FEATURE.xml...
//     pack_tables OUTPUT_FOLDER prices payConfig.xml
#include "data/tables/table_file.h"
#include "engine/text/delimited.h"
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <pugixml.hpp>
#include <sstream>

using Path = std::filesystem::path;

// Switching the exceptions on throws at once if the file could not be opened. An empty file gives
// an empty string.
static std::string read(const Path &path)
{
    std::ifstream file(path, std::ios::binary);
    file.exceptions(std::ios::failbit);
    return {std::istreambuf_iterator<char>(file), {}};
}

// The error names the file, as pugixml's description does not.
static pugi::xml_document parsed(const Path &path)
{
    pugi::xml_document file;
    if (const auto result = file.load_file(path.c_str()); !result)
        throw std::runtime_error(path.string() + ": " + result.description());
    return file;
}

static std::string written(const pugi::xml_document &table)
{
    std::ostringstream xml;
    table.save(xml);
    return xml.str();
}

// The flush brings a failed write to light while it can still be reported. The stream's destructor
// would swallow it.
static void pack(const Path &folder, const std::string &table, const std::string &xml)
{
    std::ofstream file(folder / (table + ".bin"), std::ios::binary);
    if (!(file << packTable(xml)).flush())
        throw std::runtime_error("cannot write " + table);
}

// Other languages are written as their columns are called.
static const char *columnOf(const char *attribute)
{
    // A name that is not listed is returned as it came, so the result lives no longer than the
    // argument in that case.
    static const std::map<std::string_view, const char *> columns = {
        {"key", "Info"}, {"en", "English"}, {"zh", "Chinese"}, {"tw", "Chinese2"}};
    const auto column = columns.find(attribute);
    return column == columns.end() ? attribute : column->second;
}

// Gathers the texts of one group from the features into one table. A key may appear once within
// the group, but the same key may be used in both groups, since each is gathered by a call of its
// own.
static std::string gatherTexts(const std::vector<Path> &features, const char *group, const char *table)
{
    pugi::xml_document all;
    pugi::xml_node rows = all.append_child(table);
    std::map<std::string, Path> givenBy;
    for (const Path &feature : features) {
        const pugi::xml_document file = parsed(feature);
        for (const pugi::xml_node text : file.child("texts").child(group).children("text")) {
            const std::string key = text.attribute("key").value();
            // emplace() keeps the first entry, so on a repeated key the message can name the file
            // that gave it before.
            if (const auto [first, isNew] = givenBy.emplace(key, feature); !isNew)
                throw std::runtime_error(feature.string() + ": " + key + " is in " + first->second.string());
            // The attribute has to be there, but an empty one passes.
            for (const char *language : {"en", "zh", "tw"})
                if (!text.attribute(language))
                    throw std::runtime_error(feature.string() + ": " + key + " lacks " + language);
            pugi::xml_node row = rows.append_child("Translate");
            for (const pugi::xml_attribute attribute : text.attributes())
                row.append_attribute(columnOf(attribute.name())) = attribute.value();
        }
    }
    return written(all);
}

static std::string vipExpOf(const Path &prices)
{
    const pugi::xml_document file = parsed(prices);
    pugi::xml_document all;
    pugi::xml_node rows = all.append_child("VipExp");
    for (const pugi::xml_node charge : file.child("LPayConfigs").child("charges").children("LChargeItem")) {
        pugi::xml_node row = rows.append_child("VipExp");
        row.append_attribute("Name") = charge.child_value("desc");
        row.append_attribute("ID") = charge.child_value("cId");
        // A missing price counts as 0, and a fraction is dropped: 4.99 gives 4.
        row.append_attribute("Exp") = charge.child("money").text().as_int();
    }
    return written(all);
}

// ",5002" beside "1021,1022,103" is "1021,5002,103".
static std::string withPlacesOf(const std::string &hero, const std::string &skin)
{
    std::vector<std::string> places = split(hero, ",");
    const std::vector<std::string> own = split(skin, ",");
    // Places beyond the hero's last are ignored, and those that the skin does not reach keep the
    // hero's value: ",7" beside "1,2,3" is "1,7,3".
    for (size_t i = 0; i < std::min(own.size(), places.size()); ++i)
        if (!own[i].empty())
            places[i] = own[i];
    return join(places, ",");
}

// "1,2,5" are the ids at these places of the "SkillBox".
static std::string skillsAt(const std::string &places, const std::string &box)
{
    const std::vector<std::string> ids = split(box, ",");
    std::vector<std::string> skills;
    for (const std::string &place : split(places, ",")) {
        // Places count from 1. What is not a number becomes 0, and a negative number becomes a
        // huge one, so the check below refuses both.
        const size_t at = size_t(toInt(place).value_or(0));
        if (at < 1 || at > ids.size())
            throw std::runtime_error("Hero.xml: Skill=\"" + places + "\" has to name places of SkillBox=\"" +
                                     box + '"');
        skills.push_back(ids[at - 1]);
    }
    return join(skills, ",");
}

// Fills up the skins from their heroes first and turns places into ids afterwards. In the other
// order a skin would copy finished ids and have them taken for places.
static std::string withWholeHeroes(const Path &heroes)
{
    pugi::xml_document file = parsed(heroes);
    const pugi::xml_node rows = file.child("Hero");
    for (const pugi::xml_node hero : rows.children())
        for (const std::string &id : split(hero.attribute("skins").value(), ",")) {
            // For an id without a row this is an empty node, on which pugixml's calls do nothing,
            // so the id is passed over silently.
            pugi::xml_node skin = rows.find_child_by_attribute("RoleID", id.c_str());
            // A row with skins of its own is complete. That also holds for a skin once filled,
            // because "skins" is copied with the rest. When the outer loop comes to its row,
            // nothing is filled a second time.
            if (skin.attribute("skins"))
                continue;
            // What the skin lacks is copied. A value of its own that begins with a comma is merged
            // place by place, and any other value stands as it is.
            for (const pugi::xml_attribute attribute : hero.attributes())
                if (pugi::xml_attribute own = skin.attribute(attribute.name()); !own)
                    skin.append_copy(attribute);
                else if (*own.value() == ',')
                    own = withPlacesOf(attribute.value(), own.value()).c_str();
        }
    // Skins are rows here too. One with its own SkillBox and the hero's Skill gets the ids from
    // its own box.
    for (const pugi::xml_node hero : rows.children("Hero"))
        if (pugi::xml_attribute known = hero.attribute("Skill"))
            known = skillsAt(known.value(), hero.attribute("SkillBox").value()).c_str();
    return written(file);
}

// The whole body lies in the try, so an error from any step ends in a message and the exit code 1.
// Wrong usage gives 2. Tables written before the error stay in the folder.
int main(int count, char **arguments)
try {
    if (count < 4)
        return std::fputs("pack_tables OUTPUT_FOLDER tables|texts|prices FILE.xml...\n", stderr), 2;
    const Path folder = arguments[1];
    const std::vector<Path> files(arguments + 3, arguments + count);
    std::filesystem::create_directories(folder);
    // Both tables are made from the same files, one from the group "tables" and the other from
    // "windows".
    if (arguments[2] == std::string_view("texts")) {
        pack(folder, "Translate", gatherTexts(files, "tables", "Translate"));
        pack(folder, "Translate2", gatherTexts(files, "windows", "Translate2"));
    } else if (arguments[2] == std::string_view("prices")) {
        pack(folder, "VipExp", vipExpOf(files.front()));
    } else {
        // Only Hero is worked over here. The other tables are handed on as they were read.
        for (const Path &table : files)
            pack(folder, table.stem(), table.stem() == "Hero" ? withWholeHeroes(table) : read(table));
    }
} catch (const std::exception &error) {
    std::fprintf(stderr, "pack_tables: %s\n", error.what());
    return 1;
}
