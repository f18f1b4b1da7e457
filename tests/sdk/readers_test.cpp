/*
 * Checks the helpers that read answers of servers and turn texts into other forms: the lenient
 * JSON functions, the result type built on them, the scrambler and the digest. They share no
 * state, so the tests can run in any order. Damaged input must end in a default or a null value,
 * never in an exception.
 */
#include "sdk/common/base_result.h"
#include "sdk/common/crypto.h"
#include "sdk/common/scrambler.h"
#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

TEST(LenientJson, GivesTheDefaultForWhateverIsMissingOrOfAnotherKind)
{
    const Json json = ParseToJson(R"({"one": 1, "text": " 12 ", "half": 1.5, "whole": 7.0, "long": 5000000000,
                                      "true": true, "null": null, "empty": "", "object": {"a": 1}, "list": [1]})");
    // No member holds -9, so it can only be the default. Text is read as a number despite the
    // blanks, and 7.0 counts as whole. 1.5 isn't rounded, and 5000000000 doesn't fit an int and
    // isn't cut off.
    const std::map<std::string, int> ints{{"one", 1},     {"text", 12}, {"half", -9},   {"whole", 7},
                                          {"long", -9},   {"true", -9}, {"null", -9},   {"empty", -9},
                                          {"object", -9}, {"list", -9}, {"missing", -9}};
    for (const auto &[key, expected] : ints)
        EXPECT_EQ(optInt(json, key, -9), expected) << key;
    EXPECT_EQ(optLong(json, "long", 0), 5000000000);
    EXPECT_EQ(optFloat(json, "half", 0), 1.5f);

    // Nearly everything has a text form, lists and objects as JSON. Only null and a missing member
    // give the default, while an empty text is a value of its own.
    const std::map<std::string, std::string> texts{
        {"one", "1"},  {"whole", "7"},  {"true", "true"},         {"null", "-"},
        {"empty", ""}, {"list", "[1]"}, {"object", R"({"a":1})"}, {"missing", "-"}};
    for (const auto &[key, expected] : texts)
        EXPECT_EQ(optString(json, key, "-"), expected) << key;
    // Each of the two accepts only its own kind, so a list is no object.
    EXPECT_TRUE(optJson(json, "list").is_null());
    EXPECT_EQ(optArray(json, "list").size(), 1);
    EXPECT_EQ(optInt(Json(), "one", -9), -9);
}

TEST(LenientJson, TakesNothingButAnObjectOfReasonableDepth)
{
    // Nested so deeply that reading it by plain recursion could exhaust the stack. It is tried
    // alone and inside an object, since only an object is accepted in the first place.
    const std::string deep = std::string(100'000, '[') + std::string(100'000, ']');
    for (const std::string &text :
         {std::string(), std::string("word"), std::string("[1]"), std::string("{\"a\":"),
          std::string("{\"a\":\"\xff\"}"), "{\"a\":" + deep + "}", deep})
        EXPECT_TRUE(ParseToJson(text).is_null()) << text.substr(0, 20);
}

TEST(LenientJson, KeepsTheOrderOfMembersAndTheLatestOfTwins)
{
    // The second "b" replaces the value but keeps the place of the first, so "b" still stands
    // before "a".
    EXPECT_EQ(textOf(ParseToJson(R"({"b":1,"a":[{"x":null},-2],"b":"\u00e4","c":1.5})")),
              R"({"b":"ä","a":[{"x":null},-2],"c":1.5})");
}

TEST(BaseResult, ReadsTheStatusHoweverItIsWritten)
{
    // Supplies the Parse function through which the call fills the result.
    struct Login : BaseResult {
        void Parse(const Json &json) { ParseFromJson(json); }
    };
    // A status that is missing or no whole number gives -1, an answer that isn't JSON gives 0, and
    // neither is a success.
    const std::pair<const char *, int> answers[] = {{R"({"status": 1, "msg": "ok"})", 1},
                                                    {R"({"status": "1"})", 1},
                                                    {R"({"status": 1.5})", -1},
                                                    {"{}", -1},
                                                    {"no json", 0}};
    for (const auto &[answer, status] : answers) {
        int calls = 0;
        ServerResultCall::Call<Login>(answer, [&](const Login &login) {
            ++calls;
            EXPECT_EQ(login.StatusCode, status) << answer;
            EXPECT_EQ(login.Success(), status == 1) << answer;
        });
        // The checks above sit inside the callback and would pass unnoticed if it never ran.
        EXPECT_EQ(calls, 1);
    }
}

TEST(Scrambler, GivesEveryTextBack)
{
    // Encoding and decoding could change together and still agree with each other. A fixed output
    // shows such a change, which would make texts stored earlier unreadable.
    EXPECT_EQ(LMD5Code::Encode("Man"), "RUDm"); // T W F u in Base64: 19, 22, 5, 46
    // There is no padding: 1 byte gives 2 characters, 2 give 3 and 3 give 4. The last text has 8
    // bytes in UTF-8, three for each Chinese character, and needs 11.
    const std::pair<std::string, size_t> texts[] = {{"", 0}, {"a", 2}, {"ab", 3}, {"abc", 4}, {"英雄 5", 11}};
    for (const auto &[text, length] : texts) {
        const std::string scrambled = LMD5Code::Encode(text);
        EXPECT_EQ(scrambled.size(), length) << text;
        EXPECT_EQ(LMD5Code::Decode(scrambled), text);
    }
}

TEST(Crypto, DigestsAsEverybodyElse)
{
    // The well-known SHA-256 digest of "abc", in lower-case hexadecimal digits.
    EXPECT_EQ(VOZAInterfaceUtils::GenerateChecksum("abc"),
              "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
    // The text is random, so only its length can be checked.
    EXPECT_EQ(VOZAInterfaceUtils::getRndString(6).size(), 6);
}
