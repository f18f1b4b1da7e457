#include "app/wiring/wiring.h"
#include "data/save/m_player_prefs.h"
#include "economy/shop/shelves.h"
#include "features/daily/seven_days/seven_day_data_manager.h"
#include "features/union/benefits.h"
#include "framework/core/m_debug.h"
#include "net/chat/chat_manager.h"
#include "net/chat/chat_settings.h"
#include "sdk/common/open_requests.h"
#include "shell/hub/ui_game_manager.h"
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

// A failed answer is not kept, so that the next start asks again.
static void ParseId(const ServerIdJson &reply)
{
    if (!reply.isGood())
        return;
    MPlayerPrefs::SetInt("ServerId", reply.serverId);
    MDebug::Log("serverid is:" + std::to_string(reply.serverId));
}

static void GetServerId()
{
    if (MPlayerPrefs::HasKey("ServerId"))
        MDebug::Log("serverid is:" + std::to_string(ChatSettings::serverId()));
    else
        UnionManager::GetServerID(unions::ownUid(), unions::as<ServerIdJson>(ParseId));
}

static const Wiring unionWiring(WiredFeature::Union, [] {
    Wiring::everyDay[DailyReset::UnionTasks] = UnionTasks::ClearData;
    Wiring::everyDay[DailyReset::UnionShop] = UnionShop::ClearData;
    UnionSale::bought.listen(UnionShop::RecordyetBuyNum);
    OpenRequests::due.listen(UnionTasks::settleGifts);
    OpenRequests::due.listen(UnionRedPackets::settleShares);
    UIGameManager::firstRun.listen(GetServerId);
    ChatManager::noticesWanted.listen(fetchNoticesForChat);
    ChatManager::hornBlown.listen([](const std::string &nickname, const std::string &words) {
        UnionManager::AddWorldMsg(0, 0, nickname, words, unions::logReply);
    });

    MenuRows::askUnionId = UnionManager::GetUnionID;
    MenuRows::unionIdOf = [](const std::string &answer) {
        const auto reply = UnionIDinfo::Parse(answer);
        return reply.isGoodOrTold() ? std::optional(reply.id) : std::nullopt;
    };
    SevenDayDataManager::whenInUnion = [](std::function<void()> isMember) {
        UnionManager::GetUnionID(unions::as<UnionIDinfo>([isMember](const UnionIDinfo &reply) {
            if (reply.id > 0)
                isMember();
        }));
    };
});
