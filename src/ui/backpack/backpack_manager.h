#pragma once
#include "economy/backpack/backpack.h"
#include "ui/backpack/backpack_tabs.h"
#include "windows/base_panel.h"

class RecyclingList;

// A cell of the backpack, which stands for another entry as the list scrolls.
class PackageGrid final : public Component {
public:
    int entry = 0;

    void Press();
    OPERATIONS(Press)
};

// All that the player holds, in six tabs: to look at, to use, to open and to sell. Opened by the main menu.
class BackpackManager final : public BasePanel<BackpackManager>, public Backpack {
public:
    Ref<Tabs> ButtonLabel;
    Ref<RecyclingList> Package;
    Ref<Image> tray; // below a handful
    Ref<Object> rowPattern, largePattern, namedPattern, emptyHint, detail, rateButton, managerButton;
    Ref<Object> selectSellButton, sellButton, cancelButton, More;
    Ref<Text> capacityText, entryName, ShowDescribe, actionText;
    std::vector<Ref<Text>> whereTo; // more of such things is to be had
    Ref<ItemCell> ShowInfo;
    Ref<CellList> ShowAttribute, gained;
    Ref<StatList> stats;
    Ref<Cost> proceeds;
    Ref<Object> HeroChosen; // for an advance volume
    Ref<Text> volumeName, volumeAbout;
    Ref<ModelStand> risen; // the chosen hero, with his stars before and after
    Ref<Stars> starsNow, starsThen;
    Ref<Object> rise;
    Ref<ItemCell> volumePicture; // until one is chosen
    Ref<CellList> heroLabels;
    Ref<Button> sureButton;
    FIELDS(ButtonLabel, Package, tray, rowPattern, largePattern, namedPattern, emptyHint, detail, rateButton,
           managerButton, selectSellButton, sellButton, cancelButton, More, capacityText, entryName,
           ShowDescribe, actionText, whereTo, ShowInfo, ShowAttribute, stats, gained, proceeds, HeroChosen,
           volumeName, volumeAbout, risen, starsNow, starsThen, rise, volumePicture, heroLabels, sureButton)

    void _OnEnable() override;
    void _OnDisable() override;
    void SetRedPoint() override;

    void refreshButtons(int value); // turns to a tab
    void refreshPackage();          // leaves the sale, and chooses the first entry
    void showInfo(int value);
    void ManagerButton();
    void RateButton();
    void ItemGetButton();
    void SelectToSell();
    void SellButton();
    void CancelButton() { refreshPackage(); }
    void ChooseHero(int value);
    void SureToUse();
    void CancelToUse();
    void Back();
    OPERATIONS(refreshButtons, showInfo, ManagerButton, RateButton, ItemGetButton, SelectToSell, SellButton,
               CancelButton, ChooseHero, SureToUse, CancelToUse, Back)

private:
    const BackpackTab &tab() const { return BackpackTab::all[ButtonID]; }
    std::shared_ptr<ItemData> chosenItem() const;

    void refresh();
    void AdjustGrid(int entries);
    void showRow(Object &row, int index) const;
    void showDetail();
    void showSale();
    void createHeroLabel();

    void GoToManagerPanel();
    void useProp();
    void openBag();

    int ButtonID = 0, SelectID = 0;
    std::shared_ptr<ItemData> volume; // what the question is about, and whom it offers
    std::vector<std::shared_ptr<HeroData>> heroes;
    int HeroID = -1;
    bool isSelling = false;
    int rowsInSight = 0;
};
