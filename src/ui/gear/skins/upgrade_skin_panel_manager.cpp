/*
 * Raises a skin level by level for materials and gold, and explains what is lacking when the
 * materials do not suffice. The upgrade window draws the current level against the next one, and
 * pays through SkinLevels::raise. If materials are short it opens the second window, which works
 * out the lacking ones by itself and leads to a source of the first. Both windows share the skin
 * through UpgradeSkinPage::CurrentSkinID.
 */
#include "ui/gear/skins/upgrade_skin_panel_manager.h"
#include "data/tables/rows/heroes.h"
#include "economy/videos/special_ad_data_manager.h"
#include "economy/videos/video_play_manager.h"
#include "engine/text/delimited.h"
#include "framework/core/state.h"
#include "inventory/gear/skin_craft.h"
#include "inventory/goods_look.h"
#include "inventory/grants/gains.h"
#include "inventory/grants/grants.h"
#include "inventory/hero_lists.h"
#include "inventory/heroes/growth.h"
#include "inventory/heroes/rows.h"
#include "inventory/heroes/skin_data_manager.h"
#include "inventory/support_offer.h"
#include "ui/kit/kit.h"

WINDOW(UpgradeSkinPanelManager, UpgradeSkinPanel_Window)
WINDOW(UpgradeSkinFailManager, UpgradeSkinFailPanel_Window)

void UpgradeSkinPanelManager::_OnEnable()
{
    ShowSkinInfo();
    // A promotion that reaches the full level closes the window, since nothing is left to raise;
    // any other redraws it.
    whileShown(promoted, [this] { SkinLevels::isFull(CurrentSkinID) ? OnClose() : ShowSkinInfo(); });
    // New items affect only the costs, so the figure and the values are left alone.
    whileShown(ItemsManager::onAddItems, [this] { ShowNeededMaterials(); });
}

void UpgradeSkinPanelManager::ShowSkinInfo()
{
    const auto skin = HeroRows::FindRoleNotClone(CurrentSkinID);
    // Settled before the early return, so that an id without a table row also hides the video
    // offer.
    ADSkin->setActive(skin && SpecialAdDataManager::ADLevel() > 1 &&
                      HeroLists::IsSpecialADSkin(CurrentSkinID));
    if (!skin)
        return;
    showFigure(*figure, *skin);
    skinName->set(skin->LBackIcon());
    fiveStarRoot->show(SkinDataManager::Instance().getSkinLevel(CurrentSkinID));
    ShowAddAttribute();
    ShowNeededMaterials();
    UpdateEntranceUI();
}

void UpgradeSkinPanelManager::ShowAddAttribute()
{
    const SkinDataManager &skins = SkinDataManager::Instance();
    // Each fact is given as a function of the level, asked for the current and the next one: at
    // level 3 it yields the values for 3 and 4. At the full level a fixed text takes the second
    // place, so no value beyond the last level is asked for.
    const auto show = [level = skins.getSkinLevel(CurrentSkinID)](FactLine &fact, const auto &valueAt) {
        SkinLevels::isFull(CurrentSkinID) ? fact.set(valueAt(level), text("kqe_35"))
                                          : fact.set(valueAt(level), valueAt(level + 1));
    };
    show(*currentLevel, [](int level) { return level; });
    show(*currentfullAttribute, [&](int level) {
        return skinBonusText(skins.getSkinFullAttributeBonusWithLevel(CurrentSkinID, level));
    });
    show(*currentPower,
         [](int level) { return HeroGrowth::CalculatePowerWithSkinLevel(CurrentSkinID, level); });
}

// Kept apart from ShowSkinInfo because it also runs alone whenever items arrive.
void UpgradeSkinPanelManager::ShowNeededMaterials()
{
    const auto needed = SkinLevels::materials(CurrentSkinID);
    showNeeds(*materials, needed);
    upgradeGold->show(Currencies::Gold, SkinLevels::gold(CurrentSkinID));
    // Only what materials lists decides this; a lack of gold is met on the click, by the offer
    // passed to raise.
    upgradeGold->setReady(canPay(needed));
}

void UpgradeSkinPanelManager::UpdateEntranceUI()
{
    const bool isFull = SkinLevels::isFull(CurrentSkinID);
    FullLevelGo->setActive(isFull);
    UpgradeBtn->setActive(!isFull);
    promoteAStar->setActive(!isFull);
    // A barred skin still shows the button, only not ready, and a click on it explains why.
    setReady(*promoteAStar, !HeroLists::CantSkinUpdatesIds.contains(CurrentSkinID));
}

void UpgradeSkinPanelManager::OnClickUpdateBtn()
{
    // Materials are tested first, because the window that opens here can tell which are missing.
    if (!canPay(SkinLevels::materials(CurrentSkinID))) {
        ShowPanel(PanelName::UpgradeSkinFailPanel_Window);
        return toast("kqe_159");
    }
    // False means that the level did not rise, so there is nothing to redraw or cheer.
    if (!SkinLevels::raise(CurrentSkinID, SupportOffer::forCurrency(Currencies::Gold)))
        return;
    ShowSkinInfo();
    cheer(*figure);
    // Whoever opened the window may have left no callback.
    if (onUpgradeAction)
        onUpgradeAction();
}

void UpgradeSkinPanelManager::OnClickPormoteAStar()
{
    if (HeroLists::CantSkinUpdatesIds.contains(CurrentSkinID))
        return toast("vmpr_91");
    // The same callback goes along, so the opener hears of a promotion as it does of an upgrade.
    SkinPromotionPage::OnShow(CurrentSkinID, onUpgradeAction);
    ShowPanel(PanelName::ParticularUpgradeSkin_Window);
}

void UpgradeSkinPanelManager::BtnofAD()
{
    // The reward is worked out at the click and kept in the capture, so it does not depend on
    // which skin is current when the video ends.
    const auto grant = [reward = SkinLevels::rewardOfVideo(CurrentSkinID)] {
        GainedGoods::SetGetWindowUI(reward.item, reward.count, 1);
        Grants::AddAllData(reward.item, reward.count, OUTPUTTYPE::看视频);
    };
    VideoPlayManager::PlayVideo(VideoPosEnum::皮肤升级, grant);
}

void UpgradeSkinPanelManager::AddMaterialsTest()
{
    // Works only with the test buttons allowed, and gives ten times what the next level asks for.
    if (HubState::AllowTestButton)
        for (const auto &[item, count] : SkinLevels::materials(CurrentSkinID))
            ItemsManager::Instances().AddItems(item, 10 * count);
}

void UpgradeSkinPanelManager::AddCoin()
{
    if (HubState::AllowTestButton)
        ItemsManager::Instances().AddItems(Currencies::Gold, 10000);
}

void UpgradeSkinPanelManager::OnPointDownItem(int position)
{
    materials->cell<ItemCell>(position).hold();
}

void UpgradeSkinPanelManager::OnPointUpCloseItem()
{
    ItemCell::letGo();
}

// --- What is lacking

// How far the player is with one of the materials.
class SkinNeed final : public Component {
public:
    Ref<ItemCell> thing;
    Ref<ProgressBar> held;
    FIELDS(thing, held)
};
COMPONENT(SkinNeed)

static std::vector<ItemAmount> lacking()
{
    // Each need is tested alone and dropped if it can be paid. What remains keeps its full amount:
    // with 3 held of 5 needed the entry still says 5, not 2.
    auto needs = SkinLevels::materials(UpgradeSkinPage::CurrentSkinID);
    std::erase_if(needs, [](const ItemAmount &need) { return canPay({need}); });
    return needs;
}

void UpgradeSkinFailManager::_OnEnable()
{
    const auto needs = lacking();
    if (const auto skin = HeroRows::FindRoleNotClone(UpgradeSkinPage::CurrentSkinID))
        showFigure(*figure, *skin);
    std::vector<std::string> words;
    // Here the missing part is told, 5 - 3 = 2, while the bar below shows 3 of 5.
    for (const auto &[item, count] : needs)
        words.push_back(
            text("skin_lacking", count - ItemsManager::Instances().GetItems(item), GoodsLook::of(item).name));
    // A text set beforehand wins over the list of lacks, and the general one serves when nothing
    // is lacking.
    tipsTxt->set(!tips.empty() ? tips : words.empty() ? text("kqe_159") : join(words, "\n"));
    materials->fill<SkinNeed>(needs, [](SkinNeed &need, ItemAmount lack) {
        need.thing->show(lack.item);
        need.held->show(ItemsManager::Instances().GetItems(lack.item), lack.count);
    });
}

void UpgradeSkinFailManager::BtnOfGet()
{
    HidePanelSelf();
    // Worked out again at the click, since the stock may have changed while the window was open.
    // Only the first lack is followed.
    if (const auto needs = lacking(); !needs.empty())
        ItemsManager::Instances().JudgePanel(needs[0].item);
}
