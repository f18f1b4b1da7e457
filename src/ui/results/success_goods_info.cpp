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
    SetGetPriceEffect();
}

void SuccessGoodsInfo::SetGetPriceEffect()
{
    for (int i = 0; i < list->count(); ++i)
        AnimatedEntrance::play(list->cell<Object>(i), 1.8f, secondsBetweenCells * float(i));
    if (list->isShown())
        start(chime(list->count()));
}

Routine SuccessGoodsInfo::chime(int cells)
{
    for (int i = 0; i < cells; ++i) {
        co_await seconds(secondsBetweenCells);
        AudioManager::Instance().PlayButton("寻宝物品");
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
    const auto leading = int(finalValue.find_first_not_of('0')); // these noughts step back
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
