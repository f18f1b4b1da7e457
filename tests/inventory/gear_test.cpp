#include "data/save/profile.h"
#include "data/save/records.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "engine/core/draws.h"
#include "engine/core/log.h"
#include "engine/store/preferences.h"
#include "engine/text/delimited.h"
#include "framework/core/state.h"
#include "inventory/gear/card_data_manager.h"
#include "inventory/gear/equipment_data_manager.h"
#include "inventory/gear/power_gem_data_manager.h"
#include "inventory/gear/rune_data_manager.h"
#include "inventory/gear/zecter_data_manager.h"
#include "inventory/goods_entry.h"
#include "inventory/heroes/role_data_manager.h"
#include "inventory/items_manager.h"
#include "inventory/progress.h"
#include "inventory/save_datas.h"
#include "inventory/stats.h"
#include "support/new_run.h"
#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

constexpr int pim = 5001, gold = 2;

// Each part is a run of the game on what the runs before it saved.
class GearTest : public testing::Test {
protected:
    static void SetUpTestSuite()
    {
        const Log::Capture quiet;
        LoadDatas::folder = PACKED_TABLES;
        readTables(TableFile::all());
    }
    static void start(const std::function<void()> &part)
    {
        inNewRun([&] {
            const Log::Capture quiet;
            PlayerDataManager::Instance().Player.Level = 40;
            part();
        });
    }
    static std::shared_ptr<HeroData> hero()
    {
        RoleDataManager &roles = RoleDataManager::Instance();
        if (!roles.IsOwnRole(pim))
            roles.RoleActivation(pim, 30, 3);
        return roles.FindRoleInRolelist(pim);
    }
};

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

// All pieces of a list, as they are saved: with their levels and their attributes.
template<class Pieces> std::string textOf(const Pieces &pieces)
{
    std::string text;
    for (const GoodsSaveData &record : recordsOf(pieces))
        text += record.ToString() + ' ';
    return text;
}

std::string statsText(const FightAttribute &stats)
{
    std::string text;
    for (const auto stat : FightAttribute::all)
        text += toText(stats.*stat) + ' ';
    return text;
}

} // namespace

// --- Draws

TEST_F(GearTest, drawsAtTheirEdges)
{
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
        {"extra attribute", extra(false), {{0, 1}, {40, 1}, {41, 2}, {90, 3}, {91, 17}, {9999, 83}}},
        {"remoulded attribute", extra(true), {{90, 3}, {91, 4}, {9999, 84}}},
        {"zecter", zecter, {{0, 1}, {11, 1}, {12, 2}, {99, 9}}},
        {"zecter's skill", skill, {{178, 178}, {190, 190}}},
    };
    start([&] {
        for (const auto &[what, result, expected] : cases)
            for (const auto &[draw, value] : expected) {
                Draws::script({draw});
                EXPECT_EQ(result(), value) << what << ", draw " << draw;
                Draws::seed(1);
            }
    });
}

// --- Equipment

TEST_F(GearTest, fivePiecesBecomeABetterOne)
{
    start([] {
        const auto add = [](int id, int level) {
            const auto piece = EquipmentDataManager::CreateEquipment(id, level);
            equipment().AddToPackage(piece);
            return piece;
        };
        for (int i = 0; i < 4; ++i)
            add(6011, 1);
        for (const int level : {4, 9, 2, 2, 7})
            add(6021, level);
        const auto best = add(6061, 1);
        EXPECT_EQ(equipment().PutInCompoundList(best), -1);

        // A choice that cannot be completed is given up.
        EXPECT_EQ(equipment().PutInCompoundList(equipment().equipmentList.back()), 0);
        EXPECT_FALSE(equipment().PutInCompoundListOneKey());
        EXPECT_TRUE(equipment().isCompoundListEmpty());
        EXPECT_EQ(equipment().EquipmentCompound(), nullptr);

        EXPECT_TRUE(equipment().PutInCompoundListOneKey());
        const auto merged = equipment().EquipmentCompound();
        EXPECT_EQ(merged->Quality, 3);
        EXPECT_EQ(merged->Level, 9);

        for (size_t slot = 0; slot < 5; ++slot)
            equipment().EquipmentCompoundList[slot] = best; // nothing is better than these
        EXPECT_EQ(equipment().EquipmentCompound(), nullptr);
        preferences().setString("pieces", textOf(equipment().equipmentList));
    });
    start([] {
        EXPECT_THAT(equipment().equipmentList, SizeIs(6));
        EXPECT_EQ(textOf(equipment().equipmentList), preferences().getString("pieces"));
    });
}

TEST_F(GearTest, wornEquipmentGrowsAndIsRemouldedAndBroken)
{
    start([] {
        const auto worn = EquipmentDataManager::CreateEquipment(6061, 4),
                   old = EquipmentDataManager::CreateEquipment(6051);
        equipment().AddToPackage(worn);
        equipment().AddToPackage(old);
        equipment().PutOnEquipment(*hero(), old, 0);
        equipment().PutOnEquipment(*hero(), worn, 0);
        EXPECT_THAT(equipment().equipmentList, ElementsAre(old));
        EXPECT_EQ(worn->belongTo, pim);
        EXPECT_EQ(old->belongTo, 0);

        Draws::script({0});
        equipment().EquipmentLevleUp(*worn);
        equipment().EquipmentLevleUp(*worn);
        EXPECT_THAT(worn->changeAttributeID, ElementsAre(1));
        const float attack = worn->Attack;
        Draws::script({91});
        equipment().RemouldAttribute(*worn, 0);
        equipment().RemouldAttribute(*worn, 1); // there is none
        EXPECT_THAT(worn->changeAttributeID, ElementsAre(4));
        EXPECT_FLOAT_EQ(worn->Attack, attack - 25 + 100);
        preferences().setString("worth", statsText(EquipmentDataManager::getAttribute(*hero())));
    });
    start([] {
        EXPECT_EQ(statsText(EquipmentDataManager::getAttribute(*hero())), preferences().getString("worth"));
        const auto first = equipment().equipmentList.at(0),
                   material = EquipmentDataManager::CreateEquipment(6052);
        equipment().AddToPackage(material);
        equipment().TakeOffEquipment(*hero(), 0);
        equipment().TakeOffEquipment(*hero(), 0);
        equipment().PutOnEquipment(*hero(), first, 0);
        const auto best = equipment().equipmentList.at(0);
        EXPECT_EQ(equipment().BreakEquip(best, {material}), nullptr); // it cannot become anything
        const auto next = equipment().BreakEquip(first, {material}, &hero()->equipments);
        EXPECT_EQ(hero()->equipments[0], next);
        EXPECT_THAT(equipment().equipmentList, ElementsAre(best));
    });
    start([] {
        EXPECT_EQ(hero()->equipments[0]->Quality, 6);
        EXPECT_EQ(hero()->equipments[0]->belongTo, pim);
    });
}

TEST_F(GearTest, strengtheningHasItsPriceAndItsEnd)
{
    start([] {
        struct Case {
            int id, level, cap;
            int diamonds;
            size_t materialRow; // 0: no more materials
        };
        const Case cases[] = {
            {6051, 3, 20, 5 * (3 + 19) * 17 / 2, 3},
            {6051, 30, 40, 0, 0},
            {6051, 20, 20, 0, 20},
            {6061, 10, 20, 0, 39},
            {6061, 30, 40, 0, 0},
            {6051, 1, 1, 0, 1},
        };
        for (const auto &[id, level, cap, diamonds, row] : cases) {
            PlayerDataManager::Instance().Player.Level = cap;
            const auto piece = EquipmentDataManager::CreateEquipment(id, level);
            const int last =
                level == 30 && id == 6051 ? DataManager::EquipmentLevelData.at(39)->TotalDiamond : 0;
            EXPECT_EQ(EquipmentDataManager::getCostDiamond(piece), diamonds + last) << id << ' ' << level;
            EXPECT_EQ(EquipmentDataManager::getLevelUpMaterial(piece),
                      row ? DataManager::EquipmentLevelData.at(int(row))->Material1 : std::vector<int>());
        }
        PlayerDataManager::Instance().Player.Level = 20;
        int levels = 0;
        Progress::levelled.listen([&](Gear, int, int times) { levels += times; });
        const auto piece = EquipmentDataManager::CreateEquipment(6011, 3);
        equipment().EquipmentLevelUpOneKey(*piece);
        equipment().EquipmentLevelUpOneKey(*piece);
        equipment().EquipmentLevleUp(*piece);
        EXPECT_EQ(levels, 17);
        EXPECT_FLOAT_EQ(piece->Attack, EquipmentDataManager::CreateEquipment(6011, 20)->Attack);
        EXPECT_EQ(EquipmentDataManager::getAttrbuteOfPart(*piece, 11)[0], 14 + 1.5f * 10);
    });
}

TEST_F(GearTest, attributesRaiseTheStatOfTheirId)
{
    const std::pair<int, float EquipmentData::*> cases[] = {
        {4, &EquipmentData::Attack},          {57, &EquipmentData::CritChance},
        {73, &EquipmentData::HitRate},        {77, &EquipmentData::AntiCri},
        {92, &EquipmentData::PhysicsDefense}, {96, &EquipmentData::MagicDefense},
    };
    for (const auto &[id, stat] : cases) {
        EquipmentData piece;
        EquipmentDataManager::AddAttribute(piece, id, 1, 5);
        EXPECT_EQ(piece.*stat, 5) << id;
        EquipmentDataManager::AddAttribute(piece, id);
        EXPECT_EQ(piece.*stat, 5 + DataManager::GetEquipmentChangeAttribute(id).Value) << id;
        EquipmentDataManager::AddAttribute(piece, id, -1);
        EXPECT_EQ(piece.*stat, 5) << id;
        for (const int unknown : {0, 97, INT32_MIN})
            EquipmentDataManager::AddAttribute(piece, unknown, 1, 5);
        FightAttribute sum;
        addStats(sum, piece);
        float all = 0;
        for (const auto stat : FightAttribute::all)
            all += sum.*stat;
        EXPECT_EQ(all, 5);
    }
}

TEST_F(GearTest, tellsOfPiecesThatTheLeaderLacks)
{
    start([] {
        int told = 0;
        EquipmentDataManager::betterPieceCame.listen([&](const auto &) { ++told; });
        const auto isBetter = [](int id) {
            bool isBetter = false;
            EquipmentDataManager::CheckNewEqu(EquipmentDataManager::CreateEquipment(id), isBetter);
            return isBetter;
        };
        EXPECT_FALSE(isBetter(6021)); // nobody leads
        hero()->equipments[0] = EquipmentDataManager::CreateEquipment(6021, 10);
        HubState::ToPlayRoleID = {pim, -1, -1};
        EXPECT_FALSE(isBetter(6022));
        EXPECT_TRUE(isBetter(6031));
        EXPECT_TRUE(isBetter(6013)); // for an empty slot
        EXPECT_EQ(told, 2);
        TutorialState::TutorialPlaying = true;
        EXPECT_FALSE(isBetter(6031));

        const auto worn = hero()->equipments[0];
        EXPECT_FALSE(equipment().HaveBetterPartEquip(1, nullptr));
        equipment().AddToPackage(EquipmentDataManager::CreateEquipment(6011, 30));
        EXPECT_TRUE(equipment().HaveBetterPartEquip(1, nullptr));
        EXPECT_FALSE(equipment().HaveBetterPartEquip(1, worn));
        equipment().AddToPackage(EquipmentDataManager::CreateEquipment(6022, 12));
        EXPECT_TRUE(equipment().HaveBetterPartEquip(1, worn));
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
        const auto carried = add(1031), locked = add(1031), plain = add(1001);
        runes().InlayRune(*hero(), carried, 2);
        runes().LockRune(*locked);
        for (int i = 0; i < 7; ++i)
            add(1021)->Exp = 400;
        EXPECT_EQ(runes().runeList.front(), locked);

        runes().SelectUpgradeRune(carried, false);
        EXPECT_THAT(runes().cloneRuneList, SizeIs(7));
        EXPECT_TRUE(runes().OnKeySelectRune());
        EXPECT_EQ(runes().consumeRuneArray[0], runes().cloneRuneList.back());
        const auto granted = add(1041); // meanwhile
        EXPECT_TRUE(runes().SureUpgrade(hero().get()));
        EXPECT_EQ(carried->Level, 2);
        EXPECT_EQ(carried->TotalExp, 1000);
        EXPECT_EQ(carried->Attack, 36 + 9);
        EXPECT_THAT(runes().runeList, SizeIs(5));

        EXPECT_FALSE(runes().IsContainSeniorRune());
        runes().CompoundRunesOneKey();
        EXPECT_THAT(runes().runeList, ElementsAre(locked, granted, plain));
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
        runes().TakeOffRune(*hero(), 2);
        EXPECT_EQ(runes().runeList[2], carried);

        carried->Level = 8;
        carried->TotalExp = 20000;
        runes().RuneLevelUp(*carried);
        EXPECT_EQ(carried->Level, 9);
        EXPECT_EQ(carried->TotalExp, 12000); // beyond the last level
        runes().SelectUpgradeRune(carried, true);
        EXPECT_FALSE(runes().SureUpgrade());
    });
}

// --- Cards

TEST_F(GearTest, cardsGrowWhileAllHeroesWearThem)
{
    start([] {
        const auto card = CardDataManager::CreateCard(3001, 4, true);
        cards().AddCardToPackage(card);
        for (int i = 0; i < 3; ++i)
            cards().AddCardToPackage(CardDataManager::CreateCard(3001, 5, true));
        cards().InlayCard(card, 3);
        EXPECT_TRUE(cards().RefreshQualityUpList(cards().cardList[0]));
        cards().CardQualityUp(*card);
        cards().RefreshQualityUpList(cards().cardList[0]);
        cards().CardQualityUp(*card); // has to be broken now
        EXPECT_THAT(cards().cardList, SizeIs(2));
        ASSERT_THAT(card->Attribute, SizeIs(6));
        EXPECT_THAT(cards().GetCardSkill(), IsEmpty());

        auto materials = cards().GetFiveQualityCard(card);
        materials.pop_back();
        Draws::script({0, 2.345f, 4, 100}); // held within each attribute's range
        cards().CardBreak(*card, materials);
        EXPECT_THAT(cards().cardList, SizeIs(1));
        std::vector<float> values;
        for (const auto &attribute : card->Attribute)
            values.push_back(attribute->Value);
        EXPECT_THAT(values, ElementsAre(3, 2, 2, 2.34f, 4, 6));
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
        Draws::script({0, 1000, 200, 201});
        cards().ChangeCardAttribute(*card);
        EXPECT_EQ(card->Attribute[1]->Value, 2);
        EXPECT_EQ(card->Attribute[2]->Value, 1.75f);
        EXPECT_EQ(card->Attribute[3]->Value, 2.5f);
        cards().DemountCard(3);
        cards().DemountCard(3);
        EXPECT_EQ(hero()->cards[3], nullptr);

        const int before = ItemsManager::Instances().GetItems(gold);
        cards().SellCardList({0, 1}); // one of quality 5, and a broken one for nothing
        EXPECT_EQ(ItemsManager::Instances().GetItems(gold), before + 20000);
    });
}

// --- Zecters

TEST_F(GearTest, zectersGrowByAbsorbingOthers)
{
    start([] {
        const auto growing = ZecterDataManager::CreateZecterSpecified(6501, 2, true);
        zecters().Add(growing, true);
        for (const int quality : {1, 3, 3})
            zecters().Add(ZecterDataManager::CreateZecterSpecified(6502, quality, true), true);
        zecters().holdOut(growing);
        zecters().ChooseMaterialOneKey(growing); // the worst one and one more suffice
        EXPECT_EQ(zecters().getTotalExp(), 5200);
        zecters().Add(ZecterDataManager::CreateZecterSpecified(6503, 1, true), true); // saves the others, too
    });
    start([] {
        ASSERT_THAT(zecters().zecterList, SizeIs(5)); // the run ended while it was held out
        const auto growing = zecters().ScreenZecter(2).at(0);
        zecters().PutOn(*hero(), growing);
        EXPECT_EQ(hero()->ownSkills[7], nullptr);
        zecters().ChooseMaterial(zecters().zecterList[0]);
        Draws::script({185});
        zecters().AddExp(growing, hero().get());
        EXPECT_EQ(growing->Quality, 3);
        EXPECT_EQ(growing->TotalExp, 0);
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
        const auto bag = gems.skinPowerGemList;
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
        ASSERT_THAT(bag, SizeIs(2));
        EXPECT_EQ(bag[1]->ToString(), "15022_2_2_2:2_0.1=3_0.1");
    });
}

TEST_F(GearTest, gemsAreSortedByWhatThePlayerAsksFor)
{
    const auto gem = [](int level, int rarity, std::vector<AttributeSaveData> attributes) {
        return std::make_shared<SkinPowerGemData>(
            SkinPowerGemData{0, level, 1, rarity, std::move(attributes)});
    };
    const auto high = gem(5, 2, {{2, 1}}), rare = gem(2, 3, {{2, 1}}),
               strong = gem(1, 1, {{3, 1}, {1, 2}, {8, 2}});
    const PowerGemDataManager::Gems gems = {strong, high, rare};
    using enum PowerGemAttributeType;
    EXPECT_THAT(PowerGemDataManager::JointsortPowerGemList(gems, 全部, 0), ElementsAre(high, rare, strong));
    EXPECT_THAT(PowerGemDataManager::JointsortPowerGemList(gems, 全部, 1), ElementsAre(rare, high, strong));
    EXPECT_THAT(PowerGemDataManager::JointsortPowerGemList(gems, 攻击力, 0), ElementsAre(strong, high, rare));
    EXPECT_EQ(PowerGemDataManager::powGemAttributeName(28), "爆伤");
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

        equipment().PutOnEquipment(*hero(), equipment().equipmentList[0], 1);
        EXPECT_EQ(hero()->equipments[1]->ID, 6051);
        const auto broken =
            equipment().BreakEquip(equipment().equipmentList[1], {equipment().equipmentList[0]});
        EXPECT_THAT(equipment().equipmentList, ElementsAre(broken));
        runes().InlayRune(*hero(), runes().runeList[0], 0);
        EXPECT_EQ(hero()->rune[0]->ID, 1021);
        cards().InlayCard(cards().cardList[0], 0);
        EXPECT_EQ(hero()->cards[0]->id, 3001);
        zecters().PutOn(*hero(), zecters().zecterList[0]);
        EXPECT_EQ(hero()->zecter->ID, 6501);
        zecters().holdOut(zecters().zecterList[0]);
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

        const auto stranger = RoleDataManager::Instance().FindRoleInRolelist(pim + 1);
        runes().InlayRune(*stranger, rune, 0);
        zecters().PutOn(*stranger, zecter);
        EXPECT_THAT(runes().runeList, ElementsAre(rune));
        EXPECT_THAT(zecters().zecterList, ElementsAre(zecter));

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
    const Case cases[] = {
        {equipment, "-1_0_0_0_0_0:", "none"},
        {equipment, "6499_0_5_0_0_0:", "none"},
        {equipment, "6061_0_-5_0_0_0:0_0=1_0=97_0=-3_0", "6061_0_1_0_0_0:"},
        {equipment, "6061_0_11_0_0_0:0_0=1_0=97_0=-3_0=2_0=3_0", "6061_0_11_0_0_0:1_0=2_0"},
        {equipment, "6061_0_2000000000_0_0_0:", "6061_0_61_0_0_0:"},
        {rune, "1999_0_5_0_0_0:", "none"},
        {rune, "1021_0_99_0_-7_1:", "1021_0_9_0_0_1:"},
        {zecter, "0_0_0_3_0_0:", "none"},
        {zecter, "6999_0_0_1_50_0:1_3", "6501_0_0_1_50_0:1_3"},
        {zecter, "6501_0_0_3_0_0:1_999=2_999=10_5000=4_1=5_1", "6501_0_0_3_0_0:1_7=2_4=10_190"},
        {card, "3999_0_0_3_0_0:", "none"},
        {card, "3001_0_0_9_0_0:1_3=2_2=99_5=3_1=4_1=5_1=6_1=7_1", "3001_0_0_6_0_0:1_3=2_2=3_1=4_1=5_1=6_1"},
    };
    for (const auto &[read, record, sound] : cases)
        EXPECT_EQ(read(record), sound) << record;
}
