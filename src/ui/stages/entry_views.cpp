/*
 * Shared helpers for the windows before a fight: the leader's skill, the VIP perks, the comparison
 * of powers, the backdrop of a foe and the flight of the stamina icon. They keep no state of their
 * own; the caller hands in the team and the widgets to fill.
 */
#include "ui/stages/entry_views.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/vip.h"
#include "economy/vip/vip_tower_sys.h"
#include "engine/tween/tween.h"
#include "engine/ui/ambience.h"
#include "inventory/heroes/line_up.h"
#include "shell/hub/ui_game_manager.h"
#include "ui/kit/kit.h"
#include "ui/stages/input_hold.h"

static auto captainSkillOf(const TeamRules::Team &team)
{
    // Place 0 holds the leader. It may be empty, which gives no skill, but the team itself must
    // have at least one place.
    return team.at(0) ? DataManager::Skills.find(team[0]->CaptainSkill) : nullptr;
}

void showLeaderSkill(ItemCell &cell, const TeamRules::Team &team)
{
    const auto skill = captainSkillOf(team);
    cell.setVisible(bool(skill));
    if (skill)
        cell.show({skill->Icon, skill->LDescribe(), 1});
}

std::string leaderSkillOf(const TeamRules::Team &team)
{
    const auto skill = captainSkillOf(team);
    return skill ? text("entry_leader_skill", skill->LDescribe()) : "";
}

static std::string perksNow(int vip)
{
    const std::string perks = DataManager::vipAddtionInfoXml[size_t(vip)]->LNow();
    return perks.empty() ? "" : text("entry_vip", vip, perks) + '\n';
}

static std::string perksNext(int vip)
{
    std::string words;
    // Square brackets in the table mark what is to be coloured: "[+5]" becomes "+5" between a
    // colour tag and its end.
    for (const char letter : DataManager::vipAddtionInfoXml[size_t(vip)]->LNext())
        words += letter == '[' ? "<color=#2F7D1F>" : letter == ']' ? "</color>" : std::string(1, letter);
    // A level's own row also describes the next level, hence the index vip beside the label vip +
    // 1. At the highest level nothing follows.
    return vip < VipTowerSys::MAX_VIP_LEVEL ? text("entry_vip", vip + 1, words) : "";
}

std::string GetVIPAddtion(int vip)
{
    return perksNow(vip) + perksNext(vip);
}

bool showPowers(const TeamRules::Team &team, int recommended, FactLine &ownPower, FactLine &stagePower)
{
    const int power = LineUp::powerOf(team);
    ownPower.set(power);
    ownPower.Value->setColor(power < recommended ? Theme::Bad : Theme::Good);
    stagePower.set(recommended);
    // Four fifths are enough to pass, in whole numbers: for 1000 recommended, 800 passes and 799
    // does not. From 800 to 999 the number is shown as bad, yet the result is true.
    return power >= recommended * 4 / 5;
}

void moveView(Object &view, int index)
{
    static constexpr const char *places[] = {"wilds", "harbour", "forge", "tower", "arena"};
    // The index wraps around the five places, so foe 5 stands in the wilds again, like foe 0.
    parseField(places[size_t(index) % std::size(places)], view.get<Ambience>()->place);
}

Routine flyStamina(Object &icon, const Object &to)
{
    // Lives as long as the routine does, so input is held for the whole flight.
    const InputHold hold(UIGameManager::Instance().FinalMask);
    icon.get<RectTransform>()->setAnchoredPosition({});
    icon.setActive(true);
    // EnergyMoveSpeed is a duration, half a second. Both the flight and the wait below run on
    // unscaled time, so they end together even when the game's time is slowed or stopped.
    Tween::moveToWorld(icon, to.position(), EnergyMoveSpeed).realTime();
    co_await unscaledSeconds(EnergyMoveSpeed);
    icon.setActive(false);
}
