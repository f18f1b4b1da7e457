/*
 * Turns a piece of equipment into rows of name and value. Rows are numbered across three groups,
 * the two main stats, the attribute of AttributeId and the entries of changeAttributeID, and the
 * row number decides which source is read. The last group goes through showExtraAttribute, which
 * can also be called by itself for one attribute.
 */
#include "ui/gear/equipment/piece_facts.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/gear.h"
#include "inventory/gear/forge.h"
#include "shell/hub/ui_game_manager.h"
#include "ui/kit/kit.h"

void showExtraAttribute(FactLine &fact, int attributeId)
{
    const auto &row = DataManager::GetEquipmentChangeAttribute(attributeId);
    const auto &colours = UIGameManager::attributeColor;
    // Color 0 and values beyond the table fall back to plain text, so the index below stays in
    // range.
    const bool hasColour = row.Color > 0 && size_t(row.Color) < std::size(colours);
    fact.show(row.LAttribute(), hasColour
                                    ? formatted("<color={0}>+{1}</color>", {colours[row.Color], row.Value})
                                    : "+" + toText(row.Value));
}

void showPieceFacts(CellList &facts, const EquipmentData &piece, const std::string &sign, int nextLevel)
{
    constexpr size_t mainStats = 2;
    const auto statAt = [&](int level, size_t place) {
        return int(EquipmentDataManager::getAttrbuteOfPart(piece, level)[place]);
    };
    const bool isBest = piece.Quality == EquipmentForge::bestQuality;
    // With three entries in changeAttributeID a best piece gets 2 + 1 + 3 = 6 rows, and row 3
    // reads entry 0.
    facts.fill<FactLine>(
        mainStats + (isBest ? 1 + piece.changeAttributeID.size() : 0), [&](FactLine &fact, size_t row) {
            if (row > mainStats)
                return showExtraAttribute(fact, piece.changeAttributeID[row - mainStats - 1]);
            if (row == mainStats)
                return fact.show(DataManager::GetEquipmentChangeAttribute(piece.AttributeId).LAttribute(),
                                 "+" + toText(piece.AttributeValue));
            // Part counts from 1 and owns two names in a row: part 3 reads 4 and 5.
            fact.show(EquipmentDataManager::GetEquipPartAttribute((piece.Part - 1) * 2 + int(row)),
                      sign + toText(statAt(piece.Level, row)));
            if (nextLevel && statAt(nextLevel, row) != statAt(piece.Level, row))
                fact.set(sign + toText(statAt(piece.Level, row)), sign + toText(statAt(nextLevel, row)));
        });
}
