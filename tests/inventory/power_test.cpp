#include "data/tables/rows/heroes.h"
#include "inventory/gear/card_data_manager.h"
#include "inventory/gear/equipment_data_manager.h"
#include "inventory/gear/rune_data_manager.h"
#include "inventory/gear/zecter_data_manager.h"
#include "inventory/heroes/growth.h"
#include "inventory/heroes/line_up.h"
#include "inventory/heroes/power_news.h"
#include "inventory/heroes/role_data_manager.h"
#include "inventory/heroes/skin_rules.h"
#include "inventory/heroes/skins.h"
#include "inventory/heroes/ties_data_manager.h"
#include "inventory/inventory_events.h"
#include "support/game_tables.h"
#include "support/new_run.h"
#include <gtest/gtest.h>

namespace {

constexpr int leader = 5001, spare = 5003;

std::optional<PowerNews::PowerRise> told;

std::optional<PowerNews::PowerRise> newRise()
{
    told.reset();
    PowerNews::tell();
    return told;
}

int gainOf(const std::optional<PowerNews::PowerRise> &rise)
{
    return rise ? rise->endPower - rise->beginPower : 0;
}

// The player has two heroes, one of whom fights. Each run goes on with what the one before has saved.
void inRunWithLineUp(const std::function<void(RoleDataManager &roles)> &part)
{
    inNewRun([&] {
        readGameTables();
        InventoryEvents::powerChanged.listen(PowerNews::ShowPower);
        PowerNews::powerRose.listen([](const PowerNews::PowerRise &rise) { told = rise; });
        RoleDataManager &roles = RoleDataManager::Instance();
        for (const int id : {leader, spare})
            roles.RoleActivation(id, 30, 4);
        LineUp::ReadToPlayList({leader, -1, -1});
        newRise();
        part(roles);
    });
}

} // namespace

// Each deed that can raise a hero's power. None of them calls for the notice.
TEST(Power, EachDeedThatRaisesItIsToldOnceAndWhole)
{
    using Deed = void (*)(HeroData & hero);
    static constexpr std::pair<const char *, Deed> deeds[] = {
        {"a star", [](HeroData &hero) { HeroGrowth::QualityUp(hero); }},
        {"a level", [](HeroData &hero) { HeroGrowth::AddLevelUp(hero, 1); }},
        {"a level above 60",
         [](HeroData &hero) {
             HeroGrowth::QualityUp(hero);
             HeroGrowth::LevelUpTo(hero, 60);
             newRise();
             HeroGrowth::HeroBreak(hero.RoleID, HeroGrowth::GetBreakNeedExp(60));
         }},
        {"a worn piece",
         [](HeroData &hero) {
             EquipmentDataManager::Instance().PutOnEquipment(hero,
                                                             EquipmentDataManager::CreateEquipment(6011), 0);
         }},
        {"a worn piece's level",
         [](HeroData &hero) {
             const auto piece = EquipmentDataManager::CreateEquipment(6011);
             EquipmentDataManager::Instance().PutOnEquipment(hero, piece, 0);
             newRise();
             EquipmentDataManager::Instance().EquipmentLevleUp(*piece, true);
         }},
        {"a rune",
         [](HeroData &hero) {
             RuneDataManager::Instance().InlayRune(hero, RuneDataManager::CreateRune(1021), 0);
         }},
        {"a keepsake",
         [](HeroData &hero) {
             ZecterDataManager::Instance().PutOn(hero,
                                                 ZecterDataManager::CreateZecterSpecified(6501, 4, false));
         }},
        {"a card",
         [](HeroData &) {
             CardDataManager::Instance().InlayCard(CardDataManager::CreateCard(3003, 2, false), 0);
         }},
        {"a tie", [](HeroData &hero) { TiesDataManager::OpenHeroTies(hero, 0); }},
        {"a skin's level", [](HeroData &hero) { HeroSkins::UpgradeSkin(hero.RoleID, 9); }},
        {"another skin",
         [](HeroData &hero) {
             HeroSkins::UpgradeSkin(hero.skins[1], 9);
             SkinRules::wearSkin(*HeroSkins::BuySkin(hero, 1));
         }},
        {"a companion",
         [](HeroData &) {
             LineUp::ChangeToPlayList(1, HeroRoster::Instance().FindRoleInRolelist(spare), true);
         }},
    };
    for (const auto &[name, deed] : deeds)
        inRunWithLineUp([&](RoleDataManager &roles) {
            const int before = LineUp::GetTotalPower();
            deed(*roles.FindRoleInRolelist(leader));
            EXPECT_FALSE(PowerNews::isForgotten()) << name;
            const auto rise = newRise();
            EXPECT_GT(gainOf(rise), 0) << name;
            EXPECT_LE(gainOf(rise), LineUp::GetTotalPower() - before) << name;
            EXPECT_FALSE(newRise()) << name;
        });
}

TEST(Power, AHeroOutsideTheLineUpIsToldForHimself)
{
    inRunWithLineUp([](RoleDataManager &roles) {
        constexpr int newcomer = 5002;
        roles.RoleActivation(newcomer, 10, 2); // who comes with his power has not gained it
        EXPECT_FALSE(newRise());

        HeroData &hero = *roles.FindRoleInRolelist(newcomer);
        const int before = hero.CurrentPower();
        for (int stars = 0; stars < 4; ++stars)
            roles.QualityUp(hero);
        const auto rise = newRise();
        ASSERT_TRUE(rise);
        EXPECT_FALSE(rise->intoBattle);
        EXPECT_EQ(gainOf(rise), hero.CurrentPower() - before);

        EquipmentDataManager::Instance().EquipmentLevleUp(*EquipmentDataManager::CreateEquipment(6011), true);
        EXPECT_FALSE(newRise()); // a spare piece makes nobody stronger
    });
}
