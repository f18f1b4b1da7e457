#include "ui/shell/get_goods_window_manager.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "engine/core/stepping.h"
#include "engine/core/time.h"
#include "engine/tween/tween.h"
#include "engine/ui/layout.h"
#include "engine/world/animator.h"
#include "framework/notice/tips_window.h"
#include "framework/widgets/audio_manager.h"
#include "framework/widgets/buttons.h"
#include "framework/widgets/entrance.h"
#include "inventory/goods_look.h"
#include "shell/hub/displays.h"
#include "ui/kit/kit.h"

COMPONENT(GoodsUI)
WINDOW(GetGoodsWindowManager, ReceiveReward_Window)

void GoodsUI::flash()
{
    FlashEffect->setActive(true);
    AnimatedEntrance::play(*FlashEffect, 0.3f);
}

void GoodsUI::hidden()
{
    FlashEffect->setActive(false);
}

void GetGoodsWindowManager::_OnDisable()
{
    MButton::awaitPause(); // taps on "Thank you" buy nothing that lies below
    TipsWindow::Instance().OpenEquWindow(false);
    GoodsList.clear(); // first: an action may bring the next goods
    const auto actions = std::exchange(whenClosed, {});
    for (const auto &action : actions)
        guarded(*this, action);
}

static void tellCount(ItemCell &cell, const GoodsInfo &goods)
{
    const GoodsLook look = GoodsLook::of(int(goods.Type), goods.Quality);
    if (look.stars == 0 || goods.Num > 1)
        cell.show({look.icon, GoodsLook::named(int(goods.Type)), look.quality, 0, toText(goods.Num)});
}

void GetGoodsWindowManager::_OnEnable()
{
    if (OnClose)
        whenClosed.push_back(std::exchange(OnClose, nullptr));
    GoodsUIList->showGoods(GoodsList);
    for (size_t i = 0; i < GoodsList.size(); ++i) // here every single one counts
        tellCount(*GoodsUIList->cell<Object>(int(i)).getBelow<ItemCell>(true), GoodsList[i]);
    const auto newcomer = std::ranges::find_if(
        GoodsList, [](const GoodsInfo &goods) { return bool(DataManager::Roles.find(goods.Type)); });
    const bool isHeroic = newcomer != GoodsList.end();
    Parcel->setActive(!isHeroic);
    Newcomer->object().setActive(isHeroic);
    if (isHeroic) {
        Newcomer->show(HubDisplays::GetRoleModel(DataManager::Roles.find(newcomer->Type)->RoleModel));
        Animator &figure = Newcomer->model()->getOrAdd<Animator>();
        figure.unscaled = true; // the game stands still
        figure.play("Win");
    }
    fitCells(GoodsUIList->count());
    landing.stop();
    landing = start(SetGetItemAnimation());

    Tween::kill(*rays);
    Tween::rotateTo(*rays, {0, 0, -50}, 3, RotateMode::LocalAxisAdd).realTime();
}

// They lie beside the parcel or the hero, more than five in two rows, and the rest is scrolled to.
void GetGoodsWindowManager::fitCells(int count)
{
    constexpr int longestRow = 7, besideSubject = 5;
    constexpr float column = 166, edges = 20, oneRow = 216, twoRows = 444;
    const int columns = std::clamp(count <= besideSubject ? count : (count + 1) / 2, 1, longestRow);
    Subject->setActive(columns <= besideSubject);
    GoodsUIList->content->get<GridLayout>()->columns = columns;
    GoodsUIList->get<LayoutElement>()->preferred = {column * float(columns) + edges,
                                                    count > columns ? twoRows : oneRow};
}

Routine GetGoodsWindowManager::SetGetItemAnimation()
{
    constexpr float first = 0.15f, flight = 0.2f, longest = 1;
    const int count = GoodsUIList->count();
    const float step = std::min(ScaleDelayTime, longest / float(count + 1));
    allowClosing(false);
    for (int i = 0; i < count; ++i)
        AnimatedEntrance::play(GoodsUIList->cell<Object>(i), 2.4f, first + step * float(i));

    co_await unscaledSeconds(first + flight);
    for (int i = 0; i < count; ++i) {
        if (i > 0)
            co_await unscaledSeconds(step);
        OnUIComplete(GoodsUIList->cell<GoodsUI>(i));
    }
    allowClosing(true);
}

void GetGoodsWindowManager::OnUIComplete(GoodsUI &cell)
{
    cell.flash();
    AudioManager::Instance().PlayButton("寻宝物品");
}

void GetGoodsWindowManager::allowClosing(bool isAllowed)
{
    isCanClick = isAllowed;
    hint->setActive(isAllowed);
}

void GetGoodsWindowManager::BtnOfClosePanel()
{
    if (isCanClick)
        HidePanelSelf();
}
