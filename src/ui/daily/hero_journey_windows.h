// The two windows of the hero journey. The main menu opens the first until a hero is chosen, then the second.
#pragma once
#include "features/daily/achievements/achievement_data_manager.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

// Gives the player one of three heroes to travel with.
class HerosJourneyManager final : public BasePanel<HerosJourneyManager> {
public:
    static constexpr int ChoiceHeroID[] = {5004, 5005, 5007};

    Ref<CellList> candidates, heroSkillIcon;
    Ref<ModelStand> ModelParent;
    Ref<Text> heroName, heroLevel, fightType, heroBg;
    Ref<Image> attackType;
    Ref<Stars> heroStars;
    Ref<FactLine> getDiffect, maxFightAble;
    Ref<Object> Ask, Choose;
    FIELDS(candidates, heroSkillIcon, ModelParent, heroName, heroLevel, fightType, heroBg, attackType,
           heroStars, getDiffect, maxFightAble, Ask, Choose)

    void _OnEnable() override;

    void ShowChoicedHero(int index);
    void BthChoiceHero();
    void leave() { BaseReturn(); }
    OPERATIONS(ShowChoicedHero, BthChoiceHero, leave)

private:
    static std::shared_ptr<HeroData> candidate(int index);

    int CurRolePos = 0;
};

// The current step: what to do, the way there, and its reward.
class HerosJourneyWindowManger final : public BasePanel<HerosJourneyWindowManger>,
                                       public AchievementDataManager {
public:
    Ref<Text> MissionName, MissionDes;
    Ref<ItemCell> MissionAward;
    Ref<ProgressBar> MissionProgressSlider;
    Ref<ModelStand> companion;
    Ref<Object> CompleteHint, BtnStart;
    FIELDS(MissionName, MissionDes, MissionAward, MissionProgressSlider, companion, CompleteHint, BtnStart)

    void _OnEnable() override { UpdateMissionUI(); }
    void _OnDisable() override { CheckHeroJourney(); }
    void frame() override;

    void StartMission(int tutorialFlag);
    void CompleteMission();
    void GetAchimeventSuccess(); // spare: for developers: passes the step over
    void leave() { HidePanelSelf(); }
    OPERATIONS(StartMission, CompleteMission, GetAchimeventSuccess, leave)

private:
    void UpdateMissionUI();
    void goTo(Achievement &step);
    void Jump(const Achievement &step);

    Row MissionData;
};
