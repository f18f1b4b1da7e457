/*
 * Runs the windows of Forlan's mode: calls for capsules, fusing them into forms, the collection
 * and the last form's gift. The call window shows what callOne and callTen return. The fusion
 * window works on the selected form: a success is stored first, then an animation plays, and
 * OnAnimaOver opens the window that presents the result. The rest is read anew at each opening
 * from the inventory, the tables and the saved flags.
 */
#include "ui/legends/forlan_windows.h"
#include "data/clock/periods.h"
#include "data/save/m_player_prefs.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/items.h"
#include "data/tables/rows/skills.h"
#include "economy/purchases/pay_manager.h"
#include "engine/core/draws.h"
#include "engine/ui/gold_button.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "inventory/grants/gains.h"
#include "inventory/grants/grants.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/skills.h"
#include "inventory/heroes/skins.h"
#include "inventory/item_data_manager.h"
#include "inventory/window_pages.h"
#include "shell/hub/services.h"
#include "ui/kit/kit.h"
#include "ui/legends/legend_views.h"
#include "ui/offers/offer_card.h"
#include "ui/shop/shop_args.h"
#include "windows/views.h"

COMPONENT(CapsuleEntry)
WINDOW(ForlanMainPanel, ForlanMainPanel)
WINDOW(ForlanCallManager, ForlanCallPanel)
WINDOW(ForlanFusePanel, ForlanFusePanel)
WINDOW(ForlanCapsuleMapPanel, ForlanCapsuleMapPanel)
WINDOW(ForlanFinalGiftPanel, ForlanFinalGiftPanel)

static bool hasForlan()
{
    return HeroRoster::Instance().IsOwnRole(CapsuleForm::forlan);
}

void ForlanMainPanel::_OnEnable()
{
    whileShown(TimeDataManager::newDay, [this] { refresh(); });
    refresh();
    // The flag is saved before the tutorial is asked for, so this happens at the first opening
    // only.
    if (MPlayerPrefs::GetInt(SAVE_PLAY_TEACH))
        return;
    MPlayerPrefs::SetInt(SAVE_PLAY_TEACH, 1);
    HubServices::tutorialWanted("forlanTeach1");
}

// What is free comes first.
void ForlanMainPanel::refresh()
{
    const bool isFree = ForlanCalls::ReadFreeCall();
    freeCall->setActive(isFree);
    Plot->means = isFree ? GoldButton::Short : GoldButton::Enough;
}

void ForlanMainPanel::leadTo(PanelName window)
{
    MDebug::Log("Forlan: " + std::string(toText(window)));
    ShowPanel(window);
}

// --- Calls

void ForlanCallManager::_OnEnable()
{
    whileShown(TimeDataManager::newDay, [this] { RefreshUI(); });
    SwapIcon();
    RefreshUI();
}

void ForlanCallManager::RefreshUI()
{
    remainNumText->set(text("forlan_calls_left", ReadRemainNum()));
    // The free call takes the place of the price, and the countdown to the next one is hidden
    // meanwhile.
    ReadFreeCall() ? one->showWords(text("rvo_147")) : one->show(gem, 1);
    ten->show(gem, 10);
    purse->showOwned(gem);
    nextFreeText->setVisible(!ReadFreeCall());
    nextFreeText->runUntil(periods::nextDay());
}

// Two of the rarest finds, and two others a little later.
void ForlanCallManager::SwapIcon()
{
    // A copy, from which each shown find is erased, so the second draw cannot pick the same entry
    // again. The limit of min(2, size) keeps a draw from an empty pool away.
    std::vector<int> pool = showPool();
    showcase->fill<ItemCell>(std::min<size_t>(2, pool.size()), [&](ItemCell &cell, int) {
        const auto picked = pool.begin() + Draws::below(0, int(pool.size()));
        cell.show(*picked);
        pool.erase(picked);
    });
    showcase->flyIn();
    // Each swap orders the next one, so the single call at the opening keeps the showcase changing
    // every 5 seconds.
    DelayAction(5, [this] { SwapIcon(); });
}

void ForlanCallManager::BtnOfCallOne()
{
    showWon(callOne([] { StoneShortageArgs::open(gem, 1); }));
}

void ForlanCallManager::BtnOfCallTen()
{
    showWon(callTen([] { StoneShortageArgs::open(gem, 1); }));
}

void ForlanCallManager::TestAdd()
{
    if (HubState::AllowTestButton)
        showWon(CallTenSuccess());
}

void ForlanCallManager::showWon(const std::vector<GoodsInfo> &won)
{
    // An empty list means that nothing was won, as when the stones run short: no window opens, but
    // the numbers are still refreshed.
    if (!won.empty())
        GainedGoods::SetGetWindowUI(won);
    RefreshUI();
}

void ForlanCallManager::BtnOfShowProbability()
{
    RateShowPage::curId = 13;
    ShowPanel(PanelName::RateShow_Window);
}

// --- Fusion

static void showForm(ItemCell &cell, const CapsuleForm &form)
{
    const HeroData &look = *DataManager::Roles.at(form.id);
    // A form that is not owned shows no stars.
    cell.show({look.RoleIcon, look.LBackIcon(), look.Rarity, form.isOwned() ? form.stars() : 0});
}

static void showPrice(CellList &cells, const CapsuleForm &form)
{
    cells.fill<ItemCell>(form.price(), [&](ItemCell &cell, ItemAmount need) {
        // At the top nothing is left to pay, so the materials appear without a needed count.
        form.isAtTop() ? cell.show(need.item) : cell.showNeed(need.item, need.count);
    });
}

void ForlanFusePanel::_OnEnable()
{
    // Capsules may arrive while the window is open, and they can change the prices, the dot and
    // the buttons.
    whileShown(ItemsManager::onAddItems, [this] { RefershUI(); });
    RefershUI();
    // Wanted at each opening until Forlan is owned, but not before the main panel's tutorial has
    // been started.
    if (MPlayerPrefs::GetInt(ForlanMainPanel::SAVE_PLAY_TEACH) == 1 && !hasForlan())
        HubServices::tutorialWanted("FuseTeach");
}

void ForlanFusePanel::RefershUI()
{
    heroId = heroIdArray.at(size_t(selectedIndex));
    // Finds the first form that can be fused or raised now. Negative ids are locked places and are
    // passed over before their state or price is asked for.
    const auto ready = std::ranges::find_if(heroIdArray, [](int id) {
        const CapsuleForm entry{id};
        return id >= 0 && !entry.isAtTop() && canPay(entry.price());
    });
    selectImages->fill<ItemCell>(heroIdArray, [&](ItemCell &cell, int id) {
        if (id < 0)
            return cell.showEmpty("mark-lock");
        showForm(cell, {id});
        cell.setChosen(id == heroId);
        // With the second and the fourth form ready, the second alone gets the dot.
        cell.setDot(ready != heroIdArray.end() && id == *ready); // one is enough to lead there
    });

    const CapsuleForm entry = chosen();
    showOnStand(*stand, entry.id);
    formName->set(DataManager::Roles.at(entry.id)->LBackIcon());
    stars->setVisible(entry.isOwned());
    stars->show(entry.isOwned() ? entry.stars() : 0, CapsuleForm::mostStars);
    showPrice(*materials, entry);
    // At most one of the two buttons is seen: fuse for a form not owned, upgrade for an owned one
    // below the top, and neither at the top.
    fuseButton->setActive(!entry.isOwned());
    upgradeButton->setActive(entry.isOwned() && !entry.isAtTop());
    for (const Ref<Object> &button : {fuseButton, upgradeButton})
        setReady(*button, canPay(entry.price()));
    moreStars->setActive(!entry.isAtTop());
    maxLevelTip->setActive(entry.isAtTop());
}

void ForlanFusePanel::BtnOfSelectHero(int index)
{
    // The negative index is tested first, because at() would throw for it. A negative id is a
    // locked place and cannot be selected.
    if (index < 0 || heroIdArray.at(size_t(index)) < 0)
        return toast("rvo_244");
    // A second press on the same form redraws nothing.
    if (std::exchange(selectedIndex, index) != index)
        RefershUI();
}

void ForlanFusePanel::BtnOfFuse()
{
    const CapsuleForm entry = chosen();
    if (!entry.fuse(isTest))
        return;
    // Forlan himself is presented at once; other forms play the animation first.
    if (entry.isOfForlan())
        presentHero(entry.record(), PanelName::ForlanFusePanel);
    else
        celebrate(true);
}

void ForlanFusePanel::BtnOfUpgrade()
{
    if (chosen().upgrade(isTest))
        celebrate(false);
}

void ForlanFusePanel::celebrate(bool wasFused)
{
    // Kept for OnAnimaOver, which runs later and has no other way to tell a fusion from an
    // upgrade.
    fuse = wasFused;
    const std::vector<ItemAmount> capsules = chosen().price();
    // Needs a price of two items. Their counts do not matter here, so it does no harm that the
    // form has already changed.
    fuseAnima->play(capsules[0].item, capsules[1].item);
}

void ForlanFusePanel::OnAnimaOver()
{
    // Read again from the selection, so it is the form as it stands after the fusion or upgrade.
    const CapsuleForm entry = chosen();
    if (fuse)
        return presentHero(entry.record(), PanelName::ForlanFusePanel);
    CompleteAdvanceArgs::OnShow(entry.hero(), PanelName::ForlanFusePanel, entry.skinIndex());
    ShowPanel(PanelName::CompleteAdvance);
}

void ForlanFusePanel::BtnOfTestAddMaterial()
{
    if (!HubState::AllowTestButton)
        return;
    const CapsuleData &capsule = *DataManager::capsuleInfo.at(DataManager::Roles.at(heroId)->DebrisID);
    // Ten times the first amount of each capsule: where that is 3, this adds 30.
    ItemsManager::Instances().AddItems(capsule.CapsuleId.at(0), 10 * capsule.Capsule1.at(0));
    ItemsManager::Instances().AddItems(capsule.CapsuleId.at(1), 10 * capsule.Capsule2.at(0));
}

// --- The capsules

void ForlanCapsuleMapPanel::_OnEnable()
{
    std::vector<ItemDataManager::Row> capsuleData = ItemDataManager::GetCapsuleList();
    std::ranges::reverse(capsuleData);
    const std::vector<int> &hadCapsuleId = ItemDataManager::Instance().GetHadCapsuleList();

    int known = 0;
    capsuleList->fill<CapsuleEntry>(capsuleData, [&](CapsuleEntry &entry, const auto &capsule) {
        // Goes by the list of capsules once had, so one that is used up stays known and is shown
        // with a count of 0.
        const bool wasOwned = std::ranges::count(hadCapsuleId, capsule->ItemID);
        known += wasOwned;
        if (wasOwned)
            entry.icon->show(capsule->ItemID, ItemsManager::Instances().GetItems(capsule->ItemID));
        else
            entry.icon->show({"question", text("forlan_unknown")});
        entry.caption->set(wasOwned ? capsule->LItemName() : text("forlan_unknown"));
        // Four stars at most, even for a higher quality.
        entry.stars->show(wasOwned ? std::min(capsule->Quality, 4) : 0);
        entry.get<Image>()->setSprite(wasOwned ? SpriteOfQuality(capsule->Quality) : "slot");
    });
    // Must follow the fill, which counts the known capsules as it goes.
    found->show(known, capsuleList->count());
}

// --- The last form

static const GoodsInfo finalGiftsPyrelle(2032, 20000);

void ForlanFinalGiftPanel::RefreshUI()
{
    card->Picture->hide();
    card->Figures->fill<ModelStand>(1, [](ModelStand &stand, int) { showOnStand(stand, finalForm); });
    const HeroData &form = *DataManager::Roles.at(finalForm);
    card->showGoods({{finalForm, 1}, finalGiftsPyrelle});
    // Draws over the first ware that showGoods has just filled, to give the form its own icon and
    // full stars; the other way round it would be lost.
    card->Wares->cell<ItemCell>(0).show(
        {form.RoleIcon, form.LBackIcon(), form.Rarity, CapsuleForm::mostStars});
    card->Price->set(PayManager::priceOf(payItem));
    card->setSold(MPlayerPrefs::GetInt(Forlan_Final_Gift));
    auto known = HeroSkills::getRoleSkills(form);
    // Empty places go first, so that they do not use up any of the three cells. Five skills with
    // one empty place leave four, of which three are shown; with two skills, min keeps the list
    // from growing.
    std::erase(known, nullptr);
    known.resize(std::min<size_t>(known.size(), 3));
    skills->fill<ItemCell>(known, [](ItemCell &cell, const auto &skill) {
        cell.show({skill->Icon, skill->LName(), 1});
    });
}

void ForlanFinalGiftPanel::BtnOfPurchaseGift()
{
    // The last form is a look of Forlan, so without him the purchase does not begin.
    if (!hasForlan())
        return toast("rvo_256");
    const auto show = [this] {
        const CapsuleForm last{finalForm};
        presentHero(HeroSkins::PreviewSkin(*last.hero(), last.skinIndex()), CurrentPanelName);
        GainedGoods::SetGetWindowUI({finalGiftsPyrelle});
    };
    // The grant captures nothing of the window, while show needs it to present the hero and the
    // goods.
    PayManager::DealBuy(payItem, 1, false, answer([] { Grants::AddAllData(payItem); }, show), nullptr);
}
