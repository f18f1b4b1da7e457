// The two full windows of the union's scene.
#include "data/clock/time_data_manager.h"
#include "data/save/profile.h"
#include "economy/shop/shelves.h"
#include "engine/ui/canvas.h"
#include "engine/world/camera.h"
#include "features/union/benefits.h"
#include "net/chat/chat_manager.h"
#include "sdk/common/sdk_host.h"
#include "shell/hub/scene_changes.h"
#include "ui/union/hall.h"
#include "ui/union/name_tags.h"
#include "ui/union/union_window.h"

// Shows the union and its notice, and leads to all its other windows.
class UnionPanelManager final : public unions::Window<UnionPanelManager> {
public:
    // Filled in by refresh() alone, apart from left, which ShowLeftUI() and HideLeftUI() switch.
    Ref<Image> icon;
    Ref<Text> unionName, level, playerName, playerTitle, notice;
    Ref<Object> Presidency, Upgrade, Manage, left, board, arrow, tasksDot;
    FIELDS(icon, unionName, level, playerName, playerTitle, notice, Presidency, Upgrade, Manage, left, board,
           arrow, tasksDot)

    void _OnEnable() override
    {
        // Takes off the cover that the journey into the scene puts on before loading.
        SceneChanges::SetCover_MainMask(false);
        whileShown(changed, [this] { refresh(); });
        whileShown(TimeDataManager::newDay, [this] { refresh(); });
        whileShown(UnionSale::bought, [this](const GroupShop &) { refresh(); }); // which is one of the tasks
        // The other half of BtnOfChat(), which hides the left part before it opens the chat.
        whileShown(ChatManager::windowClosed, [this] { ShowLeftUI(); });
        whileShown(UnionPlayerController::arrived, [this](PanelName window) { ShowPanel(window); });
        // Needed on each showing: _OnDisable() does not bring the left part back, so it may still
        // be hidden from a chat opened earlier.
        ShowLeftUI();
        enter();
        unions::fetchFaces();
        UnionTasks::settleGifts();
        // Ends a timer that may be left from before, so that two never fetch side by side.
        cancelInvoke();
        // The method is given by its name as a string, so renaming FetchMessages() means changing
        // this line and the OPERATIONS list too.
        invokeEvery("FetchMessages", 1, 180);
        // Draws what is known already; the replies to the requests above come later, and a change
        // they bring reaches the window through changed.
        refresh();
    }
    void _OnDisable() override { cancelInvoke(); }
    void appQuit() override
    {
        // Only with the hall there has the player entered the union's scene. Nothing waits for the
        // reply, as the program is ending.
        if (UnionRoleManager::Instance)
            UnionManager::ExitUnion(MyUnionID, nullptr);
    }

    void ShowBulletinBorad()
    {
        showsBoard = !showsBoard;
        refresh();
    }
    void BtnOfEnterTerritory()
    {
        // Makes the members' figures before the window that hangs names on them is shown. Without
        // a hall only the window changes.
        if (UnionRoleManager::Instance)
            UnionRoleManager::Instance->CreatUnionMembers();
        ShowPanel(PanelName::UnionChatPanel);
    }
    void BtnOfShowDetailPlayerInfo() { ShowPanel(PanelName::UnionPersonalInfo_Window); }
    void BtnOfShowDetailUnionInfo() { ShowPanel(PanelName::GameUnionInfo_Window); }
    void BtnOfUpdateUnionLevel() { ShowPanel(PanelName::UpgradeUnion_Window); }
    void BtnOfApplyChairman() { ShowPanel(PanelName::ApplyChairman_Window); }
    void BtnOfUnionManger() { ShowPanel(PanelName::UnionManager_Window); }
    void BtnOfMemberList() { ShowPanel(PanelName::UnionMembersManager_Window); }
    void BtnOfDailyTask() { ShowPanel(PanelName::UnionDailyTaskManager_Window); }
    void BtnOfShopPurchase() { ShowPanel(PanelName::UnionShop_Window); }
    void BtnOfUnionRedPackets() { ShowPanel(PanelName::UnionRedPacket_Window); }
    void BtnOfChat()
    {
        // Checked before anything is hidden, so that offline the window stays as it was and only
        // the message appears.
        if (!SdkHost::isOnline())
            return toast("kqe_336");
        HideLeftUI();
        ShowPanel(PanelName::Chat_Window);
    }
    void BtnOfGoBackMainPanel() { unions::leaveScene(); }
    void FetchMessages() { fetchMessages(); }
    OPERATIONS(ShowBulletinBorad, BtnOfEnterTerritory, BtnOfShowDetailPlayerInfo, BtnOfShowDetailUnionInfo,
               BtnOfUpdateUnionLevel, BtnOfApplyChairman, BtnOfUnionManger, BtnOfMemberList, BtnOfDailyTask,
               BtnOfShopPurchase, BtnOfUnionRedPackets, BtnOfChat, BtnOfGoBackMainPanel, FetchMessages)

private:
    void ShowLeftUI() { left->setActive(true); }
    void HideLeftUI() { left->setActive(false); }

    void refresh()
    {
        // Until the union's data has come, an empty record stands in, so the lines below need no
        // check of their own.
        const UnionInof info = unionInfo.value_or(UnionInof());
        unions::showIcon(*icon, info.icon);
        unionName->set(info.name);
        level->set(text("kit_level", info.level));
        notice->set(info.notice.empty() ? text("union_no_notice") : info.notice);
        playerName->set(PlayerDataManager::Instance().Player.PlayerName);
        // The player's own entry can be absent, and then the title is blank rather than read
        // through a null pointer.
        playerTitle->set(own() ? titleOf(*own()) : "");
        board->setActive(showsBoard);
        // The arrow is the board's counterpart: exactly one of the two is visible.
        arrow->setActive(!showsBoard);
        tasksDot->setActive(UnionTasks::hasAnythingToCollect());
        Upgrade->setActive(isOfficer());
        Manage->setActive(isOfficer());
        Presidency->setActive(mayApplyForPresidency());
    }

    // Not reset in _OnEnable(), so a board that was folded away stays so at the next showing of
    // the same window object.
    bool showsBoard = true;
};
WINDOW(UnionPanelManager, UnionPanel)

// Lies over the hall while the player walks there, and holds the members' names above their heads.
class UnionChatPanel final : public unions::Window<UnionChatPanel> {
public:
    Ref<CellList> showTx;
    Ref<Text> ownTag;
    FIELDS(showTx, ownTag)

    void _OnEnable() override
    {
        whileShown(UnionPlayerController::arrived, [this](PanelName window) { ShowPanel(window); });
    }

    // Puts each name where its figure appears on the screen, anew in each frame, since both the
    // figures and the camera can move. The hall may be gone while the window still shows, hence
    // the check first.
    void lateFrame() override
    {
        const auto hall = UnionRoleManager::Instance;
        if (!hall)
            return;
        // Made afresh for each frame and shared by all its tags, so that none has to give way to a
        // place from the frame before. The player's own tag is placed first.
        NameTags tags;
        const auto hang = [&](Text &tag, const Unioner &avatar, const std::string &name, float above = 10) {
            const Camera &camera = *hall->UionCamera;
            const Vec2 seen = camera.toViewport(avatar.object().position() + Vec3::Up * above);
            const float height = Canvas::screenSize().y;
            // Measuring text is costly, so it happens only when the name differs from the one
            // shown. It must come before place(), which needs the tag's width; the edge counts
            // twice, for left and right.
            if (tag.text() != name) {
                tag.set(name);
                tag.get<RectTransform>()->setWidth(tag.preferredWidth() + 2 * NameTags::edge);
            }
            // Turns the viewport, which runs from 0 to 1, into canvas units around the centre.
            // With a height of 1000 and an aspect of 2, a figure seen at (0.75, 0.25) gives (500,
            // -250).
            const Vec2 free =
                tags.place({(seen.x - 0.5f) * camera.aspect() * height, (seen.y - 0.5f) * height},
                           tag.get<RectTransform>()->size().x);
            // Whole units keep the text from trembling, and an unchanged place is not set again:
            // 12.3 and 12.4 both give 12, so the tag is left alone.
            if (const Vec3 place{std::round(free.x), std::round(free.y), 0};
                place != tag.object().localPosition())
                tag.object().setLocalPosition(place);
        };
        if (hall->Role)
            hang(*ownTag, *hall->Role, PlayerDataManager::Instance().Player.PlayerName,
                 -1); // at his feet, clear of who is behind
        showTx->fill<Text>(hall->unioners, [&](Text &tag, const Ref<Unioner> &member) {
            hang(tag, *member, member->role_name);
        });
    }

    void WalkTo(const std::string &building)
    {
        // Only starts the walk. The window that belongs to the building opens when arrived is
        // raised, through the handler set in _OnEnable().
        if (UnionRoleManager::Instance)
            UnionRoleManager::Instance->walkTo(building);
    }
    void BtnOfChat() { ShowPanel(PanelName::Chat_Window); }
    void Back() { ShowPanel(PanelName::UnionPanel); }
    OPERATIONS(WalkTo, BtnOfChat, Back)
};
WINDOW(UnionChatPanel, UnionChatPanel)
