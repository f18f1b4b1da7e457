/*
 * Draws the levels of the current layer twice: as buttons in a scroll view, and as ledges with
 * foes in the world behind them. Spark3DManager::Refresh hands each level to a SparkCell together
 * with a free ledge of its step, and the cell passes its state on to that ledge. ChangePos then
 * ties the camera to the scroll position, so that both pictures stay in line. The layout has to be
 * settled before the view is placed, which FixView sees to.
 */
#include "ui/legends/spark_map.h"
#include "data/stages/map_data_manager.h"
#include "data/tables/rows/maps.h"
#include "engine/core/resources.h"
#include "engine/ui/canvas.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll_view.h"
#include "engine/world/animator.h"
#include "engine/world/camera.h"
#include "ui/kit/kit.h"
#include "windows/views.h"

COMPONENT(SparkTipsCell)
COMPONENT(SparkLedge)
COMPONENT(SparkCell)
COMPONENT(Spark3DManager)

static constexpr float canvasPerWorld = 20; // in the plane of the ledges, z = 0

// A portrait is named after its figure: "monster_Moth".
const Object *sparkFoe(const SparkLevel &level)
{
    // For "monster_Moth" the underscore is at 7, so the name starts at 8 and gives "figures/Moth".
    // Without an underscore, find gives npos, npos + 1 wraps to 0, and the whole name is used.
    return Resources::pattern("figures/" + level.EnemyIcon.substr(level.EnemyIcon.find('_') + 1));
}

void showSparkNeeds(CellList &signs, const SparkLevel &level)
{
    signs.fill<Image>(SparkDataManager::GetNeeds(level),
                      [](Image &sign, const std::string &sprite) { sign.setSprite(sprite); });
}

// --- A level

void SparkTipsCell::SetData(const SparkLevel &sparkLevel)
{
    showSparkNeeds(*needs, sparkLevel);
    needHeroText->set(sparkLevel.LElementInfo());
    grade->set(text("kit_level", MapDataManager::getMapData(sparkLevel.MapId)->MapLevel));
}

void SparkLedge::show(const SparkLevel &level, bool isPass, bool isCurrent)
{
    SetModel(*foe, sparkFoe(level));
    // Comes after SetModel, because it looks for the Animator of the figure that now stands there.
    // Speed 0 holds the foes of other steps still.
    foe->getBelow<Animator>(true)->speed = isCurrent ? 1 : 0;
    foe->setActive(!isPass);
    lantern->setActive(isPass);
    Effect->setActive(isCurrent);
}

void SparkCell::SetData(SparkDataManager::Level level, SparkLedge &ledge)
{
    sparkLevel = level;
    const bool isPass = SparkDataManager::IsPass(level->LevelId);
    const bool isCurrent = level->Point == SparkDataManager::CurrentLevelPoint();

    // The order decides: a won boss level looks won, and a boss level that is current still looks
    // like a boss.
    state->setSprite(isPass ? statePass : level->Boss ? stateBoss : isCurrent ? stateCurrent : stateNotPass);
    levelName->set(level->LLevelName());
    showSparkNeeds(*signs, *level);
    signs->setVisible(!isPass && !isCurrent);
    // Where a step branches, both of its levels are current but one is chosen. The other keeps its
    // title, at a quarter of the strength.
    const bool isChosen =
        isCurrent && level->LevelId == SparkDataManager::CurrentLevelId(); // what "Fight" enters
    title->setVisible(isCurrent);
    title->setAlpha(isChosen ? 1 : 0.25f);
    plate->setSprite(isChosen ? "accent" : "panel");
    SetTips(isCurrent);

    ledge.show(*level, isPass, isCurrent);
    // Puts the button over its ledge: a ledge at (3, 10) in the world gives (60, 200) on the
    // canvas. The depth is dropped.
    object().setLocalPosition(Vec2(ledge.object().position()) * canvasPerWorld);
}

void SparkCell::SetTips(bool on)
{
    if (on)
        tips->SetData(*sparkLevel);
    tips->object().setActive(on);
}

// --- The map

void Spark3DManager::created()
{
    scrollView->moved.listen(*this, [this](Vec2 v) { ChangePos(v); });
}

void Spark3DManager::shown()
{
    Instance = this;
    Refresh();
}

void Spark3DManager::frame()
{
    ChangePos(scrollView->position());
}

void Spark3DManager::Refresh()
{
    // Counts the ledges given out so far, so that two levels of one step get children 0 and 1.
    std::vector<int> taken(roots.size()); // ledges of each step
    list->fill<SparkCell>(SparkDataManager::GetSparkLevelList(SparkDataManager::CurrentLayer()),
                          [&](SparkCell &cell, const SparkDataManager::Level &level) {
                              // Points count from 1, so Point 3 uses roots[2]. A Point without a
                              // root, or more levels than a step has ledges, makes at() throw.
                              const size_t step = size_t(level->Point - 1);
                              cell.SetData(level,
                                           *roots.at(step)->child(taken.at(step)++)->get<SparkLedge>());
                          });
    for (size_t step = 0; step < roots.size(); ++step) {
        // With one level taken, child 0 stays and the rest are hidden. A step without levels hides
        // them all.
        for (Object *ledge : roots[step]->children())
            ledge->setActive(ledge->siblingIndex() < taken[step]);
        arrows.at(step)->setActive(taken[step] > 1);
    }
    FixView();
}

void Spark3DManager::FixView()
{
    LayoutGroup::layOutAll();
    // Indexed by the Point itself, not by Point - 1: Point 1 reads 0.1 from the default values,
    // and seven entries serve Points 0 to 6.
    scrollView->setPosition({0, levelPoints.at(size_t(SparkDataManager::CurrentLevelPoint()))});
    ChangePos(scrollView->position());
}

void Spark3DManager::ChangePos(Vec2 v)
{
    // The world height that has to fill the screen: 1080 canvas units make 54. Seen from 27 away,
    // half of it is 27, and the angle is a right one.
    const float height = Canvas::screenSize().y / canvasPerWorld;
    const float away = -eye->object().localPosition().z;
    eye->fieldOfView = 2 * std::atan2(height / 2, away) / Radians;
    // The list's height on the canvas, turned round and scaled, is the camera's: a list at -400
    // puts it at 20. The distance stays as it was.
    eye->object().setLocalPosition({0, -list->object().position().y / canvasPerWorld, -away});
    bgDepth_1->setLocalPosition({0, -v.y * height * speed_1, 0});
    bgDepth_2->setLocalPosition({0, v.y * height * speed_2, 0});
}
