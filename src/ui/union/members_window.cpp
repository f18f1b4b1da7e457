/*
 * Shows a union's members, join requests and news on three tabs and sends the officers' decisions
 * to the service. Each list is kept outside the window with the time it came, and is drawn from
 * there until it is over sixty seconds old or a change forces a new fetch. A click on a member's
 * button goes through deedsFor and a confirmation to carryOut, which calls the request stored in
 * the deed, and a successful answer fetches the members again. Rows and clicks share one index
 * into the kept lists, so a list and its rows must change together.
 */
#include "data/clock/time_data_manager.h"
#include "framework/core/m_debug.h"
#include "shell/awaited.h"
#include "ui/union/union_window.h"
#include "windows/lasting.h"

// Declared ahead because MemberDeed holds a pointer to one of its member functions.
class UnionMemberManagerWindow;

namespace unions {
// What an officer can do to a member. Its label is the text "union_NAME", its question "union_NAME_sure".
struct MemberDeed {
    const char *name;
    void (UnionMemberManagerWindow::*carryOut)(const std::string &uid);
};
} // namespace unions

class UnionMemberItemInfo final : public Component {
public:
    Ref<ItemCell> face;
    Ref<Image> badge;
    Ref<Text> Name, Post, LV, exitTime, power, contribution;
    Ref<Object> own;                                      // a golden frame
    Ref<Object> FirstButton, SecondButton, buttons, lamp; // which burns while the member is online
    FIELDS(face, badge, Name, Post, LV, exitTime, power, contribution, FirstButton, SecondButton, buttons,
           lamp, own)

    void show(const UnionMemberInfo &member, const std::vector<unions::MemberDeed> &deeds, bool isOfficer)
    {
        buttons->setActive(isOfficer); // their room keeps the numbers in line
        const bool isPlayer = member.uid == unions::ownUid();
        const auto marked = [=](const std::string &words) {
            return isPlayer ? "<color=#D5C724FF>" + words + "</color>" : words;
        };
        own->setActive(isPlayer);
        unions::showFace(*face, member.uid);
        // A post outside the known range takes the badge at the nearer end, so the sprite's number
        // stays between President and Ordinary.
        badge->setSprite("union_badge_" +
                         toText(std::clamp<int>(member.post, unions::President, unions::Ordinary)));
        Name->set(member.shownName());
        Post->set(marked(UnionMembership::getUnionPositionByID(member.post)));
        LV->set(marked(UnionMembership::titleOf(member)));
        exitTime->set(marked(UnionMembership::GetOnLineStatus(member.enter_time, member.exit_time)));
        lamp->setActive(UnionMembership::isOnline(member.enter_time, member.exit_time));
        power->set(marked(toText(member.fighting)));
        contribution->set(marked(toText(member.contribution)));
        // i moves on only when a button takes a deed. With one deed the first button shows
        // deeds[0] and the second finds 1 < 1 false and hides. The order has to match FirstDeed
        // and SecondDeed, which pass 0 and 1.
        for (size_t i = 0; const Ref<Object> &button : {FirstButton, SecondButton}) {
            button->setActive(i < deeds.size());
            if (i < deeds.size())
                button->getBelow<Text>(true)->set(text(std::string("union_") + deeds[i++].name));
        }
    }
};
COMPONENT(UnionMemberItemInfo)

class UnionRequestItemInfo final : public Component {
public:
    Ref<Text> Name, Level, power;
    FIELDS(Name, Level, power)
};
COMPONENT(UnionRequestItemInfo)

class UnionDynamicItemInfo final : public Component {
public:
    Ref<ItemCell> face;
    Ref<Image> sign;
    Ref<Text> time, Info;
    FIELDS(face, sign, time, Info)

    void show(const Dynamicmsg &line)
    {
        const auto &members = UnionMembership::MembersList;
        // News carries a name and not a uid, so the member is found by the shown name, and a line
        // without a name gets the president's face. Somebody who is not in the list, or is called
        // otherwise now, is passed on as an empty uid.
        const auto who = std::ranges::find_if(members, [&](const UnionMemberInfo &member) {
            return line.who.empty() ? member.post == unions::President : member.shownName() == line.who;
        });
        unions::showFace(*face, who == members.end() ? "" : who->uid);
        static constexpr const char *signs[] = {"handshake", "door",  "boots", "scroll", "union_badge_2",
                                                "anchor",    "crown", "quill", "crown"};
        // Kinds count from 1: kind 1 takes signs[0], the handshake, and kind 9 takes signs[8], a
        // crown. Kind 0, kind 10 and others outside get the horn.
        sign->setSprite(line.kind >= 1 && line.kind <= std::ssize(signs) ? signs[line.kind - 1] : "horn");
        time->set(line.time);
        Info->set(line.msg);
    }
};
COMPONENT(UnionDynamicItemInfo)

// Members, requests to join and news. Officers decide here, and anybody may leave.
class UnionMemberManagerWindow final : public unions::Window<UnionMemberManagerWindow> {
public:
    Ref<Tabs> memberToggles;
    Ref<CellList> unionMemberUIList, unionRequestUIList, unionDynamicUIList;
    FIELDS(memberToggles, unionMemberUIList, unionRequestUIList, unionDynamicUIList)

    void _OnEnable() override
    {
        isClick.end();
        isAnotherClick.end();
        // The lists outlast the window, so they may belong to a union the player has left.
        // Clearing these two stamps makes their tabs fetch again. The members need no clearing, as
        // they are fetched below in any case.
        if (std::exchange(listedUnion, MyUnionID) != MyUnionID)
            ApplyListDateTime = DynamicInfoDateTime = {};
        memberToggles->choose(0);
        RefreshMemberUI(true);
    }

    void ChangeToggle(int tab)
    {
        tab == 0 ? RefreshMemberUI(false) : tab == 1 ? RefreshApplyInfoUI(false) : RefreshDynamicInfo(false);
    }
    void FirstDeed(int row) { OnClickBtnOperate(row, 0); }
    void SecondDeed(int row) { OnClickBtnOperate(row, 1); }

    void BtnOfApproveJoinUnion(int row)
    {
        const ApplyInfo &request = unionApplyInfoList.at(size_t(row));
        if (isAnotherClick)
            return;
        isAnotherClick.begin();
        UnionManager::AgreeUnionApply(MyUnionID, request.uid, request.fighting, afterDecision());
    }

    void BtnOfRejectJoinUnion(int row)
    {
        if (isAnotherClick)
            return;
        isAnotherClick.begin();
        const std::string uid = unionApplyInfoList.at(size_t(row)).uid;
        MDebug::Log("uid:" + uid);
        UnionManager::RefuseUnionApply(MyUnionID, uid, afterDecision());
    }

    void BtnOfExitUnion()
    {
        confirm("union_leave_sure", [] {
            UnionManager::ExitUnionInfo(MyUnionID, unions::ownUid(),
                                        unions::as<URLbackInfo>([](const URLbackInfo &reply) {
                                            if (!reply.isGoodOrTold())
                                                return;
                                            toast("kqe_334");
                                            // The answer may come after the player has gone
                                            // elsewhere, so the scene is looked at now and not
                                            // when the question was asked.
                                            if (Scene::name() == "Union")
                                                unions::travelToMenu();
                                        }));
        });
    }

    void BtnOfIntroduce() { unions::showHelp(*this, unions::MembersHelp); }
    OPERATIONS(ChangeToggle, FirstDeed, SecondDeed, BtnOfApproveJoinUnion, BtnOfRejectJoinUnion,
               BtnOfExitUnion, BtnOfIntroduce)

private:
    // At exactly sixty seconds a list still counts as fresh. A cleared stamp is meant to count as
    // stale, which is how other methods force a fetch on the next visit to a tab.
    static bool isStale(DateTime received) { return received.addSeconds(60) < TimeDataManager::NowTime(); }

    std::vector<unions::MemberDeed> deedsFor(const UnionMemberInfo &member) const
    {
        using Window = UnionMemberManagerWindow;
        using namespace unions;
        const auto viewer = FindUnionMemberByID(ownUid(), unionMemberList);
        const int own = viewer ? viewer->post : -1, post = member.post;
        const MemberDeed expel{"expel", &Window::BtnOfKickOutUnion};
        // This case has to come before the next, whose condition a vice-president meets too. No
        // case returns more than two deeds, since a row has two buttons.
        if (own == President && post == VicePresident)
            return {{"dismiss", &Window::BtnOfRecallVicePresident},
                    {"hand_over", &Window::BtnOfTransferPresident}};
        if (own == President && post != President)
            return {{"appoint", &Window::BtnOfAppointmentMember}, expel};
        // A vice-president may expel only those below, so other vice-presidents and the president
        // give an empty list, and both buttons hide.
        if (own == VicePresident && (post == Elite || post == Ordinary))
            return {expel};
        return {};
    }

    void BtnOfRecallVicePresident(const std::string &uid) { changePost(uid, UnionManager::Dismiss); }
    void BtnOfTransferPresident(const std::string &uid) { changePost(uid, UnionManager::HandOver); }
    void BtnOfAppointmentMember(const std::string &uid) { changePost(uid, UnionManager::Appoint); }
    // Expelling is the same request as leaving, sent with the member's uid in place of the
    // player's own.
    void BtnOfKickOutUnion(const std::string &uid)
    {
        UnionManager::ExitUnionInfo(MyUnionID, uid, afterDeed());
    }
    void changePost(const std::string &uid, UnionManager::PostChange change)
    {
        UnionManager::ChangeUnionPost(MyUnionID, uid, change, afterDeed());
    }

    // Each list as it came last, also when the window was dropped since.
    void showMembers()
    {
        const auto viewer = FindUnionMemberByID(unions::ownUid(), unionMemberList);
        // Posts are numbered from the president downwards in rank, so a smaller number means more
        // power. A viewer missing from the list is no officer.
        const bool isOfficer = viewer && viewer->post <= unions::VicePresident;
        unionMemberUIList->fill<UnionMemberItemInfo>(
            unionMemberList, [=, this](UnionMemberItemInfo &row, const UnionMemberInfo &member) {
                row.show(member, deedsFor(member), isOfficer);
            });
    }

    void showRequests()
    {
        unionRequestUIList->fill<UnionRequestItemInfo>(
            unionApplyInfoList, [](UnionRequestItemInfo &row, const ApplyInfo &request) {
                row.Name->set(request.name);
                row.Level->set(text("kit_level", request.level));
                row.power->set(request.fighting);
            });
    }

    void showNews()
    {
        unionDynamicUIList->fill<UnionDynamicItemInfo>(
            unionDynamicInfoList, [](UnionDynamicItemInfo &row, const Dynamicmsg &line) { row.show(line); });
    }

    void RefreshMemberUI(bool isFresh)
    {
        if (!isFresh && !isStale(MemberListDateTime)) {
            MDebug::Log("本地显示");
            return showMembers();
        }
        MDebug::Log("获取服务器数据");
        UnionManager::GetUnionMembers(MyUnionID,
                                      hear<UnionMembersJson>([this](const UnionMembersJson &reply) {
                                          if (!reply.isGoodOrTold())
                                              return;
                                          // The stamp is set only on success, so after a failure
                                          // an old list stays stale and the next visit asks again.
                                          MemberListDateTime = TimeDataManager::NowTime();
                                          // Stored in the order of display, because a click's row
                                          // number is used on this list directly.
                                          unionMemberList = inListOrder(reply.members);
                                          showMembers();
                                          // The rows appear at once and are drawn a second time
                                          // when the faces have come.
                                          unions::fetchFaces(answer([this] { showMembers(); }));
                                      }));
    }

    void RefreshApplyInfoUI(bool isFresh)
    {
        if (!isFresh && !isStale(ApplyListDateTime))
            return showRequests();
        UnionManager::GetUnionApplyInfo(MyUnionID,
                                        hear<UnionApplyInfoList>([this](const UnionApplyInfoList &reply) {
                                            if (!reply.isGoodOrTold())
                                                return;
                                            ApplyListDateTime = TimeDataManager::NowTime();
                                            unionApplyInfoList = reply.applyInfos;
                                            showRequests();
                                        }));
    }

    void RefreshDynamicInfo(bool isFresh)
    {
        if (!isFresh && !isStale(DynamicInfoDateTime))
            return showNews();
        UnionManager::GetDynamicInfo(MyUnionID, hear<UnionDynamicInfo>([this](const UnionDynamicInfo &reply) {
                                         if (!reply.isGood())
                                             return;
                                         DynamicInfoDateTime = TimeDataManager::NowTime();
                                         unionDynamicInfoList = reply.applyInfos;
                                         showNews();
                                     }));
    }

    void OnClickBtnOperate(int row, size_t button)
    {
        const UnionMemberInfo &member = unionMemberList.at(size_t(row));
        const auto deeds = deedsFor(member);
        // The deed and the uid are copied into the answer, because a new list may replace the one
        // that member refers to while the question is open. A button without a deed, or a uid from
        // which toInt gets no value, asks nothing.
        if (button < deeds.size() && toInt(member.uid))
            confirm(std::string("union_") + deeds[button].name + "_sure",
                    answer([this, deed = deeds[button], uid = member.uid] { carryOut(deed, uid); }));
    }

    void carryOut(const unions::MemberDeed &deed, const std::string &uid)
    {
        // Only one deed is under way at a time. afterDeed ends the wait, whether or not the deed
        // succeeded.
        if (isClick)
            return;
        isClick.begin();
        MDebug::Log(text(std::string("union_") + deed.name));
        (this->*deed.carryOut)(uid);
    }

    UnionManager::Action afterDeed()
    {
        return afterChange("kqe_329", [this](bool isDone) {
            isClick.end();
            if (isDone)
                RefreshMemberUI(true);
        });
    }

    UnionManager::Action afterDecision()
    {
        return afterChange("kqe_335", [this](bool isDone) {
            isAnotherClick.end();
            if (!isDone)
                return;
            // A decision can outdate the other two tabs as well. Their stamps are cleared so that
            // they fetch when next opened, while the requests are fetched now.
            MemberListDateTime = DynamicInfoDateTime = {};
            RefreshApplyInfoUI(true);
        });
    }

    struct Lists {
        unions::Members members;
        std::vector<ApplyInfo> requests;
        std::vector<Dynamicmsg> news;
        DateTime membersCame, requestsCame, newsCame;
        int ofUnion = 0;
    };
    // The references below are bound to parts of this object, and members are initialised in the
    // order of declaration, so lists has to stay above them. Writing through them changes the kept
    // lists themselves.
    Lists &lists = lasting<Lists>("UnionMembers.lists");
    unions::Members &unionMemberList = lists.members;
    std::vector<ApplyInfo> &unionApplyInfoList = lists.requests;
    std::vector<Dynamicmsg> &unionDynamicInfoList = lists.news;
    DateTime &MemberListDateTime = lists.membersCame, &ApplyListDateTime = lists.requestsCame,
             &DynamicInfoDateTime = lists.newsCame;
    int &listedUnion = lists.ofUnion;
    AwaitedAnswer isClick, isAnotherClick; // to a deed, and to a decision on a request
};
WINDOW(UnionMemberManagerWindow, UnionMembersManager_Window)
