# Each operation of the union service is answered badly, in the window that asks for it. A row is two plays: in one
# the answers are empty, garbled, hollow, and at last true, but late and twice; in the other the true one comes after
# the player has left.
#
#   AS       the player's way into the union
#   OPEN     to the window; CLOSE: back from there
#   ASK      what sends the request, where opening does not; it must work again after each bad answer
#   BEFORE   what holds as long as no true answer came; AFTER: what holds then
function(operation name)
    cmake_parse_arguments(PARSE_ARGV 1 ROW "" "" "AS;OPEN;ASK;BEFORE;AFTER;CLOSE")
    set(begin "clock \"01/03/2024 10:00:00\"" "player veteran" ${ROW_AS})
    set(asked ${ROW_ASK} unions-asked "wait 0.2" ${ROW_BEFORE})
    set(bad ${begin})
    foreach(manner empty garbled hollow)
        list(APPEND bad "unions ${manner} ${name}" ${ROW_OPEN} ${asked})
        if(ROW_ASK)
            list(APPEND bad ${asked})
        endif()
        list(APPEND bad ${ROW_CLOSE})
    endforeach()
    set(late "unions late ${name}" ${ROW_OPEN} ${asked})
    list(APPEND bad ${late} unions-deliver "wait 1" ${ROW_AFTER})
    set(gone ${begin} ${late} ${ROW_CLOSE} "wait 1" unions-deliver "wait 2")
    set(files "")
    foreach(play bad gone)
        list(JOIN ${play} "\n" steps)
        set(file ${CMAKE_CURRENT_BINARY_DIR}/union_${name}_${play}.steps)
        file(CONFIGURE OUTPUT ${file} CONTENT "${steps}\n")
        list(APPEND files --steps ${file})
    endforeach()
    add_test(NAME play/union/bad_answers/${name} COMMAND game --no-display ${files})
endfunction()

set(search SearchGameUnionPanel)
set(people UnionMembersManager_Window)
set(seeker "press MainPanel/Union")
set(found "press ${search}/Search")
set(lamps ${seeker} "type ${search}/InputFieldIDName Lamplighters" ${found})
set(member ${lamps} "press ${search}/unions/Cell0/Join" "shown UnionPanel")
set(elite ${seeker} "type ${search}/InputFieldIDName NightFerry" ${found} "press ${search}/unions/Cell0/Join"
    "shown UnionPanel" "contribute 500")
set(founding "press ${search}/Found" "type CreateUnion_Window/UnionName Wicks")
set(president ${seeker} ${founding} "press CreateUnion_Window/ConsumDiamond" "shown UnionPanel/Manage")
set(chatting ${member} "press UnionPanel/Chat" "shown Chat_Window/lines/Cell2")
set(card "press Chat_Window/lines/Cell2/theirs/photo")
set(sure "press Question/OK")

# Finding, founding, joining and leaving
operation(queryUserAllianceId ASK ${seeker} BEFORE "hidden ${search}" AFTER "shown ${search}")
operation(getAllAlliance OPEN ${seeker} CLOSE back
          BEFORE "hidden ${search}/unions/Cell0" AFTER "shown ${search}/unions/Cell19" "hidden ${search}/unions/Cell20")
operation(queryAllianceByName OPEN ${seeker} "type ${search}/InputFieldIDName NightFerry" CLOSE back
          ASK "press ${search}/Search"
          AFTER "expect ${search}/unions/Cell0/Name NightFerry" "hidden ${search}/unions/Cell1")
operation(createAlliance AS ${seeker} OPEN ${founding} ASK "press CreateUnion_Window/ConsumDiamond" CLOSE back
          BEFORE "saved unionID 0" AFTER "expect UnionPanel/unionName Wicks")
operation(intentJoinAlliance OPEN ${lamps} ASK "press ${search}/unions/Cell0/Join" CLOSE back
          BEFORE "saved unionID 0" AFTER "expect UnionPanel/unionName Lamplighters")
operation(leaveAlliance AS ${member} OPEN "press UnionPanel/Members" ASK "press ${people}/Leave" ${sure} CLOSE back
          BEFORE "shown ${people}" AFTER "shown MainPanel")

# The main window and the yard
operation(queryAllianceById AS ${member} "press UnionPanel/Back" OPEN ${seeker} CLOSE "press UnionPanel/Back"
          BEFORE "expect UnionPanel/unionName Lamplighters" AFTER "expect UnionPanel/unionName Lamplighters")
operation(uploadEnterGameStatus AS ${member} "press UnionPanel/Back" OPEN ${seeker} CLOSE "press UnionPanel/Back"
          AFTER "shown UnionPanel")
operation(uploadExitGameStaus AS ${member} OPEN "press UnionPanel/Back" CLOSE ${seeker} AFTER "shown MainPanel")
operation(getAllianceOnlineInfo AS ${member} OPEN "press UnionPanel/Enter"
          CLOSE "press UnionChatPanel/Back" "press UnionPanel/Back" ${seeker}
          BEFORE "hidden UnionChatPanel/showTx/Cell0"
          AFTER "shown UnionChatPanel/showTx/Cell5" "hidden UnionChatPanel/showTx/Cell6")

# Members and their posts
set(requests "press UnionPanel/Members" "press ${people}/RequestsTab")
operation(getAllianceUsers AS ${member} OPEN "press UnionPanel/Members" CLOSE back
          BEFORE "hidden ${people}/unionMemberUIList/Cell0" AFTER "shown ${people}/unionMemberUIList/Cell6" "hidden ${people}/unionMemberUIList/Cell7")
operation(getAllianceDynamicInfo AS ${member} OPEN "press UnionPanel/Members" "press ${people}/NewsTab" CLOSE back
          BEFORE "hidden ${people}/unionDynamicUIList/Cell0" AFTER "expect ${people}/unionDynamicUIList/Cell0/Info contains joined")
operation(getIntentJoinAllianceDatas AS ${president} OPEN ${requests} CLOSE back
          BEFORE "hidden ${people}/unionRequestUIList/Cell0" AFTER "shown ${people}/unionRequestUIList/Cell2" "hidden ${people}/unionRequestUIList/Cell3")
operation(accessJoinAlliance AS ${president} OPEN ${requests} ASK "press ${people}/unionRequestUIList/Cell0/Approve" CLOSE back
          BEFORE "shown ${people}/unionRequestUIList/Cell2" AFTER "hidden ${people}/unionRequestUIList/Cell2" "shown ${people}/unionRequestUIList/Cell1")
operation(refuseJoinAlliance AS ${president} OPEN ${requests} ASK "press ${people}/unionRequestUIList/Cell0/Reject" CLOSE back
          BEFORE "shown ${people}/unionRequestUIList/Cell2" AFTER "hidden ${people}/unionRequestUIList/Cell2" "shown ${people}/unionRequestUIList/Cell1")
operation(changeAlliancePosition AS ${president} ${requests} "press ${people}/unionRequestUIList/Cell0/Approve" back
          OPEN "press UnionPanel/Members" ASK "press ${people}/unionMemberUIList/Cell1/FirstButton" ${sure} CLOSE back
          BEFORE "expect ${people}/unionMemberUIList/Cell1/Post Member" AFTER "expect ${people}/unionMemberUIList/Cell1/Post Vice-president")
set(apply "press ApplyChairman_Window/Confirm" ${sure})
set(applied "expect ApplyChairman_Window/ContributionTxt/Value")
operation(intentAlliancePresident AS ${elite} OPEN "press UnionPanel/Presidency" ASK ${apply} CLOSE back
          BEFORE "${applied} –" AFTER "${applied} 500")
operation(getIntentAlliancePresidentInfo AS ${elite} "press UnionPanel/Presidency" ${apply} back
          OPEN "press UnionPanel/Presidency" CLOSE back BEFORE "${applied} –" AFTER "${applied} 500")

# The union itself
set(tasks UnionDailyTaskManager_Window)
set(give "press ${tasks}/DailyTaskItem/Cell5/Go" "press ${tasks}/DailyTaskItem/Cell5/Collect" back)
operation(upgradeAlliance AS ${president} "press UnionPanel/Tasks" ${give} ${give} back
          OPEN "press UnionPanel/Upgrade" ASK "press UpgradeUnion_Window/Confirm" CLOSE back
          BEFORE "expect UnionPanel/level Lv.1" AFTER "expect UnionPanel/level Lv.2")
operation(updateAllianceInfo AS ${member} OPEN "contribute 10" "press UnionPanel/Card" CLOSE back
          AFTER "expect UnionPersonalInfo_Window/totalContributionTxt/Value 10")
operation(modifyAllianceInfo AS ${president} "press UnionPanel/Manage"
          OPEN "press UnionManager_Window/Notice" "type ModifyUnionNotice_Window/NoticeTxt a=b,c|d"
          ASK "press ModifyUnionNotice_Window/Confirm" CLOSE back
          BEFORE "expect UnionPanel/notice contains Nothing" AFTER "expect UnionPanel/notice a=b,c|d")
set(packet UnionRedPacket_Window/RedPackUIList/Cell0)
operation(queryAllianceRedPackInfo AS ${member} OPEN "press UnionPanel/Packets" CLOSE back
          BEFORE "hidden ${packet}" AFTER "shown ${packet}" "hidden UnionRedPacket_Window/RedPackUIList/Cell1")
operation(uploadOpenAllianceRedPack AS ${member} OPEN "press UnionPanel/Packets" ASK "press ${packet}/reciveBtn" CLOSE back
          BEFORE "hidden GrabRedEnvelopes_Window" AFTER "shown GrabRedEnvelopes_Window" "expect ${packet}/state Opened")

# The chat
operation(getAllianceSystemMessages AS ${member} "wait 2" OPEN "press UnionPanel/Chat" "press Chat_Window/Union" CLOSE back
          BEFORE "hidden Chat_Window/lines/Cell4" AFTER "expect Chat_Window/lines/Cell6/notice contains Lamplighters")
operation(addAllianceSystemMessage AS ${member} OPEN "press UnionPanel/Chat" CLOSE back
          ASK "wait 10" "press Chat_Window/Horn" "type Chat_Window/labaInput Ahoy" "press Chat_Window/Call"
          AFTER "shown Chat_Window")
set(first_run restart "save 31 \"\"")
operation(queryChatServerId AS ${first_run} OPEN menu CLOSE ${first_run} AFTER "saved 31 contains ServerId=1")
operation(queryRoleInfo AS ${chatting} OPEN ${card} CLOSE back
          BEFORE "hidden ChatInfo_Window/heads/Cell0" AFTER "shown ChatInfo_Window/heads/Cell2")
operation(uploadLikeSomeoneEvent AS ${chatting} OPEN ${card} ASK "press ChatInfo_Window/Like" CLOSE back
          BEFORE "expect ChatInfo_Window/likeNum 0" AFTER "expect ChatInfo_Window/likeNum 1")
