#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "engine/draw/picture.h"
#include "engine/text/delimited.h"
#include "engine/ui/icon.h"
#include "engine/ui/image.h"
#include <gtest/gtest.h>
#include <pugixml.hpp>

TEST(Signs, AllCanBePaintedAndNoTwoGoodsLookAlike)
{
    const Log::Capture log;
    std::map<std::vector<uint32_t>, std::string> goods;
    for (const std::string &file : Resources::in("icons")) {
        pugi::xml_document rows;
        ASSERT_TRUE(rows.load_string(Resources::text("icons/" + file + ".xml")->c_str())) << file;
        for (const pugi::xml_node row : rows.first_child().children("icon")) {
            const std::string name = row.attribute("name").value();
            Picture picture(32, 32);
            Painter painter(picture);
            paintIcon(painter, {0, 0, 32, 32}, name);
            painter.finish();
            if (file != "inventory" && file != "gear")
                continue;
            const auto [same, isNew] = goods.try_emplace({picture.row(0), picture.row(32)}, name);
            EXPECT_TRUE(isNew) << name << " looks like " << same->second;
        }
    }
    EXPECT_EQ(log.text, "");
}

TEST(Signs, AThingStandsWithTheMiddleOfItsFootOnItsPlate)
{
    constexpr int side = 240, plate = 60, deepest = 10;
    for (const char *name : {"book", "anvil", "chest", "sword"}) {
        Picture picture(side, side);
        Painter painter(picture);
        paintIcon(painter, {40, 50, 160, 160}, name, {}, {true, float(plate)});
        painter.finish();
        int low = side;
        const auto isSolid = [](uint32_t pixel) { return pixel >> 24 > 250; };
        while (low > 0 && std::none_of(picture.row(low - 1), picture.row(low - 1) + side, isSolid))
            --low;
        EXPECT_LE(side - low, plate) << name;
        EXPECT_GE(side - low, plate - deepest) << name;
    }
}

// Or a window that names the sign would show the surface.
TEST(Signs, NoneIsNamedLikeASurface)
{
    for (const std::string &file : Resources::in("signs")) {
        for (const std::string &line : split(*Resources::text("signs/" + file), "\n")) {
            const std::vector<std::string> words = split(line, " ");
            EXPECT_FALSE(words[0] == "piece" && Image::isSurface(words[1])) << line;
        }
    }
}
