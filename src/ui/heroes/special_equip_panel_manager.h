/*
 * Declares a panel that is in one of three modes at a time: looking at zecters, feeding one with
 * others, or selling. The buttons lead from one mode to the next through enter(), and both cancel
 * buttons simply go back to looking. The hero and the zecters are held by shared pointers, so one
 * that leaves the bag stays valid for as long as the panel still points at it.
 */
#pragma once
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

struct HeroData;
struct ZectersData;

// The zecter of the hero window's hero, and the bag of all others: to wear them, to feed them to each other
// and to sell them.
class SpecialEquipPanelManager final : public BasePanel<SpecialEquipPanelManager> {
public:
    Ref<ItemCell> SEquipment, wearer, selectedCell;
    Ref<Text> Name, skill, ZecName, Describe, improved, gainedSkill;
    Ref<StatList> Attribute, comparison, gained; // gained: by feeding
    Ref<CellList> SEquipmentBackpack, ConsumableSEBox;
    Ref<ProgressBar> ExpSlider;
    Ref<StatLine> nextQuality;
    Ref<Cost> proceeds;
    Ref<Object> InfoShow, ImproveFace, SelectSellFace, bagButtons, selection, feedButtons, BtnAutoSelect,
        BtnCancelAutoSelect, BtnSureSell, BtnSelecteSell, choice, ImproveWorn, ImproveChosen, Done, Feed,
        Wear, TakeOff;
    FIELDS(SEquipment, wearer, selectedCell, Name, skill, ZecName, Describe, improved, gainedSkill, Attribute,
           comparison, gained, SEquipmentBackpack, ConsumableSEBox, ExpSlider, nextQuality, proceeds,
           InfoShow, ImproveFace, SelectSellFace, bagButtons, selection, feedButtons, BtnAutoSelect,
           BtnCancelAutoSelect, BtnSureSell, BtnSelecteSell, choice, ImproveWorn, ImproveChosen, Done, Feed,
           Wear, TakeOff)

    void _OnEnable() override;
    void _OnDisable() override;

    void Select(int pos);
    void BtnOfEquipSE();
    void BtnOfTakeOffSE();

    void BtnOfImproveCurrent();
    void BtnOfImproveBackpack();
    void BtnOfAutoSelect();
    void BtnOfCancelAutoSelect();
    void BtnOfSureImprove();
    void BtnOfCancelImprove() { enter(Mode::Look); }

    void BtnOfSelectSell();
    void BtnOfTick(int pos, bool isTick);
    void BtnOfSureSell();
    void BtnOfCancelSell() { enter(Mode::Look); }

    void CreatSE(); // spare
    OPERATIONS(Select, BtnOfEquipSE, BtnOfTakeOffSE, BtnOfImproveCurrent, BtnOfImproveBackpack,
               BtnOfAutoSelect, BtnOfCancelAutoSelect, BtnOfSureImprove, BtnOfCancelImprove, BtnOfSelectSell,
               BtnOfSureSell, BtnOfCancelSell, CreatSE)

private:
    using Zecter = std::shared_ptr<ZectersData>;
    // One value instead of two flags, so feeding and selling can't be on at the same time.
    enum class Mode { Look, Improve, Sell };

    // growing may be left out, as both cancel buttons do: only a mode in which something is fed
    // has a use for it.
    void enter(Mode next, Zecter growing = nullptr); // with nothing chosen
    void improve(const Zecter &zecter);
    void toggleMaterial(const Zecter &zecter);
    // By value: the caller may sort or filter its list without touching the bag, but the zecters
    // in it are shared.
    std::vector<Zecter> backpack() const; // without the one that is fed

    void refresh();
    void UpdateZecterInfo(const Zecter &zecter);
    void UpdateBackpack();
    void UpdateConsumeBox();

    std::shared_ptr<HeroData> role;
    Mode mode = Mode::Look;
    Zecter CurrentZecter, selected;
};
