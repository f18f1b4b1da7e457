// Inside a building: a page for each kind.
#pragma once
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

class Button;
class Image;
struct AirPortTask;
struct BuildCore;

class HomeCCUnit final : public Component {
public:
    Ref<ProgressBar> pot;
    Ref<CellList> crates;
    Ref<FactLine> timeText;
    Ref<Object> effect; // flares up when fuel is collected
    Ref<Text> gained;
    Ref<Object> normalEffect;
    FIELDS(pot, crates, timeText, effect, gained, normalEffect)

    void created() override;
    void hidden() override;
    void Refresh();
    void BtnOfCollectFuel();
    void BtnOfGetReward();
    // For developers
    void BtnOfTestForTimeReduce();
    void BtnOfTestForAddPower();
    OPERATIONS(BtnOfCollectFuel, BtnOfGetReward, BtnOfTestForTimeReduce, BtnOfTestForAddPower)

private:
    Routine PlayEffect(int fuel);
};

class HomeSFUnit final : public Component {
public:
    Ref<ProgressBar> slider;
    Ref<CellList> results;
    Ref<FactLine> powerText;
    Ref<Button> btnStart, btnReward;
    FIELDS(slider, results, powerText, btnStart, btnReward)

    void Refresh();
    void BtnOfStartPower();
    void BtnOfGetReward();
    void BtnOfSpeedUpWorking(); // for developers
    OPERATIONS(BtnOfStartPower, BtnOfGetReward, BtnOfSpeedUpWorking)
};

// A slot of the core cabin.
class BoxUnit final : public Component {
public:
    Ref<Text> boxName, terms;
    Ref<ItemCell> boxImg;
    Ref<ProgressBar> slider;
    Ref<Image> light; // burns while the slot is in use
    Ref<Object> startBtn;
    Ref<Button> endBtn;
    FIELDS(boxName, terms, boxImg, slider, light, startBtn, endBtn)

    void show(const BuildCore &core);
};

class HomeRCUnit final : public Component {
public:
    Ref<CellList> boxes;
    FIELDS(boxes)

    void Refresh();
    void StartRC(int index);
    void EndRC(int index);
    void DisplayReward(int index);
    OPERATIONS(StartRC, EndRC, DisplayReward)
};

// A quest of an airport.
class TaskUnit final : public Component {
public:
    Ref<Text> questName, terms;
    Ref<ItemCell> picture, prize;
    Ref<ProgressBar> slider;
    Ref<Image> badge;
    Ref<Button> startBtn;
    Ref<Object> working, speedBtn, endBtn, done;
    FIELDS(questName, terms, picture, prize, slider, badge, startBtn, working, speedBtn, endBtn, done)

    int ID = 0;
    void show(const AirPortTask &task);
};

class HomeAPUnit final : public Component {
public:
    Ref<CellList> quests;
    Ref<Text> refreshTime;
    Ref<Cost> redraw;
    FIELDS(quests, refreshTime, redraw)

    void shown() override;
    void hidden() override;
    void Refresh();
    void StartBtn(int index);
    void SpeedBtn(int index);
    void EndBtn(int index);
    void BtnOfReset();
    OPERATIONS(StartBtn, SpeedBtn, EndBtn, BtnOfReset)

private:
    void RefreshTaskList(); // from its top, where the quests under way are
};

class HomeBuildingPanel final : public BasePanel<HomeBuildingPanel> {
public:
    Ref<Text> topName, buildingGrade, fuel;
    Ref<CellList> properties;
    Ref<HomeCCUnit> tower;
    Ref<HomeSFUnit> furnace;
    Ref<HomeRCUnit> cabin;
    Ref<HomeAPUnit> airport;
    FIELDS(topName, buildingGrade, fuel, properties, tower, furnace, cabin, airport)

    void _OnEnable() override;
    void BtnOfExitUpper();   // to the close-up
    void ReturnUpperPanel(); // to the overview
    OPERATIONS(BtnOfExitUpper, ReturnUpperPanel)

private:
    void Refresh();
};

// What a core slot can yield.
class HomeReward_Window final : public BasePanel<HomeReward_Window> {
public:
    static inline std::vector<int> ItemIds;
    Ref<CellList> boxes;
    FIELDS(boxes)

    void _OnEnable() override;
};
