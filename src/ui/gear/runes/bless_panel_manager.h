#pragma once
#include "inventory/gear_pages.h"
#include "inventory/window_pages.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

struct RunesData;

// A place for a rune on a hero.
struct RuneInfo {
    Ref<ItemCell> cell;
    Ref<Object> Arrows; // the waiting rune may go here
    FIELDS(cell, Arrows)
};

// Draws runes into the bag, and sets them into the holes of a hero. Opened by the hero window and by the hero
// journey.
class BlessPanelManager final : public BasePanel<BlessPanelManager>, public BlessPage {
public:
    Ref<Tabs> tabs;
    Ref<ModelStand> hero;
    std::array<RuneInfo, 8> equipPart;
    Ref<CellList> runeParent, ShowImage;
    Ref<Text> Capacity, runeName, Describe, Attribute, buttonName;
    Ref<Object> Equip, Cancel, Lock, Unlock, takeOffButton, Adbtn, Merge, SellPlain, Upgrade;
    Ref<ProgressBar> way; // of the light
    Ref<ItemCell> drawn;
    Ref<Toggle> checkAuto;
    Ref<Cost> BlessButton, diamondPrice;
    FIELDS(tabs, hero, equipPart, runeParent, ShowImage, way, Capacity, runeName, Describe, Attribute,
           buttonName, Equip, Cancel, Lock, Unlock, takeOffButton, Adbtn, drawn, checkAuto, BlessButton,
           diamondPrice, Merge, SellPlain, Upgrade)

    void _OnEnable() override;
    void _OnDisable() override;
    void RefreshBackpack(); // and chooses its first rune

    void BtnOfBless();
    void OnToggleValueChange(bool isOn);
    void BlessByDiamond();
    void BlessByAD();
    void chooseRune(int index);
    void ChooseEquipRune(int hole);
    void EquipButton();
    void CancelButton();
    void Back(); // from placing a rune, or else out of the window
    void TakeOffButton();
    void LockButton();
    void BtnOfUpgrade();
    void SellOneKey();
    void AskToComPound();
    void IsToComPound(bool yes); // the answer
    void ComPoundOneKey();
    void BtnTestAddRune(); // spare
    OPERATIONS(BtnOfBless, OnToggleValueChange, BlessByDiamond, BlessByAD, chooseRune, ChooseEquipRune,
               EquipButton, CancelButton, Back, TakeOffButton, LockButton, BtnOfUpgrade, SellOneKey,
               AskToComPound, IsToComPound, ComPoundOneKey, BtnTestAddRune)

private:
    enum Tab { Holes, Altar };
    using Rune = std::shared_ptr<RunesData>;

    void refresh();
    void refreshBlessPart();
    void refreshEquipPart();
    void refreshArrows();
    void refreshPackage();
    void refreshChoice();
    bool inBackpack() const;
    bool isBlessingAdvised() const;

    bool hasRoom();
    void Bless();
    Routine blessOnAndOn();
    void present(const Rune &rune);

    Rune RuneChoosen; // of the bag, or of a hole
    Rune RuneCreated;
    bool equipKey = false; // the chosen rune waits for a hole
    bool beginAuto = false;
    int purse = 0; // the gold with which this visit began
};
