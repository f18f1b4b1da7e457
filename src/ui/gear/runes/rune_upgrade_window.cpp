/*
 * Feeds runes to another rune to raise its level. The whole selection lives in RuneDataManager:
 * the rune to be raised, the list to choose from and the slots of consumeRuneArray.
 * SelectUpgradeRune() has to prepare it before the window is drawn. Handlers change that state and
 * then call RefreshDescrib(), which redraws the window from it and describes one material, or none
 * if given null.
 */
#include "ui/gear/runes/rune_upgrade_window.h"
#include "data/tables/rows/gear.h"
#include "framework/core/event_center.h"
#include "framework/widgets/audio_manager.h"
#include "framework/widgets/entrance.h"
#include "inventory/gear/materials.h"
#include "inventory/gear/rune_data_manager.h"
#include "inventory/stats.h"
#include "ui/heroes/hero_views.h"
#include "ui/kit/kit.h"
#include "windows/ui_manager_base.h"

WINDOW(RuneUpgradeWindow, BlessUpgradePanel)

static RuneDataManager &feeding()
{
    return RuneDataManager::Instance();
}

// What was prepared when it was opened may be gone: eaten by another rune, say. Then the runes come back.
void RuneUpgradeWindow::_OnEnable()
{
    feeding().SelectUpgradeRune();
    if (!feeding().upgradeRune)
        DelayAction(0.1f, [this] { // once it has come up
            confirm("rune_gone");  // not a toast: what lies under the finger has changed
            UIManagerBase::Instances->DeletePanel(CurrentPanelName);
            ShowPanel(PanelName::BlessPanel);
        });
    RefreshDescrib(nullptr);
}

void RuneUpgradeWindow::RefreshDescrib(const Rune &material)
{
    // The three parts are drawn even without a material, since handlers pass null after changing
    // the slots.
    FillUpgradeRune();
    FillBackpack();
    RefreshConsumeRuneUI();
    describ->setVisible(material != nullptr);
    if (!material)
        return;
    const auto [name, value] = RuneDataManager::getRuneAttribute(*material);
    describ->set(
        formatted("{0}: {1}\n{2}: {3}", {material->LName(), material->LDescribe(), name, int(value)}));
}

void RuneUpgradeWindow::FillUpgradeRune()
{
    const Rune &rune = feeding().upgradeRune;
    stage->setActive(rune != nullptr);
    if (!rune)
        return;
    upgradeRuneUI->show(*rune);
    runeName->set(rune->LName());
    udescrib->set(rune->LDescribe());
    // The preview is held apart from the real rune: level 3 with a preview of 5 shows both
    // numbers, while an equal level leaves the second blank.
    const RunesData fed = feeding().previewUpgrade();
    runeLevel->set(rune->Level, fed.Level > rune->Level ? toText(fed.Level) : "");
    uattribute->showChange(statsOf(*rune), statsOf(fed));
    // At MaxLevel there is no next level to count towards, so the bar is simply full.
    if (fed.Level < fed.MaxLevel)
        experience->show(fed.TotalExp, RuneDataManager::expOfNextLevel(fed));
    else
        experience->showPart(1, text("kqe_35"));
}

void RuneUpgradeWindow::FillBackpack()
{
    runeListUI->fill<ItemCell>(feeding().cloneRuneList, [](ItemCell &cell, const Rune &rune) {
        cell.show(rune);
        cell.setTicked(feeding().CurrentRuneSelected(rune));
    });
}

void RuneUpgradeWindow::RefreshConsumeRuneUI()
{
    const auto &slots = feeding().consumeRuneArray;
    consumeRuneArrayUI->fill<ItemCell>(5, [&](ItemCell &cell, size_t slot) { cell.show(slots[slot]); });
    showFilled(*picked, slots);
    setReady(*Feed, !slots.empty());
    setReady(*oneKeySelectButton, !feeding().cloneRuneList.empty());
    // These two take turns: one fills empty slots, the other clears filled ones.
    oneKeySelectButton->setActive(slots.empty());
    cancelButton->setActive(!slots.empty());
}

void RuneUpgradeWindow::BtnOfClickBackpack(int pos)
{
    if (const Rune rune = pieceAt(feeding().cloneRuneList, pos)) {
        // Selected before the redraw, so that ticks, slots and preview already reflect it.
        feeding().SelectConsumeRune(rune);
        RefreshDescrib(rune);
    }
}

void RuneUpgradeWindow::BtnOfShowDescrib(int pos)
{
    // An empty slot gives null, which hides the description.
    RefreshDescrib(pieceAt(feeding().consumeRuneArray, pos));
}

void RuneUpgradeWindow::BtnOfOnkeySelect()
{
    if (feeding().cloneRuneList.empty())
        return toast("rune_feed_empty");
    feeding().OnKeySelectRune() ? RefreshDescrib(nullptr) : toast("kqe_138");
}

void RuneUpgradeWindow::BtnOfCancelUpgrade()
{
    feeding().CancelUpgrade();
    RefreshDescrib(nullptr);
}

void RuneUpgradeWindow::BtnOfSureUpgrade()
{
    if (feeding().consumeRuneArray.empty())
        return toast("kqe_137");
    if (feeding().SureUpgrade(role.get())) {
        AnimatedEntrance::play(upgradeRuneUI->object(), 1.6f);
        AudioManager::Instance().PlayButton("star");
    } else {
        toast("kqe_138");
    }
    // Feeding has changed the runes, so the selection is prepared anew before the redraw, and
    // after a refusal as well.
    feeding().SelectUpgradeRune();
    EventCenter::Broadcast("SourceDiamonds");
    RefreshDescrib(nullptr);
}
