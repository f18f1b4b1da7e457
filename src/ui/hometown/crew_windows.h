// Heroes are sent out, and come back.
#pragma once
#include "features/hometown/airport_missions.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"
#include "windows/lasting.h"

// Declares the windows in which a crew is picked, sent off and seen again on its return, for the
// quests of one hometown airport and for the missions of AirportMissions. The windows override
// _OnEnable to react to being opened, and take presses through the methods named in OPERATIONS,
// which mostly receive a place in a list or an ID. Static fields belong to the class and not to a
// window, so they can be set before one opens.
class Button;

// Who goes on a quest of one of the hometown's airports.
class HomeSelected_Window final : public BasePanel<HomeSelected_Window> {
public:
    Ref<CellList> roles, crew, rewards;
    Ref<FactLine> level, duration;
    Ref<Text> chance, outlook, sendWord;
    Ref<Button> startBtn;
    FIELDS(roles, crew, rewards, level, duration, chance, outlook, sendWord, startBtn)

    void _OnEnable() override;
    void BtnOfSelectedRole(int place);
    void SendBack(int place); // from the crew to the others
    void BtnOfStartTask();
    OPERATIONS(BtnOfSelectedRole, SendBack, BtnOfStartTask)

private:
    void Refresh();
    // Plain state of the window, left out of FIELDS, which names the Ref members only.
    AirportMissions::Heroes heros;
    std::vector<int> selectedRoles;
};

// A quest has brought nothing.
class HomeTaskFail_Window final : public BasePanel<HomeTaskFail_Window> {
public:
    // HomeAPUnit::EndBtn writes this just before it opens the window. It keeps its value after the
    // window closes, until it is written again.
    static inline std::vector<int> crew; // who is back from it
    Ref<CellList> faces;
    FIELDS(faces)

    void _OnEnable() override;
};

class AirportMissionItem final : public Component {
public:
    Ref<Text> mName, mLevel, mStatus;
    Ref<Image> picture;
    Ref<Object> selectBox, stamp; // done
    FIELDS(mName, mLevel, mStatus, picture, selectBox, stamp)
};

// Inherits from AirportMissions as well, so its members can be used here without the prefix that
// HomeSelected_Window needs for AirportMissions::Heroes.
class AirportPanelManager final : public BasePanel<AirportPanelManager>, public AirportMissions {
public:
    Ref<CellList> missionList, heroList, beSelectHeroIcon, aboard;
    Ref<OfferBanner> banner;
    Ref<FactLine> chance, totalTime, experience;
    Ref<ProgressBar> way; // that the crew has made
    Ref<Text> currentStatusTxt, timeLeft, todayRemianTime;
    Ref<Object> Action, Next, details, picker, voyage, facts, showComplete;
    FIELDS(missionList, heroList, beSelectHeroIcon, aboard, banner, chance, totalTime, experience, way,
           currentStatusTxt, timeLeft, todayRemianTime, Action, Next, details, picker, voyage, facts,
           showComplete)

    void _OnEnable() override;
    void BtnOfSelectMission(int missionID);
    void BtnOfSelectHero(int heroPos);
    void SendBack(int place); // from the crew to the others
    void BtnOfStartMission();
    void ToNextMission(); // that waits for a crew
    OPERATIONS(BtnOfSelectMission, BtnOfSelectHero, SendBack, BtnOfStartMission, ToNextMission)

private:
    void refresh();
    void showMission(const AirportMissionData &record);
    // A reference and not a copy: the value lives outside the panel under this key, so writing
    // here changes what the next user of the same key finds.
    size_t &beselectMissionID = lasting<size_t>("AirportPanel.beselectMissionID");
    bool &firstEnter = lasting<bool>("AirportPanel.firstEnter", true);
    // The braces start it at the value 0 instead of leaving it undefined.
    MISSION_STATE_ENUM shownState{};
    Crew crew;
};

class AirportComleteHeroItem final : public Component {
public:
    Ref<ModelStand> figure;
    Ref<Text> gain;
    Ref<ProgressBar> expSlider;
    FIELDS(figure, gain, expSlider)

    void show(const AirportMissions::Homecomer &homecomer, int exp, bool isGlad);
};

class AirportMissionComplete final : public BasePanel<AirportMissionComplete> {
public:
    // Static because _OnEnable takes no argument that could carry the result in.
    static inline AirportMissions::Outcome outcome;
    Ref<Stars> grade;
    Ref<Text> result, Ok;
    Ref<CellList> heroInfoItem, debrisIcon;
    FIELDS(grade, result, Ok, heroInfoItem, debrisIcon)

    void _OnEnable() override;

private:
    Routine SetDebrisShow();
};
