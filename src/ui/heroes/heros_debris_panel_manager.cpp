#include "data/save/profile.h"
#include "data/stages/map_data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/items.h"
#include "data/tables/rows/maps.h"
#include "engine/ui/gold_button.h"
#include "features/stages/entry_modes.h"
#include "framework/core/state.h"
#include "inventory/grants/grants.h"
#include "inventory/heroes/growth.h"
#include "inventory/heroes/hero_steps.h"
#include "inventory/heroes/roster.h"
#include "shell/main_menu/menu_gates.h"
#include "ui/heroes/fragment_ways.h"
#include "ui/heroes/hero_args.h"
#include "ui/heroes/hero_views.h"
#include "ui/kit/kit.h"
#include "windows/base_panel.h"
#include "windows/ui_manager_base.h"

static constexpr int advertGiftSource = -3, lastStorySource = 99;

static bool isStageAhead(int stage)
{
    return stage <= lastStorySource && PlayerDataManager::Instance().Player.Scene < stage;
}

class FragmentSourceRow final : public Widget {
public:
    Ref<Image> sign;
    Ref<Text> ID, Info, opensAfter;
    Ref<Object> Lock, ThisTip;
    FIELDS(sign, ID, Info, opensAfter, Lock, ThisTip)

    void show(int source) const
    {
        const FragmentWay *special = FragmentWay::find(source);
        const auto map = special ? nullptr : MapDataManager::getMapData(source);
        sign->setSprite(special ? special->icon : "map");
        ID->setVisible(map && !map->MapChapter.empty());
        ID->set(map ? map->MapChapter : "");
        Info->set(special ? text(special->key) : map ? tableText(map->MapName) : "");
        const bool isAhead = isStageAhead(source);
        Lock->setActive(isAhead);
        ThisTip->setActive(!isAhead);
        opensAfter->setVisible(isAhead);
        if (isAhead)
            opensAfter->set(text("source_opens", MapDataManager::getMapData(source - 1)->MapChapter));
        sign->setMaterial(isAhead ? "grey" : "");
    }
};
COMPONENT(FragmentSourceRow)

// A hero's fragments, and the ways to more of them. Opened wherever they are lacking.
class HerosDebrisPanelManager final : public BasePanel<HerosDebrisPanelManager>, public HerosDebrisArgs {
public:
    Ref<HeroBadge> badge;
    Ref<ModelStand> figure;
    Ref<Text> Name, Total, Describe;
    Ref<ProgressBar> progress;
    Ref<CellList> SceneInfo;
    FIELDS(badge, figure, Name, Total, Describe, progress, SceneInfo)

    void _OnEnable() override;

    void BtnOfSource(int row);
    void BtnOfTrunToTollge(int stage);
    void TestAddDebris();
    OPERATIONS(BtnOfSource, BtnOfTrunToTollge, TestAddDebris)

private:
    void refresh();
    void openStoryStage(int stage);
    void jumpFromMenu(PanelName window);

    std::vector<int> sources;
};
WINDOW(HerosDebrisPanelManager, HerosDebris_Window)

void HerosDebrisPanelManager::_OnEnable()
{
    refresh();
    whileShown(ItemsManager::onAddItems, [this] { refresh(); });
}

void HerosDebrisPanelManager::refresh()
{
    const auto hero = role ? HeroRoster::Instance().FindRoleInRolelist(*role) : nullptr;
    if (!hero)
        return;
    const auto itemData = HeroGrowth::getDebrisOfRole(*hero);
    const int owned = HeroGrowth::getNumofDebris(*hero);
    const int need =
        hero->isOwn ? HeroSteps::fragmentsToAdvance(*hero) : HeroGrowth::getRoleQualityData(*hero)->Need;
    badge->show(*hero, hero->isOwn ? hero->Quality : 0);
    showFigure(*figure, *hero);
    Name->set(itemData->LItemName());
    Describe->set(itemData->LDescribe());
    Total->set(need > 0 ? text("kqe_68", need, owned) : text("zzkt_1"));
    progress->showPart(need > 0 ? float(owned) / float(need) : 1);
    Total->setColor(owned < need ? Theme::Bad : Theme::Good);

    sources.clear(); // a place that is no stage ends the list, but for the advert gift
    for (const int source : itemData->SceneID) {
        sources.push_back(source);
        if (FragmentWay::find(source) && source != advertGiftSource)
            break;
    }
    // The first way that is open is the golden one.
    SceneInfo->fill<FragmentSourceRow>(sources, [isNext = true](FragmentSourceRow &row, int source) mutable {
        row.show(source);
        const bool isOpen = !isStageAhead(source);
        row.ThisTip->get<GoldButton>()->means = isNext && isOpen ? GoldButton::Best : GoldButton::Enough;
        isNext = isNext && !isOpen;
    });
}

void HerosDebrisPanelManager::BtnOfSource(int row)
{
    const int source = sources.at(size_t(row));
    const FragmentWay *special = FragmentWay::find(source);
    if (!special)
        return BtnOfTrunToTollge(source);
    if (special->opensAbove)
        return special->go();
    HidePanelSelf();
    if (special->go)
        return special->go();
    HidePanel(PanelName::HerosAdvance_Window);
    ItemsManager::Instances().JudgePanel(role->DebrisID);
}

void HerosDebrisPanelManager::BtnOfTrunToTollge(int stage)
{
    using enum PanelName;
    constexpr int narvokStage = 601, kavro = 5025;
    if (stage == narvokStage) {
        if (!HeroRoster::Instance().IsOwnRole(kavro))
            return toast("vmpr_96");
        StageEntry::OnShow(EntryMode::Narvok);
        HidePanel(HerosAdvance_Window);
        ShowPanel(WSweepPanel);
    } else if (stage <= lastStorySource) {
        openStoryStage(stage);
    } else if (stage >= 1100 && stage <= 1105) {
        HidePanelSelf();
        ShowPanel(WelfareCenter_Window);
    } else {
        jumpFromMenu(stage <= 199 ? WPrisonPanel : stage / 100 == 12 ? BossSelectPanel : WPyrelleTowerPanel);
    }
}

void HerosDebrisPanelManager::openStoryStage(int stage)
{
    if (isStageAhead(stage))
        return toast("kqe_69");
    HubState::CurrentLevel = stage;
    HubState::tollgateMode = TOLLGATE_MODE::普通;
    StageEntry::OnShow(EntryMode::Story);
    HidePanel(PanelName::HerosAdvance_Window);
    ShowPanel(PanelName::WSweepPanel);
}

void HerosDebrisPanelManager::jumpFromMenu(PanelName window)
{
    HidePanelSelf();
    HidePanel(PanelName::HerosAdvance_Window);
    UIManagerBase::Instances->find(PanelName::MainPanel) ? MenuGates::jump(window)
                                                         : ShowPanel(PanelName::MainPanel);
}

void HerosDebrisPanelManager::TestAddDebris()
{
    if (HubState::AllowTestButton && role)
        Grants::AddAllData(role->DebrisID, 10);
}
