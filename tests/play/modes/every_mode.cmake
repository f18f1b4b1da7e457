# What holds for all modes is played once for each: every_mode.in, filled from a row of this table.
#
#   SET_UP   what the veteran needs beyond its own
#   WAY      from the main menu to the window that shows the tries
#   TRIES    where that is; COUNTS: what it contains at first, after leaving a fight, after losing one, and
#            after winning one that ends in another week, whose day it then counts for
#   START    from there into the fight
#   AT_LAST  what else holds after that win, for which the heroes wear skins
#   WON      the buttons that leave the result windows, when not the usual ones
#   LOST
function(mode name)
    cmake_parse_arguments(PARSE_ARGV 1 ROW "" "TRIES;WON;LOST" "SET_UP;WAY;START;COUNTS;AT_LAST")
    foreach(steps SET_UP WAY START AT_LAST)
        list(JOIN ROW_${steps} "\n" ${steps})
    endforeach()
    list(POP_FRONT ROW_COUNTS AT_FIRST AFTER_LEAVING AFTER_LOSS AFTER_WIN)
    if(NOT ROW_WON)
        set(ROW_WON SuccessPanel/BtnExit_UI)
    endif()
    if(NOT ROW_LOST)
        set(ROW_LOST NormalFailPanel/ReturnBtn)
    endif()
    set(play ${CMAKE_CURRENT_BINARY_DIR}/every_mode_${name}.steps)
    configure_file(${CMAKE_CURRENT_FUNCTION_LIST_DIR}/every_mode.in ${play} @ONLY)
    add_test(NAME play/modes/every_mode/${name} COMMAND game --no-display --steps ${play})
endfunction()

mode(guard SET_UP "vip 4"
     WAY "visit Guard" "press BossSelectPanel/Guard" "press WPolicePanel/Start"
     TRIES WSetTeamPanel/missionLimitTime COUNTS 2 2 1 1
     START "press WSetTeamPanel/BtnRoleInfo0/HeadImage" "press WSetTeamPanel/Start"
     WON PoliceSuccessPanel/Exit LOST PoliceSuccessPanel/Exit)
mode(world_boss
     WAY "visit Guard" "press BossSelectPanel/Beast"
     TRIES WorldBossReadyPanel/remainNumTxt COUNTS 5/5 5/5 5/5 4/5
     START "press WorldBossReadyPanel/Ready" "press WorldBossReadyPanel/Start"
           "press WorldSelectHeroPanel/BtnRoleInfo0/HeadImage" "press WorldSelectHeroPanel/BtnRoleInfo1/HeadImage"
           "press WorldSelectHeroPanel/BtnRoleInfo2/HeadImage" "press WorldSelectHeroPanel/Start"
     AT_LAST "press WorldBossReadyPanel/Ready" "press WorldBossReadyPanel/Start"
             "expect WorldSelectHeroPanel/BtnRoleInfo0/Tag Rests")
mode(tower SET_UP "vip 3"
     WAY "visit Tower" "press SparkSelectPanel/Floors"
     TRIES WPyrelleTowerPanel/winsLeft COUNTS 2 2 2 3
     START "press WPyrelleTowerPanel/Enter" "press WChangePanel/BtnRoleInfo0/HeadImage" "press WChangePanel/Start"
     AT_LAST "press WPyrelleTowerPanel/Enter" "expect WChangePanel/Info contains \"23 /\"")
mode(chase
     WAY "press MainPanel/Chase"
     TRIES UniverseChaseOrdersPanel/remainTimesText COUNTS 3 3 2 2
     START "press UniverseChaseOrdersPanel/cards/Cell0/stake" "press UniverseChaseOrdersHeroPanel/Start"
     AT_LAST "hidden UniverseChaseOrdersPanel/FirstGiftText")
mode(prison # its tries are stamina
     WAY "visit Prison"
     TRIES ConsumeAndSettingPanel COUNTS 500/ 492/ 484/ 476/
     START "press WPrisonPanel/Cell0/Hunt" "press WPrisonReadyPanel/Start"
     AT_LAST "saved ttp 1")

set(legends "press MainPanel/Legends")
set(enter_legend "press LegendMissionSelect/enterMissionButton")
set(won_stage SuccessPanel/BtnContinue_UI)
mode(spark
    WAY "visit Tower" "press SparkSelectPanel/Trial" "press SparkLevelPanel/Next"
    TRIES SparkLevelPanel/title COUNTS swarm swarm swarm volley WON ${won_stage}
    START "press SparkLevelPanel/Ready" "press SparkReadyPanel/BtnRoleInfo0/HeadImage"
          "press SparkReadyPanel/BtnRoleInfo1/HeadImage" "press SparkReadyPanel/BtnRoleInfo2/HeadImage"
          "press SparkReadyPanel/Start")
foreach(host Vellora Quenadra)
    mode(${host}
        WAY "press MainPanel/Welfare" "press WelfareCenter_Window/${host}" "press ${host}Activity/Visit"
        TRIES ${host}LevelChoosePanel/Level0/remainTimes COUNTS 3 2 1 3 WON ${won_stage} LOST NormalFailPanel/ContinueBtn
        START "press ${host}LevelChoosePanel/Level0/Enter" "press WSweepPanel/Start")
endforeach()
mode(kavro
    SET_UP "press MainPanel/Legends" "press LegendMissionSelect/Kavro" ${enter_legend} "restart" "menu"
    WAY ${legends} "press LegendMissionSelect/Kavro" ${enter_legend} "press KavRoMainPanel/Challenge"
        "press KavRoLevelSelect/challengeButton"
    TRIES KavRoEnterLevelPanel/remainNum COUNTS 3 3 3 2 WON ${won_stage} LOST NormalFailPanel/ContinueBtn
    START "press KavRoEnterLevelPanel/BtnRoleInfo0/HeadImage" "press KavRoEnterLevelPanel/Start")
foreach(hero Forlan Pellan)
    mode(${hero}
        SET_UP "give 5050 40" ${legends} ${enter_legend} "restart" "menu"
        WAY ${legends} "press LegendMissionSelect/${hero}" ${enter_legend} "press ${hero}MainPanel/Plot"
            "press ${hero}LegendFightPanel/Cell0/Enter"
        TRIES ${hero}ReadyFightPanel/remainNumText COUNTS 5/5 5/5 5/5 4/5 WON ${won_stage} LOST NormalFailPanel/ContinueBtn
        START "press ${hero}ReadyFightPanel/Start")
endforeach()
