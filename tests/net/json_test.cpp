#include "net/json/simple_my_json.h"
#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

using namespace std::string_literals;
using namespace WYKilnPlugin;

TEST(MyJson, ForgivesWhatIsMissing)
{
    const std::pair<const char *, const char *> cases[] = {{" TRUE ", "true"},
                                                           {"[1\n2]", "[12]"},
                                                           {R"({"a":})", "{}"},
                                                           {R"({"a":[2.0,"\u00e9\"")", R"({"a":[2,"é\""]})"}};
    for (const auto &[text, printed] : cases)
        EXPECT_EQ(SimpleMyJson::ConvertToString(*SimpleMyJson::Parse(text)), printed);
    for (const std::string &text : {"nul"s, "[}"s, R"({"a":1,"a":2})"s, std::string(9999, '[')})
        EXPECT_THROW(SimpleMyJson::Parse(text), std::runtime_error);

    const Json tree = *SimpleMyJson::Parse(R"({"list":[{"id":7}]})");
    for (const char *path : {"list[0].id", "list.[0][id]", R"(list[0]["id"])"})
        EXPECT_EQ(SimpleMyJson::Get(tree, path), &tree["list"][0]["id"]);
    EXPECT_FALSE(SimpleMyJson::Get(tree, "list[1]"));
}

TEST(MyJson, PacksToTheByte)
{
    const std::pair<std::string, std::string> cases[] = {
        {R"({"list":[]})", "\1\4list\x61\xE1\0\x20"s},
        {R"([300,-5,1.5,"a",true,null])", "\0\x26\x81\x2C\1\x84\5\xA3\0\0\xC0\x3F\xC1\x61\x98\x88"s}};
    for (const auto &[text, bytes] : cases) {
        EXPECT_EQ(SimpleMyJsonBinary::Write(*SimpleMyJson::Parse(text)), bytes);
        EXPECT_EQ(SimpleMyJson::ConvertToString(SimpleMyJsonBinary::Read(bytes)), text);
        EXPECT_THROW(SimpleMyJsonBinary::Read(bytes.substr(0, bytes.size() - 1)), std::runtime_error);
    }
}
