/*
 * Does things to heroes that raise their power and checks what the player is then told. A listener
 * keeps the latest announcement in a shared variable, which newRise empties before it asks for
 * news, so an empty result means that nothing was announced. The parts run with a prepared line-up
 * and compare the announced gain with the power measured before and after.
 */
#include "data/tables/rows/heroes.h"
#include "inventory/heroes/growth.h"
#include "inventory/heroes/line_up.h"
#include "inventory/heroes/power_news.h"
#include "inventory/heroes/role_data_manager.h"
#include "inventory/heroes/skin_rules.h"
#include "inventory/heroes/skins.h"
#include "support/game_tables.h"
#include "support/new_run.h"
#include <gtest/gtest.h>

namespace {

constexpr int leader = 5001, spare = 5003;

std::optional<PowerNews::PowerRise> told;

std::optional<PowerNews::PowerRise> newRise()
{
    // Without this an earlier announcement would be taken for a new one. The listener has to be
    // called before tell() returns, as the result is read straight after it.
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
        // The listener is set anew inside the run, ahead of anything that could raise power.
        PowerNews::powerRose.listen([](const PowerNews::PowerRise &rise) { told = rise; });
        RoleDataManager &roles = RoleDataManager::Instance();
        for (const int id : {leader, spare})
            roles.RoleActivation(id, 30, 4);
        // Leaves two places empty, which gives the companion somewhere to go.
        LineUp::ReadToPlayList({leader, -1, -1});
        // The starting line-up is counted before the part begins, so that its power is the base
        // and not a gain.
        PowerNews::CalculateTotalPower();
        part(roles);
    });
}

} // namespace

TEST(Power, ANamedDeedIsToldOnceAndWhole)
{
    using Deed = void (*)(HeroData & hero);
    // The lambdas capture nothing and so turn into plain function pointers, which lets the table
    // be constexpr.
    static constexpr std::pair<const char *, Deed> deeds[] = {
        {"a star", [](HeroData &hero) { HeroGrowth::QualityUp(hero); }},
        {"a skin's level", [](HeroData &hero) { HeroSkins::UpgradeSkin(hero.RoleID, 9); }},
        {"another skin",
         [](HeroData &hero) {
             HeroSkins::UpgradeSkin(hero.skins[1], 9);
             // Uses up the news of the skin's level, so that the caller hears of the change of
             // skin alone.
             newRise();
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
            const auto rise = newRise();
            EXPECT_GT(gainOf(rise), 0) << name;
            // Not an equality, because a deed may have told part of its gain already, as the
            // change of skin does.
            EXPECT_LE(gainOf(rise), LineUp::GetTotalPower() - before) << name;
            EXPECT_FALSE(newRise()) << name;
        });
}

// Such as the levels of a won fight, whose page shows them. The next rise brings them along.
TEST(Power, OtherDeedsAreSilent)
{
    inRunWithLineUp([](RoleDataManager &roles) {
        HeroData &hero = *roles.FindRoleInRolelist(leader);
        const int before = LineUp::GetTotalPower();
        HeroGrowth::AddLevelUp(hero, 5);
        EXPECT_FALSE(newRise());
        HeroGrowth::QualityUp(hero);
        // The starting power was read before the levels, so the two sides agree only if this rise
        // holds the levels as well as the star.
        EXPECT_EQ(gainOf(newRise()), LineUp::GetTotalPower() - before);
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
        // Nothing is told between the stars, so a single rise has to hold the sum of the four. It
        // is measured by the hero's own power, as the line-up's total does not include him.
        for (int stars = 0; stars < 4; ++stars)
            roles.QualityUp(hero);
        const auto rise = newRise();
        ASSERT_TRUE(rise);
        EXPECT_FALSE(rise->intoBattle);
        EXPECT_EQ(gainOf(rise), hero.CurrentPower() - before);
    });
}
