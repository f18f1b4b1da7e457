/*
 * Holds private conversations in memory by partner, and each in a file named after the partner's
 * id. An arriving line finds or creates its conversation, is added, and after trimming the
 * conversation is saved and announced. A file is one run of separated fields: a head about the
 * partner, then a group for each line. Lines the player sends are handed on to be recorded once
 * the send has succeeded.
 */
#include "net/chat/private_talks.h"
#include "engine/store/files.h"
#include "engine/store/places.h"
#include "engine/text/delimited.h"
#include "net/chat/chat_manager.h"
#include "net/chat/chat_settings.h"
#include "net/chat/friend_info.h"
#include "net/chat/network_manager.h"
#include "net/chat/older_accounts.h"
#include "net/chat/requests.h"
#include "net/chat/socket_manager.h"

#include <filesystem>

// MakeChatDataStr and parse must agree on these counts and on the order of the fields; changing
// either would misread the files already saved.
constexpr size_t historyHead = 7, historyLine = 5; // fields

std::string ChatMsgData::MakeChatDataStr() const
{
    std::vector fields{toText(otherId),   name,         icon,       toText(level),
                       toText(unreadNum), toText(face), toText(vip)};
    for (const ChatMsgContent &line : msgs)
        fields.insert(fields.end(), {toText(line.srcUserId), toText(line.type), line.time, line.content,
                                     toText(line.redPacketOpen)});
    // A separator left inside a name or a line would shift every field behind it, so each field is
    // treated before the join.
    for (std::string &field : fields)
        field = plain(field, ChatMsg::SPLIT_CH);
    return join(fields, ChatMsg::SPLIT_CH);
}

std::optional<ChatMsgData> ChatMsgData::parse(std::string_view text)
{
    const auto fields = split(text, ChatMsg::SPLIT_CH);
    if (fields.size() < historyHead)
        return {};
    const auto id = toUserId(fields[0]);
    const auto level = toInt(fields[3]), unread = toInt(fields[4]), face = toInt(fields[5]),
               vip = toInt(fields[6]);
    // An unreadable number in the head rejects the whole conversation, while one in a line costs
    // that line alone.
    if (!id || !level || !unread || !face || !vip)
        return {};
    ChatMsgData talk{*id, fields[1], fields[2], *level, *unread, *face, *vip, {}};
    // An incomplete group at the end is ignored: of 18 fields, 7 are the head, lines start at 7
    // and 12, and the last field is left over.
    for (size_t at = historyHead; at + historyLine <= fields.size(); at += historyLine) {
        const auto sender = toUserId(fields[at]);
        const auto type = toInt(fields[at + 1]), opened = toInt(fields[at + 4]);
        if (sender && type && opened)
            talk.msgs.push_back({*sender, *type, fields[at + 2], fields[at + 3], *opened});
    }
    return talk;
}

static std::string dirPath()
{
    const std::string folder = Places::privateFolder() + "/chat", older = Places::dataFolder() + "/chat";
    std::error_code toldByTheWriter;
    // Conversations in the older folder are moved over while the new one does not exist. A
    // failure, as when there is no older folder, does not throw.
    if (!std::filesystem::exists(folder, toldByTheWriter))
        std::filesystem::rename(older, folder, toldByTheWriter);
    return Places::ownFolder(folder) + "/";
}

void PrivateTalks::SaveChat(const ChatMsgData &cmd)
{
    replaceFileSoon(dirPath() + toText(cmd.otherId), cmd.MakeChatDataStr());
}

std::optional<ChatMsgData> PrivateTalks::LoadFromFile(uint64_t uid)
{
    const std::string path = dirPath() + toText(uid), text = readKeptFile(path).value_or("");
    // A file with too few fields for a head is deleted. One with enough fields but an unreadable
    // number stays on the disk, though nothing is loaded from it.
    if (!text.empty() && split(text, ChatMsg::SPLIT_CH).size() < historyHead)
        std::remove(path.c_str());
    return ChatMsgData::parse(text);
}

void PrivateTalks::LoadAll()
{
    for (const auto &file : std::filesystem::directory_iterator(dirPath()))
        if (auto talk = LoadFromFile(toUserId(file.path().filename().string()).value_or(0))) {
            // Zeroed in memory only; the file keeps its count until the conversation is next
            // saved.
            talk->ZeroUnReadNum();
            // A conversation already in memory wins over its file, which may be behind it.
            ChatMsgDatas.try_emplace(talk->otherId, *talk);
        }
}

ChatMsgData &PrivateTalks::CreateChatMsgData(const FriendInfo &fi)
{
    const ChatMsgData fresh{fi.Uid(), fi.name, "iconName", fi.level, 0, fi.face, fi.vip, {}};
    // Memory comes first, then the file, then the fresh profile. The returned reference outlasts
    // later insertions, because a map does not move its elements.
    ChatMsgData &talk =
        ChatMsgDatas.try_emplace(fi.Uid(), LoadFromFile(fi.Uid()).value_or(fresh)).first->second;
    SaveChat(talk);
    return talk;
}

ChatMsgData *PrivateTalks::GetMsgData(uint64_t uid)
{
    const auto found = ChatMsgDatas.find(uid);
    return found == ChatMsgDatas.end() ? nullptr : &found->second;
}

int PrivateTalks::UnReadNum() const
{
    int sum = 0;
    for (const auto &[partner, talk] : ChatMsgDatas)
        sum += talk.unreadNum;
    return sum;
}

// Each line writes the whole file anew, so a partner must not be able to make it grow for ever.
static void forgetOldLines(std::vector<ChatMsgContent> &lines)
{
    // Counts back from the newest line until either limit is reached. With a limit of 10 bytes and
    // lines of 6, 5 and 4 bytes, oldest first, the sums are 4, 9 and 15, so the last two stay. A
    // newest line that exceeds the limit by itself leaves none.
    size_t kept = 0, bytes = 0;
    while (kept < std::min(lines.size(), Outside::lines) &&
           (bytes += lines[lines.size() - 1 - kept].content.size()) <= Outside::talk)
        ++kept;
    lines.erase(lines.begin(), lines.end() - std::ptrdiff_t(kept));
}

void PrivateTalks::AddChat(const ChatMsg &chat)
{
    // The SDK's id goes first, then the one stored by the older accounts. It decides which side of
    // the line is the partner, and lines that concern neither side are dropped.
    const uint64_t own = ChatSettings::userId().value_or(SocialNet::UserID());
    const bool isOwn = chat.srcUserId == own;
    if (!isOwn && chat.dstUserId != own)
        return;
    const uint64_t partner = isOwn ? chat.dstUserId : chat.srcUserId;
    if (!GetMsgData(partner)) {
        // A partner with a file is always let in again. For others, if the limit were 100, a
        // stranger's line would be refused from 100 conversations on and the player's own from
        // 200.
        const bool isKnown = std::filesystem::exists(dirPath() + toText(partner)); // from an earlier run
        // Beyond them, strangers are not heard. A server may also say that the player has written to
        // somebody.
        if (!isKnown && ChatMsgDatas.size() >= Outside::partners * (isOwn ? 2 : 1))
            return;
        const ChatMsgData fresh{partner, chat.srcName, chat.srcIcon, chat.srcLevel, 0, 0, 0, {}};
        ChatMsgDatas[partner] = isKnown ? LoadFromFile(partner).value_or(fresh) : fresh;
    }

    ChatMsgData &talk = ChatMsgDatas[partner];
    // A face is kept as its tag and the sender's icon in place of the text: icon "7" gives
    // "[表情]#7".
    const bool isFace = chat.msg.find("[表情]") != std::string::npos && !chat.srcIcon.empty();
    talk.msgs.push_back({chat.srcUserId, chat.type == 1 ? CHAT_TYPE_RED_PACKET : CHAT_TYPE_NORMAL, "",
                         isFace ? "[表情]#" + chat.srcIcon : chat.msg, 0});
    // Trimmed before saving and announcing, so that neither the file nor the listeners get more
    // than the limits allow.
    forgetOldLines(talk.msgs);
    talk.face = chat.srcFace;
    talk.vip = chat.vip;
    // Adds 1 for a partner's line and 0 for the player's own.
    talk.unreadNum += !isOwn;
    SaveChat(talk);
    AddMsgCall(talk);
}

void PrivateTalks::SendPrivateChat(const ChatMsg &cm)
{
    // The line is captured by value, since the callback may run after this function has returned.
    SocketManager::Instance().TrySendOnRegist([cm](const std::string &excuse) {
        if (excuse.empty() && WYGame::NetworkManager::send(WYGame::ChatRequest(cm)))
            ChatManager::Instance().AddChat(cm);
    });
}
