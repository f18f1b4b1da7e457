#include "engine/core/loop.h"
#include "net/chat/chat_manager.h"
#include "net/chat/chat_settings.h"
#include "net/chat/filter_sensitive_words.h"
#include "net/chat/network_manager.h"
#include "net/chat/requests.h"
#include "net/chat/socket_manager.h"
#include "stand_in/chat/chat_server.h"
#include <gtest/gtest.h>

using namespace std::string_literals;
using namespace NetProtocols;
using namespace RAZid;
using namespace WYGame;

static Bytes frameOf(const IData &request)
{
    DataStream body(true);
    request.Serialize(body);
    return framed(body.ToByteArray());
}

TEST(Wire, ARequestIsExactToTheByte)
{
    EXPECT_EQ(frameOf(FmRequest(C_HEART_BEAT)),
              "\0\0\0\x1D\3\0\0\x31\0\0\0\4\x57"s + Bytes(16, 0) + "\x10\5\0\x14"s);
    EXPECT_EQ(frameOf(FmRequest(1, "bhfsw", {-1, 0x1234, 1.f, "é", "ab"})).substr(33),
              "\xFF\x12\x34\x3F\x80\0\0\2\xC3\xA9\0\2ab"s);
}

TEST(Wire, FramesAreFoundWhereverTheyWereCut)
{
    DataHolder holder;
    std::vector<Bytes> bodies;
    for (const char byte : framed("one") + framed("two")) {
        holder.PushData({&byte, 1});
        if (const auto body = holder.popFrame())
            bodies.push_back(*body);
    }
    EXPECT_EQ(bodies, (std::vector<Bytes>{"one", "two"}));
    for (const Bytes &length : {"\0\0\0\0"s, "\x7F\xFF\xFF\xFF"s, "\x80\0\0\0"s}) {
        holder.Reset();
        holder.PushData(length);
        EXPECT_TRUE(holder.isBroken());
    }
}

TEST(Chat, SeparatorsInTextsShiftNoHistory)
{
    const auto read =
        ChatMsgData::parse(ChatMsgData{7, "a|b", "", 3, 0, 0, 0, {{7, 0, "", "x|y", 1}}}.format());
    ASSERT_TRUE(read && read->msgs.size() == 1);
    EXPECT_EQ(read->level, 3);
    EXPECT_EQ(read->msgs[0].content, "x｜y");
}

TEST(Chat, TheFirstListedWordIsMasked)
{
    FilterSensitiveWords::load("ab\r\nabc\n笨蛋\n");
    EXPECT_EQ(FilterSensitiveWords::CheckSensitiveWords("abc 笨蛋 a"), "**c ** a");
    EXPECT_FALSE(FilterSensitiveWords::isSensitiveWords("a b"));
}

struct Connection : testing::Test {
    ChatServer server;
    SocketManager &client = SocketManager::Instance();

    Connection() { ChatSettings::ESB_SERVER_ADDR = server.address(); }
    template<class Condition> bool comes(Condition holds)
    {
        for (int frame = 0; frame < 500 && !holds(); ++frame) {
            server.step();
            Loop::frame(1.f / 60);
        }
        return holds();
    }
};

TEST_F(Connection, AnAttemptThatHangsEnds)
{
    client.Connect();
    for (int second = 0; second < 12; ++second) // the server never steps
        Loop::frame(1);
    EXPECT_EQ(client.ConnectResult(), SocketManager::CON_FREE);
}

TEST_F(Connection, TwoClientsReadEachOtherAndNoneSpeaksForTheSystem)
{
    client.Connect();
    ASSERT_TRUE(comes([&] {
        return NetworkManager::Connector->IsConnected() &&
               "127.0.0.1:" + std::to_string(NetworkManager::Connector->Socket()->Port()) != server.address();
    }));
    NetworkManager::send(LoginRequest(1, "token1", 100)); // no SDK names a player here
    FmRequest::Send(C_CONNECT_SERVER, "i", {0});
    FmRequest::Send(C_UI_ENTER_SERVER);
    ASSERT_TRUE(comes([&] { return client.IsOnline() && client.EnterChatServer; }));

    NetSocket other("127.0.0.1", NetworkManager::Connector->Socket()->Port());
    other.Connect();
    ASSERT_TRUE(comes([&] { return other.advance(), other.Connected(); }));
    ChatMsg line;
    line.type = ChatMsg::Notice;
    line.msg = "ahoy";
    other.Send(frameOf(LoginRequest(2, "token2", 100)) + frameOf(FmRequest(C_UI_ENTER_SERVER)) +
               frameOf(FmChatRequest(line, C_UI_CHAT)));
    const auto &world = ChatManager::Instance().WorldMsgDatas;
    ASSERT_TRUE(comes([&] { return !world.empty(); }));
    EXPECT_EQ(world[0].msg, "ahoy");
    EXPECT_EQ(world[0].type, ChatMsg::Ordinary);

    line.msg = "welcome";
    NetworkManager::send(FmChatRequest(line, C_UI_CHAT));
    Bytes heard;
    EXPECT_TRUE(comes([&] { return (heard += other.Receive(4096)).find("welcome") != Bytes::npos; }));

    for (int i = 0; i < 150; ++i)
        server.sayToWorld(line);
    EXPECT_TRUE(comes([&] { return world[0].msg == "welcome"; }));
    EXPECT_EQ(world.size(), 100u);
}
