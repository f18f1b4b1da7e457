// Heroes are sent out, and come back.
#pragma once
#include "features/hometown/airport_missions.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"
#include "windows/lasting.h"

class Button;

// Who goes on a quest of one of the hometown's airports.
class HomeSelected_Window final : public BasePanel<HomeSelected_Window> {
public:
    Ref<CellList> roles, rewards;
    Ref<FactLine> level, chance, duration;
    Ref<Button> startBtn;
    FIELDS(roles, rewards, level, chance, duration, startBtn)

    void _OnEnable() override;
    void BtnOfSelectedRole(int place);
    void BtnOfStartTask();
    OPERATIONS(BtnOfSelectedRole, BtnOfStartTask)

private:
    void Refresh();
    AirportMissions::Heroes heros;
    std::vector<int> selectedRoles;
};

class HomeTaskFail_Window final : public BasePanel<HomeTaskFail_Window> {};

class AirportMissionItem final : public Component {
public:
    Ref<Text> mName, mLevel, mStatus;
    Ref<Image> picture;
    Ref<Object> selectBox;
    FIELDS(mName, mLevel, mStatus, picture, selectBox)
};

class AirportPanelManager final : public BasePanel<AirportPanelManager>, public AirportMissions {
public:
    Ref<CellList> missionList, heroList, beSelectHeroIcon;
    Ref<OfferBanner> banner;
    Ref<FactLine> chance, totalTime, timeLeft, experience;
    Ref<Text> currentStatusTxt, todayRemianTime;
    Ref<Object> details, showSelectHeroInfo, showComplete, buttonMask;
    FIELDS(missionList, heroList, beSelectHeroIcon, banner, chance, totalTime, timeLeft, experience,
           currentStatusTxt, todayRemianTime, details, showSelectHeroInfo, showComplete, buttonMask)

    void _OnEnable() override;
    void BtnOfSelectMission(int missionID);
    void BtnOfSelectHero(int heroPos);
    void BtnOfStartMission();
    OPERATIONS(BtnOfSelectMission, BtnOfSelectHero, BtnOfStartMission)

private:
    void refresh();
    void showMission(const AirportMissionData &record);
    size_t &beselectMissionID = lasting<size_t>("AirportPanel.beselectMissionID");
    bool &firstEnter = lasting<bool>("AirportPanel.firstEnter", true);
    MISSION_STATE_ENUM shownState{};
    Crew crew;
};

class AirportComleteHeroItem final : public Component {
public:
    Ref<ItemCell> icon;
    Ref<ProgressBar> expSlider;
    FIELDS(icon, expSlider)

    void show(const AirportMissions::Homecomer &homecomer, int exp);
};

class AirportMissionComplete final : public BasePanel<AirportMissionComplete> {
public:
    static inline AirportMissions::Outcome outcome;
    Ref<Stars> grade;
    Ref<Text> result;
    Ref<CellList> heroInfoItem, debrisIcon;
    FIELDS(grade, result, heroInfoItem, debrisIcon)

    void _OnEnable() override;

private:
    Routine SetDebrisShow();
};
