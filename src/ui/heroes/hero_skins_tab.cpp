/*
 * Lists the hero's skins, puts the chosen one on the window's stand and shows the buttons that fit
 * its offer. Both a tab change and a press on a row end in UpdateRoleSkin, which keeps list,
 * figure, buttons and the shared SkinMallPage in step with `chosen`. The buttons act on the skin
 * at that row. After a purchase HerosPanelArgs::changed is raised; the hero window listens to it
 * and refreshes the open tab.
 */
#include "data/tables/rows/heroes.h"
#include "economy/videos/special_ad_data_manager.h"
#include "economy/videos/video_play_manager.h"
#include "framework/widgets/audio_manager.h"
#include "inventory/gear_pages.h"
#include "inventory/heroes/skin_data_manager.h"
#include "inventory/heroes/skin_rules.h"
#include "inventory/heroes/skins.h"
#include "inventory/support_offer.h"
#include "shell/hub/scene_changes.h"
#include "ui/heroes/hero_views.h"
#include "ui/heroes/heros_panel_manager.h"
#include "ui/kit/kit.h"

// A skin that the player lacks adds 0 now; behind that stands what it will add.
static std::string bonusText(const HeroData &skin)
{
    const SkinDataManager &skins = SkinDataManager::Instance();
    if (skin.isOwn)
        return skinBonusText(skins.getSkinFulllAttributeBonus(skin.RoleID));
    const float bonus = skins.getSkinFullAttributeBonusWithLevel(skin.RoleID, 1); // it is bought at level 1
    // The first ">" closes the tag and the second is the arrow that the player sees: a bonus of
    // 0.125 reads "0 > 12.5%", green from the arrow on. Without a bonus at level 1 a bare "0" is
    // left.
    return bonus > 0 ? "0 <color=#33E790>> " + skinBonusText(bonus) + "</color>" : "0";
}

class SkinUI final : public Widget {
public:
    Ref<ItemCell> SkinIcon;
    Ref<Text> SkinName, SkinQuality, strengthenLevel, FulllAttributeBonus;
    Ref<SkinStars> levelInfoRoot;
    Ref<Object> HighLight, UpgradeBtn, StrengthenBtn;
    FIELDS(SkinIcon, SkinName, SkinQuality, strengthenLevel, FulllAttributeBonus, levelInfoRoot, HighLight,
           UpgradeBtn, StrengthenBtn)

    void show(const HeroData &skin) const
    {
        // A skin that isn't owned counts as level 0, so its stars stay dark.
        const int level = skin.isOwn ? SkinDataManager::Instance().getSkinLevel(skin.RoleID) : 0;
        SkinIcon->show({skin.RoleIcon, skin.LBackIcon(), skin.SkinRarity + 1});
        SkinIcon->setLocked(!skin.isOwn);
        SkinName->set(skin.LBackIcon());
        SkinQuality->set(skinRarityText(skin.RoleID));
        // Asks the text that was just set, so it must follow it: a skin without a rarity hides the
        // label.
        SkinQuality->setVisible(!SkinQuality->text().empty());
        levelInfoRoot->show(level);
        strengthenLevel->set(text("kqe_21") + ": " + toText(level));
        FulllAttributeBonus->set(text("kqe_22") + ": " + bonusText(skin));
        // Upgrading ends at the highest level, while strengthening stays offered for as long as
        // the skin is owned.
        UpgradeBtn->setActive(skin.isOwn && level < SkinRules::maxSkinLevel);
        StrengthenBtn->setActive(skin.isOwn);
    }
};
COMPONENT(SkinUI)

// The hero's skins. The chosen one stands on the pedestal, to be bought, worn or raised.
class HeroSkinsTab final : public HeroTab {
public:
    Ref<CellList> SkinUIList;
    Ref<Cost> buySkinButton, buySkinButtonForRanveil;
    Ref<Text> SkinPrice, tip;
    Ref<Object> BtnShowSkill, SkinADShow, equipSkinButton;
    FIELDS(SkinUIList, buySkinButton, buySkinButtonForRanveil, SkinPrice, tip, BtnShowSkill, SkinADShow,
           equipSkinButton)

    void select() override { GetRoleSkin(); }
    void GetRoleSkin() // begins with the one that is worn, or was asked for
    {
        // The window sets the tab while skinToWear still holds the wish and clears it right
        // afterwards, so a later visit to the tab begins with the worn skin again.
        const int shown = HerosPanelArgs::skinToWear ? HerosPanelArgs::skinToWear : hero().RoleID;
        // A negative position falls back to the first row.
        chosen = std::max(0, SkinRules::FindSkinPos(&hero(), shown));
    }
    void refresh() override { UpdateRoleSkin(chosen); }
    void UpdateRoleSkin(int wantShowSkin);

    void ChangeSkin(int row) { UpdateRoleSkin(row); }
    void BtnOfBuySkin();
    void BtnofBuyADSkin();
    void BtnofADItem();
    void BtnOfBuySkinRanveil();
    void BtnOfEquipSkin();
    void BtnOfSkillShow() { SceneChanges::EnterSkillShow(hero(), int(window().CurrentPanelName)); }
    void OnClickOpenUpgradeSkinPanel(int row);
    void onClickOpenStrengthSkinPanel(int row);
    OPERATIONS(ChangeSkin, BtnOfBuySkin, BtnofBuyADSkin, BtnofADItem, BtnOfBuySkinRanveil, BtnOfEquipSkin,
               BtnOfSkillShow, OnClickOpenUpgradeSkinPanel, onClickOpenStrengthSkinPanel)

private:
    // Looked up anew at each call, so a handler that has just changed `chosen` gets the skin of
    // the new row.
    std::shared_ptr<HeroData> skin() const { return HeroSkins::PreviewSkin(hero(), chosen); }
    void UpdateBuySkinButton(const HeroData &skin);
    void bought();

    int chosen = 0;
};
COMPONENT(HeroSkinsTab)

void HeroSkinsTab::UpdateRoleSkin(int wantShowSkin)
{
    chosen = wantShowSkin;
    SkinUIList->fill<SkinUI>(hero().skins, [&](SkinUI &row, int id, int index) {
        row.show(*HeroSkins::FindSkin(id));
        // The hero's RoleID is that of the skin it wears, so exactly that row gets the tag.
        row.SkinIcon->setTag(id == hero().RoleID ? text("hero_worn") : "");
        row.HighLight->setActive(index == chosen);
    });
    BtnShowSkill->setActive(hero().skins.size() != 1);

    // The skin page shares the chosen skin, its row and the mark that it was reached from here.
    // They are written at each update, so they can't lag behind the row.
    const auto shown = SkinMallPage::ShowSkinRole = skin();
    SkinMallPage::CurSkin = chosen;
    SkinMallPage::IsFromHeroPanel = true;
    // On this tab the window leaves the stand alone in SetBaseInfo, so the chosen skin gets there
    // only through this call.
    showFigure(*window().Model, *shown);
    UpdateBuySkinButton(*shown);
}

// A skin has one offer at a time, and each button is compared with it, so at most one way to buy,
// wear or explain is open. The video way is the exception: it stands beside the diamonds.
void HeroSkinsTab::UpdateBuySkinButton(const HeroData &skin)
{
    using enum SkinRules::SkinOffer;
    constexpr int quillan = 5134;
    const auto offer = SkinRules::offerOf(skin, hero());
    equipSkinButton->setActive(offer == Owned);
    tip->setVisible(offer == Worn || offer == NotForSale);
    // Being worn is asked first, so the special text appears only while that skin isn't for sale.
    // For other offers the text is set too, but the tip is hidden.
    tip->set(text(offer == Worn            ? "hero_skin_worn"
                  : skin.RoleID == quillan ? "skin_of_quillan"
                                           : "hero_skin_unsold"));

    // The parent is switched, so what surrounds the price goes with it.
    buySkinButtonForRanveil->object().parent()->setActive(offer == ForFragments);
    if (offer == ForFragments)
        buySkinButtonForRanveil->show(skin.SkinDebris, SkinRules::fragmentsOfSkin);
    buySkinButton->object().parent()->setActive(offer == ForDiamonds);
    buySkinButton->show(Currencies::Diamond, SkinRules::GetSkinMoney(skin));
    SkinADShow->setActive(offer == ForDiamonds && SpecialAdDataManager::ADLevel() > 1);
    // Points owned, then points needed: 3 of 10 reads "3/10".
    SkinPrice->set(formatted("{0}/{1}", {SkinRules::videoPoints(), SkinRules::priceInVideoPoints(skin)}));
}

// It makes nobody stronger before it is worn.
void HeroSkinsTab::bought()
{
    // The notice refreshes the window first, so the new offer is already drawn when the figure
    // cheers. It doesn't go through celebrate(), which would mark the hero as grown.
    HerosPanelArgs::changed();
    cheer(*window().Model);
    AudioManager::Instance().PlayButton("treasure");
}

void HeroSkinsTab::BtnOfBuySkin()
{
    if (SkinRules::buyForDiamonds(*skin(), SupportOffer::forCurrency(Currencies::Diamond)))
        bought();
}

void HeroSkinsTab::BtnofBuyADSkin()
{
    // The branches are picked for their effect alone; too few points end in a message.
    SkinRules::buyForVideoPoints(*skin()) ? bought() : toast("vmpr_148");
}

void HeroSkinsTab::BtnofADItem()
{
    // One callback earns the point, the other raises the notice that redraws the counter in
    // SkinPrice.
    VideoPlayManager::PlayVideo(VideoPosEnum::皮肤积分, window().answer(SkinRules::earnVideoPoint,
                                                                        [] { HerosPanelArgs::changed(); }));
}

void HeroSkinsTab::BtnOfBuySkinRanveil()
{
    if (SkinRules::buyForFragments(*skin()))
        bought();
}

void HeroSkinsTab::BtnOfEquipSkin()
{
    // Wearing a skin gives the hero another record. It has to be in place before celebrate(),
    // whose refresh draws from `role`.
    HerosPanelArgs::role = SkinRules::wearSkin(*skin());
    window().celebrate();
}

void HeroSkinsTab::OnClickOpenUpgradeSkinPanel(int row)
{
    // The button may belong to a row that isn't chosen. Choosing it first makes skin() below mean
    // the skin that was pressed.
    ChangeSkin(row);
    UpgradeSkinPage::OnShow(skin()->RoleID, [] { HerosPanelArgs::changed(); });
    window().ShowPanel(PanelName::UpgradeSkinPanel_Window);
}

void HeroSkinsTab::onClickOpenStrengthSkinPanel(int row)
{
    ChangeSkin(row);
    // No callback is needed here: the hero window listens to StrengthenSkinPage::closed and
    // refreshes.
    StrengthenSkinPage::CurrentSkinID = skin()->RoleID;
    window().ShowPanel(PanelName::StrengthenSkinPanel_Window);
}
