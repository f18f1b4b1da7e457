/*
 * Covers what happens at the cover: gift codes are summed up and run, player names are judged and
 * repaired, a moved save is wiped, and purchases are recovered. Each test builds a HubRun first
 * and then calls the static functions directly, reading the result from the profile, the items or
 * the preferences. The wiping test uses two runs in a row, because it is about what the second one
 * still finds in store.
 */
#include "data/save/profile.h"
#include "economy/shop/value_packs.h"
#include "economy/vip/vip_tower_sys.h"
#include "engine/core/draws.h"
#include "engine/store/preferences.h"
#include "framework/text/text.h"
#include "inventory/items_manager.h"
#include "shell/cover/cover_archive.h"
#include "shell/cover/cover_gifts.h"
#include "shell/cover/gift_codes.h"
#include "shell/hub_run.h"
#include "shell/player_names.h"
#include "support/new_run.h"

#include <gmock/gmock.h>

TEST(GiftCodes, TheSummaryNamesWhatCanBeRead)
{
    const HubRun run;
    HubState::languageType = LanguageType::中文;
    const auto told = [](const std::string &rewards, GiftCodes::Desk desk = GiftCodes::Desk::Cover) {
        // Puts the listed rewards into an answer of the server's form, so a case has to give only
        // the entries.
        return GiftCodes::summary(R"({"status":1,"data":[)" + rewards + "]}", desk);
    };
    // The parts of 1_2_500 are a kind, the item 2, which is gold, and the count 500.
    EXPECT_EQ(told(R"("3_0_0","1_2_500")"), "解锁全部关卡 金币*500个 ");
    EXPECT_THAT(told(R"("1_7003_1")"), testing::EndsWith("*1个 \n" + text("kqe_267")));
    EXPECT_EQ(told(R"("1_90025_1")"), "强制VIP 5");
    // The same reward is worded differently at the sign-in desk.
    EXPECT_EQ(told(R"("1_90025_1")", GiftCodes::Desk::SignIn), "强制至尊 5");
    // An empty entry, missing parts, an x for the item, a null and an object each add nothing, and
    // none of them may throw.
    EXPECT_EQ(told(R"("", "1", "1_x_2", "1_2", null, {})"), "");
}

TEST(GiftCodes, DevelopersRunTheirsOnTheDevice)
{
    const HubRun run;
    const DeveloperCodes codes{"word", {"7"}, {"42"}};
    // Besides the leading word, one id must match: the second argument against the first list or
    // the third against the second list. With 42 and 7 exchanged neither does.
    EXPECT_TRUE(codes.takes("wordVIP3", "7", "1"));
    EXPECT_TRUE(codes.takes("wordVIP3", "1", "42"));
    EXPECT_FALSE(codes.takes("wordVIP3", "42", "7"));
    EXPECT_FALSE(codes.takes("VIP3", "7", "42"));

    const int gold = ItemsManager::Instances().GetItems(2);
    // Only the first two codes have an effect, setting level 3 and adding 100 of item 2. The
    // others lack a number or a count, or have a blank after the word, and must pass without
    // changing anything.
    for (const char *code : {"wordVIP3", "word2_100", "wordVIPx", "word时间?", "word2_", "word 测试", "word"})
        codes.UsePrivateCDKey(code);
    EXPECT_EQ(VipTowerSys::VipLevel(), 3);
    EXPECT_EQ(ItemsManager::Instances().GetItems(2), gold + 100);
    EXPECT_FALSE(HubState::AllowTestButton);
}

TEST(PlayerNames, AreJudgedAndCleaned)
{
    const HubRun run;
    PlayerDataManager &profile = PlayerDataManager::Instance();
    profile.SavePlayerName("Captain");
    // An empty refusal means that the name may be taken. The number of characters does not explain
    // the answers: 灯笼 has two and passes, 灯ab has three and gets pvp_128. In UTF-8 they take six
    // and five bytes.
    const std::pair<const char *, std::string> cases[] = {
        {"灯笼", ""},
        {"ab,cd12", ""},
        {"灯ab", text("pvp_128")},
        {"灯灯灯灯灯灯灯", text("pvp_129")},
        {"ab cd!", text("pvp_127") + " "},
        {"Captain", text("pvp_130")},
    };
    for (const auto &[name, refusal] : cases)
        EXPECT_EQ(PlayerNames::refusalOf(name), refusal) << name;
    // The byte ff occurs nowhere in valid UTF-8, so the name must be refused rather than break the
    // reading of its characters.
    EXPECT_THAT(PlayerNames::refusalOf("abcdef\xff"), testing::StartsWith(text("pvp_127")));

    // A name keeps what is left after cleaning. Nothing is left of "@@@", so the scripted draw of
    // 123 becomes the name.
    for (const auto &[stored, cleaned] : {std::pair("ab#c", "abc"), {"@@@", "123"}}) {
        profile.Player.PlayerName = stored;
        Draws::script({123});
        PlayerNames::CheckName();
        EXPECT_EQ(profile.Player.PlayerName, cleaned);
    }
}

TEST(Cover, ASaveThatHasMovedIsWipedOnce)
{
    // The second run finds what the first one stored. The same answer wipes the mark in the first
    // run and must leave it alone in the second, hence the comparison with isFirstTime by
    // EXPECT_NE.
    for (const bool isFirstTime : {true, false})
        inNewRun([&] {
            const HubRun run;
            preferences().setInt("mark", 1);
            CoverArchive::CAYBOCallback(R"({"status":1})");
            EXPECT_TRUE(preferences().has("mark"));
            CoverArchive::CAYBOCallback(R"({"status":1,"data":{"code":"a,b"}})");
            EXPECT_NE(preferences().has("mark"), isFirstTime);
        });
}

TEST(Cover, PurchasesAreRecoveredOnlyForDevelopers)
{
    const HubRun run;
    const auto diamonds = [] { return ItemsManager::Instances().GetItems(1); };
    CoverGifts::TestRecover();
    EXPECT_EQ(diamonds(), 0);
    HubState::AllowTestButton = true;
    CoverGifts::TestRecover();
    EXPECT_GE(diamonds(), 400);
    EXPECT_TRUE(AllValuePromotionManager::isBuyGrtGift());
}
