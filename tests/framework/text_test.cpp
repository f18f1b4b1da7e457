/*
 * Checks the text helpers: looking up translations, converting between numbers and texts,
 * measuring names and formatting times. The language tests share a fixture that lends two tables
 * of rows to the static LanguageManager and picks the language through HubState. Both are global
 * state, so the fixture puts them back after each test. The remaining tests call static functions,
 * and only the clock test has to set and release something itself.
 */
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/text/dates.h"
#include "engine/text/ordered_map.h"
#include "framework/core/state.h"
#include "framework/spare/string_util.h"
#include "framework/spare/time_manager.h"
#include "framework/text/float_until.h"
#include "framework/text/language_manager.h"
#include "framework/text/my_extend_script.h"
#include "framework/text/translate.h"

#include <gtest/gtest.h>

namespace {
std::shared_ptr<Translate> row(std::string key, std::string chinese, std::string chinese2,
                               std::string english)
{
    Translate row;
    row.Info = std::move(key);
    row.Chinese = std::move(chinese);
    row.Chinese2 = std::move(chinese2);
    row.English = std::move(english);
    return std::make_shared<Translate>(row);
}

class LanguageManagerTest : public testing::Test {
protected:
    // k1 stands here twice and the later row wins, so English gives "one" and not "old". The
    // English of k3 is empty on purpose.
    const LanguageManager::Rows common{row("k1", "旧", "", "old"), row("k1", "一", "壹", "one"),
                                       row("k2", "二", "", "two of {0}, {{{1}}}, {9}"),
                                       row("k3", "三", "", "")};
    const LanguageManager::Rows names{row("k1", "名", "", "name")};

    void SetUp() override
    {
        // The manager is given the address of a member, so TearDown has to take it back before the
        // fixture is destroyed.
        LanguageManager::useRows(LanguageConfigType::UI显示的文字, &common);
        LanguageManager::useRows(LanguageConfigType::林岚的表, &names);
        HubState::languageType = LanguageType::英文;
    }
    void TearDown() override
    {
        LanguageManager::useRows(LanguageConfigType::UI显示的文字, nullptr);
        LanguageManager::useRows(LanguageConfigType::林岚的表, nullptr);
        HubState::languageType = LanguageType::中文;
        HubState::closeLangueSet = false;
    }
};
} // namespace

TEST_F(LanguageManagerTest, findsTextsInTheCurrentLanguage)
{
    EXPECT_EQ(LanguageManager::GetText("k1"), "one");
    EXPECT_EQ(LanguageManager::GetText("k1", LanguageConfigType::林岚的表), "name");
    EXPECT_EQ(LanguageManager::GetText("k3"), ""); // no falling back to another language
    EXPECT_EQ(LanguageManager::GetText(""), "");
    HubState::languageType = LanguageType::中文繁体;
    EXPECT_EQ(LanguageManager::GetText("k1"), "壹");
    // A language without a column of its own gives back the key instead of a text.
    HubState::languageType = LanguageType(9);
    EXPECT_EQ(LanguageManager::GetText("k1"), "k1");
    HubState::closeLangueSet = true;
    EXPECT_EQ(LanguageManager::GetText("k1,k2"), "k1,k2");
}

TEST_F(LanguageManagerTest, joinsKeysAndFillsInValues)
{
    const Log::Capture log;
    // The text is split at commas and each part is looked up alone. The empty part stays empty and
    // the unknown one stands for itself, so the commas keep their places.
    EXPECT_EQ(LanguageManager::GetText("k1,,no key"), "one,,no key");
    EXPECT_EQ(LanguageManager::GetText("silent", LanguageConfigType::林岚的表), "silent");
    // "silent" is absent here: a key missing from that second table is returned without being
    // logged.
    EXPECT_EQ(log.text, "\nno key\n");
    // {0} becomes 3, the doubled braces become single ones around x, and {9} stays as it is
    // because no ninth value was given.
    EXPECT_EQ(LanguageManager::GetText("k2", LanguageConfigType::UI显示的文字, 3, "x"), "two of 3, {x}, {9}");
}

TEST(MyExtendScript, readsAndWritesNumbersInTexts)
{
    EXPECT_EQ(MyExtendScript::ToIntArray("1,-2", ","), (std::vector{1, -2}));
    EXPECT_TRUE(MyExtendScript::ToIntArray("", ",").empty());
    // An empty part between separators is an error, although a wholly empty text is just an empty
    // list.
    EXPECT_THROW(MyExtendScript::ToIntArray("1,,2", ","), std::invalid_argument);
    EXPECT_EQ(MyExtendScript::ToFloatArray("1.5_2", "_"), (std::vector{1.5f, 2.f}));
    EXPECT_EQ(FloatUntil::Parse("1,250.5"), 1250.5f);
    EXPECT_THROW(FloatUntil::Parse("1.5x"), std::invalid_argument);
    EXPECT_EQ(MyExtendScript::ArrayToString(std::vector{1, 2, 3}, ","), "1,2,3");
    // The pairs come out in the order they were put in, not sorted by key.
    EXPECT_EQ(MyExtendScript::DicToString(OrderedMap<int, int>{{2, 7}, {1, 5}}, "_", ";"), "2_7;1_5");
    EXPECT_EQ(MyExtendScript::ListToString(
                  std::vector{1, 2}, [](int i) { return std::string(i, 'x'); }, "-"),
              "x-xx");
}

TEST(MyExtendScript, roundsByMode)
{
    // Mode 1 adds one even to a whole number, so 3 gives 4. Mode 2 adds a half and cuts towards
    // zero: -2.7 becomes -2.2 and then -2. Mode 3 sends halves to the even neighbour, and the
    // unknown mode 4 gives 0.
    const struct {
        float value;
        int mode, result;
    } cases[] = {{2.9f, 0, 2},   {3, 1, 4},    {2.5f, 2, 3}, {2.4f, 2, 2}, {-2.5f, 2, -2},
                 {-2.7f, 2, -2}, {2.5f, 3, 2}, {3.5f, 3, 4}, {2.5f, 4, 0}};
    for (const auto &[value, mode, result] : cases)
        EXPECT_EQ(MyExtendScript::FloatToInt(value, mode), result) << value << " by " << mode;
}

TEST(MyExtendScript, strikesTextsThrough)
{
    // The mark follows each character, not each byte: the first one takes three bytes in UTF-8 and
    // gets a single mark.
    EXPECT_EQ(MyExtendScript::SetDeletLine("小a"), "小\u0336a\u0336");
}

TEST(StringUtil, measuresNamesAndKnowsIds)
{
    EXPECT_EQ(StringUtil::StrLength("ab"), 2);
    EXPECT_EQ(StringUtil::StrLength("小明"), 4);
    // The question mark counts as two, like a Chinese character, so 1 + 2 gives 3.
    EXPECT_EQ(StringUtil::StrLength("a?"), 3);
    EXPECT_TRUE(StringUtil::IsNumberId("0"));
    EXPECT_FALSE(StringUtil::IsNumberId(""));
    EXPECT_FALSE(StringUtil::IsNumberId("12a"));
    // A match anywhere in the text is enough; the pattern need not cover all of it.
    EXPECT_TRUE(StringUtil::QuickValidate("b+", "abba"));
}

TEST(TimeManager, writesAndReadsClockTexts)
{
    Clock::set(DateTime(2024, 2, 3, 13, 4, 5).toUnix());
    EXPECT_EQ(TimeManager::getCurrentTime(CurrentTime::Date), "24.02.03");
    // Hours run on a twelve-hour dial without a sign for the afternoon, so 13 is written as 01.
    EXPECT_EQ(TimeManager::getCurrentTime(CurrentTime::Time), "01.04.05");
    EXPECT_EQ(TimeManager::getTodayOfYear(), 34);
    Clock::release();
    EXPECT_EQ(TimeManager::ConvertToString(3725), "01.02.05");
    EXPECT_EQ(TimeManager::ConvertToSceond("1.02.05"), 3725);
    EXPECT_EQ(TimeManager::ConvertToSceond("1.2.3.4"), 0);
    // The last part is always seconds: "1.00" is 60 and "59" is 59, which leaves 1.
    EXPECT_EQ(TimeManager::getDifftime("1.00", "59"), 1);
}
