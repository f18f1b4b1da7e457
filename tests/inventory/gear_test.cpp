/*
 * Checks runes, cards, zecters and power gems, and how pieces of gear are read from their records.
 * A test usually builds a state in one start() and examines it in the next, so that growth,
 * wearing and saving are checked together. Where chance decides, draws are scripted in the order
 * in which the code takes them, so an additional draw in a manager shifts the results here. The
 * last tests cover what lies between bag and hero: a piece is in one place only, and records with
 * impossible values are corrected or dropped.
 */
#include "data/save/profile.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "engine/core/draws.h"
#include "engine/store/preferences.h"
#include "engine/text/delimited.h"
#include "framework/core/state.h"
#include "inventory/gear/card_data_manager.h"
#include "inventory/gear/equipment_data_manager.h"
#include "inventory/gear/power_gem_data_manager.h"
#include "inventory/gear/rune_data_manager.h"
#include "inventory/gear/zecter_data_manager.h"
#include "inventory/inventory_events.h"
#include "inventory/items_manager.h"
#include "inventory/save_datas.h"
#include "support/gear.h"
#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

constexpr int gold = 2;

EquipmentDataManager &equipment()
{
    return EquipmentDataManager::Instance();
}
RuneDataManager &runes()
{
    return RuneDataManager::Instance();
}
CardDataManager &cards()
{
    return CardDataManager::Instance();
}
ZecterDataManager &zecters()
{
    return ZecterDataManager::Instance();
}

} // namespace

// --- Draws

TEST_F(GearTest, drawsAtTheirEdges)
{
    // The step is set inside the returned function, because the cases share one BlessKey and are
    // all built before the first of them runs.
    const auto qualityAtStep = [](int step) {
        return [=] {
            RuneDataManager::BlessKey = step;
            return RuneDataManager::BlessProduceRune()->Quality;
        };
    };
    const auto stepAfter = [](int step) {
        return [=] {
            RuneDataManager::BlessKey = step;
            RuneDataManager::setBlessKey();
            return RuneDataManager::BlessKey;
        };
    };
    // The attribute at index 2 is the one whose id follows the scripted draw.
    const auto gained = [](int card) {
        return [=] { return CardDataManager::CreateCard(card, 2, false)->Attribute[2]->ID; };
    };
    const auto extra = [](bool isBest) {
        return [=] { return EquipmentDataManager::SelectAttribute(1, isBest); };
    };
    const auto zecter = [] { return ZecterDataManager::CreateZecterAttribute(false)->ID; };
    const auto skill = [] { return int(ZecterDataManager::CreateZecterAttribute(true)->Value); };
    struct Case {
        const char *what;
        std::function<int()> result;
        std::vector<std::pair<float, int>> expected; // by draw
    };
    // Each pair is a draw and its result, chosen on both sides of an edge. At step 4 a draw up to
    // 20 gives quality 2, up to 70 quality 3, up to 95 quality 4, and 96 gives 5. Moving a limit
    // by one in the code breaks a pair.
    const Case cases[] = {
        {"rune, step 0", qualityAtStep(0), {{0, 2}, {99, 2}}},
        {"rune, step 1", qualityAtStep(1), {{90, 2}, {91, 3}}},
        {"rune, step 2", qualityAtStep(2), {{70, 2}, {71, 3}, {99, 3}}},
        {"rune, step 4", qualityAtStep(4), {{0, 2}, {20, 2}, {21, 3}, {70, 3}, {71, 4}, {95, 4}, {96, 5}}},
        {"from step 0", stepAfter(0), {{99, 1}, {100, 0}}},
        {"from step 1", stepAfter(1), {{54, 2}, {55, 0}}},
        {"from step 3", stepAfter(3), {{19, 4}, {20, 2}}},
        {"from step 4", stepAfter(4), {{1, 3}, {100, 3}}},
        {"card 3014", gained(3014), {{0, 1}, {11, 1}, {12, 2}, {99, 9}}},
        {"card 3015", gained(3015), {{0, 10}, {16, 10}, {17, 11}, {99, 15}}},
        {"extra attribute", extra(false), {{0, 1}, {40, 1}, {41, 2}, {90, 3}, {91, 17}, {9999, 91}}},
        {"remoulded attribute", extra(true), {{90, 3}, {91, 4}, {9999, 92}}},
        {"zecter", zecter, {{0, 1}, {11, 1}, {12, 2}, {99, 9}}},
        {"zecter's skill", skill, {{178, 178}, {190, 190}}},
    };
    start([&] {
        for (const auto &[what, result, expected] : cases)
            for (const auto &[draw, value] : expected) {
                Draws::script({draw});
                EXPECT_EQ(result(), value) << what << ", draw " << draw;
                // Seeded again after each draw, so that what a case draws beyond its script does
                // not depend on the cases before it.
                Draws::seed(1);
            }
    });
}

// --- Runes

TEST_F(GearTest, runesEatOthersAlsoInAHerosHole)
{
    start([] {
        const auto add = [](int id) {
            const auto rune = RuneDataManager::CreateRune(id);
            runes().AddToPackage(rune);
            return rune;
        };
        // One rune to be worn, one to be locked and one cheap one. Neither the locked nor the
        // cheap one may be eaten later.
        const auto carried = add(1031), locked = add(1031), plain = add(1001);
        runes().InlayRune(*hero(), carried, 2);
        runes().LockRune(*locked);
        for (int i = 0; i < 7; ++i)
            add(1021)->Exp = 400;
        // Locking has moved the rune to the front of the bag.
        EXPECT_EQ(runes().runeList.front(), locked);

        runes().SelectUpgradeRune(carried, false);
        EXPECT_THAT(runes().cloneRuneList, SizeIs(7));
        EXPECT_THAT(runes().GetWaitChooseRune(), ElementsAre(locked, plain));
        EXPECT_TRUE(runes().OnKeySelectRune());
        EXPECT_EQ(runes().consumeRuneArray[0], runes().cloneRuneList.back());
        // The bag changes between choosing and confirming. The choice has to keep to its runes,
        // not to their places in the bag.
        const auto granted = add(1041); // meanwhile
        EXPECT_TRUE(runes().SureUpgrade(hero().get()));
        EXPECT_EQ(carried->Level, 2);
        // Five runes with 400 each give 2000; level 2 costs 1000 of it, and the rest is kept
        // towards the next level.
        EXPECT_EQ(carried->TotalExp, 1000);
        EXPECT_EQ(carried->Attack, 36 + 9);
        // Seven runes for food, the locked, the cheap and the new one make ten, less the five that
        // were eaten.
        EXPECT_THAT(runes().runeList, SizeIs(5));

        EXPECT_FALSE(runes().IsContainSeniorRune());
        runes().CompoundRunesOneKey();
        EXPECT_THAT(runes().runeList, ElementsAre(locked, granted, plain));
        // The two runes left over, 400 each, go into the new one. The locked rune is better placed
        // in the bag but gains nothing.
        EXPECT_EQ(granted->TotalExp, 800);
        runes().SaleRunesOneKey();
        EXPECT_EQ(ItemsManager::Instances().GetItems(gold), 1000 + plain->Price);
    });
    start([] {
        const auto carried = hero()->rune[2];
        EXPECT_EQ(carried->TotalExp, 1000);
        EXPECT_EQ(RuneDataManager::getRuneAttribute(*hero()).Attack, 36 + 9);
        EXPECT_THAT(runes().runeList, SizeIs(2));
        EXPECT_TRUE(runes().runeList[0]->isLocked);
        EXPECT_EQ(runes().runeList[1]->TotalExp, 800);
        // The rune returns to the end of the bag, behind the two that were there.
        runes().TakeOffRune(*hero(), 2);
        EXPECT_EQ(runes().runeList[2], carried);

        carried->Level = 8;
        carried->TotalExp = 20000;
        runes().RuneLevelUp(*carried);
        EXPECT_EQ(carried->Level, 9);
        // The step from 8 to 9 takes 8000 of the 20000. The rest stays, but brings no further
        // level.
        EXPECT_EQ(carried->TotalExp, 12000); // beyond the last level
        runes().SelectUpgradeRune(carried, true);
        EXPECT_FALSE(runes().SureUpgrade());

        // This rune is neither in the bag nor on the hero, so the selection must be refused even
        // though the rune itself could grow.
        runes().SelectUpgradeRune(RuneDataManager::CreateRune(1021), true);
        EXPECT_FALSE(runes().GetUpgradeRune()) << "nobody has it";
        EXPECT_FALSE(runes().SureUpgrade(hero().get()));
    });
}

// --- Cards

TEST_F(GearTest, aFlashCardIsMadeAsItIsReadBack)
{
    start([] {
        // Six is the highest quality; the reader of records cuts a 9 down to it.
        const auto card = CardDataManager::CreateCard(3001, 6, false);
        EXPECT_THAT(card->Attribute, SizeIs(6));
        EXPECT_TRUE(card->cardSkill);
    });
}

// Inlaid cards belong to all heroes at once, so the sum over one hero's cards has to equal the
// manager's own sum, here and after a new start.
TEST_F(GearTest, cardsGrowWhileAllHeroesWearThem)
{
    start([] {
        const auto card = CardDataManager::CreateCard(3001, 4, true);
        cards().AddCardToPackage(card);
        for (int i = 0; i < 3; ++i)
            cards().AddCardToPackage(CardDataManager::CreateCard(3001, 5, true));
        cards().InlayCard(card, 3);
        EXPECT_TRUE(cards().RefreshQualityUpList(cards().cardList[0]));
        // One of the three other cards is used up and the card reaches quality 5. The second try
        // changes nothing, so two cards remain.
        cards().CardQualityUp(*card);
        cards().RefreshQualityUpList(cards().cardList[0]);
        cards().CardQualityUp(*card); // has to be broken now
        EXPECT_THAT(cards().cardList, SizeIs(2));
        ASSERT_THAT(card->Attribute, SizeIs(6));
        EXPECT_THAT(cards().GetCardSkill(), IsEmpty());

        auto materials = cards().GetFiveQualityCard(card);
        // Two cards would serve as materials. One is withheld to show that breaking uses up only
        // what it is given.
        materials.pop_back();
        Draws::script({0, 2.345f, 2.25f, 100}); // held within each attribute's range
        cards().CardBreak(*card, materials);
        EXPECT_THAT(cards().cardList, SizeIs(1));
        std::vector<float> values;
        for (const auto &attribute : card->Attribute)
            values.push_back(attribute->Value);
        // The first two values are not drawn. Draw 0 is raised to the lower limit 1.75, 2.345 is
        // cut to two decimals, 2.25 fits, and 100 is lowered to the upper limit 2.5.
        EXPECT_THAT(values, ElementsAre(3, 2, 1.75f, 2.34f, 2.25f, 2.5f));
        EXPECT_EQ(statsText(CardDataManager::getCardAttributeInCardList(hero()->cards)),
                  statsText(cards().getCardAttribute()));
        preferences().setString("cards",
                                textOf(cards().cardEquipList) + statsText(cards().getCardAttribute()));
    });
    start([] {
        EXPECT_EQ(textOf(cards().cardEquipList) + statsText(cards().getCardAttribute()),
                  preferences().getString("cards"));
        EXPECT_THAT(cards().GetEquipSkillID(), ElementsAre(201));
        for (const auto &each : RoleDataManager::Instance().roleList) // also partners that the player lacks
            EXPECT_THAT(each->cards, SizeIs(5)) << each->RoleID;

        const auto card = cards().cardEquipList[3];
        // The draws begin at the third attribute: 0 gives its lower limit 1.75, 1000 the upper
        // limit 2.5 for the next one. The second attribute keeps its 2.
        Draws::script({0, 1000, 200, 201});
        cards().ChangeCardAttribute(*card);
        EXPECT_EQ(card->Attribute[1]->Value, 2);
        EXPECT_EQ(card->Attribute[2]->Value, 1.75f);
        EXPECT_EQ(card->Attribute[3]->Value, 2.5f);
        cards().DemountCard(3);
        // The slot is already empty, and the repeated call must not put the card into the bag
        // twice.
        cards().DemountCard(3);
        EXPECT_EQ(hero()->cards[3], nullptr);

        const int before = ItemsManager::Instances().GetItems(gold);
        // Both places refer to the bag as it is before the sale, so removing the first card must
        // not shift the second.
        cards().SellCardList({0, 1}); // one of quality 5, and a broken one for nothing
        EXPECT_EQ(ItemsManager::Instances().GetItems(gold), before + 20000);
    });
}

// --- Zecters

TEST_F(GearTest, zectersGrowByAbsorbingOthers)
{
    start([] {
        // The one to grow has quality 2, and the materials that follow have 1, 3 and 3.
        const auto growing = ZecterDataManager::CreateZecterSpecified(6501, 2, true);
        zecters().Add(growing, true);
        for (const int quality : {1, 3, 3})
            zecters().Add(ZecterDataManager::CreateZecterSpecified(6502, quality, true), true);
        zecters().ChooseMaterialOneKey(growing); // the worst one and one more suffice
        // The worst one is worth 200 and one of quality 3 is worth 5000.
        EXPECT_EQ(zecters().getTotalExp(), 5200);
        zecters().Add(ZecterDataManager::CreateZecterSpecified(6503, 1, true), true); // saves the others, too
    });
    start([] {
        ASSERT_THAT(zecters().zecterList, SizeIs(5)); // the run ended while its materials were chosen
        const auto growing = zecters().ScreenZecter(2).at(0);
        zecters().PutOn(*hero(), growing);
        EXPECT_EQ(hero()->ownSkills[7], nullptr);
        // The first in the bag is worth 5000, exactly what the step from quality 2 to 3 takes, so
        // no experience is left over.
        zecters().ChooseMaterial(zecters().zecterList[0]);
        // The skill comes with quality 3, and the draw names its id, which the next run finds in
        // the hero's slot 7.
        Draws::script({185});
        zecters().AddExp(growing, hero().get());
        EXPECT_EQ(growing->Quality, 3);
        EXPECT_EQ(growing->TotalExp, 0);
        // Attribute 1 gives 3 and another 2 for each quality above the first. Drawn attributes may
        // add to the attack, hence no exact value.
        EXPECT_GE(ZecterDataManager::getAttribute(*hero()).Attack, 3 + 2 * 2);
        zecters().ChooseMaterial(zecters().zecterList.back());
        zecters().AddExp(growing, hero().get());
        preferences().setString("worth", statsText(ZecterDataManager::getAttribute(*hero())));
    });
    start([] {
        const auto zecter = hero()->zecter;
        EXPECT_EQ(zecter->TotalExp, 200);
        EXPECT_EQ(statsText(ZecterDataManager::getAttribute(*hero())), preferences().getString("worth"));
        EXPECT_EQ(hero()->ownSkills[7]->ID, 185);
        RoleDataManager &roles = RoleDataManager::Instance();
        // The skins are changed back and forth while the zecter is worn, so that each of them has
        // had its skill. Taking it off has to clear the skill from both, not only from the skin
        // worn at that moment.
        roles.BuySkin(*hero(), 1);
        roles.ChangeSkin(*hero(), 1);
        roles.ChangeSkin(*hero(), 0);
        roles.ChangeSkin(*hero(), 1);
        zecters().TakeOff(*hero());
        roles.ChangeSkin(*hero(), 0);
        EXPECT_EQ(hero()->ownSkills[7], nullptr); // gone from the skin that was worn with it

        const auto best = ZecterDataManager::CreateZecterSpecified(6501, 5, true);
        EXPECT_EQ(best->Attribute[0]->Value, 3 + 4 * 2);
        EXPECT_TRUE(zecters().HaveBestZector(nullptr));
        // The count is taken before the material is chosen; it must be the same afterwards, since
        // quality 5 is the end.
        const size_t others = zecters().zecterList.size();
        zecters().ChooseMaterial(zecter);
        zecters().AddExp(best, nullptr); // cannot grow, so it absorbs nothing
        EXPECT_THAT(zecters().zecterList, SizeIs(others));
    });
}

// --- Power gems

TEST_F(GearTest, threeGemsFuseIntoOne)
{
    start([] {
        PowerGemDataManager &gems = PowerGemDataManager::Instance();
        for (const int id : {15001, 15002, 15003, 15021})
            gems.AddPowerGemToPackage(PowerGemDataManager::CreateNewPowerGem(id));
        // A copy of the list, so that these places still name the same gems once the fusion has
        // removed some.
        const auto bag = gems.skinPowerGemList;
        // The fourth gem is of another kind, and the next try names one gem twice. Both are
        // refused without using anything up.
        EXPECT_EQ(gems.FusionPowerGem({bag[0], bag[1], bag[3]}), nullptr);
        EXPECT_EQ(gems.FusionPowerGem({bag[0], bag[1], bag[1]}), nullptr);
        Draws::script({40, 0.1f, 2, 0.1f}); // the second target, its value, the third extra attribute
        const auto fused = gems.FusionPowerGem({bag[0], bag[1], bag[2]});
        EXPECT_EQ(fused->ToString(), "15022_2_2_2:2_0.1=3_0.1");
        EXPECT_THAT(gems.skinPowerGemList, ElementsAre(bag[3], fused));
        EXPECT_EQ(PowerGemDataManager::getFusionPrice(1, 1), 50);
        EXPECT_EQ(PowerGemDataManager::getFusionPrice(3, 3), 16050);
        preferences().setString("InitPowerGem", "true"); // as on a new device with a restored archive
    });
    start([] {
        const auto &bag = PowerGemDataManager::Instance().skinPowerGemList;
        // The two gems must come back alone, with none added to the restored bag.
        ASSERT_THAT(bag, SizeIs(2));
        EXPECT_EQ(bag[1]->ToString(), "15022_2_2_2:2_0.1=3_0.1");
    });
}

TEST_F(GearTest, gemsAreSortedByWhatThePlayerAsksFor)
{
    // The parameters are the two values by which gems are sorted, level and rarity, and the
    // attributes; the rest is the same for each gem.
    const auto gem = [](int level, int rarity, std::vector<AttributeSaveData> attributes) {
        return std::make_shared<SkinPowerGemData>(
            SkinPowerGemData{0, level, 1, rarity, std::move(attributes)});
    };
    const auto high = gem(5, 2, {{2, 1}}), rare = gem(2, 3, {{2, 1}}),
               strong = gem(1, 1, {{3, 1}, {1, 2}, {8, 2}});
    const PowerGemDataManager::Gems gems = {strong, high, rare};
    using enum PowerGemAttributeType;
    // Mode 0 sorts by level first, 5 before 2 before 1, and mode 1 by rarity, 3 before 2 before 1.
    // When an attribute is asked for, the strong gem leads although it is last in both, and the
    // other two follow by level.
    EXPECT_THAT(PowerGemDataManager::JointsortPowerGemList(gems, 全部, 0), ElementsAre(high, rare, strong));
    EXPECT_THAT(PowerGemDataManager::JointsortPowerGemList(gems, 全部, 1), ElementsAre(rare, high, strong));
    EXPECT_THAT(PowerGemDataManager::JointsortPowerGemList(gems, 攻击力, 0), ElementsAre(strong, high, rare));
    EXPECT_EQ(PowerGemDataManager::powGemAttributeName(28), PowerGemDataManager::powGemAttributeName(7));
    // Number 28 is the last with a name, one it shares with 7. Beyond it the name is empty.
    EXPECT_EQ(PowerGemDataManager::powGemAttributeName(29), "");
}

// Windows name a piece by its place in a list, which the piece leaves.
TEST_F(GearTest, piecesAreTakenFromTheirPlaces)
{
    start([] {
        for (const int id : {6051, 6052, 6053})
            equipment().AddToPackage(EquipmentDataManager::CreateEquipment(id));
        for (const int id : {1021, 1022, 1023})
            runes().AddToPackage(RuneDataManager::CreateRune(id));
        for (const int id : {3001, 3002, 3003})
            cards().AddCardToPackage(CardDataManager::CreateCard(id, 1, false));
        for (const int id : {6501, 6502, 6503})
            zecters().Add(ZecterDataManager::CreateZecterSpecified(id, 1, false), true);
        PowerGemDataManager &gems = PowerGemDataManager::Instance();
        for (const int id : {15001, 15002, 15003})
            gems.AddPowerGemToPackage(PowerGemDataManager::CreateNewPowerGem(id));

        // The argument is an element of the list that the call shortens. If it were used by
        // reference after the removal, it would name the next piece, so the id tells which one was
        // really put on.
        equipment().PutOnEquipment(*hero(), equipment().equipmentList[0], 1);
        EXPECT_EQ(hero()->equipments[1]->ID, 6051);
        // Target and material both come from the list, and removing one moves the other.
        const auto broken =
            equipment().BreakEquip(equipment().equipmentList[1], {equipment().equipmentList[0]});
        EXPECT_THAT(equipment().equipmentList, ElementsAre(broken));
        runes().InlayRune(*hero(), runes().runeList[0], 0);
        EXPECT_EQ(hero()->rune[0]->ID, 1021);
        cards().InlayCard(cards().cardList[0], 0);
        EXPECT_EQ(hero()->cards[0]->id, 3001);
        zecters().PutOn(*hero(), zecters().zecterList[0]);
        EXPECT_EQ(hero()->zecter->ID, 6501);
        // The list begins with 6502 now. Its removal must leave 6503, not take both or the wrong
        // one.
        zecters().Remove(zecters().zecterList[0]);
        EXPECT_EQ(zecters().zecterList.at(0)->ID, 6503);
        gems.RemovePowerGems(gems.skinPowerGemList[0]);
        EXPECT_THAT(gems.skinPowerGemList, SizeIs(2));
        EXPECT_EQ(gems.skinPowerGemList[0]->ID, 15002);
    });
}

TEST_F(GearTest, aPieceIsInOnePlaceAlsoWhenItIsPutOnTwice)
{
    start([] {
        const auto piece = EquipmentDataManager::CreateEquipment(6051);
        const auto rune = RuneDataManager::CreateRune(1021);
        const auto card = CardDataManager::CreateCard(3001, 1, false);
        const auto zecter = ZecterDataManager::CreateZecterSpecified(6501);
        equipment().AddToPackage(piece);
        runes().AddToPackage(rune);
        cards().AddCardToPackage(card);
        zecters().Add(zecter);

        // This hero cannot be given gear yet: rune and zecter have to stay in the bag.
        const auto stranger = RoleDataManager::Instance().FindRoleInRolelist(pim + 1);
        runes().InlayRune(*stranger, rune, 0);
        zecters().PutOn(*stranger, zecter);
        EXPECT_THAT(runes().runeList, ElementsAre(rune));
        EXPECT_THAT(zecters().zecterList, ElementsAre(zecter));

        // The second tap finds the piece already in its slot. If it were treated as the old piece
        // to be replaced, it would land in the bag while still being worn.
        for (int tap = 0; tap < 2; ++tap) {
            equipment().PutOnEquipment(*hero(), piece, 0);
            runes().InlayRune(*hero(), rune, 0);
            cards().InlayCard(card, 0);
            zecters().PutOn(*hero(), zecter);
        }
        EXPECT_EQ(piece->belongTo, pim);
        EXPECT_THAT(equipment().equipmentList, IsEmpty());
        EXPECT_THAT(runes().runeList, IsEmpty());
        EXPECT_THAT(cards().cardList, IsEmpty());
        EXPECT_THAT(zecters().zecterList, IsEmpty());
    });
}

// --- Saves

// Other players' gear comes as such records, too.
TEST_F(GearTest, recordsThatCannotBeAreMadeSound)
{
    // Turns a reader of pieces into a function from text to text, so that one table can hold the
    // cases of four kinds. The record itself must parse; only its content may be impossible. A
    // refused piece shows as "none".
    const auto read = [](auto reader) {
        return [=](const std::string &text) {
            const auto piece = reader(*GoodsSaveData::Parse(text));
            return piece ? recordOf(piece).ToString() : "none";
        };
    };
    using Read = std::function<std::string(const std::string &)>;
    struct Case {
        Read read;
        std::string record, sound;
    };
    const Read equipment = read(SaveDatas::ReadEquipment), rune = read(SaveDatas::ReadRune),
               zecter = read(SaveDatas::ReadZecter), card = read(SaveDatas::ReadCard);
    // Unknown attributes such as 0, 97 and -3 are dropped, and a level of -5 becomes 1. A piece
    // keeps as many attributes as it can have: one at level 1, three at level 11. A zecter of
    // quality 3 keeps three, and its 999 is cut to 3 + 2 * 2 = 7. A rune's -7 becomes 0, but its
    // level of 99 stays.
    const Case cases[] = {
        {equipment, "-1_0_0_0_0_0:", "none"},
        {equipment, "6499_0_5_0_0_0:", "none"},
        {equipment, "6061_0_-5_0_0_0:0_0=1_0=97_0=-3_0", "6061_0_1_0_0_0:1_0"},
        {equipment, "6061_0_11_0_0_0:0_0=1_0=97_0=-3_0=2_0=3_0", "6061_0_11_0_0_0:1_0=2_0=3_0"},
        {equipment, "6061_0_2000000000_0_0_0:", "6061_0_10000_0_0_0:"},
        {rune, "1999_0_5_0_0_0:", "none"},
        {rune, "1021_0_99_0_-7_1:", "1021_0_99_0_0_1:"},
        {zecter, "0_0_0_3_0_0:", "none"},
        {zecter, "6999_0_0_1_50_0:1_3", "6501_0_0_1_50_0:1_3"},
        {zecter, "6501_0_0_3_0_0:1_999=2_999=10_5000=4_1=5_1", "6501_0_0_3_0_0:1_7=2_4=10_5000"},
        {card, "3999_0_0_3_0_0:", "none"},
        {card, "3001_0_0_9_0_0:1_3=2_2=99_5=3_1=4_1=5_1=6_1=7_1", "3001_0_0_6_0_0:1_3=2_2=3_1=4_1=5_1=6_1"},
    };
    for (const auto &[read, record, sound] : cases)
        EXPECT_EQ(read(record), sound) << record;
}

TEST_F(GearTest, whatTheTablesDoNotKnowIsPutAside)
{
    // The first entry is fully known, the second has an unknown attribute and the third an unknown
    // piece. What is known is kept each time, so the list has one piece.
    for (const auto &[entry, isLost] : {std::pair{"6061_0_2_0_0_0:1_0=2_0", false},
                                        {"6061_0_2_0_0_0:1_0=97_0", true},
                                        {"6061_0_2_0_0_0:?6499_0_5_0_0_0:", true}})
        inNewRun([&] {
            preferences().setString("22", entry);
            EXPECT_EQ(SaveDatas::Instance().ReadEquipmentList().size(), 1u);
            // The whole entry is put aside as it was, not only the part that was lost.
            EXPECT_EQ(preferences().getString("22.damaged"), isLost ? entry : "");
        });
}

TEST_F(GearTest, zecterStepsBeginAtTheSecondQualityWhateverTheRowHas)
{
    inNewRun([] {
        // The row is changed in place, so that it starts at quality 3 instead of its own value.
        const_cast<ZectersData &>(*ZecterDataManager::getZecterData(6501)).Quality = 3;
        EXPECT_EQ(ZecterDataManager::CreateZecterSpecified(6501, 1, false)->Quality, 3);
        // The steps for qualities 2, 3 and 4 each add an attribute to the first one, which makes
        // four. Counting from the row's 3 would leave some out.
        EXPECT_EQ(ZecterDataManager::CreateZecterSpecified(6501, 4, false)->Attribute.size(), 4u);
    });
}
