// What led to the chat before its window. No template of the game carries these.
#pragma once
#include "ui/chat/w_chat_panel.h"

class Toggle;

class NewChatDialog final : public Component {
public:
    static constexpr float TALK_CD_TIME = 1;
    static inline Ref<NewChatDialog> instance;
    static inline bool openRedPack = false;
    Ref<Object> WorldChatPage, FamilyChatPage, MessageEditor;
    FIELDS(WorldChatPage, FamilyChatPage, MessageEditor)

    void created() override { instance = this; }
    void firstFrame() override { openRedPack = false; }

    void OnFamilyChatClicked() { MessageEditor->setActive(true); }
    void OnWorldChatClicked() { MessageEditor->setActive(true); }
    void OnSystemInfoClicked() { MessageEditor->setActive(false); }
    void OnSend();
    void ChatCDCall() { chatCD = false; }
    void OnRedPacket() { openRedPack = true; }
    void ClearAllFamilyMessage();
    OPERATIONS(OnFamilyChatClicked, OnWorldChatClicked, OnSystemInfoClicked, OnSend, ChatCDCall, OnRedPacket,
               ClearAllFamilyMessage)

private:
    bool chatCD = false;
};

// On the dialog's union page.
class NewChatDiaog_FamilyChatHandler final : public Component {
public:
    Ref<NewChatDialog> dialog;
    FIELDS(dialog)

    void shown() override;
    void hidden() override;
};

// A bar that writes to the world or the union, and shows the newest horn.
class WorldMsgUI final : public Component {
public:
    enum Room { NoRoom, WorldRoom, UnionRoom };
    static inline Room chatRoomType = NoRoom;
    Ref<InputField> msgInput;
    Ref<WCP::WChatPanel> chatPanel;
    Ref<Toggle> isHorn;
    Ref<Image> Hornhead;
    Ref<Text> HornText;
    FIELDS(msgInput, chatPanel, isHorn, Hornhead, HornText)

    void firstFrame() override;
    void SendMsg();
    void ShowWorldMsg();
    void ShowBighornMsg(const ChatMsg &record);
    void EnterServer();
    void EnterFamily();
    void ExitServer();
    OPERATIONS(SendMsg, EnterServer, EnterFamily, ExitServer)

private:
    WCP::ChatType chatType = WCP::ChatType::Nono;
};

// For developers: fills the outgoing message, and sends nothing.
class TestSendWorldMsg final : public Component {
public:
    Ref<InputField> Input;
    FIELDS(Input)

    void Enter();
    void SendMsg();
    OPERATIONS(Enter, SendMsg)
};

// For developers: the window's two lists in turn.
class ChatPanelExample final : public Component {
public:
    Ref<WCP::WChatPanel> wcp;
    FIELDS(wcp)

    Routine DebugChat();
};
