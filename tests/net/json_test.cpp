/*
 * Pins down the behaviour of the JSON reader, its tree, its printers and its packed binary form.
 * Texts are parsed into a tree, which is then searched by path, changed, printed or packed.
 * Several results look odd but are fixed here on purpose as exact strings and bytes, so a change
 * in the parser or packer shows at once.
 */
#include "net/json/simple_my_json.h"
#include <gmock/gmock.h>

using namespace std::string_literals;
using namespace WYKilnPlugin;

static IJsonNode treeOf(std::string_view text)
{
    return SimpleMyJson::Parse(text).value();
}

TEST(MyJson, ForgivesWhatIsMissing)
{
    // A line break inside a number is skipped, text after the end is ignored, a key without a
    // value or without quotes is dropped with its entry, and brackets missing at the end are
    // supplied.
    const std::pair<const char *, const char *> cases[] = {
        {" TRUE ", "true"},  {"[1\n2]", "[12]"}, {"[1e15,.00001,-0]xyz", "[1E+15,1E-05,0]"},
        {R"({"a":})", "{}"}, {"{1:2}", "{}"},    {R"({"a":[2.0,"\u00e9\"")", R"({"a":[2,"é\""]})"}};
    for (const auto &[text, printed] : cases)
        EXPECT_EQ(treeOf(text).ConvertToString(), printed);
    // The error repeats the whole text. The last case is nested too deeply and must be refused
    // with an error instead of exhausting the stack.
    for (const std::string &text : {"nul"s, "[}"s, "+-1"s, R"({"a":1,"a":2})"s, std::string(9999, '[')})
        EXPECT_THAT([&] { treeOf(text); }, testing::ThrowsMessage<std::runtime_error>("parse err:" + text));
    // Blank text is no error but gives no node.
    EXPECT_FALSE(SimpleMyJson::Parse(" \n"));
}

TEST(MyJson, APathLeadsToItsNodeOrNowhere)
{
    const IJsonNode tree = treeOf(R"({"list":[{"id":7}],"":1})");
    for (const char *path : {"list[0].id", "list.[0][id]", R"(list[0]["id"])", R"(list[0]."id")"})
        EXPECT_EQ(tree.Get(path, 0), 7) << path;
    for (const char *path : {"list[1]", "list[-1]", "list.id", "list[0].id.more", "."})
        EXPECT_FALSE(tree.Get(path)) << path;
    // A path that leads nowhere gives nothing, whereas a malformed index throws.
    EXPECT_THROW(tree.Get("list[0x]"), std::runtime_error);
}

TEST(MyJson, ANodeAnswersOnlyForItsKind)
{
    IJsonNode node = -2.9;
    EXPECT_EQ(node.AsInt(), -2);
    EXPECT_THROW(node.SetValue("text"), std::runtime_error);
    EXPECT_THROW(node.AddArrayValue(1), std::runtime_error);
    // A number refuses a text but takes a bool, and from then on no longer answers as a number.
    node.SetValue(true);
    EXPECT_TRUE(node.AsBool());
    EXPECT_THAT([&] { node.AsDouble(); }, testing::ThrowsMessage<std::runtime_error>("Value type 不同"));
    EXPECT_EQ(IJsonNode("12").AsInt(), 12);
    EXPECT_THROW(IJsonNode(1e10).AsInt(), std::runtime_error);
}

TEST(MyJson, PrintsFourFormsWithTheKeysInTheirPlaces)
{
    IJsonNode tree = treeOf(R"({"a":0,"b":[1,2]})");
    // Changing an existing key keeps its place, so "a" is still printed first.
    tree.SetDictValue("a", 1);
    EXPECT_EQ(tree.ConvertToStringPhp(), R"(Array("a"=>1,"b"=>Array(1,2)))");
    EXPECT_EQ(tree.ConvertToStringWithFormat(0), "{\n\"a\":1,\n\"b\":[\n    1,\n    2\n    ]\n}");
    EXPECT_EQ(treeOf("[]").ConvertToStringPhpWithFormat(2), "Array(\n  )");
}

TEST(MyJson, PacksToTheByte)
{
    // Texts stand once at the front and are referred to from the tree: in the second row "ab" is
    // both key and value, yet is written a single time. Numbers have the low byte first, so 300,
    // which is 0x012C, appears as 2C 01.
    const std::pair<std::string, std::string> cases[] = {
        {R"({"list":[]})", "\1\4list\x61\xE1\0\x20"s},
        {R"({"ab":"ab"})", "\1\2ab\x61\xE1\0\xE1\0"s},
        {R"([300,-5,1.5,"a",true,null])", "\0\x26\x81\x2C\1\x84\5\xA3\0\0\xC0\x3F\xC1\x61\x98\x88"s},
        {IJsonNode(JsonNodeArray(32, false)).ToString(), "\0\0\x20"s + std::string(32, '\x90')},
        {'"' + std::string(7936, 'x') + '"', "\1\xC0\x1F\0"s + std::string(7936, 'x') + "\xE1\0"s}};
    for (const auto &[text, bytes] : cases) {
        EXPECT_EQ(SimpleMyJsonBinary::Write(treeOf(text)), bytes);
        EXPECT_EQ(SimpleMyJsonBinary::Read(bytes).ConvertToString(), text);
        // A text short of its last byte must end in an error, not in a read past the end.
        EXPECT_THROW(SimpleMyJsonBinary::Read(bytes.substr(0, bytes.size() - 1)), std::runtime_error);
    }
}

TEST(MyJson, KeysRiseIntoTheSharedDictionary)
{
    // The dictionary already holds 256 entries, so "key" becomes number 256, written low byte
    // first as 00 01. The value "text" stays in the packed bytes. Whoever reads them needs the
    // same dictionary.
    SimpleMyJsonBinary::Dictionary shared(256, "other");
    const std::string bytes = SimpleMyJsonBinary::Write(treeOf(R"({"key":"text"})"), &shared, true);
    EXPECT_EQ(bytes, "\1\4text\x61\xF2\0\1\xE1\0"s);
    EXPECT_EQ(SimpleMyJsonBinary::Read(bytes, shared).Get("key", ""s), "text");
    EXPECT_THROW(SimpleMyJsonBinary::Read(bytes), std::runtime_error);
}
