/*
 * Tests the packs a player owns and what opening them yields. Tests that depend on the save run in
 * parts, each a new run of the game, so a later part finds only what an earlier one stored. The
 * drawing tests set the coming random numbers with Draws::script and compare the goods exactly, or
 * just count them where no script is set. The last test goes through the loaded pack table and
 * opens its packs by tag. The game tables are read once, before the first test.
 */
#include "data/tables/data_manager.h"
#include "data/tables/encryption_tool.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/shops.h"
#include "engine/core/draws.h"
#include "engine/core/log.h"
#include "engine/store/preferences.h"
#include "inventory/gifts/gift_data_manager.h"
#include "support/game_tables.h"
#include "support/new_run.h"
#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::SizeIs;
using Good = GiftDataManager::Good;

namespace {

class Gifts : public testing::Test {
protected:
    static void SetUpTestSuite() { readGameTables(); }
    static void start(const std::function<void(GiftDataManager &gifts)> &part)
    {
        // The manager is fetched after the new run has begun, and the log capture lasts until the
        // part returns.
        inNewRun([&] {
            const Log::Capture quiet;
            part(GiftDataManager::Instance());
        });
    }
};

} // namespace

TEST_F(Gifts, packsWaitUntilTheyAreOpened)
{
    start([](GiftDataManager &gifts) {
        // The ids come out of order and 4002 comes twice. One 4002 is taken out again below, which
        // leaves 4001, 4002 and 4015, and the save lists them sorted by id.
        for (const int id : {4015, 4002, 4001, 4002})
            gifts.AddToPackage(GiftDataManager::getGiftData(id));
        // Id 1 adds nothing: the next run finds three packs and no 1 among them.
        gifts.AddToPackage(GiftDataManager::getGiftData(1));
        gifts.RemoveFromPackage(GiftDataManager::getGiftData(4002));
        gifts.RemoveFromPackage(GiftDataManager::getGiftData(4003)); // there is none
    });
    start([](GiftDataManager &gifts) {
        EXPECT_EQ(preferences().getString("29"), "4001_4002_4015");
        EXPECT_THAT(gifts.GiftList(), SizeIs(3));
        // The first call takes 4015 out. The second finds no such box and has to leave the other
        // two packs alone.
        gifts.RemoveTamsivarBox();
        gifts.RemoveTamsivarBox();
        EXPECT_EQ(preferences().getString("29"), "4001_4002");
        // An empty piece and the unknown id 9 stand between two good ids. The next run must skip
        // both and still come to two packs.
        preferences().setString("29", "4001__9_4002");
    });
    start([](GiftDataManager &gifts) { EXPECT_THAT(gifts.GiftList(), SizeIs(2)); });
}

TEST_F(Gifts, openedPacksOfAnOlderVersionDontComeBack)
{
    inNewRun([] {
        // The older save kept its packs as an encrypted list under a key of its own.
        preferences().setString("9a45ef121fa", EncryptionTool::Encrypt("[4001]"));
        preferences().save();
    });
    // The call to at(0) throws on an empty list, so this step also proves that the old list was
    // read. Were it read a second time, the last run would find the pack again.
    start([](GiftDataManager &gifts) { gifts.RemoveFromPackage(gifts.giftLsit.at(0)); });
    start([](GiftDataManager &gifts) { EXPECT_THAT(gifts.GiftList(), SizeIs(0)); });
}

// Pack 4011 draws one hero, and its stars with 75, 20 and 5 percent.
TEST_F(Gifts, drawHeroesWithTheirStars)
{
    // The bounds lie at 75 and at 75 + 20 = 95, and both are tried from either side: 74 gives one
    // star and 75 two, 94 still two and 95 three.
    const std::pair<float, int> cases[] = {{0, 1}, {74, 1}, {75, 2}, {94, 2}, {95, 3}, {99, 3}};
    for (const auto &[draw, stars] : cases) {
        // The second number decides the stars. The first stays at 2, so that the hero is 5003 in
        // every case.
        Draws::script({2, draw});
        const auto heroes = GiftDataManager::CreateRoleGift(4011);
        ASSERT_THAT(*heroes, SizeIs(1));
        EXPECT_EQ((*heroes)[0]->RoleID, 5003);
        EXPECT_EQ((*heroes)[0]->Quality, stars) << draw;
    }
    const auto ten = *GiftDataManager::CreateRoleGift(4012);
    ASSERT_THAT(ten, SizeIs(10));
    EXPECT_EQ(ten[0]->Quality, 3); // the best first
    // When the id doesn't fit, the result itself is false instead of holding an empty list, so a
    // caller has to test it before use.
    EXPECT_FALSE(GiftDataManager::CreateRoleGift(4001));
    EXPECT_FALSE(GiftDataManager::CreateRoleGift(1));
}

TEST_F(Gifts, drawGoodsWithTheirOdds)
{
    // Sets the numbers first and opens afterwards, so that no expectation uses up numbers meant
    // for the next.
    const auto odds = [](std::vector<float> draws, const auto &open) {
        Draws::script(std::move(draws));
        return open();
    };
    const auto box = [] { return GiftDataManager::GetTamsivarAward(); };
    // Good 2032 comes with 500 either way. The first number picks the other good: 89 still gives
    // 19, and 90 gives 24.
    EXPECT_THAT(odds({89, 3}, box), ElementsAre(Good(2032, 500), Good(19, 20)));
    EXPECT_THAT(odds({90, 1}, box), ElementsAre(Good(2032, 500), Good(24, 10)));

    const auto capsule = [] { return *GiftDataManager::GetCapsuleGift(4020); };
    // The second number is 2 both times, so the change from 72 to 75 comes from the first, with
    // the bound between 79 and 80.
    EXPECT_EQ(odds({79, 2}, capsule), Good(72, 3));
    EXPECT_EQ(odds({80, 2}, capsule), Good(75, 2));

    const auto summon = [] { return GiftDataManager::GetRoleOfOnceMeridianCall(4018); };
    // Here 80 still belongs to the first side and 81 to the second, one later than for the capsule
    // above.
    EXPECT_EQ(odds({80, 0}, summon), 70);
    EXPECT_EQ(odds({81, 0}, summon), 72);
    EXPECT_THAT(GiftDataManager::GetRoleOfTenMeridianCall(4019), SizeIs(10));
    EXPECT_THAT(GiftDataManager::GetPreviewGoods(4019), ElementsAre(74, 75, 2040));

    // The same three numbers lead to the same four goods in both bags. Bag 4027 doubles the first
    // three amounts, but gives 5 of good 65 where 4026 gives 1.
    EXPECT_THAT(*odds({2, 3, 1}, [] { return GiftDataManager::GetLuckyBagGift(4026); }),
                ElementsAre(Good(1, 100), Good(200, 6), Good(22, 2), Good(65, 1)));
    EXPECT_THAT(*odds({2, 3, 1}, [] { return GiftDataManager::GetLuckyBagGift(4027); }),
                ElementsAre(Good(1, 200), Good(200, 12), Good(22, 4), Good(65, 5)));
    EXPECT_THAT(*GiftDataManager::GetLuckyBagGift(4025), SizeIs(3));
    EXPECT_THAT(*GiftDataManager::GetForlanGift(4021), SizeIs(5));
}

TEST_F(Gifts, drawGear)
{
    start([](GiftDataManager &) {
        EXPECT_THAT(*GiftDataManager::CreateEquipmentGift(4002), SizeIs(2));
        EXPECT_THAT(*GiftDataManager::CreateRuneGift(4008), SizeIs(2));
        EXPECT_EQ(GiftDataManager::CreateCardGift(4006)->at(0)->Quality, 3);
        EXPECT_EQ(GiftDataManager::CreateZecterGift(4009)->at(0)->Quality, 3);
        // Pack 4008 has just given two runes. Asked for as a zecter pack, it has no result.
        EXPECT_FALSE(GiftDataManager::CreateZecterGift(4008));
    });
}

TEST_F(Gifts, everyPackOfTheGameGivesSomething)
{
    using Packs = GiftDataManager;
    // Each function returns a number that is above zero if the pack gave something. A capsule pack
    // yields a single good, so its amount stands in for the size of a list. A tag without a line
    // here makes at() throw below, so a new kind of pack needs its own line.
    static const std::map<int, size_t (*)(int)> goodsByTag = {
        {1, [](int id) { return Packs::CreateRoleGift(id)->size(); }},
        {2, [](int id) { return Packs::CreateEquipmentGift(id)->size(); }},
        {3, [](int id) { return Packs::CreateZecterGift(id)->size(); }},
        {4, [](int id) { return Packs::CreateCardGift(id)->size(); }},
        {6, [](int) { return Packs::GetTamsivarAward().size(); }},
        {7, [](int id) { return Packs::GetForlanGift(id)->size(); }},
        {8, [](int id) { return size_t(Packs::GetCapsuleGift(id)->second); }},
        {10, [](int id) { return Packs::GetLuckyBagGift(id)->size(); }},
        {11, [](int id) { return Packs::CreateRuneGift(id)->size(); }},
    };
    start([](GiftDataManager &) {
        for (const auto &[id, pack] : DataManager::GiftBags) {
            // Ids 4011 to 4019 are opened as summons, unless their tag is 6; those go through the
            // table above like the packs outside this range.
            const bool isSummon = id >= 4011 && id <= 4019 && pack->Tag != 6;
            if (!isSummon)
                EXPECT_GT(goodsByTag.at(pack->Tag)(id), 0u) << id;
            else
                for (const float draw : {0.f, 100.f}) { // from either pool
                    // The script is set anew for each call, with 0 and 100 as the two ends of the
                    // first number.
                    Draws::script({draw, 0});
                    EXPECT_GT(Packs::GetRoleOfOnceMeridianCall(id), 0) << id;
                }
        }
    });
}
