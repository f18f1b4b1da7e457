/*
 * Reads the sources under src as plain text and checks who includes whom. One scan turns quoted
 * includes into pairs of folders, and three tests judge those pairs by floor, by spare folders and
 * by circles. A last test compares the fuzz targets with SECURITY.md. Paths are relative, so the
 * tests must run from the root of the repository.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <set>

namespace {
struct Include {
    std::string file, from, to; // folders as "engine/core"
};
} // namespace

// Keeps at most two levels: "engine/core/loop.h" gives "engine/core", "app/main.cpp" gives "app".
// Without a slash, npos + 1 wraps to 0, both searches fail and the whole path comes back.
static std::string folderOf(const std::string &path)
{
    const size_t second = path.find('/', path.find('/') + 1);
    return path.substr(0, second == std::string::npos ? path.find('/') : second);
}

static std::vector<Include> allIncludes()
{
    std::vector<Include> all;
    const std::string start = "#include \"";
    for (const auto &entry : std::filesystem::recursive_directory_iterator("src")) {
        const std::string file = entry.path().lexically_relative("src").string();
        std::ifstream lines(entry.path());
        for (std::string line; entry.is_regular_file() && std::getline(lines, line);)
            if (line.starts_with(start))
                all.push_back({file, folderOf(file), folderOf(line.substr(start.size()))});
    }
    return all;
}

static std::string floorOf(const std::string &folder)
{
    return folder.substr(0, folder.find('/'));
}

TEST(Layers, includesGoDownTheFloors)
{
    std::map<std::string, int> floors;
    std::ifstream list("src/LAYERS");
    // The first line is the lowest floor, number 0. A repeated name keeps its first number, as
    // emplace does not overwrite.
    for (std::string floor; std::getline(list, floor);)
        floors.emplace(floor, floors.size());
    for (const Include &include : allIncludes()) {
        // Must come before the lookup below, where operator[] would add an unknown floor as 0 and
        // let the include pass.
        ASSERT_TRUE(floors.contains(floorOf(include.to))) << include.file << " includes " << include.to;
        EXPECT_LE(floors[floorOf(include.to)], floors[floorOf(include.from)])
            << include.file << " includes the higher " << include.to;
    }
}

TEST(Layers, nothingNeedsWhatIsSpare)
{
    for (const Include &include : allIncludes()) {
        const bool isAllowed = !include.to.ends_with("/spare") || include.from.ends_with("/spare") ||
                               floorOf(include.from) == "app";
        EXPECT_TRUE(isAllowed) << include.file << " includes " << include.to;
    }
}

// Follows what a folder needs, and what that needs in turn.
static bool leadsTo(const std::map<std::string, std::set<std::string>> &needs, const std::string &from,
                    const std::string &to, std::set<std::string> &seen)
{
    // A folder seen before ends the walk, or a circle would recurse for ever. The contains check
    // keeps at() from throwing.
    if (!seen.insert(from).second || !needs.contains(from))
        return false;
    return needs.at(from).contains(to) || std::ranges::any_of(needs.at(from), [&](const std::string &next) {
               return leadsTo(needs, next, to, seen);
           });
}

TEST(Layers, foldersOfAFloorFormNoCircle)
{
    std::map<std::string, std::set<std::string>> needs;
    std::map<std::string, std::string> shownBy; // a file for each pair
    // Pairs across floors are left out, since the floor test lets those go down only.
    for (const Include &include : allIncludes())
        if (include.from != include.to && floorOf(include.from) == floorOf(include.to)) {
            needs[include.from].insert(include.to);
            shownBy[include.from + " needs " + include.to] = include.file;
        }
    for (const auto &[folder, needed] : needs)
        for (const std::string &other : needed) {
            // Starts empty for each pair, as marks from one search would cut the next one short.
            std::set<std::string> seen;
            EXPECT_FALSE(leadsTo(needs, other, folder, seen))
                << folder << " needs " << other << ", which needs it too: see "
                << shownBy[folder + " needs " + other];
        }
}

TEST(Inputs, eachFuzzTargetIsTold)
{
    std::ifstream file("SECURITY.md");
    const std::string told(std::istreambuf_iterator<char>(file), {});
    for (const auto &entry : std::filesystem::directory_iterator("tests/fuzz")) {
        const std::string target = entry.path().stem();
        // The backquotes keep a longer name that contains this one from counting.
        EXPECT_TRUE(entry.path().extension() != ".cpp" || told.find('`' + target + '`') != told.npos)
            << target;
    }
}
