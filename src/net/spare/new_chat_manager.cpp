/*
 * Finds a face by the number in a text, asks the server to open chat rooms, and keeps one outgoing
 * message that is filled with defaults on first use.
 */
#include "net/spare/new_chat_manager.h"
#include "engine/text/delimited.h"
#include "net/chat/chat_settings.h"
#include "net/chat/older_accounts.h"
#include "net/chat/requests.h"

size_t NewChatManager::ParseFaceIndex(std::string_view text)
{
    const auto pieces = split(text, "#");
    // "#3" gives code 3 and so index 2; a missing number, 0 or 9 gives index 0.
    const int code = pieces.size() > 1 ? toInt(pieces[1]).value_or(0) : 0;
    return code >= 1 && code <= int(faceNames.size()) ? size_t(code - 1) : 0;
}

void NewChatManager::EnterFamilyChat()
{
    if (ChatSettings::unionId() >= 1)
        WYGame::FmRequest::Send(NetProtocols::C_UI_ALLY_CHAT_OPEN, "ii",
                                {ChatSettings::serverId(), ChatSettings::unionId()});
}

void NewChatManager::TryEnterWorldChatRoom()
{
    WYGame::FmRequest::Send(NetProtocols::C_UI_CHAT_GROUP_ENTER, "i", {1});
}

ChatMsg &NewChatManager::playerChatMsg()
{
    if (!_chatMsg) {
        ChatMsg &line = _chatMsg.emplace();
        line.srcUserId = ChatSettings::userId().value_or(SocialNet::UserID());
        line.srcName = "玩家名字";
        line.srcFace = 14;
        line.birthday = line.city = line.constellation = line.signature = "..";
        line.charmValue = line.familyRedpackId = 1;
    }
    // Outside the block above, so the level goes back to 1 at each call while the other fields
    // stay.
    _chatMsg->srcLevel = 1;
    return *_chatMsg;
}
