/*
 * Gives a new player the first hero, or all the candidates by way of a charge. choose() has to
 * activate the row before it looks the hero up: the head icon, the hero at place 0 of the line-up
 * and the returned pointer all come from the roster's record, not from the table's row.
 */
#include "shell/first_hero.h"
#include "data/save/profile.h"
#include "data/save/tutorial_record.h"
#include "data/tables/rows/heroes.h"
#include "economy/purchases/charge_goods.h"
#include "inventory/heroes/line_up.h"
#include "inventory/heroes/power_news.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"

std::shared_ptr<HeroData> FirstHero::choose(int heroId)
{
    HeroRoster &roster = HeroRoster::Instance();
    const auto record = HeroRows::FindRole(heroId);
    record->Quality = 1;
    roster.RoleActivation(*record, true);

    const auto hero = roster.FindRoleInRolelist(heroId);
    PlayerDataManager::Instance().SaveHeadImage(hero->RoleIcon);
    TutorialRecord::SetTutorial("FirstCG", 2);
    LineUp::ChangeToPlayList(0, hero);
    PowerNews::CalculateTotalPower(); // no rise: the hero of the guided fight was never the player's
    return hero;
}

void FirstHero::takeCompany()
{
    ChargeGoods::Tally tally;
    ChargeGoods::give(companyCharge, tally);
}
