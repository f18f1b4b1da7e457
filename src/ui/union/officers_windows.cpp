// Where the president and the vice-presidents run the union.
#include "data/tables/data_manager.h"
#include "data/tables/rows/union.h"
#include "engine/text/amounts.h"
#include "engine/text/delimited.h"
#include "engine/text/utf8.h"
#include "net/chat/filter_sensitive_words.h"
#include "ui/union/union_window.h"

class UnionManagerWindow final : public unions::Window<UnionManagerWindow> {
public:
    void BtnOfMemberManager() { ShowPanel(PanelName::UnionMembersManager_Window); }
    void BtnOfLevelManger() { ShowPanel(PanelName::UnionLevelManager_Window); }
    void BtnOfRequestSetting() { ShowPanel(PanelName::UnionApplySetting_Window); }
    void BtnOfModifyNotice() { ShowPanel(PanelName::ModifyUnionNotice_Window); }
    OPERATIONS(BtnOfMemberManager, BtnOfLevelManger, BtnOfRequestSetting, BtnOfModifyNotice)
};
WINDOW(UnionManagerWindow, UnionManager_Window)

// Who may join. A changed approval is sent when it closes.
class UnionApplySettingWindow final : public unions::Window<UnionApplySettingWindow> {
public:
    Ref<ToggleGroup> Ways;
    Ref<Toggle> AutomaticApproval, ByRequest; // one or the other
    Ref<FactLine> CurrentFightPowerTxt;
    FIELDS(Ways, AutomaticApproval, ByRequest, CurrentFightPowerTxt)

    void _Awake() override
    {
        // One group lets only one of the two be on, so IsModifySetting can judge by
        // AutomaticApproval alone.
        for (const Ref<Toggle> &way : {AutomaticApproval, ByRequest})
            way->setGroup(Ways.get());
    }
    void _OnEnable() override
    {
        const UnionInof info = unionInfo.value_or(UnionInof());
        NeedApproveTag = info.need_approve != 0;
        (NeedApproveTag ? ByRequest : AutomaticApproval)->set(true);
        CurrentFightPowerTxt->set(info.fighting_limit);
    }

    void OnClose()
    {
        if (IsModifySetting()) {
            // Records the way just sent, so that a second OnClose, such as the one from
            // ModifyUnionFightLimitWindow, does not send it again.
            NeedApproveTag = !NeedApproveTag;
            UnionManager::ModifyUnionInfo(MyUnionID, UnionModifyType::need_approve,
                                          getNeedApproveString(AutomaticApproval->isOn()),
                                          afterChange("kqe_329", [](bool) {}));
        }
        HidePanelSelf();
    }
    void BtnOfModifySetting() { ShowPanel(PanelName::ModifyUnionFightLimit_Window); }
    OPERATIONS(OnClose, BtnOfModifySetting)

private:
    // The two have opposite senses, so equal values mean a change. If approval was needed, the tag
    // is true; once the player turns AutomaticApproval on, true == true reports the change and "0"
    // is sent.
    bool IsModifySetting() const { return AutomaticApproval->isOn() == NeedApproveTag; }
    static std::string getNeedApproveString(bool isAutomatic) { return isAutomatic ? "0" : "1"; }

    // The approval as last read or sent, true when requests need one.
    bool NeedApproveTag = false;
};
WINDOW(UnionApplySettingWindow, UnionApplySetting_Window)

class ModifyUnionFightLimitWindow final : public unions::Window<ModifyUnionFightLimitWindow> {
public:
    Ref<InputField> NewFightPowerTxt;
    Ref<CellList> crew; // in grey those of the members who would not pass
    Ref<Text> passes;
    FIELDS(NewFightPowerTxt, crew, passes)

    void _OnEnable() override
    {
        whileShown(NewFightPowerTxt->changed, [this](const std::string &) { showWhoPasses(); });
        NewFightPowerTxt->set(toText(unionInfo.value_or(UnionInof()).fighting_limit));
        // Draws the first state itself, without relying on set() to report a change.
        showWhoPasses();
    }
    void Step(int by)
    {
        constexpr int most = 9'999'999; // what the field takes
        // Text that is no number counts as 0, and the sum stays within the range: 300 stepped by
        // -1000 gives 0, and an empty field stepped by 1000 gives 1000.
        NewFightPowerTxt->set(toText(std::clamp(toInt(NewFightPowerTxt->text()).value_or(0) + by, 0, most)));
    }
    void BtnOfModifyFightPower()
    {
        if (NewFightPowerTxt->text().empty())
            return;
        UnionManager::ModifyUnionInfo(MyUnionID, UnionModifyType::fighting, NewFightPowerTxt->text(),
                                      afterChange("kqe_329", [this](bool isDone) {
                                          if (!isDone)
                                              return;
                                          OnClose();
                                          // The settings window closes too. Its own OnClose runs,
                                          // so an approval changed there is sent now, after the
                                          // limit has been accepted.
                                          if (const auto settings = UnionApplySettingWindow::Instance())
                                              settings->OnClose();
                                      }));
    }
    OPERATIONS(Step, BtnOfModifyFightPower)

private:
    void showWhoPasses()
    {
        const int limit = toInt(NewFightPowerTxt->text()).value_or(0);
        // Equal power passes, the same rule by which the search for unions compares a player with
        // the limit: for 3000, a member with 3000 keeps the colour and one with 2999 turns grey.
        const auto isStrong = [=](const UnionMemberInfo &member) { return member.fighting >= limit; };
        passes->set(
            text("union_passes", std::ranges::count_if(MembersList, isStrong), int64_t(MembersList.size())));
        constexpr size_t most = 6; // beside each other
        // Only the first six are drawn, but the count above covers all members. The constant is a
        // size_t because std::min needs both arguments to be of one type.
        crew->fill<ItemCell>(std::min(MembersList.size(), most), [=](ItemCell &cell, int i) {
            const UnionMemberInfo &member = MembersList[size_t(i)];
            unions::showFace(cell, member.uid, member.shownName());
            cell.setGrey(!isStrong(member));
        });
    }
};
WINDOW(ModifyUnionFightLimitWindow, ModifyUnionFightLimit_Window)

class ModifyUnionNoticeWindow final : public unions::Window<ModifyUnionNoticeWindow> {
public:
    static constexpr int longest = 80;
    Ref<InputField> NoticeTxt; // the whole sheet
    Ref<Text> present, room;
    FIELDS(NoticeTxt, present, room)

    void _OnEnable() override
    {
        whileShown(NoticeTxt->changed, [this](const std::string &) { refresh(); });
        NoticeTxt->setLimit(longest);
        NoticeTxt->set("");
        refresh();
    }
    void BtnOfConfirm()
    {
        // The filter has the first word. An empty sheet sends nothing and leaves the notice as it
        // is.
        if (FilterSensitiveWords::isSensitiveWords(NoticeTxt->text()))
            toast("kqe_330");
        else if (!NoticeTxt->text().empty())
            UnionManager::ModifyUnionInfo(MyUnionID, UnionModifyType::notice, NoticeTxt->text(),
                                          closeAfterChange());
    }
    OPERATIONS(BtnOfConfirm)

private:
    // What hangs there now is to be read, faintly, until somebody writes over it.
    void refresh()
    {
        const std::string &typed = NoticeTxt->text();
        present->set(typed.empty() ? unionInfo.value_or(UnionInof()).notice : "");
        // Letters are counted as code points and not as bytes: two Chinese characters take six
        // bytes in UTF-8 and leave 78 of 80. The cast keeps the subtraction signed.
        room->set(text("union_letters_left", longest - int(countCodePoints(typed))));
    }
};
WINDOW(ModifyUnionNoticeWindow, ModifyUnionNotice_Window)

// Renames one of the members' titles.
class ModifyUnionLevelWindow final : public unions::Window<ModifyUnionLevelWindow> {
public:
    // Static, because UnionLevelManagerWindow sets it before this window opens. It counts from 0
    // while titles are shown and sent from 1, so row 0 is title 1.
    static inline int SelectedID = 0;
    Ref<InputField> NewLevelName;
    Ref<Text> heading, About, present;
    Ref<Image> badge;
    FIELDS(NewLevelName, heading, About, present, badge)

    void _OnEnable() override
    {
        const auto showName = [this](const std::string &typed) {
            present->set(typed.empty() ? GetPrefixByLevel(SelectedID + 1, PrefixList) : withoutMarkup(typed));
        };
        whileShown(NewLevelName->changed, showName);
        NewLevelName->set("");
        // Shows the present title at once, since showName takes empty text to mean that nothing
        // has been typed.
        showName("");
        heading->set(text("union_rename_rank", SelectedID + 1));
        About->set(text("union_title_about", SelectedID + 1));
        badge->setSprite("union_rank_" + toText(SelectedID + 1));
    }
    void BtnOfModifyLevelName()
    {
        if (NewLevelName->text().empty())
            return;
        UnionManager::ModifyUnionInfo(MyUnionID, UnionModifyType::prefix, SelectedID + 1,
                                      NewLevelName->text(), afterChange("kqe_329", [](bool) {}));
        // The list may be shorter than the number of titles, so only an entry that exists is
        // written. This has to come before changed(), whose listener in UnionLevelManagerWindow
        // reads the list again.
        if (size_t(SelectedID) < PrefixList.size())
            PrefixList[size_t(SelectedID)] = plain(NewLevelName->text(), "<>");
        changed();
        OnClose();
    }
    OPERATIONS(BtnOfModifyLevelName)
};
WINDOW(ModifyUnionLevelWindow, ModifyUnionLevel_Window)

// The members' titles, and the contribution that each needs.
class UnionLevelManagerWindow final : public unions::Window<UnionLevelManagerWindow> {
public:
    Ref<CellList> titles;
    FIELDS(titles)

    void _OnEnable() override
    {
        whileShown(changed, [this] { RefreshUI(); });
        RefreshUI();
    }
    void RefreshUI()
    {
        // The table decides how many titles there are, and PrefixList only serves to name them.
        titles->fill<Object>(DataManager::GropPrefixs.size(), [](Object &rank, int i) {
            rank.getBelow<FactLine>(true)->show(
                text("union_title_needs", i + 1, toText(DataManager::GropPrefixs[size_t(i)]->contribution)),
                GetPrefixByLevel(i + 1, PrefixList));
            // Every cell must have a child at this path, because the result is used directly.
            Object &badge = *rank.find("Above/Badge");
            badge.get<Image>()->setSprite("union_rank_" + toText(i + 1));
            // The first title's badge is drawn at 0.6 and the fifth's at 1.0.
            badge.setLocalScale(Vec3::One * (0.6f + 0.1f * float(i))); // higher ranks have larger ones
        });
    }
    void BtnOfModifyPrefix(int i)
    {
        // Has to be set before the panel is shown, as its _OnEnable reads the number.
        ModifyUnionLevelWindow::SelectedID = i;
        ShowPanel(PanelName::ModifyUnionLevel_Window);
    }
    OPERATIONS(BtnOfModifyPrefix)
};
WINDOW(UnionLevelManagerWindow, UnionLevelManager_Window)

// What the next level costs. The service decides whether it is enough.
class UpgradeUnionWindow final : public unions::Window<UpgradeUnionWindow> {
public:
    Ref<FactLine> level;
    Ref<ProgressBar> contribution, money;
    Ref<Object> Confirm;
    FIELDS(level, contribution, money, Confirm)

    void _OnEnable() override
    {
        if (!unionInfo)
            return;
        level->set(unionInfo->level, int64_t(unionInfo->level) + 1);
        contribution->show(unionInfo->contribution, unionInfo->update_contribution);
        money->show(unionInfo->money, unionInfo->update_money);
        // Both costs have to be met, and an exact match is enough: 500 of 500 contribution with
        // 299 of 300 money leaves Confirm unready.
        setReady(*Confirm, unionInfo->contribution >= unionInfo->update_contribution &&
                               unionInfo->money >= unionInfo->update_money);
    }
    void BtnOfConfirmUpgrade()
    {
        // The request names the level that the union has now, not the one it is to reach.
        if (unionInfo)
            UnionManager::UpLevelUnion(MyUnionID, unionInfo->level, closeAfterChange("kqe_339"));
    }
    OPERATIONS(BtnOfConfirmUpgrade)
};
WINDOW(UpgradeUnionWindow, UpgradeUnion_Window)
