/*
 * Lets the player choose chips or capsules for a hero and shows the level they would lead to
 * before any are spent. The rows and buttons change only choice, and each change ends in refresh,
 * which redraws the rows, works out the level and restarts the bar. Both windows share ExpPicker:
 * they call begin on opening and feed on confirming, and they close only if feed succeeds.
 */
#include "ui/heroes/exp_windows.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "engine/text/amounts.h"
#include "engine/tween/tween.h"
#include "engine/ui/slider.h"
#include "inventory/goods_look.h"
#include "inventory/heroes/growth.h"
#include "inventory/heroes/hero_steps.h"
#include "shell/hub/displays.h"
#include "ui/heroes/hero_views.h"
#include "ui/heroes/heros_panel_manager.h"
#include "ui/kit/kit.h"

COMPONENT(ExpPicker)
WINDOW(ChoiceleveLUpChipManager, ChoiceleveLUpChip_Window)
WINDOW(CapsuleUpgrade, CapsuleLevel_Window)

class CapsuleUpgradeItem final : public Widget {
public:
    Ref<ItemCell> chip;
    Ref<Text> chipName, addValue, useChipVlaueText;
    Ref<Button> addChip, maxChip, reduceChip, cancelChip;
    Ref<Slider> slider;
    FIELDS(chip, chipName, addValue, useChipVlaueText, addChip, reduceChip, maxChip, cancelChip, slider)

    void Slide(int count) { object().getAbove<ExpPicker>()->pick(row, count); }
    // The slider reports the total wanted for its row, which pick turns into a difference.
    OPERATIONS(Slide)

    void show(int index, const ExpChoice::Kind &kind, int most, bool isChip, bool isAdvised)
    {
        row = index;
        // What larger ones have made wholly needless stays chosen, and the slider with it.
        if (most > 0 || kind.chosen == 0)
            slider->setRange(0, float(most));
        // Set silently, so that redrawing a row is not taken for a slide and sent back to pick.
        slider->setSilently(float(kind.chosen));
        // Shows what would remain: of 10 owned with 3 chosen, the cell shows 7.
        chip->show(kind.item, kind.owned - kind.chosen);
        chipName->set(GoodsLook::of(kind.item).name);
        addValue->set(text(isChip ? "kqe_63" : "kqe_37") + ": " + amountText(kind.value));
        useChipVlaueText->set((isChip ? "X" : "x") + toText(kind.chosen));
        useChipVlaueText->setColor(kind.chosen > 0 ? Theme::Good : Theme::DimText);
        // Chips hide a count of zero, while capsules keep showing "x0".
        useChipVlaueText->setVisible(!isChip || kind.chosen > 0);
        addChip->setInteractable(kind.chosen < kind.owned);
        setMeans(addChip->object(), isAdvised ? GoldButton::Best : GoldButton::Enough);
        reduceChip->setInteractable(kind.chosen > 0);
        maxChip->setInteractable(kind.chosen < kind.owned);
        cancelChip->setVisible(kind.chosen > 0);
    }

private:
    int row = 0;
};
COMPONENT(CapsuleUpgradeItem)

// --- The choice

void ExpPicker::begin(std::shared_ptr<HeroData> hero, ExpChoice::Food offered)
{
    // The bar starts from the hero's present level. This and the model are read before hero is
    // moved into the choice, which leaves the pointer empty.
    shownLevel = hero ? hero->Level : 1;
    food = offered;
    stand->show(hero ? HubDisplays::GetRoleModel(hero->RoleModel) : nullptr);
    choice = ExpChoice(std::move(hero), food);
    refresh();
}

void ExpPicker::refresh()
{
    // The add buttons are highlighted as best until the choice is enough for at least one more
    // level.
    const bool isLevelReached =
        choice.hero() &&
        HeroGrowth::PreGetLevel(*choice.hero(), choice.totalExp()).first > choice.hero()->Level;
    itemList->fill<CapsuleUpgradeItem>(choice.kinds(), [&](CapsuleUpgradeItem &row, const auto &kind, int i) {
        row.show(i, kind, choice.most(i), food == ExpChoice::Food::Chips, !isLevelReached);
    });
    setReady(sure->object(), hasChoice());
    // Without a hero the rows and the button are still brought up to date, but there is no level
    // to preview.
    if (!choice.hero())
        return;
    const HeroData &hero = *choice.hero();
    const auto [level, exp] = HeroGrowth::PreGetLevel(hero, choice.totalExp());
    stars->show(hero.Quality, 6);
    before->set(hero.Level);
    for (Object *each : {&before->object(), rise.get()})
        each->setActive(level > hero.Level);
    maxLevel->setActive(level >= hero.MaxLevel());
    values->showChange(HeroSteps::valuesAt(hero, hero.Level, hero.Quality),
                       HeroSteps::valuesAt(hero, level, hero.Quality));
    // A run still under way is stopped first, or two would change shownLevel at once. As
    // shownLevel stays, the new run goes on from there: stopped at 12 with the choice now leading
    // to 10, it runs down two levels.
    stopRoutines();
    start(runBarTo(level, exp));
}

// Once through the bar for each level, up or down.
Routine ExpPicker::runBarTo(int level, int exp)
{
    constexpr float secondsOfRun = 0.05f;
    const int cap = choice.hero()->MaxLevel();
    Image &fill = *expSlider->fill;
    // From 3 to 5 the bar fills twice and the label passes through 3, 4 and 5. When the levels are
    // equal, only the last part below is shown.
    for (;; shownLevel += level > shownLevel ? 1 : -1) {
        showLevel->set(toText(shownLevel) + "/" + toText(cap));
        if (shownLevel == level)
            break;
        const bool rises = level > shownLevel;
        Tween::kill(fill);
        Tween::fillTo(fill, rises, secondsOfRun);
        co_await seconds(secondsOfRun);
        Tween::kill(fill);
        // Puts the bar at the opposite end for the next level: empty after a rise, full after a
        // fall. The tween is ended before this so that it can't overwrite the value.
        fill.setFillAmount(!rises);
    }
    // At the cap the bar is simply full and no table row is read. Below it, 50 of 200 gives 0.25,
    // shown as "25.00%".
    const float part = level < cap ? float(exp) / float(DataManager::RoleLevelUpExp.at(level)) : 1;
    // Only chips at the cap drop the decimals, giving "100%" where capsules give "100.00%".
    const int decimals = level < cap || food != ExpChoice::Food::Chips ? 2 : 0;
    expSlider->showPart(part, fixedText(part * 100, decimals) + "%");
}

void ExpPicker::pick(int kind, int count)
{
    // choice.add takes a difference, so sliding from 5 to 2 adds -3.
    choice.add(kind, count - choice.kinds().at(size_t(kind)).chosen);
    refresh();
}

void ExpPicker::BtnOfAddChip(int kind)
{
    if (choice.isMaxExp())
        return toast("bqnw_5");
    choice.add(kind, 1);
    refresh();
}

void ExpPicker::BtnOfReduceChip(int kind)
{
    choice.add(kind, -1);
    refresh();
}

void ExpPicker::BtnOfMaxChip(int kind)
{
    if (choice.isMaxExp())
        return toast("bqnw_6");
    choice.addMost(kind);
    refresh();
}

void ExpPicker::BtnOfCancelChip(int kind)
{
    pick(kind, 0);
}

bool ExpPicker::feed()
{
    if (!choice.feed()) {
        toast("hero_choice_gone");
        // The choice no longer holds, so it starts afresh with the same hero. Returning false
        // keeps the window open.
        begin(choice.hero(), food);
        return false;
    }
    // The hero window need not be open behind this one, and it celebrates only while it is shown.
    if (const auto window = HerosPanelManager::Instance(); window && window->isShown())
        window->celebrate();
    return true;
}

// --- The two windows

void ChoiceleveLUpChipManager::ClickUseChip()
{
    if (!picker->hasChoice())
        confirm("kqe_64");
    else if (picker->feed())
        ClickClose();
}

void CapsuleUpgrade::BtnOfSure()
{
    if (!picker->hasChoice())
        toast("bqnw_4");
    else if (picker->feed())
        HidePanelSelf();
}
