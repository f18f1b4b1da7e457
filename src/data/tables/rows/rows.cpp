// What rows can do beside holding values. The power and the pieces that a player owns are the inventory's
// matter.
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/shops.h"
#include "data/tables/rows/union.h"
#include "engine/text/delimited.h"
#include "framework/text/language_manager.h"
#include <algorithm>
#include <array>
#include <fmt/format.h>

// The L methods of the rows come here with the key that their field holds; the row itself keeps
// only the key, not the text.
std::string tableText(const std::string &key)
{
    return LanguageManager::GetText(key, LanguageConfigType::林岚的表);
}

std::string uiText(const std::string &key)
{
    return LanguageManager::GetText(key, LanguageConfigType::UI显示的文字);
}

// A copied list holds the same pieces; now each is a copy, too.
template<class List> static void ownEach(List &pieces)
{
    for (auto &piece : pieces)
        if (piece)
            piece = DataManager::Clone(*piece);
}

// Gives a copied hero pieces of its own, so that changing them leaves the hero it was copied from
// as it was.
void HeroData::ownPieces()
{
    // The shared lists are detached first: otherwise ownEach would put the clones into a vector
    // that other copies still use. Of tiesLevel only the list is copied.
    equipments.own();
    rune.own();
    tiesLevel.own();
    ownEach(equipments);
    ownEach(cards);
    ownEach(rune);
    ownEach(ownSkills);
    if (zecter)
        zecter = DataManager::Clone(*zecter);
    for (auto &[skin, slots] : skinEquipmentDic)
        for (auto &[slot, gem] : slots)
            if (gem)
                gem = DataManager::Clone(*gem);
}

void ZectersData::ownPieces()
{
    ownEach(Attribute);
}

void CardData::ownPieces()
{
    ownEach(Attribute);
    if (cardSkill)
        cardSkill = DataManager::Clone(*cardSkill);
}

// Quality counts from 1, the index from 0, and values outside 1 to 6 take the nearest end: Quality
// 3 reads index 2, 0 reads index 0 and 9 reads index 5.
int HeroData::MaxLevel() const
{
    return DataManager::RoleQualityDatas[size_t(std::clamp(Quality - 1, 0, 5))]->MaxLevel;
}

// Not clamped as in MaxLevel: Quality 3 gives 5000, but 0 or 6 gives 0.
int ZectersData::Exp() const
{
    static constexpr int worth[] = {200, 1000, 5000, 25000, 125000};
    return Quality >= 1 && Quality <= 5 ? worth[Quality - 1] : 0;
}

// With three values, Level 1 reads index 0 and Level 5 reads index 2, the last. The empty list is
// handled first, as clamp needs an upper bound that is not below the lower one.
int SkillData::atLevel(const std::vector<int> &values) const
{
    return values.empty() ? 0 : values[size_t(std::clamp(Level - 1, 0, int(values.size()) - 1))];
}

std::string HeroBreakClass::ToString() const
{
    return fmt::format("\nID{}\nlevel{}\nneedExp{}\npyrelle{}\ndebris{}\ncoin{}", ID, Level, NeedExp, Pyrelle,
                       Debris, Coin);
}

// Texts in saves: the fields in their order, joined by "_". Damaged pieces read as 0.
template<size_t size> static std::array<int, size> numbersIn(std::string_view text)
{
    // Missing pieces stay 0 and surplus ones are ignored: with size 4, "7_2" gives 7, 2, 0, 0.
    const auto pieces = split(text, "_");
    std::array<int, size> numbers{};
    for (size_t i = 0; i < std::min(size, pieces.size()); ++i)
        numbers[i] = toInt(pieces[i]).value_or(0);
    return numbers;
}

// Parse reads by position, so the order here, there and in the struct has to stay the same, or
// existing saves load into the wrong fields.
std::string GroupShop::ToString() const
{
    return fmt::format("{}_{}_{}_{}_{}_{}_{}", id, type, itemid, number, limit, cost_type, cost);
}

GroupShop GroupShop::Parse(const std::string &text)
{
    const auto [id, type, itemid, number, limit, cost_type, cost] = numbersIn<7>(text);
    return {id, type, itemid, number, limit, cost_type, cost};
}

std::string ShopData::ToString() const
{
    return fmt::format("{}_{}_{}_{}_{}_{}_{}_{}_{}_{}_{}_{}", ID, GiftID, GoodsID, ShopID, Num, Order,
                       PriceType, Price, BuyMax, BuyMaxDaily, AppearOdds, CoolingTime);
}

// Eleven numbers, then CoolingTime as text, which stays empty when there are fewer than twelve
// pieces. It must not contain "_", as only the part before that would come back.
ShopData ShopData::Parse(const std::string &text)
{
    const auto n = numbersIn<11>(text);
    const auto pieces = split(text, "_");
    return {n[0], n[1], n[2], n[3], n[4],  n[5],
            n[6], n[7], n[8], n[9], n[10], pieces.size() > 11 ? pieces[11] : ""};
}

std::string AttributeSaveData::ToString() const
{
    return toText(ID) + '_' + toText(Value);
}

// An empty text gives the default values, an unreadable ID gives -1, and a missing or unreadable
// value gives 0.
AttributeSaveData AttributeSaveData::Parse(const std::string &text)
{
    if (text.empty())
        return {};
    const auto pieces = split(text, "_");
    return {toInt(pieces[0]).value_or(-1), pieces.size() > 1 ? toFloat(pieces[1]).value_or(0) : 0};
}

std::string PowerGemAttribute::ToString() const
{
    return toText(id) + ',' + toText(value);
}

// The separator is a comma here, and an unreadable id becomes 0 instead of -1.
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
    return fmt::format("{}_{}_{}_{}:{}", ID, Level, type, Rarity, join(attributes, "="));
}

// Split from the outside in, since "_" stands on both sides of ":". "5_2_1_3:10_4=11_6" gives ID
// 5, Level 2, type 1, Rarity 3 and two attributes: 10 with value 4, 11 with value 6.
SkinPowerGemData SkinPowerGemData::Parse(const std::string &text)
{
    const auto parts = split(text, ":");
    const auto [id, level, type, rarity] = numbersIn<4>(parts[0]);
    SkinPowerGemData gem{id, level, type, rarity, {}};
    // A gem without attributes is saved with nothing after the ":", and its list then stays empty.
    if (parts.size() > 1 && !parts[1].empty())
        for (const std::string &piece : split(parts[1], "="))
            gem.Attribute.push_back(AttributeSaveData::Parse(piece));
    return gem;
}
