// The pop-ups that serve all games of chance: their tickets and prizes.
#include "inventory/goods_look.h"
#include "ui/events/ticket_args.h"
#include "ui/kit/kit.h"
#include "windows/base_panel.h"

// What a ticket opens.
static const char *treasureOf(int ticket)
{
    constexpr int scissors = 31;
    return ticket == scissors ? "pouch" : "events_GoldenEgg";
}

class BuyXiaoJianDaoWindow final : public BasePanel<BuyXiaoJianDaoWindow>, public TicketSale {
public:
    Ref<ItemCell> stoneImage;
    Ref<Text> stoneNameTxt;
    Ref<AmountPicker> showBuyNum;
    Ref<Cost> showTotalPrice;
    Ref<Image> treasure;
    FIELDS(stoneImage, stoneNameTxt, showBuyNum, showTotalPrice, treasure)

    void _OnEnable() override
    {
        treasure->setSprite(treasureOf(itemId));
        showBuyNum->setRange(0, MAX_BUY_NUM);
        showBuyNum->set(wantBuyNum);
        Refresh();
    }
    void Refresh()
    {
        wantBuyNum = showBuyNum->value();
        stoneImage->show(itemId);
        stoneNameTxt->set(GoodsLook::of(itemId).name + "<color=#ECB50F> x" + toText(wantBuyNum) + "</color>");
        showTotalPrice->show(Currencies::Diamond, price * wantBuyNum);
    }
    void BtnOfSureBuy()
    {
        if (wantBuyNum < 1)
            return toast("rvo_285");
        if (!buy())
            return;
        showBuyNum->set(0); // who taps on after "Thank you" buys no more of them
        Refresh();
    }
    OPERATIONS(Refresh, BtnOfSureBuy)
};
WINDOW(BuyXiaoJianDaoWindow, BuyXiaoJianDao_Window)

class NoEnoughXJDWindow final : public BasePanel<NoEnoughXJDWindow> {
public:
    Ref<ItemCell> stoneImage;
    Ref<Image> treasure;
    Ref<Text> ticketName, missing;
    FIELDS(stoneImage, treasure, ticketName, missing)

    void _OnEnable() override
    {
        treasure->setSprite(treasureOf(TicketSale::itemId));
        ticketName->set(GoodsLook::of(TicketSale::itemId).name);
        stoneImage->show(TicketSale::itemId);
        missing->set(text("events_missing",
                          TicketSale::wantBuyNum - ItemsManager::Instances().GetItems(TicketSale::itemId)));
    }
    void BtnOfGoBuyStone()
    {
        HidePanelSelf();
        UIManagerBase::Instances->OpenPanel(PanelName::BuyXiaoJianDao_Window);
    }
    OPERATIONS(BtnOfGoBuyStone)
};
WINDOW(NoEnoughXJDWindow, NoEnoughXJD_Window)

// The first are the rarest.
class FuDaiPreviewWindow final : public BasePanel<FuDaiPreviewWindow>, public FuDaiPreviewArgs {
public:
    Ref<CellList> best, gridList;
    FIELDS(best, gridList)

    void _OnEnable() override
    {
        const std::span<const int> all = iconId;
        const size_t large = std::min<size_t>(all.size(), 3);
        best->fill<Object>(all.first(large),
                           [](Object &thing, int id) { thing.find("Piece")->get<ItemCell>()->show(id); });
        gridList->fill<ItemCell>(all.subspan(large), [](ItemCell &cell, int id) { cell.show(id); });
    }
};
WINDOW(FuDaiPreviewWindow, FuDaiPreview_Window)
