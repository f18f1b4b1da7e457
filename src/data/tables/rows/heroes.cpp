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

void HeroData::ownPieces()
{
    equipments = DataManager::Clone<EquipmentData>(equipments);
    cards = DataManager::Clone(cards);
    rune = DataManager::Clone<RunesData>(rune);
    ownSkills = DataManager::Clone(ownSkills);
    tiesLevel.own();
    if (zecter)
        zecter = DataManager::Clone(*zecter);
    for (auto &[skin, slots] : skinEquipmentDic)
        for (auto &[slot, gem] : slots)
            if (gem)
                gem = DataManager::Clone(*gem);
}

int HeroData::MaxLevel() const
{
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
