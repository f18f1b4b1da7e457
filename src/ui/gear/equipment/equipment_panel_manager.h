#pragma once
#include "inventory/window_pages.h"
#include "ui/heroes/suit_panel.h"
#include "windows/base_panel.h"

class CompentLanguageSet;
struct EquipmentData;

// Which of them will come is drawn: they take turns in the cell.
Routine showInTurn(Ref<ItemCell> cell, std::vector<std::shared_ptr<const EquipmentData>> pieces);

// The four pieces that a hero wears, beside the spare ones. On the first tab the player changes, sells and
// strengthens them, on the second five become a better one. Opened by the hero window, by the notice of a
// new piece, and by tasks.
class EquipmentPanelManager final : public BasePanel<EquipmentPanelManager>, public EquipmentPage {
public:
    using Piece = std::shared_ptr<EquipmentData>;

    void _OnEnable() override;
    void _OnDisable() override;
    void refresh();

    // --- Wearing and selling: equipment_panel_manager.cpp

    Ref<Tabs> tabs;
    Ref<ModelStand> hero;
    Ref<SuitMarker> Suit;
    Ref<Text> power;
    Ref<CellList> Equipments, Grid;
    Ref<Object> heroBox, BtnEquiped, BtnTakeOff, BtnSelectToSell, BtnSell, BtnCancelSell;
    Ref<Cost> proceeds;

    void BtnOfSelectPanel(int i);
    void BtnOfSelectEquipment(int ID);
    void BtnOfSelectInBackpack(int Pos);
    void BtnOfEquipEquipment();
    void BtnOfTakeOff();
    void BtnOfSelectToSell();
    void BtnOfTick(int pos, bool isAdd);
    void BtnOfSell();
    void BtnOfCancelSell();
    void BtnOfShowAd() { ShowPanel(PanelName::EquipmentBoostAdGift_Window); }
    void CreatE();        // spare
    void CreatMaterial(); // spare

    // --- The chosen piece: levelling.cpp

    Ref<Object> details, noPiece, CanAddLevel, BtnBreak, BtnResetAttribute, swap;
    Ref<ItemCell> CurrentEquip;
    Ref<CompentLanguageSet> noPieceNote;
    Ref<Text> CurrentEquipName, EquipmentsInfo, MaxTip;
    Ref<FactLine> pieceLevel, successRate;
    Ref<StatList> attributes, comparison; // with the next level, and with what is worn
    Ref<CellList> gained, Material;
    Ref<Cost> BtnCoinLvUp, OneKeyDiamond;
    Ref<Object> BtnDiamondLvUp;
    Ref<Text> diamondCaption;

    void BtnOfCoinLevelUp();
    void BtnOfDiamondLevelUp();
    void BtnOfBreak();
    void BtnOfRemould();
    void BtnOfTestMaxLevel();

    // --- Five into one: melting.cpp

    Ref<CellList> GridOfCom, Compound;
    Ref<ItemCell> NewEquipment;
    Ref<Text> EquipmentsInfoOfCom, NewEquipmentName, picked;
    Ref<Object> compoundGlow, BtnOneKey;
    Ref<Cost> BtnCompound;

    void BtnOfPutIn(int Pos);
    void BtnOfTakeOut(int Pos);
    void BtnOfOneKeyPutIn();
    void BtnOfCompound();

    FIELDS(tabs, heroBox, hero, Suit, power, Equipments, Grid, BtnEquiped, BtnTakeOff, BtnSelectToSell,
           BtnSell, BtnCancelSell, proceeds, details, noPiece, noPieceNote, CanAddLevel, BtnBreak,
           BtnResetAttribute, CurrentEquip, CurrentEquipName, EquipmentsInfo, MaxTip, pieceLevel, successRate,
           attributes, comparison, swap, gained, Material, BtnCoinLvUp, OneKeyDiamond, BtnDiamondLvUp,
           diamondCaption, GridOfCom, Compound, NewEquipment, EquipmentsInfoOfCom, NewEquipmentName,
           compoundGlow, BtnCompound, BtnOneKey, picked)
    OPERATIONS(BtnOfSelectPanel, BtnOfSelectEquipment, BtnOfSelectInBackpack, BtnOfEquipEquipment,
               BtnOfTakeOff, BtnOfSelectToSell, BtnOfSell, BtnOfCancelSell, BtnOfShowAd, CreatE,
               CreatMaterial, BtnOfCoinLevelUp, BtnOfDiamondLevelUp, BtnOfBreak, BtnOfRemould,
               BtnOfTestMaxLevel, BtnOfPutIn, BtnOfTakeOut, BtnOfOneKeyPutIn, BtnOfCompound)

private:
    enum Tab { Levelling, Melting };

    std::vector<Piece> EquipInBackpack() const; // the spare ones for the chosen slot
    Piece wornPiece() const;
    bool isBestToWear(const Piece &piece) const;
    Piece pieceToPutOn() const; // the best one, while the chosen slot is empty and no piece is chosen
    bool HaveEquipInCurBox() const { return wornPiece() != nullptr; }
    void selectFirstSpare();
    void showHero();
    void RefreshShowSuit(); // while the chosen piece belongs to a set of the hero
    void UpdateEquipBox();
    void UpdateBackpacks();
    void UpdateButtonShow();
    void ShowTakeOffButton(bool isShow);

    void UpdateLevelBox();
    void ShowEquipmentInfo(const EquipmentData &equip, bool showYetEquip);
    void UpdateMaterialBox();
    void UpdateBreakButton();
    void levelled();
    void showResult(bool isSuccess);

    void UpdateCompoundBackpack();
    void UpdateCompoundBox();
    void ResetCompoundData();

    Piece beUpgreadeEquip; // the chosen one, worn or spare
    Piece melted;          // stays on the anvil until the next piece goes in
    Piece putIn;           // the last one that went in
    RunningRoutine possible;
    bool isSelling = false;
};
