/*
 * Leaves goods and a closing callback in static state for the gains window, then opens it. The
 * overloads of SetGetWindowUI all end in the one that takes a list, and it fills the state before
 * it opens the panel, which reads it from there. A later call replaces both goods and callback.
 */
#include "inventory/grants/gains.h"
#include "windows/ui_manager_base.h"

std::vector<GoodsInfo> GainedGoodsState::GoodsList;
std::function<void()> GainedGoodsState::OnClose;

void GainedGoodsState::OnShow(std::vector<GoodsInfo> goodsList, std::function<void()> onClose)
{
    GoodsList = std::move(goodsList);
    OnClose = std::move(onClose);
}

void GainedGoods::SetGetWindowUI(std::vector<GoodsInfo> goodsInfo, std::function<void()> onClose)
{
    GainedGoodsState::OnShow(std::move(goodsInfo), std::move(onClose));
    UIManagerBase::Instances->OpenPanel(PanelName::ReceiveReward_Window);
}

void GainedGoods::SetGetWindowUI(const std::vector<int> &Items, const std::vector<int> &Num,
                                 const std::vector<int> &Quality, std::function<void()> onClose)
{
    std::vector<GoodsInfo> goods;
    // Num needs an entry for each item, or at() throws. Quality may be shorter.
    for (size_t i = 0; i < Items.size(); ++i)
        goods.emplace_back(Items[i], Num.at(i), i < Quality.size() ? Quality[i] : 0);
    SetGetWindowUI(std::move(goods), std::move(onClose));
}

void GainedGoods::SetGetWindowUI(ItemId ItemsId, int Num, int Quality, std::function<void()> onClose)
{
    SetGetWindowUI({GoodsInfo(ItemsId, Num, Quality)}, std::move(onClose));
}
