// What is refused is refused before anything is paid.
#include "engine/core/draws.h"
#include "inventory/gear/blessing.h"
#include "inventory/gear/card_craft.h"
#include "inventory/gear/forge.h"
#include "inventory/gear/skin_craft.h"
#include "support/gear.h"

// The count at which spending starts; it has to exceed what a test pays.
static constexpr int plenty = 1'000'000;

// Tops each item up to exactly plenty, whatever the new game gave: with 300 held, 999,700 are
// added. Without this, spent() would not start at zero.
static void fillPurse()
{
    for (const int item : {1, 2, 18, 19, 2032})
        ItemsManager::Instances().AddItems(item, plenty - ItemsManager::Instances().GetItems(item));
}

// Goes below zero when more was gained than paid, which the gem test uses to read the proceeds of
// a sale. It has a meaning only for the items that fillPurse() sets.
static int spent(int item)
{
    return plenty - ItemsManager::Instances().GetItems(item);
}

// Creating a piece does not put it into the bag, so that is done here as well.
static EquipmentForge::Piece findPiece(int id, int level = 1)
{
    const auto piece = EquipmentDataManager::CreateEquipment(id, level);
    EquipmentDataManager::Instance().AddToPackage(piece);
    return piece;
}

static CardCraft::Card findCard(int quality)
{
    const auto card = CardDataManager::CreateCard(3001, quality, false);
    CardDataManager::Instance().AddCardToPackage(card);
    return card;
}

TEST_F(GearTest, aFailedLevelIsPaidFor)
{
    start([] {
        fillPurse();
        const auto piece = findPiece(6031, 25);
        const Strengthening &row = *DataManager::EquipmentLevelData.find(25);
        // The first draw lies just above the row's chance and fails; the second equals it and
        // still succeeds.
        Draws::script({float(row.Prob + 1), float(row.Prob)});
        EXPECT_EQ(EquipmentForge::levelForGold(piece), EquipmentForge::Outcome::Failed);
        EXPECT_EQ(EquipmentForge::levelForGold(piece), EquipmentForge::Outcome::Succeeded);
        EXPECT_EQ(piece->Level, 26);
        // The failed try left the level at 25, so both tries cost the price of the same row.
        EXPECT_EQ(spent(2), 2 * row.GoldCount);
        EXPECT_EQ(spent(18), 2 * row.Material1[0]);

        // The best pieces read their gold one row before their materials.
        const auto price = EquipmentForge::levelPrice(findPiece(6061, 7));
        // At level 7 the gold comes from row 7 + 28 = 35 and the material from row 7 + 29 = 36.
        EXPECT_EQ(price[0].count, DataManager::EquipmentLevelData.find(35)->GoldCount);
        EXPECT_EQ(price[1].count, DataManager::EquipmentLevelData.find(36)->Material1[0]);
    });
}

TEST_F(GearTest, theForgeTakesNothingForWhatItCannotDo)
{
    start([] {
        fillPurse();
        EquipmentDataManager &manager = EquipmentDataManager::Instance();
        EXPECT_EQ(EquipmentForge::levelForGold(nullptr), EquipmentForge::Outcome::Refused);
        EXPECT_EQ(EquipmentForge::levelForGold(findPiece(6041, 40)), EquipmentForge::Outcome::Refused);
        EXPECT_FALSE(EquipmentForge::levelForDiamonds(findPiece(6061)));
        EXPECT_FALSE(EquipmentForge::reroll(findPiece(6061), 0));

        // The compound list is filled, then one of its pieces leaves the bag. The choice alone
        // must not be enough to go on.
        for (int i = 0; i < 5; ++i)
            manager.PutInCompoundList(findPiece(6011));
        manager.RemoveFromPackage(manager.EquipmentCompoundList[2]);
        EXPECT_FALSE(EquipmentForge::compound());

        const auto piece = findPiece(6051, 30);
        const EquipmentForge::Pieces materials = {findPiece(6051), findPiece(6051), findPiece(6052),
                                                  findPiece(6052)};
        // A worn material is not in the bag, so the same call is refused now and succeeds once the
        // piece is taken off.
        manager.PutOnEquipment(*hero(), materials[1], 0);
        EXPECT_FALSE(EquipmentForge::breakThrough(piece, materials));
        EXPECT_EQ(spent(1) + spent(2) + spent(2032), 0);

        manager.TakeOffEquipment(*hero(), 0);
        EXPECT_TRUE(EquipmentForge::breakThrough(piece, materials));
        // The repeated call finds its materials used up. It must not pay again, so the total below
        // stays at one UpPrice.
        EXPECT_FALSE(EquipmentForge::breakThrough(piece, materials));
        EXPECT_EQ(spent(2032), piece->UpPrice);
    });
}

TEST_F(GearTest, aCardBreaksThroughOnceAndOnlyWithWhatIsStillThere)
{
    start([] {
        fillPurse();
        CardDataManager &manager = CardDataManager::Instance();
        const auto low = findCard(1), card = findCard(5);
        for (int i = 0; i < 5; ++i)
            manager.RefreshQualityUpList(findCard(1));
        // One of the five chosen cards goes to a slot, so it can no longer be used up for the
        // level.
        manager.InlayCard(manager.CardQualityUpList[0], 0);
        EXPECT_FALSE(CardCraft::levelUp(low));
        EXPECT_FALSE(CardCraft::reroll(card));
        EXPECT_EQ(spent(1) + spent(2), 0);

        const CardCraft::Cards materials = {findCard(5), findCard(5), findCard(5), findCard(5)};
        // Four entries, but only three different cards: one card must not count twice.
        EXPECT_FALSE(CardCraft::breakThrough(card, {materials[0], materials[0], materials[1], materials[2]}));
        EXPECT_TRUE(CardCraft::breakThrough(card, materials));
        EXPECT_FALSE(CardCraft::breakThrough(card, materials));
        EXPECT_EQ(spent(2032), CardCraft::breakPyrelle);
    });
}

TEST_F(GearTest, aFullRuneBagAndAFullSkinCostNothing)
{
    start([] {
        fillPurse();
        // Blessings for a video fill the bag without touching gold or diamonds, so the sums below
        // stay at zero.
        while (RuneDataManager::Instance().HasPlaceOrNot())
            RuneBlessing::forVideo();
        EXPECT_FALSE(RuneBlessing::forGold() || RuneBlessing::forDiamonds());
        RoleDataManager::Instance().UpgradeSkin(hero()->RoleID, 25);
        // Both calls run only because the first gives false; the second names a hero that does not
        // exist.
        EXPECT_FALSE(SkinLevels::raise(pim) || SkinLevels::raise(0));
        EXPECT_EQ(spent(1) + spent(2), 0);
    });
}

TEST_F(GearTest, aGemLiesInOnePlace)
{
    start([] {
        fillPurse();
        PowerGemDataManager &bag = PowerGemDataManager::Instance();
        const PowerGemDataManager::Gems gems = {bag.CreateNewPowerGem(15001), bag.CreateNewPowerGem(15001)};
        for (const auto &gem : gems)
            bag.AddPowerGemToPackage(gem);
        const GemSlots slots{hero()->RoleID};
        EXPECT_EQ(slots.set(3, gems[0]), GemSlots::Outcome::Impossible); // locked
        EXPECT_EQ(slots.set(0, gems[0]), GemSlots::Outcome::Done);
        // The slot keeps the gem it has, and the second gem stays in the bag.
        EXPECT_EQ(slots.set(0, gems[1]), GemSlots::Outcome::Taken);
        // Both gems are offered, but the first lies in a slot, so only the second is sold and paid
        // for.
        GemSlots::sell(gems);
        EXPECT_EQ(-spent(2), bag.GetPowerGemSellPrice(*gems[1]));
    });
    // This start reads what the last one saved. The gem taken out is the only one left, and the
    // hero's entry for gems goes with it.
    start([] {
        EXPECT_TRUE(GemSlots{pim}.takeOut(0));
        EXPECT_EQ(PowerGemDataManager::Instance().skinPowerGemList.size(), 1u);
        EXPECT_TRUE(hero()->skinEquipmentDic.empty());
    });
}
