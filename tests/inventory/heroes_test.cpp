/*
 * Tests the roster of heroes: how they are won, raised and dressed, which values and power follow,
 * and how they come back from the save. A test is split into runs of the game, so what a later run
 * finds has passed through the preferences. Heroes are reached through the roster, and a change of
 * skin puts another object there, so tests look a hero up again afterwards. Some tests write
 * damaged or older records first and check that the harm stays where it is.
 */
#include "data/save/m_player_prefs.h"
#include "data/save/records.h"
#include "data/save/save_data_manager.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/store/preferences.h"
#include "engine/text/delimited.h"
#include "framework/core/state.h"
#include "inventory/gear/card_data_manager.h"
#include "inventory/gear/equipment_data_manager.h"
#include "inventory/gear/rune_data_manager.h"
#include "inventory/gear/zecter_data_manager.h"
#include "inventory/heroes/role_data_manager.h"
#include "inventory/heroes/skill_data_manager.h"
#include "inventory/heroes/skin_data_manager.h"
#include "inventory/heroes/ties_data_manager.h"
#include "inventory/inventory_events.h"
#include "inventory/items_manager.h"
#include "inventory/save_datas.h"
#include "support/game_tables.h"
#include "support/new_run.h"
#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

constexpr int pim = 5001, oona = 5002, brannoc = 5003, forlan = 5040;

// Each part is a run of the game on what the runs before it saved.
class Heroes : public testing::Test {
protected:
    static void SetUpTestSuite() { readGameTables(); }
    static void start(const std::function<void(RoleDataManager &roles)> &part)
    {
        inNewRun([&] {
            const Log::Capture quiet;
            part(RoleDataManager::Instance());
        });
    }
};

// All that makes up a hero, as one text.
std::string described(const HeroData &hero)
{
    // Empty places are written as " -", so a piece that came back in another slot would change the
    // text. Health and attack at the end show that the computed values agree as well, not just the
    // stored ones.
    std::string text = std::to_string(hero.RoleID) + " owned" + std::to_string(hero.isOwn) + " level" +
                       std::to_string(hero.Level) + '+' + std::to_string(hero.RoleExp) + '+' +
                       std::to_string(hero.breakExp) + " stars" + std::to_string(hero.Quality) + " ties" +
                       join(std::vector<int>(hero.tiesLevel), "/") + " skills";
    for (const auto &skill : hero.ownSkills)
        text += skill ? ' ' + std::to_string(skill->ID) + ':' + std::to_string(skill->Level) : " -";
    for (const auto &[skin, slots] : hero.skinEquipmentDic)
        for (const auto &[slot, gem] : slots)
            text += " gem" + std::to_string(skin) + '/' + std::to_string(slot) + ':' + gem->ToString();
    for (const auto &piece : hero.equipments)
        text += piece ? " piece" + std::to_string(piece->ID) + '+' + std::to_string(piece->Level) : " -";
    for (const auto &rune : hero.rune)
        text += rune ? " rune" + std::to_string(rune->ID) + '+' + std::to_string(rune->Level) + '+' +
                           std::to_string(rune->TotalExp) + (rune->isLocked ? " locked" : "")
                     : " -";
    for (const auto &card : hero.cards)
        text += card ? " card" + std::to_string(card->id) + '+' + std::to_string(card->Quality) : " -";
    if (hero.zecter)
        text += " zecter" + std::to_string(hero.zecter->ID) + '+' + std::to_string(hero.zecter->TotalExp);
    return text + " life" + std::to_string(hero.HP) + " attack" + std::to_string(hero.Attack);
}

// Compares by base id, so a hero counts as the same one whatever skin it wears. The roster must
// hold at least three heroes.
std::vector<int> firstThree(const RoleDataManager &roles)
{
    std::vector<int> ids;
    for (size_t i = 0; i < 3; ++i)
        ids.push_back(baseIdOf(*roles.roleList[i]));
    return ids;
}

} // namespace

TEST_F(Heroes, aNewPlayersFirstHeroes)
{
    start([](RoleDataManager &roles) {
        EXPECT_THAT(roles.fightRoleList, ElementsAre(nullptr, nullptr, nullptr));
        EXPECT_THAT(roles.CanUseInWorldBoss(0), IsEmpty());
        EXPECT_EQ(firstThree(roles), (std::vector{pim, oona, brannoc}));

        std::string told;
        // Notes stars and level of each hero that the event reports. Two of the four activations
        // below are told; the repeated hero and the unknown id are not.
        InventoryEvents::heroGrew.listen([&](int quality, int level) {
            told += std::to_string(quality) + '/' + std::to_string(level) + ' ';
        });
        roles.RoleActivation(brannoc, 1, 1);
        // RoleActivation takes the level first and then the stars, so this is level 5 with four
        // stars, told as "4/5". CreateRole in the next line has them the other way round: six
        // stars at level 9.
        roles.RoleActivation(oona, 5, 4);
        roles.RoleActivation(*RoleDataManager::CreateRole(oona, 6, 9), true); // had already
        roles.RoleActivation(5099, 1, 1);                                     // there is none
        EXPECT_EQ(told, "1/1 4/5 ");
        // The heroes that were won come before pim, who was not.
        EXPECT_EQ(firstThree(roles), (std::vector{oona, brannoc, pim}));
        EXPECT_EQ(RoleDataManager::getOpenSkillNum(*roles.FindRoleInRolelist(oona)), 4);
        // Brannoc is still marked as new and oona no longer is, which is why their order turns
        // round in the next run.
        roles.SetHeroNew(*roles.FindRoleInRolelist(oona), false);
    });
    start([](RoleDataManager &roles) {
        // The ids stand in the order in which the heroes were won, not in the order of the roster.
        EXPECT_EQ(MPlayerPrefs::GetString("own"), "5003_5002");
        EXPECT_EQ(firstThree(roles), (std::vector{brannoc, oona, pim})); // the new one first
        // With 5 passed in, one hero remains: oona stands at level 5, brannoc at level 1.
        EXPECT_THAT(roles.CanUseInWorldBoss(5), SizeIs(1));
        roles.RoleActivation(oona, 1, 6); // one who has the hero gains its stars
    });
    start([](RoleDataManager &roles) { EXPECT_EQ(roles.FindRoleInRolelist(oona)->Quality, 6); });
}

TEST_F(Heroes, theRosterCanBeReadAnewInParts)
{
    start([](RoleDataManager &roles) {
        roles.RoleActivation(oona, 5, 4);
        const auto before = roles.FindRoleInRolelist(oona);
        // The reading is spread over frames of the loop. Until those have passed the new roster
        // can't be judged, and three frames are enough here.
        roles.start(roles.InitData());
        for (int part = 0; part < 3; ++part)
            Loop::frame(0.1f);
        // The hero is a new object with the same content, so pointers taken before a new reading
        // don't lead to the roster's hero any more.
        EXPECT_NE(roles.roleList[0], before);
        EXPECT_EQ(described(*roles.roleList[0]), described(*before));
    });
}

TEST_F(Heroes, fragmentsCallAHero)
{
    start([](RoleDataManager &roles) {
        ItemsManager &ledger = ItemsManager::Instances();
        const auto hero = roles.FindRoleInRolelist(brannoc);
        const int needed = RoleDataManager::getRoleQualityData(*hero)->Need;
        // One fragment short. RoleCompound is called all the same, to show that it checks the
        // number itself and leaves the hero unowned.
        ledger.AddItems(hero->DebrisID, needed - 1);
        EXPECT_FALSE(roles.CanBeCompound(*hero));
        roles.RoleCompound(*hero);
        EXPECT_FALSE(hero->isOwn);
        // Now needed - 1 + 3 = needed + 2 fragments are there. Of the two calls below the first
        // takes the price and the second finds the hero owned, so 2 remain.
        ledger.AddItems(hero->DebrisID, 3);
        EXPECT_EQ(roles.roleList[0], hero); // calls for attention
        roles.RoleCompound(*hero);
        roles.RoleCompound(*hero);
        EXPECT_TRUE(hero->isOwn);
        EXPECT_EQ(ledger.GetItems(hero->DebrisID), 2);
    });
}

TEST_F(Heroes, aHeroGrownInEveryWayComesBackTheSame)
{
    start([](RoleDataManager &roles) {
        roles.RoleActivation(brannoc, 1, 1);
        auto hero = roles.FindRoleInRolelist(brannoc);
        // Five steps lead from one star to six. They come before the experience because the stars
        // set the highest level, and with one star the hero could not pass level 20.
        for (int star = 2; star <= 6; ++star)
            roles.QualityUp(*hero);
        roles.AddExp(*hero, 5000, true);
        roles.LevelUp(*hero, true);
        SkillDataManager::Instance().SkillLevelUp(*hero, hero->ownSkills[1].get());
        TiesDataManager::OpenHeroTies(*hero, 0);
        TiesDataManager::UpgradeHeroTies(*hero, 0);
        // The gem lies under skin 1 in slot 2. Neither number is 0, so a save that mixed up or
        // dropped one of them would show in the description.
        hero->skinEquipmentDic[1][2] =
            std::make_shared<SkinPowerGemData>(SkinPowerGemData{9001, 2, 1, 3, {{2, 0.05f}}});
        hero->equipments[2] = EquipmentDataManager::CreateEquipment(6011, 7);
        hero->rune[1] = RuneDataManager::CreateRune(1021, 2);
        hero->rune[1]->TotalExp = 350;
        hero->rune[1]->isLocked = true;
        hero->zecter = ZecterDataManager::CreateZecterSpecified(6501, 4, false);
        hero->zecter->TotalExp = 70;
        CardDataManager::Instance().InlayCard(CardDataManager::CreateCard(3003, 2, false), 1);
        // Gem, gear, rune and zecter were set directly on the hero's fields. This call writes them
        // to the save before the skin is changed.
        SaveDatas::Instance().SaveRole(*hero);
        roles.BuySkin(*hero, 1);
        roles.ChangeSkin(*hero, 1);
        roles.UpgradeSkin(hero->skins[1], 9);
        // ChangeSkin has put another object in the roster, so the hero must be looked up again
        // before it is described.
        hero = roles.FindRoleInRolelist(brannoc);
        EXPECT_EQ(hero->RoleID, hero->skins[1]);
        EXPECT_EQ(hero, roles.FindSkin(hero->RoleID));
        // The description itself travels to the next run through the preferences, since nothing in
        // memory may be relied on there.
        preferences().setString("grown", described(*hero));
        preferences().setInt("power", hero->CurrentPower());
    });
    start([](RoleDataManager &roles) {
        const auto hero = roles.FindRoleInRolelist(brannoc);
        EXPECT_EQ(described(*hero), preferences().getString("grown"));
        EXPECT_EQ(hero->CurrentPower(), preferences().getInt("power"));
        // Two heroes that had both stayed bare would match as well. These checks make sure that
        // the growth really took place and was kept.
        EXPECT_GT(hero->Level, 10);
        EXPECT_EQ(hero->ownSkills[1]->Level, 2);
        EXPECT_EQ(hero->skinEquipmentDic.size(), 1u);
    });
}

TEST_F(Heroes, valuesGrowByLevelAndStars)
{
    const HeroData &row = *DataManager::Roles.at(pim);
    // The expected health: a base plus a power of the levels gained, times the ratio of the stars.
    // At level 1 the power of 0 is 0, so the base alone remains.
    const auto health = [&](int level, float exponent, float ratio) {
        return (row.HP + std::pow(float(level - 1), exponent) * row.HPInc) * ratio;
    };
    // Level 60 still uses HPWeighing and 61 already HPWeighingsuper. Nine stars count with the
    // ratio of six, 2.3, and a level or a star count of 0 gives no health at all.
    const struct {
        int level, quality;
        float expected;
    } cases[] = {
        {1, 1, row.HP},
        {60, 6, health(60, row.HPWeighing, 2.3f)},
        {61, 6, health(61, row.HPWeighingsuper, 2.3f)},
        {60, 9, health(60, row.HPWeighing, 2.3f)}, // there are six stars
        {0, 1, 0},
        {1, 0, 0},
    };
    for (const auto &[level, quality, expected] : cases)
        EXPECT_FLOAT_EQ(RoleDataManager::getRoleAttribute(pim, level, quality).HP, expected)
            << level << ' ' << quality;
    // An id that no hero has yields zeros and doesn't throw.
    EXPECT_EQ(RoleDataManager::getRoleAttribute(9999, 1, 1).HP, 0);

    // The pairs 9 and 10, 44 and 45 stand on either side of a step, where one more hole opens. At
    // level 50 there are 8, and level 80 adds none.
    const std::pair<int, int> holes[] = {{9, 1}, {10, 2}, {44, 6}, {45, 7}, {50, 8}, {80, 8}};
    for (const auto &[level, open] : holes) {
        HeroData hero;
        hero.Level = level;
        EXPECT_EQ(RoleDataManager::getOpenRuneHole(hero), open);
    }
}

TEST_F(Heroes, experienceLeadsUpToTheHighestLevel)
{
    start([](RoleDataManager &roles) {
        roles.RoleActivation(pim, 1, 1);
        HeroData &hero = *roles.FindRoleInRolelist(pim);
        const int first = DataManager::RoleLevelUpExp.at(1), second = DataManager::RoleLevelUpExp.at(2);
        // A forecast that leaves the hero as it is: the first step uses up the cost of level 1,
        // and 3 points remain at level 2.
        EXPECT_EQ(RoleDataManager::PreGetLevel(hero, first + 3), std::pair(2, 3));
        // One point short of the first step, so the level must stay at 1 and the points must be
        // kept for the next call.
        roles.AddExp(hero, first - 1, true);
        roles.LevelUp(hero, true);
        EXPECT_EQ(hero.Level, 1);
        // The missing 1 completes level 1, second completes level 2, and 4 points are left over at
        // level 3.
        roles.AddExp(hero, 1 + second + 4, true);
        roles.LevelUp(hero, true);
        EXPECT_EQ(std::pair(hero.Level, hero.RoleExp), std::pair(3, 4));
        EXPECT_EQ(RoleDataManager::PreGetLevel(hero, 1 << 30).first, hero.MaxLevel());
        // The amount exceeds any need up to the cap and, added to the 4 points, still fits an int.
        // With one star the hero stops at level 20 and the surplus is dropped.
        roles.AddExp(hero, 1 << 30, true);
        roles.LevelUp(hero, true);
        EXPECT_EQ(std::pair(hero.Level, hero.RoleExp), std::pair(20, 0));
    });
}

TEST_F(Heroes, aboveSixtyTheyBreakThrough)
{
    start([](RoleDataManager &roles) {
        roles.RoleActivation(pim, 59, 6);
        const HeroData &hero = *roles.FindRoleInRolelist(pim);
        // At level 59 a break is refused, however much experience is offered, since it starts from
        // level 60.
        EXPECT_FALSE(roles.HeroBreak(pim, 1 << 20)); // too early
        // Ordinary levels end at 60 for a hero with six stars, even when 99 is asked for.
        roles.LevelUpTo(*roles.FindRoleInRolelist(pim), 99);
        EXPECT_EQ(hero.Level, 60);
        const int needed = RoleDataManager::GetBreakNeedExp(60);
        // The call returns false but keeps the points: the single point that follows makes up the
        // need, and the stored amount goes back to 0.
        EXPECT_FALSE(roles.HeroBreak(pim, needed - 1));
        EXPECT_TRUE(roles.HeroBreak(pim, 1));
        EXPECT_EQ(std::pair(hero.Level, hero.breakExp), std::pair(61, 0));
        // Ordinary levels can't go past 60, but they must not pull a hero at 61 back to 60 either.
        roles.AddLevelUp(*roles.FindRoleInRolelist(pim), 5);
        EXPECT_EQ(hero.Level, 61); // what was broken through stays
        // Thirty calls are more than the 19 levels between 61 and 80, so the end at 80 is a limit
        // and not a lack of experience.
        for (int i = 0; i < 30; ++i)
            roles.HeroBreak(pim, 1 << 20);
        EXPECT_EQ(hero.Level, 80);
    });
}

TEST_F(Heroes, powerWeighsTheStats)
{
    start([](RoleDataManager &roles) {
        // This is a copy of the hero, which matters for the gems further down.
        HeroData hero = *roles.FindRoleInRolelist(pim);
        const FightAttribute stats = DataManager::Instance().getFightAttributeForpower(hero, false, true);
        const FightAttribute base = RoleDataManager::getRoleAttribute(hero, 1, 1);
        const float bonus = SkinDataManager::Instance().getSkinFulllAttributeBonus(pim);
        EXPECT_FLOAT_EQ(bonus, 0.004f);
        // The skin's bonus raises the health by its share, 0.4 percent here. The cooldown is
        // divided by 30, which the power formula below undoes again.
        EXPECT_FLOAT_EQ(stats.HP, base.HP * (1 + bonus));
        EXPECT_FLOAT_EQ(stats.ColdDown, base.ColdDown / 30);
        // The power is a weighted sum cut to a whole number. A point of health counts 0.04, a
        // point of attack 1, a point of defense or dodge 13.
        EXPECT_EQ(hero.CalculatePower(),
                  int(stats.HP * 0.04f + stats.Attack + (stats.PhysicsDefense + stats.MagicDefense) * 13 +
                      stats.CritDamage * 3 + (stats.Dodge + stats.CritChance + stats.IgnoreDefense) * 13 +
                      (stats.HitRate + stats.ColdDown * 30) * 15));

        // With both flags set the dodge is halved and the cooldown divided by 60 and not by 30,
        // while the critical chance stays whole.
        const FightAttribute halved = DataManager::Instance().getFightAttribute(hero, true, true);
        EXPECT_FLOAT_EQ(halved.Dodge, base.Dodge / 2);
        EXPECT_FLOAT_EQ(halved.CritChance, base.CritChance);
        EXPECT_FLOAT_EQ(halved.ColdDown, base.ColdDown / 60);

        // The gem goes to the hero in the roster and the calls below pass the older copy, so the
        // gems are found through the roster. Entry 2 adds 0.5 to the factor of the health, next to
        // the bonus and not multiplied with it: 1 + 0.5 + 0.004. Entry 7 with the value 1 doubles
        // the critical damage, and the attack must not change.
        roles.FindRoleInRolelist(pim)->skinEquipmentDic[0][0] = std::make_shared<SkinPowerGemData>(
            SkinPowerGemData{1, 1, 1, 1, {{2, 0.5f}, {7, 1}, {8, 9}, {0, 9}}});
        const FightAttribute withGems = DataManager::Instance().getFightAttributeForpower(hero, false, true);
        EXPECT_FLOAT_EQ(withGems.HP, base.HP * (1.5f + bonus));
        EXPECT_FLOAT_EQ(withGems.CritDamage, base.CritDamage * 2);
        EXPECT_FLOAT_EQ(withGems.Attack, stats.Attack);
    });
}

TEST_F(Heroes, zectersAndCardsAddPercentsOfAllElse)
{
    start([](RoleDataManager &roles) {
        HeroData &hero = *roles.FindRoleInRolelist(pim);
        const float own = RoleDataManager::getRoleAttribute(hero, 1, 1).Attack;
        hero.equipments[0] = std::make_shared<EquipmentData>();
        hero.equipments[0]->Attack = 20;
        hero.zecter = std::make_shared<ZectersData>();
        hero.zecter->Attribute = {ZecterDataManager::CreateZecterAttribute(1)};
        hero.zecter->Attribute[0]->Value = 10;
        hero.cards = {std::make_shared<CardData>()};
        hero.cards[0]->Attribute = {CardDataManager::CreateCardAttribute(1)};
        hero.cards[0]->Attribute[0]->Value = 5;
        DataManager &data = DataManager::Instance();
        // Gear adds its 20 as it is. The 10 percent of the zecter and the 5 of the card are added
        // up and taken of the hero's own attack plus the gear: with an own attack of 100 that
        // makes 20 + 120 x 0.15 = 38.
        EXPECT_FLOAT_EQ(data.getExternalAttribute(hero, false).Attack, 20 + (own + 20) * 0.15f);
        // The same sum without the card, so 10 percent remain.
        EXPECT_FLOAT_EQ(data.getExternalAttributeInRole(hero, false).Attack, 20 + (own + 20) * 0.1f);

        // A form fights at its own level, but not in the arena.
        roles.FindSkinInfo(5137)->Level = 30;
        const HeroData &formed = *roles.FindRoleInRolelist(forlan);
        const auto healthAt = [&](bool isArena) {
            return data.getFightAttributeForpowerWithSkinLevel(formed, 5137, 1, isArena, false).HP;
        };
        EXPECT_GT(healthAt(false), healthAt(true));
    });
}

TEST_F(Heroes, tiesGiveAPartOfThePartners)
{
    start([](RoleDataManager &roles) {
        HeroData &hero = *roles.FindRoleInRolelist(pim);
        EXPECT_EQ(TiesDataManager::GetFightAttribute(hero).HP, 0);
        EXPECT_EQ(TiesDataManager::GetTiesCondition(hero)[0]->Level, 0);
        // Level 3 of the tie gives 3 percent of the partner's values. This tie passes on health
        // and dodge, so the attack has to stay 0.
        hero.tiesLevel[0] = 3;
        const auto partner = roles.FindRoleInRolelist(TiesDataManager::GetTiesInfo(pim)->TiesID[0]);
        const FightAttribute theirs = DataManager::Instance().getFightAttribute(*partner, false, false);
        const FightAttribute gained = TiesDataManager::GetFightAttribute(hero);
        EXPECT_FLOAT_EQ(gained.HP, theirs.HP * 0.03f);
        EXPECT_FLOAT_EQ(gained.Dodge, theirs.Dodge * 0.03f);
        EXPECT_EQ(gained.Attack, 0);
        // Level 10 is the highest. The upgrade leaves it there and must not write the hero to the
        // save, and the condition found for the tie is that of level 9.
        hero.tiesLevel[0] = 10;
        TiesDataManager::UpgradeHeroTies(hero, 0);
        EXPECT_EQ(hero.tiesLevel[0], 10);
        EXPECT_EQ(TiesDataManager::GetTiesCondition(hero)[0]->Level, 9);
        EXPECT_FALSE(SaveDataManager::HasGameArchiveKey("5001")); // nothing changed, nothing was saved
    });
}

// --- Skins and forms

TEST_F(Heroes, aChangeOfSkinKeepsAllThatTheHeroHas)
{
    start([](RoleDataManager &roles) {
        roles.RoleActivation(pim, 7, 3);
        const auto plain = roles.FindRoleInRolelist(pim);
        const auto sword = std::make_shared<EquipmentData>();
        plain->equipments[0] = sword;
        roles.BuySkin(*plain, 1);
        // A preview builds the hero in the other skin without putting it in the roster. It is made
        // at level 7, before the two levels that follow.
        const auto shown = roles.PreviewSkin(*plain, 1);
        EXPECT_EQ(roles.FindRoleInRolelist(pim), plain);
        roles.AddLevelUp(*plain, 2);
        // The object handed over is out of date. It becomes the hero of the roster, but first has
        // to take over the present state, 7 + 2 = 9, or the levels would be lost.
        roles.ChangeSkin(*shown, 1); // as the window hands it over, two levels behind

        const auto dressed = roles.FindRoleInRolelist(pim);
        EXPECT_EQ(dressed, shown);
        EXPECT_EQ(dressed->Level, 9);
        EXPECT_EQ(dressed->equipments[0], sword);
        // Both objects share their gear: what is put on through the old pointer must appear on the
        // hero that is now worn.
        plain->equipments[1] = sword; // by someone who still holds the hero as it was
        EXPECT_EQ(dressed->equipments[1], sword);

        roles.PreviewSkin(*plain, 1); // does not set the hero itself back
        EXPECT_EQ(dressed->Level, 9);
        roles.ChangeSkin(*roles.FindRoleInRolelist(oona), 0); // not the player's
        EXPECT_FALSE(roles.IsOwnRole(oona));
    });
}

TEST_F(Heroes, formsGrowEachForItself)
{
    start([](RoleDataManager &roles) {
        roles.RoleActivation(forlan, 30, 4);
        const int second = roles.FindRoleInRolelist(forlan)->skins[2];
        // The first purchase returns something and the second of the same skin returns null,
        // whether it is asked for by hero and place or by id.
        EXPECT_NE(roles.BuySkin(*roles.FindRoleInRolelist(forlan), 2), nullptr);
        EXPECT_EQ(roles.BuySkin(second), nullptr);
        roles.ChangeSkin(*roles.FindRoleInRolelist(forlan), 2);
        const auto worn = roles.FindRoleInRolelist(forlan);
        // The new form starts at level 1 with one star, although the hero had reached level 30
        // with four.
        EXPECT_EQ(std::pair(worn->Level, worn->Quality), std::pair(1, 1));
        EXPECT_THAT(roles.getInitiativeSkill(*worn), SizeIs(2));
        EXPECT_EQ(roles.getPassivitySkill(*worn), nullptr);
        // In this mode the list has one skill more than in ordinary play, where the form shows
        // two.
        HubState::gameType = GameType::SkillShow;
        EXPECT_THAT(roles.getInitiativeSkill(*worn), SizeIs(3));
        // Raises the form that is worn. The next run finds it at 5 and, after the change back, the
        // plain hero still at 30.
        roles.LevelUpTo(*worn, 5);
    });
    start([](RoleDataManager &roles) {
        const auto worn = roles.FindRoleInRolelist(forlan);
        EXPECT_EQ(std::pair(worn->Level, worn->Quality), std::pair(5, 1));
        roles.ChangeSkin(*worn, 0);
        const auto plain = roles.FindRoleInRolelist(forlan);
        EXPECT_EQ(std::pair(plain->Level, plain->Quality), std::pair(30, 4));
        EXPECT_THAT(roles.getInitiativeSkill(*plain), SizeIs(3));
    });
}

TEST_F(Heroes, formsOfASaveWithoutThemAreKeptFromTheFirstChange)
{
    start([](RoleDataManager &roles) {
        roles.RoleActivation(forlan, 30, 4);
        // Empties the saved list of forms, so that the next run has the hero's own record but none
        // for the forms.
        SaveDataManager::SaveData("38", "");
    });
    start([](RoleDataManager &roles) {
        roles.BuySkin(5136);
        // The hero's level 30 stands just in his own record at this point. The change must note it
        // for the plain form before the new form takes its place.
        roles.ChangeSkin(*roles.FindRoleInRolelist(forlan), 1);
    });
    start([](RoleDataManager &roles) { EXPECT_EQ(roles.FindSkinInfo(forlan)->Level, 30); });
}

TEST_F(Heroes, aSkinsBonusComesOfLevelAndRarity)
{
    start([](RoleDataManager &roles) {
        const SkinDataManager &skins = SkinDataManager::Instance();
        const int epic = 5129; // of rarity 3
        // Level 10 of a skin of rarity 3 is worth 22 percent. Level 999 has no entry, and the
        // answer then is 0.1.
        EXPECT_FLOAT_EQ(skins.getSkinFullAttributeBonusWithLevel(epic, 10), 0.22f);
        EXPECT_FLOAT_EQ(skins.getSkinFullAttributeBonusWithLevel(epic, 999), 0.1f); // no such level
        // Without a number the upgrade adds one level, from 1 to 2. The unknown id in the next
        // line has to be ignored.
        roles.UpgradeSkin(epic);
        roles.UpgradeSkin(7777);
        EXPECT_EQ(skins.getSkinLevel(epic), 2);
    });
    start([](RoleDataManager &) { EXPECT_EQ(SkinDataManager::Instance().getSkinLevel(5129), 2); });
}

TEST_F(Heroes, aFormKeepsItsStarsToItself)
{
    constexpr int kindling = 5136;
    start([](RoleDataManager &roles) { // fused before the hero is
        HeroData &hero = *roles.FindRoleInRolelist(forlan);
        roles.BuySkin(hero, 1);
        // Two steps raise the form from one star to three, although the hero himself isn't the
        // player's yet.
        roles.SkinQualityUp(hero, 1);
        roles.SkinQualityUp(hero, 1);
    });
    start([](RoleDataManager &roles) {
        EXPECT_FALSE(roles.IsOwnRole(forlan));
        HeroData &hero = *roles.FindRoleInRolelist(forlan);
        // Winning the hero must leave the stars apart: the plain form has one and the fused form
        // keeps its three.
        roles.RoleActivation(hero, true);
        roles.SetHeroNew(hero, false);
        EXPECT_EQ(roles.FindSkinInfo(forlan)->Quality, 1);
        EXPECT_EQ(roles.FindSkinInfo(kindling)->Quality, 3);
        roles.ChangeSkin(hero, 1);
        EXPECT_TRUE(roles.FindRoleInRolelist(forlan)->ownSkills[2]);
    });
}

// --- Damage, and heroes of others

TEST_F(Heroes, oneDamagedHeroHarmsNoOther)
{
    inNewRun([] {
        // An empty piece, a word and a repeated id. The roster must still hold hero 5001 exactly
        // once.
        MPlayerPrefs::SetString("own", "5003__x_5001_5001_5002_5098", true);
        // The 9 in third place is held to six stars. Of the skills, "3.9" is read as level 3, and
        // -1 and the unknown id 424242 leave their slots empty.
        preferences().setString("5001", "5001_3_9_10_0_0_0_5001_4;;;-1_0_0_0_0_0:;101_3.9,-1_0,424242_1;9;");
        // Nothing can be read from this, so the hero counts as not owned, and the text is kept
        // under a second key that ends in ".damaged".
        preferences().setString("5002", "not a hero");
        preferences().setString("5098", "5098_3_2_10_0_1_0_5098_4;;;-1_0_0_0_0_0:;;0_0_0;");
        // Skin 5001 is named twice and its first level, 3, holds. The pieces without a number cost
        // the readable ones nothing, but cause the whole text to be kept as damaged too.
        preferences().setString("37", "5001_3;x;5001_9;5002");
        preferences().setString("b2g4r8j9dfwe4", "damaged levels of an older version");
        preferences().setString("38", "5137_7_1_2_3;;5040_x");
    });
    start([](RoleDataManager &roles) {
        const auto hero = roles.FindRoleInRolelist(pim);
        EXPECT_TRUE(hero->isOwn);
        EXPECT_EQ(hero->Quality, 6);
        EXPECT_EQ(hero->ownSkills[0]->Level, 3);
        EXPECT_EQ(hero->ownSkills[1], nullptr);
        EXPECT_EQ(hero->ownSkills[2], nullptr);
        EXPECT_EQ(std::ranges::count(roles.roleList, pim, [](const auto &role) { return baseIdOf(*role); }),
                  1);
        EXPECT_FALSE(roles.IsOwnRole(oona));
        EXPECT_EQ(preferences().getString("5002.damaged"), "not a hero");
        for (const char *key : {"37", "38"})
            EXPECT_TRUE(preferences().has(key + std::string(".damaged"))) << key;
        EXPECT_EQ(SkinDataManager::Instance().getSkinLevel(pim), 3);
        // The list of forms is complete although the text named one readable form; that one keeps
        // its level 7.
        EXPECT_THAT(roles.SkinInfoLsit, SizeIs(6));
        EXPECT_EQ(roles.FindSkinInfo(5137)->Level, 7);
    });
}

TEST_F(Heroes, learntSkillsGiveWayToThoseThatHeHasNow)
{
    start([](RoleDataManager &) {
        constexpr int former = 110;
        RoleSaveData record;
        record.ID = record.useSkinId = pim;
        // Ten entries of a skill that the hero no longer has. Each shown slot must get the skill
        // that belongs there now, while the level 4 that was learnt is carried over.
        record.Skills.assign(10, {former, 4});
        const auto hero = RoleDataManager::CreatRoleFromRoleSave(record);
        for (size_t slot = 0; slot < SkillSlot::shown; ++slot) {
            EXPECT_EQ(hero->ownSkills[slot]->ID, HeroSkills::skillOfSlot(*hero, slot));
            EXPECT_EQ(hero->ownSkills[slot]->Level, 4);
        }
    });
}

TEST_F(Heroes, opponentsBringWhatFits)
{
    start([](RoleDataManager &) {
        RoleSaveData record;
        record.ID = record.useSkinId = pim;
        record.Level = 5;
        record.Quality = 99;
        // Forty entries are more than a hero has places for. The lists must be cut to size, here
        // to 10 skills and 5 cards, instead of being written past their ends.
        record.Skills.assign(40, {1011, 2});
        record.Equipments.assign(40, {});
        record.Runes.assign(40, {});
        record.Cards.assign(40, {});
        record.tiesLevel.assign(40, 1);
        // The piece names three attributes, of which two are kept. The rune in the next line
        // claims level 99 and is held to 9.
        record.Equipments[0] = *GoodsSaveData::Parse("6061_0_11_0_0_0:1_0=2_0=3_0");
        record.Runes[0] = *GoodsSaveData::Parse("1021_0_99_0_0_0:");
        const auto opponent = RoleDataManager::CreatRoleFromRoleSave(record);
        ASSERT_TRUE(opponent);
        EXPECT_EQ(opponent->Quality, 6);
        EXPECT_THAT(opponent->ownSkills, SizeIs(10));
        EXPECT_THAT(opponent->cards, SizeIs(5));
        EXPECT_THAT(opponent->equipments[0]->changeAttributeID, SizeIs(2));
        EXPECT_EQ(opponent->rune[0]->Level, 9);
        // No hero has the id 12. The result is null then, so callers must test it.
        record.ID = record.useSkinId = 12;
        EXPECT_EQ(RoleDataManager::CreatRoleFromRoleSave(record), nullptr);
    });
}

TEST_F(Heroes, aBorrowedHeroLeavesNothingBehind)
{
    start([](RoleDataManager &roles) {
        // During a trial the lent heroes may grow but must leave no trace in the save.
        HubState::isTry = true;
        // One plain hero and one with forms, since these are saved in different places. Both are
        // marked as owned by hand and gain experience, as they would in a fight.
        for (const int id : {pim, forlan}) {
            const auto lent = RoleDataManager::CreateRole(id, 6, 58);
            lent->isOwn = true;
            roles.AddExp(*lent, 100, true);
        }
        roles.RoleActivation(brannoc, 1, 1); // a reward that comes meanwhile
    });
    start([](RoleDataManager &roles) {
        EXPECT_FALSE(roles.IsOwnRole(pim));
        // The lent hero had six stars. Finding one star here shows that the list of forms was
        // spared as well.
        EXPECT_EQ(roles.FindSkinInfo(forlan)->Quality, 1);
        EXPECT_TRUE(roles.IsOwnRole(brannoc));
    });
}

TEST_F(Heroes, aLoadedHeroShowsTheValuesOfTheSkinThatItWears)
{
    inNewRun([] {
        // The record says that hero 5025 wears skin 5129, so the values have to come from the row
        // of the skin.
        MPlayerPrefs::SetString("own", "5025", true);
        preferences().setString("5025", "5025_1_1_0_0_1_0_5129_1;;;-1_0_0_0_0_0:;;0_0_0;");
    });
    inNewRun([] {
        // Gives the skin's row a health that no other row is likely to reach. This must come
        // before the roster is first asked for in this run, because the values are worked out
        // while the heroes are loaded.
        const_cast<HeroData &>(*RoleDataManager::FindRoleNotClone(5129)).HP = 1e6f;
        EXPECT_GT(RoleDataManager::Instance().FindRoleInRolelist(5025)->HP, 5e5f);
    });
}
