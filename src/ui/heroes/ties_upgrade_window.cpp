/*
 * Draws the present and the next level of one tie beside its price, and buys that level. The role,
 * the part and the action are not declared here but inherited, and without a role nothing is drawn
 * or bought. refresh() reads everything from the role anew, so it runs on opening, when items are
 * added and after a purchase.
 */
#include "data/tables/rows/heroes.h"
#include "framework/notice/notices.h"
#include "inventory/heroes/hero_steps.h"
#include "inventory/heroes/ties_data_manager.h"
#include "inventory/pay.h"
#include "ui/heroes/hero_args.h"
#include "ui/heroes/hero_views.h"
#include "ui/kit/kit.h"
#include "windows/base_panel.h"

// Sells the next level of a tie. Opened by the ties tab of the hero window.
class TiesUpgrade_Window final : public BasePanel<TiesUpgrade_Window>, public TiesUpgradeArgs {
public:
    Ref<ModelStand> partner, figure;
    Ref<FactLine> level;
    Ref<StatLine> bonus1, bonus2;
    Ref<CellList> materials;
    Ref<Object> upgradeBtn;
    FIELDS(partner, figure, level, bonus1, bonus2, materials, upgradeBtn)

    void _OnEnable() override;
    void BtnOfUpgrade();
    OPERATIONS(BtnOfUpgrade)

private:
    void refresh();
};
WINDOW(TiesUpgrade_Window, TiesUpgrade_Window)

void TiesUpgrade_Window::_OnEnable()
{
    refresh();
    whileShown(ItemsManager::onAddItems, [this] { refresh(); });
}

void TiesUpgrade_Window::refresh()
{
    if (!role)
        return;
    // At the highest level after equals now, which later hides the button and leaves out the next
    // value. If the highest were 5, level 4 would give 5, and 5 would give 5 again.
    const int now = role->tiesLevel[size_t(part)], after = std::min(now + 1, HeroSteps::highestTieLevel);
    const auto bonus = TiesDataManager::GetTiesPlues(*role)[size_t(part)];
    const auto next = TiesDataManager::GetTiesPluesByLevel(part, after);
    // The pointer to a member lets one lambda draw both percentages, each from the present and the
    // next level.
    const auto showBonus = [&](StatLine &line, const char *attribute, int TiesPlues::*percent) {
        line.show(attribute, toText(*bonus.*percent) + "%");
        const std::string then = toText(*next.*percent) + "%";
        after > now ? line.setNext(then, true) : line.setBonus(then);
    };
    showFigure(*partner, *HeroSteps::partnerOf(*role, part));
    showFigure(*figure, *role);
    level->set(now, after);
    showBonus(*bonus1, tieStats[part][0], &TiesPlues::Plues1);
    showBonus(*bonus2, tieStats[part][1], &TiesPlues::Plues2);
    const HeroSteps::Price price = HeroSteps::tiePrice(*role, part);
    showNeeds(*materials, price);
    setReady(*upgradeBtn, canPay(price));
    upgradeBtn->setActive(after > now);
}

void TiesUpgrade_Window::BtnOfUpgrade()
{
    if (!role || !action)
        return;
    // Checked before paying, so that a press at the highest level costs nothing.
    if (role->tiesLevel[size_t(part)] >= HeroSteps::highestTieLevel)
        return toast("kqe_226");
    // A refused payment ends it here: action() runs only for a level that is paid for, and before
    // the redraw.
    if (!HeroSteps::payForTieLevel(*role, part))
        return;
    action();
    refresh();
}
