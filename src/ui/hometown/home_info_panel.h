#pragma once
#include "features/hometown/home_save_data.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

class Image;

// Lies over a building, takes its taps and bears its sign.
class HomeUIUnit final : public Component {
public:
    Ref<Text> buildName, buildLv;
    Ref<ProgressBar> process;
    Ref<Object> locked, showIcon;
    Ref<Image> plate;
    Ref<Image> goods;   // what waits there
    Ref<Object> wanted; // points at the building that leads on
    FIELDS(buildName, buildLv, process, locked, showIcon, plate, goods, wanted)

    void show(HomeBuildingType type);
    void lateFrame() override { MoveWithCamera(); }

private:
    static bool leadsOn();
    void MoveWithCamera();
    HomeBuildingType homeType = HomeBuildingType::指挥塔;
};

// The overview of the island. Others open it as HomeDisplayPanel.
class HomeInfoPanel final : public BasePanel<HomeInfoPanel> {
public:
    Ref<CellList> labels;
    Ref<Text> fuel;
    FIELDS(labels, fuel)

    void _OnEnable() override;
    void Visit(int index);
    void BtnOfBackToMain();
    void BtnOfTestForClearDatas(); // spare: for developers
    OPERATIONS(Visit, BtnOfBackToMain, BtnOfTestForClearDatas)

private:
    void Refresh();
    void showLabels();
    Routine UnlockTips();
};
