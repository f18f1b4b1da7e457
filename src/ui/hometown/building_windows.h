// A building from near by, its next step, and the hastening of work.
#pragma once
#include "features/hometown/home_save_data.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

class Button;
class HomeUIUnit;
struct BuildAdvance;
struct HomeBuildingData;

namespace hometown {
void showEffects(CellList &facts, const HomeBuildingData &building);
void showWhetherPaid(const Object &nextStep, const HomeBuildingData &building); // only then it may be gold
}

class HomeCameraNearPanel final : public BasePanel<HomeCameraNearPanel> {
public:
    Ref<Text> topName, buildGrade, buildDesc, targetBuildingLv, workingTips;
    Ref<Object> norParent, unOpened, workProcess, speedUp, steps, needs, access;
    Ref<Button> levelup, remake;
    Ref<CellList> properties, items;
    Ref<ProgressBar> slider;
    Ref<HomeUIUnit> sign;
    FIELDS(topName, buildGrade, buildDesc, targetBuildingLv, workingTips, norParent, unOpened, workProcess,
           levelup, remake, speedUp, steps, needs, access, properties, items, slider, sign)

    void _OnEnable() override;
    void BtnOfLevelUp() { ShowPanel(PanelName::HomeAdvance_Window); } // which knows the next step
    void BtnOfRemake() { BtnOfLevelUp(); }
    void BtnOfSpeedUp();
    void BtnOfAccess();
    void ReturnUpperPanel();
    OPERATIONS(BtnOfLevelUp, BtnOfRemake, BtnOfSpeedUp, BtnOfAccess, ReturnUpperPanel)

private:
    void Refresh();
    void RefreshProperty();
    void CheckProcess();
    void StartAdvanceTask();
    void showMaterials(const HomeBuildingData &building);
    void SliderProcessing();
    float headStart = 0; // of the bar over the work
};

// The upgrade or the remake, whichever comes next.
class HomeAdvance_Window final : public BasePanel<HomeAdvance_Window> {
public:
    static inline Event<> StartAdvanceTask; // the player wants it: the close-up below begins it

    Ref<Text> topName, remakeText, spendTime;
    Ref<Object> site; // where the building stands
    Ref<CellList> changes, materials;
    Ref<FactLine> priceCount, VIP;
    Ref<Cost> price;
    FIELDS(topName, remakeText, spendTime, site, changes, materials, priceCount, VIP, price)

    void _OnEnable() override;
    void BtnOfOpenProcess();
    void BtnOfTestAddMaterials(); // spare: for developers
    OPERATIONS(BtnOfOpenProcess, BtnOfTestAddMaterials)

private:
    void Refresh();
    void SetBuildingAdvanceData(const BuildAdvance &cost);
    void SetBuildingLevelProp(const HomeBuildingData &building);
    void SetBuildingBreakProp(const HomeBuildingData &building);
};

class HomeSpeedUp_Window final : public BasePanel<HomeSpeedUp_Window> {
public:
    Ref<CellList> speedItems;
    Ref<Text> chosenName;
    Ref<AmountPicker> amount;
    Ref<FactLine> countText, speedTime, lastTime;
    Ref<ProgressBar> work;
    Ref<Button> btnOk;
    FIELDS(speedItems, chosenName, amount, countText, speedTime, lastTime, work, btnOk)

    static void OpenSpeedUpWindow(HomeSpeedType speedType,
                                  int quest = 0); // for the building that is looked at
    void _OnEnable() override;
    void OnClickItem(int place);
    void Refresh();
    void BtnOfOk();
    void BtnOfTestCreateBuildThing() { grantForTest(HomeSpeedType::建筑加速); } // spare
    void BtnOfTestCreateTaskThing() { grantForTest(HomeSpeedType::远征加速); }  // spare
    OPERATIONS(OnClickItem, Refresh, BtnOfOk, BtnOfTestCreateBuildThing, BtnOfTestCreateTaskThing)

private:
    void grantForTest(HomeSpeedType speedType);
    static inline HomeSpeedType sType = HomeSpeedType::建筑加速;
    static inline int taskId = 0;
    int selectedItemId = 0;
};

// A frame for an upgrade, with captions by their keys. It has no PanelName: make
// "hometown/HomeUpGrade_Window".
class HomeUpGrade_Window final : public Component {
public:
    std::string topTxt = "home_2", needMaterialTxt = "home_3";
    Ref<Text> topText, needMaterialText;
    FIELDS(topTxt, needMaterialTxt, topText, needMaterialText)

    void created() override;
    void Close() { object().setActive(false); }
    OPERATIONS(Close)
};

// The two names at the head of such a frame.
class HomeAdvanceData final : public Component {
public:
    Ref<Text> topName, secondName;
    FIELDS(topName, secondName)

    void TopName(const std::string &name);    // spare
    void SecondName(const std::string &name); // spare
};
