#include "ui/offers/fragment_choice.h"
#include "data/tables/rows/heroes.h"
#include "economy/offers/month_card_system.h"
#include "framework/core/m_debug.h"
#include "inventory/goods_look.h"
#include "inventory/hero_lists.h"
#include "inventory/heroes/growth.h"
#include "inventory/heroes/hero_steps.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "shell/hub/displays.h"
#include "ui/backpack/backpack_args.h"
#include "ui/kit/kit.h"

WINDOW(GetHeroFragmentManager, GetHeroFragment_Window)
WINDOW(MakeSureGetFragmentManager, MakeSureGetFragment_Window)

namespace {
enum FragmentSource { FromMonthCard, FromUniversalFragment, FromInvitation };
}

void GetHeroFragmentManager::_OnEnable()
{
    const IdList &leftOut =
        type == FromUniversalFragment ? HeroLists::canntSwap : HeroLists::canntUseMonthCardAndHeroSelect;
    roleList = HeroRoster::Instance().roleList;
    std::erase_if(roleList, [&](const auto &hero) { return leftOut.contains(baseIdOf(*hero)); });
    MDebug::Log("创建格子");
    whileShown(ItemsManager::onAddItems, [this] { refresh(); });
    Choose(0);
}

void GetHeroFragmentManager::Choose(int index)
{
    CurrentIndex = index;
    stand->show(HubDisplays::GetRoleModel(roleList.at(size_t(index))->RoleModel));
    refresh();
}

void GetHeroFragmentManager::refresh()
{
    FragmetUIList->fill<ItemCell>(roleList, [this](ItemCell &cell, const auto &hero, int index) {
        cell.show(hero->DebrisID);
        cell.caption->set(hero->LRoleName());
        cell.setChosen(index == CurrentIndex);
    });
    const HeroData &chosen = *roleList.at(size_t(CurrentIndex));
    heroName->set(chosen.LRoleName());
    held->set(ItemsManager::Instances().GetItems(chosen.DebrisID));
}

void GetHeroFragmentManager::ClickSure()
{
    const auto &hero = roleList.at(size_t(CurrentIndex));
    if (type == FromUniversalFragment || type == FromInvitation) {
        SwapDebrisArgs::OnShow(hero, type == FromUniversalFragment ? 200 : 24);
        return ShowPanel(PanelName::SwapDebris_Window);
    }
    MonthCardSystem::FragmentRole = hero;
    ShowPanel(PanelName::MakeSureGetFragment_Window);
}

void MakeSureGetFragmentManager::_OnEnable()
{
    if (!MonthCardSystem::FragmentRole)
        return;
    const int fragment = MonthCardSystem::FragmentRole->DebrisID;
    FragmentIcon->show(fragment, MonthCardSystem::dailyFragments);
    FragmentName->set(GoodsLook::of(fragment).name);
    const HeroData &hero = *MonthCardSystem::FragmentRole;
    const int needed = HeroSteps::fragmentsToAdvance(hero);
    const int owned = HeroGrowth::getNumofDebris(hero);
    this->hero->show(HubDisplays::GetRoleModel(hero.RoleModel));
    const int then = owned + MonthCardSystem::dailyFragments;
    const bool isEnough = owned < needed && then >= needed;
    progress->showPart(isEnough ? 1 : float(owned) / float(std::max(needed, 1)),
                       toText(then) + "/" + toText(needed));
    newStar->setActive(isEnough && hero.isOwn);
    after->showPart(float(then) / float(std::max(needed, 1)), "");
    progress->object().parent()->setActive(needed > 0);
}

// Both close first: the window of gains stops the time that they let run again.
void MakeSureGetFragmentManager::ClickSure()
{
    MDebug::LogError("clicksure");
    HidePanelSelf();
    HidePanel(PanelName::GetHeroFragment_Window);
    MonthCardSystem::GetMonthCard(1);
}
