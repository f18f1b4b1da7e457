/*
 * Defines the tables for heroes, enemies, stars and ties, and holds the hero methods that need
 * them. A player's hero starts as a copy of a table row, and ownPieces cuts the ties that such a
 * copy keeps to the original.
 */
#include "data/tables/rows/heroes.h"
#include "data/tables/data_manager.h"
#include "framework/text/text.h"
#include <algorithm>
#include <fmt/format.h>

Table<const EnemyData> DataManager::Enemies("Enemy");
TableById<const HeroData> DataManager::Roles("Hero");
Table<const RoleQuality> DataManager::RoleQualityDatas("Star");
Table<const SkinLevelData> DataManager::SkinLevel("SkinLevel");
Table<const HeroBreakClass> DataManager::heroBreak("HeroBreak", onFirstUse);
Table<const TiesCondition> DataManager::tiesCondition("TiesCondition", onFirstUse);
TableById<const TiesInfo> DataManager::tiesInfo("TiesInfo", onFirstUse);
Table<const TiesPlues> DataManager::tiesPlues("TiesPlues", onFirstUse);
TableById<const CapsuleData> DataManager::capsuleInfo("Capsule", onFirstUse);

template<class Piece> static void own(std::shared_ptr<Piece> &piece)
{
    if (piece)
        piece = DataManager::Clone(*piece);
}

void HeroData::ownPieces()
{
    // These lists can be shared as a whole, so they are separated before the loops below replace
    // their entries. The cards are a plain vector, already copied with the hero.
    equipments.own();
    rune.own();
    tiesLevel.own();
    for (auto &piece : equipments)
        own(piece);
    for (auto &card : cards)
        own(card);
    for (auto &each : rune)
        own(each);
    for (auto &skill : ownSkills)
        own(skill);
    own(zecter);
    for (auto &[skin, slots] : skinEquipmentDic)
        for (auto &[slot, gem] : slots)
            own(gem);
}

int HeroData::MaxLevel() const
{
    // Quality 1 reads row 0 and quality 6 row 5; values beyond either end use the nearest row.
    return DataManager::RoleQualityDatas[size_t(std::clamp(Quality - 1, 0, 5))]->MaxLevel;
}

std::string HeroBreakClass::ToString() const
{
    return fmt::format("\nID{}\nlevel{}\nneedExp{}\npyrelle{}\ndebris{}\ncoin{}", ID, Level, NeedExp, Pyrelle,
                       Debris, Coin);
}

std::string TiesInfo::LTiesName() const
{
    return text(TiesName);
}
