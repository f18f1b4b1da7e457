#include "framework/core/state.h"
#include "framework/widgets/audio_manager.h"
#include "inventory/gear_pages.h"
#include "inventory/heroes/growth.h"
#include "inventory/heroes/hero_steps.h"
#include "inventory/heroes/rows.h"
#include "inventory/heroes/skin_data_manager.h"
#include "inventory/heroes/skin_rules.h"
#include "shell/hub/services.h"
#include "ui/heroes/hero_views.h"
#include "ui/kit/kit.h"
#include "windows/base_panel.h"

// Lifts a skin to three, four or five stars at once, for a ticket. Opened by the skin upgrade window.
class ParticularUpgradeSkinManager final : public BasePanel<ParticularUpgradeSkinManager>,
                                           public SkinPromotionPage {
public:
    enum UpgradeType { 三星直升券 = 1, 四星直升券, 五星直升券 };

    Ref<ModelStand> figure;
    Ref<SkinStars> starsNow, starsNext;
    Ref<FactLine> level, bonus, power;
    std::vector<Ref<ItemCell>> materials;
    Ref<Object> Promote;
    FIELDS(figure, starsNow, starsNext, level, bonus, power, materials, Promote)

    void _OnEnable() override;
    void _OnDisable() override;

    void OnClickMaterialDown(int num);
    void OnClickUpgrade();
    void OnClose() { HidePanelSelf(); }
    void AddSkinMaterials();
    void OnPointDownItem(int ItemPos) // spare, as the next one: a ticket that is held tells its name
    {
        materials.at(size_t(ItemPos))->hold();
    }
    void OnPointUpCloseItem() { ItemCell::letGo(); } // spare
    OPERATIONS(OnClickMaterialDown, OnClickUpgrade, OnClose, AddSkinMaterials, OnPointDownItem,
               OnPointUpCloseItem)

private:
    void ShowSkinInfos();
    static int skinLevel() { return SkinDataManager::Instance().getSkinLevel(currentSkinID); }
    HeroSteps::Promotion promotion() const { return HeroSteps::promotions[upgradeType - 1]; }

    int upgradeType = 三星直升券;
};
WINDOW(ParticularUpgradeSkinManager, ParticularUpgradeSkin_Window)

void ParticularUpgradeSkinManager::_OnEnable()
{
    upgradeType = 三星直升券;
    while (upgradeType < 五星直升券 && promotion().level <= skinLevel())
        ++upgradeType;
    ShowSkinInfos();
}

void ParticularUpgradeSkinManager::_OnDisable()
{
    if (onUpgradeAction)
        onUpgradeAction();
    UpgradeSkinPage::promoted();
}

void ParticularUpgradeSkinManager::ShowSkinInfos()
{
    const auto skin = HeroRows::FindRoleNotClone(currentSkinID);
    if (!skin)
        return;
    showFigure(*figure, *skin);
    const int now = skinLevel(), next = promotion().level;
    const auto show = [&](FactLine &fact, const auto &valueAt) {
        fact.set(valueAt(now), now < next ? valueAt(next) : text("kqe_35"));
    };
    setReady(*Promote, now < next && canPay({{promotion().ticket, 1}}));
    starsNow->show(now);
    starsNext->show(std::max(now, next));
    show(*level, [](int at) { return toText(at); });
    show(*bonus, [](int at) {
        return skinBonusText(
            SkinDataManager::Instance().getSkinFullAttributeBonusWithLevel(currentSkinID, at));
    });
    show(*power, [](int at) { return toText(HeroGrowth::CalculatePowerWithSkinLevel(currentSkinID, at)); });

    for (size_t i = 0; i < materials.size(); ++i) {
        materials[i]->setVisible(now < HeroSteps::promotions[i].level);
        materials[i]->showNeed(HeroSteps::promotions[i].ticket, 1);
        materials[i]->caption->set(
            text("skin_to_stars", HeroSteps::promotions[i].level / SkinRules::levelsOfStar));
        materials[i]->setChosen(int(i) + 1 == upgradeType);
        if (int(i) + 1 != upgradeType) // one is used up
            materials[i]->object().find("Enough")->setActive(false);
    }
}

void ParticularUpgradeSkinManager::OnClickMaterialDown(int num)
{
    upgradeType = std::clamp<int>(num, 三星直升券, 五星直升券);
    ShowSkinInfos();
}

void ParticularUpgradeSkinManager::OnClickUpgrade()
{
    static constexpr const char *tickets[] = {"kqe_377", "kqe_378", "kqe_379"};
    const auto tellShortage = [this] {
        HubServices::OpenPopWindow(text("kqe_160") + " " + text(tickets[upgradeType - 1]), nullptr);
    };
    if (promotion().level <= skinLevel())
        return toast("kqe_35");
    if (!HeroSteps::promoteSkin(currentSkinID, promotion(), tellShortage))
        return;
    AudioManager::Instance().PlayButton("growth");
    OnClose();
}

void ParticularUpgradeSkinManager::AddSkinMaterials()
{
    if (!HubState::AllowTestButton)
        return;
    for (const HeroSteps::Promotion &each : HeroSteps::promotions)
        ItemsManager::Instances().AddItems(each.ticket);
    ShowSkinInfos();
}
