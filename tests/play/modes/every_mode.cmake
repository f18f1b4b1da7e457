# What holds for all modes is played once for each: every_mode.in, filled from a row of this table.
#
#   SET_UP   what the veteran needs beyond its own
#   WAY      from the main menu to the window that shows the tries
#   TRIES    where that is; COUNTS: what it contains at first, after leaving a fight, after losing one, and
#            after winning one that ends in another week
#   START    from there into the fight
#   WON      the buttons that leave the result windows, when not the usual ones
#   LOST
function(mode name)
    cmake_parse_arguments(PARSE_ARGV 1 ROW "" "TRIES;WON;LOST" "SET_UP;WAY;START;COUNTS")
    foreach(steps SET_UP WAY START)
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
