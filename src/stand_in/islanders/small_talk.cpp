#include "stand_in/islanders/small_talk.h"
#include "engine/core/time.h"
#include "engine/text/dates.h"
#include "features/union/replies.h"
#include "framework/core/single_mono.h"
#include "framework/text/text.h"
#include "sdk/alliance/l_alliance.h"
#include "stand_in/islanders/islanders.h"

namespace stand_in {

std::string SmallTalk::gateway()
{
    static Ref<SmallTalk> running;
    if (!running)
        running = &makeManager("SmallTalk").add<SmallTalk>();
    return running->server.address();
}

// By the clock, so that the game's own draws stay as they are.
static const Islander &speakerOf(size_t turn)
{
    return Islander::all()[turn * 7 % Islander::all().size()];
}

static ChatMsg smallTalkLine(size_t turn)
{
    constexpr size_t lines = 12;
    const Islander &speaker = speakerOf(turn);
    ChatMsg line;
    line.srcUserId = toUserId(speaker.uid).value_or(1);
    line.srcName = speaker.name;
    line.srcIcon = speaker.icon();
    line.srcLevel = speaker.level;
    line.allyName = SmallTalk::unionOf ? SmallTalk::unionOf(speaker.uid) : "";
    line.allyLevel = speaker.vip;
    line.msg = text("chat_talk_" + std::to_string(turn % lines));
    line.date = DateTime::fromUnix(Clock::seconds()).text();
    return line;
}

Routine SmallTalk::talk()
{
    size_t turn = size_t(Clock::seconds() / 60);
    for (int said = 0; !Islander::all().empty(); ++said) {
        co_await until([this] { return server.hasListeners(); });
        const Islander &speaker = speakerOf(++turn);
        LAllianceAPI::Instance().queryRoleInfo(speaker.uid, [this, turn](const std::string &card) {
            ChatMsg line = smallTalkLine(turn);
            line.allyName = ChatInfo::Parse(card).allianceName;
            server.sayToWorld(line);
        });
        co_await seconds(said < 2 ? 0.3f : float(9 + turn * 5 % 17)); // the player comes in on a talk
    }
}

} // namespace stand_in
