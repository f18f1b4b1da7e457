#pragma once
#include "ui/heroes/hero_args.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

class HerosPanelManager;
class SuitMarker;

// A page of the hero window. It draws the window's hero.
class HeroTab : public Component {
public:
    virtual void select() {} // the player turned to it
    virtual void refresh() = 0;

protected:
    static HerosPanelManager &window();
    static HeroData &hero() { return *HerosPanelArgs::role; }
};

// One of the player's heroes with all that it wears, and the ways to make it grow. Opened by the main menu,
// the line-up, and whatever else sets `role`.
class HerosPanelManager final : public BasePanel<HerosPanelManager>, public HerosPanelArgs {
public:
    enum Tab { Info, Skills, Runes, Skins, Ties };

    Ref<Text> Name, ZecterName, specailName;
    Ref<Image> Tag;
    Ref<Stars> Star;
    Ref<RollingNumber> rolePower;
    Ref<ModelStand> Model;
    std::vector<Ref<ItemCell>> Equipmens;
    Ref<ItemCell> Zecter, forSpecial;
    Ref<SuitMarker> Suit;
    Ref<CellList> roster;
    Ref<Tabs> tabs;
    FIELDS(Name, ZecterName, specailName, Tag, Star, rolePower, Model, Equipmens, Zecter, forSpecial, Suit,
           roster, tabs)

    void _OnEnable() override;
    void _OnDisable() override;
    void SetRedPoint() override;
    PanelName CheckCondition(PanelName name) override;
    void UpdateHerosPanelInfo();
    void UpdatePower();
    void celebrate();      // the hero has grown
    bool hasGrown = false; // since the window showed him

    void BtnOfSelectPanel(int ID);
    void BtnChangeRole(int num);
    void BtnChooseRole(int place);
    void BtnOfEquipment(int slot);
    void BtnOfZecter() { ShowPanel(PanelName::SpecialEquipmentPanel); }
    void BtnOfEquipBless();
    void BtnOfSpecial();

    // For developers
    void BtnOfTestAdvance(); // spare
    void BtnOfTestMaxLevel();
    void BtnOfTestAddTiesMatrial(); // spare
    void BtnOfTestSkillUpgrade();   // spare
    void BtnOfAddRanveilDebris();   // spare
    OPERATIONS(BtnOfSelectPanel, BtnChangeRole, BtnChooseRole, BtnOfEquipment, BtnOfZecter, BtnOfEquipBless,
               BtnOfSpecial, BtnOfTestAdvance, BtnOfTestMaxLevel, BtnOfTestAddTiesMatrial,
               BtnOfTestSkillUpgrade, BtnOfAddRanveilDebris)

private:
    void SetBaseInfo();
    void showRoster();
    HeroTab &page() const;

    Tab tab = Info;
    // In the order of this visit's beginning: the roster sorts itself anew whenever a hero grows.
    std::vector<int> heroIds;
};
