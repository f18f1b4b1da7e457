/*
 * Gives the legend windows their common parts: models on stands, lists of possible drops, stage
 * tiles, the window of a new hero and the fusion show. Most are plain functions that keep no
 * state; presentHero leaves its arguments in GetHeroArgs for the window it opens. FusionShow runs
 * as a timed routine that calls onMeet when the materials touch and onEnd when the flash is over,
 * and its owners hang their next steps on these.
 */
#include "ui/legends/legend_views.h"
#include "data/stages/map_data_manager.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/maps.h"
#include "engine/tween/tween.h"
#include "engine/ui/layout.h"
#include "framework/widgets/audio_manager.h"
#include "inventory/goods_look.h"
#include "inventory/heroes/line_up.h"
#include "shell/hub/displays.h"
#include "ui/heroes/get_hero_args.h"
#include "ui/kit/kit.h"
#include "ui/stages/input_hold.h"
#include "windows/ui_manager_base.h"

COMPONENT(StandingHero)
COMPONENT(FusionShow)

void showOnStand(ModelStand &stand, int heroOrSkin)
{
    // An id without a row hands the stand a null model instead of failing.
    const auto hero = DataManager::Roles.find(heroOrSkin);
    stand.show(hero ? HubDisplays::GetRoleModel(hero->RoleModel) : nullptr);
}

std::vector<ItemAmount> findsOf(const MapData &map)
{
    std::vector<ItemAmount> finds;
    const auto add = [&](int id, int percent) {
        // Id 0 is no item, and of a repeated id the first entry counts. Whole hundreds of percent
        // are sure pieces: 250 gives 2, 100 gives 1 and 50 gives 0.
        if (id && std::ranges::find(finds, id, [](ItemAmount each) { return int(each.item); }) == finds.end())
            finds.push_back({id, percent / 100});
    };
    for (size_t i = 0; i < map.DropThingsID.size(); ++i)
        add(map.DropThingsID[i], map.DropThingsProbability.at(i));
    add(map.DropDebrisID, map.DropDebrisProbability);
    return finds;
}

void showFinds(CellList &cells, const std::vector<ItemAmount> &finds)
{
    cells.fill<ItemCell>(finds, [](ItemCell &cell, ItemAmount find) {
        // A count is passed on only from 2 upwards; 1 and 0 both become 0.
        cell.show(find.item, find.count > 1 ? find.count : 0);
    });
}

void lift(Object &tile, bool isChosen)
{
    constexpr float wider = 1.35f, lower = 504;
    // Both states are written in full, because a tile that was chosen before has to shrink back.
    LayoutElement &room = tile.getOrAdd<LayoutElement>();
    room.flexible.x = isChosen ? wider : 1;
    room.preferred.y = isChosen ? -1 : lower;
    tile.find("Light")->setActive(isChosen);
}

size_t hardestWithin(int power, std::span<const int> maps)
{
    // The search does not stop at the first stage that is too hard: with needs of 100, 300 and
    // 200, a power of 250 gives index 2. If none fits, or there are no maps, it stays 0.
    size_t hardest = 0;
    for (size_t i = 0; i < maps.size(); ++i)
        if (MapDataManager::getMapData(maps[i])->power <= power)
            hardest = i;
    return hardest;
}

void presentHero(std::shared_ptr<HeroData> hero, PanelName next)
{
    // The arguments must be in place before the window opens.
    GetHeroArgs::role = std::move(hero);
    GetHeroArgs::OnShow(next);
    UIManagerBase::Instances->OpenPanel(PanelName::GetHero);
}

void StandingHero::shown()
{
    const auto stand = get<ModelStand>();
    // Without an id or a leader the stand is left as it is.
    if (heroId)
        showOnStand(*stand, heroId);
    else if (const auto &leader = LineUp::ToPlayRole[0])
        stand->show(HubDisplays::GetRoleModel(leader->RoleModel));
    if (mood != Mood::Calm)
        stand->feel(mood);
}

void FusionShow::play(int leftItem, int rightItem)
{
    left->setSprite(GoodsLook::of(leftItem).icon);
    right->setSprite(GoodsLook::of(rightItem).icon);
    // hidden() switches the object off, so each show has to switch it on again.
    object().setActive(true);
    start(run());
}

Routine FusionShow::run()
{
    constexpr float apart = 420, flare = 0.45f;
    {
        // Keeps input held across both waits and lets go at the end of this block, before onEnd
        // runs.
        const InputHold hold({});
        flash->setAlpha(0);
        ring->setLocalScale({0.3f, 0.3f, 1});
        // Both start 420 from the middle at every play, so the show can be repeated.
        for (const auto &[material, from] : {std::pair(left, -apart), {right, apart}}) {
            material->object().setLocalPosition({from, material->object().localPosition().y, 0});
            Tween::moveToX(material->object(), 0, approach).ease(Ease::InBack).realTime();
        }
        AudioManager::Instance().PlayButton("treasure");
        // Waits in real time like the tweens, so the two stay together even if game time stands
        // still. With the default times the block lasts 1.1 + 0 + 0.45 = 1.55 seconds.
        co_await unscaledSeconds(approach);

        AudioManager::Instance().PlayButton("thunder");
        for (const Call &call : onMeet)
            call(object());
        Tween::scaleTo(*ring, {2, 2, 1}, flare).realTime();
        Tween::fadeTo(*flash, 1, flare).delay(linger).realTime();
        co_await unscaledSeconds(linger + flare);
    }
    for (const Call &call : onEnd)
        call(object());
}
