// The layer's levels, on the ledges of the tower that stands behind the spark trial's window.
#pragma once
#include "engine/core/object.h"
#include "engine/ui/sprite.h"
#include "features/legends/spark_data_manager.h"
#include "ui/kit/fwd.h"

class Camera;
class ScrollView;

const Object *sparkFoe(const SparkLevel &level);
void showSparkNeeds(CellList &signs, const SparkLevel &level);

// The bubble over a level that can be fought now: who may come, and who waits there.
class SparkTipsCell final : public Component {
public:
    Ref<CellList> needs;
    Ref<Text> needHeroText, grade;
    FIELDS(needs, needHeroText, grade)

    void SetData(const SparkLevel &sparkLevel);
};

// A level's place in the world. A foe stands there until its step is won; then its lantern burns.
class SparkLedge final : public Component {
public:
    Ref<Object> foe, lantern, Effect;
    FIELDS(foe, lantern, Effect)

    void show(const SparkLevel &level, bool isPass, bool isCurrent);
};

// The button that lies over a ledge.
class SparkCell final : public Component {
public:
    static inline Event<const SparkLevel &> SparkClickHandler;

    Sprite statePass, stateNotPass, stateBoss, stateCurrent;
    Ref<Image> state, title, plate;
    Ref<Text> levelName;
    Ref<CellList> signs;
    Ref<SparkTipsCell> tips;
    FIELDS(statePass, stateNotPass, stateBoss, stateCurrent, state, levelName, signs, title, plate, tips)

    void SetData(SparkDataManager::Level level, SparkLedge &ledge);
    void Tap() { SparkClickHandler(*sparkLevel); }
    OPERATIONS(Tap)

private:
    void SetTips(bool on);

    SparkDataManager::Level sparkLevel;
};

// The buttons lie in an ordinary scroll view, so drag, wheel and arrows work as in any list. The camera
// climbs along with it, and keeps the plane of the ledges exactly behind its content.
class Spark3DManager final : public Component {
public:
    static inline Ref<Spark3DManager> Instance; // while it is shown

    std::vector<Ref<Object>> roots;  // of each step: its children are the ledges
    std::vector<Ref<Object>> arrows; // of each step: shown where it branches
    Ref<ScrollView> scrollView;
    Ref<CellList> list;
    Ref<Camera> eye;
    Ref<Object> bgDepth_1, bgDepth_2;
    float speed_1 = 0.7f, speed_2 = 0.3f;
    std::vector<float> levelPoints{0, 0.1f, 0.3f, 0.5f, 0.8f, 1, 1}; // where the view stands at each step
    FIELDS(roots, arrows, scrollView, list, eye, bgDepth_1, bgDepth_2, speed_1, speed_2, levelPoints)

    void Refresh();
    void FixView();
    void ChangePos(Vec2 v);

    void created() override;
    void shown() override;
    void firstFrame() override { FixView(); } // only now has the canvas its size
    void hidden() override { Instance = nullptr; }
    void frame() override; // the screen may have changed its shape
};
