/*
 * Shows how many fragments a hero has and needs, and lists the places that give more, each with a
 * button that leads there. A source is a plain number: either a FragmentWay, or a stage of the
 * story, the dungeon or a building of the town. The same helpers that sort these numbers decide
 * how a row looks and where its button goes, so both must agree on them. The list is rebuilt when
 * the window opens and when items arrive.
 */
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

static constexpr int advertGiftSource = -3, lastStorySource = 99, narvokStage = 601;

// With Scene at 12, stage 13 is ahead and 12 is not. Stages above the story are never ahead, as
// gates decide about them.
static bool isStageAhead(int stage)
{
    return stage <= lastStorySource && PlayerDataManager::Instance().Player.Scene < stage;
}

static bool isOfDungeon(int stage)
{
    return stage >= 1100 && stage <= 1105;
}

namespace {
// A building of the town, in which some stages wait.
struct House {
    PanelName window;
    const char *name;
};
} // namespace

static std::optional<House> houseWith(int stage)
{
    // What belongs to no building has to leave first, for the last case below takes whatever is
    // left: 601 would otherwise land in the tower.
    if (stage <= lastStorySource || stage == narvokStage || isOfDungeon(stage))
        return {};
    // Up to 199 is the prison. The whole division gathers a hundred, so 1200 to 1299 are the
    // guard's, and all others the tower's.
    return stage <= 199        ? House{PanelName::WPrisonPanel, "menu_prison"}
           : stage / 100 == 12 ? House{PanelName::BossSelectPanel, "menu_guard"}
                               : House{PanelName::WPyrelleTowerPanel, "menu_tower"};
}

// The stage of the story that opens the way, or 0 when it is open.
static int stageBefore(int source)
{
    if (const auto house = houseWith(source)) {
        // A building without a gate counts as open.
        const ProgressGate *gate = ProgressGate::of(house->window, ProgressGate::FromMenu);
        return gate && !gate->isOpen() ? gate->above : 0;
    }
    // Story stage 13 waits for stage 12.
    return isStageAhead(source) ? source - 1 : 0;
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
        const auto house = houseWith(source);
        sign->setSprite(special ? special->icon : "map");
        const std::string place = house ? text(house->name) : map ? map->MapChapter : "";
        ID->setVisible(!place.empty());
        ID->set(place);
        Info->set(special ? text(special->key) : map ? tableText(map->MapName) : "");
        const int before = stageBefore(source);
        // Two kinds of closed: a story stage ahead swaps its button for the lock, while a building
        // that is still shut keeps the button, only not ready, so that a press can tell what opens
        // it. The grey sign and the hint cover both, as they ask `before`.
        const bool isAhead = isStageAhead(source);
        Lock->setActive(isAhead);
        ThisTip->setActive(!isAhead);
        setReady(*ThisTip, before == 0);
        opensAfter->setVisible(before > 0);
        if (before > 0)
            opensAfter->set(text("source_opens", MenuGates::stageThatOpens(before)));
        sign->setMaterial(before > 0 ? "grey" : "");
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
    // Fragments gained while the window is shown count at once, without opening it again.
    whileShown(ItemsManager::onAddItems, [this] { refresh(); });
}

void HerosDebrisPanelManager::refresh()
{
    // Takes the roster's own record of the hero. Without a role, or with one that the roster
    // lacks, the window stays as it was.
    const auto hero = role ? HeroRoster::Instance().FindRoleInRolelist(*role) : nullptr;
    if (!hero)
        return;
    const auto itemData = HeroGrowth::getDebrisOfRole(*hero);
    const int owned = HeroGrowth::getNumofDebris(*hero);
    const int need = HeroSteps::fragmentsToAdvance(*hero);
    badge->show(*hero, hero->isOwn ? hero->Quality : 0);
    showFigure(*figure, *hero);
    Name->set(itemData->LItemName());
    Describe->set(itemData->LDescribe());
    // A need of 0 means that there is nothing more to advance: another text, a full bar without
    // dividing by 0, and the good colour, since owned can't be below 0.
    Total->set(need > 0 ? text("kqe_68", need, owned) : text("zzkt_1"));
    progress->showPart(need > 0 ? float(owned) / float(need) : 1);
    Total->setColor(owned < need ? Theme::Bad : Theme::Good);

    sources.clear(); // a place that is no stage ends the list, but for the advert gift
    // Two stages, a special way and a third stage give three rows: the special way is still shown,
    // then the loop ends. The advert gift lets it run on.
    for (const int source : itemData->SceneID) {
        sources.push_back(source);
        if (FragmentWay::find(source) && source != advertGiftSource)
            break;
    }
    // The first way that is open is the golden one.
    SceneInfo->fill<FragmentSourceRow>(sources, [isNext = true](FragmentSourceRow &row, int source) mutable {
        row.show(source);
        // `isNext` lasts across the rows of one fill. Closed rows pass it on and the first open
        // one uses it up, so of several open ways only one is golden.
        const bool isOpen = stageBefore(source) == 0;
        row.ThisTip->get<GoldButton>()->means = isNext && isOpen ? GoldButton::Best : GoldButton::Enough;
        isNext = isNext && !isOpen;
    });
}

void HerosDebrisPanelManager::BtnOfSource(int row)
{
    // Rows were filled from this list, so the row number is its index; one outside it throws.
    const int source = sources.at(size_t(row));
    const FragmentWay *special = FragmentWay::find(source);
    if (!special)
        return BtnOfTrunToTollge(source);
    // Such a way opens over this window, which therefore stays. It must bring its own `go`, as
    // that is called unasked here.
    if (special->opensAbove)
        return special->go();
    HidePanelSelf();
    // A way without its own `go` is left to the item's general rule, by the fragment's id.
    if (special->go)
        return special->go();
    HidePanel(PanelName::HerosAdvance_Window);
    ItemsManager::Instances().JudgePanel(role->DebrisID);
}

void HerosDebrisPanelManager::BtnOfTrunToTollge(int stage)
{
    using enum PanelName;
    constexpr int kavro = 5025;
    // Must be told apart before the ranges below: it has no building, and the last branch relies
    // on one.
    if (stage == narvokStage) {
        if (!HeroRoster::Instance().IsOwnRole(kavro))
            return toast("vmpr_96");
        StageEntry::OnShow(EntryMode::Narvok);
        HidePanel(HerosAdvance_Window);
        ShowPanel(WSweepPanel);
    } else if (stage <= lastStorySource) {
        openStoryStage(stage);
    } else if (isOfDungeon(stage)) {
        HidePanelSelf();
        ShowPanel(WelfareCenter_Window);
    } else if (const int before = stageBefore(stage)) {
        // The row's button stays pressable for a shut building, and this is its answer.
        MenuGates::tellWhatOpens(before);
    } else {
        // The cases for which houseWith returns nothing were taken by the branches above, so there
        // is a value to read.
        jumpFromMenu(houseWith(stage)->window);
    }
}

void HerosDebrisPanelManager::openStoryStage(int stage)
{
    // Asked again although the row hides its button, since the stage can also be passed in
    // directly.
    if (isStageAhead(stage))
        return toast("kqe_69");
    // Stage and mode are left in the hub's state before the sweep window is shown.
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
    // The jump starts from the main panel. If that isn't there, it is shown, and the press ends
    // there.
    UIManagerBase::Instances->find(PanelName::MainPanel) ? MenuGates::jump(window)
                                                         : ShowPanel(PanelName::MainPanel);
}

void HerosDebrisPanelManager::TestAddDebris()
{
    if (HubState::AllowTestButton && role)
        Grants::AddAllData(role->DebrisID, 10);
}
