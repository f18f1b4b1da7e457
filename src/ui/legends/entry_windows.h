// The ways into the modes of single heroes.
#pragma once
#include "features/legends/legends.h"
#include "shell/main_menu/start_pop_ups.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

class OfferCard;
struct Offer;

// The four legends. One that is still closed leads to its hero's pop-up.
class LegendMissionSelect final : public BasePanel<LegendMissionSelect>, public Legends {
public:
    static inline int selected = 2;

    void _OnEnable() override { RefreshUI(); }

    void BtnOfSelectPanel(int id);
    void BtnOfLock();
    void BtnOfEnterMission();
    OPERATIONS(BtnOfSelectPanel, BtnOfLock, BtnOfEnterMission)

    Ref<Tabs> missionSelect;
    Ref<ModelStand> stand;
    Ref<Text> heroName, heroTitle, heroStory;
    Ref<Object> unlockButton, enterMissionButton;
    FIELDS(missionSelect, stand, heroName, heroTitle, heroStory, unlockButton, enterMissionButton)

private:
    void RefreshUI();
};

// Sells a legend's hero. Who has that hero is led to its mode.
class LegendOfferWindow : public Panel {
public:
    void _OnEnable() override;

    void BtnOfBuy();
    virtual void BtnOfExit() = 0;
    void BtnOfTestBuy(); // spare
    OPERATIONS(BtnOfBuy, BtnOfExit, BtnOfTestBuy)

    int payItem = 0;
    Ref<OfferCard> card;
    Ref<ItemCell> skill; // the hero's first, and what it does
    Ref<Text> skillWords;
    FIELDS(payItem, card, skill, skillWords)

protected:
    LegendOfferWindow(PanelName mode, const char *visit, const char *buy) : mode(mode), visit(visit), buy(buy)
    {
    }

private:
    const Offer &offer() const;
    int hero() const;
    void welcome();

    const PanelName mode;
    const char *const visit, *const buy; // the keys of the button's texts
};

class ActivityTamsivar final : public LegendOfferWindow,
                               public StartPopUp<PanelName::ActivityTamsivar_Window> {
public:
    ActivityTamsivar() : LegendOfferWindow(PanelName::TamsivarMainPanel, "rvo_257", "rvo_258") {}
    void BtnOfExit() override;
};

class ActivityPellan_Window final : public LegendOfferWindow,
                                    public StartPopUp<PanelName::ActivityPellan_Window> {
public:
    ActivityPellan_Window() : LegendOfferWindow(PanelName::PellanMainPanel, "rvo_259", "kqe_150") {}
    void BtnOfExit() override { HidePanelSelf(), passOn(); }
};

// Forlan is not sold: this tells whether his mode is open yet.
class ForlanActivityWindow final : public BasePanel<ForlanActivityWindow>,
                                   public StartPopUp<PanelName::ActivityForlan_Window> {
public:
    void _OnEnable() override;

    void BtnOfOpen(bool open);
    void BtnOfExit() { HidePanelSelf(), passOn(); }
    OPERATIONS(BtnOfOpen, BtnOfExit)

    Ref<Object> lockShow, unlockShow;
    Ref<ProgressBar> way; // to the level that opens it
    FIELDS(lockShow, unlockShow, way)
};
