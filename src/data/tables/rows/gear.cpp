/*
 * Defines the gear tables, separates copied zecters and cards from their originals, and turns
 * attributes and gems into save text and back. Each Parse reads what its ToString writes, so the
 * separators of a pair must change together. A gem's text nests the text of its attributes.
 */
#include "data/tables/rows/gear.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/saved_numbers.h"
#include "data/tables/rows/skills.h"
#include <fmt/format.h>

Table<const EquipmentData> DataManager::Equipments("Equipments", "Equipment");
Table<const EquipmentsCombination> DataManager::EquipmentsCombinations("EquipmentsCombination");
Table<const RunesData> DataManager::Runes("Rune");
Table<const ZectersData> DataManager::Zecters("Zecter");
Table<const CardData> DataManager::Cards("Card");
TableById<const Strengthening> DataManager::EquipmentLevelData("Strengthening");
Table<const CardAttribute> DataManager::CardAttributes("CardAttribute");
Table<const ZecterAttribute> DataManager::ZecterAttributes("ZecterAttribute");
TableById<const PowerGemData> DataManager::PowGems("PowerGem");
Table<const PowerGemAttributeXML> DataManager::PowerAttribute("PowerGemAttribute");
Table<const EquipmentResetAttribute> DataManager::equipmentReset("EquipmentsReset", onFirstUse);

void ZectersData::ownPieces()
{
    // Copying a row copies only the pointers, so without this step a change to one zecter's
    // attribute would show in the other.
    Attribute = DataManager::Clone(Attribute);
}

void CardData::ownPieces()
{
    Attribute = DataManager::Clone(Attribute);
    if (cardSkill)
        cardSkill = DataManager::Clone(*cardSkill);
}

int ZectersData::Exp() const
{
    // Quality 3 reads worth[2], which is 5000; a quality outside 1 to 5 gives 0.
    static constexpr int worth[] = {200, 1000, 5000, 25000, 125000};
    return Quality >= 1 && Quality <= 5 ? worth[Quality - 1] : 0;
}

const EquipmentResetAttribute &DataManager::GetEquipmentChangeAttribute(int attributeID)
{
    // Ids start at 1 and places at 0, so id 1 reads the first row. This relies on the row order.
    return *equipmentReset[size_t(attributeID - 1)];
}

// --- Texts in saves

std::string AttributeSaveData::ToString() const
{
    return toText(ID) + '_' + toText(Value);
}

AttributeSaveData AttributeSaveData::Parse(const std::string &text)
{
    if (text.empty())
        return {};
    const auto pieces = split(text, "_");
    // "101_3" gives id 101 and value 3. A missing or unreadable value becomes 0, an unreadable id
    // -1.
    return {toInt(pieces[0]).value_or(-1), pieces.size() > 1 ? toFloat(pieces[1]).value_or(0) : 0};
}

std::string PowerGemAttribute::ToString() const
{
    return toText(id) + ',' + toText(value);
}

PowerGemAttribute PowerGemAttribute::Parse(const std::string &text)
{
    const auto pieces = split(text, ",");
    return {toInt(pieces[0]).value_or(0), pieces.size() > 1 ? toFloat(pieces[1]).value_or(0) : 0};
}

std::string SkinPowerGemData::ToString() const
{
    std::vector<std::string> attributes;
    for (const auto &attribute : Attribute)
        attributes.push_back(attribute.ToString());
    // A gem with two attributes reads like "7_2_1_3:101_3=102_5".
    return fmt::format("{}_{}_{}_{}:{}", ID, Level, type, Rarity, join(attributes, "="));
}

SkinPowerGemData SkinPowerGemData::Parse(const std::string &text)
{
    const auto parts = split(text, ":");
    const auto [id, level, type, rarity] = savedNumbers<4>(parts[0]);
    SkinPowerGemData gem{id, level, type, rarity, {}};
    // A gem without attributes ends at the colon; its list then stays empty.
    if (parts.size() > 1 && !parts[1].empty())
        for (const std::string &piece : split(parts[1], "="))
            gem.Attribute.push_back(AttributeSaveData::Parse(piece));
    return gem;
}
