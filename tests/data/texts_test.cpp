#include "engine/core/resources.h"
#include "engine/text/delimited.h"
#include <fstream>
#include <gmock/gmock.h>
#include <iconv.h>
#include <pugixml.hpp>
#include <regex>

using testing::Contains;
using testing::ContainsRegex;
using testing::HasSubstr;
using testing::Not;

namespace {

// As players read it, and in the order of `docs/words.md`: English, simplified and traditional Chinese.
struct Words {
    std::string key, in[3];
};
enum Language { English, Simplified, Traditional };

const std::vector<Words> &texts()
{
    static const std::vector<Words> all = [] {
        std::vector<Words> read;
        for (const std::string &file : Resources::in("texts")) {
            pugi::xml_document rows;
            rows.load_string(Resources::text("texts/" + file + ".xml")->c_str());
            for (const pugi::xml_node kind : rows.first_child())
                for (const pugi::xml_node text : kind.children("text"))
                    read.push_back({text.attribute("key").value(),
                                    {text.attribute("en").value(), text.attribute("zh").value(),
                                     text.attribute("tw").value()}});
        }
        return read;
    }();
    return all;
}

// An unknown key stands for itself.
std::vector<std::string> named(const std::string &wanted)
{
    for (const auto &[key, in] : texts())
        if (key == wanted)
            return {std::begin(in), std::end(in)};
    return {wanted};
}

bool canBeWrittenIn(const char *encoding, std::string text)
{
    const iconv_t converter = iconv_open(encoding, "UTF-8");
    std::string written(text.size() * 2, 0);
    char *from = text.data(), *to = written.data();
    size_t left = text.size(), room = written.size();
    const bool isWhole = iconv(converter, &from, &left, &to, &room) == 0;
    iconv_close(converter);
    return isWhole;
}

std::string without(std::string text, std::initializer_list<std::string_view> pieces)
{
    for (const std::string_view piece : pieces)
        for (size_t at; (at = text.find(piece)) != text.npos;)
            text.erase(at, piece.size());
    return text;
}

}

TEST(Texts, callAThingByOneName)
{
    std::ifstream page("docs/words.md");
    int things = 0;
    for (std::string line; std::getline(page, line);) {
        const std::vector<std::string> names = split(line, " | ");
        if (names.size() != 3 || !canBeWrittenIn("ASCII", names[0]) || canBeWrittenIn("ASCII", names[1]))
            continue;
        ++things;
        const std::string name = names[0].substr(2), traditional = names[2].substr(0, names[2].find(' '));
        for (const auto &[key, in] : texts())
            if (in[English].find(name) != std::string::npos) {
                EXPECT_THAT(in[Simplified], HasSubstr(names[1])) << key << ": " << name;
                EXPECT_THAT(in[Traditional], HasSubstr(traditional)) << key << ": " << name;
            }
    }
    EXPECT_GT(things, 20);
}

TEST(Texts, nameWhatIsSoldForMoney)
{
    pugi::xml_document config;
    config.load_string(Resources::text("data/payConfig")->c_str());
    for (const pugi::xml_node charge : config.first_child().child("charges")) {
        const std::string key = charge.child_value("desc");
        EXPECT_NE(named(key), std::vector{key}) << "charge " << charge.child_value("cId");
    }
}

TEST(Texts, speakTheLanguageOfTheirPlace)
{
    const std::pair<Language, testing::Matcher<std::string>> places[] = {
        {English, Not(ContainsRegex("player level|Welfare|[a-z]s' story"))},
        {Simplified, Not(ContainsRegex("「|港湾|工坊|深渊巨兽|荣誉商城|皮肤碎片|赌注"))},
        {Traditional,
         Not(ContainsRegex("“|信息|視頻|屏幕|默認|設置|激活|登錄|數據|網絡|服務器|質量|界面|用戶|在線|點讚|"
                           "煙花|充值|當前|獲取|倒計時|造型|賬|揹|批量|話費|壕氣"))},
    };
    for (const auto &[key, in] : texts()) {
        for (const auto &[language, hasNoStranger] : places)
            EXPECT_THAT(in[language], hasNoStranger) << key;
        EXPECT_TRUE(canBeWrittenIn("GB2312", without(in[Simplified], {"·", "瞭"}))) << key;
        EXPECT_TRUE(canBeWrittenIn("BIG5", without(in[Traditional], {"·"}))) << key;
    }
}

TEST(Texts, writeNumbersInOneWay)
{
    // Their numbers begin at two, or what follows is no plural.
    static const std::set<std::string> neverOne = {
        "day_charge_need",       "events_draws",    "events_minutes",   "events_points",
        "events_wheel_question", "kavro_opens",     "offers_fragments", "odds_equal_several",
        "odds_several",          "pvp_buy_about",   "skin_to_stars",    "union_days_ago",
        "union_event_6",         "union_gift_sure", "union_week_given", "volume_from",
        "volume_from_any",
    };
    const testing::Matcher<std::string> hasItsCommas = Not(
                                            ContainsRegex("(^|[^0-9:])([0-9]{5}|[0-9],[0-9]{3}([^0-9,]|$))")),
                                        isRightForOne =
                                            Not(ContainsRegex("\\{[0-9]\\} (more )?[a-z]+s( |$|[.!?])"));
    for (const auto &[key, in] : texts()) {
        EXPECT_THAT(in, testing::Each(hasItsCommas)) << key;
        EXPECT_THAT(neverOne.contains(key) ? "" : in[English], isRightForOne) << key;
    }
}

// They say how often, how many and where; the rest of their row decides it.
TEST(Texts, tellTheNumbersOfTheirTask)
{
    static const std::regex number("([0-9]+)-([0-9]+)|[0-9]+"),
        decidesNothing("ID|Day|Type|Item|ItemNum|(Mission|Award|Reward).*");
    int numbers = 0;
    for (const auto &[table, column] :
         {std::pair("Achievement", "Describe"), {"SevenDayTask", "Describe"}, {"Legend", "TaskName"}}) {
        pugi::xml_document rows;
        rows.load_string(Resources::text("tables/" + std::string(table) + ".xml")->c_str());
        for (const pugi::xml_node row : rows.first_child()) {
            std::vector<std::string> decided;
            for (const pugi::xml_attribute value : row.attributes())
                if (!std::regex_match(value.name(), decidesNothing))
                    decided.push_back(value.value());
            for (const std::string &text : named(row.attribute(column).value())) {
                const std::string told =
                    std::regex_replace(without(text, {",", "1v1", "3v3"}), std::regex("万|萬"), "0000");
                for (std::sregex_iterator at(told.begin(), told.end(), number), end; at != end;
                     ++at, ++numbers) {
                    std::string wanted = at->str();
                    if ((*at)[1].matched) // Stage 2-3 is the twelfth.
                        wanted = std::to_string((std::stoi((*at)[1]) - 1) * 9 + std::stoi((*at)[2]));
                    EXPECT_THAT(decided, Contains(wanted)) << text;
                }
            }
        }
    }
    EXPECT_GT(numbers, 500);
}
