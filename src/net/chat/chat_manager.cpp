/*
 * Stores chat lines in caches of limited length and fires events when they change. World lines are
 * appended at once. Union lines are first checked for repeats, then mixed with the notices and
 * sorted by date when the last of a batch arrives. The notices also stay in eventInfoList, so the
 * union's page can be rebuilt from them.
 */
#include "net/chat/chat_manager.h"
#include "engine/text/dates.h"
#include "engine/text/delimited.h"
#include "framework/core/m_debug.h"
#include "net/chat/network_manager.h"
#include "net/chat/requests.h"
#include "net/chat/socket_manager.h"

// --- World and union

static void appendLine(std::vector<ChatMsg> &cache, ChatMsg line, size_t most)
{
    if (line.type == ChatMsg::Notice && line.srcUserId != 0) // no player speaks for the system
        line.type = ChatMsg::Ordinary;
    // The front line makes room, so the 101st line pushes out the first.
    if (cache.size() >= most)
        cache.erase(cache.begin());
    cache.push_back(std::move(line));
}

void ChatManager::AddWorldChat(const ChatMsg &cm, bool local, bool cacheMsg)
{
    // Unlike a union line, a world line that isn't local is not even stored.
    if (!local)
        return;
    appendLine(WorldMsgDatas, cm, MAX_WORLD_CHAT_COUNT);
    GetWorldMsgCall(cacheMsg);
    MDebug::Log("GetWorldMsgEvent");
    GetWorldMsgEvent();
}

// Nobody says two things in one second. The union's cache comes again with each visit to its page.
static bool isKnown(const ChatMsg &line, const std::vector<ChatMsg> &cache)
{
    // Notices have no sender and never count as known here; EventMsgs keeps them from repeating.
    return line.srcUserId != 0 && !line.date.empty() && std::ranges::any_of(cache, [&](const ChatMsg &known) {
               return known.srcUserId == line.srcUserId && known.date == line.date && known.msg == line.msg;
           });
}

void ChatManager::AddFamilyChat(const ChatMsg &cm, bool local, bool cacheMsg)
{
    if (!isKnown(cm, FamilyMsgDatas))
        appendLine(FamilyMsgDatas, cm, MAX_FAMILY_CHAT_COUNT);
    // Sorting and events wait for the end of the batch. They run even if its last line was a
    // repeat, since earlier ones may be new.
    if (!local)
        return;
    placeNotices();
    for (const ChatMsg &line : FamilyMsgDatas)
        MDebug::Log(line.msg);
    GetWorldMsgCall(cacheMsg);
    GetWorldMsgEvent();
}

void ChatManager::AddEventInfo(const UnionNotice &notice)
{
    if (!EventMsgs.insert(notice.id).second)
        return;
    ChatMsg line;
    line.type = ChatMsg::Notice;
    line.msg = notice.realmsg;
    line.date = notice.time;
    // Must not be local: that would call placeNotices, which calls this method again.
    AddFamilyChat(line, false, false);
}

// Players and the union's service write their dates differently, so the texts can't be compared.
void ChatManager::placeNotices()
{
    for (const UnionNotice &notice : eventInfoList)
        AddEventInfo(notice);
    // Being stable, the sort keeps lines with equal dates in order of arrival; unreadable dates
    // all count as the default one.
    std::ranges::stable_sort(FamilyMsgDatas, {}, [](const ChatMsg &line) {
        return DateTime::parse(line.date).value_or(DateTime());
    });
}

void ChatManager::takeNotices(std::vector<UnionNotice> notices)
{
    eventInfoList = std::move(notices);
    placeNotices();
    GetWorldMsgEvent();
}

void ChatManager::restartFamilyChat()
{
    // The ids must go together with the lines, or placeNotices would take every notice for placed
    // and skip it.
    EventMsgs.clear();
    FamilyMsgDatas.clear();
    placeNotices();
}

void ChatManager::SendWorld(const ChatMsg &cm)
{
    // The line is captured by value because the callback may outlive the caller's reference.
    SocketManager::Instance().TrySendOnRegist([cm](const std::string &excuse) {
        if (excuse.empty())
            WYGame::NetworkManager::send(WYGame::ChatBroardcastRequest(Instance().groupId, cm));
    });
}

void ChatManager::setGroupId(std::string id)
{
    groupId = std::move(id);
    if (!groupId.empty())
        GetGroupIdCall();
}
