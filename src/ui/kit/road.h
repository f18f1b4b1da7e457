#pragma once
#include "engine/ui/layout.h"
#include "ui/kit/controls.h"
#include <optional>

// Leads straight from prize to prize. The one whose turn it is stands out, and those before it are ticked.
class Road final : public LayoutGroup {
public:
    enum Stage { Ahead, Due, Past };
    float lead = 1.3f; // how much larger the station is whose turn it is
    float rise = 0;    // of the way above the middle, where stations have their words below the prize

    void reach(float part); // of the way, where that is known more closely than by its stations

    // Nothing happens to what stands on no road.
    static void mark(Object &station, Stage stage);

    void paint(Painter &painter) const override;
    float measureWidth() const override;
    float measureHeight(float width) const override;
    FIELDS(padding, spacing, lead, rise)

protected:
    void arrange(const Children &children, Vec2 area, std::vector<Rect> &places) const override;

private:
    Stage stageOf(const Object &station) const;
    const Object *inTurn() const; // the first that is due, or else the first ahead

    float lightEnd(float width) const;

    std::vector<Stage> stages; // by their order below this
    std::optional<float> reached;
};

// A prize at a road. Below it stands what it takes to come there, and then the button that collects it.
class Milestone final : public Widget {
public:
    void show(const std::string &words, int id, int count, ClaimState state);

    Ref<Text> need;
    Ref<ItemCell> goods;
    Ref<Object> Collect;
    FIELDS(need, goods, Collect)
};
