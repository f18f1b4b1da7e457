/*
 * Several chat front ends that write through one shared outgoing message and read the lists kept
 * by the chat manager. A front end has outgoingChatLine() fill the message, then sends it to the
 * world or the union, or merely logs it. WorldMsgUI must first enter a room, because its chat type
 * decides where a message goes and which list is drawn. Incoming messages reach it through an
 * event that rebuilds the panel.
 */
#include "ui/spare/chat_fronts.h"
#include "data/clock/time_data_manager.h"
#include "engine/core/log.h"
#include "engine/store/preferences.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "engine/ui/text.h"
#include "engine/ui/toggle.h"
#include "net/chat/chat_manager.h"
#include "net/chat/chat_settings.h"
#include "net/chat/filter_sensitive_words.h"
#include "net/chat/network_manager.h"
#include "net/chat/requests.h"
#include "net/spare/new_chat_manager.h"

COMPONENT(NewChatDialog)
COMPONENT(NewChatDiaog_FamilyChatHandler)
COMPONENT(WorldMsgUI)
COMPONENT(TestSendWorldMsg)
COMPONENT(ChatPanelExample)

static ChatMsg &outgoingChatLine(std::string words, int vipByDefault)
{
    // This is the manager's own message and not a new one, so each call overwrites the last. Its
    // type is not touched here; a caller that needs one sets it afterwards.
    ChatMsg &line = NewChatManager::Instance().playerChatMsg();
    line.msg = std::move(words);
    line.srcIcon.clear();
    line.vip = preferences().getInt("WyVip", vipByDefault);
    line.date = TimeDataManager::NowTime().text();
    return line;
}

void NewChatDialog::OnSend()
{
    // Sets the flag and reads its old value in one step: a second press within TALK_CD_TIME, one
    // second, ends here until ChatCDCall() clears the flag. That call is made by name, so the
    // string must match the method.
    if (std::exchange(chatCD, true))
        return;
    invoke("ChatCDCall", TALK_CD_TIME);
    const ChatMsg &line = outgoingChatLine("输入的聊天信息", 0);
    // The shared message is filled in any case, but it leaves only while the union's page is open
    // and the world's is not.
    if (!WorldChatPage->isActive() && FamilyChatPage->isActive())
        WYGame::FmRequest::Send(NetProtocols::C_UI_ALLY_CHAT, "w", {line.ToString()});
}

void NewChatDialog::ClearAllFamilyMessage()
{
    if (FamilyChatPage)
        for (Object *line : FamilyChatPage->children())
            line->destroy();
}

void NewChatDiaog_FamilyChatHandler::shown()
{
    NewChatManager::EnterFamilyChat();
}

void NewChatDiaog_FamilyChatHandler::hidden()
{
    if (dialog)
        dialog->ClearAllFamilyMessage();
}

void WorldMsgUI::firstFrame()
{
    ChatManager::Instance().GetWorldMsgEvent.listen(*this, [this] { ShowWorldMsg(); });
}

void WorldMsgUI::SendMsg()
{
    // Before a room is entered the type is Nono, which is neither of the two, so nothing is sent.
    const bool toUnion = chatType == WCP::ChatType::Family;
    if (!toUnion && (chatType != WCP::ChatType::World || msgInput->text().empty()))
        return;
    ChatMsg &line = outgoingChatLine(FilterSensitiveWords::CheckSensitiveWords(msgInput->text()), 100);
    Log::info(line.msg);
    line.type = isHorn->isOn() ? ChatMsg::Horn : ChatMsg::Ordinary;
    WYGame::NetworkManager::send(
        WYGame::FmChatRequest(line, toUnion ? NetProtocols::C_UI_ALLY_CHAT : NetProtocols::C_UI_CHAT));
}

void WorldMsgUI::ShowWorldMsg()
{
    const bool inWorld = chatType == WCP::ChatType::World;
    const auto &lines =
        inWorld ? ChatManager::Instance().WorldMsgDatas : ChatManager::Instance().FamilyMsgDatas;
    if (lines.empty())
        return;
    Log::info(inWorld ? "add ui msg world" : "add family ui update");
    chatPanel->Rebuild(inWorld ? 0 : 1);
    // Only the newest line is looked at: a horn followed by an ordinary message in the list does
    // not change the bar.
    if (inWorld && lines.back().type == ChatMsg::Horn)
        ShowBighornMsg(lines.back());
}

void WorldMsgUI::ShowBighornMsg(const ChatMsg &record)
{
    Hornhead->show();
    HornText->show();
    HornText->set(withoutMarkup(record.msg));
}

void WorldMsgUI::EnterServer()
{
    chatRoomType = WorldRoom;
    // The exchange stores the new room and yields the old one, so entering the same room twice
    // sends no second request and rebuilds nothing.
    if (std::exchange(chatType, WCP::ChatType::World) == WCP::ChatType::World)
        return;
    WYGame::FmRequest::Send(NetProtocols::C_UI_ENTER_SERVER, "wh", {ChatSettings::languageName(), 100});
    chatPanel->Rebuild(0);
}

void WorldMsgUI::EnterFamily()
{
    chatRoomType = UnionRoom;
    if (std::exchange(chatType, WCP::ChatType::Family) == WCP::ChatType::Family)
        return;
    NewChatManager::EnterFamilyChat();
    chatPanel->Rebuild(1);
}

void WorldMsgUI::ExitServer()
{
    chatRoomType = NoRoom;
    chatType = WCP::ChatType::Nono; // so that the room can be entered again
    WYGame::FmRequest::Send(NetProtocols::C_EXIT_SERVER);
}

void TestSendWorldMsg::Enter()
{
    NewChatManager::EnterFamilyChat();
}

void TestSendWorldMsg::SendMsg()
{
    if (!Input->text().empty())
        Log::info(outgoingChatLine(Input->text(), 100).msg);
}

Routine ChatPanelExample::DebugChat()
{
    // Four rebuilds, two seconds apart, with the arguments 1, 0, 1, 0; the first comes without a
    // wait.
    for (int turn = 0; turn < 4; ++turn) {
        if (turn > 0)
            co_await seconds(2);
        wcp->Rebuild(turn % 2 ? 0 : 1);
    }
}
