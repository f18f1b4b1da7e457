// The windows of videos that are about one hero.
#pragma once
#include "data/stages/fight_setup.h"
#include "economy/videos/video_gifts.h"
#include "inventory/window_pages.h"
#include "ui/videos/video_window.h"

// A newcomer picks one hero, for the first video ever. It comes up unasked.
class NewSelectRoleAdGiftManager final : public BasePanel<NewSelectRoleAdGiftManager> {
public:
    Ref<CellList> scroller;
    Ref<ModelStand> ModelParent;
    Ref<Text> heroName, owned;
    FIELDS(scroller, ModelParent, heroName, owned)

    void _OnEnable() override;
    void Select(int index);
    void BtnOfWatchAD();
    OPERATIONS(Select, BtnOfWatchAD)

private:
    void refresh();

    std::vector<GoodsInfo> RewardHeroList;
    std::shared_ptr<HeroData> CurSelectRole;
};

// Experience for the hero on show. Opened by the window of heroes.
class AdsUseChipManager final : public BasePanel<AdsUseChipManager>, public AdsUseChipPage {
public:
    Ref<Stars> roleStar;
    Ref<Image> roleIcon, roleType;
    Ref<Text> roleName, roleLevel, reaches;
    Ref<ProgressBar> roleExpSlider, after; // without the training, and with it
    Ref<Object> roleMaxLevel;
    Ref<Button> BtnPlay;
    Ref<ModelStand> trainee;
    FIELDS(roleStar, roleIcon, roleType, roleName, roleLevel, reaches, roleExpSlider, after, roleMaxLevel,
           BtnPlay, trainee)

    void _OnEnable() override;
    void BtnPlayVideo();
    void ShowRoleLevel(int roleExp); // spare: where so much more would take the hero
    OPERATIONS(BtnPlayVideo, ShowRoleLevel)

private:
    void refresh();
    void showLevel(int level, float part);
    void showTop(bool isAtTop);
    Routine DynamicShowRole(int OldRoleLevel, int OldRoleEXP, float fromPart);
};

// Offers a fight in a skin that the player does not own. No button leads here: whoever opens it names the
// hero.
class AdsSkinManager final : public BasePanel<AdsSkinManager>, public SkinTrial, public SkinTrialState {
public:
    static inline std::shared_ptr<HeroData> DemoRole; // none: the leader

    Ref<ModelStand> SkillModelParent;
    Ref<Text> heroName, wearer;
    Ref<Button> accept;
    FIELDS(SkillModelParent, heroName, wearer, accept)

    void _OnEnable() override;
    void BtnPlay();
    OPERATIONS(BtnPlay)

private:
    std::shared_ptr<HeroData> SkinRole;
};
