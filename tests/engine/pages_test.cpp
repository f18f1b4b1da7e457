/*
 * Checks that paths written between backquotes in the Markdown pages lead to something that
 * exists. The test cuts out the quoted pieces, one helper decides whether a piece looks like a
 * path, and the other searches for it under several roots. It must run from the root of the
 * repository.
 */
#include <cstring>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <iterator>

namespace fs = std::filesystem;

// Pages name files without their endings, and leave out the folders that everybody knows.
static bool isThere(const std::string &path)
{
    for (const std::string root :
         {"", "src/", "src/combat/", "src/engine/", "assets/", "assets/scenes/", "tests/"}) {
        if (fs::exists(root + path))
            return true;
        const fs::path folder = fs::path(root + path).parent_path();
        // The dot ends the name: "engine/core/loop" finds loop.h, but would not find loopback.h.
        const std::string name = fs::path(path).filename().string() + ".";
        if (fs::is_directory(folder))
            for (const auto &entry : fs::directory_iterator(folder))
                if (entry.path().filename().string().starts_with(name))
                    return true;
    }
    return false;
}

// "Window/Button" is no path, and NAME stands for any.
static bool isPath(const std::string &text)
{
    if (text.find('/') == std::string::npos || text.starts_with("build/") || !std::islower(text[0]))
        return false;
    // A space, star or bracket rules a text out. So does a capital followed by another or ending
    // the text, as in "docs/NAME.md", while "docs/MainMenu" still counts as a path.
    for (size_t i = 0; i < text.size(); ++i)
        if (!std::isalnum(text[i]) && !std::strchr("/._-", text[i]))
            return false;
        else if (std::isupper(text[i]) && (i + 1 == text.size() || std::isupper(text[i + 1])))
            return false;
    return true;
}

TEST(Pages, nameOnlyFilesThatAreThere)
{
    std::vector<fs::path> pages{"README.md", "CONTRIBUTING.md", "SECURITY.md"};
    for (const auto &entry : fs::directory_iterator("docs"))
        if (entry.path().extension() == ".md")
            pages.push_back(entry.path());
    for (const fs::path &page : pages) {
        std::ifstream file(page);
        const std::string text(std::istreambuf_iterator<char>(file), {});
        // Marks are taken in pairs, and a fence of three stays in step: its six marks make an
        // empty piece, the block itself and another empty piece.
        for (size_t begin = text.find('`'); begin != text.npos;) {
            const size_t end = text.find('`', begin + 1);
            if (end == text.npos)
                break;
            const std::string named = text.substr(begin + 1, end - begin - 1);
            EXPECT_TRUE(!isPath(named) || isThere(named)) << page << " names " << named;
            begin = text.find('`', end + 1);
        }
    }
}
