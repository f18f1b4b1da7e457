/*
 * Lists the advance volumes that fit a hero and previews the stars the chosen one would bring.
 * ChooseVolume does all the drawing, both on opening and on each click, and stores the choice
 * where the confirming window reads it. BtnChoice then adds the hero and his present stars and
 * opens that window; no volume is used here.
 */
#include "ui/gear/use_advanced_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/items.h"
#include "inventory/gear/materials.h"
#include "inventory/heroes/hero_steps.h"
#include "inventory/item_data_manager.h"
#include "ui/heroes/hero_args.h"
#include "ui/heroes/hero_views.h"
#include "ui/kit/kit.h"

WINDOW(UseAdvancedManager, UseAdvanced_Window)

static ItemDataManager::Items volumesFor(const std::shared_ptr<HeroData> &hero)
{
    // No hero and no fitting volume both come out as an empty list, so callers need no test of
    // their own.
    const auto fitting = hero ? ItemDataManager::Instance().ScreenPropByQuality(hero->Quality) : std::nullopt;
    return fitting.value_or(ItemDataManager::Items());
}

// Some lift a hero of any stars, the others by one.
static std::string useOf(const ItemData &volume, const HeroData &hero)
{
    const int stars = HeroSteps::starsByVolume(hero, volume.ItemID);
    // With a hero of 3 stars, a volume that needs exactly 3 names both the 3 and the result; any
    // other names the result alone.
    return volume.NeedQuality == hero.Quality ? text("volume_from", hero.Quality, stars)
                                              : text("volume_from_any", stars);
}

void UseAdvancedManager::_OnEnable()
{
    if (UseAdvancedRole)
        showFigure(*hero, *UseAdvancedRole);
    // The index -1 matches no volume, which also clears a choice left from an earlier visit.
    ChooseVolume(-1);
}

void UseAdvancedManager::ChooseVolume(int index)
{
    const auto volumes = volumesFor(UseAdvancedRole);
    const auto chosen = pieceAt(volumes, index);
    MakeSureUseAdvancedArgs::UsedAdvanced = chosen;
    if (AdvancedItemUIList->count() < int(volumes.size()))
        BaseDebug("创建格子在更新");
    AdvancedItemUIList->fill<ItemCell>(volumes, [&](ItemCell &cell, const ItemDataManager::Item &volume) {
        cell.show(volume->ItemID, volume->Amount);
        // The hero is used untested because without one the list is empty and this never runs.
        cell.caption->set(useOf(*volume, *UseAdvancedRole));
        cell.setChosen(volume == chosen);
    });
    chosen ? ShowAdvancedIcon->show(chosen->ItemID) : ShowAdvancedIcon->showEmpty();
    ShowAdvancedName->setVisible(chosen != nullptr);
    ShowAdvancedName->set(chosen ? chosen->LItemName() : "");
    ShowAdvancedDes->set(chosen ? chosen->LDescribe() : text("kqe_242"));
    growth->setActive(chosen != nullptr);
    if (chosen) {
        starsNow->show(UseAdvancedRole->Quality);
        starsNext->show(HeroSteps::starsByVolume(*UseAdvancedRole, chosen->ItemID));
    }
    // BtnChoice relies on this: a choice exists only when there is a hero.
    ChioceAdvanced->setInteractable(chosen != nullptr);
}

void UseAdvancedManager::BtnChoice()
{
    // Tells the confirming window to close this one and the advance window once the volume is
    // used.
    MakeSureUseAdvancedArgs::IsFromTeamPanle = true;
    MakeSureUseAdvancedArgs::MakeSureUseAdvancedRole = UseAdvancedRole;
    CompleteAdvanceArgs::UnComleteAdvanceRoleQuality = UseAdvancedRole->Quality;
    ShowPanel(PanelName::MakeSureUseAdvanced_Window);
}
