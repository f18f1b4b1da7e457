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
    Ref<Text> nextCrate;
    Ref<Object> effect; // flares up when fuel is collected
    Ref<Text> gained;
    Ref<Object> normalEffect;
    Ref<Image> flame; // burns while anything waits
    Ref<Object> btnFuel, btnReward;
    FIELDS(pot, crates, nextCrate, effect, gained, normalEffect, flame, btnFuel, btnReward)

    void created() override;
    void hidden() override { endEffect(); } // its routine has ended with the page
    void Refresh();
    void BtnOfCollectFuel();
    void BtnOfGetReward();
    // For developers
    void BtnOfTestForTimeReduce(); // spare
    void BtnOfTestForAddPower();   // spare
    OPERATIONS(BtnOfCollectFuel, BtnOfGetReward, BtnOfTestForTimeReduce, BtnOfTestForAddPower)

private:
    void RefreshFuel();
    void ReFreshReward();
    Routine PlayEffect(int fuel);
    void endEffect();
};

class HomeSFUnit final : public Component {
public:
    Ref<ProgressBar> slider;
    Ref<CellList> results; // what each place made
    Ref<Text> sum;         // most of it, together
    Ref<Object> shine;
    Ref<Image> flame;
    Ref<Cost> fuel;
    Ref<Button> btnStart, btnReward;
    FIELDS(slider, results, sum, shine, flame, fuel, btnStart, btnReward)

    void Refresh();
    void BtnOfStartPower();
    void BtnOfGetReward();
    void BtnOfSpeedUpWorking(); // spare: for developers
    OPERATIONS(BtnOfStartPower, BtnOfGetReward, BtnOfSpeedUpWorking)

private:
    void showSum(const TaskReward &made);
};

// A slot of the core cabin.
class BoxUnit final : public Component {
public:
    Ref<Text> boxName, terms;
    Ref<ItemCell> boxImg;
    Ref<Image> vision; // one of the things that it may bring
    Ref<ProgressBar> slider;
    Ref<Cost> fuel;
    Ref<Object> light; // shines while the slot is in use
    Ref<Object> offer, lock, startBtn;
    Ref<Button> endBtn;
    FIELDS(boxName, terms, boxImg, vision, slider, fuel, light, offer, lock, startBtn, endBtn)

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
    Ref<Text> kind, questName, level, terms;
    Ref<ItemCell> picture, prize;
    Ref<ProgressBar> slider;
    Ref<Image> badge;
    Ref<Button> startBtn, endBtn;
    Ref<Object> lasts, working, speedBtn;
    FIELDS(kind, questName, level, terms, picture, prize, slider, badge, startBtn, lasts, working, speedBtn,
           endBtn)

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
    void OutRefresh(int /*taskId*/) { RefreshTaskList(); }
    void BuildingLevelUpEvent(HomeBuildingType type);
    void RefreshTaskList(); // from its top, where the quests under way are
};

class HomeBuildingPanel final : public BasePanel<HomeBuildingPanel> {
public:
    Ref<Text> topName, buildingGrade, fuel;
    Ref<Object> advance; // to the building's next step
    Ref<CellList> properties;
    Ref<HomeCCUnit> tower;
    Ref<HomeSFUnit> furnace;
    Ref<HomeRCUnit> cabin;
    Ref<HomeAPUnit> airport;
    FIELDS(topName, buildingGrade, fuel, advance, properties, tower, furnace, cabin, airport)

    void _OnEnable() override;
    void BtnOfExitUpper(); // to the close-up
    void BtnOfAdvance();
    void ReturnUpperPanel(); // to the overview
    OPERATIONS(BtnOfExitUpper, BtnOfAdvance, ReturnUpperPanel)

private:
    void Refresh();
    void OpenBuildingWindow();
};

// What a core slot can yield.
class HomeReward_Window final : public BasePanel<HomeReward_Window> {
public:
    Ref<Image> orb;
    Ref<CellList> boxes;
    FIELDS(orb, boxes)

    static void OpenRewardWindow(const BuildCore &core);
    void _OnEnable() override;

private:
    static std::vector<int> GetMainItemIds(); // each once
    static inline std::vector<int> ItemIds, ItemNums;
    static inline std::string orbPicture;
};
