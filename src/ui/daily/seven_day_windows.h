#pragma once
#include "engine/ui/gold_button.h"
#include "features/daily/seven_days/seven_day_data_manager.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"
#include "windows/lasting.h"

struct GiftBoxData;

// A reward at its place on the bar of experience.
class SevenDayRewardItem final : public Component {
public:
    Ref<ItemCell> goods;
    Ref<Text> scoreText;
    Ref<GoldButton> Collect; // in its place
    FIELDS(goods, scoreText, Collect)

    void UpdateInfos(const SevenDayReward &reward);
};

// The tasks of the first week, day by day, and the rewards that their experience unlocks. Opened by the main
// menu while the week lasts.
class SevenDayPanel final : public BasePanel<SevenDayPanel>, public SevenDayDataManager {
public:
    Ref<Tabs> SevenDayBtns;
    Ref<CellList> TasksScroll;
    Ref<ProgressBar> ExpProgressBar;
    Ref<Text> ExpNumText, RemainTimeText;
    Ref<Object> CollectAll;
    FIELDS(SevenDayBtns, TasksScroll, ExpProgressBar, ExpNumText, RemainTimeText, CollectAll)

    void _Awake() override;
    void _OnEnable() override;
    void frame() override;

    void SelectDay(int index);
    void BtnGoto(int index);
    void BtnReceive(int index);
    void BtnCollectAll();
    void BtnReceiveReward(int index);
    void BtnBuyExp() { ShowPanel(PanelName::BuySevenDayExp_Window); }
    void TestAddCompleteTimes(int index); // spare
    void TestAddDay() { SevenDayDataManager::TestAddDay(); }
    void TestClearData() { SevenDayDataManager::TestClearData(); }
    void TestAddExp() { SevenDayDataManager::TestAddExp(); }
    OPERATIONS(SelectDay, BtnGoto, BtnReceive, BtnCollectAll, BtnReceiveReward, BtnBuyExp,
               TestAddCompleteTimes, TestAddDay, TestClearData, TestAddExp)

private:
    void UpdateInfos();
    void OnTaskProgressChange(const SevenDayTask * /*none: any*/) { UpdateInfos(); }
    void UpdateSevenDayBtns();
    void UpdateTasks();
    void UpdateExpNum();
    void UpdateRewardItems();
    void PanelJump(const SevenDayTask &task);
    static Routine OpenHomeScene();

    int &selectDayIndex = lasting<int>("SevenDayPanel.day", -1); // none yet
    std::vector<Task> sevenDayTasks;
};

// A box for sale.
class SevenDayChargeItem final : public Component {
public:
    Ref<Text> chargeItemName, priceText;
    Ref<Image> picture;
    Ref<CellList> items;
    Ref<Object> best;
    FIELDS(chargeItemName, priceText, picture, items, best)

    void Init(const GiftBoxData &box);
};

// Sells boxes with the week's experience.
class BuySevenDayExpWindow final : public BasePanel<BuySevenDayExpWindow> {
public:
    std::vector<int> BoxIDs;
    Ref<CellList> ChargeItemsParent;
    FIELDS(BoxIDs, ChargeItemsParent)

    void _OnEnable() override;
    void BtnCharge(int index);
    OPERATIONS(BtnCharge)
};

// Announces the week. It has no PanelName: whoever wants it makes "daily/SevenDayActivityWindow".
class SevenDayActivityWindow final : public Component {
public:
    Ref<CellList> prizes; // but for the greatest, who stands above them
    FIELDS(prizes)

    void shown() override;
    void BtnOfOpenSevenDay();
    void Close();
    OPERATIONS(BtnOfOpenSevenDay, Close)
};
