// The three pop-ups of the equipment window.
#pragma once
#include "ui/gear/equipment/equipment_args.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"
#include <set>

// How a try at the next level went.
class EquipUpgradeResult final : public BasePanel<EquipUpgradeResult>, public EquipUpgradeArgs {
public:
    Ref<ItemCell> piece;
    Ref<Image> anvil;
    Ref<Text> pieceName, showType;
    Ref<StatList> attributes;
    Ref<CellList> gained;
    Ref<Object> effect_Success, effect_Failure, failure;
    FIELDS(piece, anvil, pieceName, showType, attributes, gained, effect_Success, effect_Failure, failure)

    void _OnEnable() override;
};

// A piece at its last level, four more of its kind and pyrelle become one of the highest quality.
class EquipBreakManager final : public BasePanel<EquipBreakManager>, public EquipBreakArgs {
public:
    Ref<ItemCell> mainEquip, newEquip;
    Ref<CellList> beSelectMaterialEquip, materialEquipList;
    Ref<Cost> price;
    Ref<Object> breakEffect;
    Ref<Text> picked, consumeTxt; // the price beside what the player has
    FIELDS(mainEquip, newEquip, beSelectMaterialEquip, materialEquipList, consumeTxt, price, breakEffect,
           picked)

    void _OnEnable() override;
    void _OnDisable() override;

    void BtnOfSelectMaterial(int i);
    void BtnOfDropMaterial(int box);
    void BtnOfBreak();
    void OnEffectOver();
    void ReWriteReturn();
    void TestAddPyrelle(); // spare
    OPERATIONS(BtnOfSelectMaterial, BtnOfDropMaterial, BtnOfBreak, OnEffectOver, ReWriteReturn,
               TestAddPyrelle)

private:
    using Piece = std::shared_ptr<EquipmentData>;

    void InitData();
    void showPossible();
    void RefreshUI();

    std::vector<Piece> materialList, beSelectmaterial;
    Piece newEquipment; // while the show of its making runs
};

// Draws one of the extra attributes of a piece anew, for diamonds.
class EquipmentRemouldManager final : public BasePanel<EquipmentRemouldManager>, public EquipRemouldArgs {
public:
    Ref<ItemCell> piece;
    Ref<Text> pieceName;
    Ref<CellList> equipAttribute, alternativeAttribute;
    Ref<Object> choice; // asks for one of several lines
    Ref<Cost> consume;
    FIELDS(piece, pieceName, equipAttribute, alternativeAttribute, choice, consume)

    void _OnEnable() override;
    void _OnDisable() override;

    void BtnOfSelect(int pos);
    void BtnOfChange();
    OPERATIONS(BtnOfSelect, BtnOfChange)

private:
    void RefreshUI();

    int beSelectedId = -1;
    std::set<int> swapped; // the rows that were drawn anew in this showing
};
