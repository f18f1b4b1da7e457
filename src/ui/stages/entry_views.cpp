#include "ui/stages/entry_views.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/vip.h"
#include "economy/vip/vip_tower_sys.h"
#include "engine/tween/tween.h"
#include "engine/ui/gold_button.h"
#include "inventory/heroes/line_up.h"
#include "shell/hub/ui_game_manager.h"
#include "ui/kit/kit.h"
#include "ui/stages/input_hold.h"

std::string leaderSkillOf(const TeamRules::Team &team)
{
    const auto skill = team.at(0) ? DataManager::Skills.find(team[0]->CaptainSkill) : nullptr;
    return skill ? text("entry_leader_skill", skill->LDescribe()) : "";
}

void showVipPerks(Text &now, Text &next)
{
    const int vip = VipTowerSys::VipLevel();
    const VIPInfoXml &perks = *DataManager::vipAddtionInfoXml[size_t(vip)];
    now.set(text("entry_vip", vip, perks.LNow()));
    std::string words;
    for (const char letter : perks.LNext())
        words += letter == '[' ? "<color=#7FFF00>" : letter == ']' ? "</color>" : std::string(1, letter);
    next.set(vip < VipTowerSys::MAX_VIP_LEVEL ? text("entry_vip", vip + 1, words) : "");
}

void showPowers(int recommended, FactLine &ownPower, FactLine &stagePower, GoldButton &lineUp)
{
    const int power = LineUp::GetTotalPower();
    ownPower.set(power);
    ownPower.Value->setColor(power < recommended ? Theme::Bad : Theme::Good);
    stagePower.set(recommended);
    lineUp.means = power < recommended * 4 / 5 ? GoldButton::Best : GoldButton::Short;
}

Routine flyStamina(Object &icon, const Object &to)
{
    const InputHold hold(UIGameManager::Instance().FinalMask);
    icon.get<RectTransform>()->setAnchoredPosition({});
    icon.setActive(true);
    Tween::moveToWorld(icon, to.position(), EnergyMoveSpeed).realTime();
    co_await unscaledSeconds(EnergyMoveSpeed);
    icon.setActive(false);
}
