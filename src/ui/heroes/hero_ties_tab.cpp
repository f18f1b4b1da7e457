/*
 * Shows the hero's ties with partner, bonus, condition and price, and carries out their next
 * steps. Opening a tie happens here at once, if the partner is ready; raising one goes through the
 * upgrade window, which calls back when it is to be done. Both ways end in raised(), which
 * refreshes the window and announces the new power.
 */
#include "data/tables/rows/heroes.h"
#include "engine/text/delimited.h"
#include "framework/notice/tips_window.h"
#include "inventory/heroes/hero_steps.h"
#include "inventory/heroes/power_news.h"
#include "inventory/heroes/rows.h"
#include "inventory/heroes/ties_data_manager.h"
#include "ui/heroes/hero_views.h"
#include "ui/heroes/heros_panel_manager.h"
#include "ui/kit/kit.h"

class TiesRoleUI final : public Widget {
public:
    Ref<ItemCell> headIcon;
    Ref<Text> tiesName, tiesLevel, condition;
    Ref<StatLine> attribute1, attribute2;
    Ref<CellList> consumeNum;
    Ref<Object> met, nextStep, canUnLock, locked, btnOpenTies;
    FIELDS(headIcon, tiesName, tiesLevel, attribute1, attribute2, condition, consumeNum, met, nextStep,
           canUnLock, locked, btnOpenTies)

    void show(const HeroData &hero, int tie, const std::string &name, bool isChosen) const
    {
        // `open` is the number of open ties and thereby also the index of the next one, since they
        // open in order. With 1 open, tie 0 can be raised, tie 1 can be opened and tie 2 shows its
        // lock.
        const int open = HeroSteps::openTies(hero), level = hero.tiesLevel[size_t(tie)];
        const bool isReady = HeroSteps::isPartnerReady(hero, tie);
        const auto bonus = TiesDataManager::GetTiesPlues(hero)[size_t(tie)];
        headIcon->show(HeroSteps::partnerOf(hero, tie));
        headIcon->setGrey(!isReady);
        tiesName->set(name);
        tiesLevel->set(level > 0 ? text("kit_level", level) : "");
        attribute1->show(tieStats[tie][0], "+" + toText(bonus->Plues1) + "%");
        attribute2->show(tieStats[tie][1], "+" + toText(bonus->Plues2) + "%");
        condition->set(tieCondition(hero, tie));
        condition->setColor(isReady ? Theme::Good : Theme::qualityColor(Theme::Quality::Orange));
        met->setActive(isReady);
        nextStep->setActive(isChosen);

        // At the highest level there is no next step, so both the price and the button for raising
        // go.
        const bool isRising = level < HeroSteps::highestTieLevel;
        consumeNum->setVisible(isRising);
        consumeNum->fill<Cost>(HeroSteps::tiePrice(hero, tie),
                               [](Cost &cost, ItemAmount need) { cost.show(need.item, need.count); });
        canUnLock->setActive(isChosen && tie == open);
        // Grey is only a look: the button can still be pressed, and BtnOfOpenLock then tells what
        // is lacking.
        canUnLock->get<Image>()->setMaterial(isReady ? "" : "grey");
        locked->setActive(tie > open);
        btnOpenTies->setActive(isChosen && tie < open && isRising);
    }
};
COMPONENT(TiesRoleUI)

// The hero's three ties, and what they add in all. The chosen one has the button of its next step.
class TiesUI final : public HeroTab {
public:
    Ref<CellList> roleUI;
    Ref<StatList> totals;
    Ref<ProgressBar> lightBox;
    FIELDS(roleUI, totals, lightBox)

    void select() override { InitTiesData(); }
    void InitTiesData() // begins with the lowest tie
    {
        const auto &levels = hero().tiesLevel;
        // Of equal levels the first wins: 2, 1, 1 begins with tie 1, and 0, 0, 0 with tie 0.
        chosen = int(std::ranges::min_element(levels) - std::begin(levels));
    }
    void refresh() override { UpdateTiesUI(); }
    void UpdateTiesUI();
    void ChooseTie(int part)
    {
        chosen = part;
        refresh();
    }

    void BtnOfOpenLock(int part);
    void BtnOfUpgradeLock(int part);
    OPERATIONS(ChooseTie, BtnOfOpenLock, BtnOfUpgradeLock)

private:
    // Static, so the callback of the upgrade window needs no pointer to this tab.
    static void raised()
    {
        window().celebrate();
        PowerNews::ShowPower(&hero());
    }

    int chosen = 0;
};
COMPONENT(TiesUI)

void TiesUI::UpdateTiesUI()
{
    const auto info = TiesDataManager::GetTiesInfo(baseIdOf(hero()));
    auto names = split(info ? info->LTiesName() : "", ",");
    // A hero with ties gets exactly as many rows as tieStats has, which keeps its index in range:
    // missing names become empty, spare ones are cut. A hero without them gets no rows, whatever
    // split makes of the empty text.
    names.resize(info ? std::size(tieStats) : 0);
    roleUI->fill<TiesRoleUI>(names, [this](TiesRoleUI &row, const std::string &name, int tie) {
        row.show(hero(), tie, name, tie == chosen);
    });
    // Counts the rows, so it must come after the fill.
    lightBox->show(HeroSteps::openTies(hero()), roleUI->count());
    totals->show(TiesDataManager::GetFightAttribute(hero()));
}

void TiesUI::BtnOfOpenLock(int part)
{
    // Only a tie that was really opened is celebrated; if openTie refuses, nothing more happens
    // here.
    if (!HeroSteps::isPartnerReady(hero(), part))
        TipsWindow::Instance().CreatTips(tieCondition(hero(), part));
    else if (HeroSteps::openTie(hero(), part))
        raised();
}

void TiesUI::BtnOfUpgradeLock(int part)
{
    TiesUpgradeArgs::OnShow(HerosPanelArgs::role, part, [part] {
        // Takes the hero from the arguments that the window was opened with, so the raise goes to
        // that one and not to whichever the panel shows by then.
        TiesDataManager::UpgradeHeroTies(*TiesUpgradeArgs::role, part);
        raised();
    });
    window().ShowPanel(PanelName::TiesUpgrade_Window);
}
