# Whatever the player waits for is begun while the date is a month ahead, and then before a flight of eight hours to the
# west. It takes no longer than ever once the player looks at it on the right date.
#
#   SET_UP   what a veteran needs beyond its own
#   WAY      from the menu to where it is begun
#   BEGIN    there
#   UNTIL    the moment at which it is over, for who begins at noon
#   OVER     what holds then
function(wait name)
    cmake_parse_arguments(PARSE_ARGV 1 ROW "" "UNTIL" "SET_UP;WAY;BEGIN;OVER")
    set(plays "")
    foreach(begun "02/05/2024 12:00:00" "01/05/2024 20:00:00")
        set(steps "clock \"${begun}\"" "player veteran" ${ROW_SET_UP} ${ROW_WAY} ${ROW_BEGIN}
            "clock \"01/05/2024 12:00:00\"" restart menu ${ROW_WAY}
            "clock \"${ROW_UNTIL}\"" restart menu ${ROW_WAY} ${ROW_OVER})
        list(JOIN steps "\n" steps)
        string(SUBSTRING ${begun} 0 2 month)
        set(play ${CMAKE_CURRENT_BINARY_DIR}/every_wait_${name}_${month}.steps)
        file(CONFIGURE OUTPUT ${play} CONTENT "${steps}\n" @ONLY)
        list(APPEND plays --steps ${play})
    endforeach()
    add_test(NAME play/every_wait/${name} COMMAND game --no-display ${plays})
endfunction()

wait(work UNTIL "01/05/2024 12:16:00"
     WAY "visit Airport" "press HomeDisplayPanel/labels/Cell0"
     BEGIN "press HomeCameraNearPanel/levelup" "press HomeAdvance_Window/price"
     OVER "expect HomeCameraNearPanel.buildGrade \"Level 2/10\"")
wait(quest UNTIL "01/08/2024 12:00:00"
     SET_UP restart "save 39 \"True|1_0_0|1000|10+1+1+1+1+1|0|0|0|0|0|0|0|0|0|0|0\"" menu
     WAY "visit Airport" "press HomeDisplayPanel/labels/Cell3" "press HomeCameraNearPanel/access"
     BEGIN "press HomeBuildingPanel/quests/Cell0/startBtn" "press HomeSelected_Window/roles/Cell0"
           "press HomeSelected_Window/startBtn"
     OVER "shown HomeBuildingPanel/quests/Cell0/endBtn")
wait(mission UNTIL "01/05/2024 12:21:00"
     WAY "open AirportPanel"
     BEGIN "press AirportPanel/heroList/Cell0" "press AirportPanel/Action"
     OVER "shown AirportPanel/Action")
wait(lottery UNTIL "01/05/2024 13:01:00"
     WAY "open RotaryLottery_Window"
     BEGIN "press RotaryLottery_Window/spinButton" "within 30 shown ReceiveReward_Window/Collect"
     OVER "expect RotaryLottery_Window.spinButton.interactable true")
