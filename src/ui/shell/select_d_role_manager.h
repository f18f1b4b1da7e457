#pragma once
#include "shell/first_hero.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

// One of the three, on a stand.
class CandidateCard final : public PointerTarget {
public:
    Ref<ModelStand> stand;
    Ref<Text> heroName, epithet;
    Ref<Image> sign;
    Ref<Object> SelectPanel; // the light on the chosen one
    FIELDS(stand, heroName, epithet, sign, SelectPanel)

    void show(const HeroData &hero);
    void setChosen(bool isChosen);

    // The arrows choose whom they reach.
    bool takes(Pointer::Kind kind) const override { return kind == Pointer::Select; }
    void pointer(Pointer::Kind kind, const Pointer &pointer) override;
};

// A new player chooses the first hero, or buys all three. Opened after the first fight, or by the cover when
// the game was left before the choice.
class SelectDRoleManager final : public BasePanel<SelectDRoleManager>, public FirstHero {
public:
    Ref<CellList> Roles;
    Ref<Text> SkillDescrib, sureCaption;
    Ref<Object> RanveilsGiftButton, BuyAllPanel, Ask, Take;
    Ref<Cost> price;
    FIELDS(Roles, SkillDescrib, sureCaption, RanveilsGiftButton, BuyAllPanel, Ask, Take, price)

    void _Awake() override;
    void _OnEnable() override;
    void BtnOfSelectRole(int id);
    void BtnOfSureSelect();
    void BtnOpenBuyAll(bool isOpen) { BuyAllPanel->setActive(isOpen); }
    void BtnOfSelectAll();
    void BtnOfBack() { BtnOpenBuyAll(false); } // there is no way past the choice
    OPERATIONS(BtnOfSelectRole, BtnOfSureSelect, BtnOpenBuyAll, BtnOfSelectAll, BtnOfBack)

private:
    void offer(bool isChosen);
    void present(const std::shared_ptr<HeroData> &leader);

    int beSelectRoleID = 0; // among the candidates
};
