// What the windows of the single heroes share.
#pragma once
#include "engine/core/component.h"
#include "engine/core/object.h"
#include "engine/ui/pointer.h"
#include "engine/world/pose.h"
#include "ui/kit/fwd.h"
#include "windows/panel_name.h"

struct HeroData;
struct ItemAmount;
struct MapData;

void showOnStand(ModelStand &stand, int heroOrSkin);
std::vector<ItemAmount> findsOf(const MapData &map); // what it may drop, each once, and how many are sure
void showFinds(CellList &cells, const std::vector<ItemAmount> &finds);
void lift(Object &tile, bool isChosen); // a <stageTile>: the chosen one stands out of its row
// Of stages that grow harder, the last one for which a team is strong enough; at least the first.
size_t hardestWithin(int power, std::span<const int> maps);

// In the window of a new hero, which leads on to `next`.
void presentHero(std::shared_ptr<HeroData> hero, PanelName next);

// Beside a stand that always shows the same hero, or the player's own first one.
class StandingHero final : public Component {
public:
    int heroId = 0;         // none: who leads the line-up now
    Mood mood = Mood::Calm; // calm: as he is
    FIELDS(heroId, mood)

    void shown() override;
};

// Two materials fly together and flare up. What comes of it is granted before, and nothing can be pressed
// meanwhile.
class FusionShow final : public Component {
public:
    Ref<Image> left, right, flash;
    Ref<Object> ring;
    float approach = 1.1f, linger = 0; // seconds until they meet, and from then until the flash
    std::vector<Call> onMeet, onEnd;
    FIELDS(left, right, flash, ring, approach, linger, onMeet, onEnd)

    void play(int leftItem, int rightItem);
    void hidden() override { object().setActive(false); }

private:
    Routine run();
};
