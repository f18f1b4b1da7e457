#include "inventory/heroes/role_data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/items.h"
#include "framework/core/m_debug.h"
#include "inventory/heroes/skin_rules.h"
#include "inventory/item_data_manager.h"
#include "inventory/save_datas.h"

COMPONENT(RoleDataManager)

HeroRoster &HeroRoster::Instance()
{
    return RoleDataManager::Instance();
}

void RoleDataManager::created()
{
    Init();
    ItemDataManager::fragmentsChanged.listen(*this, [this](const ItemData &debris, bool came) {
        const auto hero = std::ranges::find(roleList, debris.ItemID,
                                            [](const Hero &each) { return SkinRules::fragmentOf(*each); });
        if (!came || (hero != roleList.end() && CanBeCompound(**hero)))
            SortRoleList();
    });
}

// Heroes are shown with the bonus of their skin's level, so those levels come first; forms copy the hero.
void RoleDataManager::Init()
{
    beginRoster();
    readRoster();
    SkinInfoLsit = SaveDatas::Instance().ReadSkinInfoList();
    skinList = SaveDatas::Instance().ReadSkinList();
    CorrectForlanArchive();
    finishRoster();
}

Routine RoleDataManager::InitData()
{
    beginRoster();
    co_await nextFrame();
    readRoster();
    co_await nextFrame();
    skinList = SaveDatas::Instance().ReadSkinList();
    co_await nextFrame();
    MDebug::Log(SkinInfoLsit.size());
    finishRoster();
}

void RoleDataManager::beginRoster()
{
    fightRoleList.assign(3, nullptr);
    skinLevelList = SaveDatas::Instance().ReadSkinLevelList();
}

void RoleDataManager::readRoster()
{
    roleList = SaveDatas::Instance().ReadRoleList();
    SaveDatas::Instance().ClearHeroCardList(); // also heroes that are not the player's count, as partners
}

void RoleDataManager::finishRoster()
{
    MDebug::Log(skinLevelList.size());
    SortRoleList();
    for (const Hero &hero : roleList)
        hero->SetLastPower();
}

// The hero with forms has the stars of the form that it wears.
void RoleDataManager::CorrectForlanArchive()
{
    for (const Hero &hero : roleList)
        if (const Hero form = hasForms(*hero) ? FindSkinInfo(hero->RoleID) : nullptr) {
            hero->Quality = form->Quality;
            addSkill(*hero);
            showGrowth(*hero);
        }
}
