#include "data/tables/rows/heroes.h"
#include "inventory/gear/rune_data_manager.h"
#include "inventory/heroes/role_data_manager.h"
#include "ui/heroes/hero_views.h"
#include "ui/heroes/heros_panel_manager.h"
#include "ui/kit/kit.h"

// The hero's rune holes, and what the runes in them add. Each hole leads to the rune window.
class HeroRunesTab final : public HeroTab {
public:
    Ref<CellList> Bless, runeBonus;
    FIELDS(Bless, runeBonus)

    void refresh() override { UpdateBlessBox(); }
    void UpdateBlessBox();
};
COMPONENT(HeroRunesTab)

static void showHole(ItemCell &cell, const std::shared_ptr<RunesData> &rune, int opensAt)
{
    cell.icon->setAlpha(rune ? 1 : 0.3f);
    if (rune)
        return cell.show(*rune);
    const bool isLocked = HerosPanelArgs::role->Level < opensAt;
    cell.showEmpty(isLocked ? Sprite() : "mark-plus");
    cell.setLocked(isLocked);
    cell.setTag(isLocked ? text("kit_level", opensAt) : "");
}

void HeroRunesTab::UpdateBlessBox()
{
    Bless->fill<ItemCell>(RuneDataManager::getRoleRuneList(hero()),
                          [](ItemCell &cell, const auto &rune, int hole) {
                              showHole(cell, rune, RoleDataManager::runeHoleLevels[hole]);
                          });

    std::vector<ShownStat> stats(std::begin(shownStats), std::end(shownStats));
    stats.push_back({"hero_pierce", &FightAttribute::IgnoreDefense});
    stats.push_back({"hero_critical_damage", &FightAttribute::CritDamage});
    const FightAttribute sum = RuneDataManager::getRuneAttribute(hero());
    runeBonus->fill<FactLine>(stats, [&](FactLine &fact, const ShownStat &stat) {
        fact.show(text(stat.key), fixedText(sum.*stat.value, 0));
    });
}
