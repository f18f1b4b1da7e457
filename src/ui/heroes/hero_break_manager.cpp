/*
 * Lets the player pay for one try after another to fill the bar that leads to the next level. A
 * press of BtnOfBreak goes through HeroSteps::breakOnce, and refresh() then draws level, bar,
 * values and price anew from the hero. isCanClick spaces the tries a second apart. The window also
 * redraws when items are added while it is shown.
 */
#include "data/tables/rows/heroes.h"
#include "framework/core/state.h"
#include "framework/widgets/audio_manager.h"
#include "inventory/grants/grants.h"
#include "inventory/heroes/growth.h"
#include "inventory/heroes/hero_steps.h"
#include "inventory/heroes/roster.h"
#include "inventory/pay.h"
#include "ui/heroes/hero_args.h"
#include "ui/heroes/hero_views.h"
#include "ui/kit/kit.h"
#include "windows/base_panel.h"

// From level 60 on a hero breaks through to each level, in several tries of uncertain worth. Opened by the
// hero window.
class HeroBreakManager final : public BasePanel<HeroBreakManager>, public HeroBreakArgs {
public:
    Ref<ModelStand> modelParent;
    Ref<FactLine> level;
    Ref<ProgressBar> expValue;
    Ref<StatList> values;
    Ref<CellList> needItem;
    Ref<Text> breakImage; // what the last try gave
    Ref<Object> effect_onGoodsDisappear, effect_onUpgrade, Break;
    FIELDS(modelParent, level, expValue, values, needItem, breakImage, effect_onGoodsDisappear,
           effect_onUpgrade, Break)

    void _OnEnable() override;

    void BtnOfBreak();
    void BtnOfAddTest();
    void BtnTestBreak();
    void BtnOfTest() { toast("kqe_289"); }
    OPERATIONS(BtnOfBreak, BtnOfAddTest, BtnTestBreak, BtnOfTest)

private:
    void refresh();
    void hideEffects();
    void WaitTime() { isCanClick = true; }

    bool isCanClick = true;
};
WINDOW(HeroBreakManager, HeroBreakPanel)

void HeroBreakManager::_OnEnable()
{
    if (role)
        role = HeroRoster::Instance().FindRoleInRolelist(*role); // in the skin of today
    WaitTime();                                                  // hiding ended the wait
    // Effects of the last try may have been left on when the window was hidden.
    hideEffects();
    refresh();
    whileShown(ItemsManager::onAddItems, [this] { refresh(); });
}

void HeroBreakManager::hideEffects()
{
    breakImage->hide();
    effect_onGoodsDisappear->setActive(false);
    effect_onUpgrade->setActive(false);
}

void HeroBreakManager::refresh()
{
    if (!role)
        return;
    const bool goesOn = HeroSteps::canBreak(*role);
    // At level 60 with a break open this is 61. With none open it stays 60, and the change of
    // values below compares the level with itself.
    const int next = role->Level + goesOn;
    showFigure(*modelParent, *role);
    level->set(role->Level, goesOn ? toText(next) : "");
    if (goesOn)
        expValue->show(role->breakExp, HeroGrowth::GetBreakNeedExp(role->Level));
    else
        expValue->showPart(0, text("kqe_35"));
    values->showChange(HeroSteps::valuesAt(*role, role->Level, role->Quality),
                       HeroSteps::valuesAt(*role, next, role->Quality));
    // With nothing left to break the price is empty, and the button is not ready whatever the
    // player owns.
    const HeroSteps::Price price = goesOn ? HeroSteps::breakPrice(*role) : HeroSteps::Price();
    showNeeds(*needItem, price);
    setReady(*Break, goesOn && canPay(price));
}

void HeroBreakManager::BtnOfBreak()
{
    if (!role || !HeroSteps::canBreak(*role))
        return toast("kqe_289");
    // Comes after the check above, so a refused press does not begin the wait. From here on the
    // press counts, even if breakOnce gives no result.
    if (!std::exchange(isCanClick, false))
        return;
    DelayAction(1, [this] { WaitTime(); });
    hideEffects();
    const auto result = HeroSteps::breakOnce(*role);
    if (!result)
        return;

    refresh();
    breakImage->set("+" + toText(result->exp));
    breakImage->show();
    effect_onGoodsDisappear->setActive(true);
    // Set either way: the goods vanish at each successful call, while the upgrade effect shows
    // just on a breakthrough.
    effect_onUpgrade->setActive(result->isThrough);
    AudioManager::Instance().PlayButton(result->isThrough ? "win" : "growth");
    if (result->isThrough)
        cheer(*modelParent);
}

void HeroBreakManager::BtnOfAddTest()
{
    // Gives the goods for exactly one try, and just where test buttons are allowed.
    if (HubState::AllowTestButton && role)
        for (const auto &[item, count] : HeroSteps::breakPrice(*role))
            Grants::AddAllData(item, count);
}

void HeroBreakManager::BtnTestBreak()
{
    if (!HubState::AllowTestButton || !role)
        return;
    HeroGrowth::TestBreak(*role);
    refresh();
}
