# When a festival, an event or a season ends, all its windows lie open, with a question above them. Then the player is
# back at the menu, and goes on. A window is covered as soon as its template names the occasion.
#
#   ENDS     its last minute
#   SET_UP   what the player needs for it, on a day before
#   WAY      from the menu to a page that belongs to it
function(occasion name)
    cmake_parse_arguments(PARSE_ARGV 1 ROW "" "ENDS" "SET_UP;WAY")
    set(steps ${ROW_SET_UP} "clock \"${ROW_ENDS}\"" restart menu ${ROW_WAY})
    set(closed "")
    foreach(kind Panel Window) # a full window would take the place of what lies open
        foreach(window IN LISTS windows_of_${name})
            if(window MATCHES "${kind}$")
                list(APPEND steps "open ${window}" "shown ${window}")
                list(APPEND closed "hidden ${window}")
            endif()
        endforeach()
    endforeach()
    list(APPEND steps "question Sure?" "wait 70" "hidden Question" ${closed} "press MainPanel/Backpack" "back"
         "shown MainPanel")
    list(JOIN steps "\n" steps)
    set(play ${CMAKE_CURRENT_BINARY_DIR}/every_occasion_${name}.steps)
    file(CONFIGURE OUTPUT ${play} CONTENT "${steps}\n" @ONLY)
    add_test(NAME play/events/every_occasion/${name} COMMAND game --no-display --steps ${play})
    set_property(GLOBAL APPEND PROPERTY played_occasions ${name})
endfunction()

file(GLOB templates CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/assets/windows/*.xml)
foreach(template IN LISTS templates)
    file(STRINGS ${template} line REGEX "<EndsWith occasion=")
    if(line MATCHES "occasion=\"([A-Za-z]+)\"")
        cmake_path(GET template STEM window)
        list(APPEND windows_of_${CMAKE_MATCH_1} ${window})
        list(APPEND occasions ${CMAKE_MATCH_1})
    endif()
endforeach()

occasion(festival ENDS "02/04/2024 23:59:00"
         SET_UP "clock \"02/04/2024 08:30:00\"" "player veteran" "press MainPanel/FestivalButton"
                "press FestivalCenter_Window/Tab3" "press FestivalCenter_Window/normal/Cell0/Take") # or it comes at the end
occasion(heroEvent ENDS "01/21/2024 23:59:00" SET_UP "clock \"01/21/2024 08:30:00\"" "player veteran")
occasion(firstWeek ENDS "01/04/2024 23:59:00"
         SET_UP "clock \"12/29/2023 08:30:00\"" "player new" "press MainPanel/sevenDayBtn")
occasion(medal ENDS "03/15/2024 23:59:00"
         SET_UP "clock \"01/05/2024 08:30:00\"" "player veteran" "press MainPanel/Welfare"
                "press WelfareCenter_Window/MedalChoice" "press WelfareCenter_Window/openMedalPanelBtn"
                "press Question/OK"
         WAY "press MainPanel/Welfare" "press WelfareCenter_Window/Medal")
occasion(trioRun ENDS "01/05/2024 23:59:00" SET_UP "clock \"01/05/2024 08:30:00\"" "player veteran")
foreach(event vellora quenadra) # they begin anew at their end
    occasion(${event} ENDS "01/17/2024 23:59:00" SET_UP "clock \"01/17/2024 08:30:00\"" "player veteran"
             WAY "press MainPanel/Welfare" back)
endforeach()

list(REMOVE_DUPLICATES occasions)
get_property(played GLOBAL PROPERTY played_occasions)
list(REMOVE_ITEM occasions ${played})
if(occasions)
    message(FATAL_ERROR "no end is played of: ${occasions}")
endif()
