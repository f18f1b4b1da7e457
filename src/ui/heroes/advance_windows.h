#pragma once
// A hero's next star: paying for it, with fragments or with a volume, and its celebration.
#include "ui/heroes/hero_args.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

class HeroBadge;

// Shows what the next star brings, and sells it for fragments and gold. Opened by the hero window.
class HerosAdvanceManager final : public BasePanel<HerosAdvanceManager>, public HerosAdvanceArgs {
public:
    Ref<ModelStand> Model;
    Ref<HeroBadge> badge;
    Ref<Stars> NowInfo, AdvancedInfo;
    Ref<StatList> values, chances; // what grows, and what no star changes
    Ref<FactLine> levelCap;
    Ref<ItemCell> debris, newSkill;
    Ref<Text> debrisName, newSkillName, newSkillInfo;
    Ref<Object> skillBox;
    Ref<Button> BtnSure;
    Ref<Cost> AdvancedCount;
    FIELDS(badge, Model, NowInfo, AdvancedInfo, values, chances, levelCap, debris, newSkill, debrisName,
           newSkillName, newSkillInfo, skillBox, BtnSure, AdvancedCount)

    static bool IsPlayerTeah(); // lesson 16 is due, until it has begun: who is taught gets a gift

    void _OnEnable() override;
    void _OnDisable() override;

    void BtnOfSure();
    void BtnUseAdvancedVolume();
    void BtnAddDebris();
    void UpdateHeroPanelInfo(); // spare
    void BtnOfTest();
    void CreatAdvanceValum(); // spare
    OPERATIONS(BtnOfSure, BtnUseAdvancedVolume, BtnAddDebris, UpdateHeroPanelInfo, BtnOfTest,
               CreatAdvanceValum)

private:
    void refresh();
    void teach();
    void celebrate();
    std::function<void()> whenShort();
    void offerGold();
    void offerFragments();
};

// Asks before an advance volume is spent. Opened by the list of volumes and by the backpack.
class MakeSureUseAdvancedManager final : public BasePanel<MakeSureUseAdvancedManager>,
                                         public MakeSureUseAdvancedArgs {
public:
    Ref<HeroBadge> before, after;
    Ref<StatList> values;
    Ref<Cost> price;
    FIELDS(before, after, values, price)

    void _OnEnable() override;
    void _OnDisable() override { IsFromTeamPanle = false; }

    void ClickSure();
    void ClickCancel() { HidePanelSelf(); }
    OPERATIONS(ClickSure, ClickCancel)
};

// The hero appears in a burst of light, its stars land, and its new values follow.
class CompleteAdvanceManager final : public BasePanel<CompleteAdvanceManager>, public CompleteAdvanceArgs {
public:
    std::vector<Ref<Object>> CallEffect;
    Ref<Object> scene, HeroNatureParent;
    Ref<ModelStand> ModelParentNode;
    Ref<Stars> EffectStarParent;
    Ref<Image> Tag;
    Ref<Text> Name, Level;
    Ref<StatList> values;
    FIELDS(CallEffect, scene, HeroNatureParent, ModelParentNode, EffectStarParent, Tag, Name, Level, values)

    void _OnEnable() override;
    void _OnDisable() override;

    void BtnExit() { ShowPanel(backPanel); }
    OPERATIONS(BtnExit)

private:
    Routine present();
    void showValues(const HeroData &grown);
};
