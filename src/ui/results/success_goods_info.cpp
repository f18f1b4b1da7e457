#include "ui/results/success_goods_info.h"
#include "engine/tween/tween.h"
#include "engine/ui/layout.h"
#include "features/results/level_modes.h"
#include "framework/core/state.h"
#include "framework/widgets/audio_manager.h"
#include "framework/widgets/entrance.h"
#include "inventory/goods_look.h"
#include "inventory/goods_sum.h"
#include "ui/kit/kit.h"

COMPONENT(SuccessGoodsInfo)
COMPONENT(ChaseReels)

static constexpr float secondsBetweenCells = 0.1f;

void SuccessGoodsInfo::show(const FightLoot &loot, int betterPiece)
{
    std::vector<GoodsInfo> goods = loot.drops;
    if (const auto reels = get<ChaseReels>(); reels && !goods.empty()) {
        reels->start(reels->roll(goods.front()));
        goods.erase(goods.begin());
        goods = summed(goods);
    }
    for (const GoodsInfo &extra : {loot.fragments, loot.firstClear})
        if (extra.Num > 0)
            goods.push_back(extra);

    const size_t bonus = goods.size();
    goods.insert(goods.end(), loot.special.begin(), loot.special.end());
    constexpr size_t many = 7, few = 4, fewer = 3;
    if (fillsRoom && goods.size() < many) {
        const bool hasRoom = goods.size() <= fewer && !loot.CallRole && !get<ChaseReels>();
        const float size = hasRoom ? 184 : goods.size() < fewer ? 150 : goods.size() <= few ? 132 : 103;
        list->get<GridLayout>()->cellSize = {size, size};
    }
    list->showGoods(goods);
    if (loot.firstClear.Num > 0)
        list->cell<ItemCell>(int(bonus) - 1).setTag(text("result_first_clear"));
    for (size_t i = bonus; i < goods.size(); ++i)
        list->cell<ItemCell>(int(i)).setTag(text("result_bonus"));
    if (const auto better = std::ranges::find(goods, betterPiece, &GoodsInfo::Type); better != goods.end())
        list->cell<ItemCell>(int(better - goods.begin())).setTag(text("result_better"));
}

void SuccessGoodsInfo::SetGetPriceEffect()
{
    for (int i = 0; i < list->count(); ++i)
        AnimatedEntrance::play(list->cell<Object>(i), 1.8f, secondsBetweenCells * float(i));
    if (list->isShown())
        start(chime(list->count(), secondsBetweenCells));
}

// --- Out of the chest

namespace {

// Each of the goods springs in an arc, and moves the others of its row aside.
struct Spring {
    static constexpr float leaves = 0.4f, lasts = 0.36f;
    Vec3 chest;
    std::vector<Vec3> places;
    float step; // from one place to the next

    float seconds() const { return leaves + lasts + secondsBetweenCells * float(places.size()); }
    float way(size_t i, float time) const
    {
        return clamp((time - leaves - secondsBetweenCells * float(i)) / lasts, 0, 1);
    }
    float room(size_t i, float time) const
    {
        return eased(Ease::InOutQuad, std::min(1.7f * way(i, time), 1.f));
    }
    Vec3 at(size_t i, float time) const
    {
        Vec3 place = places[i];
        for (size_t other = 0; other < places.size(); ++other)
            if (places[other].y == place.y && other != i)
                place.x += (other > i ? 0.5f : -0.5f) * step * (1 - room(other, time));
        const float part = way(i, time);
        return lerp(chest, place, eased(Ease::OutQuad, part)) + Vec3(0, 200 * part * (1 - part), 0);
    }
    float filled(float time) const // of the first row
    {
        float there = 0, all = 0;
        for (size_t i = 0; i < places.size() && places[i].y == places[0].y; ++i)
            there += room(i, time), ++all;
        return all > 0 ? there / all : 1;
    }
};

} // namespace

float SuccessGoodsInfo::springFrom(Vec3 chest)
{
    LayoutGroup::layOutAll(); // new cells have no place yet
    const Vec2 mouth = list->rect().toLocal(Vec2(chest));
    Spring spring{{mouth.x, mouth.y, 0}, {}, list->get<GridLayout>()->spacing.x};
    for (int i = 0; i < list->count(); ++i)
        spring.places.push_back(list->cell<Object>(i).localPosition());
    if (list->count() > 0)
        spring.step += list->cell<ItemCell>(0).rect().size().x;

    const auto stand = [this, spring, width = frame->rect().size().x](float part) {
        const float time = part * spring.seconds(), filled = spring.filled(time);
        frame->rect().setWidth(width * filled);
        frame->setAlpha(4 * filled);
        heading->setAlpha(2 * filled - 1);
        for (size_t i = 0; i < spring.places.size(); ++i) {
            Object &cell = list->cell<Object>(int(i));
            const float way = spring.way(i, time),
                        size = way > 0 ? lerp(0.3f, 1.f, eased(Ease::OutBack, way)) : 0;
            cell.setLocalPosition(spring.at(i, time));
            cell.setLocalScale({size, size, 1});
        }
    };
    stand(0);
    Tween::run(*list, spring.seconds(), stand).ease(Ease::Linear).realTime();
    start(chime(list->count(), Spring::leaves + Spring::lasts));
    return spring.seconds();
}

Routine SuccessGoodsInfo::chime(int cells, float first)
{
    co_await seconds(first);
    for (int i = 0; i < cells; ++i) {
        AudioManager::Instance().PlayButton("寻宝物品");
        co_await seconds(secondsBetweenCells);
    }
}

// --- The chase

Routine ChaseReels::roll(GoodsInfo base)
{
    constexpr size_t reels = 6;
    constexpr int levels = 5;
    const ChaseLevel chase = ModeHooks::chaseLevel();
    type->setSprite(GoodsLook::of(base.Type).icon);
    multis->show(chase.level + 1, levels);
    multiText->set("×" + toText(chase.multi));
    firstwin->setActive(chase.isFirstWin);
    GXHD->setActive(false);
    getThings->setActive(false);

    std::string finalValue = toText(base.Num);
    finalValue.insert(0, reels - std::min(reels, finalValue.size()), '0');
    numScrolls->fill<Object>(finalValue.size(), [](Object &, int) {});
    co_await seconds(1);
    ShowFinalValue(finalValue);
    co_await seconds(2.5f);
    const auto leading = int(finalValue.find_first_not_of('0')); // these noughts step back, but stay
    for (int k = 0; k < numScrolls->count(); ++k) {
        const Object &reel = numScrolls->cell<Object>(k);
        reel.get<Image>()->setAlpha(0);
        if (k < leading)
            for (Text *digit : reel.getAllBelow<Text>())
                digit->setAlpha(0.14f);
    }
    GXHD->setActive(true);
    AudioManager::Instance().PlayButton("coin");
    co_await seconds(0.1f);
    getThings->setActive(true);
}

// A reel is a strip of the ten digits behind a window. The last one stops first.
void ChaseReels::ShowFinalValue(const std::string &finalValue)
{
    for (int k = 0; k < numScrolls->count(); ++k) {
        const Ref<Object> strip = numScrolls->cell<Object>(k).child(0);
        const float top = strip->localPosition().y;
        const float step = strip->getOrAdd<RectTransform>().size().y / 10;
        const float stop = top + step * float(finalValue[size_t(k)] - '0');
        Tween::moveToY(*strip, top + step * 9, 0.2f)
            .ease(Ease::Linear)
            .loops(numScrolls->count() + 1 - k)
            .onEnd([=] { Tween::moveToY(*strip, stop, 1); });
    }
}

void ChaseReels::TestButtonJ()
{
    if (!HubState::AllowTestButton)
        return;
    const ChaseLevel chase = ModeHooks::chaseLevel();
    tsetTxt1->set("当前的组号是:" + toText(chase.ratePool));
    tsetTxt2->set("当前是第 " + toText(chase.rateProgress) + " 个概率");
}
