#include "app/wiring/wiring.h"
#include "data/save/m_player_prefs.h"
#include "economy/shop/shelves.h"
#include "features/daily/seven_days/seven_day_data_manager.h"
#include "features/union/benefits.h"
#include "features/union/dues.h"
#include "framework/core/m_debug.h"
#include "net/chat/chat_manager.h"
#include "net/chat/chat_settings.h"
#include "net/chat/socket_manager.h"
#include "sdk/common/open_requests.h"
#include "shell/main_menu/menu_rows.h"

static void fetchNoticesForChat()
{
    const auto pass = [](const EventInfoJson &reply) {
        if (!reply.isGood())
            return;
        std::vector<UnionNotice> notices;
        for (const EventInfo &event : reply.SysInfos)
            notices.push_back({event.id, event.realmsg, event.time});
        ChatManager::Instance().takeNotices(std::move(notices));
    };
    if (ChatSettings::unionId() > 0)
        UnionManager::GetSystemInfo(ChatSettings::unionId(),
                                    unions::logged("", unions::as<EventInfoJson>(pass)));
}

// The player may have been admitted, or have left, since somebody asked.
static void findUnionForChat()
{
    UnionManager::GetUnionID(unions::as<UnionIDinfo>([](const UnionIDinfo &reply) {
        if (reply.isGood())
            UnionMembership::takeOwnId(reply.id);
        fetchNoticesForChat();
    }));
}

// A failed answer is not kept, so that the next opening of the chat asks again.
static void ParseId(const ServerIdJson &reply)
{
    if (!reply.isGood())
        return;
    MPlayerPrefs::SetInt("ServerId", reply.serverId);
    MDebug::Log("serverid is:" + std::to_string(reply.serverId));
    if (SocketManager &chat = SocketManager::Instance();
        chat.socketState() != SocketManager::SOCKET_OFFLINE) {
        chat.Disconnect(); // it set out without the id
        chat.TrySendOnRegist();
    }
}

static void GetServerId()
{
    if (MPlayerPrefs::HasKey("ServerId"))
        MDebug::Log("serverid is:" + std::to_string(ChatSettings::serverId()));
    else if (const auto player = ChatSettings::userId())
        UnionManager::GetServerID(std::to_string(*player), unions::as<ServerIdJson>(ParseId));
}

static const Wiring unionWiring(WiredFeature::Union, [] {
    UnionSale::bought.listen(UnionShop::RecordyetBuyNum);
    OpenRequests::due.listen([] { UnionDues::owed(); });
    OpenRequests::due.listen(UnionTasks::settleGifts);
    OpenRequests::due.listen(UnionRedPackets::settleShares);
    ChatManager::noticesWanted.listen(GetServerId);
    ChatManager::noticesWanted.listen(findUnionForChat);
    ChatManager::hornBlown.listen([](const std::string &nickname, const std::string &words) {
        UnionManager::AddWorldMsg(0, 0, nickname, words, unions::logReply);
    });

    MenuRows::askUnionId = UnionManager::GetUnionID;
    MenuRows::unionIdOf = [](const std::string &answer) {
        const auto reply = UnionIDinfo::Parse(answer);
        const bool mayPass = reply.isGoodOrTold() && (reply.id < 1 || UnionDues::payWhatIsOwed());
        return mayPass ? std::optional(reply.id) : std::nullopt;
    };
    SevenDayDataManager::whenInUnion = [](std::function<void()> isMember) {
        UnionManager::GetUnionID(unions::as<UnionIDinfo>([isMember](const UnionIDinfo &reply) {
            if (reply.id > 0)
                isMember();
        }));
    };
});
