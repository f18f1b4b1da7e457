/*
 * Runs the windows of the spark trial, from the map of the layer to the team of three that goes
 * into the fight. A tap on a SparkCell reaches SparkLevelPanel::EventClick, which chooses the
 * branch and opens the entry box; from there the player goes on to SparkReadyPanel. Both windows
 * ask SparkDataManager for the current level again at each Refresh, so the choice made on the map
 * is what the second one shows. The tower behind is started and ended along with the map window.
 */
#include "ui/legends/spark_windows.h"
#include "data/clock/periods.h"
#include "data/stages/map_data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/maps.h"
#include "framework/core/m_debug.h"
#include "framework/widgets/scene_3d.h"
#include "ui/kit/kit.h"
#include "ui/legends/legend_views.h"
#include "ui/legends/spark_map.h"
#include "ui/modes/mode_fight.h"
#include "ui/stages/entry_views.h"
#include "ui/stages/hero_picker.h"
#include "windows/ui_manager_base.h"

WINDOW(SparkSelectPanel, SparkSelectPanel)
WINDOW(SparkLevelPanel, SparkLevelPanel)
WINDOW(SparkReadyPanel, SparkReadyPanel)

// --- The map

void SparkLevelPanel::_OnEnable()
{
    whileShown(SparkCell::SparkClickHandler, [this](const SparkLevel &level) { EventClick(level); });
    Refresh();
    // The map may not exist yet when Refresh looks for it above. That does no harm, as
    // Spark3DManager::shown draws it by itself.
    if (Scene3DManager::Instance)
        Scene3DManager::Instance->StartSpark3D();
}

void SparkLevelPanel::_OnDisable()
{
    if (Scene3DManager::Instance)
        Scene3DManager::Instance->EndSpark3D();
}

void SparkLevelPanel::Refresh()
{
    const auto sparkLayer = GetSparkData(CurrentLayer());
    curLevel->set(text("spark_layer", CurrentLayer(), topLayer));
    gift->show(sparkLayer->LevelGift, sparkLayer->GiftNum);
    lastTime->runUntil(periods::nextWeek());
    allLevelPassUI->setActive(isAtTop());
    Next->setActive(!isAtTop());
    // Without a level to fight next, the text stays as it was.
    if (const Level level = GetSparkLevel(CurrentLevelId()))
        against->set(text("spark_next", level->LLevelName()));
    // Each refresh closes the entry box, so a caller that wants it open must open it afterwards,
    // as EventClick does.
    enterObj->setActive(false);
    if (Spark3DManager::Instance)
        Spark3DManager::Instance->Refresh();
}

void SparkLevelPanel::EventClick(const SparkLevel &level)
{
    // With Point 3 current, a tap on Point 4 is answered with kqe_401 and one on Point 2 with
    // kqe_400. Neither changes the choice.
    if (level.Point != CurrentLevelPoint())
        return toast(level.Point > CurrentLevelPoint() ? "kqe_401" : "kqe_400");
    // Chosen before the refresh, so that the map already marks this branch as the one to be
    // fought.
    chooseBranch(level.LevelId);
    Refresh();
    RefreshEnterWindow(level);
    enterObj->setActive(true);
}

void SparkLevelPanel::BtnOfNextLevel()
{
    if (const Level level = GetSparkLevel(CurrentLevelId()))
        EventClick(*level);
}

// The drops are one roll, to give an idea. The win rolls anew.
void SparkLevelPanel::RefreshEnterWindow(const SparkLevel &level)
{
    title->set(level.LLevelName());
    foe->show(sparkFoe(level));
    showSparkNeeds(*needs, level);
    needHeroText->set(level.LElementInfo());
    tipsText->set(level.LLevelInfo());

    const std::vector<SparkDropItem> drops = rollDrops(level.MapId);
    MDebug::Log("掉落数目:" + toText(drops.size()));
    views->fill<ItemCell>(drops, [](ItemCell &cell, const SparkDropItem &drop) {
        cell.show(drop.RewardId, drop.Num);
        cell.setTag(drop.isFirst ? text("spark_first") : "");
    });
}

void SparkLevelPanel::Return()
{
    // The first step back closes the entry box, the next one leaves the window.
    if (enterObj->isActive())
        enterObj->setActive(false);
    else
        UIManagerBase::Instances->leave(CurrentPanelName);
}

void SparkLevelPanel::BtnOfTestClear()
{
    if (HubState::AllowTestButton)
        ClearData();
    Refresh();
}

void SparkLevelPanel::BtnOfTestAutoPass()
{
    if (HubState::AllowTestButton)
        SetPassLevel(CurrentLevelId());
    Refresh();
}

// --- Before the fight

// Who may fight here this week.
static SparkReadyPanel::Heroes GetCanUseList(SparkReadyPanel::Heroes heroes)
{
    // Works on a copy, so the caller's list stays whole. A hero must be of the right kind and also
    // have fights left.
    std::erase_if(heroes, [](const auto &hero) {
        return !SparkReadyPanel::CheckCanUse(*hero) || !SparkReadyPanel::CheckHeroWear(*hero);
    });
    return heroes;
}

void SparkReadyPanel::_OnEnable()
{
    // Gives the picker a note and a reason for refusal for each hero. The wrong kind is told
    // before tiredness when both hold, and nullptr means that the hero may come. A hero with all
    // fights left gets an empty note.
    picker->judge = [](const HeroData &hero) {
        const int uses = GetHeroWear(hero).wearCount; // told once a win has taken one
        return HeroPicker::Verdict{uses < usesAWeek ? text("spark_uses", uses, usesAWeek) : "",
                                   !CheckCanUse(hero)     ? "spark_wrong_kind"
                                   : !CheckHeroWear(hero) ? "spark_tired"
                                                          : nullptr};
    };
    whileShown(picker->changed, [this](const ModeTeam::Team &team) { heroTeam.set(team), Refresh(); });
    whileShown(TimeDataManager::newDay, [this] { Refresh(); }); // on Mondays another level
    Refresh();
}

void SparkReadyPanel::Refresh()
{
    // The picker shows all of the player's own heroes, but the team keeps just those who can
    // fight. It is trimmed before it is shown, as a new day may have changed the level or the
    // heroes' uses.
    const Heroes ownList = GetDataList(), canUseList = GetCanUseList(ownList);
    heroTeam.keepOnly(canUseList);
    picker->show(heroTeam.heroes(), ownList);

    const Level sparkLevel = GetSparkLevel(CurrentLevelId());
    // With no level left, the team and picker are up to date but the rest keeps what it showed.
    if (!sparkLevel)
        return;
    const auto map = MapDataManager::getMapData(sparkLevel->MapId);
    levelName->set(sparkLevel->LLevelName());
    foe->show(sparkFoe(*sparkLevel));
    showSparkNeeds(*needs, *sparkLevel);
    needHeroText->set(sparkLevel->LElementInfo());
    // With two usable heroes no full team is possible, so the hint about heroes takes the place of
    // the level's own text.
    tipsText->set(canUseList.size() < 3 ? text("spark_too_few", leastHeroLevel) : sparkLevel->LLevelInfo());
    showPowers(heroTeam.heroes(), map->power, *teamPower, *advised);
    setReady(*picker->sure, heroTeam.size() == 3);
}

void SparkReadyPanel::BtnOfStartFighting()
{
    Refresh(); // a new week may have put another level here
    // Asked after the refresh, which may just have taken a hero out of the team: three chosen
    // heroes can be two by now.
    if (heroTeam.size() < 3)
        return toast("kqe_272");
    MDebug::Log("SceneName:" + MapDataManager::getMapData(GetSparkLevel())->Scene1);
    enterModeFight(RewardMode::Spark, GetSparkLevel(), heroTeam.heroes());
}

void SparkReadyPanel::BtnOfTest()
{
    if (HubState::AllowTestButton)
        recordWin(heroTeam.heroes());
    Refresh();
}
