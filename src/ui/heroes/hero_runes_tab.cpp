#include "data/tables/rows/heroes.h"
#include "inventory/gear/rune_data_manager.h"
#include "inventory/heroes/growth.h"
#include "inventory/window_pages.h"
#include "ui/heroes/hero_views.h"
#include "ui/heroes/heros_panel_manager.h"
#include "ui/kit/kit.h"

// The hero's rune holes, and what the runes in them add. Each hole leads to the rune window.
class HeroRunesTab final : public HeroTab {
public:
    Ref<CellList> Bless;
    Ref<StatList> runeBonus;
    FIELDS(Bless, runeBonus)

    void refresh() override { UpdateBlessBox(); }
    void UpdateBlessBox();
    void PressSlot(int slot);
    OPERATIONS(PressSlot)
};
COMPONENT(HeroRunesTab)

static void showHole(ItemCell &cell, const std::shared_ptr<RunesData> &rune, int opensAt, bool isNext)
{
    cell.icon->setColor(rune ? Color{} : isNext ? Theme::Gold : Color{}.withAlpha(0.25f));
    if (rune) {
        cell.frame_->setAlpha(1);
        return cell.show(*rune);
    }
    const bool isLocked = HerosPanelArgs::role->Level < opensAt;
    cell.frame_->setAlpha(isLocked ? 0.4f : 1);
    cell.showEmpty(isLocked ? Sprite() : "mark-plus");
    cell.setChosen(isNext && !isLocked);
    cell.setLocked(isLocked);
    cell.setTag(isLocked ? text("kit_level", opensAt) : "");
}

// The rune window opens with the one that was pressed.
void HeroRunesTab::PressSlot(int slot)
{
    BlessPage::pressedSlot = slot;
    window().BtnOfEquipBless();
}

void HeroRunesTab::UpdateBlessBox()
{
    Bless->fill<ItemCell>(RuneDataManager::getRoleRuneList(hero()),
                          [isNext = true](ItemCell &cell, const auto &rune, int hole) mutable {
                              showHole(cell, rune, HeroGrowth::runeHoleLevels[hole], isNext && !rune);
                              isNext = isNext && rune;
                          });
    runeBonus->show(RuneDataManager::getRuneAttribute(hero()));
    // Without any, the best of the bag shows what waits there.
    const auto &bag = RuneDataManager::Instance().runeList;
    const auto best = std::ranges::max_element(bag, {}, [](const auto &rune) { return rune->Quality; });
    if (best != bag.end())
        runeBonus->lines().hint->find("Vignette/Figure")->get<Image>()->setSprite((*best)->Icon);
}
