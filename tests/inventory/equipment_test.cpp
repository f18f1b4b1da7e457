/*
 * Checks the equipment manager through its whole cycle: pieces enter the bag, are compounded,
 * worn, levelled, remoulded and broken through. Tests that call start() twice write a text of the
 * state into the preferences in the first run and compare it in the next, which shows that each
 * change was saved without an explicit save. Chance is replaced by scripted draws where a result
 * depends on it. The attribute test needs no game state and works on bare pieces.
 */
#include "engine/core/draws.h"
#include "engine/store/preferences.h"
#include "framework/core/state.h"
#include "inventory/gear/equipment_data_manager.h"
#include "inventory/inventory_events.h"
#include "support/gear.h"
#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::SizeIs;

static EquipmentDataManager &equipment()
{
    return EquipmentDataManager::Instance();
}
TEST_F(GearTest, fivePiecesBecomeABetterOne)
{
    start([] {
        const auto add = [](int id, int level) {
            const auto piece = EquipmentDataManager::CreateEquipment(id, level);
            equipment().AddToPackage(piece);
            return piece;
        };
        // Four pieces of the lowest kind are one short of the five that a compound takes, while
        // the five of the next kind are enough. Their levels are mixed, with the highest in the
        // middle, since the merged piece has to take over 9 and not the first or last level.
        for (int i = 0; i < 4; ++i)
            add(6011, 1);
        for (const int level : {4, 9, 2, 2, 7})
            add(6021, level);
        const auto best = add(6061, 1);
        // A refused piece gives -1, an accepted one the slot that it took, here 0.
        EXPECT_EQ(equipment().PutInCompoundList(best), -1);

        // A choice that cannot be completed is given up.
        EXPECT_EQ(equipment().PutInCompoundList(equipment().equipmentList.back()), 0);
        EXPECT_FALSE(equipment().PutInCompoundListOneKey());
        EXPECT_TRUE(equipment().isCompoundListEmpty());
        // The failed choice left the list empty, and an empty list merges into nothing.
        EXPECT_EQ(equipment().EquipmentCompound(), nullptr);

        EXPECT_TRUE(equipment().PutInCompoundListOneKey());
        const auto merged = equipment().EquipmentCompound();
        EXPECT_EQ(merged->Quality, 3);
        EXPECT_EQ(merged->Level, 9);

        // The slots are filled directly, past PutInCompoundList, which would refuse this piece.
        // The merge has to check for itself.
        for (size_t slot = 0; slot < 5; ++slot)
            equipment().EquipmentCompoundList[slot] = best; // nothing is better than these
        EXPECT_EQ(equipment().EquipmentCompound(), nullptr);
        preferences().setString("pieces", textOf(equipment().equipmentList));
    });
    start([] {
        // Of 4 + 5 + 1 = 10 pieces five were merged into one, which leaves 6.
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
        // The slot is already taken, so the old piece goes back to the bag and loses its owner.
        equipment().PutOnEquipment(*hero(), worn, 0);
        EXPECT_THAT(equipment().equipmentList, ElementsAre(old));
        EXPECT_EQ(worn->belongTo, pim);
        EXPECT_EQ(old->belongTo, 0);

        // Draw 0 picks attribute 1. Two level-ups bring only this one attribute.
        Draws::script({0});
        equipment().EquipmentLevleUp(*worn);
        equipment().EquipmentLevleUp(*worn);
        EXPECT_THAT(worn->changeAttributeID, ElementsAre(1));
        const float attack = worn->Attack;
        Draws::script({91});
        equipment().RemouldAttribute(*worn, 0);
        equipment().RemouldAttribute(*worn, 1); // there is none
        EXPECT_THAT(worn->changeAttributeID, ElementsAre(4));
        // The change takes back the 25 of attribute 1 before it adds the 100 of attribute 4.
        // Without that, remoulding would raise a piece further each time.
        EXPECT_FLOAT_EQ(worn->Attack, attack - 25 + 100);
        preferences().setString("worth", statsText(EquipmentDataManager::getAttribute(*hero())));
    });
    start([] {
        EXPECT_EQ(statsText(EquipmentDataManager::getAttribute(*hero())), preferences().getString("worth"));
        const auto first = equipment().equipmentList.at(0),
                   material = EquipmentDataManager::CreateEquipment(6052);
        equipment().AddToPackage(material);
        equipment().TakeOffEquipment(*hero(), 0);
        // The slot is empty by now, and the second call must not put anything into the bag again.
        equipment().TakeOffEquipment(*hero(), 0);
        equipment().PutOnEquipment(*hero(), first, 0);
        const auto best = equipment().equipmentList.at(0);
        EXPECT_EQ(equipment().BreakEquip(best, {material}), nullptr); // it cannot become anything
        // The hero's slots are passed along because the piece is worn: the new one has to replace
        // it there, not in the bag.
        const auto next = equipment().BreakEquip(first, {material}, &hero()->equipments);
        EXPECT_EQ(hero()->equipments[0], next);
        EXPECT_THAT(equipment().equipmentList, ElementsAre(best));
    });
    // A third run shows that the replacement in the slot was saved together with its owner.
    start([] {
        EXPECT_EQ(hero()->equipments[0]->Quality, 6);
        EXPECT_EQ(hero()->equipments[0]->belongTo, pim);
    });
}

TEST_F(GearTest, strengtheningHasItsPriceAndItsEnd)
{
    start([] {
        // The cap is the level given to the player, which limits how far a piece can be raised.
        struct Case {
            int id, level, cap;
            int diamonds;
            size_t materialRow; // 0: no more materials
        };
        // From level 3 to 20 each level costs five times its number: 3 + 4 + ... + 19 = (3 + 19) *
        // 17 / 2 = 187, times 5 makes 935. The best piece reads its materials 29 rows further on,
        // so level 10 gives row 39. A row of 0 stands for an empty list.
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
            // This piece at level 30 is the one case whose price is read from the table instead of
            // being summed.
            const int last =
                level == 30 && id == 6051 ? DataManager::EquipmentLevelData.at(39)->TotalDiamond : 0;
            EXPECT_EQ(EquipmentDataManager::getCostDiamond(piece), diamonds + last) << id << ' ' << level;
            EXPECT_EQ(EquipmentDataManager::getLevelUpMaterial(piece),
                      row ? DataManager::EquipmentLevelData.at(int(row))->Material1 : std::vector<int>());
        }
        PlayerDataManager::Instance().Player.Level = 20;
        int levels = 0;
        // Adds up the levels that the events report. From 3 to the cap of 20 that is 17, and the
        // calls made at the cap must report nothing.
        InventoryEvents::levelled.listen([&](InventoryEvents::Gear, int, int times) { levels += times; });
        const auto piece = EquipmentDataManager::CreateEquipment(6011, 3);
        equipment().EquipmentLevelUpOneKey(*piece);
        equipment().EquipmentLevelUpOneKey(*piece);
        equipment().EquipmentLevleUp(*piece);
        EXPECT_EQ(levels, 17);
        // A piece raised step by step has to equal one created at that level.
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
    // Sums up the whole of a piece's stats, so that a value which lands in a wrong stat is noticed
    // as well.
    const auto allOf = [](const EquipmentData &piece) {
        FightAttribute sum;
        addStats(sum, piece);
        float all = 0;
        for (const auto stat : FightAttribute::all)
            all += sum.*stat;
        return all;
    };
    for (const auto &[id, stat] : cases) {
        EquipmentData piece;
        // With a value given, that value is added; without one, the table's value counts, and -1
        // takes it away again.
        EquipmentDataManager::AddAttribute(piece, id, 1, 5);
        EXPECT_EQ(piece.*stat, 5) << id;
        EquipmentDataManager::AddAttribute(piece, id);
        EXPECT_EQ(piece.*stat, 5 + DataManager::GetEquipmentChangeAttribute(id).Value) << id;
        EquipmentDataManager::AddAttribute(piece, id, -1);
        EXPECT_EQ(piece.*stat, 5) << id;
        // The ids just outside the table on both sides, and the smallest number, from which
        // subtracting one would overflow. The piece must stay as it was.
        for (const int unknown : {0, int(DataManager::equipmentReset.size()) + 1, INT32_MIN})
            EquipmentDataManager::AddAttribute(piece, unknown, 1, 5);
        EXPECT_EQ(allOf(piece), 5);
    }
    for (const auto &row : DataManager::equipmentReset) {
        EquipmentData piece;
        EquipmentDataManager::AddAttribute(piece, row->ID);
        EXPECT_EQ(allOf(piece), row->Value) << row->ID;
    }
}

TEST_F(GearTest, tellsOfPiecesThatTheLeaderLacks)
{
    start([] {
        // Counts the events, which have to come exactly as often as a better piece is reported.
        int told = 0;
        EquipmentDataManager::betterPieceCame.listen([&](const auto &) { ++told; });
        const auto isBetter = [](int id) {
            bool isBetter = false;
            EquipmentDataManager::CheckNewEqu(EquipmentDataManager::CreateEquipment(id), isBetter);
            return isBetter;
        };
        EXPECT_FALSE(isBetter(6021)); // nobody leads
        hero()->equipments[0] = EquipmentDataManager::CreateEquipment(6021, 10);
        // Only the first place is filled; -1 marks the others as empty.
        HubState::ToPlayRoleID = {pim, -1, -1};
        EXPECT_FALSE(isBetter(6022));
        EXPECT_TRUE(isBetter(6031));
        EXPECT_TRUE(isBetter(6013)); // for an empty slot
        EXPECT_EQ(told, 2);
        TutorialState::TutorialPlaying = true;
        EXPECT_FALSE(isBetter(6031));

        const auto worn = hero()->equipments[0];
        // The pieces above were only created, never put into the bag, so there is nothing better
        // yet.
        EXPECT_FALSE(equipment().HaveBetterPartEquip(1, nullptr));
        equipment().AddToPackage(EquipmentDataManager::CreateEquipment(6011, 30));
        EXPECT_TRUE(equipment().HaveBetterPartEquip(1, nullptr));
        // Quality goes before level: a 6011 at level 30 beats an empty slot, but not the worn 6021
        // at level 10. A 6022 at level 12 then wins by its level.
        EXPECT_FALSE(equipment().HaveBetterPartEquip(1, worn));
        equipment().AddToPackage(EquipmentDataManager::CreateEquipment(6022, 12));
        EXPECT_TRUE(equipment().HaveBetterPartEquip(1, worn));
    });
}
